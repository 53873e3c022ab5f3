/*
 * Registers the touch switch as a field and takes the local rectangle from the owner's rect.
 */
#include "platform/ui/Graphic.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(Graphic, Renderer) { type.Field("catchesTouches", &Graphic::_catchesTouches); }

Rect Graphic::LocalRect() const { return Owner().GetRect().LocalRect(); }

} // namespace Quillmont::Platform
