/*
 * Plays the presentation of a power-up from the stored outcome. The grade picks the timeline and
 * the banner, the level gauge climbs from the old state to the new one, and onCounted sums up what
 * the gauge has counted.
 */
#include "ccb/scene/card/growth/CCBScenePowerUpStage.h"

#include "ccb/LayoutClass.h"
#include "ccb/scene/card/growth/CCBScenePowerUp.h"
#include "engine/core/Text.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePowerUpStage);

// Indexed by SuccessGrade, so the rows must keep the order of that enum: normal, great, super.
// m_banners follows the same order.
static constexpr struct {
    const char *timeline, *banner;
} GRADES[] = {
    {"SceneSuccess", "_ccbPartsSuccess"},
    {"SceneBigSuccess", "_ccbPartsBigSuccess"},
    {"SceneSuperSuccess", "_ccbPartsSuperSuccess"},
};

CCBScenePowerUpStage::CCBScenePowerUpStage()
    : FeedingStage(CCBScenePowerUp::m_compositeResultData, CCBScenePowerUp::MOST_MATERIALS, SCENE_POWER_UP_RESULT),
      m_levelGauge({"_ccbGaugeBarExp", "_nowLvCount", "_nowLvMax", "_ccbPartsLvUp", "lvupin", "lvupout"})
{}

void CCBScenePowerUpStage::bindLayout(LayoutBindings& layout)
{
    FeedingStage::bindLayout(layout);
    m_levelGauge.bind(layout);
    for (size_t grade = 0; grade < m_banners.size(); ++grade) {
        layout.member(GRADES[grade].banner, m_banners[grade]);
        layout.timeline(GRADES[grade].timeline);
    }
}

void CCBScenePowerUpStage::onEntry()
{
    const CharacterParameter before = cardOf(m_outcome.before);
    // The gauge needs its start and goal before it is added and the base class begins. The last
    // argument is the maximum without limit breaks: with 50, the level turns golden from 50 on,
    // even if breaks let it climb further.
    m_levelGauge.begin(GrowthScale::levelOf(before), GrowthScale::levelOf(cardOf(m_outcome.after)), before.getLvMax());
    addGauge(m_levelGauge);
    FeedingStage::onEntry();
}

void CCBScenePowerUpStage::showBanner()
{
    const auto grade = static_cast<size_t>(m_outcome.grade);
    run(GRADES[grade].timeline);
    m_banners[grade]->show("start");
}

void CCBScenePowerUpStage::onCounted(bool)
{
    std::string level;
    // Levels take precedence over experience, and a card that gained neither gets an empty line.
    // Both numbers are read from where the gauge stands, so this relies on the count being over.
    if (m_levelGauge.levelsGained() > 0)
        level = format("Lvが %d 上昇した！", m_levelGauge.levelsGained());
    else if (m_levelGauge.expGained() > 0)
        level = format("経験値が %d 上昇した！", m_levelGauge.expGained());
    openSummary(level, {});
}
