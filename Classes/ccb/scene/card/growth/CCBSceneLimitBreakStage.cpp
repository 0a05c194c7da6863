/*
 * Plays the limit break from the stored outcome. Entry sets up the souls and the counter,
 * showBanner runs the main timeline, and its end starts the aura and the particles. After the
 * counting, either the counter lights its step or, if it was skipped, the summary opens at once. A
 * later tap closes the summary and shrinks the success picture away.
 */
#include "ccb/scene/card/growth/CCBSceneLimitBreakStage.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/scene/card/growth/CCBSceneLimitBreak.h"
#include "common/MasterRows.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneLimitBreakStage);

// The same name registers the timeline, runs it and recognises its end, so the three must agree.
static constexpr char BREAK[] = "SceneLimitBreak";

CCBSceneLimitBreakStage::CCBSceneLimitBreakStage()
    : FeedingStage(
        CCBSceneLimitBreak::m_limitbreakResultData, CCBSceneLimitBreak::MOST_MATERIALS, SCENE_LIMIT_BREAK_RESULT)
{}

void CCBSceneLimitBreakStage::bindLayout(LayoutBindings& layout)
{
    FeedingStage::bindLayout(layout);
    layout.member("_ccbPartsLimitBreak", m_ccbPartsLimitBreak);
    layout.member("_ccbLimitBreakCounterObj", m_ccbLimitBreakCounterObj);
    layout.member("_ccbSpriteLmBase1", m_ccbSpriteLmBase1);
    layout.member("_ccbNodeSuccess", m_ccbNodeSuccess);
    layout.member("_ccbAuraNode", m_ccbAuraNode);
    layout.member("_ccbParticleNode", m_ccbParticleNode);
    layout.member("_ccbAuraParticleNode", m_ccbAuraParticleNode);
    for (size_t i = 0; i < m_souls.size(); ++i) {
        layout.member(format("_ccbSoulSprite%zu", i + 1), m_souls[i]);
        layout.member(format("_ccbEffectStep%zu", i + 1), m_effectSteps[i]);
    }
    layout.callback("onAuraStart", &CCBSceneLimitBreakStage::onAuraStart);
    layout.timeline(BREAK);
}

void CCBSceneLimitBreakStage::onEntry()
{
    static constexpr const char* SOULS[] = {"soul01_s.png", "soul03_m.png", "soul04_m.png", "soul05_l.png"};

    FeedingStage::onEntry();
    const int rarity = cardOf(m_outcome.before).getRarity();
    showPicture(m_ccbSpriteLmBase1, cardPicture(m_outcome.before.serialid, "card"));
    for (int i = 0; i < std::ssize(m_souls); ++i) {
        // Two rarities share a picture, and the clamp keeps the index in the table: rarity 5 gives
        // index 2, "soul04_m.png", and 9 stays at index 3.
        m_souls[i]->setFile(format("images/effect/%s", SOULS[std::clamp(rarity / 2, 0, 3)]));
        m_souls[i]->setVisible(i < std::ssize(m_outcome.materials));
        // Only the step that has been reached is shown: after 3 breaks, the third. Zero breaks
        // show none.
        m_effectSteps[i]->setVisible(i + 1 == m_outcome.after.limit_break);
    }
    m_ccbLimitBreakCounterObj->setDelegate(this);
    m_ccbLimitBreakCounterObj->initLimitBreakStep(m_outcome.before.limit_break, rarity, m_outcome.after.limit_break);
}

void CCBSceneLimitBreakStage::showBanner()
{
    run(BREAK);
    m_ccbPartsLimitBreak->show("start");
}

void CCBSceneLimitBreakStage::completedAnimationSequenceNamed(std::string_view timeline)
{
    // The base class hears of every timeline first; only the end of the break goes on to the
    // effects.
    FeedingStage::completedAnimationSequenceNamed(timeline);
    if (timeline != BREAK)
        return;
    onAuraStart();
    onParticleStart();
}

// ---- The aura

int CCBSceneLimitBreakStage::sizeClass() const
{
    const auto* const kind = findMasterCard(m_outcome.before.serialid);
    // A card without a master row gets size 0.
    return kind ? kind->size : 0;
}

Node* CCBSceneLimitBreakStage::addEffect(const char* series, Node* holder)
{
    const int breaks = m_outcome.after.limit_break;
    // Effects exist only for 1 to as many breaks as there are souls. A holder that is already
    // filled is refused, so the aura starts once although both the layout and the end of the
    // timeline ask for it.
    if (breaks < 1 || breaks > std::ssize(m_souls) || holder->childCount() > 0)
        return nullptr;
    // The files count from 0 with two digits: 3 breaks load "CCBLimitBreakAura02.ccbi".
    Node* const effect =
        CCBSceneManager::readCCBFromFile(format("interface/limitbreak/%s%02d.ccbi", series, breaks - 1));
    if (effect)
        holder->addChild(effect);
    return effect;
}

void CCBSceneLimitBreakStage::onAuraStart(Node*)
{
    if (auto* const aura = as<CCBLimitBreakAuraObj>(addEffect("CCBLimitBreakAura", m_ccbAuraNode))) {
        aura->setSize(sizeClass());
        aura->playStart();
    }
}

void CCBSceneLimitBreakStage::onParticleStart()
{
    static constexpr Point ABOVE_SHADOW{0, 60};

    // The burst and the sparks have separate holders, so the one does not block the other.
    if (Node* const burst = addEffect("CCBLimitBreakParticle", m_ccbParticleNode))
        Timelines::of(burst)->run("start");
    if (auto* const sparks = as<CCBLimitBreakAuraObj>(addEffect("CCBLimitBreakAuraParticle", m_ccbAuraParticleNode))) {
        m_ccbAuraParticleNode->setPosition(m_ccbSpriteShadow->position() + ABOVE_SHADOW);
        sparks->setSize(sizeClass());
        sparks->playLoop();
    }
}

// ---- Souls and summary

void CCBSceneLimitBreakStage::onCounted(bool wasSkipped)
{
    if (wasSkipped)
        tapAfterCounting();
    else
        m_ccbLimitBreakCounterObj->lightLimitBreakStep();
}

void CCBSceneLimitBreakStage::tapAfterCounting()
{
    static constexpr float SHRINK = 0.2f; // seconds

    // The first tap finds no summary: it sets the counter to its final state and opens one. With
    // the summary open, a tap closes it; once it is closed, further taps do nothing here.
    if (!m_summary) {
        m_ccbLimitBreakCounterObj->setResultLimitBreakCount();
        lightAnimetionComp();
    } else if (hasOwnDialog()) {
        closeSummary();
        m_ccbNodeSuccess->setScale(0.6f);
        // Both actions run together for 0.2 seconds, so the picture shrinks from 0.6 to nothing
        // while it moves to height 90 in its own column.
        m_ccbNodeSuccess->run(easeIn(scaleTo(SHRINK, 0), 0.2f));
        m_ccbNodeSuccess->run(easeIn(moveTo(SHRINK, {m_ccbNodeSuccess->x(), 90}), 0.2f));
    }
}

void CCBSceneLimitBreakStage::lightAnimetionComp()
{
    // The gain is the difference of the two highest levels: 60 to 65 announces 5. Without a gain
    // the text stays empty.
    const int levels = cardOf(m_outcome.after).getCurrentLvMaxWithLimitBreak()
                       - cardOf(m_outcome.before).getCurrentLvMaxWithLimitBreak();
    // The summary opens before the success picture is added. That picture's number is 3 less the
    // grade, so grade 1 loads "tx_success2.png"; if it cannot be created, the summary stands
    // without it.
    openSummary({}, levels > 0 ? format("限界突破して\n最大Lvが %d 上昇した！", levels) : "");
    // The pictures are numbered from the best.
    if (Sprite* const luck =
            Sprite::create(format("images/powerup/tx_success%d.png", 3 - static_cast<int>(m_outcome.grade))))
        m_ccbNodeSuccess->addChild(luck);
}
