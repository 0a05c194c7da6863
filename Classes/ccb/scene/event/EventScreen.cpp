/*
 * Gives the event screens their common behaviour: notices closed by button or back key, requests
 * that give up at once, the storing of rewards and the start of a list. ContestScreen adds its own
 * timelines, used for leaving and opening when the next scene is a neighbour. ContestStanding
 * turns the numbers in EventQuestInfo into labels.
 */
#include "ccb/scene/event/EventScreen.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/Labels.h"
#include "common/Json.h"
#include "framework/QNHttpResponseData.h"
#include "records/EventQuestInfo.h"
#include "records/GuerrillaQuestList.h"
#include "save/Rewards.h"
#include "save/StoredPlayer.h"

using namespace engine;

void EventScreen::openNotice(const std::string& text, const std::string& button)
{
    openOwnDialog(ScreenNotice{"", {text}, ScreenNotice::ok(button)}.leftAligned());
}

void EventScreen::answerButton(const std::string&)
{
    if (!hasOwnDialog())
        return;
    playSe(SE_TAP);
    closeOwnDialog();
}

void EventScreen::pressedBack(Object* sender, unsigned event)
{
    // The qualified call passes over the overrides, so the back key only closes the dialog: it
    // never agrees to an exchange or leaves the screen.
    if (hasOwnDialog())
        EventScreen::answerButton("OK");
    else
        PageScreen::pressedBack(sender, event);
}

void EventScreen::fetch(ScreenRequest wanted)
{
    playSe(SE_TAP);
    // Replaces whatever givesUp the caller has set.
    wanted.givesUp = ScreenRequest::always;
    request(std::move(wanted));
}

void EventScreen::takeRewards(const QNHttpResponseData& reply)
{
    storeRewards(reply.getBody());
    // The ticket counts are kept apart from the save store and come from "after_ticket" within
    // "reward".
    QuestTicketDataList::updateCounts(json::object(json::object(reply.getBody(), "reward"), "after_ticket"));
}

void EventScreen::showListFromTop()
{
    if (!m_ccbScrollView)
        return;
    // A scroll still under way is stopped first, or it could carry the list away from its
    // beginning.
    m_ccbScrollView->stopScrolling();
    m_ccbScrollView->showBeginning();
    // isListLong uses the scroll view unchecked, so it must stay behind the test above. A smallest
    // offset of -200 shows the bar, 0 hides it.
    showScrollBar(isListLong());
}

// ---- Of the ranking event

ContestScreen::ContestScreen(const char* backTo, std::vector<std::string> neighbours)
    : EventScreen({.readyAfter = {CCB_TIMELINE_SCENEIN, SCENE_IN_EVENT}, .backTo = backTo}),
      m_neighbours(std::move(neighbours))
{}

void ContestScreen::bindLayout(LayoutBindings& layout)
{
    EventScreen::bindLayout(layout);
    layout.timeline(SCENE_OUT_EVENT);
}

std::string ContestScreen::outTimeline(std::string_view file) const
{
    // The reward lists name only SCENE_EVENT_REWARD as neighbour: the way there plays
    // SceneOutEvent, the way to home what the base chooses.
    return std::ranges::count(m_neighbours, file) ? SCENE_OUT_EVENT : EventScreen::outTimeline(file);
}

void ContestScreen::openNextScene()
{
    // Asks outTimeline, not the neighbours, so that the way out and the way in agree even if a
    // subclass overrides it.
    if (outTimeline(m_nextSceneFile) == SCENE_OUT_EVENT)
        CCBSceneManager::sharedCCBSceneManager()->openScene(m_nextSceneFile, SCENE_IN_EVENT);
    else
        EventScreen::openNextScene();
}

void ContestStanding::bindAboveList(LayoutBindings& layout)
{
    layout.member("m_ccbRankNum", rank);
    layout.member("m_ccbRankAllPointNum", points);
    layout.member("m_ccbRankingNum", place);
    layout.member("m_ccbIcon", leader);
}

void ContestStanding::show() const
{
    // A negative number means unknown and shows the substitute, while 0 is a real value and shows
    // as "0".
    const auto textOf = [](int number, const char* unknown) { return number < 0 ? unknown : std::to_string(number); };
    showText(rank, textOf(EventQuestInfo::rank, ""));
    showText(points, textOf(EventQuestInfo::pt, "--------"));
    showText(place, textOf(EventQuestInfo::ranking, "------"));
    showTeamLeader(leader);
}

void showTeamLeader(Node* place)
{
    const int leader = storedTeam(storedPlayer().teamSlot).leader;
    // A missing node or a leader below 0 adds nothing. An earlier thumbnail is not removed, so a
    // second call on the same node would add another.
    if (ThumbnailSprite* const thumbnail =
            place && leader >= 0 ? ThumbnailSprite::createWithCharacterWithInventoryId(leader) : nullptr)
        place->addChild(thumbnail);
}
