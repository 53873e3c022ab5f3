/*
 * Two windows that ask whether a run of cases goes on, and answer through a callback with a bool.
 * In the first, a payment, a watched film or the free button of a lesson lead to FinishPurchase,
 * and the answer is read from a flag once the window has closed. In the second, OnCloseClick gives
 * out the gains and answers true afterwards, while a close without it answers false. Both close
 * when the timer of the event expires, though the first waits for a film that is still running.
 */
#include "game/events/MysteryCaseDialogs.h"
#include "base/Text.h"
#include "game/player/ILessons.h"
#include "game/player/Player.h"
#include "game/player/economy/Purchase.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "game/player/library/BankLibraries.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

MysteryCaseEventController& Event() { return Player::Get().Events->MysteryCaseEvent(); }

} // namespace

// --- Nothing was in it

DECLARE_COMPONENT(MysteryCaseBadBoxWindow, Ui::Window) {
    type.Field("description", &MysteryCaseBadBoxWindow::_description)
        .Field("gains", &MysteryCaseBadBoxWindow::_gains)
        .Field("buyContinueBtn", &MysteryCaseBadBoxWindow::_buyContinueBtn)
        .Field("buyLabel", &MysteryCaseBadBoxWindow::_buyLabel)
        .Field("priceLabel", &MysteryCaseBadBoxWindow::_priceLabel)
        .Field("advBtn", &MysteryCaseBadBoxWindow::_advBtn)
        .Field("freePlayBtn", &MysteryCaseBadBoxWindow::_freePlayBtn)
        .Field("counters", &MysteryCaseBadBoxWindow::_counters);
}

void MysteryCaseBadBoxWindow::Load(Base::Action<bool> onDone) {
    SetClosedByHiderClick(false);
    SetClosedByTriggered(false);
    // The flag is read at the close, not now, so it has to be set before Close is called, as
    // FinishPurchase does. A close by another way answers false.
    OnceClosed(Bind(this, [this, onDone](BaseWindow&) { onDone(_goesOn); }));
    _isWatching = _isOver = _goesOn = false;
    // A copy taken at the start: it fills the row of gains, and FinishPurchase hands it over if
    // the event ends while a film runs.
    _atStake = Event().GainedRewardsDrops();
    // The moment is announced first, so a lesson that starts on it is already the played one when
    // the next line asks. The result decides which buttons SetButtons shows, so both lines have to
    // precede it.
    ILessons::Get().OnMoment(TutorialTrigger::MysteryCaseBadBoxWindowOpen);
    _isTutorialState = ILessons::Get().PlayedLesson() == TutorialTrigger::MysteryCaseBadBoxWindowOpen;
    _counters->SetPlace("mystery_case", "");
    SetTexts();
    SetButtons();
}

void MysteryCaseBadBoxWindow::SetTexts() {
    Dummy().title->SetText(Locale("mysteryCaseBadBox.title"));
    _description->SetText(Locale("mysteryCaseBadBox.description"));
    _buyLabel->SetText(Locale("mysteryCaseBadBox.buyBtn"));
    _priceLabel->SetText(std::to_string(Event().CurrentAttemptMarketLibItem()->Price().GetHard()));
    _advBtn->SetText(Locale("mysteryCaseBadBox.adsBtn"));
    _freePlayBtn->SetText(Locale("mysteryCaseBadBox.freeAttemp"));
}

/// A lesson lets the player go on for nothing.
void MysteryCaseBadBoxWindow::SetButtons() {
    // During a lesson the ads are not even asked, and the free button replaces both others.
    // Otherwise the buy button is there, and the film button joins it only if a film can be shown
    // now.
    const bool hasFilm = !_isTutorialState && Player::Get().Ads->CanShowAdsNow(EAdsPlace::Mystery_Case).IsAvailable();
    _buyContinueBtn->Owner().SetActive(!_isTutorialState);
    _freePlayBtn->Owner().SetActive(_isTutorialState);
    _advBtn->Owner().SetActive(hasFilm);
    // The film is recorded as available only when its button is really offered.
    if (hasFilm)
        GameAnalyticsController::LogAdsEvent({nullptr, Game::ToText(EAdsPlace::Mystery_Case)},
                                             {EAdType::Rewarded, EAdStatus::Available});
}

void MysteryCaseBadBoxWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_buyContinueBtn, Bind(this, &MysteryCaseBadBoxWindow::OnBuyButtonClick));
    ListenTo(*_advBtn, Bind(this, &MysteryCaseBadBoxWindow::OnWatchAdvClick));
    // Takes the same way as a payment, with 0 crystals spent.
    ListenTo(*_freePlayBtn, Bind(this, [this](Ui::BaseButton&) { FinishPurchase("attempt_hard", 0); }));
    ListenTo(Event().OnTimerExpired, Bind(this, &MysteryCaseBadBoxWindow::OnTimerExpired));
}

/// What was found is saved together with the payment.
void MysteryCaseBadBoxWindow::OnBuyButtonClick(Ui::BaseButton&) {
    // The flag and the clock are both asked, so nothing is charged if the time ran out before the
    // timer's event came. _goesOn is still false here, so the close answers false.
    if (_isOver || Event().IsTimeExpired()) return Close();
    const Price cost = Event().CurrentAttemptMarketLibItem()->Price();
    const Purchase purchase{.cost = cost, .give = [] { Event().CopyGainedRewardsInUnclaimedReward(); }};
    // Checked before the lock, so the player can come back from the bank to a window that still
    // reacts.
    if (!purchase.CanPay()) {
        OpenBankWindow("mystery_case", "", false, nullptr, false);
        return;
    }
    LockInteraction();
    // The lock is lifted with or without a receipt. Without one the window stays open, and the
    // player can try again or choose another way.
    purchase.Buy(Bind(this, [this, price = cost.GetHard()](const Purchase::Receipt& receipt) {
        AllowInteraction();
        if (receipt) FinishPurchase("attempt_hard", price);
    }));
}

void MysteryCaseBadBoxWindow::OnWatchAdvClick(Ui::BaseButton&) {
    if (!CanWatchAd(EAdsPlace::Mystery_Case)) return;
    LockInteraction();
    // Set before the film is asked for: a result that arrives during the call itself would
    // otherwise be dropped by OnFilmEnded.
    _isWatching = true;
    Player::Get().Ads->ShowAd(EAdsPlace::Mystery_Case, {}, Bind(this, &MysteryCaseBadBoxWindow::OnFilmEnded));
}

/// Whatever became of it, the window goes on.
void MysteryCaseBadBoxWindow::OnFilmEnded(const ShowAdResult& result) {
    // Started is not an end, so it returns before the flag is touched. The first other result
    // takes the flag down, and whatever is reported after that is ignored.
    if (result.Status == EAdStatus::Started || !std::exchange(_isWatching, false)) return;
    AllowInteraction();
    // A film that was not watched to the end leaves the window open for another choice. If the
    // event ended meanwhile, the close that OnTimerExpired put off happens here.
    if (result.Status == EAdStatus::Watched) FinishPurchase("attempt_ads", 0);
    else if (_isOver) Close();
}

/// Nobody pays any more for a run that is over. Only a film that was begun in time still counts.
void MysteryCaseBadBoxWindow::OnTimerExpired() {
    // Set even when the window cannot close yet, because the buy button, OnFilmEnded and
    // FinishPurchase decide by it later.
    _isOver = true;
    if (!_isWatching && State() == WindowState::Open) Close();
}

void MysteryCaseBadBoxWindow::FinishPurchase(std::string_view status, int hardSpent) {
    GameAnalyticsController::LogEvent(
        Records::MysteryCaseMetaData(status, hardSpent, Event().CurrentLevel(), "mystery_case", "mystery_case"));
    // After the end the run cannot go on: the player receives the copy from Load, and _goesOn
    // stays false.
    if (_isOver) {
        Event().HandOver(_atStake, 0, [] {});
    } else {
        // A film or a free attempt has no purchase that would save the gains, so it is done here.
        // The attempt of a lesson is not counted.
        Event().CopyGainedRewardsInUnclaimedReward();
        if (!_isTutorialState) Event().IncreaseAttemptCounter();
        _goesOn = true;
    }
    Close();
}

void MysteryCaseBadBoxWindow::ClearOnDestroy(bool restart) {
    // A film result that comes after this finds the flag down and does nothing in the closed
    // window.
    _isWatching = false;
    _gains->ClearDrops();
    Window::ClearOnDestroy(restart);
}

// --- To stop, or to go on

DECLARE_COMPONENT(MysteryCaseQuitWindow, Ui::Window) {
    type.Field("description", &MysteryCaseQuitWindow::_description)
        .Field("grandPrizeLabel", &MysteryCaseQuitWindow::_grandPrizeLabel)
        .Field("grandPrizeCountLabel", &MysteryCaseQuitWindow::_grandPrizeCountLabel)
        .Field("found", &MysteryCaseQuitWindow::_found)
        .Field("gains", &MysteryCaseQuitWindow::_gains)
        .Field("continueBtn", &MysteryCaseQuitWindow::_continueBtn)
        .Field("exitBtn", &MysteryCaseQuitWindow::_exitBtn);
}

void MysteryCaseQuitWindow::Load(bool isQuit, Base::Action<bool> onDone) {
    // Kept in a field so that whoever takes it out first is the only one to call it: both the
    // close handler and OnCloseClick leave null behind.
    _onDone = std::move(onDone);
    OnceClosed(Bind(this, [this](BaseWindow&) {
        if (const auto goOn = std::exchange(_onDone, nullptr)) goOn(false);
    }));
    // isQuit changes only the wording; what the buttons do is the same in both cases.
    Dummy().title->SetText(Locale(isQuit ? "mysteryCaseQuit.quitTitle" : "mysteryCaseQuit.takeTitle"));
    _description->SetText(Locale(isQuit ? "mysteryCaseQuit.quitDescription" : "mysteryCaseQuit.takeDescription"));
    _exitBtn->SetText(Locale(isQuit ? "mysteryCaseQuit.quitBtn" : "mysteryCaseQuit.takeBtn"));
    _continueBtn->SetText(Locale("mysteryCaseQuit.playBtn"));
    _grandPrizeLabel->SetText(Base::Format(Locale("mysteryCase.bigPrize"), Event().TopLevel()));
    _grandPrizeCountLabel->SetText(std::to_string(Event().FinalMoneyReward()));
}

void MysteryCaseQuitWindow::PrepareForAnimation() {
    // With nothing found, the whole block is hidden, not just the empty row.
    _found->SetActive(!Event().GainedRewardsDrops().IsEmpty());
    _gains->SetDrops(Event().GainedRewardsDrops());
}

void MysteryCaseQuitWindow::AttachListeners() {
    Window::AttachListeners();
    // Closing is enough: _onDone is still there, so the close handler answers false.
    ListenTo(*_continueBtn, Bind(this, [this](Ui::BaseButton&) { Close(); }));
    ListenTo(Event().OnTimerExpired, Bind(this, [this] {
                 if (State() == WindowState::Open) Close();
             }));
}

void MysteryCaseQuitWindow::OnCloseClick(Ui::BaseButton&) {
    // Taken out before Close, or the close handler would answer false as well. A second click
    // finds null and gives no second reward. The lambda holds its own copy, so the answer true can
    // wait for GiveReward without needing this window.
    const Base::Action<bool> onDone = std::exchange(_onDone, nullptr);
    if (onDone) Event().GiveReward([onDone] { onDone(true); });
    Close();
}

void MysteryCaseQuitWindow::ClearOnDestroy(bool restart) {
    _gains->ClearDrops();
    Window::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
