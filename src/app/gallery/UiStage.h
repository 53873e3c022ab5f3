#pragma once
#include "app/gallery/Gallery.h"
#include "platform/assets/Asset.h"

namespace Quillmont::App {

/// A canvas with a camera of its own that always has the shape of the screen, for pages that flow.
Platform::UiRect& OpenUiStage(const GalleryStage& stage);

/// Makes objects from the text of a template. It may use pictures of the game, and the widgets of Widgets.cpp by name.
Platform::SceneObject& MakeFromText(Platform::UiRect& parent, std::string_view text);

/// Writes the names of a page's exhibits over them.
void NameExhibits(const Platform::SceneObject& page);

/// The text of a widget template; empty when there is none.
std::string_view WidgetText(std::string_view name);

} // namespace Quillmont::App
