#pragma once
#include "game/shell/WindowEntry.h"

namespace Quillmont::Game {

struct BankLibItem;
struct Drops;

inline constexpr WindowEntry<std::string, std::string, bool> BankWindowEntry{"BankWindow"};
/// Without a connection an alert opens instead, and the callback hears when that has closed.
Ui::Window* OpenBankWindow(const std::string& bankPlaceTag, const std::string& metaPlaceTag, bool fromRestartWindow,
                           Base::Action<Ui::BaseWindow&> callBackIfNotOpen, bool useQueue);
inline constexpr WindowEntry<const BankLibItem*, Base::Action<const Drops&>> BuyTurnsWindowEntry{"BuyTurnsWindow"};
Ui::Window* OpenBuyTurnsWindow(const BankLibItem* bankItem, Base::Action<const Drops&> onBuy, bool useQueue);
/// Nothing was paid. For who tried to buy with real money.
Ui::Window* OpenPurchaseFailedWindow(Base::Action<> onClose, bool useQueue);
/// What was paid for and never arrived: a title and a description.
inline constexpr WindowEntry<std::string, std::string, Base::Action<>> RestorePurchaseWindowEntry{
    "RestorePurchaseWindow"};

} // namespace Quillmont::Game
