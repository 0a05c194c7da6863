/*
 * Runs two screens that fill a team from the grid of cards. The first changes one place: a tapped
 * card opens a pop-up that also gets the current member, and its top button passes the card to
 * LocalTeams::changeMember and goes back. The second edits its own copy, m_team; each change makes
 * refresh mark the grid anew, and OK hands the result to LocalTeams. Both answer a change that
 * would leave the team without a leader with the same notice.
 */
#include "ccb/scene/card/MemberChoices.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/parts/card/CCBScenePartsPopCompStatus.h"

using namespace engine;
using Grid = CCBScenePartsThumbnailListView;

LAYOUT_CLASS(CCBSceneTeamSelect);
LAYOUT_CLASS(CCBSceneTeamSelectAll);

static const ScreenNotice LEADER_STAYS{"", {"リーダーを外すことはできません。"}, ScreenNotice::ok("LeaderNon")};

// ---- One place

CCBSceneTeamSelect::CCBSceneTeamSelect()
    : CardGridScreen({.marquee = "MQ000611", .backTo = SCENE_TEAM},
        {.mode = SortTargetMode::teamMember, .context = LIST_TEAM, .hasRemoveSlot = LocalTeams::m_selectCastType != 0})
{}

void CCBSceneTeamSelect::bindLayout(LayoutBindings& layout)
{
    CardGridScreen::bindLayout(layout);
    layout.member("_ccbScenePartsPopStatus", m_ccbScenePartsPopStatus);
}

void CCBSceneTeamSelect::onEntry()
{
    CardGridScreen::onEntry();
    lockFooter(true); // The edits so far are not saved: only the team screen leads away.
    // Read once, because tapped moves the tutorial step on; a fresh comparison afterwards would
    // drop the lesson's restrictions while the screen is still open.
    m_isLesson = getTutorialStep() == LESSON_CHOOSE_MEMBER;
    if (!m_isLesson)
        return;
    lockForTutorial();
    m_ccbScrollView->pointAtCard(TEAM_LESSON_CARD);
}

void CCBSceneTeamSelect::tapped(ThumbnailSprite* thumbnail)
{
    if (thumbnail->getUnselected()) {
        if (!m_isLesson)
            showStatus(thumbnail->getInventoryId());
        return;
    }
    if (thumbnail->m_kind == THUMBNAIL_KIND_REMOVE) {
        playSe(SE_BACK);
        // The result can be ignored: this class's own constructor leaves the remove slot out for
        // place 0, so emptying a place here does not take the leader away.
        putMember(NO_CARD);
        backScene();
        return;
    }
    playSe(SE_TAP);
    m_ccbScenePartsPopStatus->setParameter(thumbnail->getInventoryId(), currentMember());
    m_ccbScenePartsPopStatus->setTutorialMode(m_isLesson);
    openPopUp(m_ccbScenePartsPopStatus);
    if (m_isLesson) {
        hideFinger(thumbnail);
        setTutorialStep(LESSON_LEAVE_TEAM);
    }
}

void CCBSceneTeamSelect::held(ThumbnailSprite* thumbnail)
{
    if (!m_isLesson)
        CardGridScreen::held(thumbnail);
}

void CCBSceneTeamSelect::pressedButtonTop(Object*, unsigned)
{
    playSe(SE_TAP);
    // Refused when the swap would leave place 0 empty, as when the leader is chosen for an empty
    // place. The screen then stays open, with the notice in place of the pop-up.
    if (putMember(m_chosen->getInventoryId())) {
        backScene();
        return;
    }
    closePopUp();
    openOwnDialog(LEADER_STAYS);
}

bool CCBSceneTeamSelect::putMember(int inventoryId)
{
    return LocalTeams::changeMember(inventoryId) == LocalTeams::CHANGED;
}

void CCBSceneTeamSelect::backScene()
{
    closeOwnDialog();
    CardGridScreen::backScene();
}

void CCBSceneTeamSelect::answerButton(const std::string&)
{
    playSe(SE_TAP);
    closeOwnDialog();
}

// ---- The whole team

CCBSceneTeamSelectAll::CCBSceneTeamSelectAll()
    : CardGridScreen(
        {.marquee = "MQ000611", .backTo = SCENE_TEAM}, {.mode = SortTargetMode::wholeTeam, .context = LIST_TEAM})
{}

void CCBSceneTeamSelectAll::bindLayout(LayoutBindings& layout)
{
    CardGridScreen::bindLayout(layout);
    layout.member("_ccbTeamMemberSelectPanel", m_ccbTeamMemberSelectPanel);
}

void CCBSceneTeamSelectAll::onEntry()
{
    CardGridScreen::onEntry();
    m_team = storedTeam();
    m_ccbTeamMemberSelectPanel->setDelegater(this);
    refresh();
}

void CCBSceneTeamSelectAll::setInputEnabled(bool on)
{
    CardGridScreen::setInputEnabled(on);
    m_ccbTeamMemberSelectPanel->setTouchEnable(on);
}

void CCBSceneTeamSelectAll::refresh()
{
    // The difference of the two is what a newcomer may cost. With a limit of 100 and a cost of 85,
    // a card of 15 can still join and one of 16 is marked as too dear.
    const int cost = totalCost(), limit = costLimit();
    for (ThumbnailSprite* const card : m_ccbScrollView->getThumbnailList()) {
        if (card->isSlot())
            continue;
        const int place = placeInTeam(m_team, card->getInventoryId());
        // The grid keeps its thumbnails between calls, so badge and cost mark of the previous
        // state are cleared before new ones are set.
        Grid::removeBadge(card);
        card->setOverCost(false);
        // The order matters: markOutsider is skipped for members, but runs before the search for
        // an empty place, so that cards too dear are marked even when the team is full.
        Grid::setSelectable(card, place >= 0 || (markOutsider(card, limit - cost) && firstEmptyPlace(m_team) >= 0));
        card->setUsing(place >= 0);
        if (place >= 0)
            Grid::showBadge(card, place == 0 ? "images/parts/badge_reader.png" : "images/parts/badge_sub.png");
    }
    m_ccbScrollView->refreshThumbnail();
    m_ccbTeamMemberSelectPanel->refresh(m_team, cost, limit);
}

bool CCBSceneTeamSelectAll::markOutsider(ThumbnailSprite* card, int freeCost) const
{
    // Returns before the cost is looked at, so a second card of the same character is unselectable
    // without being marked as too dear.
    if (LocalTeams::isExistSameCharacter(card->getInventoryId(), m_team))
        return false;
    card->setOverCost(card->getCost() > freeCost);
    return !card->getOverCost();
}

void CCBSceneTeamSelectAll::setPlace(int place, int inventoryId)
{
    playSe(inventoryId == NO_CARD ? SE_BACK : SE_TAP);
    m_team.*TEAM_PLACES[place] = inventoryId;
    refresh();
}

void CCBSceneTeamSelectAll::tapped(ThumbnailSprite* thumbnail)
{
    const int card = thumbnail->getInventoryId();
    if (thumbnail->m_kind == THUMBNAIL_KIND_REMOVE_ALL) {
        playSe(SE_BACK);
        // Only the voice is carried over; the other fields return to their defaults.
        m_team = {.voice = m_team.voice};
        refresh();
    } else if (const int place = placeInTeam(m_team, card); place >= 0) {
        // Membership is tested before getUnselected, so a tap on a member takes it out again.
        setPlace(place, NO_CARD);
    } else if (!thumbnail->getUnselected()) {
        // Relies on refresh, which leaves a card outside the team selectable only while a place is
        // empty; otherwise the index would be -1. The lowest empty place is filled first: with A,
        // empty, C, empty the card goes to place 1.
        setPlace(firstEmptyPlace(m_team), card);
    }
}

void CCBSceneTeamSelectAll::teamMemberSelectPanelThumbnailTapEvent(CCBScenePartsTeamMemberSelectPanel* panel)
{
    if (m_team.*TEAM_PLACES[panel->getSelectedCastType()] != NO_CARD)
        setPlace(panel->getSelectedCastType(), NO_CARD);
}

void CCBSceneTeamSelectAll::teamMemberSelectPanelPressedOK(CCBScenePartsTeamMemberSelectPanel*)
{
    playSe(SE_TAP);
    // Calls the base's backScene, because the override could ask about unsaved changes. On refusal
    // m_team stays as it is for further editing.
    if (storeTeam())
        CardGridScreen::backScene();
    else
        openOwnDialog(LEADER_STAYS);
}

bool CCBSceneTeamSelectAll::storeTeam()
{
    if (m_team.leader == NO_CARD)
        return false;
    LocalTeams::setTeamData(&m_team);
    return true;
}

void CCBSceneTeamSelectAll::backScene()
{
    // A second press on back while a dialog is open leaves without another question. The
    // comparison covers the cards and not the voice.
    if (hasOwnDialog() || hasSameCards(m_team, storedTeam())) {
        CardGridScreen::backScene();
        return;
    }
    openOwnDialog({"", {"部隊への変更は反映されません。\nよろしいですか？"},
        {{"はい", "changeOK", DIALOG_BUTTON_STRONG}, {"いいえ", "changeCancel"}}});
}

void CCBSceneTeamSelectAll::answerButton(const std::string& name)
{
    playSe(name == "changeCancel" ? SE_BACK : SE_TAP);
    closeOwnDialog();
    // Other answers, including the button of the leader notice, merely close the dialog.
    if (name == "changeOK")
        CardGridScreen::backScene();
}
