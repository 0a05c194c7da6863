/*
 * Gathers the gains and statistics of a battle in static fields. Damage adds up in stock_damage,
 * and calcOneTurnDamage() takes the sum into the lowest and highest turn without resetting it, so
 * clearDamage() has to come before the next turn's damage.
 */
#include "records/DungeonClearInfo.h"

#include "records/PuzzleReward.h"

#include <algorithm>

void DungeonClearInfo::clear()
{
    getCoin = getExp = getStone = getFriendPt = 0;
    getCharacterData.clear();
    getItemData.clear();
    getAchievementData.clear();
    getQuestReleaseReward.clear();
    getEventPt = getEventPowerfulEnemyBonusPt = getEventTurnBonusPt = 0;
    getTowerPt = getTowerDistance = 0;
    getTowerText.clear();
    clearMissionID.clear();
    clearMissionParam.clear();
    missionLostItemInventoryID.clear();
    getMissionCoin = getMissionFriendPt = getMissionFstone = 0;
    isFirstComplete = false;
    stock_damage = 0;
    max_damage = min_damage = max_combo = min_combo = max_drops = -1;
}

// A low of -1 means no value yet, so the first one sets both ends. Combos 4, 2 and 7 leave 2 and
// 7.
static void widen(int& low, int& high, int value)
{
    high = std::max(high, value);
    if (low == -1 || value < low)
        low = value;
}

void DungeonClearInfo::addMaxDrops(int drops)
{
    // The unset -1 counts as 0, or a first 5 would give 4.
    max_drops = std::max(max_drops, 0) + drops;
}

void DungeonClearInfo::setComboCnt(int combo)
{
    widen(min_combo, max_combo, combo);
}

void DungeonClearInfo::calcOneTurnDamage()
{
    widen(min_damage, max_damage, stock_damage);
}

int DungeonClearInfo::getItemLostCnt()
{
    return static_cast<int>(std::count_if(
        getItemData.begin(), getItemData.end(), [](const PuzzleAddItem* item) { return item->getIsLost(); }));
}
