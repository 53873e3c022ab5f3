/*
 * Opens the windows around buying. The bank and the extra turns need a connection; without one an
 * internet alert opens in their place and the caller gets null.
 */
#include "game/shell/windows/ShopWindows.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/shell/windows/WindowText.h"

namespace Quillmont::Game {

Ui::Window* OpenBankWindow(const std::string& bankPlaceTag, const std::string& metaPlaceTag, bool fromRestartWindow,
                           Base::Action<Ui::BaseWindow&> callBackIfNotOpen, bool useQueue) {
    if (Core::InternetChecker::IsConnectionAvailable())
        return BankWindowEntry(bankPlaceTag, metaPlaceTag, fromRestartWindow, useQueue);
    // Null is returned although an alert is open, so `callBackIfNotOpen` is how a caller learns
    // that it has closed. With a connection that callback is dropped.
    OpenInternetAlertWindow(nullptr, useQueue)->OnceClosed(std::move(callBackIfNotOpen));
    return nullptr;
}

Ui::Window* OpenBuyTurnsWindow(const BankLibItem* bankItem, Base::Action<const Drops&> onBuy, bool useQueue) {
    if (Core::InternetChecker::IsConnectionAvailable())
        return BuyTurnsWindowEntry(bankItem, std::move(onBuy), useQueue);
    Core::Debug::LogWarning("Internet not available");
    // `onBuy` is not called here: the caller sees only the null.
    OpenInternetAlertWindow(nullptr, useQueue);
    return nullptr;
}

Ui::Window* OpenPurchaseFailedWindow(Base::Action<> onClose, bool useQueue) {
    // Borrows the argument list of the alert entry but opens another template, so the arguments
    // must stay in the alert's order.
    return decltype(AlertWindowEntry)::Open({"PurchaseFailedWindow"}, useQueue, WindowText("bank_canceled.header"),
                                            WindowText("bank_canceled.text"), WindowText("bank_canceled.button"),
                                            nullptr, nullptr, true, std::move(onClose), true);
}

} // namespace Quillmont::Game
