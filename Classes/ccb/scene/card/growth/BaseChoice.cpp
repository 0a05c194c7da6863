/*
 * Lets the player choose the card to strengthen or limit-break, with one shared base and two
 * screens that describe themselves in a Purpose. A tap opens the card's pop-up; its top button
 * calls choose, which writes the inventory id into static data of the growth screen, and then
 * leaves for the next scene. In the lesson's tutorial step the navigator speaks first, and input
 * is held until he has closed.
 */
#include "ccb/scene/card/growth/BaseChoice.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/scene/card/growth/CCBSceneLimitBreak.h"
#include "ccb/scene/card/growth/CCBScenePowerUp.h"
#include "common/QNCommon.h"
#include "engine/core/Values.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePowerUpBaseSelect);
LAYOUT_CLASS(CCBSceneLimitBreakBaseSelect);

BaseChoice::BaseChoice(const Purpose& purpose)
    : CardGridScreen({.marquee = purpose.marquee, .backTo = SCENE_WARRIOR}, purpose.list),
      m_purpose(purpose)
{}

void BaseChoice::bindLayout(LayoutBindings& layout)
{
    CardGridScreen::bindLayout(layout);
    // The two layouts name their pop-up differently, so the name comes from the Purpose.
    layout.member(m_purpose.popUp, m_cardPopUp);
}

void BaseChoice::onEntry()
{
    CardGridScreen::onEntry();
    // Covers the whole tutorial, while isInLesson is true at a single step of it.
    if (QNCommon::isTutorial())
        lockForTutorial();
}

void BaseChoice::tapped(ThumbnailSprite* thumbnail)
{
    if (thumbnail->getUnselected())
        return;
    playSe(SE_TAP);
    hideFinger(thumbnail);
    m_cardPopUp->setParameter(thumbnail->getInventoryId());
    m_cardPopUp->setTutorialMode(isInLesson());
    openPopUp(m_cardPopUp);
}

void BaseChoice::held(ThumbnailSprite* thumbnail)
{
    if (!QNCommon::isTutorial())
        CardGridScreen::held(thumbnail);
}

void BaseChoice::pressedButtonTop(Object*, unsigned)
{
    playSe(SE_TAP);
    // The choice is stored before the scene changes, so that the next screen can find it.
    choose(m_chosen->getInventoryId());
    if (isInLesson())
        setTutorialStep(m_purpose.lesson.nextStep);
    setSceneOut(m_purpose.next);
}

// ---- The tutorial

void BaseChoice::onReady(std::string_view)
{
    // A Purpose without a lesson keeps step -1, so a tutorial step of zero or more never matches
    // it.
    if (isInLesson())
        explain(m_purpose.lesson.text, m_purpose.lesson.face);
}

void BaseChoice::explain(const char* text, int face)
{
    // Pairs with the release in completeNaviCharaControlerClose; without that call the screen
    // would stay locked.
    holdInput(true);
    m_guide.say(this, this, text, face);
}

void BaseChoice::answerButton(const std::string& name)
{
    m_guide.closeAt(name);
}

void BaseChoice::completeNaviCharaControlerClose(CCBNaviCharaControler*)
{
    m_ccbScrollView->pointAtCard(GROWTH_LESSON_CARD);
    holdInput(false);
}

// ---- Power-up

CCBScenePowerUpBaseSelect::CCBScenePowerUpBaseSelect()
    : BaseChoice({.marquee = "MQ000711",
        .popUp = "_ccbScenePartsPopStatusLimitBreak",
        .next = SCENE_POWER_UP,
        .list = {.mode = SortTargetMode::teamMember,
            .emptyTitle = "ユニット強化",
            .emptyText = "強化できるユニットがいません。"},
        .lesson = {.step = LESSON_POWER_UP,
            .nextStep = LESSON_OPEN_MATERIALS,
            .text = "ユニット強化では、\nユニットを訓練して\n強くすることができます。\n"
                    "今回はジェシカを強化して\nみましょう！",
            .face = CCBNaviCharactor::FACE_NORMAL_OPEN}})
{}

void CCBScenePowerUpBaseSelect::onEntry()
{
    // A missing parameter, one of another type or another value keeps the earlier base and
    // materials.
    if (const auto* const parameter = as<Integer>(getSceneParameter()); parameter && parameter->value() == ANEW)
        CCBScenePowerUp::initCompositeData();
    BaseChoice::onEntry();
}

void CCBScenePowerUpBaseSelect::choose(int inventoryId)
{
    CCBScenePowerUp::m_compositeData.base = inventoryId;
    // A card cannot be its own material. With materials 7, 9 and 12, choosing 9 as the base leaves
    // 7 and 12; the others stay chosen.
    std::erase(CCBScenePowerUp::m_compositeData.materials, inventoryId);
}

// ---- Limit break

CCBSceneLimitBreakBaseSelect::CCBSceneLimitBreakBaseSelect()
    : BaseChoice({.marquee = "MQ003311",
        .popUp = "_ccbScenePartsPopStatus",
        .next = SCENE_LIMIT_BREAK_MAT_SELECT_NEW,
        .list = {.mode = SortTargetMode::limitBreakBase,
            .emptyTitle = "限界突破",
            .emptyText = "限界突破できるユニットがいません。"}})
{}

void CCBSceneLimitBreakBaseSelect::tapped(ThumbnailSprite* thumbnail)
{
    if (!QNCommon::isTutorial())
        BaseChoice::tapped(thumbnail);
}

void CCBSceneLimitBreakBaseSelect::choose(int inventoryId)
{
    // Replaces the whole record, so fields set for an earlier base fall back to their defaults.
    // Power-up, in contrast, keeps its other materials.
    CCBSceneLimitBreak::m_limitbreakData = {.base = inventoryId};
}
