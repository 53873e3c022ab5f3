#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/save/WalletData.h"

namespace Quillmont::Game {

struct PriceItem;

/// The player's currencies. What is saved changes at once; the fake counts, which the counters on the screen show,
/// follow as coins arrive there, and may fall below 0 meanwhile.
class MoneyController final : public PlayerSubcontroller {
public:
    Base::Event<> OnFakeChanged;

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override;
    void Init() override {}
    void Dispose() override;

    bool HasEnough(const PriceItem& item) const;
    bool HasEnough(int currencyId, int amount) const { return GetCurrencyCount(currencyId) >= amount; }

    void ChangeRealMoneyData(int currencyId, int delta); ///< never below 0
    void ChangeFakeMoneyData(int currencyId, int delta);
    void ChangeMoneyDatas(int currencyId, int delta);
    void DispatchFakeChanged() { OnFakeChanged.Raise(); }
    /// Makes the fake counts equal the real ones, without telling.
    void SyncDatas();

    int GetCurrencyCount(int currencyId) const;
    int GetSoftCount() const;
    int GetHardCount() const;
    int GetBPTokenCount() const;
    int GetGachaCount() const;

    int GetFakeCurrencyCount(int currencyId) const;
    int GetFakeSoftCount() const;
    int GetFakeHardCount() const;
    int GetFakeBPTokenCount() const;
    int GetFakeHubCount() const;
    int GetFakeGacha() const;

private:
    Save::MoneyData* _moneyData = nullptr;
    Save::MoneyData _fakeMoneyData;
};

} // namespace Quillmont::Game
