#include "app/gallery/Cards.h"
#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "platform/tween/Tween.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

/// A ribbon along the top, a button along the bottom, a badge in a corner, and an inset that fills the rest.
constexpr std::string_view WINDOW =
    R"({"scale": 0.5, "rect": {}, "components": {"Image": {"sprite": "frame-window", "mode": "Sliced"}}, "children": [
    {"name": "Inset", "rect": {"anchors": "stretch", "offsets": [50, 170, 50, 90]}, "components": {"Image": {"sprite": "frame-inset", "mode": "Sliced"}}},
    {"name": "Ribbon", "rect": {"anchors": "top-stretch", "size": [40, 130]}, "components": {"Image": {"sprite": "ribbon-red", "mode": "Sliced"}}},
    {"name": "Button", "rect": {"anchors": [0.5, 0, 1, 0], "pivot": [1, 0], "position": [-50, 50], "size": [-50, 100]}, "components": {"Image": {"sprite": "button-green-medium", "mode": "Sliced"}}},
    {"name": "Badge", "rect": {"anchors": "bottom-left", "position": [100, 100], "size": [70, 70]}, "components": {"Image": {"sprite": "badge-blue", "mode": "Sliced"}}}]})";

UiRect& AddWindow(Cards& cards, std::string_view name, Vec2 size) {
    UiRect& window = cards.Add(name, WINDOW).GetRect();
    window.SetAnchoredPosition({0, -18});
    window.SetSize(size);
    return window;
}

} // namespace

/// Anchors, offsets and pivots: the parts of a window keep to their sides, whatever its size.
void RectsPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {560, 440});
    AddWindow(cards, "Broad", {940, 500});
    AddWindow(cards, "High", {400, 620});
    AddWindow(cards, "Small", {440, 440});
    UiRect& breathing = AddWindow(cards, "Never the same", {420, 420});
    Tweens::Size(breathing, {960, 620}, 1.5f).SetEase(EEase::InOutSine).SetLoops(-1, ELoopKind::BackAndForth);
}

} // namespace Quillmont::App
