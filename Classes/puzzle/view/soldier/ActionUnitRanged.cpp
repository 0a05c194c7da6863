/*
 * Plays the attack of a member that shoots from its place, in the steps of beginStep(). On release
 * the attack order passes to one or more projectiles, each of which delivers its own part when its
 * flight ends, so the member can die right after shooting. The rain has no projectile: there the
 * member stays alive, keeps the order and delivers it itself one step later.
 */
#include "puzzle/view/soldier/ActionUnitRanged.h"

#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/PuzzleZ.h"

#include <cmath>
#include <numbers>

using namespace engine;

static constexpr float PI = std::numbers::pi_v<float>;
static constexpr int RAIN = 3; // the charge

static std::string projectileLayout(const Aim& aim, int charge)
{
    // Attribute 2 gives "effect/CCBHitEffect503". The charge changes nothing for a spell.
    if (aim.weapon == Weapon::magic)
        return format("effect/CCBHitEffect%d", 501 + aim.attribute);
    return charge > 1 ? "effect/CCBEffectArrow_02" : "effect/CCBEffectArrow_00";
}

ActionUnitProjectile::ActionUnitProjectile(Node& field, const Aim& aim, int charge, Point from, Point to)
    : PuzzleObj(SOLDIER),
      m_body(
          field, projectileLayout(aim, charge), from, (charge > 0 ? puzzleZ::CHARGED_SOLDIER : puzzleZ::SOLDIERS) - 1),
      m_sticks(aim.weapon == Weapon::bow && charge <= 1)
{
    // With x before y the angle counts from the positive y axis towards positive x: a goal
    // straight along y gives 0 degrees, one straight along x gives 90.
    m_body->setRotation(std::atan2(to.x - from.x, to.y - from.y) * 180 / PI);
    m_body.move(moveTo(0.17f, to));
}

void ActionUnitProjectile::update(float)
{
    if (m_body.isMoving())
        return;
    // The exchange sets the flag and returns its old value, so the part is delivered once, in the
    // first update after the flight. Later updates only wait for the layout to finish, which lets
    // "arrowHit" play out before the object dies.
    if (!std::exchange(m_landed, true)) {
        deliver();
        if (m_sticks)
            m_body.play("arrowHit");
    }
    if (!m_body.isPlaying())
        setDeath();
}

ActionUnitRanged::ActionUnitRanged(
    CCBPuzzleMyChrFigure& member, PuzzleManager& battle, const Aim& aim, int charge, EffectRandom& random)
    : ActionUnitMember(member),
      m_battle(battle),
      m_aim(aim),
      m_charge(charge),
      m_random(random)
{}

// Only charge 3 gets to RAIN_LANDS, because a release with any other charge ends in setDeath().
void ActionUnitRanged::beginStep(int step)
{
    enum { GATHER, DRAW, RELEASE, RAIN_LANDS };
    switch (step) {
    case GATHER:
        if (m_charge > 0)
            showFinisher("Arrow", m_charge);
        return;
    case DRAW:
        return play(m_aim.weapon == Weapon::bow ? "attack_sya" : "attack_ma");
    case RELEASE:
        // Nothing is delivered yet. The order stays with the member until RAIN_LANDS, so the
        // damage doesn't come before the rain is seen.
        if (m_charge == RAIN)
            return playAndWait("obj/CCBArrow03", "SceneIn", {160, m_aim.goal().y - 30}, puzzleZ::CHARGED_SOLDIER);
        shoot();
        return setDeath();
    case RAIN_LANDS:
        deliver();
        return m_show->play("SceneOut");
    default:
        return setDeath();
    }
}

// One order for each living enemy. A further hit travels with the arrow to its enemy, or else with the first.
static std::vector<PuzzleAttackOrder> oneForEach(const PuzzleAttackOrder& order, const PuzzleEnemyTeam& enemies)
{
    std::vector<PuzzleAttackOrder> orders;
    for (const auto& enemy : enemies.getEnemyMons()) {
        if (!enemy->isAlive())
            continue;
        // The copy keeps all the other fields of the order. Its extra hits are emptied, or else
        // each arrow would bring all of them.
        orders.push_back(order);
        orders.back().target = enemy->getMonsIndex();
        orders.back().extra.clear();
    }
    // With nobody alive the order goes on unchanged, so that it is still delivered once. It also
    // keeps orders.front() below from reading an empty list.
    if (orders.empty())
        return {order};
    // With enemies 0 and 2 alive, a hit on 2 joins the second order, and a hit on 1 finds no order
    // and joins the first.
    for (const PuzzleAttackParam& hit : order.extra) {
        const auto own = std::ranges::find(orders, hit.targetEnemyNo, &PuzzleAttackOrder::target);
        (own != orders.end() ? *own : orders.front()).extra.push_back(hit);
    }
    return orders;
}

void ActionUnitRanged::shoot()
{
    const auto& order = std::get<PuzzleAttackOrder>(getCargo());
    // A chosen enemy or a spell takes one projectile with the whole order. Only a bow or another
    // weapon without a chosen enemy goes on to the split, where each part gets an aim with its own
    // enemy.
    if (m_aim.enemy || m_aim.weapon == Weapon::magic)
        return shoot(m_aim, order);
    const PuzzleEnemyTeam& enemies = *m_battle.getEnemyTeam();
    for (const PuzzleAttackOrder& part : oneForEach(order, enemies))
        shoot({m_aim.weapon, m_aim.attribute, enemies.getEnemyMonsFromIndex(part.target)}, part);
}

void ActionUnitRanged::shoot(const Aim& aim, PuzzleAttackOrder order)
{
    static constexpr float RAISED = 18, BOW_HAND = -35.625f;

    // A bow shoots from 18 - 35.625 = -17.625, below the member's position, and magic from 18
    // above it.
    const Point from = frame().position() + Point{0, RAISED + (aim.weapon == Weapon::bow ? BOW_HAND : 0)};
    // Charges 0 and 1 land somewhere around the goal, charge 2 exactly on it.
    const Point to = aim.goal() + (m_charge <= 1 ? scatter() : Point{});
    m_battle.addPuzzleObj(create<ActionUnitProjectile>(field(), aim, m_charge, from, to), std::move(order));
}

Point ActionUnitRanged::scatter()
{
    static constexpr float WIDTHS[] = {30, 35, 38, 42, 42, 42, 50, 60, 60}; // by the enemy's size

    // The clamp keeps the index inside the table: sizes above 8 use the last width, and no enemy
    // counts as size 0. Size 3 has width 42, so its radius is scaled from 21.
    const int size = m_aim.enemy ? m_aim.enemy->getCharactorData().size : 0;
    const float radius = m_random.unit() * WIDTHS[std::clamp<int>(size, 0, std::size(WIDTHS) - 1)] / 2;
    const float angle = m_random.unit() * 2 * PI;
    return Point{std::cos(angle), std::sin(angle)} * radius;
}
