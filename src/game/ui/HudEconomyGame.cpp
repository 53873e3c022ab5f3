#include "game/ui/HudEconomyGame.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/windows/GameWindowManager.h"

namespace Quillmont::Game {

void HudEconomyGame::CompleteFlights() const {
    if (auto* drops = GameHudDropController::TryGet()) drops->CheckDropProcess();
    if (auto* prices = GameHudPriceController::TryGet()) prices->CheckDropProcess();
}

void HudEconomyGame::OfferHardMoney() const { GameWindowManager::OpenBankWindow({}, {}, false, nullptr, false); }

} // namespace Quillmont::Game
