/*
 * Puts the tower's own part on EventTop, which calls showStanding with the answer of "tower/info",
 * showOrbs on each update and the open methods on a press. The figures go into statics of
 * TowerQuestInfo, so they outlast this screen. Both list buttons pass through openList, which
 * fills the next screen's static list from a reply and only then changes the scene.
 */
#include "ccb/scene/event/CCBSceneQuestTowerTop.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/event/TowerScreens.h"
#include "ccb/scene/home/CCBSceneInformation.h"
#include "common/Json.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "puzzle/PuzzleManager.h"
#include "records/EventQuestInfo.h"

using namespace engine;
using Info = TowerQuestInfo;

LAYOUT_CLASS(CCBSceneQuestTowerTop);

CCBSceneQuestTowerTop::CCBSceneQuestTowerTop()
    : EventTop({.infoApi = "tower/info",
        .marquee = "MQ005011",
        .background = BACKGROUND_TOWER,
        .road = Info::type,
        .chosenQuestId = Info::questId,
        .feverEndTime = Info::feverEndTime,
        .questId = m_stockQuestId,
        .isFromHome = IsTransitioinFromHome})
{
    // openList only appends to these static lists, so they are emptied before a new visit can
    // fetch the same rows again.
    CCBSceneQuestTowerChange::m_ExchangeList.clear();
    CCBSceneQuestTowerDistance::m_RewardList.clear();
}

void CCBSceneQuestTowerTop::bindLayout(LayoutBindings& layout)
{
    EventTop::bindLayout(layout);
    layout.member("_ccbNumDistance", m_ccbNumDistance);
    layout.member("_ccbNumDistanceTogo", m_ccbNumDistanceTogo);
    for (int orb = 0; orb < std::ssize(m_orbs); ++orb) {
        // The layout counts from 1 and the arrays from 0: m_orbs[0] is bound to _ccbSpriteScroll1
        // and its empty twin to _ccbSpriteScroll1Off.
        layout.member(format("_ccbSpriteScroll%d", orb + 1), m_orbs[orb]);
        layout.member(format("_ccbSpriteScroll%dOff", orb + 1), m_missingOrbs[orb]);
    }
}

void CCBSceneQuestTowerTop::showStanding(const picojson::object& info)
{
    const picojson::object& player = json::object(info, "player");
    Info::pt = json::integer64(player, "tower_point");
    Info::distance = json::integer64(player, "tower_distance");
    // The old value is the fallback, so a reply without this key leaves the last known distance
    // standing.
    Info::next_distance = json::integer64(player, "next_distance", Info::next_distance);
    showNumber(m_ccbNumDistance, Info::distance);
    showNumber(m_ccbNumDistanceTogo, Info::next_distance);
}

void CCBSceneQuestTowerTop::showOrbs(int orbs)
{
    for (int orb = 0; orb < std::ssize(m_orbs); ++orb) {
        // Each place shows one sprite of its pair: with 2 orbs, places 0 and 1 are full and place
        // 2 shows the missing one.
        showNode(m_orbs[orb], orb < orbs);
        showNode(m_missingOrbs[orb], orb >= orbs);
    }
}

void CCBSceneQuestTowerTop::openList(const char* api, const char* screen, void (*take)(const picojson::object& entry))
{
    // The lambda copies the bare pointers and runs after this method has returned, so `api` and
    // `screen` must be literals or live as long.
    fetch({api, questBody(), [=, this](QNHttpResponseData& reply) {
               const picojson::object& list = json::object(reply.getBody(), "reward_list");
               // The keys are the numbers "1", "2" and so on as text. Counting keeps 10 behind 9,
               // where the map's own order would put "10" before "2".
               for (size_t number = 1; number <= list.size(); ++number) {
                   if (const picojson::object& entry = json::object(list, std::to_string(number)); !entry.empty())
                       take(entry);
               }
               markEventSeen();
               setSceneOut(screen);
           }});
}

void CCBSceneQuestTowerTop::openRanking()
{
    // The order matters: the exchange screen uses a row's id as the index into this list.
    openList("tower/point_exchange_list", SCENE_QUEST_TOWER_CHANGE, [](const picojson::object& entry) {
        CCBSceneQuestTowerChange::m_ExchangeList.push_back(
            {json::integer(entry, "reward_id"), EventPrize::of(entry), json::text(entry, "name"),
                json::integer64(entry, "num"), json::integer(entry, "limit"), json::integer(entry, "received_num")});
    });
}

void CCBSceneQuestTowerTop::openRewards()
{
    openList("tower/distance_reward_list", SCENE_QUEST_TOWER_DISTANCE, [](const picojson::object& entry) {
        CCBSceneQuestTowerDistance::m_RewardList.push_back({EventPrize::of(entry), json::text(entry, "text"),
            json::integer64(entry, "reaching"), json::integer(entry, "received") != 0});
    });
}

void CCBSceneQuestTowerTop::openHelp()
{
    setReady(false);
    CCBSceneInformation::open(CCBSceneInformation::TOWER_GUIDE, m_eventId, SCENE_QUEST_TOWER_TOP);
}

void CCBSceneQuestTowerTop::enterQuest()
{
    // Added with |= so that other flags stay, and before the base starts the change of scene.
    PuzzleManager::m_TransitionFlag |= PuzzleManager::FROM_TOWER;
    EventTop::enterQuest();
}
