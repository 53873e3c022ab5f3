/*
 * Lists the gallery's pages by name in one fixed table that GalleryPages hands out. Each entry
 * pairs a name with the function that fills a GalleryStage for it; the functions are declared here
 * and defined elsewhere.
 */
#include "app/gallery/Gallery.h"

namespace Quillmont::App {

// Each signature has to match its definition exactly, namespace included, or the program won't
// link. A new page needs a declaration here and an entry in the table.
void DrawingPage(const GalleryStage& stage);
void MaterialsPage(const GalleryStage& stage);
void ParticlesPage(const GalleryStage& stage);
void RectsPage(const GalleryStage& stage);
void TextPage(const GalleryStage& stage);
void EasingsPage(const GalleryStage& stage);
void TweensPage(const GalleryStage& stage);
void AnimatorsPage(const GalleryStage& stage);
void SoundsPage(const GalleryStage& stage);
void ControlsPage(const GalleryStage& stage);
void LayoutsPage(const GalleryStage& stage);
void TouchesPage(const GalleryStage& stage);
void FramesPage(const GalleryStage& stage);
void WindowsPage(const GalleryStage& stage);
void PanelsPage(const GalleryStage& stage);
void OverlaysPage(const GalleryStage& stage);
void WidgetsPage(const GalleryStage& stage);
void PeoplePage(const GalleryStage& stage);
void HudPage(const GalleryStage& stage);
void HomePage(const GalleryStage& stage);
void PassesPage(const GalleryStage& stage);
void EventsPage(const GalleryStage& stage);

std::span<const GalleryPage> GalleryPages() {
    // Static, so that the returned span still points at living entries after the call. Their order
    // is the order in which callers walk the pages, whatever the order of the declarations above.
    static constexpr GalleryPage PAGES[] = {
        {"rects", RectsPage},       {"drawing", DrawingPage},     {"materials", MaterialsPage},
        {"text", TextPage},         {"particles", ParticlesPage}, {"easings", EasingsPage},
        {"tweens", TweensPage},     {"animators", AnimatorsPage}, {"sounds", SoundsPage},
        {"controls", ControlsPage}, {"layouts", LayoutsPage},     {"touches", TouchesPage},
        {"frames", FramesPage},     {"windows", WindowsPage},     {"widgets", WidgetsPage},
        {"panels", PanelsPage},     {"overlays", OverlaysPage},   {"people", PeoplePage},
        {"hud", HudPage},           {"home", HomePage},           {"passes", PassesPage},
        {"events", EventsPage},
    };
    return PAGES;
}

} // namespace Quillmont::App
