/*
 * Lists the debug rows of the offer windows, with a BankType as sample for the openers that are
 * given one.
 */
#include "game/debug/windows/WindowRows.h"
#include "game/shell/windows/OfferWindows.h"

namespace Quillmont::Game {

std::vector<WindowRow> OfferWindowRows() {
    // OpenSpecialOfferWindow appears twice with different bank types. The macro takes a row's name
    // from the operation, so a second use would repeat the same name; the ConversionEvent row is
    // therefore written out by hand with its own name, while its function calls OpenRow just as
    // the macro does.
    return {
        WINDOW_ROW(OpenDecorSkinConversionSpecialOfferWindow),
        WINDOW_ROW(OpenBattlePassSpecialOfferWindow),
        WINDOW_ROW(OpenDoubleBattleSpecialPassOfferWindow),
        WINDOW_ROW(OpenBattlePassExtensionSpecialOfferWindow),
        WINDOW_ROW(OpenBattlePassSaleSpecialOfferWindow),
        WINDOW_ROW(OpenDoubleSpecialOfferWindow),
        WINDOW_ROW(OpenTripleSpecialOfferWindow),
        WINDOW_ROW(OpenNpcSkinConversionSpecialOfferWindow, BankType::NpcSkinConversion),
        WINDOW_ROW(OpenMoneyBoxWindow),
        WINDOW_ROW(OpenUnicornPiggyBankWindow),
        WINDOW_ROW(OpenAfkSpecialOfferWindow),
        WINDOW_ROW(OpenBoostsSpecialOfferWindow),
        WINDOW_ROW(OpenCascadeSpecialWindow),
        WINDOW_ROW(OpenCoinsForBeginnersSpecialOfferWindow),
        WINDOW_ROW(OpenSubscriptionOfferWindow),
        WINDOW_ROW(OpenSpecialOfferWindow, BankType::Conversion),
        {"OpenSpecialOfferWindowWithoutParts",
         [](bool useQueue) { OpenRow(OpenSpecialOfferWindow, useQueue, BankType::ConversionEvent); }},
        WINDOW_ROW(OpenDecorPlusNpcSkinSpecialOfferWindow, BankType::DecorPlusNpcSkin),
        WINDOW_ROW(OpenSimpleSpecialOfferWindow),
        WINDOW_ROW(OpenDoubleSpecialOfferWithSkinWindow),
        WINDOW_ROW(OpenWithImageSpecialOfferWindow, BankType::WithImage),
    };
}

} // namespace Quillmont::Game
