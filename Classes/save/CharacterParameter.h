#pragma once

#include "common/Property.h"
#include "engine/core/Object.h"
#include "protocol/Growth.h"

#include <cstdint>
#include <string>

struct SaveCharacterData;

namespace engine {
class Dictionary;
}

// What a card without a skill shows for its name and text.
inline constexpr char SKILL_NONE_TEXT[] = "なし";

// One card as screens and battle see it: its master data, the player's progress on it, and what follows from both.
class CharacterParameter : public engine::Object {
public:
    // An owned card. False, and nothing changed, when the player has none of that number.
    bool getCharacterParameterFromInventoryId(int inventoryId);
    bool getCharacterParameterFromSaveData(const SaveCharacterData& card);
    bool getCharacterParameterFromSerialId(const std::string& serialId); // fresh, at level 1

    bool isOverBaseLvMax() const { return getLv() >= getLvMax(); }
    int getCurrentLvMaxWithLimitBreak() const { return getLimitBreak() * LEVELS_A_BREAK + getLvMax(); }
    int getAttributeDueToCalcSortOrder() const; // a rank for friend lists
    int getAttributeOnWayfernSpec() const;      // the main attribute's number, 1 when there is none

    PROPERTY(int, InventoryId); // -1 when it is no owned card
    PROPERTY(std::string, SerialId);
    PROPERTY(std::string, Name);
    PROPERTY(std::string, CrownWord);
    PROPERTY(std::string, Furigana);
    PROPERTY(int, No);
    PROPERTY(int, LibraryFlag);
    PROPERTY(int, Rarity);
    PROPERTY(int, RarityMax);
    PROPERTY(int, Region);
    PROPERTY(int, CharType1, -1);
    PROPERTY(int, CharType2, -1);
    PROPERTY(int, GrowType);
    PROPERTY(int, Hp); // these three with their plus points
    PROPERTY(int, Atk);
    PROPERTY(int, Heal);
    PROPERTY(int, HpPlus); // points
    PROPERTY(int, AtkPlus);
    PROPERTY(int, HealPlus);
    PROPERTY(int, HpTotalPlus); // what the points add
    PROPERTY(int, AtkTotalPlus);
    PROPERTY(int, HealTotalPlus);
    PROPERTY(int, Lv);
    PROPERTY(int, LvMax); // before limit breaks
    PROPERTY(int, Exp);
    PROPERTY(int, BaseExp); // what it gives as a material
    PROPERTY(int, NextExp); // still missing
    PROPERTY(int, Price);
    PROPERTY(int, Cost);
    PROPERTY(bool, Favorite);
    PROPERTY(bool, GetNew);
    PROPERTY(int64_t, GetTime);
    PROPERTY(std::string, SkillName);
    PROPERTY(std::string, SkillText);
    PROPERTY(int, SkillLv);
    PROPERTY(int, SkillLvMax);
    PROPERTY(int, SkillExp);
    PROPERTY(int, SkillNextExp); // still missing
    PROPERTY(int, SkillCompositionKind);
    PROPERTY(int, SkillTurn); // turns to charge at this skill level
    PROPERTY(int, SkillGrowType);
    PROPERTY(std::string, LeaderSkillName);
    PROPERTY(std::string, LeaderSkillText);
    PROPERTY(int, LimitBreak);    // breaks done
    PROPERTY(int, LimitBreakMax); // breaks possible
    PROPERTY(std::string, FlavorText);
    PROPERTY(std::string, Words);
    PROPERTY(bool, IsLimitBreakAbleFlag, true);

private:
    void takeSkill(const std::string& id, const SaveCharacterData& card);
    void takeLeaderSkill(const std::string& id);
};

CharacterParameter cardOf(const SaveCharacterData& record);
CharacterParameter ownedCard(int inventoryId);                 // an empty one when the player has none
CharacterParameter leaderOf(const engine::Dictionary& player); // of a friend or a helper
