/*
 * Shows one of two faces of a subscription: the pack for sale or, once it is bought, the daily
 * presents that wait. Load picks the face by asking the offer, and each face fills its own labels.
 * Taking presents goes through the same Sell as a real purchase, with a default price and the
 * goods of all waiting days at once.
 */
#include "game/offers/SubscriptionOfferWindow.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/offers/SinglePackOffers.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

int GemsIn(const std::vector<DropData>& drop) {
    return Drops::Known(drop).GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value;
}

/// As many presents as days.
Drops Gathered(const std::vector<DropData>& dailyDrop, int days) {
    // Two drops a day over 3 days make six entries; 0 days make an empty list.
    std::vector<DropData> all;
    for (int i = 0; i < days; ++i) all.insert(all.end(), dailyDrop.begin(), dailyDrop.end());
    return Drops::Known(all);
}

} // namespace

DECLARE_COMPONENT(SubscriptionOfferWindow, OfferWindow) {
    using W = SubscriptionOfferWindow;
    type.Field("mainBg", &W::_mainBg)
        .Field("mainBgItem", &W::_mainBgItem)
        .Field("windowBg", &W::_windowBg)
        .Field("itemImage", &W::_itemImage)
        .Field("amount", &W::_amount)
        .Field("description", &W::_description)
        .Field("timeLeft", &W::_timeLeft)
        .Field("forSale", &W::_forSale)
        .Field("bought", &W::_bought)
        .Field("buyButton", &W::_buyButton)
        .Field("getButton", &W::_getButton)
        .Field("price", &W::_price)
        .Field("sale", &W::_sale);
}

void SubscriptionOfferWindow::Load(Base::Action<> onClose) {
    if (!LoadOffer(BankType::SubscriptionDisposable, std::move(onClose))) return;
    const bool isBought = TheOffer<SubscriptionOfferController>()->IsBought();
    // Replaces the pack's own title, which LoadOffer has just set, so it has to come after it.
    Dummy().title->SetText(Locale("subscriptionOffer.title"));
    _forSale->SetActive(!isBought);
    _bought->SetActive(isBought);
    ShowPictures();
    if (isBought) ShowBought();
    else ShowForSale();
}

void SubscriptionOfferWindow::ShowPictures() {
    for (const auto& [image, name] : {std::pair{_mainBg, "mainBg"},
                                      {_mainBgItem, "mainBgItem"},
                                      {_windowBg, "windowBg"},
                                      {_itemImage, "itemImage"}}) {
        const auto picture = Art<Sprite>(name);
        // A picture the bundle lacks switches its image off, so no empty or earlier sprite is
        // seen.
        image->SetEnabled(picture != nullptr);
        image->SetSprite(picture);
    }
}

void SubscriptionOfferWindow::ShowForSale() {
    // 500 gems at once and 50 a day read "500 + 50".
    _amount->SetText(Base::Format("{0} + {1}", GemsIn(Pack().drop), GemsIn(Pack().dailyDrop)));
    _description->SetText(Locale(_isDiscount ? "subscriptionOffer.notBoughtDescriptionDiscount"
                                             : "subscriptionOffer.notBoughtDescription"));
    _price->Load(Pack());
    ShowPriceOn(*_buyButton);
}

/// What was not taken yet may be taken when the last day is over, too.
void SubscriptionOfferWindow::ShowBought() {
    const int days = TheOffer<SubscriptionOfferController>()->WaitingPresents();
    // Takes the place of the countdown from LoadOffer, which would reach 0 with the offer's time.
    // Here an active offer reports at least 1, so a time left of 0 still keeps the window open,
    // and only an offer that is gone or inactive gives 0.
    EndWith(Bind(this, [this]() -> std::int64_t {
        const auto* offer = TheOffer<SubscriptionOfferController>();
        return offer && offer->IsActive() ? std::max(1, offer->GetLeftTime()) : 0;
    }));
    // Three waiting days of 50 gems show 150.
    _amount->SetText(std::to_string(days * GemsIn(Pack().dailyDrop)));
    _description->SetText(Locale("subscriptionOffer.boughtDescriptionHeader") + "\n" +
                          Locale("subscriptionOffer.boughtDescriptionSmall"));
    _sale->SetActive(false);
    _getButton->SetText(Locale("subscriptionOffer.getButton"));
    if (days > 0) _getButton->Unlock();
    else _getButton->Lock();
}

void SubscriptionOfferWindow::ShowSecondsLeft(std::int64_t seconds) {
    OfferWindow::ShowSecondsLeft(seconds);
    // The base writes the time into the timer label and this line reads it back, so the order
    // matters.
    _timeLeft->SetText(Locale("subscriptionOffer.boughtDescriptionTimeLeft") + " " + _timer->Text());
}

void SubscriptionOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, &SubscriptionOfferWindow::OnBuyClick));
    ListenTo(*_getButton, Bind(this, &SubscriptionOfferWindow::OnGetClick));
}

void SubscriptionOfferWindow::OnBuyClick(Ui::BaseButton&) { BuyPack(); }

void SubscriptionOfferWindow::OnGetClick(Ui::BaseButton&) {
    const auto* offer = TheOffer<SubscriptionOfferController>();
    // Counted again at the click, as the number may have changed since the window was filled. With
    // nothing left to take it just closes.
    const int days = offer ? offer->WaitingPresents() : 0;
    if (days == 0) return Close();
    Purchase presents{
        .cost = Price(), .goods = Gathered(Pack().dailyDrop, days), .place = {offer->placeForLogging, "daily"}};
    // The record step claims the presents from the offer and keeps its answer, which decides the
    // description ShowForSale uses. If the offer has gone by then, there is no discount.
    Sell(WithRecord(std::move(presents), Bind(this, [this] {
                        auto* running = TheOffer<SubscriptionOfferController>();
                        _isDiscount = running && running->TryGetDailyReward();
                    })));
}

} // namespace Quillmont::Game
