/*
 * Catalogues the offer windows by what the opener must supply. Some entries carry a fixed BankType
 * and take just a callback; others get the type with each call, and the pass offers also need the
 * battle pass itself. Functions stand in front of the entries whose arguments must be looked up or
 * kept in agreement, so prefer them to the raw entries.
 */
#pragma once
#include "game/player/library/BankType.h"
#include "game/shell/WindowEntry.h"

/// Special offers. Those that name their type have a bundle of their own.
namespace Quillmont::Game {

using OfferEntry = WindowEntry<BankType, Base::Action<>>;
using PassOfferEntry = WindowEntry<std::shared_ptr<BattlePass>, BankType, Base::Action<>>;

// Neither a source nor a type is named, so only the callback is left for the opener.
inline constexpr WindowEntry<Base::Action<>> OpenDecorSkinConversionSpecialOfferWindow{
    "DecorSkinConversionSpecialOfferWindow"};
// The type comes from the caller at each call and is not part of the entry.
inline constexpr OfferEntry OpenBattlePassSpecialOfferWindow{"BattlePassSpecialOfferWindow"};
inline constexpr OfferEntry OpenDoubleBattleSpecialPassOfferWindow{"DoubleBattlePassSpecialOfferWindow"};
// Calling this directly means finding the pass oneself; OpenBattlePassExtensionSpecialOfferWindow
// derives it from the type, so the two cannot disagree.
inline constexpr PassOfferEntry BattlePassExtensionSpecialOfferWindowEntry{"BattlePassExtensionSpecialOfferWindow"};
inline constexpr PassOfferEntry BattlePassSaleSpecialOfferWindowEntry{"BattlePassSaleSpecialOfferWindow"};
/// The type says for which of the two battle passes it is.
Ui::Window* OpenBattlePassExtensionSpecialOfferWindow(BankType type, Base::Action<> onClose, bool useQueue);
// Takes the pass from the type in the same way as the extension above; a type that belongs to
// neither pass gives the window a null one.
Ui::Window* OpenBattlePassSaleSpecialOfferWindow(BankType type, Base::Action<> onClose, bool useQueue);
// The type is fixed in the entry, so openers cannot pass a wrong one and the window receives only
// the callback.
inline constexpr WindowEntry<Base::Action<>> OpenDoubleSpecialOfferWindow{"DoubleSpecialOfferWindow",
                                                                          BankType::DoubleSpecialOffer};
inline constexpr WindowEntry<Base::Action<>> OpenTripleSpecialOfferWindow{"TripleSpecialOfferWindow",
                                                                          BankType::TripleSpecialOffer};
// Knows the source but not the type. The function below builds its own asset description, which
// includes the type given by the caller.
inline constexpr OfferEntry NpcSkinConversionSpecialOfferWindowEntry{"NpcSkinConversionSpecialOfferWindow",
                                                                     EWindowSource::Offer};
// With needDisposeWindowsAsset set, disposal of the window's asset is tried before the opening.
Ui::Window* OpenNpcSkinConversionSpecialOfferWindow(BankType bankType, Base::Action<> onClose,
                                                    bool needDisposeWindowsAsset, bool useQueue);
// The opener's name leaves out part of the window name; the string is what identifies the window.
inline constexpr WindowEntry<Base::Action<>> OpenMoneyBoxWindow{"MoneyBoxSpecialOfferWindow", BankType::MoneyBox};
inline constexpr WindowEntry<Base::Action<>> OpenUnicornPiggyBankWindow{"UnicornPiggyBankSpecialOfferWindow",
                                                                        BankType::PiggyBank};
inline constexpr WindowEntry<Base::Action<>> OpenAfkSpecialOfferWindow{"AfkSpecialOfferWindow", BankType::AFK};
inline constexpr WindowEntry<Base::Action<>> OpenBoostsSpecialOfferWindow{"BoostsSpecialOfferWindow",
                                                                          BankType::BoostsOffer};
inline constexpr WindowEntry<Base::Action<>> OpenCascadeSpecialWindow{"CascadeSpecialOfferWindow", BankType::Cascade};
// The type stands in the entry and is also an argument of the window. The function below passes
// the same value, which keeps both in step.
inline constexpr OfferEntry CoinsForBeginnersSpecialOfferWindowEntry{"CoinsForBeginnersSpecialOfferWindow",
                                                                     BankType::CoinsForBeginners};
Ui::Window* OpenCoinsForBeginnersSpecialOfferWindow(Base::Action<> onClose, bool useQueue);

// Their offers rest: nothing but the gallery opens them.
inline constexpr OfferEntry OpenSpecialOfferWindow{"SpecialOfferWindow"};
// Needs no type from the caller, unlike the OfferEntry ones around it.
inline constexpr WindowEntry<Base::Action<>> OpenSubscriptionOfferWindow{"SubscriptionOfferWindow"};
inline constexpr OfferEntry OpenDecorPlusNpcSkinSpecialOfferWindow{"DecorPlusNpcSkinSpecialOfferWindow"};
inline constexpr WindowEntry<Base::Action<>> OpenSimpleSpecialOfferWindow{"SimpleSpecialOfferWindow"};
inline constexpr WindowEntry<Base::Action<>> OpenDoubleSpecialOfferWithSkinWindow{"DoubleSpecialOfferWithSkinWindow"};
// Two callbacks of the same type follow each other, so the compiler will not notice if they are
// swapped.
inline constexpr WindowEntry<BankType, Base::Action<>, Base::Action<>> OpenWithImageSpecialOfferWindow{
    "WithImageSpecialOfferWindow"};

} // namespace Quillmont::Game
