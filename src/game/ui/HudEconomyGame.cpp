#include "game/ui/HudEconomyGame.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/GameUIController.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/rewards/DropPictures.h"
#include "game/ui/windows/GameWindowManager.h"

namespace Quillmont::Game {

void HudEconomyGame::CompleteFlights() const {
    if (auto* drops = GameHudDropController::TryGet()) drops->CheckDropProcess();
    if (auto* prices = GameHudPriceController::TryGet()) prices->CheckDropProcess();
}

void HudEconomyGame::OfferHardMoney() const { GameWindowManager::OpenBankWindow({}, {}, false, nullptr, false); }

/// By playing: so the window leads to the next level.
void HudEconomyGame::ShowHowToEarnSoftMoney() const {
    const auto play = [] {
        if (auto* windows = GameWindowManager::TryGet()) windows->CloseAllWindows(false);
        GameUIController::Get().TryShowLevelStartWindow("HudEconomyGame::ShowHowToEarnSoftMoney", true, nullptr);
    };
    GameWindowManager::AlertWindowEntry(LocaleLibrary::Text("windows.notEnoughKeys.title"),
                                        LocaleLibrary::Text("windows.notEnoughKeys.description_1"),
                                        LocaleLibrary::Text("windows.notEnoughKeys.playButton"), play,
                                        MainPicture("meta_money"), true, nullptr, true, false);
}

} // namespace Quillmont::Game
