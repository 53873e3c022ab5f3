/*
 * Shows two offers that fill up: a tin of coins and a pig that counts levels. Both read their
 * state from the offer's controller in Load and switch scene objects to match. The tin fixes
 * amount and goods at that moment and sells just those. The pig begins with the count shown last
 * time; OnCompleteShowing then moves it to the present count, has RecordProgress report it, and
 * turns the window to buying if the pig has become full. Controllers are fetched again in later
 * steps and tested there, as the offer may have ended.
 */
#include "game/offers/GrowingOfferWindows.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/offers/GrowingOffers.h"
#include "game/player/rules/LastLevel.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/GameUIController.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

namespace {

// The overlay gets an empty action, so nothing in the window waits for its end.
template<class Overlay>
void Explain() {
    GameUIController::Get().ShowOverlay<Overlay>(Action<>());
}

/// Puts a mark on a bar, at its share of the whole.
void PutOnBar(UiRect& mark, int value, int most) {
    // The lower bound of 1 keeps a whole of 0 from dividing by zero. 300 of 1200 gives 0.25, and
    // both anchors go to (0.25, 0.5). The share is not clamped, so a value above the whole lands
    // beyond 1.
    const float place = static_cast<float>(value) / static_cast<float>(std::max(1, most));
    mark.SetAnchors({place, 0.5f}, {place, 0.5f});
}

} // namespace

DECLARE_COMPONENT(MoneyBoxInfoOverlay, StepsOverlay) {}
DECLARE_COMPONENT(PiggyBankInfoOverlay, StepsOverlay) {}

// --- The tin

DECLARE_COMPONENT(MoneyBoxSpecialOfferWindow, OfferWindow) {
    type.Field("shut", &MoneyBoxSpecialOfferWindow::_shut)
        .Field("lifted", &MoneyBoxSpecialOfferWindow::_lifted)
        .Field("full", &MoneyBoxSpecialOfferWindow::_full)
        .Field("timerGroup", &MoneyBoxSpecialOfferWindow::_timerGroup)
        .Field("barGroup", &MoneyBoxSpecialOfferWindow::_barGroup)
        .Field("bar", &MoneyBoxSpecialOfferWindow::_bar)
        .Field("mark", &MoneyBoxSpecialOfferWindow::_mark)
        .Field("leastLabel", &MoneyBoxSpecialOfferWindow::_leastLabel)
        .Field("mostLabel", &MoneyBoxSpecialOfferWindow::_mostLabel)
        .Field("countLabel", &MoneyBoxSpecialOfferWindow::_countLabel)
        .Field("description", &MoneyBoxSpecialOfferWindow::_description)
        .Field("infoButton", &MoneyBoxSpecialOfferWindow::_infoButton)
        .Field("buyButton", &MoneyBoxSpecialOfferWindow::_buyButton)
        .Field("price", &MoneyBoxSpecialOfferWindow::_price);
}

void MoneyBoxSpecialOfferWindow::Load(Action<> onClose) {
    if (!LoadOffer(BankType::MoneyBox, std::move(onClose))) return;
    _counters->SetPlace("doggy_bank", "");
    const auto& offer = *TheOffer<MoneyBoxSpecialOfferController>();
    _collected = offer.CollectedCoinCount();
    // Kept for OnBuyClick, so that the sale matches the amount read just above.
    _goods = offer.GoodsOf(Pack());
    const int least = Pack().minCurrency, most = Pack().maxCurrency;
    // Both limits are inclusive. With 500 and 1000, 499 coins show the shut tin, 500 to 999 the
    // lifted one, and 1000 the full one. Just one picture shows as long as the least is not above
    // the most.
    const bool isFull = _collected >= most, canOpen = _collected >= least;
    _shut->SetActive(!canOpen);
    _lifted->SetActive(canOpen && !isFull);
    _full->SetActive(isFull);
    _barGroup->SetActive(!isFull);
    // Stays off until ShowSecondsLeft finds less than an hour left.
    _timerGroup->SetActive(false);
    _countLabel->SetText(std::to_string(_collected));
    // Being full goes before having won all levels, so text 3 appears only for a tin that still
    // has room.
    _description->SetText(PackText(isFull ? 1 : AreAllLevelsWon() ? 3 : 0));
    ShowFill(least, most);
    _price->Load(Pack());
    ShowPriceOn(*_buyButton, Locale("doggyBank.buyBtn"));
    if (canOpen) _buyButton->Unlock();
    else _buyButton->Lock();
}

void MoneyBoxSpecialOfferWindow::ShowFill(int least, int most) {
    // The same lower bound of 1 as in PutOnBar, which keeps the bar's range from being empty and
    // the mark on the same scale as the fill.
    _bar->Load(0, static_cast<float>(std::max(1, most)));
    _bar->UpdateValue(static_cast<float>(_collected));
    PutOnBar(*_mark, least, most);
    _leastLabel->SetText(std::to_string(least));
    _mostLabel->SetText(std::to_string(most));
}

void MoneyBoxSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, &MoneyBoxSpecialOfferWindow::OnBuyClick));
    ListenTo(*_infoButton, Bind(this, [this](Ui::BaseButton&) {
        if (HasArt()) Explain<MoneyBoxInfoOverlay>();
    }));
}

void MoneyBoxSpecialOfferWindow::ShowSecondsLeft(std::int64_t seconds) {
    constexpr int HOUR = 3600;
    // Turns on at 3599 seconds, not yet at 3600. Nothing here turns it off again; Load does that.
    if (seconds < HOUR) _timerGroup->SetActive(true);
    OfferWindow::ShowSecondsLeft(seconds);
}

void MoneyBoxSpecialOfferWindow::OnBuyClick(Ui::BaseButton&) {
    Purchase purchase = PurchaseOf(Pack());
    // Replaces the goods that PurchaseOf put in with those fixed in Load, so coins that came in
    // since do not change what is sold.
    purchase.goods = _goods;
    Sell(std::move(purchase));
}

// --- The pig

DECLARE_COMPONENT(UnicornPiggyBankSpecialOfferWindow, OfferWindow) {
    using W = UnicornPiggyBankSpecialOfferWindow;
    type.Field("counting", &W::_counting)
        .Field("full", &W::_full)
        .Field("bar", &W::_bar)
        .Field("countLabel", &W::_countLabel)
        .Field("description", &W::_description)
        .Field("firstStar", &W::_firstStar)
        .Field("secondStar", &W::_secondStar)
        .Field("clouds", &W::_clouds)
        .Field("bubbleText", &W::_bubbleText)
        .Field("prize", &W::_prize)
        .Field("prizeCount", &W::_prizeCount)
        .Field("gift", &W::_gift)
        .Field("infoButton", &W::_infoButton)
        .Field("buyButton", &W::_buyButton)
        .Field("playButton", &W::_playButton)
        .Field("price", &W::_price);
}

void UnicornPiggyBankSpecialOfferWindow::Load(Action<> onClose) {
    if (!LoadOffer(BankType::PiggyBank, std::move(onClose))) return;
    const auto& offer = *TheOffer<PiggyBankSpecialOfferController>();
    // With 12 of 30 levels, 18 are left for the bubble's {N} and the label reads 12/30. These
    // texts use the present count, while the bar starts from the earlier one.
    const int left = offer.MaxCount - offer.CurrentLevelCount();
    _bar->Load(0, static_cast<float>(std::max(1, offer.MaxCount)));
    PutOnBar(*_firstStar, offer.FirstCheckPoint, offer.MaxCount);
    PutOnBar(*_secondStar, offer.SecondCheckPoint, offer.MaxCount);
    _description->SetText(PackText(0));
    _bubbleText->SetText(Base::Replace(PackText(1), "{N}", std::to_string(left)));
    _countLabel->SetText(Base::Format("{0}/{1}", offer.CurrentLevelCount(), offer.MaxCount));
    _prizeCount->SetText(
        std::to_string(Drops::Known(Pack().drop).GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value));
    _price->Load(Pack());
    ShowPriceOn(*_buyButton, Locale("doggyBank.buyBtn"));
    _playButton->SetText(Locale("startLevel.startButton"));
    // Whether the pig looks full also follows the earlier count. One that has just filled up still
    // shows as counting until OnCompleteShowing has played.
    ShowCount(offer.PrevLevelCount());
}

/// As the player has seen it.
void UnicornPiggyBankSpecialOfferWindow::ShowCount(int seen) {
    const auto& offer = *TheOffer<PiggyBankSpecialOfferController>();
    _bar->UpdateValue(static_cast<float>(seen));
    for (const auto& [star, checkPoint] :
         {std::pair{_firstStar, offer.FirstCheckPoint}, {_secondStar, offer.SecondCheckPoint}}) {
        // Scales go back to 1 here and below, because the animations start stars and clouds at 0
        // and swell the gift, and may have been stopped midway.
        star->Child(0).SetLocalScale({1, 1, 1});
        star->Child(0).Owner().SetActive(seen >= checkPoint);
    }
    _gift->GetTransform().SetLocalScale({1, 1, 1});
    for (const auto& cloud : _clouds) cloud->SetLocalScale({1, 1, 1});
    SetFull(seen >= offer.MaxCount);
}

// Swaps everything that depends on fullness together, so that either the buy button or the play
// button shows, not both.
void UnicornPiggyBankSpecialOfferWindow::SetFull(bool isFull) {
    _counting->SetActive(!isFull);
    _full->SetActive(isFull);
    _prize->SetActive(isFull);
    _bubbleText->Owner().SetActive(!isFull);
    _buyButton->Owner().SetActive(isFull);
    _playButton->Owner().SetActive(!isFull);
}

// Changes the thought at once and lets the clouds pop up one by one. The first takes 0.15 s
// without a pause, each other waits 0.1 s and takes 0.05 s; three clouds need 0.45 s.
void UnicornPiggyBankSpecialOfferWindow::Think(bool ofPrize) {
    constexpr Ui::DebugInfo INFO = "UnicornPiggyBankSpecialOfferWindow::Think";
    constexpr float FIRST = 0.15f, OTHERS = 0.05f, PAUSE = 0.1f;
    _prize->SetActive(ofPrize);
    _bubbleText->Owner().SetActive(!ofPrize);
    // A quick second tap would otherwise leave two sequences scaling the same clouds.
    _thinking.Kill();
    _thinking = Sequence::Create();
    for (const auto& cloud : _clouds) {
        const bool isFirst = cloud == _clouds.front();
        cloud->SetLocalScale({0, 0, 1});
        _thinking.AppendInterval(isFirst ? 0 : PAUSE).Append(Ui::DOScaleDbg(*cloud, INFO, 1, isFirst ? FIRST : OTHERS));
    }
}

void UnicornPiggyBankSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, [this](Ui::BaseButton&) { BuyPack(); }));
    ListenTo(*_infoButton, Bind(this, [this](Ui::BaseButton&) {
        if (HasArt()) Explain<PiggyBankInfoOverlay>();
    }));
    ListenTo(*_playButton, Bind(this, &UnicornPiggyBankSpecialOfferWindow::OnPlayClick));
    // A full pig thinks of the prize at every tap. Before that, taps switch between the prize and
    // the levels left.
    ListenTo(*_gift, Bind(this, [this](Ui::BaseButton&) { Think(_full->IsActive() || !_prize->IsActive()); }));
}

/// What was won since the last time comes in now: first the bar, then whatever it has reached, one after another.
void UnicornPiggyBankSpecialOfferWindow::OnCompleteShowing() {
    constexpr Ui::DebugInfo INFO = "UnicornPiggyBankSpecialOfferWindow::OnCompleteShowing";
    constexpr float TIME = 1, STAR = 0.25f, SWELL = 0.2f, SETTLE = 0.1f, LARGE = 1.15f;
    OfferWindow::OnCompleteShowing();
    const auto* offer = TheOffer<PiggyBankSpecialOfferController>();
    // Without new levels there is nothing to animate or record, and what ShowCount set up stays.
    if (!offer || offer->PrevLevelCount() >= offer->CurrentLevelCount()) return;
    const int before = offer->PrevLevelCount(), now = offer->CurrentLevelCount();
    // The earlier count is excluded and the present one included: going from 4 to 10, a checkpoint
    // at 10 is new and one at 4 is not.
    const auto isNew = [&](int checkPoint) { return before < checkPoint && checkPoint <= now; };
    _growth = Sequence::Create();
    _growth.Append(Tweens::Property<&Ui::Progressbar::CurrentValue, &Ui::Progressbar::UpdateValue>(
        *_bar, static_cast<float>(now), TIME));
    // Comes after the bar has filled. If the sequence is killed before, the progress is not
    // reported as shown.
    _growth.AppendCallback(Bind(this, &UnicornPiggyBankSpecialOfferWindow::RecordProgress));
    for (const auto& [star, checkPoint] :
         {std::pair{_firstStar, offer->FirstCheckPoint}, {_secondStar, offer->SecondCheckPoint}}) {
        if (!isNew(checkPoint)) continue;
        // Set right away and not in the sequence, so the star is active but has no size until its
        // turn comes.
        star->Child(0).SetLocalScale({0, 0, 1});
        star->Child(0).Owner().SetActive(true);
        _growth.Append(Ui::DOScaleDbg(star->Child(0), INFO, 1, STAR));
    }
    if (!isNew(offer->MaxCount)) return;
    _growth.Append(Ui::DOScaleDbg(_gift->GetTransform(), INFO, LARGE, SWELL))
        .Append(Ui::DOScaleDbg(_gift->GetTransform(), INFO, 1, SETTLE))
        .AppendCallback(Bind(this, [this] {
            // SetFull goes first, as it switches on the prize and the buy button; Think then lets
            // the clouds rise towards that prize.
            SetFull(true);
            Think(true);
        }));
}

// Reports only the highest step reached. With checkpoints 10, 20 and 30, going from 8 to 21 passes
// two of them but logs a single event with 2. If none was passed, no event is logged, though the
// progress still counts as shown.
void UnicornPiggyBankSpecialOfferWindow::RecordProgress() {
    auto* offer = TheOffer<PiggyBankSpecialOfferController>();
    if (!offer) return;
    // Both counts are read before OnProgressShowed tells the controller that the progress has been
    // seen.
    const int before = offer->PrevLevelCount(), now = offer->CurrentLevelCount();
    int step = 0, reached = 0;
    for (const int checkPoint : {offer->FirstCheckPoint, offer->SecondCheckPoint, offer->MaxCount}) {
        ++step;
        if (before < checkPoint && checkPoint <= now) reached = step;
    }
    offer->OnProgressShowed();
    if (reached > 0) GameAnalyticsController::LogEvent(Records::PiggyBankMeta(reached));
}

void UnicornPiggyBankSpecialOfferWindow::OnPlayClick(Ui::BaseButton&) {
    GameUIController::Get().TryShowLevelStartWindow("UnicornPiggyBankSpecialOfferWindow : OnPlayBtnClick", true,
                                                    nullptr);
    Close();
}

void UnicornPiggyBankSpecialOfferWindow::ClearOnDestroy(bool restart) {
    // Both sequences move objects of this window and call back into it, so they are stopped before
    // the base class clears up.
    _growth.Kill();
    _thinking.Kill();
    OfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
