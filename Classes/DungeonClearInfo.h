#pragma once

#include "engine/core/Object.h"

#include <cstdint>
#include <string>
#include <vector>

class PuzzleAddCharacter;
class PuzzleAddItem;
class PuzzleQuestReleaseReward;

// What the last battle gave. The battle writes it, the result screen reads it.
class DungeonClearInfo {
public:
    // Gained in this battle
    static int getCoin, getExp, getStone, getFriendPt;
    static std::vector<engine::Ref<PuzzleAddCharacter>> getCharacterData;
    static std::vector<engine::Ref<PuzzleAddItem>> getItemData;
    static std::vector<std::string> getAchievementData;
    static std::vector<engine::Ref<PuzzleQuestReleaseReward>> getQuestReleaseReward;
    static int getEventPt, getEventPowerfulEnemyBonusPt, getEventTurnBonusPt;
    static int getTowerPt, getTowerDistance;
    static std::string getTowerText;
    static std::vector<std::string> clearMissionID;
    static std::vector<int> clearMissionParam, missionLostItemInventoryID;
    static int getMissionCoin, getMissionFriendPt, getMissionFstone;
    static bool isFirstComplete;

    // The player after the battle, or at the clear
    static int totalCoin, totalStone, totalFriendPt;
    static int64_t totalExp;
    static int64_t clearTime; // server clock
    static int nowRank, nextRank;
    static int nowStamina, nowStaminaMax, nowBattlePoint, nowBattlePointMax;
    static int64_t battlePointHealTime;
    static int nextStamina, nextStaminaMax, totalCost, friendMax; // of the new rank

    // Statistics; -1 while unset
    static int stock_damage; // of the running turn
    static int max_damage, min_damage;
    static int max_combo, min_combo;
    static int max_drops; // a running total

    // At the start of a battle. The player's values are overwritten at the clear instead.
    static void clear();
    static void addMaxDrops(int drops);
    static void setComboCnt(int combo);
    static void clearDamage() { stock_damage = 0; }
    static void addDamage(int damage) { stock_damage += damage; }
    static void calcOneTurnDamage();
    static int getItemLostCnt();
};
