#include "tests/support/Stage.h"

#include "engine/node/Director.h"

#include <cmath>

namespace engine {

static constexpr double FRAME = 1.0 / 60;

Stage::Stage()
{
    setClock(&m_clock);
    Director::shared().run(Scene::create());
    frames();
}

Stage::~Stage()
{
    Director::shared().end();
    drainPool();
    setClock(nullptr);
}

Node* Stage::scene() const
{
    return Director::shared().runningScene();
}

void Stage::frames(int count)
{
    for (int i = 0; i < count; ++i) {
        m_clock.step(FRAME);
        Director::shared().frame();
    }
}

void Stage::seconds(double time)
{
    frames(static_cast<int>(std::lround(time / FRAME)));
}

bool Stage::runUntil(const std::function<bool()>& condition, double limit)
{
    const double end = m_clock.now() + limit;
    while (!condition()) {
        if (m_clock.now() >= end)
            return false;
        frames();
    }
    return true;
}

}
