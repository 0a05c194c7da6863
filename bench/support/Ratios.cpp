#include "bench/support/Ratios.h"

#include <cstdio>
#include <cstdlib>
#include <malloc.h>

static constexpr char BEST[] = "best"; // the counter for a benchmark's fastest round, in seconds

// Before any benchmark makes its GL context
[[maybe_unused]] static const bool asOnAPhone = [] {
    // A phone's GL takes calls and draws later. The software renderer would draw inside the call, and only that would
    // be measured.
    setenv("mesa_glthread", "true", 0);
    setenv("MESA_DEBUG", "silent", 0);
    // Nor does a phone's GL give its memory back to the system after each frame.
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    return true;
}();

TimedRound::~TimedRound()
{
    const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - m_begin).count();
    m_state.SetIterationTime(seconds);
    const auto best = m_state.counters.try_emplace(BEST, seconds).first;
    best->second = std::min(best->second.value, seconds);
}

Ratios::Ratios(int argc, char** argv)
{
    char repeat[] = "--benchmark_repetitions=5", mixed[] = "--benchmark_enable_random_interleaving=true";
    std::vector<char*> arguments{argv[0], repeat, mixed};
    arguments.insert(arguments.end(), argv + 1, argv + argc);
    int count = static_cast<int>(arguments.size());
    benchmark::Initialize(&count, arguments.data());
    benchmark::RunSpecifiedBenchmarks(this);
}

void Ratios::ReportRuns(const std::vector<Run>& runs)
{
    for (const Run& run : runs) {
        if (run.run_type != Run::RT_Iteration || run.error_occurred)
            continue;
        const auto best = run.counters.find(BEST);
        const double seconds = best != run.counters.end()
                                   ? best->second.value
                                   : run.real_accumulated_time / static_cast<double>(run.iterations);
        const auto [entry, isNew] = m_best.emplace(run.run_name.function_name, seconds);
        entry->second = std::min(entry->second, seconds);
    }
}

double Ratios::best(const char* name) const
{
    const auto found = m_best.find(name);
    return found != m_best.end() ? found->second : 0;
}

static void tellRatio(const char* work, double time, const char* yardstick, double measure, double wanted)
{
    if (time == 0 || measure == 0) {
        std::printf("%s was not compared with %s\n", work, yardstick);
        return;
    }
    const double ratio = time / measure;
    std::printf("%s: %.3f ms, %.2f times %s (%.3f ms). At most %.2f is wanted: %s.\n", work, time * 1000, ratio,
        yardstick, measure * 1000, wanted, ratio <= wanted ? "held" : "NOT held");
}

void Ratios::tell(const char* work, const char* yardstick, double wanted) const
{
    tellRatio(work, best(work), yardstick, best(yardstick), wanted);
}

void tellFrames(const char* work, double seconds, double wanted)
{
    tellRatio(work, seconds, "frame", FRAME_SECONDS, wanted);
}
