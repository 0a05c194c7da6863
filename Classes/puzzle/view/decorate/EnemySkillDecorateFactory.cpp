/*
 * Turns skill decorations into what is seen on the battlefield. A decoration either concerns the
 * whole field (a shake, the call of a concerted attack) or is passed to the figure of the enemy
 * that used the skill, as a lasting mark or as an effect from the EFFECTS table. load() reads
 * layouts ahead and holds them until release(), and update() drops the call once it has played.
 */
#include "puzzle/view/decorate/EnemySkillDecorateFactory.h"

#include "common/SoundNames.h"
#include "engine/layout/LayoutReader.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/PuzzleZ.h"
#include "puzzle/view/figure/CCBPuzzleEnemyFigure.h"

#include <algorithm>

using engine::LayoutReader;
using engine::Point;
using Decoration = SkillDecoration;

static constexpr int ANY = -1;

// What plays once over an enemy
struct EnemyEffect {
    enum Place { FEET, MIDDLE };

    int type, variation;
    const char* layout;
    Place place;
    bool holdsSkill; // the skill lasts as long as the effect
};
static constexpr EnemyEffect EFFECTS[] = {
    {Decoration::RECOVER, ANY, "CCBEnemySkill0040", EnemyEffect::FEET, true},
    {Decoration::COUNTDOWN, 6, "CCBEnemySkill0060", EnemyEffect::MIDDLE, true},
    {Decoration::COUNTDOWN, 11, "CCBEnemySkill0110", EnemyEffect::MIDDLE, true},
    {Decoration::ATTACK_UP, 9, "CCBEnemySkill0090", EnemyEffect::FEET, false},
    {Decoration::ATTACK_UP, 10, "CCBEnemySkill0090", EnemyEffect::FEET, false},
    {Decoration::DEFENCE_UP, ANY, "CCBEnemySkill0160", EnemyEffect::FEET, false},
};

static const EnemyEffect* findEffect(int type, int variation)
{
    // The first matching row wins, and ANY accepts every variation. A countdown of variation 6
    // finds its row, one of variation 7 finds none and gives null.
    const auto found = std::ranges::find_if(EFFECTS, [&](const EnemyEffect& effect) {
        return effect.type == type && (effect.variation == ANY || effect.variation == variation);
    });
    return found == std::end(EFFECTS) ? nullptr : found;
}

static const char* layoutOf(int type, int variation)
{
    if (const EnemyEffect* const effect = findEffect(type, variation))
        return effect->layout;
    // These types have no row in the table because they are shown by other means than
    // playEffect(), but their layouts are still worth reading ahead. Null, as for GRAVITY, means
    // that there is nothing to load.
    switch (type) {
    case Decoration::BIND:
        return "CCBEnemySkill0070";
    case Decoration::CHARGED_ATTACK:
        return "CCBEnemySkill0120";
    case Decoration::SHIELD:
        return "CCBEnemySkill0130";
    case Decoration::CONCERTED_ATTACK:
        return "CCBEnemySkill0140";
    case Decoration::BANNED_RECOVER:
        return "CCBEnemySkill0150";
    default:
        return nullptr;
    }
}

void EnemySkillDecorateFactory::load(int type, int variation)
{
    const char* const layout = layoutOf(type, variation);
    // The key is the layout's name and not the type, so variations 9 and 10 of ATTACK_UP share one
    // entry and the file is read once.
    if (layout && !m_loaded.contains(layout))
        m_loaded[layout] = LayoutReader::readOrEmpty(std::string("interface/obj/") + layout);
}

CCBPuzzleEnemyFigure* EnemySkillDecorateFactory::figure(int enemy) const
{
    const PuzzleEnemyChr* const chr = m_battle.getEnemyTeam()->getEnemyMonsFromIndex(enemy);
    return chr ? engine::as<CCBPuzzleEnemyFigure>(&chr->figure()) : nullptr;
}

static void play(const EnemyEffect& effect, PuzzleEnemyChr& enemy, CCBPuzzleEnemyFigure& figure)
{
    static constexpr Point FEET{0, -20};

    const Point place = effect.place == EnemyEffect::FEET ? FEET : Point{0, figure.touchArea().size.height / 2};
    const float duration = figure.playEffect(effect.layout, "Default Timeline", place);
    const float waited = enemy.getWaitTime();
    // Leaves at least the longer of the effect and the present wait time between the new value and
    // TO_END, and never raises the wait time. With 0.5 waited and an effect of 2, the result is
    // the smaller of 0.5 and TO_END - 2.
    if (effect.holdsSkill)
        enemy.setWaitTime(std::min(waited, PuzzleEnemyChr::TO_END - std::max(duration, waited)));
}

void EnemySkillDecorateFactory::decorate(const Decoration& decoration)
{
    // The two kinds that concern the whole field come before the lookup of the user, so they are
    // shown even when no figure is found for decoration.enemy.
    if (decoration.type == Decoration::GRAVITY) {
        m_battle.view().shake(2, {6, 18}, {0.3f, 0.1f});
        return;
    }
    if (decoration.type == Decoration::CONCERTED_ATTACK) {
        callAll();
        return;
    }
    CCBPuzzleEnemyFigure* const user = figure(decoration.enemy);
    if (!user)
        return;
    // Charge and shield stay on the figure, and true asks for their entrance. The other types play
    // once if the table has a row for them; the enemy can be dereferenced there because figure()
    // has just found it under the same index.
    if (decoration.type == Decoration::CHARGED_ATTACK)
        user->charge(true);
    else if (decoration.type == Decoration::SHIELD)
        user->shield(true);
    else if (const EnemyEffect* const effect = findEffect(decoration.type, decoration.variation))
        play(*effect, *m_battle.getEnemyTeam()->getEnemyMonsFromIndex(decoration.enemy), *user);
    if (decoration.type == Decoration::RECOVER)
        m_battle.view().playSe(SE_RECOVERY);
}

void EnemySkillDecorateFactory::restore(const Decoration& decoration)
{
    // Only the two lasting marks are brought back, without their entrance. Effects that play once
    // are over and are not repeated.
    CCBPuzzleEnemyFigure* const user = figure(decoration.enemy);
    if (user && decoration.type == Decoration::CHARGED_ATTACK)
        user->charge(false);
    else if (user && decoration.type == Decoration::SHIELD)
        user->shield(false);
}

void EnemySkillDecorateFactory::remove(const Decoration& decoration)
{
    // Only the shield has to be ended from outside. A ChargeMark tells its own end through
    // update(), when the turns have run out.
    CCBPuzzleEnemyFigure* const user = figure(decoration.enemy);
    if (user && decoration.type == Decoration::SHIELD)
        user->endShield();
}

// Over the whole wave
void EnemySkillDecorateFactory::callAll()
{
    static constexpr Point PLACE{160, 401.3f};

    // A call that is still on the field is replaced, so there is never more than one.
    m_call.emplace(*m_field, "obj/CCBEnemySkill0140", PLACE, puzzleZ::SKILL_INFO);
    m_call->play("Default Timeline");
}

void EnemySkillDecorateFactory::update()
{
    if (m_call && !m_call->isPlaying())
        m_call.reset();
}
