/*
 * Builds the JSON bodies for a battle that is won, given up or continued. The figures come from
 * the battle itself, from the static fields of DungeonClearInfo and DungeonSelect and from the
 * stored player, so these must hold their final values before a body is made. Shared helpers shape
 * the parts that several bodies have in common, and each create function adds what its own request
 * needs. Building the victory body also changes state: the won cards and items get their inventory
 * numbers and achievements are unlocked, so building it twice repeats those effects.
 */
#include "ccb/scene/battle/DungeonReport.h"

#include "common/Json.h"
#include "common/QNCommon.h"
#include "protocol/Ids.h"
#include "protocol/TutorialSteps.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "records/PuzzleReward.h"
#include "save/FreePlaces.h"

#include <algorithm>

using picojson::object;
using Info = DungeonClearInfo;
using Json = picojson::value;

// A key that is given twice keeps the later number, because each assignment overwrites the one
// before.
static object numbers(std::initializer_list<std::pair<const char*, int64_t>> values)
{
    object all;
    for (const auto& [key, number] : values)
        all[key] = json::value(number);
    return all;
}

static Json texts(const std::vector<std::string>& list)
{
    return Json(picojson::array(list.begin(), list.end()));
}

int tutorialStepAfter(int tutorialNo)
{
    return tutorialNo == 1 ? LESSON_NAME : tutorialNo == 2 ? LESSON_GACHA : LESSON_NOT_BEGUN;
}

// ---- What more than one request tells

static object encounters(const PuzzleMyTeam& team)
{
    return {{"character", texts(team.getEncountCharacters())}, {"item", texts(team.getEncountItems())}};
}

static object statistics(const PuzzleManager& battle)
{
    object result = numbers({{"max_damage", Info::max_damage}, {"max_combo", Info::max_combo},
        {"min_damage", Info::min_damage}, {"min_combo", Info::min_combo}, {"max_drops", Info::max_drops}});
    // deckLostWave is read for a matchless quest alone and must then have three entries. The keys
    // count from one, so lost[0] goes out as "0001" and lost[2] as "0003".
    if (battle.getIsMatchlessQuest()) {
        const auto& lost = battle.deckLostWave;
        result["pluralchangeparty"] = Json(numbers({{"0001", lost[0]}, {"0002", lost[1]}, {"0003", lost[2]}}));
    }
    return result;
}

static void addDefeat(object& body, const DamageHistory& blow)
{
    // With no blow on record the key is left out altogether, rather than sent with zeros.
    if (blow.isHistory) {
        body["defeat"] =
            Json(numbers({{"hp", blow.lostBeforeHp}, {"damage", blow.damage}, {"enemyattack", blow.enemyAttack}}));
    }
}

// ---- A victory

static object playerAfter(int tutorialNo)
{
    object player = numbers({{"rank_before", Info::nowRank}, {"rank_after", Info::nextRank}, {"coin", Info::totalCoin},
        {"exp", Info::totalExp}, {"stone", Info::totalStone}, {"get_stone", Info::getStone},
        {"friendPt", Info::totalFriendPt}, {"stamina", Info::nextStamina}, {"staminaMax", Info::nextStaminaMax},
        {"totalCost", Info::totalCost}, {"friendMax", Info::friendMax}});
    // Outside the tutorial the key is missing, so the 0 of an ordinary battle never reaches
    // tutorialStepAfter() from here. Battle 1 sends LESSON_NAME, 2 sends LESSON_GACHA, and 3 or
    // more would send LESSON_NOT_BEGUN.
    if (tutorialNo > 0)
        player["tutorial"] = json::value(tutorialStepAfter(tutorialNo));
    return player;
}

// Items have no values of their own to add. This overload exists so that numbered() can treat
// items and cards alike.
static object valuesOf(const PuzzleAddItem&)
{
    return {};
}

static object valuesOf(const PuzzleAddCharacter& card)
{
    const ParameterPlus plus = card.getPlusParam();
    return numbers({{"lv", card.getLevel()}, {"skill_lv", card.getSkillLevel()}, {"exp", card.getExp()},
        {"skill_exp", card.getSkillExp()}, {"hpPlus", plus.hp}, {"atkPlus", plus.atk}, {"healPlus", plus.heal}});
}

// Asks for as many places as there are winnings and pairs them by index, so freePlaces must return
// at least that many numbers. Each number is written into the won object as well as used as its
// key, which keeps the object and the request in agreement.
template <class Won>
static object numbered(const std::vector<engine::Ref<Won>>& won, std::vector<int> (*freePlaces)(int count))
{
    const std::vector<int> ids = freePlaces(static_cast<int>(won.size()));
    object entries;
    for (size_t i = 0; i < won.size(); ++i) {
        won[i]->setInventryID(ids[i]);
        object entry = valuesOf(*won[i]);
        // merge() leaves keys that are already there untouched, so a value from valuesOf() would
        // win over one of the same name here.
        entry.merge(numbers({{"gettime", won[i]->getGetTime()}, {"getnew", 1}, {"favorite", 0}}));
        entry["serialid"] = Json(won[i]->getSerialId());
        entries[QNSaveDataManager::keyOf(ids[i])] = Json(entry);
    }
    return entries;
}

// Each id is unlocked once, however often it was earned: "a", "b", "a" unlocks a and b and returns
// {"2": ["a", "b"]}. With nothing earned the object is empty and lacks the "2" as well.
static object unlockAchievements()
{
    std::vector<std::string> ids;
    for (const std::string& id : Info::getAchievementData) {
        if (std::ranges::find(ids, id) != ids.end())
            continue;
        ids.push_back(id);
        QNCommon::unlockAchievementSkill(id);
    }
    return ids.empty() ? object{} : object{{"2", texts(ids)}};
}

object createDungeonFinishPostData(const PuzzleManager& battle)
{
    object met = encounters(*battle.getMyTeam());
    // Empty lists are dropped here, whereas the retire body sends them. If nothing was met,
    // "encount" is still sent, as an empty object.
    std::erase_if(met, [](const auto& list) { return json::array(list.second).empty(); });
    object result = statistics(battle);
    result["turn"] = json::value(battle.getBattleTurn());
    if (!battle.getLastSkill().empty())
        result["last_skill"] = Json(battle.getLastSkill());

    object body{{"player", Json(playerAfter(battle.getTutorialNo()))},
        {"character", Json(numbered(Info::getCharacterData, freeCardPlaces))},
        {"item", Json(numbered(Info::getItemData, freeItemPlaces))}, {"clear_time", json::value(Info::clearTime)},
        {"clear", Json(DungeonSelect::areaId)}, {"encount", Json(met)},
        {"session_key", Json(DungeonSelect::sessionKey)}, {"game_result", Json(result)}};
    if (const std::string& next = battle.area().release_area_id; isNamed(next))
        body["areas"] = Json(next);
    // The unlocking happens inside this call, so without a login nothing is unlocked and the key
    // is absent.
    if (QNCommon::isLogin())
        body["achievement"] = Json(unlockAchievements());
    return body;
}

// ---- A defeat

object createDungeonRetirePostData(const PuzzleManager& battle)
{
    object body{{"escape", Json(DungeonSelect::areaId)}, {"encount", Json(encounters(*battle.getMyTeam()))},
        {"game_result", Json(statistics(battle))}, {"stone", json::value(storedPlayer().stone)}};
    // The count is sent one higher than the battle keeps it: 0 goes out as 1.
    if (DungeonSelect::puzzleServerData->getIsFlag())
        body["battle_cnt"] = json::value(battle.getBattleCnt() + 1);
    addDefeat(body, battle.getMyTeam()->damageHistory);
    return body;
}

object createRetryPostData(const PuzzleManager& battle)
{
    object saved;
    PuzzleSaveManager::createTemporarySaveDataForContinue(saved, battle);
    // This is the balance after paying for the continue, held at zero: 7 stones at a price of 5
    // give 2, and 3 stones give 0. The stored player is only read.
    object body{{"stone", json::value(std::max(storedPlayer().stone - QNCommon::getStoneValueContinue(), 0))},
        {"temporarysave", Json(saved)}};
    addDefeat(body, battle.getMyTeam()->damageHistory);
    return body;
}
