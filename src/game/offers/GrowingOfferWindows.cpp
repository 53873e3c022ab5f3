#include "game/offers/GrowingOfferWindows.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/offers/GrowingOffers.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/WindowText.h"
#include "game/ui/GameUIController.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

namespace {

template<class Overlay>
void Explain(Ui::BaseButton&) {
    GameUIController::Get().ShowOverlay<Overlay>(Action<>());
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
        .Field("buyButton", &MoneyBoxSpecialOfferWindow::_buyButton);
}

void MoneyBoxSpecialOfferWindow::Load(Action<> onClose) {
    if (!LoadOffer(BankType::MoneyBox, std::move(onClose))) return;
    _collected = TheOffer<MoneyBoxSpecialOfferController>()->CollectedCoinCount();
    const int least = Pack().minCurrency, most = Pack().maxCurrency;
    const bool isFull = _collected >= most, canOpen = _collected >= least;
    _shut->SetActive(!canOpen);
    _lifted->SetActive(canOpen && !isFull);
    _full->SetActive(isFull);
    _barGroup->SetActive(!isFull);
    _timerGroup->SetActive(false);
    _countLabel->SetText(std::to_string(_collected));
    _description->SetText(PackText(isFull ? 1 : 0));
    ShowFill(least, most);
    ShowPriceOn(*_buyButton, LocaleLibrary::Text("windows.doggyBank.buyBtn"));
    if (canOpen) _buyButton->Unlock();
    else _buyButton->Lock();
}

void MoneyBoxSpecialOfferWindow::ShowFill(int least, int most) {
    _bar->Load(0, static_cast<float>(std::max(1, most)));
    _bar->UpdateValue(static_cast<float>(_collected));
    const float place = static_cast<float>(least) / static_cast<float>(std::max(1, most));
    _mark->SetAnchors({place, 0.5f}, {place, 0.5f});
    _leastLabel->SetText(std::to_string(least));
    _mostLabel->SetText(std::to_string(most));
}

void MoneyBoxSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, &MoneyBoxSpecialOfferWindow::OnBuyClick));
    ListenTo(*_infoButton, &Explain<MoneyBoxInfoOverlay>);
}

void MoneyBoxSpecialOfferWindow::ShowSecondsLeft(std::int64_t seconds) {
    constexpr int HOUR = 3600;
    if (seconds < HOUR) _timerGroup->SetActive(true);
    OfferWindow::ShowSecondsLeft(seconds);
}

/// What was there when the player looked, whatever came in since.
void MoneyBoxSpecialOfferWindow::OnBuyClick(Ui::BaseButton&) {
    Drops goods = Drops::Known(Pack().drop);
    goods.AddUpDropPart(DropItem::Money(CurrencyLibrary::HARD_ID, _collected));
    Buy(std::move(goods), Bind(this, [this] {
            if (auto* offer = TheOffer<MoneyBoxSpecialOfferController>()) offer->OnBought();
        }));
}

// --- The pig

DECLARE_COMPONENT(UnicornPiggyBankSpecialOfferWindow, OfferWindow) {
    type.Field("bar", &UnicornPiggyBankSpecialOfferWindow::_bar)
        .Field("countLabel", &UnicornPiggyBankSpecialOfferWindow::_countLabel)
        .Field("description", &UnicornPiggyBankSpecialOfferWindow::_description)
        .Field("bubbleText", &UnicornPiggyBankSpecialOfferWindow::_bubbleText)
        .Field("firstStar", &UnicornPiggyBankSpecialOfferWindow::_firstStar)
        .Field("secondStar", &UnicornPiggyBankSpecialOfferWindow::_secondStar)
        .Field("prize", &UnicornPiggyBankSpecialOfferWindow::_prize)
        .Field("prizeCount", &UnicornPiggyBankSpecialOfferWindow::_prizeCount)
        .Field("gift", &UnicornPiggyBankSpecialOfferWindow::_gift)
        .Field("infoButton", &UnicornPiggyBankSpecialOfferWindow::_infoButton)
        .Field("buyButton", &UnicornPiggyBankSpecialOfferWindow::_buyButton)
        .Field("playButton", &UnicornPiggyBankSpecialOfferWindow::_playButton);
}

void UnicornPiggyBankSpecialOfferWindow::Load(Action<> onClose) {
    if (!LoadOffer(BankType::PiggyBank, std::move(onClose))) return;
    const auto& offer = *TheOffer<PiggyBankSpecialOfferController>();
    const int left = offer.MaxCount - offer.CurrentLevelCount();
    _bar->Load(0, static_cast<float>(std::max(1, offer.MaxCount)));
    _description->SetText(PackText(0));
    _bubbleText->SetText(Base::Replace(PackText(1), "{N}", std::to_string(left)));
    _countLabel->SetText(Base::Format("{0}/{1}", offer.CurrentLevelCount(), offer.MaxCount));
    _prizeCount->SetText(
        std::to_string(Drops::Known(Pack().drop).GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value));
    ShowPriceOn(*_buyButton, LocaleLibrary::Text("windows.doggyBank.buyBtn"));
    _playButton->SetText(WindowText("runnerStart.playBtn"));
    ShowCount(offer.PrevLevelCount());
}

/// As the player has seen it.
void UnicornPiggyBankSpecialOfferWindow::ShowCount(int seen) {
    const auto& offer = *TheOffer<PiggyBankSpecialOfferController>();
    const bool isFull = seen >= offer.MaxCount;
    _bar->UpdateValue(static_cast<float>(seen));
    for (Transform* one : {&_firstStar->GetTransform(), &_secondStar->GetTransform(), &_prize->GetTransform()})
        one->SetLocalScale({1, 1, 1});
    _gift->SetLocalScale({1, 1, 1});
    _firstStar->SetActive(seen >= offer.FirstCheckPoint);
    _secondStar->SetActive(seen >= offer.SecondCheckPoint);
    _prize->SetActive(isFull);
    _bubbleText->Owner().SetActive(!isFull);
    _buyButton->Owner().SetActive(isFull);
    _playButton->Owner().SetActive(!isFull);
}

void UnicornPiggyBankSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, &UnicornPiggyBankSpecialOfferWindow::OnBuyClick));
    ListenTo(*_infoButton, &Explain<PiggyBankInfoOverlay>);
    ListenTo(*_playButton, Bind(this, &UnicornPiggyBankSpecialOfferWindow::OnPlayClick));
}

/// What was won since the last time comes in now: first the bar, then whatever it has reached, one after another.
void UnicornPiggyBankSpecialOfferWindow::OnCompleteShowing() {
    constexpr Ui::DebugInfo INFO = "UnicornPiggyBankSpecialOfferWindow::OnCompleteShowing";
    constexpr float TIME = 1, SWELL = 0.2f, SETTLE = 0.1f, LARGE = 1.2f;
    OfferWindow::OnCompleteShowing();
    const auto* offer = TheOffer<PiggyBankSpecialOfferController>();
    if (!offer || offer->PrevLevelCount() >= offer->CurrentLevelCount()) return;
    const int before = offer->PrevLevelCount(), now = offer->CurrentLevelCount();
    const auto isNew = [&](int checkPoint) { return before < checkPoint && checkPoint <= now; };
    std::vector<Transform*> reached;
    if (isNew(offer->FirstCheckPoint)) reached.push_back(&_firstStar->GetTransform());
    if (isNew(offer->SecondCheckPoint)) reached.push_back(&_secondStar->GetTransform());
    if (isNew(offer->MaxCount)) reached.insert(reached.end(), {_gift.TryGet(), &_prize->GetTransform()});
    const auto to = static_cast<float>(now);
    _growth = Sequence::Create();
    _growth.Append(Tweens::Property<&Ui::Progressbar::CurrentValue, &Ui::Progressbar::UpdateValue>(*_bar, to, TIME));
    _growth.AppendCallback(Bind(this, &UnicornPiggyBankSpecialOfferWindow::ShowProgress));
    for (Transform* one : reached)
        _growth.Append(Ui::DOScaleDbg(*one, INFO, LARGE, SWELL)).Append(Ui::DOScaleDbg(*one, INFO, 1, SETTLE));
}

void UnicornPiggyBankSpecialOfferWindow::ShowProgress() {
    auto* offer = TheOffer<PiggyBankSpecialOfferController>();
    if (!offer) return;
    const int before = offer->PrevLevelCount(), now = offer->CurrentLevelCount();
    int step = 0, reached = 0;
    for (const int checkPoint : {offer->FirstCheckPoint, offer->SecondCheckPoint, offer->MaxCount}) {
        ++step;
        if (before < checkPoint && checkPoint <= now) reached = step;
    }
    offer->OnProgressShowed();
    ShowCount(now);
    if (reached > 0) GameAnalyticsController::LogEvent(Records::PiggyBankMeta(reached));
}

void UnicornPiggyBankSpecialOfferWindow::OnBuyClick(Ui::BaseButton&) {
    Buy(Drops::Known(Pack().drop), Bind(this, [this] {
            if (auto* offer = TheOffer<PiggyBankSpecialOfferController>()) offer->OnBought();
        }));
}

void UnicornPiggyBankSpecialOfferWindow::OnPlayClick(Ui::BaseButton&) {
    GameUIController::Get().TryShowLevelStartWindow("UnicornPiggyBankSpecialOfferWindow : OnPlayBtnClick", true,
                                                    nullptr);
    Close();
}

void UnicornPiggyBankSpecialOfferWindow::ClearOnDestroy(bool restart) {
    _growth.Kill();
    OfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
