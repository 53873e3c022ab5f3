/*
 * Shows a home place as one instantiated template and lets the HUD and the helper do the rest.
 * Loading takes the place id from the params and remembers whether the player returns; that flag
 * later chooses how the HUD enters. The helper's hooks enclose the HUD switch when work begins.
 */
#include "game/app/screens/PlainHomeScreen.h"
#include "game/app/root/AppContent.h"
#include "game/app/screens/ScreenManager.h"
#include "game/ui/GameUIController.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

void PlainHomeScreen::PerformLoad(const ScreenParams& params, Base::Action<> onDone) {
    // A location also becomes the one to return to after a level. A dressing screen leaves that id
    // alone, since its own id names an NPC.
    if (const auto location = std::dynamic_pointer_cast<const LocationScreenParamsForLoad>(params))
        ScreenManager::Get().lastLocationId = _placeId = location->locationId;
    else _placeId = As<DressingScreenParamsForLoad>(params)->npcId;
    _helper.OnLoad(*As<MainScreenParamsForLoad>(params));
    _isReturn = As<MainScreenParamsForLoad>(params)->returningToScreen;
    onDone();
}

void PlainHomeScreen::PerformBeginDisplaying() {
    const auto home = Platform::Assets::Get<Platform::Template>("PlainHome");
    _place = home->Instantiate(AppContent::Get().Layers().decorBubbles.TryGet());
}

void PlainHomeScreen::PerformBeginWork() {
    using enum GameUIController::ScreenEnterType;
    _helper.OnBeforeBeginWork();
    if (auto* hud = GameUIController::TryGet()) hud->SwitchToMain(_isReturn ? Return : Enter);
    _helper.OnAfterBeginWork();
}

void PlainHomeScreen::PerformEndWork() {
    _helper.OnBeforeEndWork();
    if (auto* hud = GameUIController::TryGet()) hud->SwitchToEmpty();
}

} // namespace Quillmont::Game
