/*
 * Drives a member's own frame through numbered steps. update() borrows the frame, moves a walk on,
 * and calls beginStep with the next number once walk, timeline and separate layout are all over.
 * Subclasses start the motion of a step there and set themselves dead after the last.
 * releaseBefore() gives the frame back.
 */
#include "puzzle/view/soldier/ActionUnitMember.h"

#include "engine/core/Text.h"
#include "engine/layout/Timelines.h"
#include "engine/node/Action.h"
#include "puzzle/view/PuzzleZ.h"

using namespace engine;

void ActionUnitMember::update(float seconds)
{
    // Asked again in each update until a frame is lent; until then no step begins.
    if (!m_frame)
        m_frame = m_member->lendFrame();
    // Only the first check gets the elapsed time. The others get 0, so a step with nothing to wait
    // for passes on in the same update without time being counted twice.
    while (m_frame && !isDead() && isStepOver(std::exchange(seconds, 0)))
        beginStep(m_step++);
}

void ActionUnitMember::releaseBefore()
{
    if (std::exchange(m_frame, nullptr))
        m_member->resetIconObjAnimation();
}

bool ActionUnitMember::isStepOver(float seconds)
{
    if (m_walk) {
        m_walk->elapsed += seconds;
        // On arrival the goal itself is set, so no rounding is left over. Before that the way is
        // divided by time: 0.1 of 0.3 seconds is a third of it.
        const bool arrives = m_walk->elapsed + TIME_TOLERANCE >= m_walk->seconds;
        m_frame->setPosition(
            arrives ? m_walk->to : m_walk->from + (m_walk->to - m_walk->from) * (m_walk->elapsed / m_walk->seconds));
        if (arrives)
            m_walk.reset();
    }
    m_playing &= !Timelines::of(m_frame)->running().empty();
    return !m_walk && !m_playing && !(m_show && m_show->isPlaying());
}

void ActionUnitMember::play(std::string_view timeline)
{
    // A timeline that the frame lacks is not waited for, or the step would depend on whatever else
    // is running.
    m_playing = Timelines::of(m_frame)->has(timeline);
    Timelines::of(m_frame)->run(timeline);
}

void ActionUnitMember::walk(std::string_view timeline, Point goal, float seconds)
{
    Timelines::of(m_frame)->run(timeline);
    // m_playing stays unset, so the walk's time alone ends the step, even if its timeline runs on.
    m_walk = {m_frame->position(), goal, seconds};
}

void ActionUnitMember::showFinisher(const char* family, int charge)
{
    m_frame->setZ(puzzleZ::CHARGED_MEMBER);
    // Layout numbers start at 0: a charge of 1 takes 00, and 3 takes 02.
    playAndWait(format("obj/CCBPuzzleWaza%s%02d", family, charge - 1), "SceneIn", {}, puzzleZ::CHARGED_SOLDIER - 3);
}

void ActionUnitMember::playAndWait(const std::string& layout, std::string_view timeline, Point place, int z)
{
    m_show.emplace(field(), layout, place, z);
    m_show->play(timeline);
}

// Sword, spear and strike

ActionUnitMelee::ActionUnitMelee(CCBPuzzleMyChrFigure& member, std::string_view attack, Point goal, int charge)
    : ActionUnitMember(member),
      m_attack(attack),
      m_goal{charge >= 2 ? 160 : goal.x, goal.y},
      m_charge(charge)
{}

void ActionUnitMelee::beginStep(int step)
{
    enum { SET_OUT, STRIKE, COME_BACK };
    switch (step) {
    case SET_OUT:
        m_home = frame().position();
        return m_charge > 0 ? showFinisher("Sword", m_charge) : walk("run", m_goal, 0.3f);
    case STRIKE:
        // After a finisher there was no run, so this puts the frame at the goal. From a charge of
        // 2 on, its x is 160.
        frame().setPosition(m_goal);
        deliver();
        return play(m_attack);
    case COME_BACK:
        return walk("back", m_home, 0.2f);
    default:
        return setDeath();
    }
}

// Victory

void ActionUnitWin::beginStep(int step)
{
    enum { RUN, CHEER };
    switch (step) {
    case RUN:
        // 55 points apart: index 0 stands at x = 50, index 2 at 160.
        return walk("run", {50 + 55 * static_cast<float>(m_index), 385}, 0.8f);
    case CHEER:
        return play("win");
    default:
        return setDeath();
    }
}
