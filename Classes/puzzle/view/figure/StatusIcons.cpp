/*
 * Keeps one icon for each number from the first show() with `on` until the first without. The
 * number alone is the key, so two layouts in the same column must not share one.
 */
#include "puzzle/view/figure/StatusIcons.h"

#include "engine/core/Text.h"
#include "engine/layout/LayoutReader.h"
#include "puzzle/view/PuzzleZ.h"

void StatusIcons::show(const char* layout, int number, bool on, int turns)
{
    const auto shown = m_icons.find(number);
    if (!on) {
        if (shown != m_icons.end()) {
            shown->second->removeFromParent();
            m_icons.erase(shown);
        }
        return;
    }
    if (shown == m_icons.end()) {
        // TEAM_SKILL with 90 reads CCBSkillIcon090. If that gives no icon, nothing is stored and
        // the next call tries again.
        auto* const icon = engine::as<CCBSkillIconBase>(engine::LayoutReader::read(engine::format(layout, number)));
        if (!icon)
            return;
        m_layer->addChild(icon, puzzleZ::STATUS_ICONS);
        m_icons[number] = icon;
    }
    if (turns > 0)
        m_icons[number]->setTurn(turns);
}

void StatusIcons::place(engine::Point first, float step)
{
    // The map is sorted, so the lowest number stands at `first`.
    for (const auto& [number, icon] : m_icons) {
        icon->setPosition(first);
        first.y += step;
    }
}

void StatusIcons::clear()
{
    for (const auto& [number, icon] : m_icons)
        icon->removeFromParent();
    m_icons.clear();
}
