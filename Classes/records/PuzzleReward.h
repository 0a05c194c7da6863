#pragma once

#include "common/Property.h"
#include "engine/core/Object.h"

#include <cstdint>
#include <string>
#include <vector>

struct ParameterPlus {
    int hp = 0, atk = 0, heal = 0;
};

// A card won in a battle.
class PuzzleAddCharacter : public engine::Object {
public:
    static PuzzleAddCharacter* create();

    PROPERTY(std::string, SerialId);
    PROPERTY(int, Level);
    PROPERTY(int64_t, GetTime);
    PROPERTY(bool, GetNew);
    PROPERTY(int, InventryID);
    PROPERTY(int, SkillLevel);
    PROPERTY(int, SkillExp);
    PROPERTY(int, Exp);
    PROPERTY(int, LimitBreak);
    PROPERTY(ParameterPlus, PlusParam);
};

// An item won in a battle.
class PuzzleAddItem : public engine::Object {
public:
    static PuzzleAddItem* create();

    PROPERTY(std::string, SerialId);
    PROPERTY(int64_t, GetTime);
    PROPERTY(bool, GetNew);
    PROPERTY(int, InventryID);
    PROPERTY(bool, IsLost); // the box was full
    PROPERTY(bool, GetNewInSpace);
};

// What the player gets for unlocking areas.
class PuzzleQuestReleaseReward : public engine::Object {
public:
    static PuzzleQuestReleaseReward* create();

    std::string dataId;

    PROPERTY(int, UnlockType);
    PROPERTY(int, FriendPt);
    PROPERTY(int, Stone);
    PROPERTY(std::vector<std::string>, ReleaseAreas); // area ids
};
