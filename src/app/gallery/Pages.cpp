#include "app/gallery/Gallery.h"

namespace Quillmont::App {

void RectsPage(const GalleryStage& stage);

std::span<const GalleryPage> GalleryPages() {
    static constexpr GalleryPage PAGES[] = {
        {"rects", RectsPage},
    };
    return PAGES;
}

} // namespace Quillmont::App
