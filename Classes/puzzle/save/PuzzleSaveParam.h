/*
 * Holds everything needed to resume a battle: who plays what, the board, both sides and the
 * rewards so far. PuzzleSaveParam is the root, and its four methods turn the tree into the file's
 * bytes or the server's JSON and back. The session can travel to the server without the battle,
 * which is why it is a record of its own. Defaults count as data, since a key missing from the
 * JSON leaves them standing. Both readers fill the object in place and end with the same check of
 * ranges, so use a fresh object for each load and drop it when they return false.
 */
#pragma once

#include "engine/core/Object.h"
#include "protocol/Ids.h"
#include "puzzle/board/UnitTile.h"
#include "puzzle/team/PuzzleMyTeam.h"
#include "records/PuzzleReward.h"
#include "records/PuzzleServerData.h"

#include <array>
#include <cstdint>
#include <optional>
#include <picojson.h>
#include <string>
#include <string_view>
#include <vector>

// The state of a battle as plain records. PuzzleSaveFields.h lists their fields once for all that is done with them.

// A flag that the file keeps in four bytes.
struct WideFlag {
    // Converts from and to bool without a cast, so that code treats it as a flag. It is a type of
    // its own because the visitors choose the width in the file by type.
    WideFlag(bool on = false) : isOn(on) {}
    operator bool() const { return isOn; }

    bool isOn;
};

// Except for exp, the numbers must lie between 0 and 9999 when loaded, or the save is refused.
struct PuzzleSaveGuestLeader {
    std::string serialid;
    int lv = 0, skillLv = 0, exp = 0;
    int hpPlus = 0, atkPlus = 0, healPlus = 0;
    bool favorite = false;
    int limitBreak = 0;
};

// A helper and the card that it lends.
struct PuzzleGuest {
    std::string userId, name;
    int friendPt = 0;
    int region = 0, rank = 0;
    // A number and not a flag, so both formats keep its exact value.
    int isFriend = 0;
    int64_t friendActive = 0; // seconds
    PuzzleSaveGuestLeader leader;
};

struct PuzzleSaveMyTeam {
    int treasureCnt = 0, hp = 0, hpMax = 0;
    WideFlag increaseRecoverMaxOver;
    int damageDownPercent = 0, damageDownTurn = 0, damageDownVariation = 0;
    int regionDamageUpPercent = 0, regionDamageUpRegion = 0, regionDamageUpTurn = 0;
    int invalidDamagePercent = 0, invalidDamageTurn = 0;
    int specificAddUnitTurn = 0, specificAddUnitRegion = 0;
    // Lists of strings become plain JSON arrays, without numbered keys.
    std::vector<std::string> encountCharacters, encountItems;
    int recoverUnitBannedTrun = 0, restTurnRecoverEveryTurn = 0;
    DamageHistory damageHistory;
};

struct PuzzleSaveMyChr {
    int restSkillTurn = 0;
    int skillAttackUpPercent = 0, skillAttackUpTurn = 0;
    int bindTurn = 0;
    // These records go into a JSON array, by an exception in JsonOut for their type.
    std::vector<AtkUpWithSerialIDParam> skillAtkUpWithSerialIds;
    WideFlag isUseRecoverEveryTurn;
    int myChrTurnSeed = 0, seedOfMyChrTurnSeed = 0;
};

struct PuzzleSaveEnemyTeam {
    int skillDefenseDownFlag = 0, skillDefenseDownPercent = 0, skillDefenseDownTurn = 0;
    int enemyTurnRandSeed = -1;
};

struct PuzzleSaveEnemyChr {
    int restAttackTurn = 0, hp = 0;
    int skillPoisonDamage = 0, skillPoisonFlag = 0;
    bool skillTurnDelayFlag = false, itemGetIn = false, chrGetIn = false, treasureGetIn = false;
    // The file stores exactly five numbers without a count; the JSON has them under "00" to "04".
    std::array<int, 5> spendTrun{}; // of each skill slot
    int attackUpPercent = 0, attackUpTurn = 0, skillEffectVariation = -1;
    int defenceUpPercent = 0, defenceUpTurn = 0;
    int coverUpMagnification = 0, coverUpTrun = 0;
    int addedAttackTrun = 0, addedAttackMagnification = 0;
    // A server's copy that lacks these keys leaves NO_ID in place.
    std::string skillIDAddedAttack = NO_ID, skillIDConcertedAttack = NO_ID; // after-attack skills
    int attackDownTurn = 0, attackDownPercent = 0;
};

// -1 can be told apart from a real 0, for instance a turn without damage. It also remains when the
// server's copy has no value.
struct PuzzleSaveStatistics {
    int maxDamage = -1, minDamage = -1, maxCombo = -1, minCombo = -1, maxDrops = -1;
};

// What DungeonClearInfo held, under its names.
struct PuzzleSaveResult {
    int getCoin = 0, getExp = 0, getStone = 0, getFriendPt = 0, totalFriendPt = 0, totalStone = 0;
    // The writers dereference these entries without a test, so the three lists must not contain an
    // empty Ref. Loading creates a new record for each entry.
    std::vector<engine::Ref<PuzzleAddCharacter>> getCharacterData;
    std::vector<engine::Ref<PuzzleAddItem>> getItemData;
    std::vector<engine::Ref<PuzzleQuestReleaseReward>> getQuestReleaseReward;
    bool isFirstComplete = false;
    // The file takes its width from the type: turning an int64_t into an int, or back, shifts all
    // that follows.
    int64_t clearTime = 0;
    int nowRank = 0, nextRank = 0;
    int64_t totalExp = 0;
    int totalCoin = 0, nowStamina = 0, nowStaminaMax = 0, nextStamina = 0, nextStaminaMax = 0;
    int totalCost = 0, friendMax = 0;
    PuzzleSaveStatistics statistics;
    std::vector<std::string> getAchievementData;
    int nowBattlePoint = 0, nowBattlePointMax = 0;
    int64_t battlePointHealTime = 0;
    int getEventPt = 0;
    std::vector<std::string> clearMissionID;
    int getEventPowerfulEnemyBonusPt = 0, getEventTurnBonusPt = 0;
    int getMissionCoin = 0, getMissionFriendPt = 0, getMissionFstone = 0;
    int getTowerPt = 0, getTowerDistance = 0;
    std::string getTowerText;
};

// What DungeonSelect held.
struct PuzzleSaveSession {
    // questId also decides whether the guests of the three teams go into the server's copy.
    std::string sessionKey, questId, areaId;
    std::optional<PuzzleGuest> guest;
    std::vector<int> stageRandomSeed;
    int unitRandomSeed = 0;
    int campaignType = -1;
    // Must never be empty: the visitors call it directly, and loading fills this very object
    // instead of creating one.
    engine::Ref<PuzzleServerData> serverData = engine::Ref<PuzzleServerData>::adopt(new PuzzleServerData());
    // The index is the team. The type has to match MatchlessGuests in the .cpp file exactly; with
    // another length the general array overloads would take over and change the JSON keys.
    std::array<std::optional<PuzzleGuest>, 3> matchlessGuests;
};

// A whole saved battle, in the file's format and in the server's.
struct PuzzleSaveParam {
    int version = 1, flag = 0;
    int state = 0; // see PuzzleSaveManager
    PuzzleSaveSession session;

    UnitColours units{};
    // On loading it must be below the number of groups in an area's master data.
    int battleCnt = 0;
    PuzzleSaveMyTeam myTeam;
    // Fixed in length, so the file has no count for it and depends on MEMBERS. enemyChrs varies
    // and is stored with its count.
    std::array<PuzzleSaveMyChr, PuzzleMyTeam::MEMBERS> myChrs;
    PuzzleSaveEnemyTeam enemyTeam;
    std::vector<PuzzleSaveEnemyChr> enemyChrs;
    int comboStockCnt = 0;
    int64_t retryTime = -1;
    int battleTurn = 0;
    std::string lastSkill;
    // An index into deckLostWave, so 0 to 2; loading refuses other values.
    int myTeamDeckIndex = 0;
    std::array<int, 3> deckLostWave{-1, -1, -1};

    PuzzleSaveResult result;

    std::string serializeWrite();
    bool serializeRead(std::string_view body); // false when it is cut or holds what no battle can be in

    picojson::object createTemporarySaveData(bool withBattle);
    bool readTemporarySaveData(const picojson::object& saved, bool withBattle); // the same
};
