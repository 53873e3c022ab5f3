/*
 * Carries out the economy's wishes on the screen: it finishes flights, shows presents and leads to
 * the bank or to tutorials about earning. Flights and presents allow for controllers that are not
 * there, whereas the two tutorials need GameUIController to exist.
 */
#include "game/ui/HudEconomyGame.h"
#include "core/process/SerialProcess.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/hud/IHudGame.h"

namespace Quillmont::Game {

void HudEconomyGame::CompleteFlights() const {
    if (auto* drops = GameHudDropController::TryGet()) drops->CheckDropProcess();
    if (auto* prices = GameHudPriceController::TryGet()) prices->CheckDropProcess();
}

void HudEconomyGame::ShowPresent(const Drops& drops, Base::Action<> onDone) const {
    auto* windows = GameWindowManager::TryGet();
    // Who has gone on to a level sees the counters later.
    if (!windows || !GameUIController::TryGet() || !IHudGame::Get().CurrentMainScreen())
        return IEconomyGame::ShowPresent(drops, std::move(onDone));
    if (drops.IsEmpty()) return onDone();
    // Holds its own copy of the drops, because as a step of a chain it may run after the caller's
    // reference has ended. If the HUD is gone by then, it answers at once and the chain goes on.
    const auto show = [drops](Base::Action<> onShown) {
        if (!GameUIController::TryGet()) return onShown();
        GameUIController::Get().ShowReward(
            {.drops = drops, .onDone = std::move(onShown), .dropManagement = Reward::DropManagement::Fake});
    };
    // With a chain already there the present is shown directly; otherwise it becomes the single
    // step of a new one, and onDone waits for that chain.
    if (windows->HasWindowsChain()) return show(std::move(onDone));
    auto chain = std::make_shared<Core::SerialProcess>();
    chain->AddAsyncAction(show);
    windows->BeginWindowChainProcess(std::move(chain), std::move(onDone));
}

void HudEconomyGame::OfferHardMoney() const { OpenBankWindow({}, {}, false, nullptr, false); }

void HudEconomyGame::ShowHowToEarnSoftMoney() const {
    GameUIController::Get().ShowMetaTutorialOverlay(false, "PriceController:ShowCantPayPrice");
}

void HudEconomyGame::ShowHowToEarnHubMoney() const {
    GameUIController::Get().ShowHubTutorialOverlay("PriceController:ShowCantPayPrice");
}

} // namespace Quillmont::Game
