#pragma once

#include "engine/core/Object.h"
#include "engine/layout/LayoutHooks.h"

#include <string>
#include <string_view>

// What the player sees of one thing in the battle: a drop, a member, an enemy. It plays named timelines and tells its
// owner when one has ended.
//
// As it stands it has no picture, and what it plays ends in its next update. Tests, simulations and benches run on
// that. The figures whose names begin with CCB show layouts.
class PuzzleFigure : public engine::Object {
public:
    explicit PuzzleFigure(engine::TimelineListener& owner) : m_owner(owner) {}

    // Takes the place of the timeline that runs, which then reports nothing.
    virtual void play(std::string_view timeline) { m_running = timeline; }
    // The owner calls it first in its own update.
    void update(float seconds) override;

protected:
    void end(std::string& running); // tells the owner once

    engine::TimelineListener& m_owner; // keeps this figure

private:
    std::string m_running;
};
