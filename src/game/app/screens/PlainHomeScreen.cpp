#include "game/app/screens/PlainHomeScreen.h"
#include "game/app/root/AppContent.h"
#include "game/app/screens/ScreenManager.h"
#include "game/app/screens/StartLevelEventData.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/windows/GameWindowManager.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

void PlainHomeScreen::PerformLoad(const ScreenParams& params, Base::Action<> onDone) {
    if (const auto location = std::dynamic_pointer_cast<const LocationScreenParamsForLoad>(params))
        ScreenManager::Get().lastLocationId = _placeId = location->locationId;
    else _placeId = As<DressingScreenParamsForLoad>(params)->npcId;
    onDone();
}

void PlainHomeScreen::PerformBeginDisplaying() {
    const auto home = Platform::Assets::Get<Platform::Template>("PlainHome");
    _place = home->Instantiate(AppContent::Get().Layers().uiLower.TryGet());
    auto& button = _place->FindChild("PlayButton")->Get<Ui::SimpleTextButton>();
    button.SetText(Base::Format("{0} {1}", LocaleLibrary::Text("overlays.welcome.playBtn"),
                                Player::Get().Levels->CurrentLevelOrder()));
    button.AddClickListener(Base::Bind(this, [this](Ui::BaseButton&) { Play(); }));
}

void PlainHomeScreen::Play() {
    if (!IsWorking()) return;
    if (const LevelLibItem* level = Player::Get().Levels->CurrentUsualLevel())
        ScreenManager::Get().TrySwitchToMatch3Screen({.level = level});
    else GameWindowManager::OpenLastLevelWindow(nullptr, false);
}

} // namespace Quillmont::Game
