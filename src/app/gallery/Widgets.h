#pragma once
#include "base/Callback.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::App {

/// Makes objects from the text of a template. It may use pictures of the game, and the widgets of Widgets.cpp by name.
Platform::SceneObject& MakeFromText(Platform::UiRect& parent, std::string_view text);

/// Writes the name of a menu's button on it, and what it does.
void AddAction(Platform::SceneObject& menu, std::string_view name, Base::Action<> action);

} // namespace Quillmont::App
