/*
 * Ties text names to members of the drawing components, one block a type, through `type`. What is
 * not listed here, such as a renderer's overrides, gets no name from these blocks. The strings
 * stand apart from the members, so renaming a member leaves its text name as it was.
 */
#include "platform/draw/Renderer.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/SortingGroup.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(DrawPart, Component) {}

DECLARE_COMPONENT(Renderer, DrawPart) {
    type.Field("sortingLayer", &Renderer::_sortingLayer)
        .Field("order", &Renderer::_order)
        .Field("color", &Renderer::_color)
        .Field("material", &Renderer::_material);
}

// A group is no renderer, so it inherits neither field from there and names its own.
DECLARE_COMPONENT(SortingGroup, DrawPart) {
    type.Field("sortingLayer", &SortingGroup::_sortingLayer).Field("order", &SortingGroup::_order);
}

DECLARE_COMPONENT(Canvas, DrawPart) {
    type.Field("camera", &Canvas::_camera)
        .Field("sortingLayer", &Canvas::_sortingLayer)
        .Field("order", &Canvas::_order)
        .Field("ownOrder", &Canvas::_ownOrder);
}

DECLARE_COMPONENT(CanvasGroup, DrawPart) {
    type.Field("alpha", &CanvasGroup::alpha)
        .Field("interactable", &CanvasGroup::interactable)
        .Field("blocksTouches", &CanvasGroup::blocksTouches)
        .Field("ignoresParents", &CanvasGroup::ignoresParents);
}

DECLARE_COMPONENT(Mask, DrawPart) {
    type.Field("shape", &Mask::shape).Field("showsPicture", &Mask::showsPicture).Field("softness", &Mask::softness);
}

} // namespace Quillmont::Platform
