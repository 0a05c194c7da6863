#pragma once

#include <benchmark/benchmark.h>

#include <chrono>
#include <map>
#include <string>

inline constexpr double FRAME_SECONDS = 1.0 / 60;

// Runs a program's benchmarks beside each other and tells their ratios in plain words.
class Ratios : public benchmark::BenchmarkReporter {
public:
    Ratios(int argc, char** argv);

    // "… takes 0.31 times as long as …; at most 0.5 is wanted: held." Both are names of benchmarks; "frame"
    // and "second" are yardsticks too.
    void tell(const char* work, const char* yardstick, double wanted) const;

private:
    double best(const char* name) const; // seconds; 0 when it has not run
    bool ReportContext(const Context&) override { return true; }
    void ReportRuns(const std::vector<Run>& runs) override;

    // Of all rounds, since other programs only ever make them slower.
    std::map<std::string, double> m_best{{"frame", FRAME_SECONDS}, {"second", 1}};
};

// Tells in the same words of a time that the program has taken itself, beside a frame.
void tellFrames(const char* work, double seconds, double wanted);

// For benchmarks that time only a part of each round: from its making to its end.
class TimedRound {
public:
    explicit TimedRound(benchmark::State& state) : m_state(state) {}
    ~TimedRound();

private:
    benchmark::State& m_state;
    std::chrono::steady_clock::time_point m_begin = std::chrono::steady_clock::now();
};
