#pragma once

#include <string>

// What a card list is sorted by.
enum class SortTarget {
    none = -1,
    favourite = 0,
    acquisition = 1,
    attribute = 2,
    hp = 3,
    attack = 4,
    heal = 5,
    rarity = 6,
    libraryNumber = 7,
    type = 8,
    level = 9,
    itemsFirst = 10,
    experience = 11,
    awakeningMaterial = 12,
    limitBreaks = 13,
    sellPrice = 14,
};

// Which cards a card list shows.
enum class RefinementTarget { all = 0, go = 1, gi = 2, syoku = 3, gun = 4, kan = 5, items = 6 };

// The player's options, kept in the option file.
struct SaveOptionData {
    static constexpr int VERSION = 5;

    int version = VERSION;
    int reservedValue = 0;
    int bgmVolume = 50; // percent
    int seOn = 1;
    int voiceOn = 1;
    bool extraFlag1 = true;
    bool skillConfirmOn = true; // the battle asks before a tapped skill is used
    SortTarget sortTarget = SortTarget::acquisition;
    bool advSpriteVisible = true;
    bool comboEffectOn = true;      // the full presentation of combos
    int listArrangement = 0;        // 1: sort buttons open a dialog instead of stepping on
    bool getVoiceFirstOnly = false; // a new card's greeting plays only the first time
    RefinementTarget refinementTarget = RefinementTarget::all;
    bool leaderSkillDisplayOn = false;
    bool extraFlag2 = true;
    bool extraFlag3 = true;
    int unitMode = 0; // the battle board: 0 light, 1 normal
    bool evolutionListMode = false;
    bool extraFlag4 = false;
    std::string lastAdviceEventId; // the event whose advice page was opened last
};
