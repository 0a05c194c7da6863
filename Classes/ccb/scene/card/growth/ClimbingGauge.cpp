/*
 * Counts experience up in steps, each of which either fills the bar or raises the level. A copy of
 * the starting scale moves toward the goal, and the bar, the level label and the banner are drawn
 * from that copy. bind must come before begin, and begin before the first step.
 */
#include "ccb/scene/card/growth/ClimbingGauge.h"

#include "ccb/parts/card/CardLabels.h"
#include "ccb/scene/card/growth/GrowthLook.h"

#include <algorithm>

using namespace engine;

void ClimbingGauge::bind(LayoutBindings& layout)
{
    layout.member(m_names.bar, m_bar);
    layout.member(m_names.level, m_level);
    layout.member(m_names.topMark, m_topMark);
    layout.member(m_names.banner, m_banner);
}

void ClimbingGauge::begin(const GrowthScale& before, const GrowthScale& after, int goldenFrom)
{
    m_before = m_scale = before;
    m_after = after;
    m_goldenFrom = goldenFrom;
    m_banner->setDelegate(this);
    showLevel();
    rest();
}

// Say levels 3, 4 and 5 begin at 100, 150 and 220, and the card goes from 120 to 180. The first
// step adds 30 and fills the bar to 100, the second raises the level to 4, the third adds 30 and
// moves the bar to 42, and the fourth is done.
ClimbingGauge::Step ClimbingGauge::step()
{
    static constexpr float RUN = 0.4f; // seconds

    if (const int gain = std::min(m_after.exp - m_scale.exp, m_scale.missing()); gain > 0) {
        m_scale.exp += gain;
        m_bar->setActionToPercent(percent(), RUN);
        return Step::running;
    }
    if (m_scale.isAtTop() || m_scale.level >= m_after.level)
        return Step::done;
    ++m_scale.level;
    showLevel();
    m_banner->show(m_names.bannerIn);
    return Step::levelUp;
}

void ClimbingGauge::rest()
{
    m_bar->setActionPercent(percent());
}

void ClimbingGauge::finish()
{
    // Ends because each step brings experience or level nearer the goal. The steps start bar
    // actions and banners on their way, so the bar is then set outright and the banner stopped and
    // hidden.
    while (step() != Step::done) {
    }
    rest();
    m_banner->getAnimationManager()->stop();
    m_banner->setVisible(false);
}

int ClimbingGauge::percent() const
{
    return static_cast<int>(m_scale.filled() * 100);
}

void ClimbingGauge::showLevel()
{
    // With a golden limit the mark never shows. The test for more than 0 below matters too, since
    // any level would reach a limit of 0.
    const bool showsMark = m_goldenFrom == 0 && m_scale.isAtTop();
    ::showLevel(m_level, m_scale.level, m_goldenFrom > 0 && m_scale.level >= m_goldenFrom);
    m_level->setVisible(!showsMark);
    m_topMark->setVisible(showsMark);
}

void ClimbingGauge::completedPPUSAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline == m_names.bannerIn)
        m_banner->show(m_names.bannerOut);
    else
        m_banner->setVisible(false);
}
