#pragma once
#include "platform/scene/SceneObject.h"
#include <span>

namespace Quillmont::App {

/// Where a page puts what it shows. Both spaces have their origin in the middle of the screen.
struct GalleryStage {
    Platform::Transform& world; ///< 10.8 x 19.2 world units
    Platform::UiRect& canvas;   ///< 1080 x 1920 canvas units, drawn over the world
};

struct GalleryPage {
    const char* name;
    void (*build)(const GalleryStage& stage);
};

/// All pages in their order. Each module adds its own: one file beside this one, one row in Pages.cpp.
std::span<const GalleryPage> GalleryPages();

/// Shows what the platform can do, a page at a time; the arrow keys and taps on the bottom edge turn the pages.
void ShowGallery(std::string_view firstPage);

} // namespace Quillmont::App
