/*
 * Shows single rewards and the small texts around them. A list calls setInfomation, which fills
 * the labels and then calls show; that keeps the reward, adds its picture and works out the state.
 * The state goes through the virtual setState, where each kind of row adds its own looks to the
 * common ones. A list may later call setState by itself, as it does after a claim. Presses go to
 * the delegate with the data that show has kept.
 */
#include "ccb/parts/event/EventRewardRows.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "engine/layout/Timelines.h"
#include "records/EventQuestInfo.h"
#include "records/RankingListData.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsEventRewardInfo);
LAYOUT_CLASS(CCBScenePartsEventEiketuRewardInfo);
LAYOUT_CLASS(CCBScenePartsEventRewardPoint);
LAYOUT_CLASS(CCBScenePartsEventRewardText);

void EventRewardRow::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbIcon", m_ccbIcon);
    layout.member("m_ccbRewardName", m_ccbRewardName);
    layout.member("m_ccbAfterGetText", m_ccbAfterGetText);
    layout.member("m_ccbGetButton", m_ccbGetButton);
    layout.control("pressedGet:", &EventRewardRow::pressedGet);
}

void EventRewardRow::show(const RewardListData& reward, int reached, bool ofKnightRank)
{
    // Kept for the press handlers and for getReward, which looks rows up by their reward's id.
    m_rewardData = reward;
    if (m_ccbIcon) {
        // The button is added on top of whatever the icon node holds, so show is meant to run once
        // for a row; the lists read new rows for each build.
        Button* const picture = reward.prize.createButton(ofKnightRank);
        picture->addTarget({this, &EventRewardRow::pressedThumbnail}, TOUCH_UP_INSIDE);
        m_ccbIcon->addChild(picture);
    }
    // Received goes before reached. With 500 to reach, 499 is NOT_REACHED and 500 is CAN_RECEIVE.
    // The call is virtual, so the subclass's members must be bound by now.
    setState(reward.received ? RECEIVED : reached >= reward.reaching ? CAN_RECEIVE : NOT_REACHED);
}

void EventRewardRow::setState(State state)
{
    // Only CAN_RECEIVE leaves the button usable; a received reward shows the text instead.
    enableGetButton(state == CAN_RECEIVE);
    showNode(m_ccbAfterGetText, state == RECEIVED);
}

void EventRewardRow::enableGetButton(bool enabled)
{
    // The button may be absent, and both this class and its subclasses call this without a check.
    if (!m_ccbGetButton)
        return;
    m_ccbGetButton->setEnabled(enabled);
    m_ccbGetButton->setTouchEnabled(enabled);
}

void EventRewardRow::pressedGet(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedGet(m_rewardData);
}

void EventRewardRow::pressedThumbnail(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedListThumbnail(m_rewardData.prize.kind, m_rewardData.prize.id);
}

// ---- For event points

void CCBScenePartsEventRewardInfo::bindLayout(LayoutBindings& layout)
{
    EventRewardRow::bindLayout(layout);
    layout.member("m_ccbAllPoint", m_ccbAllPoint);
    layout.member("m_ccbShyOfText", m_ccbShyOfText);
    layout.member("m_ccbBeforeGetNode", m_ccbBeforeGetNode);
}

void CCBScenePartsEventRewardInfo::setInfomation(const RewardListData& reward)
{
    showText(m_ccbRewardName, reward.text);
    showNumber(m_ccbAllPoint, reward.reaching);
    // Measured against the player's event points.
    show(reward, RankingListData::eventPoint, false);
}

void CCBScenePartsEventRewardInfo::setState(State state)
{
    // The base comes first because it may enable the button, which the check of the event below
    // must be able to take back.
    EventRewardRow::setState(state);
    showNode(m_ccbBeforeGetNode, state != RECEIVED);
    showNode(m_ccbShyOfText, state == NOT_REACHED);
    // Once the event is not open, a reached reward keeps its bright look but can't be claimed with
    // the button.
    if (!EventQuestInfo::isOpen())
        enableGetButton(false);
    // Both other states, not reached and received, share the shadow.
    if (Timelines* const timelines = Timelines::of(this))
        timelines->run(state == CAN_RECEIVE ? "Default Timeline" : "shadow");
}

// ---- For a knight rank

void CCBScenePartsEventEiketuRewardInfo::bindLayout(LayoutBindings& layout)
{
    EventRewardRow::bindLayout(layout);
    layout.member("m_ccbRankNum", m_ccbRankNum);
    layout.member("m_ccbRewardText", m_ccbRewardText);
    layout.member("m_ccbLine", m_ccbLine);
}

void CCBScenePartsEventEiketuRewardInfo::setInfomation(const RewardListData& reward, int index, int count)
{
    showText(m_ccbRewardName, reward.name);
    showText(m_ccbRewardText, reward.text);
    showNumber(m_ccbRankNum, reward.reaching);
    showNode(m_ccbLine, index != count - 1);
    // Here the player's knight rank is what must reach the reward's number, and true lets quest
    // tickets and named pictures have their own pictures.
    show(reward, EventQuestInfo::rank, true);
}

void CCBScenePartsEventEiketuRewardInfo::setState(State state)
{
    EventRewardRow::setState(state);
    // The base merely disables the button; a received reward also hides it, while one not yet
    // reached still shows it.
    showNode(m_ccbGetButton, state != RECEIVED);
}

// ---- Small parts

void CCBScenePartsEventRewardPoint::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbRankNum", m_ccbRankNum);
    layout.member("m_ccbLabel", m_ccbLabel);
}

void CCBScenePartsEventRewardPoint::setInfomation(const std::string& caption, int value)
{
    showText(m_ccbLabel, caption);
    showNumber(m_ccbRankNum, value);
}

float CCBScenePartsEventRewardText::setText(const std::string& text)
{
    showText(m_ccbRewardText, text);
    // Measured after the text is set, so that it is the height of the new text. Without the label
    // it is 0 and the list leaves no room.
    return m_ccbRewardText ? m_ccbRewardText->contentSize().height : 0;
}
