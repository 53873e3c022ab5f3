/*
 * Runs the windows about lives and the heart that follows a purchase. LivesBuyWindow either tells
 * that lives are full or offers to buy them, to watch an advertisement or to take a pass, and
 * closes by itself once they are full. LivesUnlimitedWindow counts down the time without limits
 * and closes when it is over. Both follow the ticks of the lives controller and drop that
 * subscription when they are cleared. LivesBuyDoneAnim lets a heart grow, fly to the lives panel
 * of the HUD and give the panel its number back.
 */
#include "game/ui/level/LivesWindows.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/economy/LiveController.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/TimeText.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/level/ILevelPasses.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

namespace {

constexpr const char* BANK_PLACE = "lives_window";

LiveController& Lives() { return *Player::Get().Lives; }
bool IsLevelPlayed() { return IHudGame::Get().LevelInPlay() != nullptr; }

} // namespace

// --- Lives are missing

DECLARE_COMPONENT(LivesBuyWindow, Ui::Window) {
    type.Field("livesCountLabel", &LivesBuyWindow::_livesCountLabel)
        .Field("description", &LivesBuyWindow::_description)
        .Field("timer", &LivesBuyWindow::_timer)
        .Field("timerGroup", &LivesBuyWindow::_timerGroup)
        .Field("playButton", &LivesBuyWindow::_playButton)
        .Field("buyButton", &LivesBuyWindow::_buyButton)
        .Field("watchAdvButton", &LivesBuyWindow::_watchAdvButton)
        .Field("advLabel", &LivesBuyWindow::_advLabel)
        .Field("buyLabel", &LivesBuyWindow::_buyLabel)
        .Field("priceLabel", &LivesBuyWindow::_priceLabel)
        .Field("playPlace", &LivesBuyWindow::_playPlace)
        .Field("passPlace", &LivesBuyWindow::_passPlace)
        .Field("counters", &LivesBuyWindow::_counters);
}

void LivesBuyWindow::Load(Action<> onComplete) {
    // These flags decide later about closing and about the heart, so what an earlier showing left
    // in them has to go before the first UpdateTimer.
    _livesBought = false;
    _isScheduledForClosing = false;
    _onComplete = std::move(onComplete);
    _marketLib = MarketLibrary::Get().GetItem(MarketLibrary::ID_LIVES);
    _counters->SetPlace(BANK_PLACE, "");
    OnceClosed(Bind(this, &LivesBuyWindow::OnClosedHandler));
    const bool isFull = Lives().IsFull();
    _timerGroup->SetActive(!isFull);
    // The button is hidden without a market item, and OnBuyClick relies on that: it reads the
    // price without a check.
    _buyButton->Owner().SetActive(!isFull && _marketLib);
    _watchAdvButton->Owner().SetActive(false);
    _playPlace->SetActive(isFull);
    // With full lives nothing subscribes to the ticks, so UpdateTimer does not close the window
    // that tells about them.
    if (isFull) ShowFull();
    else ShowNotEnough();
}

void LivesBuyWindow::ShowFull() {
    Dummy().title->SetText(LocaleLibrary::Text("windows.lives.enoughTitle"));
    _description->SetText(LocaleLibrary::Text("windows.lives.enoughDescription"));
    _livesCountLabel->SetText(std::to_string(Lives().GetCurrentLiveMaxValue()));
    _playButton->SetText(LocaleLibrary::Text("windows.lives.playButton"));
}

void LivesBuyWindow::ShowNotEnough() {
    Dummy().title->SetText(LocaleLibrary::Text("windows.lives.title"));
    _description->SetText(LocaleLibrary::Text("windows.lives.timerDescription"));
    _livesCountLabel->SetText(std::to_string(Lives().Count()));
    _buyLabel->SetText(LocaleLibrary::Text("windows.lives.buyButton"));
    _advLabel->SetText(LocaleLibrary::Text("windows.lives.advInfo"));
    if (_marketLib) _priceLabel->SetText(std::to_string(_marketLib->Price().GetHard()));
    OfferAd();
    OfferPass();
    _ticks = Lives().OnTick.Subscribe(Bind(this, &LivesBuyWindow::UpdateTimer));
    // Shows the time now; otherwise the label would keep its old text until the next tick.
    UpdateTimer();
}

void LivesBuyWindow::OfferAd() {
    const GameAdsController& ads = *Player::Get().Ads;
    // The button was hidden by Load, so returning here is enough to offer nothing.
    if (!Core::InternetChecker::IsConnectionAvailable() || !ads.CanShowAdsNow(EAdsPlace::Lives).IsAvailable()) return;
    _advDrop = ads.GetDrops(EAdsPlace::Lives);
    _watchAdvButton->Owner().SetActive(true);
    GameAnalyticsController::LogAdsEvent({_advDrop ? &*_advDrop : nullptr, Game::ToText(EAdsPlace::Lives)},
                                         {EAdType::Rewarded, EAdStatus::Available});
}

/// With it the player has room for more.
void LivesBuyWindow::OfferPass() {
    // A panel from an earlier showing is removed first, or two would stand in the same place. The
    // new panel gets RemovePass too, to clear the place when it is done.
    RemovePass();
    const auto* panel =
        ILevelPasses::Get().CreateLivesPanel(_passPlace->GetTransform(), Bind(this, &LivesBuyWindow::RemovePass));
    _passPlace->SetActive(panel);
}

void LivesBuyWindow::RemovePass() {
    _passPlace->DestroyChildren();
    _passPlace->SetActive(false);
}

void LivesBuyWindow::UpdateTimer() {
    // Lives that fill up by waiting close the window. After a purchase or a watched advertisement
    // the flag holds this back, and the window stays until the crystals have flown or the reward
    // has been shown.
    if (Lives().IsFull() && !_isScheduledForClosing) return CloseUnlessClosing();
    _livesCountLabel->SetText(std::to_string(Lives().FakeCount()));
    // A time below zero is shown as 0.
    _timer->SetText(SecondsToTimeString(std::max(0, Lives().GetTimeToAutoIncrement(false))));
}

void LivesBuyWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_buyButton, Bind(this, &LivesBuyWindow::OnBuyClick));
    ListenTo(*_watchAdvButton, Bind(this, &LivesBuyWindow::OnWatchAdvClick));
    ListenTo(*_playButton, Bind(this, &LivesBuyWindow::OnPlayClick));
}

void LivesBuyWindow::OnBuyClick(Ui::BaseButton&) {
    const Purchase purchase{.cost = _marketLib->Price(),
                            .goods = Drops(Drops::Items{DropItem::Lives(Lives().CountToFull())}),
                            .place = {"lives_buy", "boost_buy"},
                            .moneyFlies = true,
                            .give = [] { Lives().FillLives(); }};
    // Without enough money the bank opens on top and this window stays as it was, neither locked
    // nor marked for closing.
    if (!purchase.CanPay()) {
        OpenBankWindow(BANK_PLACE, "", false, nullptr, false);
        return;
    }
    // Set before buying, because the purchase fills the lives, and a tick that sees them full
    // would otherwise close the window under the flying crystals.
    _isScheduledForClosing = true;
    LockInteraction();
    if (!IsLevelPlayed() && _counters->Lives()) _counters->Lives()->StopUpdateTimer();
    purchase.Buy(Bind(this, &LivesBuyWindow::OnBought));
}

/// The lives are there; the crystals only show what they cost.
void LivesBuyWindow::OnBought(const Purchase::Receipt& receipt) {
    constexpr int PARTS = 5;
    constexpr float TIME = 0.8f;
    const Price& price = _marketLib->Price();
    // Whether it was paid is noted before closing, since OnClosedHandler reads it to decide about
    // the heart. Without payment the window closes as well, but no heart comes.
    const Action<> onFlown = Bind(this, [this, isPaid = receipt.isPaid] {
        _livesBought = isPaid;
        AllowInteraction();
        CloseUnlessClosing();
    });
    auto* flights = GameHudPriceController::TryGet();
    // With no valid receipt or no HUD to fly from, the end is reached at once, so the window does
    // not stay locked.
    if (!receipt || !flights) return onFlown();
    flights->ApplyHudPrice(price, _buyButton->GetTransform().Position(), receipt.flight,
                           {.countPerPart = std::max(price.GetHard() / PARTS, 1),
                            .previewType = PreviewType::size150x150,
                            .duration = TIME,
                            .from = _counters->Crystals()},
                           onFlown);
}

void LivesBuyWindow::OnWatchAdvClick(Ui::BaseButton&) {
    if (!CanWatchAd(EAdsPlace::Lives)) return;
    LockInteraction();
    DetachListeners();
    Player::Get().Ads->ShowAd(EAdsPlace::Lives, _advDrop, Bind(this, &LivesBuyWindow::OnAdDone));
}

void LivesBuyWindow::OnAdDone(const ShowAdResult& result) {
    if (result.Status == EAdStatus::Started) return;
    AllowInteraction();
    // When nothing was earned the listeners come back and the player can choose again. After a
    // reward they stay detached, since the window closes when ShowReward is done.
    if (result.Status != EAdStatus::Watched || !_advDrop) return AttachListeners();
    _isScheduledForClosing = true;
    GameUIController::Get().ShowReward({.drops = *_advDrop, .onDone = Bind(this, &LivesBuyWindow::CloseUnlessClosing)});
}

void LivesBuyWindow::OnPlayClick(Ui::BaseButton&) {
    GameUIController::Get().TryShowLevelStartWindow("LivesBuyWindow : OnPlayBtnClick", true, nullptr);
    Close();
}

void LivesBuyWindow::CloseUnlessClosing() {
    // Ticks, the flight and the reward can all ask for closing; whoever comes second finds the
    // window closing and does nothing.
    if (State() == WindowState::Open || State() == WindowState::Opening) Close();
}

void LivesBuyWindow::OnClosedHandler(Ui::BaseWindow&) {
    // Worked out before the callback runs, because that may start a level or load this window anew
    // and change both values.
    const bool showsHeart = _livesBought && !IsLevelPlayed();
    // The callback is taken out of the member before it runs, so it is called once for each Load
    // and may set a new one without losing it.
    std::exchange(_onComplete, nullptr)();
    if (showsHeart && GameUIController::TryGet()) GameUIController::Get().ShowLivesBuy();
}

void LivesBuyWindow::ClearOnDestroy(bool restart) {
    // Ends the ticks first, so that UpdateTimer does not reach labels of a window that is being
    // cleared.
    _ticks = {};
    Window::ClearOnDestroy(restart);
}

// --- Lives without end

DECLARE_COMPONENT(LivesUnlimitedWindow, Ui::Window) {
    type.Field("playButton", &LivesUnlimitedWindow::_playButton)
        .Field("timerDescription", &LivesUnlimitedWindow::_timerDescription)
        .Field("timer", &LivesUnlimitedWindow::_timer);
}

void LivesUnlimitedWindow::Load() {
    Dummy().title->SetText(LocaleLibrary::Text("windows.lives.unlimitedTitle"));
    _timerDescription->SetText(LocaleLibrary::Text("windows.lives.unlimitedTimerDescription"));
    _playButton->SetText(LocaleLibrary::Text("windows.lives.playButton"));
    _ticks = Lives().OnTick.Subscribe(Bind(this, &LivesUnlimitedWindow::UpdateTimer));
    UpdateTimer();
}

void LivesUnlimitedWindow::UpdateTimer() {
    const int left = Lives().InfiniteLivesTimeLeft();
    if (left > 0) return _timer->SetText(SecondsToTimeString(left));
    // If the time ends while the window is still opening, closing is put off; OnCompleteShowing
    // asks again once it is open.
    if (State() != WindowState::Open) return; // nobody sees it yet, or any more
    // Takes the play button out of use, so a late tap cannot start a level from a window that
    // closes by itself.
    DetachListeners();
    Close();
}

void LivesUnlimitedWindow::OnCompleteShowing() {
    Window::OnCompleteShowing();
    UpdateTimer();
}

void LivesUnlimitedWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_playButton, Bind(this, &LivesUnlimitedWindow::OnPlayClick));
}

void LivesUnlimitedWindow::OnPlayClick(Ui::BaseButton&) {
    GameUIController::Get().TryShowLevelStartWindow("LivesUnlimitedWindow : OnPlayBtnClick", true, nullptr);
    Close();
}

void LivesUnlimitedWindow::ClearOnDestroy(bool restart) {
    _ticks = {};
    Window::ClearOnDestroy(restart);
}

// --- The heart that was bought

DECLARE_COMPONENT(LivesBuyDoneAnim, Component) {
    type.Field("heart", &LivesBuyDoneAnim::_heart)
        .Field("group", &LivesBuyDoneAnim::_group)
        .Field("counter", &LivesBuyDoneAnim::_counter);
}

void LivesBuyDoneAnim::Show() {
    constexpr Ui::DebugInfo INFO = "LivesBuyDoneAnim::Show";
    constexpr float GROW_TIME = 0.4f, REST = 0.3f;
    // A heart that is still on its way is stopped, or its old sequence would go on to Fly and
    // Finish in the middle of the new one.
    _sequence.Kill();
    Owner().SetActive(true);
    _heart->SetAnchoredPosition({});
    _heart->SetLocalScale({0, 0, 1});
    _group->alpha = 1;
    _counter->SetText(std::to_string(Lives().Count()));
    // The panel's own number is hidden while the heart carries the new one; Finish brings it back,
    // so each way out has to pass through there.
    if (auto* panel = GameUIController::Find<LivesPanel>()) panel->SetTextAlphaForBuyAnim(0);
    _sequence = Sequence::Create();
    // Growing and resting take 0.4 + 0.3 seconds, so the flight begins after 0.7 and the whole
    // ends after 1.2.
    _sequence.Append(Ui::DOScaleDbg(*_heart, INFO, 1, GROW_TIME).SetEase(EEase::OutBack)).AppendInterval(REST);
    _sequence.OnComplete(Bind(this, &LivesBuyDoneAnim::Fly));
}

void LivesBuyDoneAnim::Fly() {
    constexpr Ui::DebugInfo INFO = "LivesBuyDoneAnim::Fly";
    constexpr float TIME = 0.5f, SMALL = 0.38f;
    const auto* panel = GameUIController::Find<LivesPanel>();
    // The panel is looked up anew at each step, since the HUD may have changed meanwhile; without
    // one there is no target and the heart just disappears.
    if (!panel) return Finish();
    _sequence = Sequence::Create();
    _sequence.Append(Ui::DOMoveDbg(*_heart, INFO, panel->HUDReceiver().Position(), TIME).SetEase(EEase::InSine));
    // Inserted at 0 and not appended, so the heart shrinks while it moves: both take the same 0.5
    // seconds together.
    _sequence.Insert(0, Ui::DOScaleDbg(*_heart, INFO, SMALL, TIME).SetEase(EEase::InSine));
    _sequence.OnComplete(Bind(this, &LivesBuyDoneAnim::Finish));
}

void LivesBuyDoneAnim::Finish() {
    Owner().SetActive(false);
    if (auto* panel = GameUIController::Find<LivesPanel>()) {
        panel->SetTextAlphaForBuyAnim(1);
        // The punch is on the panel and not on the heart, whose object has just been switched off.
        Ui::DOPunchScaleDbg(panel->HUDReceiver(), "LivesBuyDoneAnim::Finish", {0.25f, 0.25f, 0}, 0.3f, 2);
    }
}

} // namespace Quillmont::Game
