/*
 * Pages through the teams kept in MatchlessTeamsData and changes them there directly, with no copy
 * of its own. The shown page and the tapped place are written to that store as the selected team
 * and place, and the choosing screens read them from there after the scene has changed. Emptying a
 * team waits for the answer to a dialog, which then acts on the selected team. Going back is
 * refused with a warning while the teams cost too much.
 */
#include "ccb/scene/event/teams/CCBSceneMatchlessQuestTeam.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "ccb/scene/event/teams/MatchlessMemberChoices.h"
#include "records/MatchlessTeamsData.h"

using namespace engine;
using Teams = MatchlessTeamsData;

LAYOUT_CLASS(CCBSceneMatchlessQuestTeam);

CCBSceneMatchlessQuestTeam::CCBSceneMatchlessQuestTeam()
    : TeamPagesScreen({.marquee = "MQ000511", .background = BACKGROUND_MENU, .readyAfter = {CCB_TIMELINE_SCENEIDLE}})
{}

void CCBSceneMatchlessQuestTeam::bindLayout(LayoutBindings& layout)
{
    TeamPagesScreen::bindLayout(layout);
    layout.member("_ccbTeamSelectAllButton", m_ccbTeamSelectAllButton);
    layout.member("_ccbResetButton", m_ccbResetButton);
    layout.member("_ccbLayerBlack", m_ccbLayerBlack);
    layout.control("pressedTeamSelectAll:", &CCBSceneMatchlessQuestTeam::pressedTeamSelectAll);
    layout.control("pressedReset:", &CCBSceneMatchlessQuestTeam::pressedReset);
}

void CCBSceneMatchlessQuestTeam::onEntry()
{
    // The selected number may be negative, which is no page, so the first team is shown then.
    showTeams(Teams::m_localMatchlessTeamsData.teams, std::max(Teams::m_currentSelectedTeamNo, 0), true);
    m_ccbFooter->setMainSceneBottonTimeLine(CCBScenePartsFooter::UNITS, "SceneChange");
    lockFooter(true); // Only the top saves the teams.
}

void CCBSceneMatchlessQuestTeam::onReady(std::string_view)
{
    if (Teams::isCostOverMatchlessTeams())
        warnOfCost();
}

void CCBSceneMatchlessQuestTeam::onTeamShown(int team)
{
    Teams::m_currentSelectedTeamNo = team;
}

void CCBSceneMatchlessQuestTeam::setInputEnabled(bool on)
{
    TeamPagesScreen::setInputEnabled(on);
    m_ccbTeamSelectAllButton->setTouchEnabled(on);
    m_ccbResetButton->setTouchEnabled(on);
    // The dark layer depends on the dialog and not on `on`, since input can be off without a
    // dialog being open.
    m_ccbLayerBlack->setVisible(hasOwnDialog());
}

// ---- Changing the shown team

void CCBSceneMatchlessQuestTeam::tappedPlace(int place)
{
    playSe(SE_TAP);
    Teams::m_selectCastType = place;
    // The choosing screen copies this into its way back when it is constructed, so it must be set
    // before the scene changes.
    CCBSceneMatchlessQuestWarriorSelectNormal::m_backSceneFile = SCENE_MATCHLESS_QUEST_TEAM;
    setSceneOut(SCENE_MATCHLESS_QUEST_WARRIOR_SELECT_NORMAL);
}

void CCBSceneMatchlessQuestTeam::heldCard(int inventoryId)
{
    playSe(SE_TAP);
    Dictionary* const parameter =
        CCBSceneStatus::createParameterFromInventoryId(inventoryId, SCENE_MATCHLESS_QUEST_TEAM, CCB_TIMELINE_SCENEIDLE);
    parameter->set("voicePlay", 1);
    setSceneOut(SCENE_STATUS, {.out = CCB_TIMELINE_SCENETOSTATUS, .parameter = parameter});
}

void CCBSceneMatchlessQuestTeam::pressedTeamSelectAll(Object*, unsigned)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    CCBSceneMatchlessQuestWarriorSelect::m_backSceneFileName = SCENE_MATCHLESS_QUEST_TEAM;
    setSceneOut(SCENE_MATCHLESS_QUEST_WARRIOR_SELECT);
}

void CCBSceneMatchlessQuestTeam::pressedReset(Object*, unsigned)
{
    if (!isAtRest())
        return;
    playSe(SE_TAP);
    openOwnDialog({"", {"全てのユニットをこの部隊から外しますか？"}, ScreenNotice::yesOrNo("yes", "no")});
}

void CCBSceneMatchlessQuestTeam::resetMember(int team)
{
    // Empties the leader's place too, so the top asks for a new leader before the quest can start.
    // The team's helper is kept in DungeonSelect and stays.
    for (int place = 0; place < TEAM_SIZE; ++place)
        Teams::setMemberId(team, place, NO_CARD);
    refreshTeams(Teams::m_localMatchlessTeamsData.teams);
}

void CCBSceneMatchlessQuestTeam::answerButton(const std::string& name)
{
    playSe(name == "no" ? SE_BACK : SE_TAP);
    if (name == "yes")
        resetMember(Teams::m_currentSelectedTeamNo);
    closeOwnDialog();
}

void CCBSceneMatchlessQuestTeam::pressedBack(Object*, unsigned)
{
    playSe(SE_BACK);
    // With the dialog open, back only closes it: the team keeps its members, as after "no".
    if (hasOwnDialog())
        closeOwnDialog();
    else if (Teams::isCostOverMatchlessTeams())
        warnOfCost("総コストの上限を超えています。");
    else
        setSceneOut(SCENE_MATCHLESS_QUEST_TOP);
}
