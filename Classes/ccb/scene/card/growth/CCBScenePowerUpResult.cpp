/*
 * Shows the card's level and values before and after a power-up and, in the tutorial, leads on to
 * awakening. The two states come from the shared outcome, except in the lesson, where onEntry
 * supplies them from the tutorial's own data. The lesson runs as a chain: onReady speaks first,
 * answerButton gives the second speech and moves the step on, and closing the guide leaves for the
 * next scene.
 */
#include "ccb/scene/card/growth/CCBScenePowerUpResult.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/parts/card/CardLabels.h"
#include "ccb/scene/boot/CCBSceneLoading.h"
#include "ccb/scene/card/growth/CCBScenePowerUp.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePowerUpResult);

CCBScenePowerUpResult::CCBScenePowerUpResult()
    : GrowthResult({.marquee = nullptr,
                       .again = SCENE_POWER_UP,
                       .another = SCENE_POWER_UP_BASE_SELECT,
                       .noMore = "このユニットは\nこれ以上Lvを上げることができません。",
                       .showsMainPicture = false},
        CCBScenePowerUp::m_compositeResultData)
{}

void CCBScenePowerUpResult::bindLayout(LayoutBindings& layout)
{
    GrowthResult::bindLayout(layout);
    m_level.bind(layout, "Lv", "Lv");
    m_hp.bind(layout, "Hp", "Hp");
    m_atk.bind(layout, "Atk", "Atk");
    m_heal.bind(layout, "Heal", "Heal");
}

void CCBScenePowerUpResult::onEntry()
{
    // The lesson may begin here after a restart, when there is no outcome.
    if (getTutorialStep() == LESSON_FEED) {
        // Both states must be in place before GrowthResult::onEntry runs, so that the screen is
        // built from the lesson's card and not from an empty outcome.
        m_before = cardOf(*CCBSceneLoading::getTutorialPowerupCharacterSaveData());
        m_after = ownedCard(GROWTH_LESSON_CARD);
    }
    GrowthResult::onEntry();
}

void CCBScenePowerUpResult::showValues()
{
    m_level.show(m_before.getLv(), m_after.getLv());
    // Writes the old level a second time, now with the flag for a level beyond the card's base
    // maximum, which Change::show is not given.
    showLevel(m_level.from, m_before.getLv(), m_before.isOverBaseLvMax());
    m_hp.show(m_before.getHp(), m_after.getHp());
    m_atk.show(m_before.getAtk(), m_after.getAtk());
    m_heal.show(m_before.getHeal(), m_after.getHeal());
}

// ---- The tutorial

void CCBScenePowerUpResult::onReady(std::string_view)
{
    if (getTutorialStep() == LESSON_FEED)
        m_guide.say(this, this, "強化成功です！\nユニットのLvが\n最大になりました♪", CCBNaviCharactor::FACE_SMILE_OPEN);
}

void CCBScenePowerUpResult::answerButton(const std::string& name)
{
    // The step tells the two speeches apart, as both are answered by the same button. The first
    // tap finds LESSON_FEED, starts the second speech and sets LESSON_FED; the next tap fails this
    // test and reaches closeAt.
    if (name == TutorialGuide::BUTTON && getTutorialStep() == LESSON_FEED) {
        playSe(SE_TAP);
        m_guide.say(this, this, "Lvが最大になったユニットは\n覚醒することができます。\nさっそく\n覚醒させてみましょう♪",
            CCBNaviCharactor::FACE_SMILE);
        setTutorialStep(LESSON_FED);
    } else if (!m_guide.closeAt(name)) {
        GrowthResult::answerButton(name);
    }
}

void CCBScenePowerUpResult::completeNaviCharaControlerClose(CCBNaviCharaControler*)
{
    // The step is set before leaving, so the next scene finds the awakening lesson.
    setTutorialStep(LESSON_AWAKENING);
    setSceneOut(SCENE_WARRIOR);
}
