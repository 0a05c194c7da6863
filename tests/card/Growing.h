#pragma once

#include "common/QNCommon.h"
#include "tests/phone/Playing.h"

// A rich player whose box a test fills as it likes. His team is the cards 0 to 3; 4 to 7 are spare.
class Growing : public Playing {
protected:
    using Values = std::map<std::string, int64_t>;

    static constexpr char RIVER_GUARD[] = "CH11200001", RIVER_LANCER[] = "CH12200002", FIRE_NOVICE[] = "CH21200001";
    static constexpr char DUMPLING[] = "CH21700014", SCROLL[] = "CH22700016", CHARM[] = "CH13700017",
                          ARCHER[] = "CH36000003";

    Growing() { setOnServer("coin", 9'000'000); }

    // On the server; reload() tells the game.
    void give(int number, const std::string& serialId, int level = 1, const Values& values = {})
    {
        actOnServer([&](server::User& user, const server::Call& call) {
            server::JsonObject card = server::cardAt(call.world, serialId, level, 1);
            card["favorite"] = card["getnew"] = card["gettime"] = server::json(0);
            for (const auto& [name, value] : values)
                card[name] = server::json(value);
            server::Player(user, call).block(server::CARDS)[server::boxKey(number)] = server::Json(card);
        });
    }
};
