/*
 * Offers packs that multiply event tokens and shows how long a running multiplier still works. The
 * window sorts the packs by price, hands each place in its list a pack or null, and runs the
 * purchase when a place passes on a click. After a receipt it tells the event controller first and
 * refreshes the places second, because they read their lock times back from that controller.
 * Places and window both remember the number they last wrote and compare it with the controller on
 * later frames, so the texts follow the clock without being rewritten each time.
 */
#include "game/events/MultiplierBuyWindow.h"
#include "core/util/InternetChecker.h"
#include "game/events/EventTime.h"
#include "game/player/Player.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/economy/Purchase.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/TimeText.h"
#include "game/ui/rewards/UIDrop.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

// Looked up anew at each call, so no reference to the controller is kept between frames or
// callbacks.
BattlePassDecorEventController& Event() { return Player::Get().Events->BattlePassDecorEvent(); }

} // namespace

DECLARE_COMPONENT(MultiplierBuyItem, Component) {
    type.Field("multiplierValue", &MultiplierBuyItem::_multiplierValue)
        .Field("duration", &MultiplierBuyItem::_duration)
        .Field("crystallsCount", &MultiplierBuyItem::_crystallsCount)
        .Field("crystalls", &MultiplierBuyItem::_crystalls)
        .Field("lockContent", &MultiplierBuyItem::_lockContent)
        .Field("buyBtn", &MultiplierBuyItem::_buyBtn);
}

void MultiplierBuyItem::OnAwake() {
    WantFrames(true);
    // The listener reads _pack when the click comes, not when it is added, so this one listener
    // serves whatever pack Load puts here later.
    _buyBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) {
        if (_pack) OnBuyClick.Raise(*_pack);
    }));
}

void MultiplierBuyItem::Load(const BankLibItem* pack) {
    _pack = pack;
    // A place without a pack is switched off and left before anything reads the pack.
    Owner().SetActive(pack != nullptr);
    if (!pack) return;
    const Drops drops = Drops::Known(pack->drop);
    // The id of the drop is the factor itself: id 3 reads "x3". With several multipliers in one
    // pack the last one stays on the labels.
    for (const DropItem& multiplier : drops.bpTokenMultiplier) {
        _multiplierValue->SetText("x" + std::to_string(multiplier.id));
        _duration->SetText(UIDrop::DatasOf(Drops(Drops::Items{multiplier})).front().label);
    }
    const int crystals = drops.GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value;
    _crystalls->SetActive(crystals > 0);
    _crystallsCount->SetText(std::to_string(crystals));
    SetState();
}

void MultiplierBuyItem::SetState() {
    if (!_pack) return;
    // The remembered number lets OnFrame see when the button is out of date. Above zero the button
    // is locked and counts down; otherwise it shows the store price and can be pressed.
    _shownLock = Event().BankItemBuyLockTime(_pack->id);
    _lockContent->SetActive(_shownLock > 0);
    _buyBtn->SetText(_shownLock > 0 ? SecondsToTimeString(_shownLock)
                                    : AppPurchasingUtil::GetStoreLocalizedPrice(*_pack));
    _shownLock > 0 ? _buyBtn->Lock() : _buyBtn->Unlock();
}

void MultiplierBuyItem::OnFrame() {
    // Works only while a lock is shown: when 12 becomes 11 the text is rewritten, and at 0
    // SetState unlocks the button and this check rests. A lock that starts later is picked up by
    // the SetState call after the purchase.
    if (_pack && _shownLock > 0 && Event().BankItemBuyLockTime(_pack->id) != _shownLock) SetState();
}

DECLARE_COMPONENT(MultiplierBuyWindow, Ui::TimedWindow) {
    type.Field("timer", &MultiplierBuyWindow::_timer)
        .Field("description", &MultiplierBuyWindow::_description)
        .Field("multiplierTimer", &MultiplierBuyWindow::_multiplierTimer)
        .Field("multiplierTime", &MultiplierBuyWindow::_multiplierTime)
        .Field("buyItems", &MultiplierBuyWindow::_buyItems);
}

/// Packs of one price stay in the order of the library.
void MultiplierBuyWindow::Load() {
    EndWith(LeftOfThisTime(Event()));
    Dummy().title->SetText(Locale("multiplierBuy.title"));
    std::vector<BankLibItem*> packs = BankLibrary::Get().GetItemsByType(BankType::BPDecorEventMultiplier);
    std::ranges::stable_sort(packs, {}, &BankLibItem::price);
    // All places are loaded, also those beyond the packs: with 2 packs and 3 places the third gets
    // null and hides. Packs beyond the last place are not shown.
    for (std::size_t i = 0; i < _buyItems.size(); ++i) _buyItems[i]->Load(i < packs.size() ? packs[i] : nullptr);
    // Stands for "nothing written yet", so the next OnFrame fills in the texts even if the time
    // left is 0.
    _shownMultiplierTime = -1;
    // front() needs a pack to exist; after the sort it is the one with the lowest price.
    if (!packs.empty())
        GameAnalyticsController::LogEvent(Records::OfferActivityMeta(
            "manual", "bank_available", static_cast<int>(packs.front()->type), packs.front()->id));
}

void MultiplierBuyWindow::AttachListeners() {
    TimedWindow::AttachListeners();
    for (const auto& item : _buyItems) ListenTo(item->OnBuyClick, Bind(this, &MultiplierBuyWindow::OnBankBuyClick));
}

void MultiplierBuyWindow::ShowSecondsLeft(std::int64_t left) { _timer->SetText(SecondsToTimeString(left)); }

void MultiplierBuyWindow::OnFrame() {
    TimedWindow::OnFrame();
    const int left = Event().x3MultiplierTimeLeft();
    // The exchange stores the new time and compares the old one in a single step: 60 to 59 goes
    // on, 59 to 59 returns before any text is looked up.
    if (std::exchange(_shownMultiplierTime, left) == left) return;
    _multiplierTime->SetActive(left > 0);
    _multiplierTimer->SetText(SecondsToTimeString(left));
    _description->SetText(
        Locale(left > 0 ? "multiplierBuy.withMultiplierDescription" : "multiplierBuy.withoutMultiplierDescription"));
}

void MultiplierBuyWindow::UpdateItems() {
    for (const auto& item : _buyItems) item->SetState();
}

/// While somebody buys, the end of the event waits.
void MultiplierBuyWindow::OnBankBuyClick(const BankLibItem& pack) {
    // Asked before the lock, so the early return leaves the window usable.
    if (!Core::InternetChecker::IsConnectionAvailable()) {
        OpenInternetAlertWindow(nullptr, false);
        return;
    }
    // From here each outcome has to lift the lock: a missing receipt does so at once, a success
    // only when the reward reports that it is done.
    LockInteraction();
    Purchase purchase = Purchase::OfPack(pack, "manual");
    purchase.goodsFly = true;
    // Copied for the callback, which may run when the local purchase is gone. The pack itself is
    // captured by reference and so has to stay alive in the library until then.
    const Drops goods = purchase.goods;
    purchase.Buy(Bind(this, [this, &pack, goods](const Purchase::Receipt& receipt) {
        if (!receipt) return AllowInteraction();
        Event().OnMultiplierBuy(pack);
        UpdateItems();
        Reward reward{.drops = goods,
                      .onDone = Bind(this, [this] { AllowInteraction(); }),
                      .dropManagement = Reward::DropManagement::Fake};
        reward.showPresent = true;
        GameUIController::Get().ShowReward(std::move(reward));
    }));
}

} // namespace Quillmont::Game
