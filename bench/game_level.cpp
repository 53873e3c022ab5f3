// A level on screen, as its player meets it: how soon it is there, and what its frames cost.
#include "base/Text.h"
#include "game/match3/LevelStage.h"
#include "game/match3/screen/LevelBot.h"
#include "platform/AllocationCount.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/loop/Loop.h"
#include <benchmark/benchmark.h>

namespace Quillmont::Game::M3 {
namespace {

constexpr const char* COMBOS = "demo/combo.json"; ///< with every pair of boost tiles side by side
constexpr GridCell PAIRS[] = {{1, 0}, {1, 3}, {1, 6}, {3, 0}, {3, 3}, {3, 6}, {5, 0}, {5, 3}, {5, 6}, {7, 0}};

// A pair is named by its first cell, and the partner is one step of {0, 1} away. The index must
// stay within PAIRS, which both callers ensure through their number of iterations.
void SwapPair(LevelStage& stage, int pair) {
    const GridCell cell = PAIRS[pair];
    stage.screen.Round().Api().InputMech().TryTriggerAction(
        {.id = InputActionId::NEARBY_POS, .pos = cell, .toPos = cell + GridVector{0, 1}});
}

/// From the tap to the first picture.
void FirstFrame(benchmark::State& state, const char* file) {
    // Only starting the level and its first frame are timed. Unloading it, with a frame after
    // that, happens in the pause, so each iteration starts without the level before.
    LevelStage stage({.draws = true});
    for (auto _ : state) {
        stage.Play(file, 1);
        stage.driver.Frame();
        state.PauseTiming();
        stage.screen.Unload();
        stage.driver.Frame();
        state.ResumeTiming();
    }
}
// The cold run is a single iteration and is registered ahead of the warm one on the same file. In
// the other order, the warm run would already have loaded what the cold one is meant to pay for.
BENCHMARK_CAPTURE(FirstFrame, cold, "main/010.json")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FirstFrame, warm, "main/010.json")->Unit(benchmark::kMillisecond);

/// Two seconds that the device was busy with something else, while boost tiles go off.
void MissedTime(benchmark::State& state) {
    LevelStage stage;
    stage.Play(COMBOS, 1);
    // The long step is set only after the level has been started, and one frame passes with it
    // before the timing begins.
    stage.driver.SetStep(2);
    stage.driver.Frame();
    int pair = 0;
    for (auto _ : state) {
        SwapPair(stage, pair++);
        stage.driver.Frame();
    }
}
// One iteration for each pair: the index goes up every time, and an eleventh would read past the
// array.
BENCHMARK(MissedTime)->Iterations(std::size(PAIRS))->Unit(benchmark::kMicrosecond);

/// Pairs of boost tiles go off one after the other.
void Cascade(benchmark::State& state) {
    LevelStage stage({.draws = true});
    stage.Play(COMBOS, 1);
    double update = 0, mostUpdate = 0, drawing = 0;
    int calls = 0, frames = 0;
    std::size_t made = 0;
    // 1500 iterations at 150 frames a pair use each of the ten pairs once: frame 0 swaps pair 0,
    // frame 1350 pair 9. Raising the iterations or lowering this number alone would run past the
    // end of PAIRS.
    constexpr int FRAMES_OF_PAIR = 150;
    for (auto _ : state) {
        if (frames % FRAMES_OF_PAIR == 0) SwapPair(stage, frames / FRAMES_OF_PAIR);
        // Read after the swap, so that what the swap itself allocates isn't charged to the frame.
        const std::size_t before = AllocationCount();
        stage.driver.Frame();
        const Loop::FrameTimes times = Loop::LastFrame();
        update += times.update;
        mostUpdate = std::max(mostUpdate, times.update);
        drawing += times.draw;
        calls = std::max(calls, GraphicsDevice::LastFrame().drawCalls);
        // The first 120 frames are left out of the count, so what is allocated while things warm
        // up doesn't hide what later frames do.
        if (++frames > 120) made += AllocationCount() - before;
    }
    state.counters["update_ms"] = update / frames * 1000;
    state.counters["most_update_ms"] = mostUpdate * 1000;
    state.counters["draw_ms"] = drawing / frames * 1000;
    state.counters["calls"] = calls;
    state.counters["allocations"] = static_cast<double>(made) / frames;
}
BENCHMARK(Cascade)->Iterations(1500)->Unit(benchmark::kMillisecond);

/// Beside belts, boxes and cookies: more kinds at a time than any level has.
constexpr const char* MORE_ELEMENTS =
    R"("blocks": [)"
    R"({"id": "ice", "reqVer": 73, "data": "{\"elems\":[{\"p\":0,\"l\":1},{\"p\":1,\"l\":2},{\"p\":2,\"l\":1},{\"p\":3,\"l\":2},{\"p\":4,\"l\":1},{\"p\":5,\"l\":2},{\"p\":6,\"l\":1},{\"p\":7,\"l\":2}]}"},)"
    R"({"id": "sculpt", "reqVer": 66, "data": "{\"sculpts\":[{\"p\":8,\"l\":3},{\"p\":9,\"l\":1},{\"p\":10,\"l\":2}]}"},)"
    R"({"id": "popcorn", "reqVer": 56, "data": "{\"popcorns\":[{\"p\":13,\"l\":2},{\"p\":14,\"l\":3},{\"p\":15,\"l\":1}]}"},)"
    R"({"id": "chain", "reqVer": 55, "data": "{\"elems\":[{\"p\":26,\"l\":1,\"f\":1},{\"p\":27,\"l\":2,\"f\":1},{\"p\":28,\"l\":1,\"f\":1},{\"p\":29,\"l\":2,\"f\":1},{\"p\":34,\"l\":1,\"f\":1},{\"p\":35,\"l\":2,\"f\":1},{\"p\":36,\"l\":1,\"f\":1},{\"p\":37,\"l\":2,\"f\":1}]}"},)";

void Crowd(benchmark::State& state) {
    LevelStage stage({.draws = true});
    LevelBot bot(1);
    Match3ScreenParamsForLoad params;
    // The opening of the block list is replaced by the same opening followed by four more blocks.
    // They end in a comma, so the file's own first block follows on and the text stays valid JSON.
    // The match is exact, down to the space after the colon.
    params.importer = std::make_shared<JsonLevelImporter>(
        Base::Replace(Files::Read("content/levels/level/demo/conveyor.json"), R"("blocks": [)", MORE_ELEMENTS));
    // Play returns an empty string when the level has started; any other text is the reason for
    // skipping the benchmark.
    if (const std::string fault = stage.Play("demo/conveyor.json", params); !fault.empty())
        return state.SkipWithError(fault.c_str());
    double update = 0, mostUpdate = 0;
    int calls = 0, frames = 0;
    for (auto _ : state) {
        stage.driver.Frame();
        // Frame times come in seconds, and the counters below turn them into milliseconds. The
        // largest is kept beside the mean because a single slow frame would vanish in an average
        // of 600.
        update += Loop::LastFrame().update;
        mostUpdate = std::max(mostUpdate, Loop::LastFrame().update);
        calls = std::max(calls, GraphicsDevice::LastFrame().drawCalls);
        ++frames;
    }
    state.counters["update_ms"] = update / frames * 1000;
    state.counters["most_update_ms"] = mostUpdate * 1000;
    state.counters["calls"] = calls;
}
BENCHMARK(Crowd)->Iterations(600)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Quillmont::Game::M3
