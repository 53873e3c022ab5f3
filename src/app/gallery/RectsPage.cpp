#include "app/gallery/Exhibits.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

/// Keeps a picture as large as its object's rectangle.
class Skin final : public Component {
    COMPONENT(Skin)
public:
    void Wear(const char* picture) { _picture = AddFrame(GetTransform(), picture, {}, Owner().GetRect().Size()); }

private:
    void OnAwake() override { WantRectChanges(); }
    void OnRectChanged() override {
        const Rect rect = Owner().GetRect().LocalRect();
        _picture->SetSize(rect.Size() / Sprite::PIXELS_PER_UNIT);
        _picture->GetTransform().SetLocalPosition(rect.Center());
    }
    Ref<SpriteRenderer> _picture;
};
DECLARE_COMPONENT(Skin, Component) {}

UiRect& AddPart(UiRect& parent, const char* picture, Vec2 min, Vec2 max) {
    SceneObject& part = SceneObject::Create(picture, &parent);
    part.GetRect().SetAnchors(min, max);
    part.Add<Skin>().Wear(picture);
    return part.GetRect();
}

/// A ribbon along the top, a button along the bottom, a badge in a corner, and an inset that fills the rest.
UiRect& AddWindow(UiRect& parent, Vec2 place, Vec2 size) {
    UiRect& window = AddPart(parent, "frame-window", {0.5f, 0.5f}, {0.5f, 0.5f});
    window.SetAnchoredPosition(place);
    window.SetSize(size);

    UiRect& inset = AddPart(window, "frame-inset", {0, 0}, {1, 1});
    inset.SetOffsetMin({50, 170});
    inset.SetOffsetMax({-50, -90});

    UiRect& ribbon = AddPart(window, "ribbon-red", {0, 1}, {1, 1});
    ribbon.SetSizeDelta({40, 130});

    UiRect& button = AddPart(window, "button-green-medium", {0.5f, 0}, {1, 0});
    button.SetPivot({1, 0});
    button.SetAnchoredPosition({-50, 50});
    button.SetSizeDelta({-50, 100});

    UiRect& badge = AddPart(window, "badge-blue", {0, 0}, {0, 0});
    badge.SetSize({70, 70});
    badge.SetAnchoredPosition({100, 100});
    return window;
}

} // namespace

/// Anchors, offsets and pivots: the parts of a window keep to their sides, whatever its size.
void RectsPage(const GalleryStage& stage) {
    AddWindow(stage.canvas, {0, 640}, {940, 420});
    AddWindow(stage.canvas, {-270, 40}, {400, 600});
    AddWindow(stage.canvas, {270, 40}, {440, 460});
    UiRect& breathing = AddWindow(stage.canvas, {0, -610}, {500, 400});
    Tweens::Size(breathing, {940, 540}, 1.5f).SetEase(EEase::InOutSine).SetLoops(-1, ELoopKind::BackAndForth);
}

} // namespace Quillmont::App
