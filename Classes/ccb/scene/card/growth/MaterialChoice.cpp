/*
 * Lets the player pick materials and keeps the shared selection in step with the picks. onEntry()
 * restores the earlier choice as picks; onPicksChanged() writes each change back and redraws the
 * price and the gain. The power-up screen adds the card experience and a guided lesson, while the
 * limit break screen caps the number of picks and wants at least one.
 */
#include "ccb/scene/card/growth/MaterialChoice.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/card/growth/CCBSceneLimitBreak.h"
#include "ccb/scene/card/growth/CCBScenePowerUp.h"
#include "common/QNCommon.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePowerUpMatSelect);
LAYOUT_CLASS(CCBSceneLimitBreakMatSelect);

static constexpr char NOTHING_TO_PICK[] = "選択できるユニットがいません。";

MaterialChoice::MaterialChoice(Style style, List list, const Feeding& feeding, const char* nextScreen)
    : CardGridScreen(std::move(style), list),
      m_feeding(feeding),
      m_nextScreen(nextScreen)
{}

void MaterialChoice::bindLayout(LayoutBindings& layout)
{
    CardGridScreen::bindLayout(layout);
    layout.member("_ccbLabelNeedCoin", m_ccbLabelNeedCoin);
    layout.member("_ccbLabelGetSkillExp", m_ccbLabelGetSkillExp);
    layout.member("_ccbLabelOK", m_ccbLabelOK);
    layout.member("_ccbLabelClear1", m_ccbLabelClear1);
}

void MaterialChoice::onEntry()
{
    CardGridScreen::onEntry();
    // The campaign's type enters into the skill experience, so it is checked before the restored
    // picks are shown.
    m_campaign.check();
    // The thumbnails are gathered first, because onPicksChanged() clears the very list that this
    // loop reads.
    std::vector<ThumbnailSprite*> picked;
    for (const int material : m_feeding.chosen.materials)
        picked.push_back(m_ccbScrollView->findCard(material));
    setPicks(picked);
    enableClear(!m_ccbScrollView->isEmpty() && !QNCommon::isTutorial());
    if (QNCommon::isTutorial()) {
        // OK stays off until the lesson's tap turns it on.
        lockForTutorial();
        enableOk(false);
    }
    scheduleUpdate();
}

void MaterialChoice::enableOk(bool on)
{
    // The button and its label are separate members here; the temporary pair switches them
    // together.
    CaptionedButton{m_ccbButtonOK, m_ccbLabelOK}.setEnabled(on);
}

void MaterialChoice::enableClear(bool on)
{
    CaptionedButton{m_ccbButtonClear, m_ccbLabelClear1}.setEnabled(on);
}

void MaterialChoice::update(float)
{
    // Without this the number would keep the old campaign's value until the next pick.
    if (m_campaign.check())
        showNumber(m_ccbLabelGetSkillExp, m_feeding.skillExp(m_campaign.type()));
}

void MaterialChoice::tapped(ThumbnailSprite* thumbnail)
{
    if (!QNCommon::isTutorial())
        togglePick(thumbnail);
}

void MaterialChoice::held(ThumbnailSprite* thumbnail)
{
    if (!QNCommon::isTutorial())
        CardGridScreen::held(thumbnail);
}

void MaterialChoice::onPicksChanged()
{
    // The list is built anew from the picks, so a card taken back leaves no id behind. It has to
    // be complete before the price and the gain are worked out from the selection.
    m_feeding.chosen.materials.clear();
    for (const ThumbnailSprite* pick : picks())
        m_feeding.chosen.materials.push_back(pick->getInventoryId());
    showPrice(m_ccbLabelNeedCoin, m_feeding.price());
    showNumber(m_ccbLabelGetSkillExp, m_feeding.skillExp(m_campaign.type()));
}

void MaterialChoice::pressedOK(Object*, unsigned)
{
    playSe(SE_TAP);
    // Nothing is handed over here: onPicksChanged() has already written the choice.
    setSceneOut(m_nextScreen);
}

// ---- Power-up

CCBScenePowerUpMatSelect::CCBScenePowerUpMatSelect()
    : MaterialChoice({.marquee = "MQ000911", .backTo = SCENE_POWER_UP},
        {.mode = SortTargetMode::powerUpMaterial,
            .context = LIST_POWER_UP_MATERIAL,
            .mostPicks = CCBScenePowerUp::MOST_MATERIALS,
            .emptyTitle = "ユニット強化",
            .emptyText = NOTHING_TO_PICK},
        CCBScenePowerUp::FEEDING, SCENE_POWER_UP)
{}

void CCBScenePowerUpMatSelect::bindLayout(LayoutBindings& layout)
{
    MaterialChoice::bindLayout(layout);
    layout.member("_ccbLabelGetExp", m_ccbLabelGetExp);
    layout.member("_ccbTutorialArrowNode", m_ccbTutorialArrowNode);
}

void CCBScenePowerUpMatSelect::onPicksChanged()
{
    // The base call comes first, since calcGetExp() takes no arguments and depends on the
    // selection that it has just written.
    MaterialChoice::onPicksChanged();
    showNumber(m_ccbLabelGetExp, CCBScenePowerUp::calcGetExp());
}

void CCBScenePowerUpMatSelect::onReady(std::string_view)
{
    if (getTutorialStep() == LESSON_CHOOSE_MATERIAL)
        m_ccbScrollView->pointAtCard(GROWTH_LESSON_MATERIAL);
}

// In the lesson only one card can be picked, and not be taken back.
void CCBScenePowerUpMatSelect::tapped(ThumbnailSprite* thumbnail)
{
    // At any other step of the tutorial the base method gets the tap and ignores it.
    if (getTutorialStep() != LESSON_CHOOSE_MATERIAL) {
        MaterialChoice::tapped(thumbnail);
        return;
    }
    playSe(SE_TAP);
    // A card that cannot be selected gives the sound but changes nothing, so OK stays off.
    if (thumbnail->getUnselected())
        return;
    // The pick is set and not toggled, so a second tap on the same card keeps it.
    setPicks({thumbnail});
    hideFinger(thumbnail);
    showFinger(m_ccbTutorialArrowNode);
    enableOk(true);
}

void CCBScenePowerUpMatSelect::pressedOK(Object* sender, unsigned event)
{
    // Leaving works as it does outside the lesson; the step moves on afterwards, so that the next
    // screen finds LESSON_FEED.
    MaterialChoice::pressedOK(sender, event);
    if (getTutorialStep() != LESSON_CHOOSE_MATERIAL)
        return;
    hideFinger(m_ccbTutorialArrowNode);
    setTutorialStep(LESSON_FEED);
}

// ---- Limit break

CCBSceneLimitBreakMatSelect::CCBSceneLimitBreakMatSelect()
    : MaterialChoice({.marquee = "MQ003411", .backTo = SCENE_LIMIT_BREAK_BASE_SELECT},
        {.mode = SortTargetMode::limitBreakMaterial, .emptyTitle = "限界突破", .emptyText = NOTHING_TO_PICK},
        CCBSceneLimitBreak::FEEDING, SCENE_LIMIT_BREAK_NEW)
{}

void CCBSceneLimitBreakMatSelect::onEntry()
{
    const CharacterParameter base = ownedCard(CCBSceneLimitBreak::m_limitbreakData.base);
    // The limit depends on the base card, so the constructor cannot give it, and it has to stand
    // in m_list before MaterialChoice::onEntry() restores the picks. A base at 1 of 4 breaks
    // allows three picks, one at 4 of 4 none, and MOST_MATERIALS caps the rest.
    m_list.mostPicks =
        std::clamp<int>(base.getLimitBreakMax() - base.getLimitBreak(), 0, CCBSceneLimitBreak::MOST_MATERIALS);
    MaterialChoice::onEntry();
    if (m_ccbScrollView->isEmpty())
        m_ccbSortButton->setEnabled(false);
}

void CCBSceneLimitBreakMatSelect::onPicksChanged()
{
    MaterialChoice::onPicksChanged();
    // Here an empty choice cannot be confirmed; outside the tutorial MaterialChoice itself does
    // not switch OK off.
    enableOk(!picks().empty());
}
