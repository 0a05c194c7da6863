/*
 * Reports event wins straight to the server, without a battle, and brings the player back to my
 * page after a time away.
 */
#include "tests/event/Contender.h"

#include "common/Json.h"
#include "common/QNCommon.h"
#include "server/event/Events.h"

using server::JsonObject;

JsonObject Contender::win(const std::string& areaId, int turns)
{
    const auto finish = [&](server::User& user, const server::Call& call) {
        JsonObject gains;
        server::Player player(user, call);
        addEventGains(gains, user, player, call, areaId);
        return gains;
    };
    // Counted up before use: the first win has the key "1", and m_wins afterwards names the win
    // just sent.
    const JsonObject body{{"session_key", json::value(std::to_string(++m_wins))},
        {"game_result", server::Json(server::numbers({{"turn", turns}}))}};
    return server.act(QNCommon::getUserId(), finish, body).value();
}

void Contender::comeBackAfter(double seconds)
{
    leaveAndComeBack(seconds);
    restart();
    ASSERT_TRUE(play("home"));
}
