/*
 * Answers the presses in the reward lists of the ranking event. On entry the screen becomes the
 * delegate of its list; a subclass's pressedGet then chooses the API, the news and the counter,
 * and claim does the rest for it. The rows rest on RankingListData, which is emptied when the
 * screen goes.
 */
#include "ccb/scene/event/EventRewardScreens.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "ccb/scene/event/CCBSceneQuestEventTop.h"
#include "common/Json.h"
#include "engine/core/Text.h"
#include "records/EventQuestInfo.h"
#include "records/RankingListData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEventRewardArrival);
LAYOUT_CLASS(CCBSceneEventRewardEiketu);
LAYOUT_CLASS(CCBSceneEventRewardRanking);

static constexpr char EVENT_OVER_OK[] = "_EventRewardArrivalEventLimit";

void EventRewardScreen::onEntry()
{
    // list() gives null without a scroll view or with a container of another type, and the screen
    // then does without a delegate.
    if (auto* const rewards = list<EventRewardList>())
        rewards->setDelegate(this);
    showListFromTop();
}

void EventRewardScreen::onExit()
{
    RankingListData::clear();
}

void EventRewardScreen::pressedListThumbnail(int kind, const std::string& id)
{
    // Only a card has a status screen to visit, so a press on another kind of reward does nothing.
    if (kind != REWARD_CARD || !isChoice())
        return;
    playSe(SE_TAP);
    Dictionary* const card =
        CCBSceneStatus::createParameterEventRewardFromSerialId(id, getSceneName(), CCB_TIMELINE_SCENEIN);
    card->set("voicePlay", 0);
    visit(SCENE_STATUS, {.parameter = CCBSceneStatus::poppingBack(card)}, CCB_TIMELINE_SCENEIN);
}

// After a failure nobody knows whether the reward was given: home loads the player's state anew.
void EventRewardScreen::claim(const char* api, const RewardListData& reward, const std::string& news, int* waiting)
{
    if (!isChoice())
        return;
    playSe(SE_TAP);
    // The reply comes after this call has returned, so the id and the news are copied. `waiting`
    // stays a pointer and must outlive the request, as the counters in EventQuestInfo do.
    const auto received = [this, id = reward.rewardId, news, waiting](QNHttpResponseData& reply) {
        takeRewards(reply);
        openNotice(news, "_EventRewardArrivalgetReward");
        // The counter falls only if the list confirms the reward, and it stops at 0.
        if (list<EventRewardList>()->getReward(id) && waiting && *waiting > 0)
            --*waiting;
    };
    // The end of the event has its own code and notice, which leads to my page, while giving up
    // leads to home.
    request({.api = api,
        .body = {{"quest_id", json::value(CCBSceneQuestEventTop::getStockQuestId())}, {"reward_id", reward.rewardId}},
        .done = received,
        .ownCodes = {{RESULT_EVENT_OVER, [this](QNHttpResponseData&) { openEventOver(EVENT_OVER_OK); }}},
        .givesUp = thenLeaveFor(SCENE_HOME),
        .checksAssets = true});
}

void EventRewardScreen::answerButton(const std::string& name)
{
    // The base closes the dialog first. The button's name then tells the notice of the event's end
    // from that of a reward, which keeps the player here.
    ContestScreen::answerButton(name);
    if (name == EVENT_OVER_OK)
        setSceneOut(SCENE_MYPAGE);
}

// ---- For event points

static bool hasChosenClass()
{
    // Guards the index into both EventQuestClassName and rewardCnt, so a negative id or one past
    // the names counts as no class.
    return EventQuestInfo::arrivalClassId >= 0 && EventQuestInfo::arrivalClassId < std::ssize(EventQuestClassName);
}

void CCBSceneEventRewardArrival::bindLayout(LayoutBindings& layout)
{
    EventRewardScreen::bindLayout(layout);
    layout.member("m_ccbCaptionTitle", m_ccbCaptionTitle);
    layout.member("_rewardPointObj", m_rewardPointObj);
}

void CCBSceneEventRewardArrival::onEntry()
{
    EventRewardScreen::onEntry();
    // Without a class the name is empty, and the title reads just 到達報酬.
    const char* const className = hasChosenClass() ? EventQuestClassName[EventQuestInfo::arrivalClassId] : "";
    showText(m_ccbCaptionTitle, format("%s到達報酬", className));
    if (m_rewardPointObj)
        m_rewardPointObj->setInfomation(format("%s獲得戦功", className), RankingListData::eventPoint);
}

void CCBSceneEventRewardArrival::pressedGet(const RewardListData& reward)
{
    // With no class chosen there is no counter to lower, and claim accepts the null.
    claim("running/read_reward", reward, "到達報酬を受け取りました。",
        hasChosenClass() ? &EventQuestInfo::rewardCnt[EventQuestInfo::arrivalClassId] : nullptr);
}

// ---- For knight ranks and places

void CCBSceneEventRewardEiketu::pressedGet(const RewardListData& reward)
{
    // These rewards share one counter, where those for points have one for each class.
    claim("running/read_hero_reward", reward, format("%s\nを受け取りました。", reward.name.c_str()),
        &EventQuestInfo::globalRewardCnt);
}
