#pragma once
#include "platform/scene/SceneObject.h"
#include <span>

namespace Quillmont::App {

/// Where a page puts what it shows.
struct GalleryStage {
    Platform::UiRect& canvas;   ///< the screen without the bar at its bottom
    Platform::Transform& world; ///< behind the canvas; in its units, from the middle of the screen
};

struct GalleryPage {
    const char* name;
    void (*build)(const GalleryStage& stage);
};

/// All pages in their order. Each module adds its own: one file beside this one, one row in Pages.cpp.
std::span<const GalleryPage> GalleryPages();

/// Shows what the platform can do, a page at a time; the arrow keys and the buttons at the bottom turn the pages.
void ShowGallery(std::string_view firstPage);

} // namespace Quillmont::App
