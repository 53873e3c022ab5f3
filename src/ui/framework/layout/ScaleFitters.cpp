/*
 * Scales elements to the room they have. ParentScaleFitter measures anew when it is enabled or its
 * rectangle changes, whereas ChildrenFitter computes one scale on start and then restores it every
 * frame.
 */
#include "ui/framework/layout/ScaleFitters.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(ParentScaleFitter, Component) {}

void ParentScaleFitter::Fit() {
    const UiRect& own = Owner().GetRect();
    const SceneObject* parent = own.Parent() ? &own.Parent()->Owner() : nullptr;
    if (!parent || !parent->TryRect() || own.Size().x <= 0 || own.Size().y <= 0) return;
    const Vec2 room = parent->GetRect().Size();
    // The smaller ratio keeps both sides inside: a 400 by 200 element in an 800 by 600 parent gets
    // 2, not 3, so it may also grow.
    const float scale = std::min(room.x / own.Size().x, room.y / own.Size().y);
    GetTransform().SetLocalScale({scale, scale, scale});
}

DECLARE_COMPONENT(ChildrenFitter, Component) {
    type.Field("baseWidth", &ChildrenFitter::_baseWidth)
        .Field("baseHeight", &ChildrenFitter::_baseHeight)
        .Field("scaleByCanvas", &ChildrenFitter::_scaleByCanvas)
        .Field("scaleUpwards", &ChildrenFitter::_scaleUpwards);
}

void ChildrenFitter::OnStart() {
    if (_baseWidth <= 0 && _baseHeight <= 0) throw Base::Error("Child fitter must have at least one non zero field");
    const SceneObject* measured = _scaleByCanvas ? Scenes::FindObject("UICanvas") : &Owner();
    if (!measured) return;
    const float scale = FittingScale(measured->GetRect().Size());
    _scale = {scale, scale, 1};
    WantFrames(true);
    OnFrame();
}

/// Whatever else scales the element does not last.
void ChildrenFitter::OnFrame() {
    if (GetTransform().LocalScale() != _scale) GetTransform().SetLocalScale(_scale);
}

float ChildrenFitter::FittingScale(Vec2 size) const {
    // With both lengths given, _scaleUpwards has no say and the element may grow.
    if (_baseWidth > 0 && _baseHeight > 0) return std::min(size.x / _baseWidth, size.y / _baseHeight);
    const float scale = _baseWidth > 0 ? size.x / _baseWidth : size.y / _baseHeight;
    // For a base width of 2000, 1600 gives 0.8, while 2500 gives 1, or 1.25 with _scaleUpwards.
    return scale < 1 || _scaleUpwards ? scale : 1;
}

} // namespace Quillmont::Ui
