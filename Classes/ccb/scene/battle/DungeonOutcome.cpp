/*
 * Turns the server's replies after a battle into saved progress. isWholeVictory() checks the shape
 * of a victory before anything is stored. storeVictory() then lets the server's result, if there
 * is one, replace what the battle gathered in DungeonClearInfo and the team, and writes areas,
 * cards, library and totals to the save from there. The order matters: the take functions fill the
 * records that the store functions read. An escape stores only what was met and that the area was
 * entered, and a continue only the stones.
 */
#include "ccb/scene/battle/DungeonOutcome.h"

#include "ccb/scene/battle/DungeonReport.h"
#include "common/Json.h"
#include "framework/QNHttpResponseData.h"
#include "master/QuestData.h"
#include "protocol/Ids.h"
#include "protocol/ProgressStates.h"
#include "puzzle/PuzzleManager.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "records/PuzzleReward.h"
#include "save/Rewards.h"
#include "save/StoredPlayer.h"

#include <algorithm>
#include <cstdlib>
#include <ranges>
#include <set>

using picojson::object;
using Info = DungeonClearInfo;

static constexpr char RESULT[] = "server_battle_result";

// The player after the battle. The experience, which is wider, is beside them.
static const std::pair<const char*, int*> TOTALS[] = {{"rank_before", &Info::nowRank}, {"rank_after", &Info::nextRank},
    {"coin", &Info::totalCoin}, {"stone", &Info::totalStone}, {"stamina", &Info::nextStamina},
    {"staminaMax", &Info::nextStaminaMax}, {"friendMax", &Info::friendMax}, {"totalCost", &Info::totalCost},
    {"friendPt", &Info::totalFriendPt}};

static std::vector<std::string> textsOf(const object& parent, const char* key)
{
    std::vector<std::string> texts;
    for (const picojson::value& text : json::array(parent, key))
        texts.push_back(json::text(text));
    return texts;
}

// Inventory numbers come as texts or as numbers.
static int inventoryId(const picojson::value& number)
{
    // The number 12 is read as it is, the text "12" through the fallback. A text without leading
    // digits gives 0.
    return json::integer(number, std::atoi(json::text(number).c_str()));
}

// ---- The check

template <class T>
static bool hasAll(const object& parent, std::initializer_list<const char*> keys)
{
    // Checks the type as well as the presence. picojson keeps numbers as double, so whole numbers
    // are asked for as double too.
    return std::ranges::all_of(keys, [&](const char* key) { return json::find(parent, key).is<T>(); });
}

static bool areWhole(const object& entries, std::initializer_list<const char*> numbers)
{
    // No entries means whole: a battle that won no items passes.
    return std::ranges::all_of(entries | std::views::values, [&](const picojson::value& entry) {
        return hasAll<std::string>(json::object(entry), {"serialid"}) && hasAll<double>(json::object(entry), numbers);
    });
}

bool isWholeVictory(const QNHttpResponseData& reply)
{
    // A reply without a result is whole too, for then the battle's own gains are stored.
    if (!reply.isKey(RESULT))
        return true;
    const object& result = json::object(json::object(reply.getDocument()), RESULT);
    const object &player = json::object(result, "player"), &release = json::object(result, "release_area_data");
    // "exp" is checked by itself because it is not among TOTALS. A key added to TOTALS is demanded
    // here without further change.
    const bool hasTotals = hasAll<double>(player, {"exp"}) && std::ranges::all_of(TOTALS, [&](const auto& total) {
        return hasAll<double>(player, {total.first});
    });
    // The release may be absent, but if it is there, its four parts must be too, so that
    // takeRelease() does not store half of one.
    const bool hasRelease = !json::has(result, "release_area_data")
                            || (hasAll<std::string>(release, {"dataid"}) && hasAll<double>(release, {"unlock_type"})
                                && hasAll<picojson::array>(release, {"areas"}) && hasAll<object>(release, {"reward"}));
    // Cards and encounters must be present, even if empty. Items may be missing, since areWhole()
    // accepts an empty object.
    return hasTotals && hasRelease && json::has(result, "character") && json::has(result, "encount")
           && areWhole(json::object(result, "character"), {"lv", "skill_lv", "exp", "skill_exp", "gettime"})
           && areWhole(json::object(result, "item"), {"gettime"});
}

// ---- The save store

static void storeEncounters(const PuzzleMyTeam& team)
{
    for (const std::string& card : team.getEncountCharacters())
        raiseCardInLibrary(card, LIBRARY_MET);
    for (const std::string& item : team.getEncountItems())
        raiseItemInLibrary(item, LIBRARY_MET);
}

static void storeOwned(const picojson::value& cards, const picojson::value& items)
{
    storeRewards({{"character", cards}, {"item_save", items}});
}

static void storeWonCards()
{
    // The list holds either the battle's own cards or those put there by takeCards(), so this must
    // run after the server's result has been read.
    for (const PuzzleAddCharacter* won : Info::getCharacterData) {
        const ParameterPlus plus = won->getPlusParam();
        const SaveCharacterData card{.serialid = won->getSerialId(),
            .lv = won->getLevel(),
            .exp = won->getExp(),
            .skill_lv = won->getSkillLevel(),
            .skill_exp = won->getSkillExp(),
            .hpPlus = plus.hp,
            .atkPlus = plus.atk,
            .healPlus = plus.heal,
            .getnew = true,
            .gettime = won->getGetTime()};
        // Filed under the inventory number, so storing the same victory again after a kill writes
        // to the same place.
        saveStore().setCharacterDataFromInventoryId(won->getInventryID(), &card);
        raiseCardInLibrary(card.serialid, LIBRARY_OWNED);
    }
}

static void storeTotals(int tutorialNo)
{
    // Starts from the stored player, so that fields not named here keep their values.
    SavePlayerData player = storedPlayer();
    player.rank = Info::nextRank;
    // The total is read as 64 bits but saved as an int.
    player.exp = static_cast<int>(Info::totalExp);
    player.coin = Info::totalCoin;
    player.stone = Info::totalStone;
    player.stamina = Info::nextStamina;
    player.staminaMax = Info::nextStaminaMax;
    player.friendMax = Info::friendMax;
    player.totalCost = Info::totalCost;
    player.friendPt = Info::totalFriendPt;
    // Outside the tutorial the number is 0 and the saved step stays as it is.
    if (tutorialNo > 0)
        player.tutorial = tutorialStepAfter(tutorialNo);
    storePlayer(player);
}

static void openArea(const std::string& areaId)
{
    const SaveAreaData opened;
    // An area that the store already knows is left alone, as the blank record would wipe out its
    // progress.
    if (isNamed(areaId) && !saveStore().isContainsKeyFromAreas(areaId))
        saveStore().setAreaData(areaId, &opened);
}

// After a kill the store may know of this victory already. The server's count then keeps it from counting twice.
static void clearArea(const QNHttpResponseData& reply)
{
    const std::string& id = DungeonSelect::areaId;
    SaveAreaData area;
    saveStore().getAreaData(id, &area);
    // Without "clear_count" the stored count goes up by one. With it the server's number is taken,
    // even if it equals the stored one.
    area.cnt = reply.getIntegerObject("clear_count", area.cnt + 1);
    // A victory stored twice shows why both tests are needed: the area is cleared already, but the
    // server's count is still 1, so it is first again and the second story is not lost. A later
    // win with a count of 2 is not first.
    const bool isFirst = area.state != AREA_CLEARED || area.cnt == 1;
    DungeonSelect::requestPlaySecondScenario = isFirst && QuestData::isExistSecondScenarioFile(id);
    area.state = AREA_CLEARED;
    area.stepAnime = 1;
    saveStore().setAreaData(id, &area);
    // Added after setAreaData(), which would otherwise write the older record over them.
    for (const std::string& mission : Info::clearMissionID)
        saveStore().addClearMissonIdToAreaData(id, mission);
}

// ---- The server's result takes the place of the battle's own

static void takeCards(const object& cards)
{
    // Empties the battle's own list first, or the won cards would be counted twice.
    Info::getCharacterData.clear();
    for (const auto& [number, entry] : cards) {
        const SaveCharacterData card = cardOfReply(json::object(entry));
        PuzzleAddCharacter* const won = PuzzleAddCharacter::create();
        // The key of an entry is the inventory number as text: "12" gives 12.
        won->setInventryID(std::atoi(number.c_str()));
        won->setSerialId(card.serialid);
        won->setLevel(card.lv);
        won->setExp(card.exp);
        won->setSkillLevel(card.skill_lv);
        won->setSkillExp(card.skill_exp);
        won->setPlusParam({card.hpPlus, card.atkPlus, card.healPlus});
        won->setGetTime(card.gettime);
        won->setGetNew(json::integer(json::object(entry), "new_effect_flag") == 1);
        Info::getCharacterData.push_back(won);
    }
}

static void takeItems(const object& result)
{
    Info::getItemData.clear();
    std::set<std::string> announced; // only the first of a kind is new
    // "item_index" sets the order and "item" holds the contents, joined by the inventory number. A
    // number without an entry is skipped.
    for (const picojson::value& number : json::array(result, "item_index")) {
        const object& entry = json::object(json::object(result, "item"), QNSaveDataManager::keyOf(inventoryId(number)));
        if (entry.empty())
            continue;
        const SaveItemData item = itemOfReply(entry);
        PuzzleAddItem* const won = PuzzleAddItem::create();
        won->setInventryID(inventoryId(number));
        won->setSerialId(item.serialid);
        won->setGetTime(item.gettime);
        won->setGetNewInSpace(item.getnew);
        // The flag is tested before the insert, so an item without it does not use up its kind. Of
        // two flagged items with one serial id, the first is new and the second is not.
        won->setGetNew(json::integer(entry, "new_effect_flag") == 1 && announced.insert(item.serialid).second);
        Info::getItemData.push_back(won);
    }
    // Searches from the end for an item not yet marked, so a number named twice marks two items
    // with that number, the later one first. A number that matches nothing is ignored.
    for (const picojson::value& number : json::array(result, "item_lost_inventory")) {
        const auto last =
            std::find_if(Info::getItemData.rbegin(), Info::getItemData.rend(), [&](const PuzzleAddItem* item) {
                return !item->getIsLost() && item->getInventryID() == inventoryId(number);
            });
        if (last != Info::getItemData.rend())
            (*last)->setIsLost(true);
    }
}

static void takeEncounters(const object& met, PuzzleMyTeam& team)
{
    team.setEncountCharacters(textsOf(met, "character"));
    team.setEncountItems(textsOf(met, "item"));
}

static void takeGains(const object& gains)
{
    const json::Reader read(gains);
    read("coin", Info::getCoin);
    read("exp", Info::getExp);
    read("stone", Info::getStone);
    Info::getEventPt = json::integer(gains, "event_point");
    Info::getEventPowerfulEnemyBonusPt = json::integer(gains, "enemy_bonus_point");
    Info::getEventTurnBonusPt = json::integer(gains, "turn_bonus_point");
    Info::getTowerPt = json::integer(gains, "tower_point");
    Info::getTowerDistance = json::integer(gains, "tower_distance");

    const object& tower = json::object(gains, "tower_distance_reward");
    Info::getTowerText = json::text(tower, "text");
    // The tower's rewards go straight into the save; they are not part of the lists of won cards
    // and items.
    storeOwned(json::find(tower, "character"), json::find(tower, "item_save"));
}

static void takeRelease(const object& release)
{
    // Cleared before the early return, so that a release from an earlier battle does not stay in
    // the records.
    Info::getQuestReleaseReward.clear();
    if (release.empty())
        return;
    PuzzleQuestReleaseReward* const reward = PuzzleQuestReleaseReward::create();
    reward->dataId = json::text(release, "dataid");
    reward->setUnlockType(json::integer(release, "unlock_type"));
    reward->setReleaseAreas(textsOf(release, "areas"));
    reward->setFriendPt(json::integer(json::object(release, "reward"), "friendpt"));
    reward->setStone(json::integer(json::object(release, "reward"), "stone"));
    Info::getQuestReleaseReward.push_back(reward);
    // The areas are opened in the save right away, and openArea() leaves those already there
    // unchanged.
    for (const std::string& area : reward->getReleaseAreas())
        openArea(area);
}

static void parseServerBattleResult(const object& result, PuzzleMyTeam& team)
{
    // Cards, items and encounters replace the battle's lists; storeVictory() saves the cards and
    // encounters later.
    takeCards(json::object(result, "character"));
    takeItems(result);
    takeEncounters(json::object(result, "encount"), team);
    const object& player = json::object(result, "player");
    // Writes through the pointers in TOTALS into the static records that storeTotals() reads.
    for (const auto& [key, total] : TOTALS)
        *total = json::integer(player, key);
    Info::totalExp = json::integer64(player, "exp");
    takeGains(json::object(result, "getinfo"));
    takeRelease(json::object(result, "release_area_data"));
    // The cards come from the missions' part, but the items from the result itself.
    storeOwned(json::find(json::object(result, "getmissioninfo"), "character"), json::find(result, "item_save"));
}

// ---- The three ends

void storeVictory(const QNHttpResponseData& reply, PuzzleManager& battle)
{
    // The fallback of -1 marks a missing key, so a count of 0 is still taken. A server result read
    // below replaces the value with its own "stone".
    if (const int stones = reply.getIntegerObject("now_stone", -1); stones >= 0)
        Info::totalStone = stones;
    // The first battle of the tutorial begins without the server, but ends with it.
    const bool isServers = DungeonSelect::puzzleServerData->getIsFlag() || battle.getTutorialNo() == 1;
    // Has to come before the stores below, which otherwise would save the battle's own gains.
    if (object result; isServers && reply.getObject(result, RESULT))
        parseServerBattleResult(result, *battle.getMyTeam());

    storeRewards({{"areas", json::find(json::object(reply.getDocument()), "areas")}}); // by a card or the new rank
    openArea(battle.area().release_area_id);
    clearArea(reply);
    storeWonCards();
    storeEncounters(*battle.getMyTeam());
    storeTotals(battle.getTutorialNo());
}

void storeEscape(const QNHttpResponseData& reply, PuzzleMyTeam& team)
{
    // Only in a battle with the server's data does its list replace what the team met; otherwise
    // the team's own list is stored.
    if (object met; DungeonSelect::puzzleServerData->getIsFlag() && reply.getObject(met, "encount"))
        takeEncounters(met, team);
    SaveAreaData area;
    saveStore().getAreaData(DungeonSelect::areaId, &area);
    // The larger state wins, so giving up in an area that was cleared before does not set it back
    // to entered.
    area.state = std::max<int>(area.state, AREA_ENTERED);
    area.stepAnime = 1;
    saveStore().setAreaData(DungeonSelect::areaId, &area);
    storeEncounters(team);
}

void storeContinue(const QNHttpResponseData& reply)
{
    // connectRetry() accepts only replies that have "now_stone", so the count is there when this
    // is called.
    storeRewards({{"stone", json::value(reply.getIntegerObject("now_stone"))}});
}
