/*
 * Ties the label, its text and its skin picture to the field names under which a scene supplies
 * them.
 */
#include "game/ui/windows/BackgroundContent.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(BackgroundContent, Component) {
    type.Field("label", &BackgroundContent::_label)
        .Field("labelText", &BackgroundContent::_labelText)
        .Field("labelSkinImg", &BackgroundContent::_labelSkinImg);
}

} // namespace Quillmont::Game
