#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNMasterDataManager.h"
#include "protocol/Growth.h"
#include "protocol/Quests.h"
#include "protocol/TutorialSteps.h"
#include "save/StoredPlayer.h"

#include <algorithm>
#include <bit>
#include <cmath>

template <class T, size_t N>
static T entryOr(const T (&table)[N], int index, T other)
{
    return index >= 0 && index < static_cast<int>(N) ? table[index] : other;
}

int QNCommon::calcStatusParameter(const std::string& serialId, int level, int limitBreakCount, int kind)
{
    struct Curve {
        int MasterCharacterData::*first, MasterCharacterData::*top, MasterCharacterData::*power;
        int MasterLimitBreakData::*gain;
    };
    static constexpr Curve CURVES[] = {
        {&MasterCharacterData::default_hp, &MasterCharacterData::max_hp, &MasterCharacterData::hp_grow_type,
            &MasterLimitBreakData::hp_up_value},
        {&MasterCharacterData::default_atk, &MasterCharacterData::max_atk, &MasterCharacterData::atk_grow_type,
            &MasterLimitBreakData::atk_up_value},
        {&MasterCharacterData::default_heal, &MasterCharacterData::max_heal, &MasterCharacterData::heal_grow_type,
            &MasterLimitBreakData::heal_up_value},
    };

    const MasterCharacterData* card = master().findCharacter(serialId);
    if (!card || kind < STATUS_HP || kind > STATUS_HEAL)
        return 0;
    const Curve& curve = CURVES[kind];

    float extra = 0;
    if (level > card->max_level) {
        const MasterLimitBreakData* limitBreak = master().findLimitBreak(serialId);
        extra = limitBreak ? static_cast<float>(limitBreak->*curve.gain * (level - card->max_level)) : 0;
    }
    const int steps = std::max(card->max_level - 1, 1);
    const int step = std::max(std::min(level, card->max_level) - 1, 0); // levels count from 1
    const float first = static_cast<float>(card->*curve.first), top = static_cast<float>(card->*curve.top);
    const float way = step == 0 ? 0 : std::pow(static_cast<float>(step) / steps, card->*curve.power / 100.0f);
    return static_cast<int>(std::round(first + (top - first) * way + extra));
}

int QNCommon::calcNextLvNeedTotalExp(int level, int maxLevel, int rarity, int growType, int limitBreakCount)
{
    if (growType < 0)
        return 0;
    const int total = static_cast<int>(experienceAtLevel(std::max(std::min(level + 1, maxLevel), 1), growType));
    if (level < maxLevel)
        return total;

    MasterLimitBreakExpData extra;
    master().getLimitBreakExpData(std::min(limitBreakCount * LEVELS_A_BREAK, level - maxLevel + 1), &extra);
    const bool known = rarity >= 0 && rarity < static_cast<int>(extra.exp_table.size());
    return known ? total + extra.exp_table[rarity] : total;
}

int QNCommon::calcNowLvNeedTotalExp(int level, int maxLevel, int rarity, int growType, int limitBreakCount)
{
    return calcNextLvNeedTotalExp(level - 1, maxLevel, rarity, growType, limitBreakCount);
}

int QNCommon::calcNextLvNeedExp(int level, int maxLevel, int rarity, int growType, int limitBreakCount)
{
    return calcNextLvNeedTotalExp(level, maxLevel, rarity, growType, limitBreakCount)
           - calcNowLvNeedTotalExp(level, maxLevel, rarity, growType, limitBreakCount);
}

int QNCommon::calcNextSkillLvNeedTotalExp(int skillLevel, int skillMaxLevel, int skillGrowType)
{
    if (skillGrowType < 0 || skillLevel < 1 || skillLevel >= skillMaxLevel)
        return 0;
    return static_cast<int>(skillExperienceAtLevel(skillLevel + 1, skillMaxLevel, skillGrowType));
}

int QNCommon::calcNowSkillLvNeedTotalExp(int skillLevel, int skillMaxLevel, int skillGrowType)
{
    return calcNextSkillLvNeedTotalExp(skillLevel - 1, skillMaxLevel, skillGrowType);
}

int QNCommon::calcNextSkillLvNeedExp(int skillLevel, int skillMaxLevel, int skillGrowType)
{
    return calcNextSkillLvNeedTotalExp(skillLevel, skillMaxLevel, skillGrowType)
           - calcNowSkillLvNeedTotalExp(skillLevel, skillMaxLevel, skillGrowType);
}

int QNCommon::calcNeedPowerUpCoin(int baseLevel, int basePlusTotal, int materialCount)
{
    return static_cast<int>(powerUpPrice(baseLevel, basePlusTotal, materialCount));
}

static int materialExp(int exp, int materialRegion, int baseRegion)
{
    const bool isOfSameAttribute = QNCommon::getMainAttribute(materialRegion) == QNCommon::getMainAttribute(baseRegion);
    return static_cast<int>(nourishment(exp, isOfSameAttribute));
}

int QNCommon::calcPowerUpMaterialExp(int exp, int materialLevel, int materialRegion, int baseRegion)
{
    return materialExp(exp * materialLevel, materialRegion, baseRegion);
}

int QNCommon::calcPowerUpMaterialSkillExp(int skillExp, int level, int materialRegion, int baseRegion)
{
    return materialExp(skillExp, materialRegion, baseRegion);
}

int QNCommon::calcNeedEvolveCoin(int materialCount, int maxLevel)
{
    return static_cast<int>(awakeningPrice(materialCount, maxLevel));
}

int QNCommon::calcSellValue(int price, int level, int plusTotal)
{
    return static_cast<int>(salePrice(price, level, plusTotal));
}

int QNCommon::calcGetRing(int rarity)
{
    return ringsForSale(rarity);
}

int QNCommon::getLimitBreakCount(const std::string& serialId)
{
    const MasterLimitBreakData* data = master().findLimitBreak(serialId);
    return data ? data->limit_count : 0;
}

bool QNCommon::getLimitBreakFlag(const std::string& serialId)
{
    const MasterLimitBreakData* data = master().findLimitBreak(serialId);
    return data && data->limit_break_flag > 0;
}

std::string QNCommon::getRankSerialIdFromRank(int rank)
{
    return engine::format("UR%06d", rank);
}

int QNCommon::getUserMaxRank()
{
    return master().getUserRankExpDataNum();
}

// 0 for a rank that the table lacks.
static int accumulatedExp(int rank)
{
    return masterRank(rank).accumulate_exp;
}

int QNCommon::getPreUserRankAccumulateExpFormRank(int rank)
{
    return rank == 0 ? 0 : accumulatedExp(rank - 1);
}

int QNCommon::getNextUserRankAccumulateExpFormRank(int rank)
{
    return accumulatedExp(std::min(rank, getUserMaxRank()) + 1);
}

int QNCommon::getNextRank(int rank, int exp)
{
    while (rank < getUserMaxRank() && exp >= accumulatedExp(rank + 1))
        ++rank;
    return rank;
}

int QNCommon::getRegionIdFromRegion(int region)
{
    for (int attribute = 5; attribute > 0; --attribute) {
        if (region & getRegionFromDropColor(attribute - 1))
            return attribute;
    }
    return 0;
}

int QNCommon::getRegionFromDropColor(int colour)
{
    return colour >= 0 && colour < 5 ? 0x21 << colour : 0;
}

int QNCommon::getMixRegion(int main, int sub)
{
    if (sub < 0)
        return std::max(main, -1);
    return main < 0 ? sub : main | sub;
}

std::string QNCommon::getAttributeString(int region)
{
    static constexpr const char* NAMES[] = {"水", "火", "森", "闇", "聖"};

    const unsigned main = getMainAttribute(region), sub = getSubAttribute(region) >> 5;
    std::string text = main ? NAMES[std::countr_zero(main)] : "";
    if (sub)
        text += std::string("/") + NAMES[std::countr_zero(sub)];
    return text;
}

engine::Colour QNCommon::getPuzzleFontColorDropId(int colour)
{
    static constexpr engine::Colour COLOURS[] = {
        {34, 221, 255}, {255, 34, 0}, {51, 204, 0}, {204, 51, 255}, {204, 204, 165}, {255, 64, 192}};
    return entryOr(COLOURS, colour, engine::WHITE);
}

engine::Colour QNCommon::getPuzzleFontColorFromRegion(int region)
{
    return getPuzzleFontColorDropId(getUnitRegionIDFromRegionID(getRegionIdFromRegion(region)));
}

std::array<bool, 6> QNCommon::getUnitRegionLimitArray(int kind)
{
    // Each restriction forbids up to two colours, as bits.
    static constexpr int FORBIDDEN[] = {0, 0b011000, 0b100000, 0, 0b010000, 0b001000, 0b010100, 0b001100, 0b010010,
        0b001010, 0b000110, 0b010001, 0b001001, 0b000101, 0b000011};

    const int forbidden = entryOr(FORBIDDEN, kind, 0);
    std::array<bool, 6> allowed;
    for (size_t colour = 0; colour < allowed.size(); ++colour)
        allowed[colour] = !(forbidden >> colour & 1);
    return allowed;
}

static bool isQuestOfType(const std::string& id, int type)
{
    MasterQuestCommonData quest;
    return QNMasterDataManager::getQuestCommonData(id, &quest) != QNMasterDataManager::QUEST_NONE && quest.type == type;
}

bool QNCommon::isEventQuest(const std::string& id)
{
    return isQuestOfType(id, QUEST_OF_CONTEST);
}

bool QNCommon::isNotContinueQuest(const std::string& id)
{
    return isQuestOfType(id, QUEST_WITHOUT_CONTINUE);
}

bool QNCommon::isMatchLessQuest(const std::string& id)
{
    return isQuestOfType(id, QUEST_FOR_THREE_TEAMS);
}

bool QNCommon::isTowerQuest(const std::string& id)
{
    return isQuestOfType(id, QUEST_OF_TOWER);
}

bool QNCommon::isTutorial()
{
    SavePlayerData player;
    return !saveStore().getPlayerData(&player) || player.tutorial < LESSONS_DONE;
}

engine::Size QNCommon::getShadowSize(int sizeClass)
{
    static constexpr engine::Size SIZES[] = {{0.71f, 0.83f}, {0.78f, 0.83f}, {0.78f, 0.83f}, {1.14f, 0.83f},
        {1.43f, 1.03f}, {1.57f, 1.11f}, {1.96f, 1.39f}, {2.36f, 1.94f}, {3.07f, 2.36f}};
    return SIZES[std::clamp(sizeClass, 0, 8)];
}

int QNCommon::getHpGaugeWigth(int index)
{
    static constexpr int WIDTHS[] = {100, 100, 125, 150, 150};
    return WIDTHS[std::clamp(index, 0, 4)];
}

SortTarget QNCommon::getSortTargetPriority(SortTarget target, int rank)
{
    using enum SortTarget;
    static constexpr SortTarget COMMON[] = {attribute, rarity, libraryNumber, level, acquisition};
    static constexpr SortTarget ITEMS_FIRST[] = {attribute, rarity, libraryNumber, favourite, level, acquisition};
    static constexpr SortTarget AWAKENING[] = {favourite, rarity, level, attribute, libraryNumber, acquisition};

    if (target < favourite || target > sellPrice)
        return none;
    if (rank == 0)
        return target;
    switch (target) {
    case libraryNumber:
    case level:
        return none;
    case itemsFirst:
        return entryOr(ITEMS_FIRST, rank - 1, none);
    case awakeningMaterial:
        return entryOr(AWAKENING, rank - 1, none);
    default:
        return entryOr(COMMON, rank - 1, none);
    }
}
