/*
 * Measures what the tween engine's pass costs under three loads, with a step of 1/60 second. The
 * first two benchmarks build their tweens outside the timed loop and time RunPass alone; the last
 * one also times the building. The engine is shared, so the first two end with KillAll and leave
 * no load for the next run.
 */
#include "platform/scene/SceneObject.h"
#include "platform/tween/Tween.h"
#include <benchmark/benchmark.h>
#include <memory>
#include <vector>

using namespace Quillmont::Platform;

namespace {

struct Target final : Referable {
    Vec3 Place() const { return place; }
    void SetPlace(Vec3 now) { place = now; }
    Vec3 place;
};

/// One frame of many moves that are under way.
void MoveMany(benchmark::State& state) {
    std::vector<std::unique_ptr<Target>> targets;
    for (int i = 0; i < state.range(0); ++i) {
        targets.push_back(std::make_unique<Target>());
        // Endless loops keep the load constant: a move of one second would otherwise be over after
        // about 60 passes.
        Tweens::Property<&Target::Place, &Target::SetPlace>(*targets.back(), {1, 2, 3}, 1).SetLoops(-1);
    }
    for (auto _ : state) Tweens::RunPass(ETweenPass::Normal, 1 / 60.f, 1 / 60.f);
    Tweens::KillAll();
}
BENCHMARK(MoveMany)->Arg(1000)->Arg(5000);

/// The same with four moves, two callbacks and an interval in a sequence each.
void PlaySequences(benchmark::State& state) {
    std::vector<std::unique_ptr<Target>> targets;
    int calls = 0;
    for (int i = 0; i < state.range(0); ++i) {
        targets.push_back(std::make_unique<Target>());
        Sequence sequence = Sequence::Create();
        for (int k = 0; k < 4; ++k)
            sequence.Append(
                Tweens::Property<&Target::Place, &Target::SetPlace>(*targets.back(), {1.f * k, 2, 3}, 0.3f));
        // The four moves fill 0 to 1.2 s and the interval reaches to 2.2 s, where the second
        // callback sits, so a round takes about 132 passes. The first callback falls into the
        // first move.
        sequence.InsertCallback(0.2f, [&calls] { ++calls; }).AppendInterval(1).AppendCallback([&calls] { ++calls; });
        sequence.SetLoops(-1);
    }
    for (auto _ : state) Tweens::RunPass(ETweenPass::Normal, 1 / 60.f, 1 / 60.f);
    // Has to come before calls leaves scope, for the callbacks hold a reference to it.
    Tweens::KillAll();
}
BENCHMARK(PlaySequences)->Arg(1000);

/// What a swap costs to start and to end.
void BuildAndEnd(benchmark::State& state) {
    Target target;
    for (auto _ : state) {
        Tweens::Property<&Target::Place, &Target::SetPlace>(target, {1, 2, 3}, 0).SetDebugText("Tile::Swap");
        Tweens::RunPass(ETweenPass::Normal, 1 / 60.f, 1 / 60.f);
    }
}
BENCHMARK(BuildAndEnd);

} // namespace
