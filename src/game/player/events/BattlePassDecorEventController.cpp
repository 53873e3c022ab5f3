/*
 * Runs an event in which players collect furniture with tokens while the short battle pass lasts.
 * Its item is tied to a pass by id, and its end is that of the pass, so the dates are worked out
 * here and not read from the item. An item is chosen first, begun by a later `TryOn`, and closed
 * when the pass ends or the player has finished. Closing goes through `ResetSaveData`, which hands
 * over unopened chests and puts the item on the list of finished events before it forgets the
 * progress. The count of owned furniture decides how many chests are due.
 */
#include "game/player/events/BattlePassDecorEventController.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/events/IEventsGame.h"
#include "game/player/events/IEventsLog.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {
namespace {

constexpr int SECONDS_PER_MINUTE = 60;

int Now() { return static_cast<int>(IGameClock::Get().ServerOrDeviceNow()); }

/// Null when there is none.
const BattlePass* ShortPass() {
    const BattlePassController* passes = Player::Get().BattlePasses;
    return passes ? passes->Short.get() : nullptr;
}

/// Null when it belongs to another one.
const BattlePass* PassOf(const EventLibItem* item) {
    const BattlePass* pass = ShortPass();
    // A pass with another id counts as none, so an item of an old pass finds no time to run in.
    return pass && item && pass->ID() == item->event.battlePassType ? pass : nullptr;
}

} // namespace

Save::BattlePassDecorEventItem& BattlePassDecorEventController::Record(Save::PlayerData& data) const {
    return data.battlePassDecorEventItem;
}

// --- When it runs

bool BattlePassDecorEventController::IsOver(int itemId) const {
    const std::vector<int>& finished = DerivedSaveItem()->finishedEvents;
    return std::ranges::find(finished, itemId) != finished.end();
}

bool BattlePassDecorEventController::EventIsEnable(int battlePassId) const {
    const Save::BattlePassDecorEventItem* saved = DerivedSaveItem();
    const BattlePass* pass = ShortPass();
    // At the end stamp itself the event is already off. The saved id has to be positive and not
    // among the finished ones.
    return saved && saved->bankId > 0 && !IsOver(saved->bankId) && pass && pass->ID() == battlePassId &&
           Now() < pass->EndStamp();
}

void BattlePassDecorEventController::Init() {
    FindAllLibItems();
    SetLibItem(FindLibItem());
    if (!LibItem()) {
        // `TryOn` reads the item to see whether it may run, so one is set even if none fits. No
        // `bankId` is granted for it.
        if (!AllLibItems().empty()) SetLibItem(AllLibItems().front());
        return;
    }
    SetBundles();
    // The sorted list points into the furniture of the former item and has to be built again for
    // this one.
    _sortedDecors.clear();
    // Furniture may have come to the player by another road, so the count is taken afresh.
    if (DerivedSaveItem()->isActiveState) CheckCollectItems();
    DispatchInternalDataChanged();
}

/// Who has no connection may have any time on his device: that ends nothing.
EventLibItem* BattlePassDecorEventController::FindLibItem() {
    const int id = DerivedSaveItem()->bankId;
    if (id == 0) return TrySetItem();
    EventLibItem* item = FindItem(id);
    const bool isTimeKnown = IGameClock::Get().ServerNow() != 0;
    // Without the server's time it is enough that the pass is the right one; its end isn't
    // checked.
    if (item && (EventIsEnable(item->event.battlePassType) || (!isTimeKnown && PassOf(item)))) return item;
    Core::Debug::LogWarning(Base::Format("The event {0} has ended with its battle pass", id));
    // The old item has to be in place before the reset, because the chests still owed are read
    // from it. The count of furniture is renewed for the same reason: it decides how many are due.
    SetLibItem(item);
    if (item && DerivedSaveItem()->isActiveState) CheckCollectItems();
    ResetSaveData();
    // The reset has put the old id among the finished events, so this search can't pick it again.
    return TrySetItem();
}

// If several items fit, the last one in the library's order wins. Its id is saved at once, but the
// event doesn't run yet.
EventLibItem* BattlePassDecorEventController::TrySetItem() {
    EventLibItem* last = nullptr;
    for (EventLibItem* item : AllLibItems())
        if (PassOf(item) && !IsOver(item->id) && Player::Get().CheckTargeting(item->targeting)) last = item;
    if (!last) return nullptr;
    DerivedSaveItem()->bankId = last->id;
    DispatchInternalDataChanged();
    return last;
}

void BattlePassDecorEventController::TryFindCurrentEvent() {
    // An item that is already saved is never replaced here.
    EventLibItem* item = DerivedSaveItem()->bankId == 0 ? TrySetItem() : nullptr;
    if (!item) return;
    SetLibItem(item);
    SetBundles();
    _sortedDecors.clear();
}

int BattlePassDecorEventController::Duration() const {
    const BattlePass* pass = PassOf(LibItem());
    // Counted from the begin, so that `IterationEnd` falls on the end of the pass: begun at 4000
    // with a pass that ends at 5000, it lasts 1000. Without its pass it lasts 0 and is over as
    // soon as it has begun.
    return pass ? static_cast<int>(pass->EndStamp()) - EventSaveItem()->beginEventDateLastIteration : 0;
}

int BattlePassDecorEventController::GetLeftTime() const {
    const BattlePass* pass = PassOf(LibItem());
    // A finished item has no time left, even while its pass still runs.
    if (!pass || !EventSaveItem() || IsOver(EventSaveItem()->bankId)) return 0;
    return pass->LeftAt(Now());
}

bool BattlePassDecorEventController::IsActive() const {
    return WithBundlesEventController::IsActive() && EventIsEnable(LibItem()->event.battlePassType);
}

bool BattlePassDecorEventController::IsReadyToShow() const {
    return WithBundlesEventController::IsReadyToShow() && ShortPass()->IsReadyToShow();
}

bool BattlePassDecorEventController::ShowWindow() const {
    // Beyond the usual first showing, it opens again after a purchase, on the way back from a
    // preview, or for a chest that is due.
    return WithBundlesEventController::ShowWindow() || NeedToShowEventWindowAfterBuy ||
           BeforePreviewScrollPosition >= 0 || CanGetChest();
}

bool BattlePassDecorEventController::TryOn(int serverTime) {
    Save::EventItem& saved = *EventSaveItem();
    if (serverTime == -1 || saved.isActiveState) return false;
    if (!EventIsEnable(LibItem()->event.battlePassType)) {
        // This call only looks for an item. A later one finds it enabled and begins the event.
        TryFindCurrentEvent();
        return false;
    }
    if (!CanChangeState()) return false;
    // The begin has to be set before `Duration` is called below, which subtracts it from the end
    // of the pass.
    saved.beginEventDateLastIteration = saved.beginEventDate = Now() - 1;
    saved.stateEndServerTime = saved.beginEventDateLastIteration + Duration();
    // Each begin comes with double tokens for the number of minutes in the control data.
    if (const ControlClient* control = ControlLibrary::Client())
        SetMultipliers(MultiplierX2, control->bpDecorEventMultiplier);
    return TurnOnEvent();
}

bool BattlePassDecorEventController::TurnOnEvent() {
    // The start is reported only if the event was really off before.
    if (!WithBundlesEventController::TurnOnEvent()) return false;
    IEventsLog::Get().TokenEventStarted();
    return true;
}

bool BattlePassDecorEventController::TryOff(int serverTime) {
    // Whoever has finished doesn't wait for the end of the pass.
    return WithBundlesEventController::TryOff(serverTime) || (IsFinished() && TurnOff());
}

void BattlePassDecorEventController::ResetSaveData() {
    Save::BattlePassDecorEventItem* saved = DerivedSaveItem();
    if (!saved) return;
    // An id of 0 means there is nothing to close, so a second reset neither owes chests nor lists
    // the event again.
    if (saved->bankId != 0) {
        // Has to come before the counters are cleared, since they tell which chests are still due.
        OweChests();
        saved->finishedEvents.push_back(saved->bankId);
        const auto packs = BankLibrary::Get().GetItemsByType(BankType::BPDecorEventMultiplier);
        // The offer counts as missed only if no pack was bought during the event.
        if (saved->buyBankItems.empty() && !packs.empty())
            IEventsLog::Get().OfferMissed(BankType::BPDecorEventMultiplier, packs.front()->id);
    }
    saved->bankId = saved->collectedDecorsCount = saved->gettedChestsCount = 0;
    saved->x2MultipliersEndStamp = saved->x3MultipliersEndStamp = 0;
    saved->isFinished = saved->dialogShowed = false;
    saved->buyBankItems.clear();
    TakeAwayCurrency(CurrencyLibrary::BP_TOKEN_ID);
    WithBundlesEventController::ResetSaveData();
}

// --- What tokens count

int BattlePassDecorEventController::x2MultiplierTimeLeft() const {
    return DerivedSaveItem() ? std::max(DerivedSaveItem()->x2MultipliersEndStamp - Now(), 0) : 0;
}

int BattlePassDecorEventController::x3MultiplierTimeLeft() const {
    return DerivedSaveItem() ? std::max(DerivedSaveItem()->x3MultipliersEndStamp - Now(), 0) : 0;
}

void BattlePassDecorEventController::SetMultipliers(int multiplier, int minutes) {
    if (multiplier != MultiplierX2 && multiplier != MultiplierX3) return;
    Save::BattlePassDecorEventItem& saved = *DerivedSaveItem();
    int& end = multiplier == MultiplierX3 ? saved.x3MultipliersEndStamp : saved.x2MultipliersEndStamp;
    // Time is added to what is left. At 900 with an end of 1000, five minutes give 1300; if the
    // end was 800, they count from now and give 1200.
    end = std::max(end, Now()) + minutes * SECONDS_PER_MINUTE;
    DispatchInternalDataChanged();
}

void BattlePassDecorEventController::ChangeBPTokenMultipluier(const Drops::Items& multipliers) {
    // The id of such a drop is the factor and its value the minutes. Factors other than the two
    // known ones are passed over.
    for (const DropItem& item : multipliers) SetMultipliers(item.id, item.value);
}

int BattlePassDecorEventController::GetCollectedTokensCount(int levelMultiplier) const {
    return IEventsGame::Get().TokensOfLevel() * GetTokenMultiplier(levelMultiplier);
}

void BattlePassDecorEventController::OnMultiplierBuy(const BankLibItem& pack) {
    auto& stamps = DerivedSaveItem()->buyBankItems;
    auto stamp = std::ranges::find(stamps, pack.id, &Save::BattlePassDecorEventItem::BuyItemStamp::bankId);
    // One stamp for each pack: buying it again only moves the end of its lock. The stamp stays
    // after that, and so tells `ResetSaveData` that something was bought.
    if (stamp == stamps.end()) stamp = stamps.insert(stamps.end(), {pack.id, 0});
    stamp->endCooldownStamp = Now() + pack.cdShop;
    DispatchInternalDataChanged();
}

int BattlePassDecorEventController::BankItemBuyLockTime(int bankId) const {
    const auto& stamps = DerivedSaveItem()->buyBankItems;
    const auto stamp = std::ranges::find(stamps, bankId, &Save::BattlePassDecorEventItem::BuyItemStamp::bankId);
    // A pack never bought and one whose lock has run out both give 0.
    return stamp == stamps.end() ? 0 : std::max(stamp->endCooldownStamp - Now(), 0);
}

// --- The furniture

namespace {

bool IsOwned(int skinId) {
    const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(skinId);
    return skin && skin->IsOwned();
}

} // namespace

std::vector<int> BattlePassDecorEventController::DecorsIds() const {
    std::vector<int> ids;
    for (const DecorItem& decor : Decors()) ids.push_back(decor.decorSkins);
    return ids;
}

void BattlePassDecorEventController::SortDecors() {
    _sortedDecors.clear();
    for (const DecorItem& decor : Decors()) _sortedDecors.push_back(&decor);
    // What the player lacks comes first, and both groups keep the order of the library.
    std::ranges::stable_partition(_sortedDecors, [](const DecorItem* decor) { return !IsOwned(decor->decorSkins); });
}

const BattlePassDecorEventController::DecorItem* BattlePassDecorEventController::GetDecorBuyIndex(int index) {
    if (index < 0 || index >= DecorsCount()) return nullptr;
    // Sorted once and then kept, so a thing that is bought doesn't move to another index until the
    // list is cleared or sorted again.
    if (_sortedDecors.empty()) SortDecors();
    return _sortedDecors[static_cast<std::size_t>(index)];
}

void BattlePassDecorEventController::OnDecorCollect() {
    ++DerivedSaveItem()->collectedDecorsCount;
    DispatchInternalDataChanged();
}

void BattlePassDecorEventController::CheckCollectItems() {
    const auto owned =
        std::ranges::count_if(Decors(), [](const DecorItem& decor) { return IsOwned(decor.decorSkins); });
    // The change is announced only if the saved count was wrong.
    if (std::exchange(DerivedSaveItem()->collectedDecorsCount, static_cast<int>(owned)) != owned)
        DispatchInternalDataChanged();
}

// --- The chests

int BattlePassDecorEventController::OpenedChestsCount() const {
    constexpr float THIRD = 33.333332f; // a little less, so that the last one opens with the last thing
    // Chests open by thirds of the furniture. With ten things a step is about 3.33, so the fourth
    // opens one chest, the seventh two and the tenth three. Without furniture the step is 0, which
    // must not be divided by.
    const float step = static_cast<float>(DecorsCount()) * THIRD / 100;
    return step > 0 ? static_cast<int>(static_cast<float>(DecorsCollectCount()) / step) : 0;
}

bool BattlePassDecorEventController::CanGetChest() const {
    return EventSaveItem() && LibItem() &&
           GettedChests() < std::min(OpenedChestsCount(), static_cast<int>(ChestsDrop().size()));
}

void BattlePassDecorEventController::TryTakeChests(Base::Action<std::optional<Drops>, bool> onDone) {
    std::optional<Drops> reward;
    if (CanGetChest()) {
        // The counter is raised first and the chest before it is taken: after one chest the number
        // is 2 and the entry is 1. One call opens one chest at most.
        const int number = ++DerivedSaveItem()->gettedChestsCount;
        reward = Drops::Known(ChestsDrop()[static_cast<std::size_t>(number - 1)].drop);
        reward->ApplyRealDrops(true);
        DispatchInternalDataChanged();
        IEventsLog::Get().RewardClaimed({"", "token_on_gem_reward", number}, *reward);
    }
    // The answer comes even if no chest was due; then it holds no reward, and still tells whether
    // the event is finished.
    onDone(std::move(reward), CheckFinishEvent());
}

/// Those that are due and were not opened in time come with what the pass owes.
void BattlePassDecorEventController::OweChests() {
    BattlePassController* passes = Player::Get().BattlePasses;
    // The count serves as the index of the next chest and goes up only after that chest is owed.
    // Without passes nobody could owe them, and the count stays.
    for (; passes && CanGetChest(); ++DerivedSaveItem()->gettedChestsCount)
        passes->Owe(ChestsDrop()[static_cast<std::size_t>(GettedChests())].drop);
}

bool BattlePassDecorEventController::CheckFinishEvent() {
    // An item without chests never finishes this way. Afterwards the answer stays true, but the
    // change is announced once.
    if (ChestsDrop().empty() || std::cmp_not_equal(GettedChests(), ChestsDrop().size())) return false;
    if (!std::exchange(DerivedSaveItem()->isFinished, true)) DispatchInternalDataChanged();
    return true;
}

void BattlePassDecorEventController::SetDialogShowed(bool isShown) {
    DerivedSaveItem()->dialogShowed = isShown;
    DispatchInternalDataChanged();
}

BattlePassDecorEventController::TemplateRef BattlePassDecorEventController::GetDecor(int number) const {
    // Null as long as there is no art to search.
    return ArtFactory() ? ArtFactory()->Find<Platform::Template>("decor" + std::to_string(number)) : nullptr;
}

BattlePassDecorEventController::TemplateRef BattlePassDecorEventController::GetDecor(int number,
                                                                                     bool isVertical) const {
    if (isVertical) return GetDecor(number);
    // Lying pictures have a name of their own: number 3 is "decor3hor", the upright one "decor3".
    return ArtFactory() ? ArtFactory()->Find<Platform::Template>(Base::Format("decor{0}hor", number)) : nullptr;
}

} // namespace Quillmont::Game
