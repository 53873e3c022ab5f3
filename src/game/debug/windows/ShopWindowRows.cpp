/*
 * Lists the debug rows of the shop windows and builds a sample pack for the one that sells turns.
 */
#include "game/debug/windows/WindowRows.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/shell/windows/ShopWindows.h"

namespace Quillmont::Game {
namespace {

const BankLibItem* SomePack() {
    // Static, so the returned pointer stays valid after the call. The pack is built once, at the
    // first call, and keeps the title text it got then.
    static const BankLibItem PACK = [] {
        BankLibItem pack;
        pack.title = LocaleLibrary::Text("windows.bank.bestPrice");
        for (const DropItem& item : {DropItem::Boost(BoostLibrary::ID_EXTRA_MOVES, 2), DropItem::Boost(4, 1),
                                     DropItem::Money(CurrencyLibrary::HARD_ID, 50)})
            pack.drop.push_back(item.ConvertToDropData());
        return pack;
    }();
    return &PACK;
}

} // namespace

std::vector<WindowRow> ShopWindowRows() {
    return {
        WINDOW_ROW(OpenBuyTurnsWindow, SomePack()),
        WINDOW_ROW(OpenBankWindow),
        WINDOW_ROW(OpenPurchaseFailedWindow),
    };
}

} // namespace Quillmont::Game
