/*
 * Draws one quad with the chosen part of a texture over the object's rectangle, refilling its mesh
 * at each draw, and nothing without a loaded texture.
 */
#include "platform/ui/RawImage.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

DECLARE_COMPONENT(RawImage, Graphic) { type.Field("texture", &RawImage::_texture).Field("uvRect", &RawImage::_uvRect); }

void RawImage::Draw(Painter& painter) {
    if (!_texture || _texture->IsUnloaded()) return;
    _mesh.Clear();
    _mesh.AddQuad(LocalRect(), _uvRect, {});
    painter.Draw(_mesh, GetTransform().ToWorld(), _texture.get());
}

} // namespace Quillmont::Platform
