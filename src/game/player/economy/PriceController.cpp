/*
 * Takes a Price from the player on two tracks: the real amounts at once, and the shown ones at
 * once or part by part. PayAnimatedPrice pays the real amounts and opens a transaction; each
 * PayPricePart then lowers the shown count and what the transaction still waits for. When the last
 * one ends, the player's fake data is synchronised. The paying calls do not check the balance, so
 * CheckCanPayPrice comes before them.
 */
#include "game/player/economy/PriceController.h"
#include "game/player/Player.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/library/EconomyLibraries.h"
#include <algorithm>

namespace Quillmont::Game {

bool PriceController::CheckCanPayPrice(const Price& price) const {
    const Player& player = Player::Get();
    // Each item is compared with the balance on its own, which counts on one item for each
    // currency.
    return player.Lives->HasEnough(price.lives) &&
           std::ranges::all_of(price.moneyPriceItems,
                               [&](const PriceItem& item) { return player.Money->HasEnough(item); });
}

void PriceController::PayInstantPrice(const Price& price) {
    PayFakePrice(price);
    PayRealPrice(price);
}

void PriceController::PayFakePrice(const Price& price) {
    const Player& player = Player::Get();
    for (const PriceItem& item : price.moneyPriceItems) player.Money->ChangeFakeMoneyData(item.id, -item.value);
    player.Lives->ChangeFakeLivesData(-price.lives.value, false);
}

void PriceController::PayRealPrice(const Price& price) {
    const Player& player = Player::Get();
    for (const PriceItem& item : price.moneyPriceItems) player.Money->ChangeRealMoneyData(item.id, -item.value);
    player.Lives->ChangeRealLivesData(-price.lives.value, false);
}

int PriceController::PayAnimatedPrice(const Price& price) {
    PayRealPrice(price);
    return GetTransactionId(price);
}

int PriceController::GetTransactionId(const Price& price) {
    // Done before the new transaction is in the list, so the flights completed here cannot count
    // towards it.
    IEconomyGame::Get().CompleteFlights();
    // The first number is 0, as the counter starts at -1. Clear does not reset it, so an old
    // number cannot match a later transaction. The price is a copy that is counted down.
    _transactions.push_back({++_transactionID, price});
    return _transactionID;
}

void PriceController::PayPricePart(const PriceItem& part, int transactionId) {
    PayPriceItem(part); // listeners may open and close transactions
    // Searched only after the payment, since a listener that changes the list would spoil an
    // iterator found earlier. For a closed number the shown count has still been lowered.
    const auto transaction = std::ranges::find(_transactions, transactionId, &PriceTransaction::id);
    if (transaction == _transactions.end()) return;
    transaction->DeductPart(part);
    if (!transaction->IsCompleted()) return;
    _transactions.erase(transaction);
    // Waits for the last transaction, because evening out sooner would take from the counters what
    // others still have in flight. A price of 30 in three parts of 10 gets here with the third.
    if (_transactions.empty()) Player::Get().SyncControllersFakeDatas();
}

void PriceController::CloseTransaction(int transactionId) {
    const auto closed = std::erase_if(_transactions, [=](const auto& open) { return open.id == transactionId; });
    // A number that is unknown or already done closes nothing, so it causes no second
    // synchronisation.
    if (closed > 0 && _transactions.empty()) Player::Get().SyncControllersFakeDatas();
}

void PriceController::PayPriceItem(const PriceItem& part) {
    const Player& player = Player::Get();
    if (part.type == PriceItem::LIVES) player.Lives->ChangeFakeLivesData(-part.value, false);
    else if (part.type == PriceItem::CURRENCY) player.Money->ChangeFakeMoneyData(part.id, -part.value);
}

// Gives at most one hint, in the order hard, soft, hub. Missing lives or other currencies bring
// none. A currency that the price lacks asks for 0 and so does not count as missing.
void PriceController::ShowCantPayPrice(const Price& price) const {
    const MoneyController& money = *Player::Get().Money;
    const IEconomyGame& game = IEconomyGame::Get();
    if (!money.HasEnough(CurrencyLibrary::HARD_ID, price.GetHard())) game.OfferHardMoney();
    else if (!money.HasEnough(CurrencyLibrary::SOFT_ID, price.GetSoft())) game.ShowHowToEarnSoftMoney();
    else if (!money.HasEnough(CurrencyLibrary::HUB_ID, price.GetHub())) game.ShowHowToEarnHubMoney();
}

} // namespace Quillmont::Game
