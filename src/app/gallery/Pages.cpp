#include "app/gallery/Gallery.h"

namespace Quillmont::App {

void DrawingPage(const GalleryStage& stage);
void ParticlesPage(const GalleryStage& stage);
void RectsPage(const GalleryStage& stage);
void TextPage(const GalleryStage& stage);

std::span<const GalleryPage> GalleryPages() {
    static constexpr GalleryPage PAGES[] = {
        {"rects", RectsPage},
        {"drawing", DrawingPage},
        {"text", TextPage},
        {"particles", ParticlesPage},
    };
    return PAGES;
}

} // namespace Quillmont::App
