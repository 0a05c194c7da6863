/*
 * Builds the menu from which the player opens one of the event's reward lists. createRows adds the
 * knight ranks, the ranking and then the classes that have rewards, each with its kind and class
 * stored in the button. A press comes back to the list as the buttons' delegate, which passes
 * those two numbers on to its own delegate.
 */
#include "ccb/parts/event/CCBScenePartsListEventReward.h"

#include "ccb/LayoutClass.h"
#include "engine/core/Text.h"
#include "records/EventQuestInfo.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonEventReward);
LAYOUT_CLASS(CCBScenePartsButtonEventEiketu);
LAYOUT_CLASS(CCBScenePartsListEventReward);

void CCBScenePartsButtonEventReward::bindLayout(LayoutBindings& layout)
{
    // This name must match the one in the layout, which has no leading "m" here, unlike the field.
    layout.member("_ccbButtonText", m_ccbButtonText);
    layout.member("m_ccbNewIconNode", m_ccbNewIconNode);
    layout.control("pressedButton:", &CCBScenePartsButtonEventReward::pressedButton);
}

void CCBScenePartsListEventReward::createRows()
{
    addEntry("CCBScenePartsButtonEventEiketu", "騎士ランク報酬", KNIGHT_RANK, -1, EventQuestInfo::globalRewardCnt > 0);
    addEntry("CCBScenePartsButtonEventRewardStrong", "ランキング報酬", RANKING, -1, false);
    for (int classId = 0; classId < std::ssize(EventQuestInfo::rewardCnt); ++classId) {
        // A count of -1 leaves the class out, 0 gives an entry without the mark, and 2, say, gives
        // one with it. EventQuestClassName is read with the same index, so both tables must keep
        // the same order.
        if (const int waiting = EventQuestInfo::rewardCnt[classId]; waiting != -1) {
            addEntry("CCBScenePartsButtonEventReward", format("%s到達報酬", EventQuestClassName[classId]), ARRIVAL,
                classId, waiting > 0);
        }
    }
}

void CCBScenePartsListEventReward::addEntry(
    const char* layout, const std::string& text, Kind kind, int classId, bool isNew)
{
    static constexpr float PITCH = 63;

    auto* const entry = readRow<CCBScenePartsButtonEventReward>(layout);
    if (!entry)
        return;
    entry->setString(text);
    entry->setButtonType(kind);
    entry->setClassId(classId);
    entry->setNewIcon(isNew);
    entry->setDelegate(this);
    appendInRoom(entry, PITCH);
}

void CCBScenePartsListEventReward::pressedListButton(CCBScenePartsListButton* button)
{
    // The cast holds because addEntry sets this list as delegate only on buttons of this class or
    // one derived from it.
    const auto* const entry = static_cast<CCBScenePartsButtonEventReward*>(button);
    if (m_delegate)
        m_delegate->pressedListButton(entry->getButtonType(), entry->getClassId());
}
