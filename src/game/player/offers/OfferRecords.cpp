/*
 * Looks entries up by linear search in the save's vectors. GetOffer and TakeState append a missing
 * entry, while FindState answers a copy and leaves the save unchanged.
 */
#include "game/player/offers/OfferRecords.h"
#include <algorithm>

namespace Quillmont::Game {

OfferRecords::SpecialOfferItem& OfferRecords::GetOffer(SpecialOfferData& data, BankType type) {
    const auto found = std::ranges::find(data.offers, type, &SpecialOfferItem::type);
    if (found != data.offers.end()) return *found;
    data.offers.emplace_back().type = type;
    return data.offers.back();
}

void OfferRecords::ChangeLastActiveOffersMainBankId(SpecialOfferData& data, int bankId, bool add) {
    auto& ids = data.lastActiveOffersMainBankIds;
    // Removal takes the first match only: 5, 7, 5 without 5 becomes 7, 5. An unknown id changes
    // nothing.
    if (add) ids.push_back(bankId);
    else if (const auto found = std::ranges::find(ids, bankId); found != ids.end()) ids.erase(found);
}

OfferRecords::ItemState OfferRecords::FindState(const ItemStates& states, int itemId) {
    const auto found = std::ranges::find(states, itemId, &ItemState::itemId);
    return found == states.end() ? ItemState{itemId} : *found;
}

OfferRecords::ItemState& OfferRecords::TakeState(ItemStates& states, int itemId) {
    const auto found = std::ranges::find(states, itemId, &ItemState::itemId);
    // The reference points into the vector, so a later append may invalidate it.
    return found == states.end() ? states.emplace_back(ItemState{itemId}) : *found;
}

} // namespace Quillmont::Game
