/*
 * Drives two animated layouts for limit breaks: the light around a card and the row of souls. The
 * counter works in steps: initLimitBreakStep() sets start and goal, lightLimitBreakStep() starts
 * one light, and the end of each waiting timeline starts the next until the goal is reached.
 */
#include "ccb/obj/card/growth/CCBLimitBreakObjs.h"

#include "ccb/LayoutClass.h"
#include "ccb/obj/card/LimitBreakCountObj.h"
#include "engine/core/Text.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBLimitBreakAuraObj);
LAYOUT_CLASS(CCBLimitBreakCounterObj);

// ---- The aura

void CCBLimitBreakAuraObj::bindLayout(LayoutBindings& layout)
{
    static constexpr const char* SIZES[] = {"S", "M", "L", "LL", "XL"};

    for (size_t i = 0; i < m_sizes.size(); ++i)
        layout.member(format("_ccbSize%sNode", SIZES[i]), m_sizes[i]);
}

void CCBLimitBreakAuraObj::setSize(int sizeClass)
{
    // Classes 0 to 2 give S, 3 and 4 M, 5 and 6 L, and 7 LL. Other numbers, negative ones too,
    // give XL.
    static constexpr size_t OF_CLASS[] = {0, 0, 0, 1, 1, 2, 2, 3}, LARGEST = 4;

    const size_t shown = sizeClass >= 0 && sizeClass < std::ssize(OF_CLASS) ? OF_CLASS[sizeClass] : LARGEST;
    for (size_t i = 0; i < m_sizes.size(); ++i)
        m_sizes[i]->setVisible(i == shown);
}

// ---- The souls

void CCBLimitBreakCounterObj::bindLayout(LayoutBindings& layout)
{
    for (int i = 0; i < SOULS; ++i) {
        layout.member(format("_ccbIcon%c", 'A' + i), m_icons[i]);
        layout.member(format("_ccbFlash%c", 'A' + i), m_flashes[i]);
        layout.timeline(format("SceneLight%d", i));
        layout.timeline(format("SceneWait%d", i));
    }
}

void CCBLimitBreakCounterObj::initLimitBreakStep(int current, int rarity, int target)
{
    m_count = std::clamp(current, 0, SOULS);
    // A target below the count is raised to it, and one above 4 is cut: 2 and 6 become 2 and 4.
    m_target = std::clamp(target, m_count, SOULS);
    for (int i = 0; i < SOULS; ++i) {
        m_icons[i]->setFile(LimitBreakCountObj::getIconStr(rarity));
        m_flashes[i]->setFile(LimitBreakCountObj::getIconStr(rarity));
    }
    getAnimationManager()->run(format("SceneWait%d", m_count));
}

void CCBLimitBreakCounterObj::lightLimitBreakStep()
{
    m_isLighting = m_count < m_target;
    // The count rises as the light starts. From 2 to 4, SceneLight2 makes it 3, the end of
    // SceneWait3 starts SceneLight3, which makes it 4, and the end of that one reports. With
    // nothing to light, no report comes.
    if (m_isLighting)
        getAnimationManager()->run(format("SceneLight%d", m_count++));
}

void CCBLimitBreakCounterObj::setResultLimitBreakCount()
{
    // Cleared first, so that a timeline still ending neither lights a soul nor reports.
    m_isLighting = false;
    m_count = m_target;
    getAnimationManager()->run(m_count == SOULS ? "SceneWaitAll" : format("SceneWait%d", m_count));
}

void CCBLimitBreakCounterObj::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (!m_isLighting)
        return;
    if (timeline.starts_with("SceneWait")) {
        lightLimitBreakStep();
    } else if (m_count == m_target) {
        m_isLighting = false;
        if (m_delegate)
            m_delegate->lightAnimetionComp();
    }
}
