#include "engine/core/LevelRoundTimeLine.h"
#include <benchmark/benchmark.h>

using Quillmont::Match3Core::LevelRoundTimeLine;

namespace {

/// A cascade's mix of delays: so many tasks wait at any time, and each schedules the next.
void RunTasks(benchmark::State& state) {
    struct World {
        LevelRoundTimeLine timeLine;
        unsigned chance = 1;
        void Add() {
            static constexpr int DELAYS[] = {1, 10, 35, 50, 60, 83, 144, 150};
            chance = chance * 1664525 + 1013904223;
            timeLine.AddAction(DELAYS[chance >> 29], [this] { Add(); });
        }
    } world;
    constexpr int DAY = 24 * 60 * 60 * 1000; // no round is longer, and its clock ends after 24 of them
    double time = 0;
    const auto begin = [&] {
        time += world.timeLine.PassedTime();
        world.timeLine.Clear();
        for (int i = 0; i < state.range(0); ++i) world.Add();
    };
    begin();
    for (auto _ : state) {
        world.timeLine.SetPassedTime(world.timeLine.GetNearestTaskTimeStamp());
        world.timeLine.ExecuteNearestTasks();
        if (world.timeLine.PassedTime() > DAY) begin();
    }
    state.counters["ms of the round"] =
        benchmark::Counter(time + world.timeLine.PassedTime(), benchmark::Counter::kIsRate);
}
BENCHMARK(RunTasks)->Arg(1)->Arg(50);

} // namespace
