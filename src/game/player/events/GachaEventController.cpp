/*
 * Hands out prizes by weighted chance, each at most once per event. The prizes are copied from the
 * library into _rewards, and the save remembers the drawn ones by their place in that list.
 * GetAndSetRewards() draws and records, but takes no currency and applies no drops itself.
 * FinishEvent() marks the record, TryOff() then ends the event ahead of its time, and
 * ResetSaveData() files its id among the finished ones.
 */
#include "game/player/events/GachaEventController.h"
#include "base/Random.h"
#include "game/player/Player.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/IEventsLog.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {

Save::GachaEventItem& GachaEventController::Record(Save::PlayerData& data) const { return data.gachaEventItem; }

void GachaEventController::Init() {
    WithBundlesEventController::Init();
    // SetRewards() reads the library item without a check, so both callers make sure that there is
    // one.
    if (!LibItem()) return;
    SetRewards();
    DispatchInternalDataChanged();
}

void GachaEventController::Reinit() {
    WithBundlesEventController::Reinit();
    if (LibItem()) SetRewards();
}

void GachaEventController::SetRewards() {
    _rewards.clear();
    // The index is the size of the list before the entry is added: 0, 1, 2 and so on. Since
    // collectedDrop stores these numbers, reordering the library's rewards during an event would
    // mark other prizes as taken.
    for (const EventLibItem::GachaReward& reward : LibItem()->event.rewards)
        _rewards.push_back({reward.drop, reward.rare, reward.weight, static_cast<int>(_rewards.size())});
}

bool GachaEventController::ShowWindow() const {
    return WithBundlesEventController::ShowWindow() || NeedToShowEventWindowAfterBuy || CanBuyOneGacha();
}

// --- When it runs

bool GachaEventController::TurnOnEvent() {
    // Nothing is reported unless the base class has really turned the event on.
    if (!WithBundlesEventController::TurnOnEvent()) return false;
    IEventsLog::Get().TokenEventStarted();
    IEventsLog::Get().GachaChanged(true);
    return true;
}

void GachaEventController::TurnOffEvent() {
    // The flag has to be read before the base class turns the event off, and an event that was not
    // running is not reported as ended.
    if (EventSaveItem()->isActiveState) IEventsLog::Get().GachaChanged(false);
    WithBundlesEventController::TurnOffEvent();
}

bool GachaEventController::TryOff(int serverTime) {
    const Save::EventItem& saved = *EventSaveItem();
    if (!IsFinished() || !saved.isActiveState || serverTime <= 0) return WithBundlesEventController::TryOff(serverTime);
    // The end never lies behind the planned one. With a planned end at 1000, finishing is recorded
    // as 700 at time 700, but as 1000 at time 1200.
    EndEarly(std::min(serverTime, saved.stateEndServerTime));
    return true;
}

void GachaEventController::ResetSaveData() {
    Save::GachaEventItem* saved = DerivedSaveItem();
    if (!saved) return;
    // An id of 0 means that there is no event to file. The id and the time are noted before the
    // base class resets its part.
    if (saved->bankId != 0) {
        saved->finishedEvents.push_back(saved->bankId);
        saved->lastEventFinishTime = EventsController::CurrentTime();
    }
    saved->isFinished = false;
    saved->collectedDrop.clear();
    // Currency that is left does not carry over into a later event.
    TakeAwayCurrency(CurrencyLibrary::GACHA);
    WithBundlesEventController::ResetSaveData();
}

// --- What a chance costs

const Game::MarketLibItem* GachaEventController::MarketLibItem() {
    return MarketLibrary::Get().GetItem(MarketLibrary::ID_GACHA);
}

int GachaEventController::OneChanceBuyPrice() {
    const Game::MarketLibItem* item = MarketLibItem();
    return item ? item->Price().GetGacha() : 0;
}

bool GachaEventController::CanBuyOneGacha() { return Player::Get().Money->GetGachaCount() >= OneChanceBuyPrice(); }

// More currency is of use only up to the price of all prizes still left. With 3 left at 10 each, a
// player with 29 may get more, and one with 30 may not.
bool GachaEventController::CanGetCurrenccy() const {
    return EventSaveItem() && EventSaveItem()->isActiveState &&
           Player::Get().Money->GetGachaCount() < CountNotGetRewards() * OneChanceBuyPrice();
}

// --- The prizes

bool GachaEventController::RewardIsTaken(int index) const {
    const std::vector<int>& taken = DerivedSaveItem()->collectedDrop;
    return std::ranges::find(taken, index) != taken.end();
}

int GachaEventController::CountNotGetRewards() const {
    return static_cast<int>(std::ranges::count_if(
        _rewards, [this](const GachaRewardItem& reward) { return !RewardIsTaken(reward.Index); }));
}

std::vector<GachaRewardItem> GachaEventController::GetAndSetRewards(int count) {
    std::vector<GachaRewardItem> drawn;
    // Capped by what is left, so DrawReward() has at least one prize to choose from. A count of 0
    // or less draws nothing.
    for (count = std::min(count, CountNotGetRewards()); count > 0; --count) {
        drawn.push_back(DrawReward());
        // Recorded at once, so the next draw of the same batch leaves this prize out.
        DerivedSaveItem()->collectedDrop.push_back(drawn.back().Index);
    }
    DispatchInternalDataChanged();
    return drawn;
}

const GachaRewardItem& GachaEventController::DrawReward() const {
    std::vector<const GachaRewardItem*> left;
    float total = 0;
    for (const GachaRewardItem& reward : _rewards) {
        if (RewardIsTaken(reward.Index)) continue;
        left.push_back(&reward);
        total += reward.Weight;
    }
    const float chance = Base::Random::Shared().Value() * total;
    total = 0;
    for (const GachaRewardItem* reward : left)
        if (total += reward->Weight; total >= chance) return *reward;
    // Taken if the running sum never reaches the chance. It needs a prize that is left, which the
    // cap in GetAndSetRewards() ensures.
    return *left.front();
}

void GachaEventController::FinishEvent() {
    DerivedSaveItem()->isFinished = true;
    DispatchInternalDataChanged();
}

// --- The reminder that it ends

void GachaEventController::OnLevelComplete() {
    // Remembered only if the player could pay for a chance when the level ended.
    if (IsActive() && CanBuyOneGacha()) _levelCompleted = true;
}

// Whether a chance can be paid for was settled in OnLevelComplete() and is not asked again here.
// Until the control library has its data, the answer is no.
bool GachaEventController::NeedShowTimeEndWindow() const {
    const ControlClient* control = ControlLibrary::Client();
    return control && EventSaveItem() && EventSaveItem()->isActiveState && !_timeEndWindowShowed && _levelCompleted &&
           GetLeftTime() < control->gachaTimeEndWindowShowTime;
}

} // namespace Quillmont::Game
