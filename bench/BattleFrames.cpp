#include "bench/support/Ratios.h"
#include "engine/node/Director.h"
#include "tests/battle/Field.h"
#include "tests/support/Screen.h"

#include <GLES2/gl2.h>

// The busiest frame of a turn of ten combos against five enemies, from its update to the last GL call.

namespace {

// The seconds of each frame
std::vector<double> playTurn(engine::Stage& stage)
{
    const Party party{{{"CH23200003", 40}, {"CH12200002", 40}, {"CH33200003", 40}, {"CH53200003", 40}},
        {"CH43200003", 45}, "QS1050001", "AR10500200"};
    Field field(stage, party);
    field.battle->manager->setBattleCnt(2);
    field.toPlayer();
    for (const auto& enemy : field.battle->enemies().getEnemyMons()) {
        enemy->setHpMax(1'000'000);
        enemy->setHp(1'000'000);
    }
    field.matchTenGroups();

    std::vector<double> frames;
    engine::Director::shared().setWatched(true);
    while (!field.battle->isPlayersTurn() && !field.battle->isOver()) {
        const auto begin = std::chrono::steady_clock::now();
        field.frames();
        frames.push_back(std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
        glFinish();
    }
    engine::Director::shared().setWatched(false);
    return frames;
}

// Other programs only ever make a frame slower, so each counts with its best of some rounds.
void busiestFrame(benchmark::State& state)
{
    engine::Screen screen({64, 96}); // filling pixels is not the program's work on a phone
    if (!screen)
        return state.SkipWithError("needs a GL context");
    loadShippedWorld();
    std::vector<double> best = playTurn(screen.stage());
    for (int round = 0; round < 3; ++round) {
        const std::vector<double> frames = playTurn(screen.stage());
        for (size_t i = 0; i < std::min(best.size(), frames.size()); ++i)
            best[i] = std::min(best[i], frames[i]);
    }
    for (auto _ : state)
        state.SetIterationTime(std::ranges::max(best));
}

BENCHMARK(busiestFrame)->Iterations(1)->UseManualTime();

}

int main(int argc, char** argv)
{
    const Ratios ratios(argc, argv);
    ratios.tell("busiestFrame", "frame", 0.05);
}
