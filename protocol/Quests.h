#pragma once

#include <cstddef>
#include <cstdint>

// The "type" of a quest's row, for those with rules of their own.
enum QuestType {
    QUEST_OF_CONTEST = 2,
    QUEST_WITHOUT_CONTINUE = 3,
    QUEST_FOR_THREE_TEAMS = 4,
    QUEST_OF_TOWER = 5,
};

// The "release" of a quest's row: when it can be played.
enum ReleaseKind { RELEASE_ON_WEEKDAYS = 0, RELEASE_AT_TIMES = 1, RELEASE_WITH_KEY = 2 };

// The "drop_type" of a battle: what an enemy leaves behind.
enum DropType { DROP_NOTHING = -1, DROP_CARD = 0, DROP_ITEM = 1, DROP_TREASURE = 2 };

// The "area_conditions" that ask for so many different attributes among a team's cards, the helper's too. The others
// say which drops are missing.
enum AreaCondition {
    CONDITION_ALL_ATTRIBUTES = 3,
    CONDITION_TWO_ATTRIBUTES = 16,
    CONDITION_THREE_ATTRIBUTES = 17,
    CONDITION_FOUR_ATTRIBUTES = 18,
};

constexpr size_t attributesNeeded(int64_t condition)
{
    switch (condition) {
    case CONDITION_ALL_ATTRIBUTES:
        return 5;
    case CONDITION_TWO_ATTRIBUTES:
        return 2;
    case CONDITION_THREE_ATTRIBUTES:
        return 3;
    case CONDITION_FOUR_ATTRIBUTES:
        return 4;
    default:
        return 0;
    }
}
