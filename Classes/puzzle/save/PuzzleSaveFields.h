/*
 * Describes each saved record once, as a function template that hands its fields one by one to a
 * visitor, so that a single list serves writing, reading and copying. The number of arguments
 * tells the visitor what it has: two for a field without a place, three for a static variable or a
 * dictionary key, four for a getter and a setter. A nested record is passed as one field, and
 * another call of fields goes into it. Because the order of the calls is the layout of the file,
 * moving, adding or dropping one changes the format.
 */
#pragma once

#include "puzzle/PuzzleManager.h"
#include "puzzle/save/PuzzleSaveParam.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"

// The fields of the battle save's records, in the order of the file:
//
//   visit(its key in the server's copy, the field, where the battle has it)
//
// Visitors write and read both formats, and carry the values from the battle into the records and back. A null key is
// not in the server's copy, and a ServerOnly one not in the file. Where the battle's place is missing,
// PuzzleSaveManager.cpp does it by hand.

inline constexpr const char* FILE_ONLY = nullptr;

// A type of its own, so that a visitor can tell it from a plain key by overload; other visitors
// take it as const char* through the conversion.
struct ServerOnly {
    const char* key;
    operator const char*() const { return key; }
};

// Expands to two arguments, so PROPERTY_OF(Team, Hp) becomes &Team::getHp, &Team::setHp.
// FromBattle and ToBattle recognise a property by these two extra arguments.
#define PROPERTY_OF(Class, name) &Class::get##name, &Class::set##name

// The session

template <class Visit>
void fields(Visit&& visit, PuzzleSaveGuestLeader& leader)
{
    // The third argument is the key in the helper's dictionary, used by FromDictionary and
    // ToDictionary. For the leader it equals the first.
    visit("serialid", leader.serialid, "serialid");
    visit("lv", leader.lv, "lv");
    visit("skill_lv", leader.skillLv, "skill_lv");
    visit("exp", leader.exp, "exp");
    visit("hpPlus", leader.hpPlus, "hpPlus");
    visit("atkPlus", leader.atkPlus, "atkPlus");
    visit("healPlus", leader.healPlus, "healPlus");
    visit("favorite", leader.favorite, "favorite");
    // Keeps an int64_t slot in the file: 0 is written, and what is read lands in this local and is
    // dropped. The dictionary visitors have a two-argument int64_t overload to pass over it.
    int64_t unused = 0;
    visit(FILE_ONLY, unused);
    visit("limit_break", leader.limitBreak, "limit_break");
}

template <class Visit>
void fields(Visit&& visit, PuzzleGuest& guest)
{
    // Here the two keys can differ: the server's copy says usrId, friendPt and usrName where the
    // dictionary says userId, friendpt and name.
    visit("usrId", guest.userId, "userId");
    visit("friendPt", guest.friendPt, "friendpt");
    visit("usrName", guest.name, "name");
    visit("region", guest.region, "region");
    visit("rank", guest.rank, "rank");
    visit("friend", guest.isFriend, "friend");
    visit("friend_active", guest.friendActive, "friend_active");
    // Comes without a dictionary key, so FromDictionary and ToDictionary use the first one,
    // leader, for the nested card.
    visit("leader", guest.leader);
}

template <class Visit>
void fields(Visit&& visit, PuzzleSaveSession& session)
{
    // The static variable is passed by reference, so FromStatics can read it and ToStatics assign
    // it. Both sides must have the same type, as the visitors deduce a single T.
    visit("session_key", session.sessionKey, DungeonSelect::sessionKey);
    visit("quest_id", session.questId, DungeonSelect::questId);
    visit("area_id", session.areaId, DungeonSelect::areaId);
    // DungeonSelect holds helpers as dictionaries and the record holds them as PuzzleGuest, so
    // guestFrom and dictionaryOf convert them.
    visit("guest", session.guest);
    visit("battle_random_seed", session.stageRandomSeed, DungeonSelect::stageRandomSeed);
    visit("unit_random_seed", session.unitRandomSeed, DungeonSelect::unitRandomSeed);
    visit("campaign_type", session.campaignType, DungeonSelect::campaignType);
    visit("server_enemy", session.serverData);
    visit("matchless_guest", session.matchlessGuests);
}

// The teams

template <class Visit>
void fields(Visit&& visit, DamageHistory& history)
{
    // On reading, the visitor has just filled isHistory when it is tested, so the same lines read
    // and write: the three numbers are in the file only when the flag is true.
    visit(FILE_ONLY, history.isHistory);
    if (!history.isHistory)
        return;
    visit(FILE_ONLY, history.lostBeforeHp);
    visit(FILE_ONLY, history.damage);
    visit(FILE_ONLY, history.enemyAttack);
}

template <class Visit>
void fields(Visit&& visit, PuzzleSaveMyTeam& team)
{
    using Team = PuzzleMyTeam;
    // ToBattle calls the setters in this order, so setHp runs before setHpMax.
    visit("treasure_cnt", team.treasureCnt, PROPERTY_OF(Team, TreasureCnt));
    visit("hp", team.hp, PROPERTY_OF(Team, Hp));
    visit("hp_max", team.hpMax, PROPERTY_OF(Team, HpMax));
    visit("increaserecovermaxover", team.increaseRecoverMaxOver, PROPERTY_OF(Team, IncreaseRecoverMaxOver));
    visit("skilldamagedownpercent", team.damageDownPercent, PROPERTY_OF(Team, SkillDamageDownPercent));
    visit("skilldamagedownturn", team.damageDownTurn, PROPERTY_OF(Team, SkillDamageDownTurn));
    visit("skilldamagedownvariation", team.damageDownVariation, PROPERTY_OF(Team, SkillDamageDownVariation));
    visit("skillregiondamageuppercent", team.regionDamageUpPercent, PROPERTY_OF(Team, SkillRegionDamageUpPercent));
    visit("skillregiondamageupregion", team.regionDamageUpRegion, PROPERTY_OF(Team, SkillRegionDamageUpRegion));
    visit("skillregiondamageupturn", team.regionDamageUpTurn, PROPERTY_OF(Team, SkillRegionDamageUpTurn));
    visit("encountcharacter", team.encountCharacters, PROPERTY_OF(Team, EncountCharacters));
    visit("encountitems", team.encountItems, PROPERTY_OF(Team, EncountItems));
    visit("skillinvaliddamagepercent", team.invalidDamagePercent, PROPERTY_OF(Team, SkillInvalidDamagePercent));
    visit("skillinvaliddamageturn", team.invalidDamageTurn, PROPERTY_OF(Team, SkillInvalidDamageTurn));
    visit("skillspecificaddunitturn", team.specificAddUnitTurn, PROPERTY_OF(Team, SkillSpecificAddUnitTurn));
    visit("skillspecificaddunitregion", team.specificAddUnitRegion, PROPERTY_OF(Team, SkillSpecificAddUnitRegion));
    // The spelling of a key belongs to the server's copy: if it is changed here alone, a value
    // saved under the old key is no longer found.
    visit("recoverunitbannedtrun", team.recoverUnitBannedTrun, PROPERTY_OF(Team, BannedTrun));
    visit("restturnrecovereverytrun", team.restTurnRecoverEveryTurn, PROPERTY_OF(Team, RestTurnRecoverEveryTurn));
    visit(FILE_ONLY, team.damageHistory);
}

template <class Visit>
void fields(Visit&& visit, AtkUpWithSerialIDParam& grant)
{
    visit("index", grant.chrIndex);
    visit("turn", grant.turn);
    visit("per", grant.percent);
}

template <class Visit>
void fields(Visit&& visit, PuzzleSaveMyChr& member)
{
    using Member = PuzzleMyChr;
    visit("restskillturn", member.restSkillTurn, PROPERTY_OF(Member, RestSkillTurn));
    visit("skillattackuppercent", member.skillAttackUpPercent, PROPERTY_OF(Member, SkillAttackUpPercent));
    visit("skillattackupturn", member.skillAttackUpTurn, PROPERTY_OF(Member, SkillAttackUpTurn));
    visit("bindTurn", member.bindTurn, PROPERTY_OF(Member, BindTurn));
    visit("atkupinfo", member.skillAtkUpWithSerialIds);
    visit("isuserecovereveryturn", member.isUseRecoverEveryTurn, PROPERTY_OF(Member, IsUseRecoverEveryTurn));
    // The two seeds are in the file only. After a server continue ToBattle still sets them, with
    // whatever a newly made record holds.
    visit(FILE_ONLY, member.myChrTurnSeed, PROPERTY_OF(Member, MyChrTurnSeed));
    visit(FILE_ONLY, member.seedOfMyChrTurnSeed, PROPERTY_OF(Member, SeedOfMyChrTurnSeed));
}

template <class Visit>
void fields(Visit&& visit, PuzzleSaveEnemyTeam& team)
{
    using Team = PuzzleEnemyTeam;
    visit("skilldefensedownflag", team.skillDefenseDownFlag, PROPERTY_OF(Team, SkillDefenseDownFlag));
    visit("skilldefensedownpercent", team.skillDefenseDownPercent, PROPERTY_OF(Team, SkillDefenseDownPercent));
    visit("skilldefensedownturn", team.skillDefenseDownTurn, PROPERTY_OF(Team, SkillDefenseDownTurn));
    // Has no property because the seed sits inside turnRandom; it is fetched with getSeed and put
    // back with setSeed.
    visit(FILE_ONLY, team.enemyTurnRandSeed);
}

template <class Visit>
void fields(Visit&& visit, PuzzleSaveEnemyChr& enemy)
{
    using Enemy = PuzzleEnemyChr;
    visit("restattackturn", enemy.restAttackTurn, PROPERTY_OF(Enemy, RestAttackTurn));
    visit("hp", enemy.hp, PROPERTY_OF(Enemy, Hp));
    visit("skillpoisondamage", enemy.skillPoisonDamage, PROPERTY_OF(Enemy, SkillPoisonDamage));
    visit("skillpoisonflag", enemy.skillPoisonFlag, PROPERTY_OF(Enemy, SkillPoisonFlag));
    visit("skillskillturndelayflag", enemy.skillTurnDelayFlag, PROPERTY_OF(Enemy, SkillSkillTurnDelayFlag));
    visit("itemgetin", enemy.itemGetIn, PROPERTY_OF(Enemy, ItemGetIn));
    visit("chrgetin", enemy.chrGetIn, PROPERTY_OF(Enemy, ChrGetIn));
    visit("treasuregetin", enemy.treasureGetIn, PROPERTY_OF(Enemy, TreasureGetIn));
    // Turn counter of skill slot 0. Slots 1 to 4 follow further down, and as the order is the
    // file's, the five cannot be gathered into one loop.
    visit("chrSpendTrun", enemy.spendTrun[0]);
    // restoreEnemy takes a turn count above 0 as the sign that the effect is still on, and sets
    // the enemy's flag from it. Defence, cover and added attack work the same way.
    visit("atkUpTrun", enemy.attackUpTurn, PROPERTY_OF(Enemy, AtkUpTurn));
    visit("atkUpPercent", enemy.attackUpPercent, PROPERTY_OF(Enemy, AtkUpPercent));
    visit("skillEffectVariation", enemy.skillEffectVariation, PROPERTY_OF(Enemy, SkillEffectAtkUpVariation));
    visit("defenceuptrun", enemy.defenceUpTurn, PROPERTY_OF(Enemy, DefenceUpTurn));
    visit("defenceuppercent", enemy.defenceUpPercent, PROPERTY_OF(Enemy, DefenceUpPercent));
    visit("chrSpendTrun1", enemy.spendTrun[1]);
    visit("chrSpendTrun2", enemy.spendTrun[2]);
    visit("chrSpendTrun3", enemy.spendTrun[3]);
    visit("chrSpendTrun4", enemy.spendTrun[4]);
    visit("coverUpMagnification", enemy.coverUpMagnification, PROPERTY_OF(Enemy, CoverUpMagnification));
    visit("coverUpTrun", enemy.coverUpTrun, PROPERTY_OF(Enemy, CoverUpTrun));
    visit("addedAttackTrun", enemy.addedAttackTrun, PROPERTY_OF(Enemy, AddedAttackRestTrun));
    visit("addedAttackMagnification", enemy.addedAttackMagnification, PROPERTY_OF(Enemy, AddedAttackMagnification));
    visit("skillIDAfterAttckSkillAddedAttack", enemy.skillIDAddedAttack,
        PROPERTY_OF(Enemy, SkillIDAfterAttckSkillSkillAddedAttack));
    visit("skillIDAfterAttckSkillConcertedAttack", enemy.skillIDConcertedAttack,
        PROPERTY_OF(Enemy, SkillIDAfterAttckSkillConcertedAttack));
    // Attack reductions are missing from the server's copy. addAttackResult overwrites both with
    // the calculated team's values.
    visit(FILE_ONLY, enemy.attackDownTurn, PROPERTY_OF(Enemy, AttackDownTurn));
    visit(FILE_ONLY, enemy.attackDownPercent, PROPERTY_OF(Enemy, AttackDownPercent));
}

// The result

// A value that a record keeps behind a getter and a setter
template <class Visit, class Key, class Record, class Get, class Set>
void property(Visit&& visit, Key key, Record& record, Get get, Set set)
{
    // Works on a copy, since a value behind a getter and a setter cannot be filled in place. When
    // the visitor reads, set stores the new value; when it writes, set puts the same value back,
    // so the record must be non-const either way.
    auto value = (record.*get)();
    visit(key, value);
    (record.*set)(std::move(value));
}

template <class Visit>
void fields(Visit&& visit, PuzzleAddCharacter& card)
{
    using Card = PuzzleAddCharacter;
    // The copying visitors of PuzzleSaveManager.cpp do not come in here: cards travel between game
    // and record as a whole, with getCharacterData.
    property(visit, "serialId", card, PROPERTY_OF(Card, SerialId));
    property(visit, "level", card, PROPERTY_OF(Card, Level));
    property(visit, "gettime", card, PROPERTY_OF(Card, GetTime));
    property(visit, "getnew", card, PROPERTY_OF(Card, GetNew));
    property(visit, "inventryid", card, PROPERTY_OF(Card, InventryID));
    property(visit, "skilllevel", card, PROPERTY_OF(Card, SkillLevel));
    property(visit, "skillexp", card, PROPERTY_OF(Card, SkillExp));
    property(visit, "exp", card, PROPERTY_OF(Card, Exp));
}

template <class Visit>
void fields(Visit&& visit, PuzzleAddItem& item)
{
    using Item = PuzzleAddItem;
    property(visit, "serialId", item, PROPERTY_OF(Item, SerialId));
    property(visit, "gettime", item, PROPERTY_OF(Item, GetTime));
    property(visit, "getnew", item, PROPERTY_OF(Item, GetNew));
    // In the server's copy but not in the file, the reverse of IsLost below. Cards keep their
    // inventryid in both.
    property(visit, ServerOnly{"inventryid"}, item, PROPERTY_OF(Item, InventryID));
    property(visit, FILE_ONLY, item, PROPERTY_OF(Item, IsLost));
}

template <class Visit>
void fields(Visit&& visit, PuzzleQuestReleaseReward& reward)
{
    using Reward = PuzzleQuestReleaseReward;
    visit(FILE_ONLY, reward.dataId);
    property(visit, FILE_ONLY, reward, PROPERTY_OF(Reward, UnlockType));
    property(visit, FILE_ONLY, reward, PROPERTY_OF(Reward, FriendPt));
    property(visit, FILE_ONLY, reward, PROPERTY_OF(Reward, Stone));
    property(visit, FILE_ONLY, reward, PROPERTY_OF(Reward, ReleaseAreas));
}

template <class Visit>
void fields(Visit&& visit, PuzzleSaveStatistics& statistics)
{
    // Needs its own call of fields in saveForPuzzleResult and loadForPuzzleResult, because
    // FromStatics and ToStatics do nothing with a nested record.
    visit("max_damage", statistics.maxDamage, DungeonClearInfo::max_damage);
    visit("min_damage", statistics.minDamage, DungeonClearInfo::min_damage);
    visit("max_combo", statistics.maxCombo, DungeonClearInfo::max_combo);
    visit("min_combo", statistics.minCombo, DungeonClearInfo::min_combo);
    visit("max_drops", statistics.maxDrops, DungeonClearInfo::max_drops);
}

template <class Visit>
void fields(Visit&& visit, PuzzleSaveResult& result)
{
    using Info = DungeonClearInfo;
    // Only coins, experience, characters, items and the statistics go into the server's copy; the
    // other results are in the file alone. addAttackResult adds to getCoin and getExp for enemies
    // that the saved attack kills.
    visit("get_coin", result.getCoin, Info::getCoin);
    visit("get_exp", result.getExp, Info::getExp);
    visit(FILE_ONLY, result.getStone, Info::getStone);
    visit(FILE_ONLY, result.getFriendPt, Info::getFriendPt);
    visit(FILE_ONLY, result.totalFriendPt, Info::totalFriendPt);
    visit(FILE_ONLY, result.totalStone, Info::totalStone);
    visit("get_character", result.getCharacterData, Info::getCharacterData);
    visit("get_item", result.getItemData, Info::getItemData);
    visit(FILE_ONLY, result.getQuestReleaseReward, Info::getQuestReleaseReward);
    visit(FILE_ONLY, result.isFirstComplete, Info::isFirstComplete);
    visit(FILE_ONLY, result.clearTime, Info::clearTime);
    visit(FILE_ONLY, result.nowRank, Info::nowRank);
    visit(FILE_ONLY, result.nextRank, Info::nextRank);
    visit(FILE_ONLY, result.totalExp, Info::totalExp);
    visit(FILE_ONLY, result.totalCoin, Info::totalCoin);
    visit(FILE_ONLY, result.nowStamina, Info::nowStamina);
    visit(FILE_ONLY, result.nowStaminaMax, Info::nowStaminaMax);
    visit(FILE_ONLY, result.nextStamina, Info::nextStamina);
    visit(FILE_ONLY, result.nextStaminaMax, Info::nextStaminaMax);
    visit(FILE_ONLY, result.totalCost, Info::totalCost);
    visit(FILE_ONLY, result.friendMax, Info::friendMax);
    visit("game_result", result.statistics);
    visit(FILE_ONLY, result.getAchievementData, Info::getAchievementData);
    visit(FILE_ONLY, result.nowBattlePoint, Info::nowBattlePoint);
    visit(FILE_ONLY, result.nowBattlePointMax, Info::nowBattlePointMax);
    visit(FILE_ONLY, result.battlePointHealTime, Info::battlePointHealTime);
    visit(FILE_ONLY, result.getEventPt, Info::getEventPt);
    visit(FILE_ONLY, result.clearMissionID, Info::clearMissionID);
    visit(FILE_ONLY, result.getEventPowerfulEnemyBonusPt, Info::getEventPowerfulEnemyBonusPt);
    visit(FILE_ONLY, result.getEventTurnBonusPt, Info::getEventTurnBonusPt);
    visit(FILE_ONLY, result.getMissionCoin, Info::getMissionCoin);
    visit(FILE_ONLY, result.getMissionFriendPt, Info::getMissionFriendPt);
    visit(FILE_ONLY, result.getMissionFstone, Info::getMissionFstone);
    visit(FILE_ONLY, result.getTowerPt, Info::getTowerPt);
    visit(FILE_ONLY, result.getTowerDistance, Info::getTowerDistance);
    visit(FILE_ONLY, result.getTowerText, Info::getTowerText);
}

// The whole battle

template <class Visit>
void battleFields(Visit&& visit, PuzzleSaveParam& battle)
{
    using Manager = PuzzleManager;
    // The colours of the board. saveForPuzzleDoing takes them from the unit manager, and
    // PuzzleSaveManager::save replaces them with the stocked ones at DRAG_ENDED.
    visit(FILE_ONLY, battle.units);
    visit("battle_cnt", battle.battleCnt, PROPERTY_OF(Manager, BattleCnt));
    // This and the three records after it are filled by their own calls of fields with their own
    // live objects: the teams once, members and enemies in loops.
    visit("my_team", battle.myTeam);
    visit("my_chr", battle.myChrs);
    visit("enemy_team", battle.enemyTeam);
    visit("enemy_chr", battle.enemyChrs);
    visit(FILE_ONLY, battle.comboStockCnt, PROPERTY_OF(Manager, ComboStockCnt));
    visit("retry_time", battle.retryTime, PROPERTY_OF(Manager, RetryTime));
    visit("battle_turn", battle.battleTurn, PROPERTY_OF(Manager, BattleTurn));
    visit("last_skill", battle.lastSkill, PROPERTY_OF(Manager, LastSkill));
    visit(FILE_ONLY, battle.myTeamDeckIndex, PROPERTY_OF(Manager, MyTeamDeckIndex));
    visit(FILE_ONLY, battle.deckLostWave);
    visit("clear_info", battle.result);
}
