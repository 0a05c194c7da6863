/*
 * Turns a tap in the reward menu into a request and a change of screen. The kind picks a row of
 * LISTS, which names the call, the key of the list in the reply and the screen to open. The
 * results go into the shared RankingListData before setSceneOut, so they are in place when the
 * next screen opens.
 */
#include "ccb/scene/event/CCBSceneEventReward.h"

#include "ccb/LayoutClass.h"
#include "common/Json.h"
#include "framework/QNHttpResponseData.h"
#include "records/EventQuestInfo.h"
#include "records/RankingListData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEventReward);

// By the kind of the menu's entry.
static constexpr struct {
    // The position of a row is its kind, so the order has to match the numbering that the list
    // passes to pressedListButton.
    const char *api, *key, *screen;
} LISTS[] = {
    {"running/ranking_reward_list", "ranking_reward_list", SCENE_EVENT_REWARD_RANKING},
    {"running/reward_list", "reward_list", SCENE_EVENT_REWARD_ARRIVAL},
    {"running/hero_reward_list", "reward_list", SCENE_EVENT_REWARD_EIKETU},
};

CCBSceneEventReward::CCBSceneEventReward()
    : ContestScreen(
        SCENE_QUEST_EVENT_TOP, {SCENE_QUEST_EVENT_TOP, SCENE_EVENT_REWARD_RANKING, SCENE_EVENT_REWARD_ARRIVAL})
{}

void CCBSceneEventReward::bindLayout(LayoutBindings& layout)
{
    ContestScreen::bindLayout(layout);
    m_standing.bindAboveList(layout);
}

void CCBSceneEventReward::onEntry()
{
    if (auto* const menu = list<CCBScenePartsListEventReward>())
        menu->setDelegate(this);
    m_standing.show();
    showListFromTop();
}

void CCBSceneEventReward::pressedListButton(int kind, int classId)
{
    if (!isChoice())
        return;
    // The class counts from 0 in the shared record but from 1 in the request: class 0 is sent as
    // 1. The other kinds send an empty body.
    EventQuestInfo::arrivalClassId = classId;
    picojson::object body;
    if (kind == CCBScenePartsListEventReward::ARRIVAL)
        body["class_id"] = json::value(classId + 1);
    fetch({LISTS[kind].api, body, [this, kind](QNHttpResponseData& reply) {
               RankingListData::dataObject = json::object(reply.getBody(), LISTS[kind].key);
               RankingListData::eventPoint = reply.getIntegerObject("event_point");
               setSceneOut(LISTS[kind].screen);
           }});
}
