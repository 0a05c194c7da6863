/*
 * Fits the quest start check to an event fought by three teams. team and setTeam lead the base to
 * MatchlessTeamsData, and challenge lets the player go on only if all three teams pass. The march
 * then needs a yes in the dialog, which answerButton takes.
 */
#include "ccb/scene/event/teams/CCBSceneMatchlessQuestStartCheck.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "engine/core/Text.h"
#include "records/MatchlessTeamsData.h"

LAYOUT_CLASS(CCBSceneMatchlessQuestStartCheck);

static constexpr char MARCH[] = "openDialogMarchConfirm_yes", STAY[] = "openDialogMarchConfirm_no";

CCBSceneMatchlessQuestStartCheck::CCBSceneMatchlessQuestStartCheck()
    : CCBSceneQuestStartCheck("MQ004621", SCENE_MATCHLESS_QUEST_TOP)
{}

void CCBSceneMatchlessQuestStartCheck::onEntry()
{
    CCBSceneQuestStartCheck::onEntry();
    lockFooter(true); // Only the top and the start save the teams.
}

SaveTeamData CCBSceneMatchlessQuestStartCheck::team(int slot) const
{
    // Gives a copy, so a change reaches the shared data only through setTeam.
    return MatchlessTeamsData::getTeamDataBySlot(slot);
}

// Overwrites the whole stored team, so `team` must be complete and not hold just the changed
// fields.
void CCBSceneMatchlessQuestStartCheck::setTeam(int slot, const SaveTeamData& team)
{
    *MatchlessTeamsData::getTeamDataPointerBySlot(slot) = team;
}

void CCBSceneMatchlessQuestStartCheck::initPanel(CCBScenePartsQuestPanel* panel, const SaveTeamData& team, int index)
{
    panel->initMatchless(&team, index, this);
}

void CCBSceneMatchlessQuestStartCheck::challenge()
{
    // One failing slot of 0 to 2 is enough for the refusal.
    if (getChallengeFlag(0) && getChallengeFlag(1) && getChallengeFlag(2))
        openDialogMarchConfirm();
    else
        openDialogBadChallenge();
}

void CCBSceneMatchlessQuestStartCheck::openDialogMarchConfirm()
{
    std::string text = "戦闘は『1番手』の部隊から行います。\n";
    // m_nSelectTeam counts from 0 and the text from 1: at 1 it says 『2番手』. At 0 the team on view
    // fights first anyway, and the line is left out.
    if (m_nSelectTeam > 0)
        text += engine::format("現在表示中の部隊は『%d番手』となります。\n", m_nSelectTeam + 1);
    text += "出撃してよろしいですか？";
    openOwnDialog(ScreenNotice{"出撃確認", {text}, ScreenNotice::yesOrNo(MARCH, STAY)}.leftAligned(), STAY);
}

void CCBSceneMatchlessQuestStartCheck::answerButton(const std::string& name)
{
    // Other names belong to the base's own dialogs.
    if (name != MARCH && name != STAY) {
        CCBSceneQuestStartCheck::answerButton(name);
        return;
    }
    playSe(name == MARCH ? SE_TAP : SE_BACK);
    closeOwnDialog();
    // The scene changes in the callback, so the step animation comes first.
    if (name == MARCH)
        updateAreaStepAnime([this] { setOut(SCENE_QUEST_START_AREA_STORY); });
}
