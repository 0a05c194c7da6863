/*
 * Runs the director on a clock that only the test moves. Each frame steps the clock, draws, and
 * then waits for the background, so results do not hang on the machine's speed.
 */
#include "tests/support/Stage.h"

#include "engine/core/Threads.h"
#include "engine/node/Director.h"

#include <cmath>
#include <gtest/gtest.h>

namespace engine {

static constexpr double FRAME = 1.0 / 60;

Stage::Stage()
{
    setClock(&m_clock);
    Director::shared().setWatched(false);
    Director::shared().run(Scene::create());
    frames();
}

Stage::~Stage()
{
    Director::shared().end();
    Director::shared().setWatched(true);
    // Goes before the clock is taken away, so that what the pool still holds is released under it.
    drainPool();
    setClock(nullptr);
}

Node* Stage::scene() const
{
    return Director::shared().runningScene();
}

void Stage::frames(int count)
{
    // Work that the test has just started is done before the first frame.
    settle();
    for (int i = 0; i < count; ++i) {
        m_clock.step(FRAME);
        Director::shared().frame();
        settle();
    }
}

void Stage::settle() const
{
    EXPECT_TRUE(settleBackground(m_held)) << "something in the background hangs";
}

void Stage::seconds(double time)
{
    // Rounded, since a quotient just below a whole number would otherwise lose a frame.
    frames(static_cast<int>(std::lround(time / FRAME)));
}

bool Stage::runUntil(const std::function<bool()>& condition, double limit)
{
    const double end = m_clock.now() + limit;
    // The condition goes before the limit: if it holds already no frame passes, and one met in the
    // last frame still counts.
    while (!condition()) {
        if (m_clock.now() >= end)
            return false;
        frames();
    }
    return true;
}

}
