// Each menu screen that was seen before, from its file to its first picture. The slowest is told last.
#include "bench/support/Ratios.h"

#include "ccb/CCBSceneManager.h"
#include "tests/phone/MenuScreens.h"
#include "tests/phone/Playing.h"
#include "tests/support/GlContext.h"

#include <GLES2/gl2.h>

using namespace engine;

namespace {

constexpr double FRAME = 1.0 / 60;

struct Game : Playing {
    void TestBody() override {}
};

void opening(benchmark::State& state, Game* game, const char* screen)
{
    for (auto _ : state) {
        game->play(std::string("open ") + screen);
        Director::shared().setWatched(true);
        glFinish();
        {
            const TimedRound round(state);
            CCBSceneManager::sharedCCBSceneManager()->openScene(screen);
            Director::shared().frame();
        }
        Director::shared().setWatched(false);
    }
}

void frame(benchmark::State& state)
{
    for (auto _ : state)
        state.SetIterationTime(FRAME);
}

BENCHMARK(frame)->Iterations(1)->UseManualTime();

}

int main(int argc, char** argv)
{
    const GlContext gl;
    Game game;
    std::vector<const char*> screens(std::begin(MENU_SCREENS), std::end(MENU_SCREENS));
    for (const char* screen : screens)
        benchmark::RegisterBenchmark(screen, opening, &game, screen)->Iterations(5)->UseManualTime();
    const Ratios ratios(argc, argv);
    std::ranges::sort(screens, {}, [&](const char* screen) { return ratios.best(screen); });
    for (const char* screen : screens)
        ratios.tell(screen, "frame", 3);
}
