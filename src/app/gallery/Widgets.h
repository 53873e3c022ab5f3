#pragma once
#include "platform/scene/SceneObject.h"

namespace Quillmont::App {

/// Makes objects from the text of a template. It may use pictures of the game, and the widgets of Widgets.cpp by name.
Platform::SceneObject& MakeFromText(Platform::UiRect& parent, std::string_view text);

} // namespace Quillmont::App
