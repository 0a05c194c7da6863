#pragma once

#include "protocol/Quests.h"
#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Player.h"

namespace server {

// The contest and the tower come back by the calendar. Each time is a round, in which all players begin anew.
enum EventKind { CONTEST = QUEST_OF_CONTEST, TOWER = QUEST_OF_TOWER }; // the types of their quests, which cost an orb

struct Round {
    std::string questId, eventId;
    Period period{};
    bool isOpen = false;
};
Round latestRound(const Call& call, EventKind kind); // the running one, or the one that has ended last
JsonObject describeRound(const Round& round);        // the keys that both kinds' "info" replies share

// What the player has done in the latest round.
JsonObject& standingOf(User& user, const Call& call, EventKind kind);

// When the event is open today, and until when the player's fever lasts; empty when it is not.
JsonObject termOf(User& user, const Call& call, EventKind kind);

// Adds what a won dungeon brings in its event to the "getinfo" of its reply; nothing for other quests.
void addEventGains(JsonObject& gains, User& user, Player& player, const Call& call, const std::string& areaId);

// ---- Each kind's share of that. `course` is the area's row of "event_course"; `rate` is 2 in a fever.

void scoreInContest(JsonObject& gains, User& user, const Call& call, const JsonObject& course, int64_t rate);
void climbTower(
    JsonObject& gains, User& user, Player& player, const Call& call, const JsonObject& course, int64_t rate);

// Sends the player what his places in the contests that have ended have earned, once.
void settleContests(User& user, const Call& call);

}
