// What a level makes before its first frame: some 700 copies of its templates, all of them in turn.
#include "game/match3/LevelStage.h"
#include <benchmark/benchmark.h>

namespace Quillmont::Game::M3 {
namespace {

void CloneALevelsTemplates(benchmark::State& state) {
    const LevelStage stage;
    // The bundle loads over several frames, so frames are run until it is done and only then is
    // the list of templates taken.
    const auto bundle = Bundle::Open(Files::ShippedFolder() + "/bundles/MainM3.bundle");
    const auto loading = bundle->LoadAll(EAssetKind::Template);
    while (!loading->IsDone()) Loop::RunFrame(0, false);
    const auto templates = bundle->Loaded(EAssetKind::Template);
    SceneObject& layer = SceneObject::Create("Layer");
    int objects = 0;
    for (auto _ : state) {
        // The index wraps round the list, so with 300 templates copy 301 is made from the second
        // one. The bundle must hold at least one template, as the remainder is taken by their
        // number.
        for (std::size_t i = 0; i < 700; ++i)
            static_cast<const Template&>(*templates[i % templates.size()]).Instantiate(&layer.GetTransform());
        state.PauseTiming();
        objects = 0;
        // The callback only counts: the comma operator drops the number and returns false. The
        // count starts from 0 in each iteration, so the counter reports one batch.
        layer.Walk(true, [&objects](const SceneObject&) { return ++objects, false; });
        layer.DestroyChildren();
        Loop::RunFrame(0, false);
        state.ResumeTiming();
    }
    state.counters["templates"] = static_cast<double>(templates.size());
    state.counters["objects"] = objects;
}
BENCHMARK(CloneALevelsTemplates)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Quillmont::Game::M3
