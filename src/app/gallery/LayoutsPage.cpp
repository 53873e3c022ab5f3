#include "app/gallery/UiStage.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Image.h"
#include "platform/ui/LayoutElement.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr std::string_view PAGE = R"({
    "rect": {"anchors": "stretch", "offsets": [20, 90, 20, 60]},
    "components": {"GridLayout": {"cellSize": [500, 340], "spacing": [20, 20], "align": [0.5, 0.6]}},
    "children": [
        {"name": "A row, its middle one grows", "template": "Exhibit", "children": [{"name": "Row", "template": "Tray", "components": {
            "RowLayout": {"padding": {"left": 20, "right": 20, "top": 20, "bottom": 20}, "spacing": 14, "sizesWidths": true, "sizesHeights": true, "spreadsHeights": true}},
            "children": [{"name": "A", "template": "Tile"}, {"name": "Grower", "template": "Tile", "components": {"Image": {"color": "#8fe06b"}}}, {"name": "C", "template": "Tile"}]}]},
        {"name": "A column, lined up at the right", "template": "Exhibit", "children": [{"name": "Column", "template": "Tray", "components": {
            "ColumnLayout": {"padding": {"left": 20, "right": 20, "top": 14, "bottom": 14}, "spacing": -18, "align": [1, 0.5]}},
            "children": [{"name": "A", "template": "Tile", "rect": {"size": [180, 72]}}, {"name": "B", "template": "Tile", "rect": {"size": [280, 72]}}, {"name": "C", "template": "Tile", "rect": {"size": [90, 72]}}]}]},
        {"name": "As large as its text", "template": "Exhibit", "children": [{"name": "Bubble", "rect": {"size": [380, 100]}, "components": {
            "Image": {"sprite": "frame-bubble", "mode": "Sliced"}, "SizeFitter": {"height": "Preferred"},
            "ColumnLayout": {"padding": {"left": 40, "right": 40, "top": 34, "bottom": 44}, "sizesWidths": true, "sizesHeights": true, "spreadsWidths": true}},
            "children": [{"name": "Text", "components": {"Label": {"size": 30, "color": "#7b3b2e", "text": "A bubble that is as high as what somebody has to say about the weather."}}}]}]},
        {"name": "Filled: each way", "template": "Exhibit", "children": [{"name": "Fills", "rect": {"size": [440, 220], "position": [0, -20]}, "components": {
            "GridLayout": {"cellSize": [130, 100], "spacing": [20, 16], "align": [0.5, 0.5], "columns": 3}},
            "children": [
                {"name": "A", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "Right"}}}, {"name": "B", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "Left"}}},
                {"name": "C", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "Up"}}}, {"name": "D", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "Down"}}},
                {"name": "E", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "Clockwise"}}}, {"name": "F", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "CounterClockwise"}}}]}]},
        {"name": "Aspect 2 : 1, inside and around", "template": "Exhibit", "children": [{"name": "Frame", "template": "Tray", "rect": {"size": [200, 200]}, "children": [
            {"name": "Around", "components": {"Image": {"color": "#ee5a5240"}, "AspectFitter": {"fit": "Cover", "aspect": 2}}},
            {"name": "Inside", "components": {"Image": {"sprite": "frame-card", "mode": "Sliced"}, "AspectFitter": {"fit": "Inside", "aspect": 2}}}]}]},
        {"name": "Cut by turned and soft masks", "template": "Exhibit", "children": [
            {"name": "Turned", "rect": {"position": [-110, -20], "size": [150, 150]}, "components": {"Mask": {}}, "angles": 30, "children": [{"name": "P", "angles": -30, "rect": {"size": [170, 180]}, "components": {"Image": {"sprite": "button-close"}}}]},
            {"name": "Soft", "rect": {"position": [110, -20], "size": [180, 180]}, "components": {"Mask": {"softness": [50, 50]}}, "children": [{"name": "P", "rect": {"size": [240, 240]}, "components": {"Image": {"color": "#3fae4a"}}}]}]}
    ]})";

/// Lets the row and the fills breathe, so that it can be seen how everything follows.
class Breather final : public Component {
    COMPONENT(Breather)
    void OnAwake() override {
        WantFrames(true);
        OnFrame();
    }
    void OnFrame() override {
        const float wave = 0.5f - 0.5f * std::cos(static_cast<float>(Time::Now()) * 2);
        Owner().FindDescendant("Grower")->Get<LayoutElement>().SetPreferredSize({60 + 200 * wave, -1});
        for (Image* image : Owner().FindDescendant("Fills")->FindAllInChildren<Image>()) image->SetFill(wave);
    }
};
DECLARE_COMPONENT(Breather, Component) {}

} // namespace

void LayoutsPage(const GalleryStage& stage) {
    SceneObject& page = MakeFromText(OpenUiStage(stage), PAGE);
    NameExhibits(page);
    page.Add<Breather>();
}

} // namespace Quillmont::App
