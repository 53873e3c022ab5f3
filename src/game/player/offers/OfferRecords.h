#pragma once
#include "game/player/save/OfferData.h"

/// What the save tells of offers.
namespace Quillmont::Game::OfferRecords {

using Save::SpecialOfferData;
using Save::SpecialOfferItem;
using ItemState = SpecialOfferItem::ItemState;
using ItemStates = std::vector<ItemState>;

/// A new one for a type that has none. The next call may move it.
SpecialOfferItem& GetOffer(SpecialOfferData& data, BankType type);
/// Takes away one entry, or adds one even when there is one already.
void ChangeLastActiveOffersMainBankId(SpecialOfferData& data, int bankId, bool add);

/// Of 0 for an item of which nothing was counted yet.
ItemState FindState(const ItemStates& states, int itemId);
/// Counts from now on.
ItemState& TakeState(ItemStates& states, int itemId);
/// During the present show.
inline bool IsBought(const ItemState& state) { return state.buyCount > state.fullBuyCount; }

} // namespace Quillmont::Game::OfferRecords
