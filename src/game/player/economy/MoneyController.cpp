/*
 * Holds an amount for each currency twice: the real ones in the save, and a fake copy that the
 * screen can follow at its own pace. ReloadData makes them equal, single changes let them drift
 * apart, ChangeMoneyDatas moves both, and SyncDatas brings the fake ones back to the real. A
 * currency without an entry reads as 0 and gets its entry with the first change.
 */
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/Price.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

int CountOf(const Save::MoneyData& money, int currencyId) {
    const auto found = std::ranges::find(money.currencyCounts, currencyId, &Save::CurrencyCounts::currencyId);
    return found == money.currencyCounts.end() ? 0 : found->count;
}

// The reference points into the list, so it must be used before another entry is added.
int& Entry(Save::MoneyData& money, int currencyId) {
    auto& counts = money.currencyCounts;
    const auto found = std::ranges::find(counts, currencyId, &Save::CurrencyCounts::currencyId);
    return found == counts.end() ? counts.emplace_back(Save::CurrencyCounts{currencyId, 0}).count : found->count;
}

} // namespace

void MoneyController::ReloadData(Save::PlayerData& data) {
    _moneyData = &data.moneyData;
    // A copy and not a pointer, so fake changes do not reach the save.
    _fakeMoneyData = data.moneyData;
}

void MoneyController::Clear() {
    _moneyData = nullptr;
    _fakeMoneyData = {};
}

void MoneyController::Dispose() {
    // Clear by itself keeps the listeners.
    OnFakeChanged.Clear();
    Clear();
}

bool MoneyController::HasEnough(const PriceItem& item) const { return HasEnough(item.id, item.value); }

void MoneyController::ChangeRealMoneyData(int currencyId, int delta) {
    int& count = Entry(*_moneyData, currencyId);
    // Summed in 64 bits so that it cannot overflow, then held within bounds: 50 less 80 gives 0,
    // and 2147483600 plus 100 gives 2147483647.
    count = static_cast<int>(std::clamp<std::int64_t>(std::int64_t{count} + delta, 0, INT32_MAX));
    DispatchInternalDataChanged();
}

void MoneyController::ChangeFakeMoneyData(int currencyId, int delta) {
    Entry(_fakeMoneyData, currencyId) += delta;
    OnFakeChanged.Raise();
}

void MoneyController::ChangeMoneyDatas(int currencyId, int delta) {
    ChangeRealMoneyData(currencyId, delta);
    ChangeFakeMoneyData(currencyId, delta);
}

void MoneyController::SyncDatas() {
    // Goes by the fake entries, and one without a real counterpart keeps its count. OnFakeChanged
    // is not raised here, so a screen that should follow has to be told separately.
    for (Save::CurrencyCounts& fake : _fakeMoneyData.currencyCounts) {
        const auto& counts = _moneyData->currencyCounts;
        const auto real = std::ranges::find(counts, fake.currencyId, &Save::CurrencyCounts::currencyId);
        if (real != counts.end()) fake.count = real->count;
    }
}

int MoneyController::GetCurrencyCount(int currencyId) const { return CountOf(*_moneyData, currencyId); }
int MoneyController::GetSoftCount() const { return GetCurrencyCount(CurrencyLibrary::SOFT_ID); }
int MoneyController::GetHardCount() const { return GetCurrencyCount(CurrencyLibrary::HARD_ID); }
int MoneyController::GetBPTokenCount() const { return GetCurrencyCount(CurrencyLibrary::BP_TOKEN_ID); }
int MoneyController::GetGachaCount() const { return GetCurrencyCount(CurrencyLibrary::GACHA); }

// The fake counts belong to this object, so these can be read after Clear, while the real ones
// above need the save.
int MoneyController::GetFakeCurrencyCount(int currencyId) const { return CountOf(_fakeMoneyData, currencyId); }
int MoneyController::GetFakeSoftCount() const { return GetFakeCurrencyCount(CurrencyLibrary::SOFT_ID); }
int MoneyController::GetFakeHardCount() const { return GetFakeCurrencyCount(CurrencyLibrary::HARD_ID); }
int MoneyController::GetFakeBPTokenCount() const { return GetFakeCurrencyCount(CurrencyLibrary::BP_TOKEN_ID); }
int MoneyController::GetFakeHubCount() const { return GetFakeCurrencyCount(CurrencyLibrary::HUB_ID); }
int MoneyController::GetFakeGacha() const { return GetFakeCurrencyCount(CurrencyLibrary::GACHA); }

} // namespace Quillmont::Game
