/*
 * Builds a row of free and paid steps from the running offer and lets the player take them
 * strictly in order. What has been taken is asked of the offer controller each time, so Next and
 * Refresh follow it and the steps hold no progress of their own. A tap leads through OnStepClick
 * to the sale, then OnSold shows the goods, OnShown ticks the step off, and OnTaken opens the next
 * one or closes the window. Arrange has to run before listeners are attached, since they are put
 * on the steps that exist by then.
 */
#include "game/offers/CascadeSpecialOfferWindow.h"
#include "core/logging/Debug.h"
#include "game/player/ILessons.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/WindowText.h"
#include "game/ui/ScrollTrack.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

namespace {

constexpr float FADED = 0.5f; ///< what is taken

} // namespace

// --- A step

DECLARE_COMPONENT(CascadeItem, Component) {
    type.Field("button", &CascadeItem::_button)
        .Field("crystalCount", &CascadeItem::_crystalCount)
        .Field("gift", &CascadeItem::_gift)
        .Field("gems", &CascadeItem::_gems)
        .Field("gemsImages", &CascadeItem::_gemsImages)
        .Field("drops", &CascadeItem::_drops)
        .Field("cat", &CascadeItem::_cat)
        .Field("light", &CascadeItem::_light)
        .Field("completeIcon", &CascadeItem::_completeIcon)
        .Field("arrow", &CascadeItem::_arrow)
        .Field("content", &CascadeItem::_content);
}

// The item is set before ShowReward, which reads it to choose between the gems and the gift.
void CascadeItem::Load(const BankLibItem& pack, std::size_t number) {
    _bankLibItem = &pack;
    // Packs beyond the last picture share it: with three pictures, packs 0 to 4 get 0, 1, 2, 2, 2.
    // At least one picture is needed.
    _gems->SetSprite(_gemsImages[std::min(number, _gemsImages.size() - 1)]);
    ShowReward(Drops::Known(pack.drop), AppPurchasingUtil::GetStoreLocalizedPrice(pack));
}

void CascadeItem::Load(const MarketLibItem& gift) {
    _marketLibItem = &gift;
    ShowReward(gift.Drop(), WindowText("cascade.freeBtn"));
}

void CascadeItem::ShowReward(const Drops& drops, const std::string& words) {
    _button->SetText(words);
    _gift->SetActive(!_bankLibItem);
    _gems->Owner().SetActive(_bankLibItem);
    // What Load returns decides whether the group is seen at all.
    _drops->Owner().SetActive(_drops->Load(drops));
    _crystalCount->SetText(std::to_string(drops.GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value));
}

// Sets the whole look at once, whatever was shown before. Running animations are stopped first, or
// they would go on changing the values set here; the scales are put back because ShowTaken shrinks
// the button to nothing.
void CascadeItem::Show(EState state) {
    _taking.Kill();
    _hop.Kill();
    _cat->Owner().SetActive(state == EState::Next);
    _button->GetTransform().SetLocalScale({1, 1, 1});
    _completeIcon->GetTransform().SetLocalScale({1, 1, 1});
    _content->alpha = state == EState::Taken ? FADED : 1;
    _completeIcon->SetActive(state == EState::Taken);
    _button->Owner().SetActive(state != EState::Taken);
    _light->SetActive(state == EState::Next);
    if (state == EState::Next) _button->Unlock();
    else _button->Lock();
}

/// It fades, and a tick pops up.
void CascadeItem::ShowTaken(Action<> onDone) {
    constexpr Ui::DebugInfo INFO = "CascadeItem::ShowTaken";
    constexpr float FADE = 0.5f, BUTTON_GOES = 0.2f, TICK = 0.3f, END = 1, LARGE = 1.3f;
    Transform& tick = _completeIcon->GetTransform();
    _cat->Owner().SetActive(false);
    _taking = Sequence::Create();
    // Times in seconds: the fade runs from 0 to 0.5 and the button shrinks from 0 to 0.2. The tick
    // grows from 0.3 to 0.5, settles by 0.7, and onDone follows at 1.
    _taking.Insert(0, Ui::DOFadeDbg(*_content, INFO, FADED, FADE))
        .Insert(0, Ui::DOScaleDbg(_button->GetTransform(), INFO, 0, BUTTON_GOES))
        .InsertCallback(TICK, Bind(this,
                                   [this, &tick] {
                                       // Shrunk before it is switched on, so it does not flash up
                                       // at full size.
                                       tick.SetLocalScale({});
                                       _completeIcon->SetActive(true);
                                   }))
        .Insert(TICK, Ui::DOScaleDbg(tick, INFO, LARGE, BUTTON_GOES))
        .Insert(TICK + BUTTON_GOES, Ui::DOScaleDbg(tick, INFO, 1, BUTTON_GOES))
        .InsertCallback(END, std::move(onDone));
}

// The cat is set back by one step, 298 up in portrait or 360 to the left otherwise, and jumps from
// there to where it stood. Show has to come first, as it makes the cat visible and would stop a
// jump already begun.
void CascadeItem::Welcome() {
    constexpr float TIME = 0.3f, HIGH = 120, STEP = 298, COLUMN = 360;
    const Vec2 place = _cat->AnchoredPosition();
    _cat->SetAnchoredPosition(place + (Screen::IsPortrait() ? Vec2{0, STEP} : Vec2{-COLUMN, 0}));
    _hop = Ui::DOJumpAnchorPosDbg(*_cat, "CascadeItem::Welcome", place, HIGH, 1, TIME);
}

void CascadeItem::OnDestroyed() {
    _taking.Kill();
    _hop.Kill();
}

void CascadeItem::HideArrow() { _arrow->SetActive(false); }

// A pack passes as it is; a gift must have no price in hard money. One of the two Loads must have
// run before.
bool CascadeItem::IsSound() const { return _bankLibItem || _marketLibItem->Price().GetHard() <= 0; }

Purchase CascadeItem::MakePurchase(const std::string& reason, std::size_t step) const {
    // A gift has no pack to build from, so its cost and goods are put in by hand.
    Purchase purchase = _bankLibItem ? Purchase::OfPack(*_bankLibItem, reason)
                                     : Purchase{.cost = _marketLibItem->Price(), .goods = _marketLibItem->Drop()};
    purchase.place = {{}, "cascade", "claim_reward", static_cast<int>(step)};
    return purchase;
}

// --- All of them

DECLARE_COMPONENT(CascadeSpecialOfferWindow, OfferWindow) {
    type.Field("itemTemplate", &CascadeSpecialOfferWindow::_itemTemplate)
        .Field("contentItem", &CascadeSpecialOfferWindow::_contentItem)
        .Field("scrollRect", &CascadeSpecialOfferWindow::_scrollRect);
}

void CascadeSpecialOfferWindow::Load(Action<> onClose) {
    BecomeCurrent();
    if (!LoadOffer(BankType::Cascade, std::move(onClose))) return;
    Dummy().title->SetText(Locale("cascade.title"));
    Arrange(*TheOffer<CascadeSpecialOfferController>());
    Refresh();
    // Told only after the steps are built, because FirstStep gives null while there are none.
    ILessons::Get().OnMoment(TutorialTrigger::CascadeOfferWindowOpen);
    GameAnalyticsController::LogEvent(Records::WindowOpenMetaData("cascade"));
}

void CascadeSpecialOfferWindow::OnAwake() {
    OfferWindow::OnAwake();
    Turn();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &CascadeSpecialOfferWindow::Turn));
}

void CascadeSpecialOfferWindow::Turn() { ScrollTrack::Turn(*_scrollRect, *_contentItem, Screen::IsPortrait()); }

void CascadeSpecialOfferWindow::Arrange(const CascadeSpecialOfferController& offer) {
    // The list is emptied before the old steps are destroyed, so a second Load does not add to the
    // first.
    for (const auto& step : std::exchange(_steps, {}))
        if (step) step->Owner().Destroy();
    const auto& packs = offer.CurrentBankItems();
    const auto& gifts = offer.CurrentMarketItems();
    // Two gifts open the row and one follows each pack. Five packs thus need seven gifts, which
    // makes twelve steps: gift, gift, pack 0, gift 2, pack 1, gift 3, and so on to pack 4, gift 6.
    if (gifts.size() != packs.size() + 2) {
        EndAtOnce();
        return Core::Debug::LogError("Error in schema (CascadeOffer)");
    }
    const auto add = [this](const auto&... item) {
        auto& step = _itemTemplate->Instantiate<CascadeItem>(_contentItem.TryGet());
        step.Load(item...);
        _steps.push_back(step);
    };
    add(*gifts[0]);
    add(*gifts[1]);
    for (std::size_t i = 0; i < packs.size(); ++i) {
        add(*packs[i], i);
        add(*gifts[i + 2]);
    }
    // Nothing comes after the last one for an arrow to point at.
    _steps.back()->HideArrow();
}

// The first step not yet bought, in the order of the row. With no offer running no step counts as
// open, so the result is the number of steps.
std::size_t CascadeSpecialOfferWindow::Next() const {
    const auto* offer = TheOffer<CascadeSpecialOfferController>();
    const auto isOpen = [offer](const Ref<CascadeItem>& step) {
        return offer && !offer->TestSubItemBought(step->ItemType(), step->Id());
    };
    return static_cast<std::size_t>(std::ranges::find_if(_steps, isOpen) - _steps.begin());
}

void CascadeSpecialOfferWindow::Refresh() {
    using EState = CascadeItem::EState;
    // When three steps are bought, 0 to 2 are taken, 3 is next and the rest are locked. Once the
    // offer is over, all are shown as taken.
    const std::size_t next = IsOver() ? _steps.size() : Next();
    for (std::size_t i = 0; i < _steps.size(); ++i)
        _steps[i]->Show(i < next ? EState::Taken : i == next ? EState::Next : EState::Locked);
}

/// The one before it stays in sight.
void CascadeSpecialOfferWindow::ScrollToNext(float seconds) {
    constexpr float SEEN = 200;
    // When all are taken, the last one is the target. There must be at least one step, which
    // OnCompleteShowing checks before it calls.
    const auto& step = _steps[std::min(Next(), _steps.size() - 1)];
    const float place = ScrollTrack::TargetFor(*_scrollRect, step->Owner().GetRect(), SEEN);
    _scrolling.Kill();
    _scrolling = ScrollTrack::ScrollTo(*_scrollRect, "CascadeSpecialOfferWindow::ScrollToNext", place, seconds);
}

void CascadeSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    for (const auto& step : _steps)
        ListenTo(step->Button(), Bind(this, [this, step](Ui::BaseButton&) { OnStepClick(*step); }));
}

void CascadeSpecialOfferWindow::OnCompleteShowing() {
    constexpr float TIME = 0.6f;
    OfferWindow::OnCompleteShowing();
    if (!_steps.empty()) ScrollToNext(TIME);
}

void CascadeSpecialOfferWindow::OnStepClick(const CascadeItem& step) {
    const auto* offer = TheOffer<CascadeSpecialOfferController>();
    // Asked anew at the tap, so a tap on any step but the next one is dropped.
    if (!offer || Next() >= _steps.size() || _steps[Next()].TryGet() != &step) return;
    if (!step.IsSound())
        return Core::Debug::LogError("Smth got wrong with show new part of CascadeOffer : Free buy is not 0?");
    if (step.ItemType() == OfferSubItemType::Market)
        Core::Debug::LogFormat("OnMarketItemBuyClick, BankLibItemId={0}", step.Id());
    // Remembered because Next moves on as soon as the step counts as bought, while OnShown still
    // has to tick off this one.
    _taken = Next();
    Purchase purchase = step.MakePurchase(offer->placeForLogging, _taken);
    if (step.ItemType() == OfferSubItemType::Bank) return Sell(std::move(purchase));
    // A free step is marked as bought by this callback, which looks the offer up again because it
    // may have ended since the tap. OnSubItemBought tells whether the offer is to end with it.
    Sell(WithRecord(std::move(purchase), Bind(this, [this, id = step.Id()] {
                        auto* running = TheOffer<CascadeSpecialOfferController>();
                        if (running && running->OnSubItemBought(OfferSubItemType::Market, id)) EndOffer();
                    })));
}

/// The next one opens when the last has flown to its place.
void CascadeSpecialOfferWindow::OnSold(const Drops& goods) {
    ShowGoods(goods, Bind(this, &CascadeSpecialOfferWindow::OnShown), false); // twelve of them would be a chore
}

void CascadeSpecialOfferWindow::OnShown() {
    // Taps stay locked while the tick pops up; OnTaken lets them through again.
    LockInteraction();
    _steps[_taken]->ShowTaken(Bind(this, &CascadeSpecialOfferWindow::OnTaken));
}

void CascadeSpecialOfferWindow::OnTaken() {
    constexpr float TIME = 0.2f;
    AllowInteraction();
    // Comes before Welcome, because Show stops the jump and brings the cat to the new step.
    Refresh();
    // Leaves before the lines below, since Next may then lie past the end of the row.
    if (IsOver()) return Close();
    ScrollToNext(TIME);
    _steps[Next()]->Welcome();
}

void CascadeSpecialOfferWindow::ClearOnDestroy(bool restart) {
    _scrolling.Kill();
    OfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
