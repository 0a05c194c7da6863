/*
 * Lets the player page through the teams, pick a place to fill and go on to the screens that
 * change members. The changes live in m_localTeamData and reach the server when the player leaves
 * for good; the local save is written after the server has accepted them. A team over its cost
 * keeps the player here. During the tutorial m_tutorialStep decides which explanation appears and
 * which single action is open.
 */
#include "ccb/scene/card/CCBSceneTeam.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/card/TeamPanels.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/QNSaveDataManager.h"
#include "save/StoredPlayer.h"
#include "save/TeamRequests.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneTeam);

CCBSceneTeam::CCBSceneTeam()
    : TeamPagesScreen({.marquee = "MQ000511",
        .background = BACKGROUND_MENU,
        .readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEIDLE}})
{}

void CCBSceneTeam::bindLayout(LayoutBindings& layout)
{
    TeamPagesScreen::bindLayout(layout);
    layout.member("_ccbTeamSelectAllButton", m_ccbTeamSelectAllButton);
    layout.member("_ccbTutorialArrowNode", m_ccbTutorialArrowNode);
    layout.control("pressedTeamSelectAll:", &CCBSceneTeam::pressedTeamSelectAll);
}

// ---- Coming

void CCBSceneTeam::onEntry()
{
    const auto* const parameter = as<Integer>(getSceneParameter());
    // Comes before showTeams, which draws m_localTeamData. On other entries the data is shown as
    // it stands, with changes that are not saved yet.
    if ((parameter && parameter->value() == 1) || shownTeam().leader == NO_CARD)
        initTeamData();
    showTeams(std::span(m_localTeamData).first(teamCount()), m_nSlot);
    m_ccbFooter->setMainSceneBottonTimeLine(CCBScenePartsFooter::UNITS, "SceneChange");
    // firstOverCostTeam is negative when every team is within its cost. The footer is locked
    // otherwise, so that it offers no way round the check in pressedBack.
    lockFooter(QNCommon::isTutorial() || firstOverCostTeam() >= 0);

    m_tutorialStep = getTutorialStep();
    if (!QNCommon::isTutorial())
        return;
    // completeNaviCharaControlerClose enables the back button again at the lesson's end.
    m_ccbButtonBack->setEnabled(false);
    m_ccbTeamSelectAllButton->setEnabled(false);
    lockPages();
}

void CCBSceneTeam::onReady(std::string_view)
{
    if (m_tutorialStep == LESSON_TEAM) {
        explain(
            "部隊編成では\n出陣させるユニットを\n選ぶことができます。\n先ほど手に入れたユニットを\n追加してみましょう♪",
            CCBNaviCharactor::FACE_NORMAL_OPEN);
    } else if (m_tutorialStep == LESSON_LEAVE_TEAM) {
        explain("部隊編成はこれで完了です！\n良い部隊になりましたね♪\n次はユニットの強化を\n説明します。\nガイドに従っ"
                "て、\n"
                "ユニットを強化\nしてみましょう！",
            CCBNaviCharactor::FACE_NORMAL);
    }
    // Turns to a team over its cost in any case; m_bOpenCostOver only suppresses the warning.
    showOverCostTeam(!m_bOpenCostOver);
}

// Answers whether there is such a team, which pressedBack takes as a reason to stay.
bool CCBSceneTeam::showOverCostTeam(bool warns)
{
    const int team = firstOverCostTeam();
    if (team < 0)
        return false;
    turnTo(team);
    if (warns)
        warnOfCost();
    return true;
}

// ---- Buttons

void CCBSceneTeam::tappedPlace(int place)
{
    // In the tutorial one place at one step gets through and moves the lesson on; every other tap
    // is dropped. Outside it all places are open.
    if (m_tutorialStep == LESSON_TAP_PLACE && place == TEAM_LESSON_PLACE)
        setTutorialStep(LESSON_CHOOSE_MEMBER);
    else if (QNCommon::isTutorial())
        return;
    m_selectCastType = place;
    // TEAM_PLACES holds pointers to members, so the place's index selects the field of the team.
    m_selectMemberId = shownTeam().*TEAM_PLACES[place];
    playSe(SE_TAP);
    setSceneOut(SCENE_TEAM_SELECT);
}

void CCBSceneTeam::heldCard(int inventoryId)
{
    if (QNCommon::isTutorial())
        return;
    playSe(SE_TAP);
    setSceneOut(SCENE_STATUS, {.out = CCB_TIMELINE_SCENETOSTATUS,
                                  .parameter = CCBSceneStatus::createParameterFromInventoryId(
                                      inventoryId, SCENE_TEAM, CCB_TIMELINE_SCENEIDLE)});
}

void CCBSceneTeam::pressedTeamSelectAll(Object*, unsigned)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    setSceneOut(SCENE_TEAM_SELECT_ALL);
}

void CCBSceneTeam::pressedBack(Object*, unsigned)
{
    playSe(SE_BACK);
    // One press does one thing: it closes an open dialog, else turns to a team over its cost and
    // warns, and leaves only when neither applies.
    if (hasOwnDialog()) {
        closeOwnDialog();
    } else if (!showOverCostTeam(true)) {
        hideFinger(m_ccbTutorialArrowNode);
        setSceneOut(SCENE_WARRIOR);
    }
}

void CCBSceneTeam::answerButton(const std::string& name)
{
    // A button that closes the guide is used up here and must not close the screen's own dialog
    // too.
    if (m_guide.closeAt(name))
        return;
    playSe(SE_TAP);
    closeOwnDialog();
}

// ---- Saving

void CCBSceneTeam::openNextScene()
{
    // The member choice and the card screen lead back here, so saving waits. For other goals a
    // request is sent if a team has changed or another slot is selected than the one last saved.
    const bool comesBack = m_nextSceneFile == SCENE_TEAM_SELECT || m_nextSceneFile == SCENE_STATUS;
    if (comesBack || (!m_bChangeTeamData && m_nSlot == m_nFirstSlot))
        TeamPagesScreen::openNextScene();
    else
        saveTeams();
}

void CCBSceneTeam::saveTeams()
{
    picojson::object teams;
    for (int slot = 0; slot < teamCount(); ++slot) {
        picojson::object team = describeTeam(m_localTeamData[slot]);
        team.erase("voice"); // which is chosen before a quest
        teams[QNSaveDataManager::keyOf(slot)] = picojson::value(team);
    }
    picojson::object body{
        {"changeparty", picojson::value(teams)}, {"select_party", json::value(QNSaveDataManager::keyOf(m_nSlot))}};
    // The tutorial step travels with the teams; teamsSaved records it locally after success, so
    // both sides move on together.
    if (m_tutorialStep == LESSON_LEAVE_TEAM)
        body["tutorial"] = json::value(LESSON_TEAM_SAVED);
    // The goal is copied into the callback and so stays the one chosen when the request was sent.
    // On failure the player remains here, and m_bChangeTeamData is untouched, so a changed team is
    // sent again at the next attempt.
    request({.api = "box/changeparty",
        .body = body,
        .done = [this, next = m_nextSceneFile](QNHttpResponseData&) { teamsSaved(next); },
        .failed =
            [this] {
                stay();
                run(CCB_TIMELINE_SCENEIN);
            }});
}

void CCBSceneTeam::teamsSaved(const std::string& nextScene)
{
    for (int slot = 0; slot < teamCount(); ++slot)
        saveStore().setTeamDataFromSlotId(slot, &m_localTeamData[slot]);
    SavePlayerData player = storedPlayer();
    // Setting m_nFirstSlot to the saved slot and clearing m_bChangeTeamData below removes both
    // reasons for another request.
    player.teamSlot = m_nFirstSlot = m_nSlot;
    if (m_tutorialStep == LESSON_LEAVE_TEAM)
        player.tutorial = LESSON_TEAM_SAVED;
    storePlayer(player);
    saveStore().serialize();
    m_bChangeTeamData = false;
    CCBSceneManager::sharedCCBSceneManager()->openScene(nextScene);
}

// ---- The lesson

void CCBSceneTeam::explain(const char* text, int face)
{
    m_guide.say(this, this, text, face, m_tutorialStep);
    // Input stays held until completeNaviCharaControlerClose releases it.
    holdInput(true);
}

void CCBSceneTeam::completeNaviCharaControlerClose(CCBNaviCharaControler*)
{
    holdInput(false);
    // After the first lesson the finger points at the place to tap, and the step set here is the
    // one tappedPlace accepts. After the other one it points the way out.
    if (m_tutorialStep == LESSON_TEAM) {
        m_tutorialStep = LESSON_TAP_PLACE;
        showFinger(shownPanel()->getPlaceNode(TEAM_LESSON_PLACE));
    } else {
        m_ccbButtonBack->setEnabled(true);
        showFinger(m_ccbTutorialArrowNode);
    }
}
