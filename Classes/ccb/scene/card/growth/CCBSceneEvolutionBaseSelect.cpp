/*
 * Lets the player pick the card to awaken and sends teams above the cost limit off to be edited.
 * On entry the teams are checked before the list is built up by the base class. Taps on cards go
 * to BaseChoice, while taps on items open a pop-up here. The choice is left in a static of
 * CCBSceneEvolution, the screen that follows. When the lesson returns here after the awakening,
 * the screen only explains the success and then leaves for the connection scene.
 */
#include "ccb/scene/card/growth/CCBSceneEvolutionBaseSelect.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/parts/card/ItemPopUps.h"
#include "ccb/scene/boot/CCBSceneConnection.h"
#include "ccb/scene/card/CardWarnings.h"
#include "ccb/scene/card/LocalTeams.h"
#include "ccb/scene/card/growth/CCBSceneEvolution.h"
#include "common/QNCommon.h"
#include "engine/core/Values.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEvolutionBaseSelect);

CCBSceneEvolutionBaseSelect::CCBSceneEvolutionBaseSelect()
    : BaseChoice({.marquee = "MQ001011",
        .popUp = "_ccbScenePartsPopStatus",
        .next = SCENE_EVOLUTION,
        .list = {.mode = SortTargetMode::awakeningBase,
            .context = LIST_AWAKENING,
            .emptyTitle = "覚醒",
            .emptyText = "覚醒できるユニットがいません。"},
        .lesson = {.step = LESSON_CHOOSE_SLEEPER,
            .nextStep = LESSON_AWAKEN,
            .text = "先ほど強化したユニットを\n選択してください。",
            .face = CCBNaviCharactor::FACE_NORMAL}})
{}

void CCBSceneEvolutionBaseSelect::bindLayout(LayoutBindings& layout)
{
    BaseChoice::bindLayout(layout);
    layout.member("_ccbScenePartsPopItemReference", m_ccbScenePartsPopItemReference);
    layout.member("_ccbChangeViewButton", m_ccbChangeViewButton);
    layout.control("pressedChange:", &CCBSceneEvolutionBaseSelect::pressedChange);
    layout.timeline(CCB_TIMELINE_SCENEFROMSTAGE);
}

void CCBSceneEvolutionBaseSelect::onEntry()
{
    // The check comes before the base class's entry so that the empty-list text is already cleared
    // when that entry runs.
    checkTeamCostOver();
    BaseChoice::onEntry();
    m_ccbChangeViewButton->setEnabled(!QNCommon::isTutorial());
}

// ---- The list

void CCBSceneEvolutionBaseSelect::buildList()
{
    // The saved view is handed over before the base class builds the list, so the screen opens as
    // the player last left it.
    m_ccbScrollView->setIsEvolutionMaterialListView(saveStore().getSaveOptionData()->evolutionListMode);
    BaseChoice::buildList();
}

void CCBSceneEvolutionBaseSelect::pressedChange(Object*, unsigned)
{
    static constexpr float REST = 0.2f; // seconds

    // The input test comes first, so a refused press does not use up m_mayChange. An accepted
    // press clears the flag until allowChange sets it 0.2 seconds later: after a press at 0.0, one
    // at 0.1 does nothing.
    if (!takesInput() || !std::exchange(m_mayChange, false))
        return;
    playSe(SE_PAGE);
    m_ccbScrollView->executeEvolutionMaterialReCalcSortOrder();
    fitScrollBar();
    // The mode is read back from the list after it has re-sorted, not flipped here, so the save
    // holds what the list reports.
    saveStore().getSaveOptionData()->evolutionListMode = m_ccbScrollView->getIsEvolutionMaterialListView();
    saveStore().saveOptionData();
    scheduleOnce({this, &CCBSceneEvolutionBaseSelect::allowChange}, REST);
}

void CCBSceneEvolutionBaseSelect::tapped(ThumbnailSprite* thumbnail)
{
    // Spirits share the list with the cards but cannot be chosen: they only open their pop-up, and
    // during a lesson they do nothing.
    if (thumbnail->m_kind != THUMBNAIL_KIND_ITEM) {
        BaseChoice::tapped(thumbnail);
    } else if (!isInLesson()) {
        playSe(SE_TAP);
        m_ccbScenePartsPopItemReference->setParameterFromSerialId(thumbnail->getSerialId());
        openPopUp(m_ccbScenePartsPopItemReference);
    }
}

void CCBSceneEvolutionBaseSelect::held(ThumbnailSprite* thumbnail)
{
    if (thumbnail->m_kind == THUMBNAIL_KIND_ITEM)
        tapped(thumbnail);
    else
        BaseChoice::held(thumbnail);
}

void CCBSceneEvolutionBaseSelect::choose(int inventoryId)
{
    CCBSceneEvolution::m_evomat = inventoryId;
}

// ---- Teams above the limit

void CCBSceneEvolutionBaseSelect::checkTeamCostOver()
{
    // The team data must be loaded before the search. A negative answer means that no team is over
    // the limit; 0 is already a team.
    LocalTeams::initTeamData();
    if (LocalTeams::firstOverCostTeam() < 0)
        return;
    m_list.emptyText = nullptr; // Its notice would lie under the warning.
    openOwnDialog(askToMendTeam());
    LocalTeams::m_bOpenCostOver = true;
}

void CCBSceneEvolutionBaseSelect::answerButton(const std::string& name)
{
    if (name == "ok")
        openTeams();
    else
        BaseChoice::answerButton(name);
}

void CCBSceneEvolutionBaseSelect::backScene()
{
    // Back counts as the warning's "ok", so neither way of answering it leaves the team unedited
    // on this screen.
    if (hasOwnDialog())
        openTeams();
    else
        BaseChoice::backScene();
}

void CCBSceneEvolutionBaseSelect::openTeams()
{
    static constexpr int FROM_THE_SAVE = 1;

    playSe(SE_TAP);
    closeOwnDialog();
    setReady(false);
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_TEAM, {}, Integer::create(FROM_THE_SAVE));
}

// ---- The end of the lesson

void CCBSceneEvolutionBaseSelect::onReady(std::string_view timeline)
{
    // The base class is passed over at this step; closing the explanation continues in
    // completeNaviCharaControlerClose.
    if (getTutorialStep() == LESSON_AWAKENED)
        explain("覚醒成功です！\nこれで準備は万端ですね♪\n \n次のエリアに進みましょう！",
            CCBNaviCharactor::FACE_SMILE_OPEN);
    else
        BaseChoice::onReady(timeline);
}

void CCBSceneEvolutionBaseSelect::completeNaviCharaControlerClose(CCBNaviCharaControler* sender)
{
    if (getTutorialStep() != LESSON_AWAKENED) {
        BaseChoice::completeNaviCharaControlerClose(sender);
        return;
    }
    setSceneOut(SCENE_CONNECTION, {.out = CCB_TIMELINE_SCENEOUTQUEST,
                                      .parameter = CCBSceneConnection::createParameterFromType(
                                          CCBSceneConnection::TUTORIAL_END, CCB_TIMELINE_SCENEINQUEST)});
}
