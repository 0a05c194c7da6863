/*
 * Takes an event's entrance from the first request to the way out. onEntry asks for the standing,
 * takeInfo shows it and starts the timeline whose end makes the screen ready, and update renews
 * orbs and times from the save store and the clock. What differs between events comes from the
 * subclass, through virtual methods and the references in Event. The road and isFromHome decide
 * where the back key leads.
 */
#include "ccb/scene/event/EventTop.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "records/DungeonSelect.h"
#include "records/EventQuestInfo.h"
#include "save/StoredPlayer.h"

using namespace engine;

// The standing comes in by one of these, when it has arrived.
static constexpr char DIALOG_IN[] = "SceneDialogIn", DIALOG_IN_QUEST[] = "SceneDialogInQuest",
                      DIALOG_IN_EVENT[] = "SceneDialogInEvent";

// The copy in m_event still holds references to the subclass's statics. Writing questId or
// isFromHome through it therefore reaches them, although m_event is const, and they must outlive
// the screen.
EventTop::EventTop(const Event& event)
    : EventScreen({.marquee = event.marquee,
        .background = event.background,
        .readyAfter = {DIALOG_IN, DIALOG_IN_QUEST, DIALOG_IN_EVENT}}),
      m_event(event)
{}

void EventTop::bindLayout(LayoutBindings& layout)
{
    EventScreen::bindLayout(layout);
    layout.member("_ccbEnterButton", m_ccbEnterButton);
    layout.member("m_ccbNodeChara", m_ccbNodeChara);
    layout.member("_ccbNodeHelpButtonNew", m_ccbNodeHelpButtonNew);
    layout.member("_ccbNodeOrbHealTime", m_ccbNodeOrbHealTime);
    layout.member("_ccbLabelOrbHealTimeHour", m_ccbOrbHours);
    layout.member("_ccbLabelOrbHealTimeMin", m_ccbOrbMinutes);
    layout.member("_ccbLabelOrbHealTimeSec", m_ccbOrbSeconds);
    layout.member("_ccbNodeFeverTime", m_ccbNodeFeverTime);
    layout.member("_ccbLabelFeverTime", m_ccbLabelFeverTime);
    layout.control("pressedEnter:", &EventTop::pressedEnter);
    layout.control("pressedHelp:", &EventTop::pressedHelp);
    layout.control("pressedRanking:", &EventTop::pressedRanking);
    layout.control("pressedReward:", &EventTop::pressedReward);
    layout.timeline(SCENE_IN_EVENT);
}

// ---- Coming

void EventTop::onEntry()
{
    connectRunningInfo();
    // update runs from here on, even before the answer has come.
    scheduleUpdate();
}

picojson::object EventTop::questBody() const
{
    // Without a chosen quest the key is left out altogether, not sent with an empty value.
    if (m_event.chosenQuestId.empty())
        return {};
    return {{"quest_id", json::value(m_event.chosenQuestId)}};
}

void EventTop::connectRunningInfo()
{
    static constexpr int MOST_RETRIES = 3;

    request({.api = m_event.infoApi,
        .body = questBody(),
        .done = [this](QNHttpResponseData& reply) { takeInfo(reply.getBody()); },
        .givesUp =
            [this](int) {
                // Counted before the comparison: failures 1 to 3 change nothing, and the fourth
                // makes 4 > 3 and leaves for the list. isLeaving also covers a player who has gone
                // in the meantime.
                if (++m_retries > MOST_RETRIES)
                    leaveForSpecialList();
                return isLeaving();
            }});
}

void EventTop::takeInfo(const picojson::object& info)
{
    // Stored through the reference, for pressedEnter to check and enterQuest to hand on.
    m_event.questId = json::text(info, "quest_id");
    m_eventId = json::text(info, "event_id");
    showStanding(info);
    showTeamLeader(m_ccbNodeChara);
    // The mark shows until markEventSeen has saved this event's id. An answer without an id shows
    // none.
    showNode(
        m_ccbNodeHelpButtonNew, !m_eventId.empty() && m_eventId != saveStore().getSaveOptionData()->lastAdviceEventId);
    // Any state but 1 leaves the button disabled.
    if (m_ccbEnterButton)
        m_ccbEnterButton->setEnabled(json::integer(info, "state") == 1);
    const bool isFromMap = m_event.road == FROM_MAP || m_event.road == FROM_QUEST;
    // Coming from a sister screen outweighs the road: with FROM_MAP and m_isFromSister set,
    // DIALOG_IN_EVENT runs. The labels are filled above, before they come into view.
    run(m_isFromSister ? DIALOG_IN_EVENT : isFromMap ? DIALOG_IN_QUEST : DIALOG_IN);
}

void EventTop::completedAnimationSequenceNamed(std::string_view timeline)
{
    EventScreen::completedAnimationSequenceNamed(timeline);
    // |= keeps the flag once it is set; a plain assignment would clear it when the next timeline
    // ends.
    m_isFromSister |= timeline == SCENE_IN_EVENT;
}

void EventTop::update(float)
{
    static constexpr int MOST_ORBS = 3;

    const int orbs = saveStore().getOrb(), wait = saveStore().getOrbUpRemainTime();
    showOrbs(orbs);
    showNode(m_ccbNodeOrbHealTime, orbs < MOST_ORBS);
    showText(m_ccbOrbHours, format("%02d", wait / 3600));
    // Hours are not wrapped, but minutes are: 3725 seconds give 01, 02 (62 % 60) and 05.
    showText(m_ccbOrbMinutes, format("%02d", wait / 60 % 60));
    showText(m_ccbOrbSeconds, format("%02d", wait % 60));

    // An end that has passed counts as 0, which hides the node and keeps minus signs out of the
    // label. Minutes run past 59 here: 3700 seconds show as 61:40.
    const long long fever = std::max<int64_t>(m_event.feverEndTime - QNCommon::getServerClock(), 0);
    showNode(m_ccbNodeFeverTime, fever > 0);
    showText(m_ccbLabelFeverTime, format("%02lld:%02lld", fever / 60, fever % 60));
}

// ---- Buttons

// The event may have ended since the screen opened.
void EventTop::pressedEnter(Object*, unsigned)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    if (QNCommon::releaseQuestId(m_event.questId) == QNCommon::QUEST_OPEN)
        enterQuest();
    else
        openNotice("タワークエストの期間が終了しました。\n次回の開催までお待ちください。", "quest_timeover_ok");
}

void EventTop::enterQuest()
{
    // The quest scene is steered by these statics, so they are set before the change begins. An
    // override does its own part first and then calls this, as the tower does.
    DungeonSelect::questId = m_event.questId;
    CCBSceneQuest::m_nStartViewMode = CCBSceneQuest::VIEW_AREAS;
    CCBSceneQuest::m_nPhaseType = CCBSceneQuest::PHASE_SPECIAL;
    setSceneOut(SCENE_QUEST, {.in = "SceneInArea"});
}

void EventTop::pressedHelp(Object*, unsigned)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    // Comes before openHelp, which may lead away from this screen.
    markEventSeen();
    openHelp();
}

void EventTop::markEventSeen()
{
    std::string& seen = saveStore().getSaveOptionData()->lastAdviceEventId;
    // Before the answer the id is empty and must not replace the saved one. An id already seen
    // spares the save.
    if (m_eventId.empty() || m_eventId == seen)
        return;
    seen = m_eventId;
    saveStore().saveOptionData();
}

void EventTop::pressedRanking(Object*, unsigned)
{
    // No sound is played here, because the tower's lists go through fetch, which plays it.
    if (takesInput())
        openRanking();
}

void EventTop::pressedReward(Object*, unsigned)
{
    if (takesInput())
        openRewards();
}

// ---- Leaving

void EventTop::pressedBack(Object* sender, unsigned event)
{
    // An open dialog is one case for the base, which closes it instead of leaving.
    if (!takesInput()) {
        EventScreen::pressedBack(sender, event);
        return;
    }
    playSe(SE_BACK);
    // Reads and clears the flag in one step, so it serves one way back and does not misdirect a
    // later visit by another road.
    if (std::exchange(m_event.isFromHome, false)) {
        CCBSceneQuest::m_nStartViewMode = CCBSceneQuest::VIEW_WORLD;
        setSceneOut(SCENE_MYPAGE);
    } else if (m_event.road == FROM_OTHER_MENU) {
        setSceneOut(SCENE_ETC);
    } else {
        leaveForSpecialList();
    }
}

void EventTop::leaveForSpecialList()
{
    // Needed here too, because connectRunningInfo comes this way without pressedBack.
    m_event.isFromHome = false;
    CCBSceneQuest::m_nStartViewMode = CCBSceneQuest::VIEW_SPECIAL_LIST;
    setSceneOut(SCENE_QUEST);
}

void EventTop::pressedFooterMenu(Object* sender)
{
    // The footer skips the way back, so the flag is dropped, or it would still hold on the next
    // visit.
    m_event.isFromHome = false;
    EventScreen::pressedFooterMenu(sender);
}

void EventTop::onLeaving()
{
    // Covers enterQuest and leaveForSpecialList alike, since both lead to SCENE_QUEST.
    if (m_nextSceneFile == SCENE_QUEST)
        CCBSceneQuest::m_removeNoUseResource = true;
}
