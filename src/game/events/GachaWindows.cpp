/*
 * Holds the smaller windows around the lucky dip: one sells missing tokens, one tells the chances,
 * one warns that the event is nearly over. The first and the last run against the time left of the
 * event and owe an answer to whoever opened them. They keep that answer in a callback and take it
 * out of its field before it is called or handed on, so that the handler for closing can't give it
 * a second time. Buying, closing and moving on to the machine all depend on this order.
 */
#include "game/events/GachaWindows.h"
#include "game/events/EventTime.h"
#include "game/events/GachaHud.h"
#include "game/player/Player.h"
#include "game/player/economy/Purchase.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/GachaEventController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/TimeText.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Bind;

namespace {

// Goes straight through the player and his events, so these windows may be loaded only once both
// exist.
GachaEventController& Event() { return Player::Get().Events->GachaEvent(); }

} // namespace

// --- More tokens

DECLARE_COMPONENT(GachaBuyCurrencyWindow, Ui::TimedWindow) {
    using Self = GachaBuyCurrencyWindow;
    type.Field("description", &Self::_description)
        .Field("buyLabel", &Self::_buyLabel)
        .Field("buyPriceLabel", &Self::_buyPriceLabel)
        .Field("buyCount", &Self::_buyCount)
        .Field("buyButton", &Self::_buyButton);
}

// onEnd hears true after a purchase and false if the window closes without one. The handler for
// closing tells the two apart by whether _onEnd is still set.
void GachaBuyCurrencyWindow::Load(int countBuy, Base::Action<bool> onEnd) {
    _onEnd = std::move(onEnd);
    OnceClosed(Bind(this, [this](BaseWindow&) {
        if (_onEnd) std::exchange(_onEnd, nullptr)(false);
    }));
    EndWith(LeftOfThisTime(Event()));
    _countBuy = countBuy;
    // The price of the whole lot is fixed here, and OnBuyClick charges this same number, so the
    // player pays what the labels show.
    _buyPrice = Event().LibItem() ? countBuy * Event().SoftBuyPrice() : 0;
    Dummy().title->SetText(Locale("gachaBuyCurrency.title"));
    _description->SetText(Base::Format(Locale("gachaBuyCurrency.description"), _countBuy, _buyPrice));
    _buyLabel->SetText(Locale("gachaBuyCurrency.buyBtn"));
    _buyCount->SetText("x" + std::to_string(_countBuy));
    _buyPriceLabel->SetText(std::to_string(_buyPrice));
}

void GachaBuyCurrencyWindow::AttachListeners() {
    TimedWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, &GachaBuyCurrencyWindow::OnBuyClick));
}

void GachaBuyCurrencyWindow::OnBuyClick(Ui::BaseButton&) {
    // An empty _onEnd means that the purchase has already gone through, so another press buys
    // nothing more.
    if (!_onEnd || IsTimeOver()) return;
    Price crystals;
    crystals.moneyPriceItems.push_back(PriceItem::Money(CurrencyLibrary::HARD_ID, _buyPrice));
    Purchase purchase;
    purchase.cost = crystals;
    purchase.goods = Drops(Drops::Items{DropItem::Money(CurrencyLibrary::GACHA, _countBuy)});
    purchase.Buy(Bind(this, [this](const Purchase::Receipt& receipt) {
        // Without a receipt the bank opens and this window stays. _onEnd is kept, so the player
        // can press the button again afterwards.
        if (!receipt) {
            OpenBankWindow("", "", false, nullptr, false);
            return;
        }
        // The price is logged as negative because it is spent, the tokens as positive because they
        // are gained.
        GameAnalyticsController::LogEvent(Records::GachaMeta("buy_gacha_event_currency", -_buyPrice, _countBuy));
        // Has to come before Close, or the handler for closing would find _onEnd still set and
        // report false for a completed purchase.
        std::exchange(_onEnd, nullptr)(true);
        Close();
    }));
}

// --- Chances

DECLARE_COMPONENT(GachaProbabilitiesWindow, Ui::Window) {
    using Self = GachaProbabilitiesWindow;
    type.Field("avatarLabel", &Self::_avatarLabel)
        .Field("nonAvatarLabel", &Self::_nonAvatarLabel)
        .Field("avatarChance", &Self::_avatarChance)
        .Field("nonAvatarChance", &Self::_nonAvatarChance)
        .Field("description", &Self::_description);
}

// The chances are texts from the locale like the rest. Nothing is calculated here, so a change to
// the real odds has to be made in those texts too.
void GachaProbabilitiesWindow::Load() {
    Dummy().title->SetText(Locale("gachaProbabilities.title"));
    _avatarLabel->SetText(Locale("gachaProbabilities.avatarLabel"));
    _nonAvatarLabel->SetText(Locale("gachaProbabilities.nonAvatarLabel"));
    _avatarChance->SetText(Locale("gachaProbabilities.avatarChance"));
    _nonAvatarChance->SetText(Locale("gachaProbabilities.nonAvatarChance"));
    _description->SetText(Locale("gachaProbabilities.description"));
}

// --- Nearly over

DECLARE_COMPONENT(GachaTimeEndWindow, Ui::TimedWindow) {
    using Self = GachaTimeEndWindow;
    type.Field("timer", &Self::_timer)
        .Field("description", &Self::_description)
        .Field("playBtn", &Self::_playBtn)
        .Field("infoBtn", &Self::_infoBtn)
        .Field("charImage", &Self::_charImage);
}

void GachaTimeEndWindow::Load(Base::Action<> onClose) {
    // Whoever opened it before, and still waits, hears of the same end.
    _callback = [before = std::exchange(_callback, nullptr), onClose = std::move(onClose)] {
        before();
        onClose();
    };
    // The callback leaves the field before it runs, so whatever it sets off finds the field
    // already empty.
    OnceClosed(Bind(this, [this](BaseWindow&) { std::exchange(_callback, nullptr)(); }));
    EndWith(LeftOfThisTime(Event()));
    Dummy().title->SetText(Locale("gachaTimeEnd.title"));
    _description->SetText(Locale("gachaTimeEnd.description"));
    _playBtn->SetText(Locale("gachaTimeEnd.playBtn"));
    // Without a picture from the event, the image keeps the sprite it has.
    if (const auto picture = Event().GetCharSprite()) _charImage->SetSprite(picture);
    // Lets the event know that the warning has been shown, once the texts and the picture are set.
    Event().OnTimeEndWindowShowed();
}

void GachaTimeEndWindow::AttachListeners() {
    TimedWindow::AttachListeners();
    ListenTo(*_playBtn, Bind(this, &GachaTimeEndWindow::OnPlayClick));
    // The overlay opens with an empty action and the window isn't closed, so the callback goes on
    // waiting here.
    ListenTo(*_infoBtn,
             [](Ui::BaseButton&) { GameUIController::Get().ShowOverlay<GachaInfoOverlay>(Base::Action<>()); });
}

void GachaTimeEndWindow::ShowSecondsLeft(std::int64_t seconds) { _timer->SetText(SecondsToTimeString(seconds)); }

void GachaTimeEndWindow::OnPlayClick(Ui::BaseButton&) {
    // The callback passes to the machine's window before this one closes. In the other order the
    // handler for closing would call it, and the one who waits would hear of the end while the
    // player is only moving on.
    OpenGachaEventWindow(std::exchange(_callback, nullptr), false);
    Close();
}

} // namespace Quillmont::Game
