/*
 * Builds the list of special quests and keeps each row current. contentMakeData() fills
 * m_contentArray and m_questIds from one quest list, so an index means the same quest in both, and
 * it has to run before createAllCell() reads them. A row carries that index as its tag, and
 * fillRow() uses the tag to find the row's data again. Between refreshes myUpdate() only renews
 * the countdowns, from the end time that initIcon() stored. A press goes from the row to the list
 * and from there to the list's delegate.
 */
#include "ccb/parts/quest/CCBScenePartsListQuestSpecial.h"

#include "ccb/LayoutClass.h"
#include "ccb/obj/quest/CCBQuestIcon.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/base/RemainingTime.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "master/QuestData.h"
#include "records/GuerrillaQuestList.h"
#include "util/CCTime_t.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonQuestSpecial);
LAYOUT_CLASS(CCBScenePartsListQuestSpecial);

static constexpr char METAL_QUEST[] = "SQ4110001";
static constexpr const char* QUESTS_WITHOUT_COUNTDOWN[] = {"SQ4210001", "SQ4220001"};
static constexpr float ROW_HEIGHT = 123;

// ---- A row

void CCBScenePartsButtonQuestSpecial::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbOffsetNode", m_ccbOffsetNode);
    layout.member("m_ccbAreaTextName", m_ccbAreaTextName);
    layout.member("m_ccbNew", m_ccbNew);
    // The row class serves two layouts, the plain one and the metal one. What is bound with
    // optional() may stay null, and SetMetalShadow() relies on that to tell them apart.
    layout.optional("m_ccbNewObj", m_ccbNewObj);
    layout.member("m_ccbCleared", m_ccbCleared);
    layout.optional("m_ccbComplete", m_ccbComplete);
    layout.optional("m_ccbCompleteObj", m_ccbCompleteObj);
    // The layout counts from 1 and the array from 0, so campaign type 0 is the sprite m_ccbCp1 and
    // type 3 is m_ccbCp4.
    for (int i = 0; i < std::ssize(m_ccbCampaigns); ++i)
        layout.member(format("m_ccbCp%d", i + 1), m_ccbCampaigns[i]);
    layout.member("m_ccbTimeNode", m_ccbTimeNode);
    layout.member("m_ccbTime", m_ccbTime);
    layout.member("_ccb_Ato", m_ccbAto);
    layout.member("m_ccbTimeUnit", m_ccbTimeUnit);
    layout.member("m_ccbTicketLock", m_ccbTicketLock);
    layout.member("m_ccbTicketCount", m_ccbTicketCount);
    layout.optional("_ccbMetalButton", m_ccbMetalButton);
    layout.optional("_ccbTouchBtnNode", m_ccbTouchBtnNode);
    layout.control("pressedButton:", &CCBScenePartsButtonQuestSpecial::pressedIcon);
}

// The earlier of the quest's end and its campaign's. The hour of a quest that waits for its key has not begun.
static std::optional<int64_t> countdownEnd(const Dictionary& quest)
{
    if (quest.integer("releaseState") == QNCommon::QUEST_NEEDS_TICKET)
        return std::nullopt;
    // A completeDate counts only while completeDateFlag is set; without the flag it is ignored
    // even if it is there. In the same way a campCompleteType that is missing reads as -1, which
    // means no campaign.
    const auto* const closing = quest.boolean("completeDateFlag") ? quest.get<CCTime_t>("completeDate") : nullptr;
    const auto* const campaign =
        quest.integer("campCompleteType", -1) != -1 ? quest.get<CCTime_t>("campCompleteDate") : nullptr;
    // With a quest that ends at 5000 and a campaign that ends at 3000 the result is 3000. At
    // server clock 2400 the row then hands 600 to remainingTime().
    if (closing && campaign)
        return std::min(closing->value(), campaign->value());
    if (closing || campaign)
        return (closing ? closing : campaign)->value();
    return std::nullopt;
}

// Takes over one quest's data and can be called again on the same row, as resetIcon() does. The
// end time has to be set before myUpdate() at the end, which shows or hides the countdown by it.
void CCBScenePartsButtonQuestSpecial::initIcon(Dictionary* quest)
{
    const std::string id = quest->text("id");
    m_questData = quest;
    m_endTime = countdownEnd(*quest);
    setContentType(id);
    setState(quest->integer("state"));
    setReleaseState(quest->integer("releaseState"));
    SetTitleStr(quest->text("name"));
    setTicketCount(QuestTicketDataList::getQuestTicketCount(id));
    setCampaignType(quest->integer("campCompleteType", -1));
    myUpdate();
}

bool CCBScenePartsButtonQuestSpecial::isTimeOver() const
{
    // The end itself already counts as over: with an end of 3000 this is true from clock 3000 on.
    // A row without an end time is never over.
    return m_endTime && QNCommon::getServerClock() >= *m_endTime;
}

void CCBScenePartsButtonQuestSpecial::myUpdate()
{
    // This runs before the return, so that a row whose new data has no end loses the countdown it
    // showed before.
    showNode(m_ccbTimeNode, m_endTime.has_value());
    if (!m_endTime)
        return;
    const RemainingTime left = remainingTime(*m_endTime - QNCommon::getServerClock());
    showText(m_ccbTime, format("%2d", left.number));
    showText(m_ccbTimeUnit, left.unit);
}

void CCBScenePartsButtonQuestSpecial::setContentType(const std::string& questId)
{
    showNode(m_ccbTicketCount, QuestData::isTicketQuest(questId));
}

void CCBScenePartsButtonQuestSpecial::setState(int state)
{
    showNode(m_ccbNew, state == QUEST_NEW);
    showNode(m_ccbCleared, state == QUEST_CLEARED);
    showNode(m_ccbComplete, false);
}

void CCBScenePartsButtonQuestSpecial::setReleaseState(int release)
{
    showNode(m_ccbTicketLock, release == QNCommon::QUEST_NEEDS_TICKET);
}

void CCBScenePartsButtonQuestSpecial::setTicketCount(int count)
{
    m_ticketCount = count;
    showNumber(m_ccbTicketCount, count);
}

void CCBScenePartsButtonQuestSpecial::setCampaignType(int type)
{
    // The type is an index into the sprites; the -1 of a quest without a campaign matches none of
    // them.
    showOnly(m_ccbCampaigns, type);
}

void CCBScenePartsButtonQuestSpecial::SetMetalShadow()
{
    // The list calls this for every row. A plain row without the metal button leaves here and
    // keeps the bare number from setTicketCount().
    if (!m_ccbMetalButton || !m_ccbTicketCount)
        return;
    // Replaces the number that setTicketCount() wrote, for example 3 by "x 3". It reads
    // m_ticketCount, so it has to come after initIcon().
    m_ccbTicketCount->setText(format("x %d", m_ticketCount));
    m_ccbMetalButton->setEnabled(true);
}

void CCBScenePartsButtonQuestSpecial::SetTitleStr(std::string_view title)
{
    showText(m_ccbAreaTextName, std::string(title));
}

// A quest that is newer than the layout keeps the plain banner.
void CCBScenePartsButtonQuestSpecial::ShowButton(const std::string& questId)
{
    if (const Timelines* const timelines = Timelines::of(this); timelines && timelines->has(questId))
        runAnimationsForSequenceNamed(questId);
    // The id only has to contain the listed text, so a longer id such as "SQ4210001_2" would lose
    // its countdown labels too.
    const auto isThisQuest = [&](const char* id) { return questId.find(id) != std::string::npos; };
    if (std::ranges::none_of(QUESTS_WITHOUT_COUNTDOWN, isThisQuest))
        return;
    for (Node* label : {m_ccbTime.get(), m_ccbTimeUnit.get(), m_ccbAto.get()})
        showNode(label, false);
}

void CCBScenePartsButtonQuestSpecial::ShowWeeklyButton(int number)
{
    // Only 0 has an effect. Other numbers leave the node as it is and don't hide it.
    if (number == 0)
        showNode(m_ccbTouchBtnNode, true);
}

void CCBScenePartsButtonQuestSpecial::pressedIcon(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedIcon(this);
}

// ---- The list

void CCBScenePartsListQuestSpecial::contentMakeData()
{
    QuestData::QuestList quests;
    QuestData::createSpecialData(quests);
    m_contentArray = QuestData::getMapContentData(quests, false, false);
    m_questIds.clear();
    for (const QuestData::QuestListData& quest : quests)
        m_questIds.push_back(quest.id);
}

void CCBScenePartsListQuestSpecial::reloadContentSize()
{
    setHeight(ROW_HEIGHT * m_contentCount + 40);
}

void CCBScenePartsListQuestSpecial::createAllCell()
{
    // The old rows go first, or a rebuild would add a second set with the same tags.
    removeAllChildren();
    for (int i = 0; i < m_contentCount; ++i) {
        const bool isMetal = m_questIds[i] == METAL_QUEST;
        // Row 0 gets the greatest y. With three rows reloadContentSize() makes the list 123 * 3 +
        // 40 = 409 high, and the rows lie at 313, 190 and 67.
        Row* const row =
            addRow<Row>(isMetal ? "CCBScenePartsButtonQuestSpecialMetal.ccbi" : "CCBScenePartsButtonQuestSpecial.ccbi",
                i, ROW_HEIGHT * (m_contentCount - i) - 56);
        // A row whose layout fails to load leaves a gap; the rows after it keep their index and
        // place.
        if (!row)
            continue;
        row->setDelegate(this);
        fillRow(row);
        if (!isMetal)
            row->ShowButton(m_questIds[i]);
    }
}

void CCBScenePartsListQuestSpecial::fillRow(Row* row)
{
    row->initIcon(content(row->tag()));
    row->SetMetalShadow();
}

void CCBScenePartsListQuestSpecial::resetIcon()
{
    // contentMakeData() clears m_questIds, so the old ids have to be copied before it runs.
    const std::vector<std::string> shown = m_questIds;
    contentMakeData();
    // The comparison covers the order as well as the ids. Only if both are unchanged does each
    // row's tag still point to its own quest, so that the rows can be refilled where they are.
    if (m_questIds != shown) {
        reloadContainer();
        return;
    }
    for (Row* row : rows<Row>())
        fillRow(row);
}

void CCBScenePartsListQuestSpecial::myUpdate()
{
    for (Row* row : rows<Row>())
        row->myUpdate();
}

void CCBScenePartsListQuestSpecial::pressedIcon(Row* row)
{
    if (takesPress() && m_delegate)
        m_delegate->selectSpecialMenu(row);
}
