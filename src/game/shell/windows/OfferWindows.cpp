/*
 * Opens the offers that need something looked up or prepared first. The battle pass offers find
 * their pass from the bank type, the skin conversion may drop its asset beforehand, and the
 * beginners' coins have their type filled in.
 */
#include "game/shell/windows/OfferWindows.h"
#include "game/shell/GameWindowManager.h"

namespace Quillmont::Game {
namespace {

// Extension and sale types of the same length lead to the same pass. Other types give null, which
// the callers hand to the window unchecked, so a new pass offer type needs its case here.
std::shared_ptr<BattlePass> PassOf(BankType offer) {
    const IWindowGame& game = IWindowGame::Get();
    switch (offer) {
    case BankType::RegularBPExtension:
    case BankType::RegularSaleBPOffer:
        return game.RegularBattlePass();
    case BankType::ShortBPExtension:
    case BankType::ShorSaleBPOffer:
        return game.ShortBattlePass();
    default:
        return nullptr;
    }
}

} // namespace

Ui::Window* OpenBattlePassExtensionSpecialOfferWindow(BankType type, Base::Action<> onClose, bool useQueue) {
    return BattlePassExtensionSpecialOfferWindowEntry(PassOf(type), type, std::move(onClose), useQueue);
}

Ui::Window* OpenBattlePassSaleSpecialOfferWindow(BankType type, Base::Action<> onClose, bool useQueue) {
    return BattlePassSaleSpecialOfferWindowEntry(PassOf(type), type, std::move(onClose), useQueue);
}

Ui::Window* OpenNpcSkinConversionSpecialOfferWindow(BankType bankType, Base::Action<> onClose,
                                                    bool needDisposeWindowsAsset, bool useQueue) {
    constexpr std::string_view NAME = "NpcSkinConversionSpecialOfferWindow";
    // Must come before Open, which asks for an asset of the same name.
    if (needDisposeWindowsAsset) GameWindowManager::TryDisposeWindowAsset(NAME);
    // The type is given twice: in the asset description and as the window's own argument.
    return OfferEntry::Open({NAME, EWindowSource::Offer, bankType}, useQueue, bankType, std::move(onClose));
}

Ui::Window* OpenCoinsForBeginnersSpecialOfferWindow(Base::Action<> onClose, bool useQueue) {
    return CoinsForBeginnersSpecialOfferWindowEntry(BankType::CoinsForBeginners, std::move(onClose), useQueue);
}

} // namespace Quillmont::Game
