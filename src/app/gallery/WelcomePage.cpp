#include "app/gallery/Exhibits.h"

namespace Quillmont::App {

/// What ./play shows for as long as there is no game.
void WelcomePage(const GalleryStage& stage) {
    Platform::Transform& canvas = stage.canvas;
    AddFrame(canvas, "frame-window", {0, 0}, {900, 760});
    AddText(canvas, "Maple Grove", GameText(110), {0, 210}, {800, 160});
    AddText(canvas, "There is no game to play yet. Turn the pages with the arrow keys to see what it will be made of.",
            GameText(46), {0, -60}, {740, 300});
}

} // namespace Quillmont::App
