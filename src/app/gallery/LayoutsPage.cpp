/*
 * Shows the layout components side by side, one card each, with the scenes written as JSON and
 * built by Cards. Two of the cards move: a Breather on the fills card drives both the width of the
 * row's middle tile and the fill of the images from one wave. LayoutsPage builds the cards first
 * and then hands the Breather what it found in them, so the names in the JSON and the lookups
 * there have to agree.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Gallery.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Image.h"
#include "platform/ui/LayoutElement.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

// LayoutsPage looks up the child called Grower by that name and needs a LayoutElement on it, which
// has to come from the Tile template, as only the Image is given here. sizesWidths lets the row
// follow its changing width.
constexpr std::string_view ROW = R"({"extends": "Tray", "components": {
    "RowLayout": {"padding": {"left": 20, "right": 20, "top": 20, "bottom": 20}, "spacing": 14, "sizesWidths": true, "sizesHeights": true, "spreadsHeights": true}},
    "children": [{"name": "A", "template": "Tile"}, {"name": "Grower", "template": "Tile", "components": {"Image": {"color": "#8fe06b"}}}, {"name": "C", "template": "Tile"}]})";
// Negative spacing makes the tiles overlap by 18: three of 72 take 3 * 72 - 2 * 18 = 180. The
// row's size flags are absent here, so the tiles keep widths of 180, 280 and 90, which shows the
// right alignment.
constexpr std::string_view COLUMN = R"({"extends": "Tray", "components": {
    "ColumnLayout": {"padding": {"left": 20, "right": 20, "top": 14, "bottom": 14}, "spacing": -18, "align": [1, 0.5]}},
    "children": [{"name": "A", "template": "Tile", "rect": {"size": [180, 72]}}, {"name": "B", "template": "Tile", "rect": {"size": [280, 72]}}, {"name": "C", "template": "Tile", "rect": {"size": [90, 72]}}]})";
// Both tiles ask for a width of 0, so the room left is split purely by shares, a third to A and
// two thirds to B. The ignored one takes no part and stays at its own anchors.
constexpr std::string_view SHARES = R"({"extends": "Tray", "components": {
    "RowLayout": {"padding": {"left": 20, "right": 20, "top": 20, "bottom": 20}, "spacing": 14, "sizesWidths": true, "sizesHeights": true, "spreadsHeights": true}},
    "children": [{"name": "A", "template": "Tile", "components": {"LayoutElement": {"width": 0, "shareX": 1}}}, {"name": "B", "template": "Tile", "components": {"LayoutElement": {"width": 0, "shareX": 2}}},
                 {"name": "Ignored", "template": "Tile", "rect": {"anchors": "top-right", "size": [70, 70]}, "components": {"Image": {"color": "#ee5a52"}, "LayoutElement": {"ignored": true}}}]})";
// Six tiles make a full row of four and a second row of two, 4 * 78 + 3 * 10 = 342 wide.
constexpr std::string_view GRID =
    R"({"extends": "Tray", "components": {"GridLayout": {"cellSize": [78, 78], "spacing": [10, 10], "align": [0.5, 0.5], "columns": 4}},
    "children": [{"name": "1", "template": "Tile"}, {"name": "2", "template": "Tile"}, {"name": "3", "template": "Tile"}, {"name": "4", "template": "Tile"}, {"name": "5", "template": "Tile"}, {"name": "6", "template": "Tile"}]})";
// The height of 100 is only a start, as the SizeFitter replaces it with the preferred one: the
// wrapped text plus 34 and 44 of padding. The text has 400 - 80 = 320 to wrap in.
constexpr std::string_view BUBBLE = R"({"rect": {"size": [400, 100]}, "components": {
    "Image": {"sprite": "frame-bubble", "mode": "Sliced"}, "SizeFitter": {"height": "Preferred"},
    "ColumnLayout": {"padding": {"left": 40, "right": 40, "top": 34, "bottom": 44}, "sizesWidths": true, "sizesHeights": true, "spreadsWidths": true}},
    "children": [{"name": "Text", "components": {"Label": {"size": 30, "color": "#7b3b2e", "text": "A bubble that is as high as what somebody has to say about the weather."}}}]})";
// No fill amount is given, as the Breather sets it on all six.
constexpr std::string_view FILLS =
    R"({"rect": {"size": [440, 220]}, "components": {"GridLayout": {"cellSize": [130, 100], "spacing": [20, 10], "align": [0.5, 0.5], "columns": 3}},
    "children": [
        {"name": "A", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "Right"}}}, {"name": "B", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "Left"}}},
        {"name": "C", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "Up"}}}, {"name": "D", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "Down"}}},
        {"name": "E", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "Clockwise"}}}, {"name": "F", "components": {"Image": {"sprite": "goal-done", "keepsShape": true, "fillWay": "CounterClockwise"}}}]})";
// In the square of 190, an aspect of 2 gives 190 by 95 inside and 380 by 190 when covering.
constexpr std::string_view ASPECTS = R"({"extends": "Tray", "rect": {"size": [190, 190]}, "children": [
    {"name": "Around", "components": {"Image": {"color": "#ee5a5240"}, "AspectFitter": {"fit": "Cover", "aspect": 2}}},
    {"name": "Inside", "components": {"Image": {"sprite": "frame-card", "mode": "Sliced"}, "AspectFitter": {"fit": "Inside", "aspect": 2}}}]})";

/// Lets the row and the fills breathe, so that it can be seen how everything follows.
class Breather final : public Component {
    COMPONENT(Breather)
public:
    // Sits in the row's card, not below the Breather's own object. OnFrame uses it unchecked, so
    // it has to be set before the first frame.
    Ref<LayoutElement> grower;
    std::vector<Image*> fills; ///< below its own object

private:
    void OnAwake() override { WantFrames(true); }
    void OnFrame() override {
        // Runs smoothly from 0 to 1 and back, once for each pi of time: 0 at time 0, 1 at about
        // 1.57, 0 again at about 3.14. The grower's width thus goes from 60 to 260.
        const float wave = 0.5f - 0.5f * std::cos(static_cast<float>(Time::Now()) * 2);
        grower->SetPreferredSize({60 + 200 * wave, -1});
        for (Image* image : fills) image->SetFill(wave);
    }
};
DECLARE_COMPONENT(Breather, Component) {}

} // namespace

/// Who places and sizes rectangles, and by what.
void LayoutsPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {520, 350}, Cards::ELook::Light);
    SceneObject& row = cards.Add("A row, its middle one grows", ROW);
    cards.Add("A column, lined up at the right", COLUMN);
    cards.Add("Shares of the room, and one ignored", SHARES);
    cards.Add("A grid of four columns", GRID);
    cards.Add("As large as its text", BUBBLE);
    cards.Add("Aspect 2 : 1, inside and around", ASPECTS);
    SceneObject& fills = cards.Add("Filled: each way", FILLS);
    auto& breather = fills.Add<Breather>();
    breather.grower = row.FindChild("Grower")->Get<LayoutElement>();
    // Gathered once, so an image added to the card later would not be filled.
    breather.fills = fills.FindAllInChildren<Image>();
}

} // namespace Quillmont::App
