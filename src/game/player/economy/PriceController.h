#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/economy/Price.h"

namespace Quillmont::Game {

/// A cost whose parts are still on their way from the counters.
struct PriceTransaction {
    int id = 0;
    Price price; ///< what has not arrived

    void DeductPart(const PriceItem& part) { price.SubstractPricePart(part); }
    bool IsCompleted() const { return price.IsEmpty(); }
};

/// Takes costs from the player, as the drop controller gives rewards. Ask first whether they can be paid.
class PriceController final : public PlayerSubcontroller {
public:
    void ReloadData(Save::PlayerData&) override {}
    void Clear() override { _transactions.clear(); }
    void Init() override {}
    void Dispose() override { Clear(); }

    bool CheckCanPayPrice(const Price& price) const;
    void PayInstantPrice(const Price& price);
    void PayFakePrice(const Price& price);
    void PayRealPrice(const Price& price);
    /// These answer the number under which the parts arrive. Such numbers count from 0 while the game runs.
    int PayAnimatedPrice(const Price& price);
    int GetTransactionId(const Price& price); ///< without paying
    /// For a transaction that was opened before.
    void PayQuestPrice(const Price& price) { PayRealPrice(price); }
    void PayPricePart(const PriceItem& part, int transactionId);
    void PayPriceItem(const PriceItem& part);
    /// Nothing of it is on its way any more, whatever was counted.
    void CloseTransaction(int transactionId);

    /// Helps the player to what is missing.
    void ShowCantPayPrice(const Price& price) const;

    /// Prices with lives stay open until they are closed.
    const std::vector<PriceTransaction>& OpenTransactions() const { return _transactions; }

private:
    std::vector<PriceTransaction> _transactions;
    int _transactionID = -1;
};

} // namespace Quillmont::Game
