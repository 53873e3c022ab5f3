/*
 * Measures copying a small tree of views whose component has fields of many kinds: text, colour,
 * numbers, references and a list. The component type is registered first, the template is parsed
 * once, and the copies are made in the timed loop.
 */
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Scene.h"
#include <benchmark/benchmark.h>

namespace Quillmont::Platform {
namespace {

/// As many fields as a usual view has.
class Part : public Component {
    COMPONENT(Part)
    std::string _text;
    Color _color;
    int _order = 0;
    float _size = 0;
    Ref<Part> _other;
    std::shared_ptr<const Template> _asset;
    std::vector<Ref<SceneObject>> _nodes;
};
DECLARE_COMPONENT(Part, Component) {
    type.Field("text", &Part::_text).Field("color", &Part::_color).Field("order", &Part::_order);
    type.Field("size", &Part::_size).Field("other", &Part::_other).Field("asset", &Part::_asset);
    type.Field("nodes", &Part::_nodes);
}

// No asset is ever found, which is enough because the text below names none.
struct NoAssets final : IAssetSource {
    std::shared_ptr<Asset> Find(EAssetKind, std::string_view) override { return nullptr; }
};

// The root, Body, Icon, Count, Glow and Shadow make six nodes, each with a Part. The root's refers
// to nodes by path, so each copy has links within its own tree to set up.
constexpr const char* TEXT =
    R"({"components": {"Part": {"other": "Body/Icon", "nodes": ["Body", "Glow"]}}, "children": [
    {"name": "Body", "components": {"Part": {"text": "body"}}, "children": [
        {"name": "Icon", "components": {"Part": {"color": "#ff0000"}}}, {"name": "Count", "components": {"Part": {"order": 3}}}]},
    {"name": "Glow", "active": false, "components": {"Part": {}}}, {"name": "Shadow", "components": {"Part": {}}}]})";

/// What a level makes before its first frame: some 700 views of six nodes each.
void CloneALevelsViews(benchmark::State& state) {
    // Has to come before the parsing, because the text names the component by its type.
    ComponentTypes::Add(Part::StaticType());
    NoAssets assets;
    const auto made = Template::Parse("View", Base::Json::Parse(TEXT), assets);
    for (auto _ : state) {
        for (int i = 0; i < 700; ++i) made->Instantiate();
        state.PauseTiming();
        Scenes::Reset();
        state.ResumeTiming();
    }
}
BENCHMARK(CloneALevelsViews)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Quillmont::Platform
