/*
 * Sizes an object by what its content wishes, or by a fixed ratio of width to height. The setters
 * store values and mark the layout; the rects change in `SizeItself`, which is called for one axis
 * at a time.
 */
#include "platform/ui/Fitters.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(SizeFitter, LayoutPart) {
    type.Field("width", &SizeFitter::_width).Field("height", &SizeFitter::_height);
}

void SizeFitter::SetFit(EFit width, EFit height) {
    _width = width;
    _height = height;
    Layouts::Mark(Owner());
}

void SizeFitter::SizeItself(EAxis axis) {
    const EFit fit = axis == EAxis::X ? _width : _height;
    if (fit == EFit::Free) return;
    const LayoutWish wish = Layouts::WishOf(Owner(), axis);
    SetLength(Owner().GetRect(), axis, fit == EFit::Min ? wish.min : wish.preferred);
}

DECLARE_COMPONENT(AspectFitter, LayoutPart) {
    type.Field("fit", &AspectFitter::_fit).Field("aspect", &AspectFitter::_aspect);
}

void AspectFitter::SetFit(EFit fit) {
    _fit = fit;
    Layouts::Mark(Owner());
}

void AspectFitter::SetAspect(float aspect) {
    _aspect = aspect;
    Layouts::Mark(Owner());
}

void AspectFitter::SizeItself(EAxis axis) {
    UiRect& rect = Owner().GetRect();
    // Guards the divisions by `_aspect` further on.
    if (_aspect <= 0) return;
    if (_fit == EFit::Inside || _fit == EFit::Cover) {
        // `FitParent` sets both lengths at once, so acting for one of the two axes is enough.
        if (axis == EAxis::Y) FitParent(rect);
    } else if (_fit == EFit::Width && axis == EAxis::X) {
        SetLength(rect, axis, rect.Size().y * _aspect);
    } else if (_fit == EFit::Height && axis == EAxis::Y) {
        SetLength(rect, axis, rect.Size().x / _aspect);
    }
}

/// Stretched over the parent, so that it hears of that one's changes.
void AspectFitter::FitParent(UiRect& rect) const {
    const UiRect* parent = rect.Parent() ? rect.Parent()->Owner().TryRect() : nullptr;
    if (!parent) return;
    const Vec2 room = parent->Size();
    // Room of 200 by 100 with aspect 1 is wider than needed: Inside goes by the height and gives
    // 100 by 100, Cover by the width and gives 200 by 200.
    const bool byWidth = (room.x < room.y * _aspect) == (_fit == EFit::Inside);
    const Vec2 size = byWidth ? Vec2{room.x, room.x / _aspect} : Vec2{room.y * _aspect, room.y};
    // Each value is written only where it differs, so a rect that already fits is left untouched.
    if (rect.AnchorMin() != Vec2{0, 0} || rect.AnchorMax() != Vec2{1, 1}) rect.SetAnchors({0, 0}, {1, 1});
    if (rect.AnchoredPosition() != Vec2()) rect.SetAnchoredPosition({});
    if (rect.Size() != size) rect.SetSize(size);
}

} // namespace Quillmont::Platform
