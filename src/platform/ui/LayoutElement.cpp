/*
 * Keeps the wishes and the ignored flag of one object for the layout above it. Each setter stores
 * its values and marks the layout, even when nothing has changed; `Wish` hands out the three
 * numbers of one axis.
 */
#include "platform/ui/LayoutElement.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(LayoutElement, Component) {
    type.Field("ignored", &LayoutElement::_ignored)
        .Field("minWidth", &LayoutElement::_minWidth)
        .Field("minHeight", &LayoutElement::_minHeight)
        .Field("width", &LayoutElement::_width)
        .Field("height", &LayoutElement::_height)
        .Field("shareX", &LayoutElement::_shareX)
        .Field("shareY", &LayoutElement::_shareY);
}

void LayoutElement::SetIgnored(bool ignored) {
    _ignored = ignored;
    Layouts::Mark(Owner());
}

void LayoutElement::SetMinSize(Vec2 size) {
    _minWidth = size.x;
    _minHeight = size.y;
    Layouts::Mark(Owner());
}

void LayoutElement::SetPreferredSize(Vec2 size) {
    _width = size.x;
    _height = size.y;
    Layouts::Mark(Owner());
}

void LayoutElement::SetShare(Vec2 share) {
    _shareX = share.x;
    _shareY = share.y;
    Layouts::Mark(Owner());
}

bool LayoutElement::IsIgnored(const SceneObject& object) {
    const auto* element = object.Find<LayoutElement>();
    // A disabled element counts as absent here, unlike in the member of the same name, so
    // switching it off brings the object back into the layout.
    return element && element->IsEnabled() && element->_ignored;
}

LayoutWish LayoutElement::Wish(EAxis axis) const {
    return axis == EAxis::X ? LayoutWish{_minWidth, _width, _shareX} : LayoutWish{_minHeight, _height, _shareY};
}

} // namespace Quillmont::Platform
