/*
 * Ties a timed window to the running special offer: it loads the offer's pack, counts its time
 * down, sells it and closes. LoadOffer has to come first, since the text helpers and Buy read the
 * pack it stores. A sale goes from Buy to Sell, which locks the window until the receipt arrives,
 * and a good receipt leads on to OnSold. The offer itself is looked up anew at each step, because
 * it may end while the window is open.
 */
#include "game/offers/OfferWindow.h"
#include "core/util/InternetChecker.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/TimeText.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(OfferWindow, Ui::TimedWindow) {
    type.Field("timer", &OfferWindow::_timer).Field("counters", &OfferWindow::_counters);
}

bool OfferWindow::LoadOffer(BankType type, Action<> onClose) {
    _type = type;
    _onClose = std::move(onClose);
    // Set before the pack is looked up, so a window that closes after a failed load still runs the
    // callback.
    OnceClosed(Bind(this, [this](Ui::BaseWindow&) { std::exchange(_onClose, nullptr)(); }));
    auto* offer = TheOffer<BaseSpecialOfferController>();
    _pack = offer ? offer->CurrentMainBankItem() : nullptr;
    EndWith(Bind(this, [this]() -> std::int64_t {
        const auto* running = TheOffer<BaseSpecialOfferController>();
        // Without a pack, or once the offer is gone or inactive, the time left is 0.
        return _pack && running && running->IsActive() ? running->GetLeftTime() : 0;
    }));
    if (!_pack) return false;
    // The pack came from the offer, so past the check above the offer is not null.
    IOfferGame::Get().LogActivity(*offer, offer->placeForLogging,
                                  offer->IsAdsOffer() ? "bank_available_ads" : "bank_available");
    if (_counters) _counters->SetPlace("special_offer", "");
    Dummy().title->SetText(_pack->title);
    return true;
}

std::string OfferWindow::PackText(std::size_t place) const {
    // A place past the last text gives an empty string, which ShowPriceOn turns into the bare
    // price.
    return place < _pack->textLocales.size() ? _pack->textLocales[place] : std::string();
}

void OfferWindow::ShowPriceOn(Ui::SimpleTextButton& button, const std::string& words) const {
    const std::string price = AppPurchasingUtil::GetStoreLocalizedPrice(*_pack);
    button.SetText(words.empty() ? price : words + " " + price);
}

void OfferWindow::ShowSecondsLeft(std::int64_t seconds) {
    if (_timer) _timer->SetText(SecondsToTimeString(static_cast<int>(seconds)));
}

// --- Sale

void OfferWindow::Buy(Drops goods, Action<> onBought) {
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    if (!offer) return Close();
    Purchase purchase = Purchase::OfPack(*_pack, offer->placeForLogging);
    purchase.goods = std::move(goods);
    Sell(std::move(purchase), onBought);
}

void OfferWindow::Sell(Purchase purchase, const Action<>& onBought) {
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    // The offer may have run out since the button was drawn, so it is checked again before any
    // payment starts.
    if (!offer || !offer->IsActive()) return Close();
    if (!Core::InternetChecker::IsConnectionAvailable() || !purchase.CanPay()) {
        OpenInternetAlertWindow(nullptr, false);
        return;
    }
    purchase.goodsFly = true;
    purchase.give = [goods = purchase.goods, onBought] {
        goods.ApplyRealDrops(true);
        onBought();
    };
    LockInteraction();
    // The goods are copied into the handler because the purchase is a local. A failed receipt just
    // makes the window usable again.
    purchase.Buy(Bind(this, [this, goods = purchase.goods](const Purchase::Receipt& receipt) {
        AllowInteraction();
        if (receipt) OnSold(goods);
    }));
}

void OfferWindow::OnSold(const Drops& goods) {
    // Taken out before Close, or the handler from LoadOffer would run it while the reward is still
    // on show. With a HUD it runs after the reward, otherwise right after Close.
    Action<> onClose = std::exchange(_onClose, nullptr);
    auto* hud = GameUIController::TryGet();
    if (hud) hud->ShowReward({.drops = goods, .onDone = onClose, .dropManagement = Reward::DropManagement::Fake});
    Close();
    if (!hud) onClose();
}

// --- Coming and going

void OfferWindow::BeginShow() {
    TimedWindow::BeginShow();
    if (_counters) _counters->Show();
}

void OfferWindow::AnimateHide(Action<> onDone) {
    if (_counters) _counters->Hide();
    TimedWindow::AnimateHide(std::move(onDone));
}

void OfferWindow::Dispose(bool destroyObj) {
    if (destroyObj && _counters) _counters->Dispose();
    TimedWindow::Dispose(destroyObj);
}

} // namespace Quillmont::Game
