#include "app/gallery/Gallery.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

UiRect& AddBox(UiRect& parent, Vec2 min, Vec2 max, const char* color) {
    SceneObject& box = SceneObject::Create("Box", &parent);
    box.GetRect().SetAnchors(min, max);
    auto& renderer = box.Add<SpriteRenderer>();
    renderer.SetSprite(std::make_shared<Sprite>(Texture::White()));
    renderer.SetMode(ESpriteMode::Sliced);
    renderer.SetColor(*ParseHexColor(color));
    return box.GetRect();
}

void Fill(UiRect& box) { box.Owner().Get<SpriteRenderer>().SetSize(box.Size()); }

/// A frame with a bar along each side, a badge in each corner and a stretched middle.
void AddFrame(UiRect& parent, Vec2 place, Vec2 size) {
    UiRect& frame = AddBox(parent, {0.5f, 0.5f}, {0.5f, 0.5f}, "#f3d2a2");
    frame.SetAnchoredPosition(place);
    frame.SetSize(size);
    Fill(frame);
    UiRect& middle = AddBox(frame, {0, 0}, {1, 1}, "#fff3dc");
    middle.SetOffsetMin({40, 40});
    middle.SetOffsetMax({-40, -100});
    Fill(middle);
    UiRect& ribbon = AddBox(frame, {0, 1}, {1, 1}, "#ee5a52");
    ribbon.SetPivot({0.5f, 1});
    ribbon.SetAnchoredPosition({0, -15});
    ribbon.SetSizeDelta({-80, 70});
    Fill(ribbon);
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
        UiRect& badge = AddBox(frame, corner, corner, "#3fae4a");
        badge.SetSize({50, 50});
        badge.SetLocalAngles({0, 0, 45});
        Fill(badge);
    }
}

} // namespace

/// Anchors, offsets and pivots: the same frame in four sizes, its parts keep to their sides.
void RectsPage(const GalleryStage& stage) {
    AddFrame(stage.canvas, {0, 600}, {900, 420});
    AddFrame(stage.canvas, {-250, 50}, {400, 560});
    AddFrame(stage.canvas, {250, 50}, {300, 300});
    AddFrame(stage.canvas, {0, -600}, {960, 500});
}

} // namespace Quillmont::App
