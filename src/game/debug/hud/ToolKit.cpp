/*
 * Supplies tool panels with parts made from JSON texts and with pictures computed in code. Make
 * gets a template through Piece, which parses it once and keeps it, and then puts a copy under the
 * parent. While a template is parsed, the kit itself is the asset source, so sprites and other
 * templates named in the text come back through Find to the same two caches. Sprites are painted
 * by Draw from small functions that say how much of a pixel a shape covers. Dragging is handled
 * here too, for the pieces that ask for it.
 */
#include "game/debug/hud/ToolKit.h"
#include "game/debug/hud/DragComponent.h"
#include "platform/assets/Assets.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/Sprite.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Game {

using namespace Platform;

namespace {

// Each pair is the name of a piece and the JSON that Piece parses. Sprites named here must be ones
// that Draw knows, or they come out as null. Paths such as Room/Text tie a component to a child by
// name, so a renamed child needs its path changed as well. LogList builds on List: it removes Rows
// from View and puts Lines there. In the head of a panel the title leaves 80 free at the right for
// a cross 66 wide, so 14 remain between them.
constexpr std::pair<std::string_view, std::string_view> PIECES[] = {
    {"Panel", R"({"rect": {"pivot": [0.5, 1], "size": [680, 100]},
        "components": {"Image": {"sprite": "plate", "mode": "Sliced", "color": "#241a2ef4"}, "DragComponent": {},
                       "SizeFitter": {"height": "Preferred"},
                       "ColumnLayout": {"padding": {"left": 26, "right": 26, "top": 16, "bottom": 26}, "spacing": 14,
                                        "sizesWidths": true, "sizesHeights": true, "spreadsWidths": true}},
        "children": [{"name": "Head", "components": {"LayoutElement": {"height": 66}}, "children": [
            {"name": "Title", "rect": {"anchors": "stretch", "offsets": [0, 0, 80, 0]},
             "components": {"Label": {"size": 36, "minSize": 20, "align": "Left", "color": "#ffd77a"}}},
            {"name": "Close", "rect": {"anchors": "right", "pivot": [1, 0.5], "size": [66, 66]},
             "components": {"Image": {"sprite": "cross", "color": "#ffb3a0"}, "Button": {"travel": 0}}}]}]})"},
    {"Words", R"({"rect": {}, "components": {"Label": {"size": 30, "align": "Left", "color": "#fff6e6"}}})"},
    {"Row",
     R"({"rect": {}, "components": {"RowLayout": {"spacing": 12, "align": [0, 0.5], "sizesWidths": true, "sizesHeights": true,
                                                          "spreadsWidths": true}}})"},
    {"Push", R"({"rect": {"size": [200, 78]},
        "components": {"Image": {"sprite": "plate", "mode": "Sliced"}, "Button": {"face": "Text", "travel": 4},
                       "LayoutElement": {"width": 90, "height": 78, "shareX": 1}},
        "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [12, 6, 12, 6]},
                      "components": {"Label": {"size": 30, "minSize": 15, "color": "#2b2138"}}}]})"},
    {"Field", R"({"rect": {}, "components": {"LayoutElement": {"width": 300, "height": 78, "shareX": 3}},
        "children": [
            {"name": "Caption", "rect": {"anchors": [0, 0, 0.45, 1], "offsets": [0, 4, 12, 4]},
             "components": {"Label": {"size": 28, "minSize": 15, "align": "Left", "color": "#d9c8e8"}}},
            {"name": "Entry", "rect": {"anchors": [0.45, 0, 1, 1], "size": [0, 0]},
             "components": {"Image": {"sprite": "plate", "mode": "Sliced", "color": "#fff6e6"},
                            "TextInput": {"label": "Room/Text", "caret": "Room/Text/Caret"}},
             "children": [{"name": "Room", "rect": {"anchors": "stretch", "offsets": [20, 6, 20, 6]}, "components": {"Mask": {}},
                           "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [2, 0, 6, 0]},
                                         "components": {"Label": {"size": 30, "color": "#2b2138"}},
                                         "children": [{"name": "Caret", "rect": {"pivot": [0, 0.2], "size": [3, 36]},
                                                       "components": {"Image": {"color": "#c2455a"}}}]}]}]}]})"},
    {"Choice", R"({"rect": {}, "components": {"LayoutElement": {"width": 300, "height": 78, "shareX": 1}},
        "children": [
            {"name": "Caption", "rect": {"anchors": [0, 0, 0.45, 1], "offsets": [0, 4, 12, 4]},
             "components": {"Label": {"size": 28, "minSize": 15, "align": "Left", "color": "#d9c8e8"}}},
            {"name": "Entry", "rect": {"anchors": [0.45, 0, 1, 1], "size": [0, 0]},
             "components": {"Image": {"sprite": "plate", "mode": "Sliced", "color": "#fff6e6"},
                            "DropDown": {"label": "Text", "list": "List", "item": "List/Item", "options": ["-"]}},
             "children": [
                {"name": "Text", "rect": {"anchors": "stretch", "offsets": [20, 6, 20, 6]},
                 "components": {"Label": {"size": 30, "minSize": 15, "align": "Left", "color": "#2b2138"}}},
                {"name": "List", "active": false, "rect": {"anchors": "bottom-stretch", "pivot": [0.5, 1], "size": [0, 100]},
                 "components": {"Image": {"sprite": "plate", "mode": "Sliced", "color": "#fff6e6"}, "SizeFitter": {"height": "Preferred"},
                                "ColumnLayout": {"padding": {"left": 8, "right": 8, "top": 10, "bottom": 10},
                                                 "sizesWidths": true, "sizesHeights": true, "spreadsWidths": true}},
                 "children": [{"name": "Item", "active": false,
                     "components": {"Image": {"color": "#ffffff00"}, "Button": {"face": "Text", "travel": 2}, "LayoutElement": {"height": 54}},
                     "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [14, 2, 14, 2]},
                                   "components": {"Label": {"size": 28, "minSize": 15, "align": "Left", "color": "#2b2138"}}}]}]}]}]})"},
    {"List", R"({"rect": {},
        "components": {"Image": {"sprite": "plate", "mode": "Sliced", "color": "#120c18e0"}, "LayoutElement": {"height": 520},
                       "ScrollView": {"viewport": "View", "horizontal": false, "verticalBar": "Bar"}},
        "children": [
            {"name": "View", "rect": {"anchors": "stretch", "offsets": [12, 10, 34, 10]}, "components": {"Mask": {}},
             "children": [{"name": "Rows", "rect": {"anchors": "top-stretch", "pivot": [0.5, 1], "size": [0, 0]},
                 "components": {"SizeFitter": {"height": "Preferred"},
                                "ColumnLayout": {"spacing": 4, "sizesWidths": true, "sizesHeights": true, "spreadsWidths": true}}}]},
            {"name": "Bar", "rect": {"anchors": "right-stretch", "pivot": [1, 0.5], "position": [-10, 0], "size": [14, -24]},
             "components": {"Image": {"color": "#ffffff22"}, "Scrollbar": {"handle": "Handle"}},
             "children": [{"name": "Handle", "rect": {"anchors": "stretch", "size": [0, 0]}, "components": {"Image": {"color": "#ffffff99"}}}]}]})"},
    {"LogList", R"({"extends": "List", "components": {"InfiniteScroll": {"itemTemplate": "LogLine"}},
        "children": [{"name": "View", "children": [{"name": "Rows", "remove": true},
                      {"name": "Lines", "rect": {"anchors": "top-stretch", "pivot": [0.5, 1], "size": [0, 0]}}]}]})"},
    {"LogLine", R"({"rect": {"size": [100, 62]},
        "components": {"Image": {"color": "#00000059"}, "Button": {"travel": 0}, "ConsoleItemView": {"label": "Text", "button": "", "copyBtn": "Copy"}},
        "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [10, 2, 10, 2]},
                      "components": {"Label": {"size": 24, "minSize": 14, "align": "Left", "overflow": "Cut"}}},
                     {"name": "Copy", "active": false, "rect": {"anchors": "right", "pivot": [1, 0.5], "position": [-4, 0], "size": [110, 54]},
                      "components": {"Image": {"sprite": "plate", "mode": "Sliced"}, "Button": {"face": "Text", "travel": 2}},
                      "children": [{"name": "Text", "rect": {"anchors": "stretch", "size": [0, 0]},
                                    "components": {"Label": {"text": "Copy", "size": 24, "color": "#2b2138"}}}]}]})"},
    {"Node", R"({"rect": {"size": [196, 196]}, "components": {"Image": {"sprite": "disc"}, "Button": {"travel": 0}},
        "children": [{"name": "Icon", "rect": {"anchors": "stretch", "offsets": [40, 40, 40, 40]}, "components": {"Image": {"keepsShape": true}}},
                     {"name": "Title", "rect": {"anchors": "stretch", "offsets": [16, 40, 16, 40]},
                      "components": {"Label": {"size": 34, "minSize": 14, "color": "#2b2138"}}}]})"},
    {"RootNode",
     R"({"rect": {"size": [210, 210]}, "components": {"Image": {"sprite": "disc", "color": "#ffd77a"}, "Button": {"travel": 0}},
        "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [16, 40, 16, 40]},
                      "components": {"Label": {"size": 40, "minSize": 16, "color": "#2b2138"}}}]})"},
    {"OpenButton", R"({"rect": {"anchors": "left", "pivot": [0, 0.5], "position": [10, -330], "size": [84, 84]},
        "components": {"Image": {"sprite": "target"}, "Button": {"travel": 0}, "DragComponent": {}}})"},
};

/// How much of a point's pixel a shape covers, from its signed distance to the edge.
float Cover(float inside) { return std::clamp(inside + 0.5f, 0.0f, 1.0f); }

/// White, for images that colour it.
std::shared_ptr<const Texture> Paint(const char* name, int size, float (*cover)(Vec2 fromMiddle, float radius)) {
    Pixels pixels(size, size);
    // Shapes get the radius in pixels, half the side, so one function serves for any size.
    const float radius = static_cast<float>(size) / 2;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            // Measured from the centre of the pixel, hence the half. With size 192 the columns run
            // from -95.5 to 95.5, so a shape comes out the same on both sides of the middle.
            const Vec2 at{static_cast<float>(x) + 0.5f - radius, static_cast<float>(y) + 0.5f - radius};
            // All four channels get the same byte, so colour fades together with alpha at the
            // edge. The cover has to lie between 0 and 1 to fit: 0.5 gives 127.5, rounded to 128,
            // and 1 gives 255.
            std::fill_n(pixels.At(x, y), 4, static_cast<std::uint8_t>(std::lround(255 * cover(at, radius))));
        }
    return std::make_shared<Texture>(name, std::move(pixels));
}

// The distance to the edge is positive inside. With radius 96, a point 95.75 from the middle is
// 0.25 inside and covered by 0.75, while one exactly on the edge gets 0.5; this makes the rim
// smooth.
float Disc(Vec2 at, float radius) { return Cover(radius - at.Length()); }
// A disc with a smaller one taken out. With radius 96 the hole has radius 76.8: at 90 from the
// middle the result is 1 - 0, at 50 it is 1 - 1. The inner disc never covers more than the outer,
// so the result is not negative.
float Ring(Vec2 at, float radius) { return Disc(at, radius) - Disc(at, radius * 0.8f); }
// The two may be added because they do not meet: with radius 96 the inner disc ends at 43.2 and
// the ring begins at 76.8. If they overlapped, the sum could pass 1 and no longer fit the byte in
// Paint.
float Target(Vec2 at, float radius) { return Ring(at, radius) + Disc(at, radius * 0.45f); }
float CrossMark(Vec2 at, float radius) {
    // The distance to the nearer of the two diagonals; 0.7071 is one over the square root of two.
    // For (10, 4) the differences are 6 and 14, so the distance is 6 * 0.7071, about 4.2.
    const float aside = std::min(std::abs(at.x - at.y), std::abs(at.x + at.y)) * 0.7071f;
    // The smaller cover keeps only what is in both the bars and the disc. With radius 96 the bars
    // reach 9.6 to each side of a diagonal, and the disc cuts them off at 52.8 from the middle.
    return std::min(Cover(radius * 0.1f - aside), Disc(at, radius * 0.55f));
}

// Makes a new picture at every call; Find is what keeps them. The names are compared one by one,
// and an unknown one gives null instead of an error.
std::shared_ptr<Sprite> Draw(std::string_view name) {
    constexpr int SIZE = 192, CORNER = 22;
    // For pictures shown as a whole, without borders. It captures nothing: SIZE is a constant, and
    // the shape comes in as a plain function pointer.
    const auto whole = [](const char* title, float (*cover)(Vec2, float)) {
        return std::make_shared<Sprite>(Paint(title, SIZE, cover));
    };
    if (name == "disc") return whole("disc", Disc);
    if (name == "ring") return whole("ring", Ring);
    if (name == "target") return whole("target", Target);
    if (name == "cross") return whole("cross", CrossMark);
    if (name != "plate") return nullptr;
    // The plate is a disc of 44 by 44 with borders of 21, so 2 pixels are left in the middle to be
    // stretched. The corners stay round at whatever size the plate is drawn, and a bigger CORNER
    // makes them rounder. Floats, because Rect and Borders are filled from them in braces.
    constexpr float EDGE = CORNER - 1, ALL = 2 * CORNER;
    return std::make_shared<Sprite>("plate", Paint("plate", 2 * CORNER, Disc), Rect{0, 0, ALL, ALL}, Vec2{0.5f, 0.5f},
                                    Borders{EDGE, EDGE, EDGE, EDGE});
}

} // namespace

DECLARE_COMPONENT(DragComponent, Component) {}

void DragComponent::OnDrag(const PointerEvent& event) {
    const Canvas* canvas = Canvas::RootOf(Owner());
    // Without a canvas above it there is no scale to convert by, so the object stays where it is.
    if (!canvas) return;
    // The pointer's movement is turned into the units of the canvas, so that the object keeps up
    // with the pointer: at scale 2, a movement of 10 shifts it by 5.
    const Vec2 way = event.movement * (1 / canvas->ScaleFactor());
    // Added to the present position, so each event must carry only the movement since the last
    // one. Depth is left alone.
    GetTransform().SetLocalPosition(GetTransform().LocalPosition() + Vec3{way.x, way.y, 0});
}

// Answers for the kit as an asset source. Templates and sprites come only from here, even when the
// name is unknown; all other kinds are passed on to the shared assets.
std::shared_ptr<Asset> ToolKit::Find(EAssetKind kind, std::string_view name) {
    if (kind == EAssetKind::Template) return Piece(name);
    if (kind != EAssetKind::Sprite) return Assets::All().Find(kind, name);
    auto found = _pictures.find(name);
    // A null from Draw is stored as well, so an unknown name is tried once and then answered from
    // the map.
    if (found == _pictures.end()) found = _pictures.emplace(name, Draw(name)).first;
    return found->second;
}

std::shared_ptr<const Sprite> ToolKit::Picture(std::string_view name) {
    // The cast needs no check at run time, since for this kind Find returns only what _pictures
    // holds. Null stays null.
    return std::static_pointer_cast<Sprite>(Find(EAssetKind::Sprite, name));
}

// An unknown name throws here, unlike an unknown picture, and nothing is stored for it.
std::shared_ptr<Template> ToolKit::Piece(std::string_view name) {
    const auto found = _pieces.find(name);
    if (found != _pieces.end()) return found->second;
    const auto text = std::ranges::find(PIECES, name, &std::pair<std::string_view, std::string_view>::first);
    if (text == std::end(PIECES)) throw Base::Error("the tools have no piece " + std::string(name));
    // Parsing may come back to this method for another piece, as LogList needs List. A piece must
    // therefore not lead back to itself: it is stored only after parsing, so the lookup above
    // would not stop the circle.
    const auto made = Template::Parse(std::string(name), Base::Json::Parse(text->second), *this);
    // Looked up afresh by emplace, because the map may have grown during the parsing.
    return _pieces.emplace(name, made).first->second;
}

// The template is shared and stays as it is; only the copy belongs to the parent.
SceneObject& ToolKit::Make(std::string_view piece, Transform& parent) { return Piece(piece)->Instantiate(&parent); }

} // namespace Quillmont::Game
