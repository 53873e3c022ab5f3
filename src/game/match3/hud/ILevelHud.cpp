/*
 * Carries points and lengths from the board's camera to that of the user interface by way of
 * screen pixels, and gathers the panels in play.
 */
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/BoardCamera.h"

namespace Quillmont::Game::M3 {

std::vector<ILevelPanel*> ILevelHud::Panels() {
    std::vector<ILevelPanel*> panels{&ConditionPanel(), &BoostPanel()};
    if (IMegaBoostPanel* megaBoost = MegaBoostPanel()) panels.push_back(megaBoost);
    return panels;
}

Vec3 ILevelHud::FromBoard(Vec3 boardPoint) {
    const Vec3 onScreen = BoardCamera::Get().GetCamera().WorldToScreen(boardPoint);
    const Vec3 place = UiCamera().ScreenToWorld(onScreen);
    return {place.x, place.y, UiUpperLayer().Position().z};
}

// With equal pixel heights, a user interface of size 10 and a board of size 5 give 2.
float ILevelHud::BoardScale() {
    const Camera &ui = UiCamera(), &board = BoardCamera::Get().GetCamera();
    return ui.Size() / ui.PixelRect().height * board.PixelRect().height / board.Size();
}

} // namespace Quillmont::Game::M3
