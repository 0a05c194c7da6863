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
    static inline int getCoin = 0, getExp = 0, getStone = 0, getFriendPt = 0;
    static inline std::vector<engine::Ref<PuzzleAddCharacter>> getCharacterData;
    static inline std::vector<engine::Ref<PuzzleAddItem>> getItemData;
    static inline std::vector<std::string> getAchievementData;
    static inline std::vector<engine::Ref<PuzzleQuestReleaseReward>> getQuestReleaseReward;
    static inline int getEventPt = 0, getEventPowerfulEnemyBonusPt = 0, getEventTurnBonusPt = 0;
    static inline int getTowerPt = 0, getTowerDistance = 0;
    static inline std::string getTowerText;
    static inline std::vector<std::string> clearMissionID;
    static inline std::vector<int> clearMissionParam, missionLostItemInventoryID;
    static inline int getMissionCoin = 0, getMissionFriendPt = 0, getMissionFstone = 0;
    static inline bool isFirstComplete = false;

    // The player after the battle, or at the clear
    static inline int totalCoin = 0, totalStone = 0, totalFriendPt = 0;
    static inline int64_t totalExp = 0;
    static inline int64_t clearTime = 0; // server clock
    static inline int nowRank = 0, nextRank = 0;
    static inline int nowStamina = 0, nowStaminaMax = 0, nowBattlePoint = 0, nowBattlePointMax = 0;
    static inline int64_t battlePointHealTime = 0;
    static inline int nextStamina = 0, nextStaminaMax = 0, totalCost = 0, friendMax = 0; // of the new rank

    // Statistics; -1 while unset
    static inline int stock_damage = 0; // of the running turn
    static inline int max_damage = -1, min_damage = -1;
    static inline int max_combo = -1, min_combo = -1;
    static inline int max_drops = -1; // a running total

    // At the start of a battle. The player's values are overwritten at the clear instead.
    static void clear();
    static void addMaxDrops(int drops);
    static void setComboCnt(int combo);
    static void clearDamage() { stock_damage = 0; }
    static void addDamage(int damage) { stock_damage += damage; }
    static void calcOneTurnDamage();
    static int getItemLostCnt();
};
