#include "game/ui/HudEconomyGame.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/flights/HudFlights.h"

namespace Quillmont::Game {

void HudEconomyGame::CompleteFlights() const {
    if (auto* drops = GameHudDropController::TryGet()) drops->CheckDropProcess();
    if (auto* prices = GameHudPriceController::TryGet()) prices->CheckDropProcess();
}

void HudEconomyGame::OfferHardMoney() const { OpenBankWindow({}, {}, false, nullptr, false); }

void HudEconomyGame::ShowHowToEarnSoftMoney() const {
    GameUIController::Get().ShowMetaTutorialOverlay(false, "PriceController:ShowCantPayPrice");
}

void HudEconomyGame::ShowHowToEarnHubMoney() const {
    GameUIController::Get().ShowHubTutorialOverlay("PriceController:ShowCantPayPrice");
}

} // namespace Quillmont::Game
