#include "bench/support/Ratios.h"

#include "tests/support/TemporaryRoots.h"

// From the start of the program to the first screen of a new player, without a window.

namespace {

void start(benchmark::State& state)
{
    const TemporaryRoots roots;
    const std::string commands = TemporaryRoots::put(roots.folder + "play.txt", "wait screen CCBSceneAgreement\nquit");
    const std::string line = GAME " --headless --tutorial off --profile " + roots.privateDirectory + " --play "
                             + commands + " >/dev/null 2>&1";
    for (auto _ : state) {
        const TimedRound round(state);
        if (std::system(line.c_str()) != 0)
            state.SkipWithError("the game does not reach its first screen");
    }
}

BENCHMARK(start)->Iterations(1)->UseManualTime();

}

int main(int argc, char** argv)
{
    const Ratios ratios(argc, argv);
    ratios.tell("start", "second", 1.1);
}
