#pragma once

#include "protocol/Ids.h"

#include <array>
#include <cstdint>
#include <string>

// The records of the save document, named after its keys. QNSaveDataManager copies them in and out.

// The "player" block.
struct SavePlayerData {
    std::string usrId = NO_ID;
    std::string name;
    int region = 0; // the player's attribute
    int rank = 0;
    int exp = 0;
    int stamina = 0; // at the server's last count; getStamina() knows the points of now
    int staminaMax = 0;
    int totalCost = 0; // the limit of one team
    int coin = 0;
    int stone = 0;    // premium currency
    int teamSlot = 0; // the team in use
    int boxMax = 0;   // cards and item stacks together
    int friendPt = 0;
    int friendMax = 0;
    int tutorial = 0; // the step; done from 90 on
    int group = 0;
    int sum_of_moeny = 0; // yen spent this month
    int battle_point = 0;
    int battle_pointMax = 0;
    int payment_total_flg = 0;
    int64_t install_time = 0;
    std::string update_time;
    int review = 0;
    int orb = 0;
    int orbMax = 0;
    int team_cnt = 0; // slots owned
    int ring = 0;
};

// One owned card.
struct SaveCharacterData {
    std::string serialid = NO_ID;
    int lv = 0;
    int exp = 0;
    int skill_lv = 0;
    int skill_exp = 0;
    int hpPlus = 0;
    int atkPlus = 0;
    int healPlus = 0;
    bool favorite = false;
    bool getnew = false; // not yet seen in the box
    int64_t gettime = 0;
    int limit_break = 0; // limit breaks done
};

// One stack of owned items.
struct SaveItemData {
    std::string serialid = NO_ID;
    bool favorite = false;
    bool getnew = false;
    int64_t gettime = 0;
    int count = 0;
};

// One team: inventory ids, -1 for an empty place.
struct SaveTeamData {
    int leader = -1;
    int member1 = -1;
    int member2 = -1;
    int member3 = -1;
    int member4 = -1;
    int voice = -1; // the place whose voice plays
};

// The places of a team in order, for loops: team.*TEAM_PLACES[i].
inline constexpr int SaveTeamData::*TEAM_PLACES[] = {&SaveTeamData::leader, &SaveTeamData::member1,
    &SaveTeamData::member2, &SaveTeamData::member3, &SaveTeamData::member4};
inline constexpr int TEAM_SIZE = 5;

// A copy of the three-team quest's teams, kept to notice changes.
struct SaveMatchlessTeamsData {
    std::array<SaveTeamData, 3> teams;
};

// How far the player is in an area.
struct SaveAreaData {
    int state = 0;     // 0 new, 1 entered, 2 cleared
    int stepAnime = 0; // 1 once its unlock animation was shown
    int cnt = 0;       // times cleared
    std::array<std::string, 3> mission{};
};

// What the library shows of a card or an item that the player has met.
struct SaveCharacterLibraryData {
    int state = 0; // 2 owned
};

struct SaveItemLibraryData {
    int state = 0;
};
