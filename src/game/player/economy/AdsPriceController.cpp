/*
 * Counts the ads watched towards a price in two places: _known holds the live states that open
 * transactions share, and _saved points at the records inside the player's save. ReloadData must
 * run before anything that touches the save. GetTransaction hands out a state without registering
 * a new one; the first WatchAd or Reset passes it through Share and then updates the save. A
 * temporary transaction counts on a copy of its own.
 */
#include "game/player/economy/AdsPriceController.h"
#include "base/Text.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {

void AdsPriceController::ReloadData(Save::PlayerData& data) {
    _saved = &data.adTransactions;
    _known.clear();
    // Copies, not pointers into the save: Store and RemoveFromSave move the elements of that
    // vector while transactions still hold their state.
    for (const Save::AdTransaction& state : *_saved) _known.push_back(std::make_shared<Save::AdTransaction>(state));
}

void AdsPriceController::Clear() {
    _saved = nullptr;
    _known.clear();
}

AdsPriceController::State AdsPriceController::Find(const std::string& id) const {
    const auto found = std::ranges::find(
        _known, id, [](const State& state) -> const auto& { return state->id; });
    return found == _known.end() ? nullptr : *found;
}

AdsPriceController::State AdsPriceController::Share(const State& state) {
    // Two transactions may each start with a fresh state for one id. The first to count registers
    // its own and the second takes that over, so their ads add up.
    if (State known = Find(state->id)) return known;
    _known.push_back(state);
    return state;
}

void AdsPriceController::Store(const Save::AdTransaction& state) {
    const auto stored = std::ranges::find(*_saved, state.id, &Save::AdTransaction::id);
    if (stored == _saved->end()) _saved->push_back(state);
    else *stored = state;
}

void AdsPriceController::RemoveFromSave(const std::string& id) {
    std::erase_if(*_saved, [&id](const Save::AdTransaction& state) { return state.id == id; });
}

AdsPriceController::Transaction AdsPriceController::GetTransaction(const std::string& id, int price, bool reset,
                                                                   bool temporary) {
    State state = Find(id);
    if (!state) state = std::make_shared<Save::AdTransaction>(Save::AdTransaction{id, price, 0});
    if (reset) {
        *state = {id, price, 0};
        RemoveFromSave(id);
    }
    if (temporary) state = std::make_shared<Save::AdTransaction>(*state); // what it counts is nobody else's
    return {*this, std::move(state), temporary};
}

void AdsPriceController::RemoveTransaction(const std::string& id) {
    // The id may be the string inside the removed state. WatchAd's transaction still owns that
    // state, so the id outlives this line.
    std::erase(_known, Find(id));
    RemoveFromSave(id);
}

void AdsPriceController::Transaction::WatchAd() {
    if (Complete()) return;
    if (!_isTemporary) _state = _owner->Share(_state);
    ++_state->watchedAds;
    if (_isTemporary) return;
    // At a price of 3, two ads store 1 and 2; the third removes the record, while this transaction
    // keeps its state and reads as complete.
    if (Complete()) _owner->RemoveTransaction(_state->id);
    else _owner->Store(*_state);
    _owner->DispatchInternalDataChanged();
}

void AdsPriceController::Transaction::Reset(int price) {
    if (!_isTemporary) _state = _owner->Share(_state);
    _state->price = price;
    _state->watchedAds = 0;
    if (_isTemporary) return;
    _owner->RemoveFromSave(_state->id);
    _owner->DispatchInternalDataChanged();
}

std::string AdsPriceController::GetId(const BankLibItem& pack) { return Base::Format("bank_{0}", pack.id); }
std::string AdsPriceController::GetId(const MarketLibItem& item) { return Base::Format("market_{0}", item.id); }
std::string AdsPriceController::GetId(int battlePassId, int number) {
    // The second underscore keeps pairs apart: 1 and 12 give bp_1_12, 11 and 2 give bp_11_2.
    return Base::Format("bp_{0}_{1}", battlePassId, number);
}
std::string AdsPriceController::GetId(const DecorSkinLibItem& skin) { return Base::Format("skin_decor_{0}", skin.id); }
std::string AdsPriceController::GetId(const NpcSkinLibItem& skin) { return Base::Format("skin_npc_{0}", skin.id); }

} // namespace Quillmont::Game
