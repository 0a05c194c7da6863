/*
 * Describes a team and writes it to the shared save data and DungeonSelect. Both are global, so
 * load() clears the route and the server's data before setting its own.
 */
#pragma once

#include "engine/core/Text.h"
#include "framework/QNSaveDataManager.h"
#include "records/DungeonSelect.h"
#include "records/PuzzleServerData.h"

#include <string>
#include <vector>

// Up to four cards with their levels and perhaps a guest, on their way to an area.
struct Party {
    struct Card {
        std::string id;
        int level;
    };
    std::vector<Card> cards;
    Card guest;
    std::string questId = {}, areaId = {};
    int region = 1; // the player's

    void load(int seed) const
    {
        std::string characters;
        for (size_t i = 0; i < cards.size(); ++i) {
            // The index is the character's key, "0000" for the first card, and the team below
            // refers to it by number: card 0 leads, cards 1 to 3 follow.
            characters += engine::format(R"(%s"%04zu": {"serialid": "%s", "lv": %d, "skill_lv": 1})", i ? ", " : "", i,
                cards[i].id.c_str(), cards[i].level);
        }
        QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(
            R"({"player": {"tutorial": 100, "rank": 1, "teamSlot": 0, "region": )" + std::to_string(region)
            + R"(}, "character": {)" + characters
            + R"(}, "team": {"0000": {"leader": 0, "member1": 1, "member2": 2, "member3": 3, "member4": -1}}})");

        DungeonSelect::clear();
        DungeonSelect::puzzleServerData->clear(); // a test before may have played with the server
        DungeonSelect::questId = questId;
        DungeonSelect::areaId = areaId;
        // Consecutive seeds: 1 gives the stages 1 to 5 and the units 1, so equal seeds repeat a
        // battle.
        DungeonSelect::stageRandomSeed = {seed, seed + 1, seed + 2, seed + 3, seed + 4};
        DungeonSelect::unitRandomSeed = seed;
        // Without a guest, geustData stays as clear() left it.
        if (guest.id.empty())
            return;
        engine::Dictionary* const leader = engine::Dictionary::create();
        leader->set("serialid", guest.id);
        leader->set("lv", guest.level);
        leader->set("skill_lv", 1);
        DungeonSelect::geustData = engine::Dictionary::create();
        DungeonSelect::geustData->set("friend", 1);
        DungeonSelect::geustData->set("leader", leader);
    }
};
