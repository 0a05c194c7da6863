#pragma once

#include "save/CharacterParameter.h"
#include "save/SaveData.h"

#include <cstdint>
#include <vector>

// What the player has chosen for a power-up or a limit break, by inventory number.
struct CompositeData {
    std::vector<CharacterParameter> materialCards() const;

    int base = -1;                   // the card that grows
    std::vector<int> materials = {}; // those it takes in, in the order they were picked
};
using PowerUpCompositeData = CompositeData;
using LimitBreakCompositeData = CompositeData;

enum class SuccessGrade { normal, great, super };

// What came of it, for the presentation and the result screen.
struct CompositeResultData {
    SaveCharacterData before = {}, after = {};
    std::vector<SaveCharacterData> materials = {};
    SuccessGrade grade = SuccessGrade::normal;
};
using PowerUpResultData = CompositeResultData;
using LimitBreakResultData = CompositeResultData;

// What tells power-up and limit break apart, for the screens that serve both.
struct Feeding {
    CompositeData& chosen;
    CompositeResultData& outcome;
    int (*price)();
    int (*skillExp)(int campaignType);
    const char* key; // of the base in the request
    const char* materialScreen;
    const char* tooDear;
};

// The power-up campaign, as a screen follows it.
class GrowthCampaign {
public:
    static constexpr int NONE = -1;

    bool check(); // true when another one runs now than before
    int type() const { return m_type; }
    int64_t end() const { return m_end; }

private:
    int m_type = NONE;
    int64_t m_end = 0;
};

// One of the two scales on which a card grows: its level or its skill's.
struct GrowthScale {
    static GrowthScale levelOf(const CharacterParameter& card);
    static GrowthScale skillOf(const CharacterParameter& card);

    bool isAtTop() const { return level >= top; }
    int missing() const { return isAtTop() ? 0 : begins[level + 1] - exp; } // to the next level
    float filled(int gain = 0) const; // the part of this level that is done, from 0 to 1

    int level = 0, top = 0, exp = 0;
    std::vector<int> begins = {}; // the experience at which each level does, up to the top
};

bool isFullyGrown(const CharacterParameter& card); // in level and skill
bool sharesSkill(const CharacterParameter& base, const CharacterParameter& material);
bool isSkillUpMaterial(const CharacterParameter& card);
// What a material that shares the base's skill teaches it.
int sharedSkillExp(const CharacterParameter& base, const CharacterParameter& material, int campaignType);
