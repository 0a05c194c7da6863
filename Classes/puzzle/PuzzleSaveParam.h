#pragma once

#include "PuzzleReward.h"
#include "PuzzleServerData.h"
#include "engine/core/Object.h"
#include "puzzle/PuzzleMyTeam.h"
#include "puzzle/UnitManager.h"

#include <array>
#include <cstdint>
#include <picojson.h>
#include <string>
#include <vector>

class ByteCursor;
class PuzzleEnemyChr;
class PuzzleEnemyTeam;

namespace engine {
class Dictionary;
}

// The state of a battle as records. Each takes its values from the live object, writes and reads its block of the
// battle save, puts its values back into a fresh object, and has a JSON copy for the server. The order of the fields in
// a block is the format.

// A helper's card with its owner.
struct PuzzleGuest {
    bool present = false;
    std::string userId, name;
    int region = 0, rank = 0;
    int friendPt = 0;
    int isFriend = 0;
    int64_t friendActive = 0; // seconds
    std::string serialid;
    int lv = 0, exp = 0, skillLv = 0;
    int hpPlus = 0, atkPlus = 0, healPlus = 0;
    bool favorite = false;
    int limitBreak = 0;

    void setFromDictionary(const engine::Dictionary* guest); // null: nobody
    engine::Dictionary* toDictionary() const;                // null: nobody
    void serializeWrite(std::string* out) const;
    void serializeRead(ByteCursor& cursor);
    picojson::object createTemporarySavePostData() const;
    void readTemporarySavePostData(const picojson::object& saved);
};

struct PuzzleSaveMyTeam {
    int treasureCnt = 0, hp = 0, hpMax = 0;
    bool increaseRecoverMaxOver = false;
    int damageDownPercent = 0, damageDownTurn = 0, damageDownVariation = 0;
    int regionDamageUpPercent = 0, regionDamageUpRegion = 0, regionDamageUpTurn = 0;
    int invalidDamagePercent = 0, invalidDamageTurn = 0;
    int specificAddUnitTurn = 0, specificAddUnitRegion = 0;
    std::vector<std::string> encountCharacters, encountItems;
    int recoverUnitBannedTrun = 0, restTurnRecoverEveryTurn = 0;
    DamageHistory damageHistory;

    void setFromPuzzleMyTeam(const PuzzleMyTeam& team);
    void setToPuzzleMyTeam(PuzzleMyTeam& team) const;
    void serializeWrite(std::string* out) const;
    void serializeRead(ByteCursor& cursor);
    picojson::object createTemporarySavePostData() const;
    void readTemporarySavePostData(const picojson::object& saved);
};

struct PuzzleSaveMyChr {
    int restSkillTurn = 0;
    int skillAttackUpPercent = 0, skillAttackUpTurn = 0;
    int bindTurn = 0;
    std::vector<AtkUpWithSerialIDParam> skillAtkUpWithSerialIds;
    bool isUseRecoverEveryTurn = false;
    int myChrTurnSeed = 0, seedOfMyChrTurnSeed = 0;

    void setFromPuzzleMyChr(const PuzzleMyChr& member);
    void setToPuzzleMyChr(PuzzleMyChr& member) const;
    void serializeWrite(std::string* out) const;
    void serializeRead(ByteCursor& cursor);
    picojson::object createTemporarySavePostData() const;
    void readTemporarySavePostData(const picojson::object& saved);
};

struct PuzzleSaveEnemyTeam {
    int skillDefenseDownFlag = 0, skillDefenseDownPercent = 0, skillDefenseDownTurn = 0;
    int enemyTurnRandSeed = -1;

    void setFromPuzzleEnemyTeam(const PuzzleEnemyTeam& team);
    void setToPuzzleEnemyTeam(PuzzleEnemyTeam& team) const;
    void serializeWrite(std::string* out) const;
    void serializeRead(ByteCursor& cursor);
    picojson::object createTemporarySavePostData() const;
    void readTemporarySavePostData(const picojson::object& saved);
};

struct PuzzleSaveEnemyChr {
    int restAttackTurn = 0, hp = 0;
    int skillPoisonDamage = 0, skillPoisonFlag = 0;
    bool skillTurnDelayFlag = false, itemGetIn = false, chrGetIn = false, treasureGetIn = false;
    std::array<int, 5> spendTrun{}; // of each skill slot
    int attackUpPercent = 0, attackUpTurn = 0, skillEffectVariation = -1;
    int defenceUpPercent = 0, defenceUpTurn = 0;
    int coverUpMagnification = 0, coverUpTrun = 0;
    int addedAttackTrun = 0, addedAttackMagnification = 0;
    std::string skillIDAddedAttack = "null", skillIDConcertedAttack = "null"; // after-attack skills
    int attackDownTurn = 0, attackDownPercent = 0;

    void setFromPuzzleEnemyChr(const PuzzleEnemyChr& enemy);
    void setToPuzzleEnemyChr(PuzzleEnemyChr& enemy) const;
    void serializeWrite(std::string* out) const;
    void serializeRead(ByteCursor& cursor);
    picojson::object createTemporarySavePostData() const;
    void readTemporarySavePostData(const picojson::object& saved);
};

// What DungeonClearInfo holds at the moment of the save.
struct PuzzleSaveResult;

// A whole saved battle.
class PuzzleSaveParam {
public:
    PuzzleSaveParam();
    ~PuzzleSaveParam();

    // False, and to be thrown away, when the bytes are cut or hold what no battle can be in.
    bool serializeRead(ByteCursor& cursor);
    void serializeWrite(std::string* out) const;

    int version = 1, flag = 0;
    int state = 0; // see PuzzleSaveManager

    // The session
    std::string sessionKey, questId, areaId;
    PuzzleGuest guest;
    std::vector<int> stageRandomSeed;
    int unitRandomSeed = 0;
    int campaignType = -1;
    engine::Ref<PuzzleServerData> serverData;
    std::array<PuzzleGuest, 3> matchlessGuests;

    // The battle
    UnitColours units{};
    int battleCnt = 0;
    PuzzleSaveMyTeam myTeam;
    std::array<PuzzleSaveMyChr, PuzzleMyTeam::MEMBERS> myChrs;
    PuzzleSaveEnemyTeam enemyTeam;
    std::vector<PuzzleSaveEnemyChr> enemyChrs;
    int comboStockCnt = 0;
    int64_t retryTime = -1;
    int battleTurn = 0;
    std::string lastSkill;
    int myTeamDeckIndex = 0;
    std::array<int, 3> deckLostWave{-1, -1, -1};

    std::unique_ptr<PuzzleSaveResult> result;
};
