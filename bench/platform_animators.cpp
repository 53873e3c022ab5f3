/*
 * Measures animated tiles in two situations: a frame in which many are already playing, and the
 * making of 700 new ones with their first frame. Clip, controller and tile template are parsed
 * from text in memory, with Assets answering each lookup. The object names in the template have to
 * match the paths in the clip's tracks, such as "Body/Face".
 */
#include "base/Json.h"
#include "platform/animation/Animator.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Scene.h"
#include "platform/scene/Template.h"
#include <benchmark/benchmark.h>

using namespace Quillmont::Platform;

namespace {

/// One clip for every name.
class Assets final : public IAssetSource {
public:
    std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view) override {
        // The name is ignored, and every kind but a clip gets the controller. The cast gives both
        // branches a common type.
        return kind == EAssetKind::Clip ? std::static_pointer_cast<Asset>(clip) : controller;
    }
    // The clip has to be declared before the controller: members are initialised in this order,
    // and parsing the controller is handed this object to find its clip in.
    std::shared_ptr<Clip> clip = Clip::Parse("Idle", Quillmont::Base::Json::Parse(R"({"length": 1, "loops": true,
        "tracks": {"Body:scale": [[0, 1], [0.3, 1.1], [0.6, 0.95], [1, 1]], "Body:angle": [[0, 0], [0.5, 10], [1, 0]],
                   "Body/Face:y": [[0, 0], [0.5, 0.1], [1, 0]], "Body/Face:scaleY": [[0, 1], [0.9, 1], [0.95, 0.1], [1, 1]],
                   "Shadow:scale": [[0, 1], [0.5, 1.2], [1, 1]]}})"),
                                             *this);
    std::shared_ptr<AnimatorController> controller =
        AnimatorController::Parse("Tile", Quillmont::Base::Json::Parse(R"({"states": {"idle": "Idle"}})"), *this);
};

/// One frame of tiles that all dance.
void AnimateTiles(benchmark::State& state) {
    Assets assets;
    const auto tile = Template::Parse("Tile", Quillmont::Base::Json::Parse(R"({
        "components": {"Animator": {"controller": "Tile"}}, "children": [{"name": "Shadow"},
        {"name": "Body", "children": [{"name": "Face"}]}]})"),
                                      assets);
    // Each tile is given its own value, 0.3 for tile 30, so they don't all start alike.
    for (int i = 0; i < state.range(0); ++i)
        tile->Instantiate().Get<Animator>().Play("idle", static_cast<float>(i) / 100.f);
    for (auto _ : state) Loop::RunFrame(1 / 60.f, false);
    Scenes::Reset();
}
// With 0 tiles the result is the cost of the empty frame, to be subtracted from the others.
BENCHMARK(AnimateTiles)->Arg(0)->Arg(100)->Arg(1000);

/// What a level pays for its pools, first pose included.
void SwitchOnTiles(benchmark::State& state) {
    Assets assets;
    const auto tile = Template::Parse("Tile", Quillmont::Base::Json::Parse(R"({
        "components": {"Animator": {"controller": "Tile"}}, "children": [{"name": "Shadow"},
        {"name": "Body", "children": [{"name": "Face"}]}]})"),
                                      assets);
    for (auto _ : state) {
        for (int i = 0; i < 700; ++i) tile->Instantiate();
        Loop::RunFrame(1 / 60.f, false);
        state.PauseTiming();
        Scenes::Reset();
        state.ResumeTiming();
    }
}
BENCHMARK(SwitchOnTiles);

} // namespace
