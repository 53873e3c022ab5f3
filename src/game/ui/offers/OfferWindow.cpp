/*
 * Runs the common part of a special offer's window. LoadOffer takes pack, art and end time from
 * the current offer, and two ways lead from there to the goods: Sell checks the purchase and goes
 * on to HandOver, while WatchFilm reaches HandOver once the last film is watched. After a
 * successful purchase OnSold shows the reward and closes. The offer is looked up again before a
 * sale or a film, as it may have ended meanwhile.
 */
#include "game/ui/offers/OfferWindow.h"
#include "core/util/InternetChecker.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/TimeText.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(OfferWindow, Ui::TimedWindow) {
    type.Field("timer", &OfferWindow::_timer).Field("counters", &OfferWindow::_counters);
}

bool OfferWindow::LoadOffer(BankType type, Action<> onClose) {
    _type = type;
    _isOver = false;
    // Whoever opened it before, and still waits, hears of the same end.
    _onClose = [before = std::exchange(_onClose, nullptr), onClose = std::move(onClose)] {
        // Opened by A and then by B, the window calls A's callback first and B's after it.
        Platform::Loop::Guard("OfferWindow", before);
        onClose();
    };
    // The slot is emptied before the call, so a callback that opens the window again finds it
    // free.
    OnceClosed(Bind(this, [this](Ui::BaseWindow&) { std::exchange(_onClose, nullptr)(); }));
    auto* offer = TheOffer<BaseSpecialOfferController>();
    _pack = offer ? offer->CurrentMainBankItem() : nullptr;
    if (const auto art = offer ? offer->Factory() : nullptr) _art = art; // else it is seen once more as it was
    // Looks the offer up on each call, so one that stops early gives 0 from then on.
    EndWith(Bind(this, [this]() -> std::int64_t {
        const auto* running = TheOffer<BaseSpecialOfferController>();
        return _pack && running && running->IsActive() ? running->GetLeftTime() : 0;
    }));
    // A pack comes only from an offer, so below this line offer is not null.
    if (!_pack) return false;
    // The cascade has a record of its own, and who studies the game does not ask for that of beginners.
    if (type != BankType::Cascade && type != BankType::CoinsForBeginners)
        IOfferGame::Get().LogActivity(*offer, offer->placeForLogging,
                                      offer->IsAdsOffer() ? "bank_available_ads" : "bank_available");
    if (offer->IsAdsOffer())
        GameAnalyticsController::LogAdsEvent({nullptr, Game::ToText(offer->AdsPlace())},
                                             {EAdType::Rewarded, EAdStatus::Available});
    if (_counters) _counters->SetPlace("special_offer", "");
    Dummy().title->SetText(_pack->title);
    return true;
}

// With two texts, places 0 and 1 give them and place 2 gives an empty string. The pack must be
// there.
std::string OfferWindow::PackText(std::size_t place) const {
    return place < _pack->textLocales.size() ? _pack->textLocales[place] : std::string();
}

void OfferWindow::ShowPriceOn(Ui::SimpleTextButton& button, const std::string& words) const {
    const std::string price = AppPurchasingUtil::GetStoreLocalizedPrice(*_pack);
    // The words "Only" and a price of "4.99" give "Only 4.99"; without words there is no leading
    // space.
    button.SetText(words.empty() ? price : words + " " + price);
}

void OfferWindow::ShowSecondsLeft(std::int64_t seconds) {
    if (_timer) _timer->SetText(SecondsToTimeString(static_cast<int>(seconds)));
}

// --- Sale

Purchase OfferWindow::PurchaseOf(const BankLibItem& pack) const {
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    return Purchase::OfPack(pack, offer ? offer->placeForLogging : std::string());
}

// An offer that has ended closes the window. A lost connection or a purchase that cannot be paid
// only brings the alert, and the window stays.
void OfferWindow::Sell(Purchase purchase) {
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    if (!offer || !offer->IsActive()) return Close();
    if (!Core::InternetChecker::IsConnectionAvailable() || !purchase.CanPay()) {
        OpenInternetAlertWindow(nullptr, false);
        return;
    }
    HandOver(std::move(purchase));
}

void OfferWindow::BuyUnplaced(const BankLibItem& pack) {
    Purchase purchase = PurchaseOf(pack);
    purchase.give = [goods = purchase.goods] { goods.ApplyRealDrops(false, true); };
    Sell(std::move(purchase));
}

Purchase OfferWindow::WithRecord(Purchase purchase, Action<> onBought) {
    // The goods are applied first, so onBought runs when the player already has them.
    purchase.give = [goods = purchase.goods, onBought = std::move(onBought)] {
        goods.ApplyRealDrops(true);
        onBought();
    };
    return purchase;
}

void OfferWindow::HandOver(Purchase purchase) {
    purchase.goodsFly = true;
    purchase.putsSkinsOn = true;
    LockInteraction();
    // The lock set above holds until this answer comes. A failed purchase leaves the window open;
    // after a good one the offer is ended, if the receipt says so, before OnSold closes the
    // window.
    purchase.Buy(Bind(this, [this, goods = purchase.goods](const Purchase::Receipt& receipt) {
        AllowInteraction();
        if (!receipt) return void(OpenPurchaseFailedWindow(nullptr, false));
        _priceFlight = receipt.flight;
        if (receipt.endsOffer) EndOffer();
        OnSold(goods);
    }));
}

void OfferWindow::OnSold(const Drops& goods) {
    // Taken before Close(), since closing hands _onClose out through the handler from LoadOffer.
    // The caller is to wait for the end of the reward, or is called right here when there is no
    // HUD.
    const Action<> onClose = TakeOnClose();
    auto* hud = GameUIController::TryGet();
    if (hud)
        hud->ShowReward({.drops = goods,
                         .onDone = onClose,
                         .dropManagement = Reward::DropManagement::Fake,
                         .title = RewardTitle(),
                         .showPresent = true});
    Close();
    if (!hud) onClose();
}

void OfferWindow::ShowGoods(const Drops& goods, Action<> onShown, bool inPresent) {
    LockInteraction();
    // Unlocks first, so that onShown may lock the window again for a step of its own.
    const Action<> goOn = Bind(this, [this, onShown] {
        AllowInteraction();
        onShown();
    });
    auto* hud = GameUIController::TryGet();
    if (hud)
        hud->ShowReward(
            {.drops = goods, .onDone = goOn, .dropManagement = Reward::DropManagement::Fake, .showPresent = inPresent});
    else goOn();
}

// --- Films

AdsPriceController::Transaction OfferWindow::Films() const {
    return Player::Get().AdsPrice->GetTransaction(AdsPriceController::GetId(*_pack), _pack->adShowsPrice);
}

int OfferWindow::FilmsLeft() const {
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    if (!_pack || !offer || !offer->IsAdsOffer()) return 0;
    // A price of 3 with 1 film watched leaves 2.
    return Films().Price() - Films().WatchedAds();
}

void OfferWindow::WatchFilm() {
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    if (!offer || !offer->IsActive()) return Close();
    if (!CanWatchAd(offer->AdsPlace())) return;
    Purchase purchase = PurchaseOf(Pack());
    purchase.cost = Purchase::Films{Films(), _pack};
    purchase.place.type = "bank_buy_ads";
    const auto onResult = [this, purchase](const ShowAdResult& result) {
        // The start of a film is reported as well; that is no result yet, so the lock stays.
        if (result.Status == EAdStatus::Started) return;
        AllowInteraction();
        if (result.Status != EAdStatus::Watched) return;
        auto films = std::get<Purchase::Films>(purchase.cost).watched;
        films.WatchAd();
        // With a price of 3 the third film leads to HandOver, the first two to OnFilmWatched.
        if (films.Complete()) HandOver(purchase);
        else OnFilmWatched();
    };
    LockInteraction();
    Player::Get().Ads->ShowAd(offer->AdsPlace(),
                              Films().AlmostComplete() ? std::optional(purchase.goods) : std::nullopt,
                              Bind(this, onResult));
}

// --- Coming and going

void OfferWindow::Dispose(bool destroyObj) {
    // Disposing drops the callback without calling it, unlike closing.
    _onClose = nullptr;
    TimedWindow::Dispose(destroyObj);
}

void OfferWindow::ClearOnDestroy(bool restart) {
    _art = nullptr;
    TimedWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
