/*
 * Plays the awakening from the result that CCBSceneEvolution keeps in a static. Entry fills in the
 * pictures of both cards and of the materials, then runs the intro that fits their number. The
 * layout calls startParticle along the way, and the end of the intro brings the voice and the
 * summary, which "ok" closes.
 */
#include "ccb/scene/card/growth/CCBSceneEvolutionStage.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/scene/card/growth/CCBSceneEvolution.h"
#include "common/MasterRows.h"
#include "engine/core/Text.h"
#include "framework/QNResourceManager.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEvolutionStage);

// This is a reference and not a copy, so the result must be stored before the stage is entered and
// stay unchanged while it plays.
static const EvolutionResultData& outcome = CCBSceneEvolution::m_evolutionResultData;

static std::string intro()
{
    // Counts of 1 to 3 have their own timeline, so 2 gives "SceneIn2". Anything else, 0 and 7
    // included, falls back to "SceneIn4".
    return format("SceneIn%d", outcome.usableCount >= 1 && outcome.usableCount <= 3 ? outcome.usableCount : 4);
}

void CCBSceneEvolutionStage::bindLayout(LayoutBindings& layout)
{
    GrowthStage::bindLayout(layout);
    layout.member("_ccbSpriteSrc", m_ccbSpriteSrc);
    layout.member("_ccbSpriteSrc2", m_ccbSpriteSrc2);
    layout.member("_ccbSpriteBeforeShadow", m_ccbSpriteBeforeShadow);
    layout.member("_ccbSpriteDst", m_ccbSpriteDst);
    layout.member("_ccbSpriteDst2", m_ccbSpriteDst2);
    layout.member("_ccbSpriteAfterShadow", m_ccbSpriteAfterShadow);
    layout.member("_ccbBgParticleNode", m_ccbBgParticleNode);
    // Place 0 binds "_ccbSpriteMat11" and "_ccbSpriteMat12" and registers "SceneIn1". The four
    // timelines are those intro() can name.
    for (size_t i = 0; i < m_materials.size(); ++i) {
        layout.member(format("_ccbSpriteMat%zu1", i + 1), m_materials[i][0]);
        layout.member(format("_ccbSpriteMat%zu2", i + 1), m_materials[i][1]);
        layout.timeline(format("SceneIn%zu", i + 1));
    }
    layout.callback("startParticle:", &CCBSceneEvolutionStage::startParticle);
}

void CCBSceneEvolutionStage::onEntry()
{
    showCard({m_ccbSpriteSrc, m_ccbSpriteSrc2}, m_ccbSpriteBeforeShadow, outcome.card.serialid);
    showCard({m_ccbSpriteDst, m_ccbSpriteDst2}, m_ccbSpriteAfterShadow, outcome.after.serialid);
    for (int i = 0; i < std::ssize(m_materials); ++i) {
        for (Sprite* sprite : m_materials[i]) {
            // Places beyond the count are hidden, and the recipe is read only below it.
            sprite->setVisible(i < outcome.usableCount);
            if (i < outcome.usableCount)
                showPicture(sprite, itemPicture(outcome.recipe[i]));
        }
    }
    run(intro());
}

void CCBSceneEvolutionStage::startParticle(Node*)
{
    m_ccbBgParticleNode->addChild(createRarityParticles(masterCard(outcome.after.serialid).rarity));
}

void CCBSceneEvolutionStage::completedAnimationSequenceNamed(std::string_view timeline)
{
    GrowthStage::completedAnimationSequenceNamed(timeline);
    // Other timelines end here too; only the intro may open the summary.
    if (timeline != intro())
        return;
    QNResourceManager::sharedSoundManager()->playEffectVoice(
        "voice/" + masterCard(outcome.after.serialid).composition_voice);
    openSummary({.texts = {{format("%sが覚醒！", titleOf(outcome.card.serialid).c_str())},
                     {format("%sになりました！", titleOf(outcome.after.serialid).c_str())}},
                    .buttons = ScreenNotice::ok("ok")},
        80);
}

void CCBSceneEvolutionStage::answerButton(const std::string& name)
{
    if (name == "ok")
        closeSummary();
}
