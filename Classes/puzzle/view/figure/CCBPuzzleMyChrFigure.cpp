/*
 * Drives a member's place in the battle layout: the card's picture or breathing body, two plates,
 * the damage totals, and the effects of skills and binding. showCard() fills the place, and
 * update() carries on whatever needs time or follows the member. A soldier can borrow the frame
 * with lendFrame(); until resetIconObjAnimation() takes it back, timelines asked of the member are
 * ignored. Several effects end in two steps: a call starts the closing timeline, and a later
 * update removes the node.
 */
#include "puzzle/view/figure/CCBPuzzleMyChrFigure.h"

#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"
#include "engine/node/Label.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/team/PuzzleMyChr.h"
#include "puzzle/view/PuzzleZ.h"
#include "save/CharacterParameter.h"

#include <cmath>

using engine::LayoutReader;
using engine::Point;
using engine::Timelines;

static constexpr int TOTAL_TAG = 19;

// The home is the position at this moment. The place may move later with a soldier, and hits not
// thrown by the carrier still start from here.
CCBPuzzleMyChrFigure::CCBPuzzleMyChrFigure(PuzzleMyChr& member, CCBPuzzleActiveUnit* place)
    : PuzzleMyChrFigure(member),
      m_place(place),
      m_home(place->position())
{
    Timelines::of(m_place)->setListener(&m_owner);
    // The flag is also the index: 0 holds the total of the main attribute, 1 that of the
    // sub-attribute.
    for (const bool sub : {false, true}) {
        m_totals[sub] = engine::create<PuzzleDamageNumObj>([&member, sub] { member.damageCounted(sub); });
        m_place->parent()->addChild(m_totals[sub], puzzleZ::DAMAGE_COUNTERS, TOTAL_TAG);
    }
}

CCBPuzzleMyChrFigure::~CCBPuzzleMyChrFigure()
{
    // The place belongs to the battle layout and stays there, so this figure only lets go of it
    // and takes down what it has added.
    Timelines::of(m_place)->setListener(nullptr);
    for (engine::Node* total : m_totals)
        total->removeFromParent();
    for (engine::Ref<engine::Node>* part : {&m_plate, &m_frontPlate, &m_idle, &m_bind, &m_attackUp})
        removeNode(*part);
}

// The card

void CCBPuzzleMyChrFigure::showCard()
{
    // Without a card, the place is hidden and the plates of the card before are removed.
    m_place->setVisible(m_member.getIsFlag());
    putPlates();
    if (!m_member.getIsFlag())
        return;
    const std::string& card = m_member.getCharaParam()->getSerialId();
    engine::Texture* const picture = engine::TextureCache::shared().load(cardPicture(card, "unit"));
    for (engine::Sprite* pose : m_place->poses) {
        if (picture)
            pose->showWhole(picture);
    }
    // Some cards have a body that breathes. It takes the place of the picture.
    const std::string idle = idleFigureFile(card);
    // Without such a file the still picture set above remains.
    if (!engine::files::exists(idle))
        return;
    m_idle = LayoutReader::readOrEmpty(idle);
    m_place->idle->addChild(m_idle);
    for (engine::Sprite* pose : m_place->poses)
        pose->setTexture(nullptr);
}

void CCBPuzzleMyChrFigure::putPlates()
{
    // The body goes too, since it belongs to the card before. showCard() therefore has to call
    // this before it adds the new one.
    for (engine::Ref<engine::Node>* part : {&m_plate, &m_frontPlate, &m_idle})
        removeNode(*part);
    if (!m_member.getIsFlag())
        return;
    const int attribute = attributeIndex(m_member.getCharaParam()->getRegion());
    const std::string layout = engine::format("interface/obj/CCBPuzzlePlate%02d", attribute);
    m_plate = LayoutReader::readOrEmpty(layout);
    m_frontPlate = LayoutReader::readOrEmpty(layout);
    m_place->plate->addChild(m_plate);
    m_place->plateF->addChild(m_frontPlate);
    // Only the rear plate reports to the owner, so the pair counts as one.
    Timelines::of(m_plate)->setListener(&m_owner);
    playPlate("pl_wait");
}

static void tintAll(engine::Node& node, engine::Colour colour)
{
    if (auto* const picture = engine::as<engine::Sprite>(&node))
        picture->setColor(colour);
    for (engine::Node* child : node.children())
        tintAll(*child, colour);
}

void CCBPuzzleMyChrFigure::setFaded(bool faded)
{
    // Starts at the parent of the body's node, so that what stands beside the body changes colour
    // with it.
    tintAll(*m_place->idle->parent(), faded ? engine::GREY : engine::WHITE);
}

engine::Rect CCBPuzzleMyChrFigure::touchArea() const
{
    static constexpr engine::Size BODY{57, 47.31f}; // hangs from the place

    // Centred on the place, with the place at its upper edge. At (100, 60) it reaches from 71.5 to
    // 128.5 across and from 12.69 up to 60.
    return {m_place->x() - BODY.width / 2, m_place->y() - BODY.height, BODY.width, BODY.height};
}

// What it does

void CCBPuzzleMyChrFigure::play(std::string_view timeline)
{
    // A soldier plays the frame's timelines now, and one from the member would break into them.
    if (m_lentAtZ)
        return;
    Timelines::of(m_place)->run(timeline);
    // The body is given this one timeline and keeps running it through the others.
    if (m_idle && timeline == "idle")
        Timelines::of(m_idle)->run(timeline);
}

void CCBPuzzleMyChrFigure::playPlate(std::string_view timeline)
{
    if (!m_plate)
        return;
    Timelines::of(m_plate)->run(timeline);
    // The front plate has a part of its own only in the skill's timeline; with all others it goes
    // back to its default.
    Timelines::of(m_frontPlate)->run(timeline == "pl_skill_back" ? "pl_skill_front" : "Default Timeline");
}

void CCBPuzzleMyChrFigure::update(float seconds)
{
    PuzzleMyChrFigure::update(seconds);
    updateBind(seconds);
    updateTotals();
    updateLight(seconds);
    // While the charge fire burns, the member still leads the finisher, and an entrance that has
    // ended must not remove this. After leadFinisher(false) the fire is gone, and the end of
    // "waza_user_out" clears it.
    if (m_wazaUser && !m_chargeFire && !m_wazaUser->isPlaying())
        m_wazaUser.reset();

    const bool isStronger = m_member.isSkillAttackUp() || !m_member.skillAtkUpWithSerialIds.empty();
    // Made once and then kept, as a new one in each frame would start its timeline again and
    // again.
    if (isStronger && !m_attackUp) {
        m_attackUp = LayoutReader::readOrEmpty("interface/obj/CCBPuzzleSkill16");
        m_place->addChild(m_attackUp, 1);
        Timelines::of(m_attackUp)->run("skillobj_in");
    } else if (!isStronger) {
        removeNode(m_attackUp);
    }
}

// A light pulses behind a member whose skill is charged.
void CCBPuzzleMyChrFigure::updateLight(float seconds)
{
    static constexpr float PULSE = 1.5f; // seconds

    m_lightTime = std::fmod(m_lightTime + seconds, PULSE);
    // Rises evenly from 0 to 1 in the first 0.75 seconds and falls back in the next; at 0.375 it
    // is 0.5. The clock also runs while the skill is not charged, so members updated alike pulse
    // together.
    const float brightness = m_member.getUseAbleSkill() ? 1 - std::abs(2 * m_lightTime / PULSE - 1) : 0;
    m_place->spriteBlendUnit->setOpacity(static_cast<uint8_t>(255 * brightness));
}

// Attacks

engine::Node* CCBPuzzleMyChrFigure::lendFrame()
{
    if (m_lentAtZ)
        return nullptr;
    // The stored z serves twice: as the value to go back to and as the sign that the frame is
    // lent.
    m_lentAtZ = m_place->z();
    m_place->setZ(puzzleZ::ACTING_MEMBER);
    showPlates(false);
    // The soldier's timelines must not be reported to the member's owner.
    Timelines::of(m_place)->setListener(nullptr);
    return m_place;
}

void CCBPuzzleMyChrFigure::resetIconObjAnimation()
{
    // Needs a lendFrame() before it, as the stored z is read without a check. It is cleared in the
    // same step, or play("idle") below would be ignored. The position is not put back here.
    m_place->setZ(*std::exchange(m_lentAtZ, std::nullopt));
    Timelines::of(m_place)->setListener(&m_owner);
    showPlates(true);
    play("idle");
}

void CCBPuzzleMyChrFigure::showPlates(bool shown)
{
    m_place->plate->setVisible(shown);
    m_place->plateF->setVisible(shown);
}

void CCBPuzzleMyChrFigure::leadFinisher(bool leading)
{
    if (!leading) {
        // The fire goes at once, while the other layout first plays its way out and is removed by
        // update().
        m_chargeFire.reset();
        if (m_wazaUser)
            m_wazaUser->play("waza_user_out");
        return;
    }
    engine::Node& field = *m_place->parent();
    m_chargeFire.emplace(field, "obj/CCBPuzzleChargeFire", m_place->position() + Point{0, 25}, puzzleZ::CHARGE_FLAME);
    m_wazaUser.emplace(field, "obj/CCBPuzzleWazaUser", m_place->position() + Point{0, 45}, puzzleZ::FINISHER_USER);
    m_wazaUser->play("waza_user_in");
}

void CCBPuzzleMyChrFigure::countDamage(bool sub, int added)
{
    m_totals[sub]->setActionAddNumber(sub ? m_member.getSubAttri() : m_member.getMainAttri(), added);
    updateTotals();
}

void CCBPuzzleMyChrFigure::updateTotals()
{
    // The totals are children of the place's parent, not of the place, so they have to be moved
    // after it. The second stands 15 points lower.
    m_totals[0]->setPosition(m_place->position());
    m_totals[1]->setPosition(m_place->position() + Point{0, -15});
}

void CCBPuzzleMyChrFigure::showHit(const PuzzleHitNumber& hit)
{
    // A random skill's hit counts as main whatever its attribute, and so does any hit when both
    // attributes are the same. A hit that fits neither is not this member's and shows nothing.
    const bool isMain = hit.byRandomSkill || hit.region == m_member.getMainAttri();
    if (!isMain && hit.region != m_member.getSubAttri())
        return;
    using Number = PuzzleAttackNumObj;
    Number::setActionAttackDamage(
        *m_place->parent(), {.base = hit.base,
                                .final = hit.final,
                                .affinity = m_member.battle().isAffinityRegion(hit.region, hit.enemyRegion),
                                .attacker = hit.fromCarrier ? m_place->position() : m_home,
                                .target = hit.target,
                                .colour = QNCommon::getPuzzleFontColorFromRegion(hit.region),
                                .delay = hit.delay,
                                .flight = hit.fromCarrier ? Number::CARRIED_FLIGHT : Number::FLIGHT,
                                .tag = isMain ? Number::MAIN : Number::SUB});
}

// Bound by an enemy

void CCBPuzzleMyChrFigure::bind(bool entering)
{
    static constexpr float ENTRANCE = 1.5f; // seconds, without the turns

    removeNode(m_bind);
    m_bind = LayoutReader::readOrEmpty("interface/obj/CCBEnemySkill0070");
    m_place->addChild(m_bind, 1);
    Timelines::of(m_bind)->run("start");
    // A new binding hides the turns for 1.5 seconds while its entrance plays. One that was there
    // already shows them with the next update.
    m_untilBindTurns = entering ? ENTRANCE : 0;
}

void CCBPuzzleMyChrFigure::unbind()
{
    // Only starts the closing timeline; updateBind() removes the node once "end" has completed.
    if (m_bind)
        Timelines::of(m_bind)->run("end");
}

void CCBPuzzleMyChrFigure::updateBind(float seconds)
{
    if (!m_bind)
        return;
    if (Timelines::of(m_bind)->lastCompleted() == "end") {
        removeNode(m_bind);
        return;
    }
    m_untilBindTurns -= seconds;
    if (auto* const turns = m_bind->child<engine::TextLabel>(1)) {
        // Read anew each frame, so the number follows the member's turns without a call from
        // outside.
        turns->setText(std::to_string(m_member.getBindTurn()));
        turns->setVisible(m_untilBindTurns <= 0);
    }
}
