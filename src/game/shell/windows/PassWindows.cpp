/*
 * Opens battle pass windows whose names depend on the pass. IWindowGame gives the names for a
 * pass, they go into a WindowAsset together with a plain pointer to that pass, and the entry opens
 * that asset in place of its default one. The shared pointer itself moves on to the window as an
 * argument.
 */
#include "game/shell/windows/PassWindows.h"
#include "core/logging/Debug.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/shell/windows/WindowText.h"

namespace Quillmont::Game {

Ui::Window* OpenBattlePassWindow(PassRef battlePass, const std::string& placeTag, const std::string& openedFromTag,
                                 Base::Action<> onClose, bool useQueue) {
    // The pass window is refused while either of these is in use.
    if (GameWindowManager::IsInUse("QuestWindow") || GameWindowManager::IsInUse("StartLevelWindow")) {
        Core::Debug::LogError("MG-03894: Opening BP window while having QuestWindow/StartLevelWindow opened");
        // Even a refused opening reports its end, so whoever waits for the close goes on. The null
        // result tells callers that there is no window.
        onClose();
        return nullptr;
    }
    const IWindowGame::PassWindows names = IWindowGame::Get().WindowsOf(battlePass.get());
    // Built before battlePass is moved below; after the move, get() would give null.
    const WindowAsset asset{names.windowName, EWindowSource::Pass, {}, battlePass.get(), names.windowTemplate};
    return BattlePassWindowEntry.Open(asset, useQueue, placeTag, std::move(battlePass), std::move(onClose),
                                      openedFromTag);
}

Ui::Window* OpenBattlePassBuyWindow(PassRef battlepass, Base::Action<> onBuy, const std::string& openedFromTag,
                                    bool useQueue) {
    const std::string name = IWindowGame::Get().WindowsOf(battlepass.get()).buyWindowName;
    // The name belongs to the pass, while the template is the same for all passes.
    const WindowAsset asset{name, EWindowSource::Pass, {}, battlepass.get(), "BattlePassBuyWindow"};
    return BattlePassBuyWindowEntry.Open(asset, useQueue, std::move(battlepass), openedFromTag, std::move(onBuy));
}

Ui::Window* OpenBattlePassCharacterCardWindow(PassRef battlePass) {
    const WindowAsset asset{"BattlePassCharacterCardWindow", EWindowSource::Pass, {}, battlePass.get()};
    // Passes false for useQueue, as callers get no choice here.
    return BattlePassCharacterCardWindowEntry.Open(asset, false, std::move(battlePass));
}

Ui::Window* OpenPendingBattlePassDropsWindow(Base::Action<> callback, bool useQueue) {
    // Borrows the purchase restoring window and changes only its texts.
    return RestorePurchaseWindowEntry(WindowText("pendingBattlePassDrops.title"),
                                      WindowText("pendingBattlePassDrops.description"), std::move(callback), useQueue);
}

} // namespace Quillmont::Game
