/*
 * Plays a growth as a chain of phases: flight, banner, counting and levelUp in turn, then counted.
 * The end of a timeline, the end of a gauge's count, the frame update and a tap on the screen each
 * move m_phase on, and each handler looks at the phase or the timeline before it acts. The derived
 * class supplies the banner, whose timeline has to lead to "SceneResultIn"; the end of that one
 * starts count(). From there count() runs again after each stretch until no gauge has more to do,
 * and onCounted() hands over to the derived class.
 */
#include "ccb/scene/card/growth/FeedingStage.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/parts/base/CardLook.h"
#include "engine/core/Text.h"

using namespace engine;

static constexpr char FLIGHT[] = "SceneMaterial", RESULT_IN[] = "SceneResultIn";
static constexpr char SE_COUNT[] = "se/se_01003", SE_LEVEL_UP[] = "se/se_01021", JINGLE_LEVEL_UP[] = "jingle/jg_00008";

FeedingStage::FeedingStage(const CompositeResultData& outcome, size_t mostMaterials, const char* resultScreen)
    : GrowthStage(resultScreen),
      m_outcome(outcome),
      m_skillGauge({"_ccbGaugeBarSkill", "_nowSkillLvCount", "_nowSkillLvMax", "_ccbPartsSkillLvUp", "skilllvupin",
          "skilllvupout"}),
      m_materials(mostMaterials)
{}

void FeedingStage::bindLayout(LayoutBindings& layout)
{
    GrowthStage::bindLayout(layout);
    m_skillGauge.bind(layout);
    layout.member("_ccbSpriteBase1", m_ccbSpriteBase1);
    layout.member("_ccbSpriteBase2", m_ccbSpriteBase2);
    layout.member("_ccbSpriteShadow", m_ccbSpriteShadow);
    layout.member("_ccbSpriteBarSkill", m_ccbSpriteBarSkill);
    layout.member("_ccbTapSign", m_ccbTapSign);
    // The layout numbers its sprites and flights from 1, the vector from 0: m_materials[0] is
    // "_ccbSpriteMat1" and goes with "SceneMaterial1".
    for (size_t i = 0; i < m_materials.size(); ++i) {
        layout.member(format("_ccbSpriteMat%zu", i + 1), m_materials[i]);
        layout.timeline(FLIGHT + std::to_string(i + 1));
    }
    layout.menu("pressedScreen:", &FeedingStage::pressedScreen);
    layout.timeline(RESULT_IN);
}

void FeedingStage::onEntry()
{
    const GrowthScale skill = GrowthScale::skillOf(cardOf(m_outcome.before));
    m_skillGauge.begin(skill, GrowthScale::skillOf(cardOf(m_outcome.after)));
    addGauge(m_skillGauge);
    // Equal experience before and after hides the bar.
    m_ccbSpriteBarSkill->setVisible(m_outcome.after.skill_exp > m_outcome.before.skill_exp); // with all that it holds

    showCard({m_ccbSpriteBase1, m_ccbSpriteBase2}, m_ccbSpriteShadow, m_outcome.before.serialid);
    const size_t count = std::min(m_outcome.materials.size(), m_materials.size());
    for (size_t i = 0; i < m_materials.size(); ++i) {
        m_materials[i]->setVisible(i < count);
        if (i < count)
            showPicture(m_materials[i], cardPicture(m_outcome.materials[i].serialid, "icon"));
    }
    // The number in the timeline's name is the count of materials: three of them run
    // "SceneMaterial3". With none, the highest-numbered flight runs, because the end of a flight
    // is what brings on the banner.
    run(FLIGHT + std::to_string(count > 0 ? count : m_materials.size()));
    scheduleUpdate();
}

void FeedingStage::addGauge(ClimbingGauge& gauge)
{
    // Without the delegate the end of a stretch would not reach count(), and the phase would stay
    // at counting until a tap. The list keeps a bare pointer, so the gauge has to live as long as
    // the stage.
    gauge.bar()->setDelegate(this);
    m_gauges.push_back(&gauge);
}

void FeedingStage::completedAnimationSequenceNamed(std::string_view timeline)
{
    GrowthStage::completedAnimationSequenceNamed(timeline);

    if (timeline.starts_with(FLIGHT))
        endFlight();
    else if (timeline == RESULT_IN)
        count();
}

void FeedingStage::endFlight()
{
    m_phase = Phase::banner;
    showBanner();
}

void FeedingStage::count()
{
    static constexpr float PAUSE = 0.35f;

    ClimbingGauge::Step most = ClimbingGauge::Step::done;
    // All gauges stop and step together, and the highest step decides for all. The search starts
    // from done, so that has to be the lowest value of Step: one gauge still running keeps the
    // stage counting.
    for (ClimbingGauge* gauge : m_gauges) {
        gauge->rest();
        most = std::max(most, gauge->step());
    }
    switch (most) {
    case ClimbingGauge::Step::running:
        m_phase = Phase::counting;
        break;
    case ClimbingGauge::Step::levelUp:
        // update() wears the pause down and then calls count() again. With frames of 0.1 seconds,
        // 0.35 falls to 0.25, 0.15, 0.05 and below zero, so the fourth frame goes on.
        m_phase = Phase::levelUp;
        m_pause = PAUSE;
        m_hasCheered = true;
        playSe(SE_LEVEL_UP);
        break;
    case ClimbingGauge::Step::done:
        m_phase = Phase::counted;
        onCounted(false);
        break;
    }
}

void FeedingStage::CCBGaugeBarObjCountUpEnd(CCBGaugeBarObj*)
{
    // A call that comes during the pause or after a skip is dropped, else it would cut the pause
    // short or report the end twice.
    if (m_phase == Phase::counting)
        count();
}

void FeedingStage::update(float seconds)
{
    if (m_phase == Phase::counting)
        playSe(SE_COUNT);
    else if (m_phase == Phase::levelUp && (m_pause -= seconds) <= 0)
        count();
}

void FeedingStage::pressedScreen(Object*)
{
    // A tap during the banner does nothing.
    if (m_phase == Phase::flight)
        endFlight();
    else if (m_phase == Phase::counting || m_phase == Phase::levelUp)
        skipCounting();
    else if (m_phase == Phase::counted)
        tapAfterCounting();
}

void FeedingStage::skipCounting()
{
    // The phase changes first, so that an end of count reported from within finish() is ignored.
    m_phase = Phase::counted;
    for (ClimbingGauge* gauge : m_gauges)
        gauge->finish();
    // The jingle stands in for the level-up sound only if none has played yet and some gauge did
    // gain a level.
    if (!m_hasCheered && std::ranges::any_of(m_gauges, &ClimbingGauge::levelsGained))
        playSe(JINGLE_LEVEL_UP);
    onCounted(true);
}

void FeedingStage::openSummary(const std::string& beforeSkill, const std::string& afterSkill)
{
    std::string skill;
    // New levels take precedence over experience: two levels gained with 500 points give only the
    // line about the levels. With neither, the line stays empty and drops out below.
    if (m_skillGauge.levelsGained() > 0)
        skill = format("スキルLvが %d 上昇した！", m_skillGauge.levelsGained());
    else if (m_skillGauge.expGained() > 0)
        skill = format("スキル経験値 %d 上昇した！", m_skillGauge.expGained());

    ScreenNotice summary;
    for (const std::string& line :
        {format("%sは", titleOf(m_outcome.before.serialid).c_str()), beforeSkill, skill, afterSkill}) {
        if (!line.empty())
            summary.texts.push_back({line});
    }
    GrowthStage::openSummary(summary, skill.empty() ? 100 : 90);
    m_ccbTapSign->setVisible(true); // The summary has no button.
}
