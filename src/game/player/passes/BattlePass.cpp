/*
 * Runs one pass from its saved record to its end: Init reads the record, TryActivate begins a
 * fresh run, and Update counts the time down until Finish. The ticket count is what is stored;
 * stages and the progress within them are computed from it by Reach each time. Changes are made in
 * _data and copied to the save by WriteData, which also tells the listeners. Init must come first,
 * since without it there is neither a save nor valid data. Lives, purchases and windows belong to
 * others and are merely asked from here.
 */
#include "game/player/passes/BattlePass.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/Purchase.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/rules/LastLevel.h"

namespace Quillmont::Game {
namespace {

int ServerNow() { return static_cast<int>(IGameClock::Get().ServerNow()); }

// Without a record in the library a default one stands in, so callers need no null check.
const ControlClient& Control() {
    static const ControlClient none;
    const ControlClient* control = ControlLibrary::Client();
    return control ? *control : none;
}

} // namespace

// --- The record

BattlePass::Record& BattlePass::SavedRecord() const {
    return Type == BattlePassType::Short ? _save->shortBattlePass : _save->regularBattlePass;
}

void BattlePass::MakeNewData() {
    _data = {};
    _data.id = _libItem.id;
    _data.type = Type;
    _data.libItem = &_libItem;
}

/// Another library may have laid its stages anew: what the tickets do not pay for was taken from others.
void BattlePass::ForgetUnreached() {
    // Needs the loaded ticket count. With stage 3 reached, taken stages 1, 2 and 5 become 1 and 2.
    // Big prizes are then struck off one by one until the tickets cover the rest.
    for (std::vector<int>* taken : {&_data.collectedFreeEventItemNumbers, &_data.collectedPaidEventItemNumbers})
        std::erase_if(*taken, [reached = CurrentStage()](int stage) { return stage > reached; });
    while (_data.takenBigPrizes > 0 && BigPrizeTicketsCount() < 0) --_data.takenBigPrizes;
}

/// Once another pass has begun, the record is that one's.
void BattlePass::WriteData(bool takesOver) {
    if (!_save || !_data.IsValid()) return;
    Record& record = SavedRecord();
    // Passes of one type share a slot. A late write from the older pass, such as the one in its
    // Finish, must not overwrite the newer; an id of 0 counts as a free slot.
    if (!takesOver && record && record->id != 0 && record->id != _data.id) return;
    // The cast copies the saved part and leaves the library pointer behind.
    record = static_cast<const Save::BattlePassData&>(_data);
    OnDataChanged.Raise();
}

// --- Life

void BattlePass::Init(Save::BattlePassSaveData& save) {
    _save = &save;
    MakeNewData();
    // A record with another id belongs to another pass, and this one then starts empty.
    if (const Record& record = SavedRecord(); record && record->id == _libItem.id)
        static_cast<Save::BattlePassData&>(_data) = *record;
    _data.type = Type;
    ForgetUnreached();
    if (const int now = ServerNow(); now > 0) _timeLeft = LeftAt(now);
    // What was reached before loading is no news, so HasNewLevel is false until more tickets come.
    _lastWindowStage = CurrentStage();
    if (!_data.IsValid())
        Core::Debug::LogErrorFormat("Data is not valid! BattlePass type: {0} id: {1} ", static_cast<int>(Type),
                                    _data.id);
    _assetManager = std::make_unique<AssetsLoadingHelper>(
        std::vector<const Core::BundleLibItem*>{UIBundleLibItem(_libItem), ArtBundleLibItem(_libItem)});
}

bool BattlePass::TryActivate(std::int64_t serverTime) {
    if (serverTime == 0) return false;
    if (!_data.IsValid()) {
        Core::Debug::LogError("BattlePass::TryActivate: data is not valid");
        return false;
    }
    std::int64_t endTime = 0;
    // The kind is asked last, and sets endTime along with its answer.
    if (State() == BattlePassState::Active || !Player::Get().CheckTargeting(_libItem.targeting) ||
        !CheckCanActivate(serverTime, endTime))
        return false;
    // Tickets, purchase and taken rewards of an earlier run go. The state is not set to Active
    // here; that takes SwitchToState.
    MakeNewData();
    _data.startStamp = _data.lastTicketTime = static_cast<int>(serverTime);
    _data.endStamp = static_cast<int>(endTime);
    _timeLeft = static_cast<int>(endTime - serverTime);
    _lastWindowStage = CurrentStage();
    SetStartValues();
    ShowedMainWindowInCurrentSession = false;
    // The slot may still hold another pass, and a plain write would give way to it.
    WriteData(true);
    return true;
}

bool BattlePass::CheckCanActivate(std::int64_t serverTime, std::int64_t& endTime) const {
    constexpr std::int64_t DAY = 86400;
    // In 64 bits: 14 days add 14 * 86400 = 1209600 seconds.
    endTime = serverTime + _libItem.battlepassData.durationInDays * DAY;
    return true;
}

void BattlePass::LoadBundles(Base::Action<bool> onDone) {
    if (_assetManager) _assetManager->LoadAssets(std::move(onDone));
    else onDone(false);
}

/// Its time also runs out while it waits for its bundles.
void BattlePass::Update(std::int64_t serverTime) {
    if (serverTime == 0 || !_save || !_data.IsValid()) return;
    const bool isWaiting = State() == BattlePassState::WaitingForActivation;
    if (!isWaiting && State() != BattlePassState::Active) return;
    // The end second itself still belongs to the pass: with an end of 1000 it finishes at 1001.
    if (_data.endStamp < serverTime) return Finish();
    if (isWaiting) return;
    _timeLeft = LeftAt(serverTime);
    OnUpdate.Raise(_timeLeft);
}

void BattlePass::ComeBackTo(std::int64_t time) {
    // All stamps move by the same distance, so the length stays. Start 5000 and end 9000 at time
    // 2000 become 2000 and 6000. A stamp of 0 is unset and stays so.
    const int ahead = _data.startStamp - static_cast<int>(time);
    for (int* stamp : {&_data.startStamp, &_data.endStamp, &_data.lastTicketTime, &_data.beginBuyTime})
        if (*stamp != 0) *stamp -= ahead;
    WriteData();
}

int BattlePass::LeftAt(std::int64_t time) const {
    // With start 1000 and end 1600, a clock at 900 gives 600 and not 700; after the end it gives
    // 0.
    const std::int64_t from = std::max<std::int64_t>(time, _data.startStamp);
    return static_cast<int>(std::max<std::int64_t>(_data.endStamp - from, 0));
}

void BattlePass::SwitchToState(BattlePassState targetState) {
    _data.state = targetState;
    // Saved before the event, so that listeners find the new state in the record.
    WriteData();
    OnChangeState.Raise(*this, targetState);
}

void BattlePass::Finish() {
    // A listener may let go of the last other reference; this one keeps the pass alive to the end
    // of the method.
    const auto self = weak_from_this().lock();
    _timeLeft = 0;
    SwitchToState(BattlePassState::Complete);
    if (HasPurchaseEffects()) RemovePurchasedEffects();
    TryDisposeWindows();
    PerformFinish();
    OnUpdate.Raise(0);
}

void BattlePass::TryDisposeWindows() {
    // Windows that could not be destroyed yet still need the bundles, so these stay until a later
    // try succeeds.
    _needsToDisposeWindow = !IPassGame::Get().DisposeWindows(*this);
    if (!_needsToDisposeWindow) _assetManager.reset();
}

void BattlePass::Detach() {
    // From here on WriteData does nothing and IsActive is false, while _data can still be read.
    _save = nullptr;
    _assetManager.reset();
    OnChangeState.Clear();
    OnDataChanged.Clear();
    OnUpdate.Clear();
    DropCallbacks();
}

IBundles::BundleRef BattlePass::Factory(const Core::BundleLibItem* item) const {
    return _assetManager ? _assetManager->GetBundleFactory(item) : nullptr;
}

// --- Tickets and stages

int BattlePass::MaxTicketsCount() const {
    int sum = 0;
    // Stage 0 is reached from the start, so its price is not counted.
    for (int stage = 1; stage <= LastStage(); ++stage) sum += PriceOf(stage);
    return sum;
}

// Pays for the stages in turn. With prices 10, 20 and 30, 35 tickets pay for two stages and leave
// 5: stage 2, 5 tickets.
BattlePass::Reached BattlePass::Reach() const {
    int tickets = TicketsCount();
    // Without tickets it stays at stage 0, even if the next stage costs nothing.
    if (tickets == 0) return {};
    for (int stage = 1; stage <= LastStage(); ++stage) {
        if (tickets < PriceOf(stage)) return {stage - 1, tickets};
        tickets -= PriceOf(stage);
    }
    // All stages are paid for. The full last price is given instead of the surplus, so progress
    // shows as complete.
    return {LastStage(), PriceOf(LastStage())};
}

// 3 tickets of 12 give 0.25. A surplus is cut to 1, and a price of 0 counts as full.
float BattlePass::GetProgress(int tickets, bool current) const {
    const int price = current ? NextStageMaxTickets() : CurrentStageMaxTickets();
    return price > 0 ? std::min(static_cast<float>(tickets) / static_cast<float>(price), 1.0f) : 1.0f;
}

void BattlePass::SetTicketsCount(int count) {
    _data.ticketsCount = count;
    _data.lastTicketTime = ServerNow();
    WriteData();
}

// A pass paid with films has no big prizes, so tickets past its last stage would bring nothing.
bool BattlePass::CanGetTickets() const { return IsReadyToShow() && (!IsAllAdvType() || CurrentStage() < LastStage()); }

int BattlePass::GetTicketsCountForLevel(int currencyMultiplier) const {
    const ControlClient& control = Control();
    int count = control.battlePass.levelTicketsCount;
    // With 5 tickets for a level, the third try brings 5 - 3 + 1 = 3, and late tries still bring
    // 1. The multipliers apply after this floor.
    if (control.battlePass.reduceTicketsOnLevelLose) count = std::max(1, count - _data.triesNumber + 1);
    return currencyMultiplier * (IsExtension() ? control.battlePassExtensionTicketsBonus : 1) * count;
}

void BattlePass::OnLevelWin(int currencyMultiplier) {
    if (CanGetTickets()) {
        EarnedTicketsCount = GetTicketsCountForLevel(currencyMultiplier);
        SetTicketsCount(TicketsCount() + EarnedTicketsCount);
    }
    // Reset after the tickets are counted, as the number of tries lowers them, and also when none
    // were given.
    _data.triesNumber = 0;
    WriteData();
}

void BattlePass::IncreaseTriesNumber() {
    ++_data.triesNumber;
    WriteData();
}

// The change may be negative; the count stops at 0.
void BattlePass::IncreaseTicketCount(int ticketCount) { SetTicketsCount(std::max(0, TicketsCount() + ticketCount)); }

void BattlePass::SetStartValues() {
    StartValue.NextStage = NextStage();
    StartValue.CollectAllTickets = HasBigPrize() && HasCollectAllTickets();
    // Once the stages are paid for, the bar measures the next big prize, and is full while one
    // waits to be taken.
    if (StartValue.CollectAllTickets) {
        StartValue.MaxTicketsCount = TicketPrices();
        StartValue.CurrentTicketsCount = CanTakeBigPrize() ? TicketPrices() : BigPrizeTicketsCount();
    } else {
        StartValue.MaxTicketsCount = NextStageMaxTickets();
        StartValue.CurrentTicketsCount = CurrentTicketsCount();
    }
}

// --- The paid line

bool BattlePass::HasLevelsAhead() const { return !AreAllLevelsWon(); }

const BankLibItem* BattlePass::BankLibItem() const { return BankLibrary::Get().GetItem(_libItem.priceUnlock); }

void BattlePass::OnBought() {
    _data.isPurchased = true;
    _data.beginBuyTime = ServerNow();
    WriteData();
}

void BattlePass::OnBoughtFromOffer() {
    OnBought();
    EnablePurchasedEffects();
}

void BattlePass::BuyBattlePass(const std::string& openedFromTag, const Base::Action<bool>& onPurchaseComplete) {
    const Game::BankLibItem* pack = BankLibItem();
    if (!pack) return onPurchaseComplete(false);
    const Purchase purchase{.cost = Purchase::RealMoney{pack, openedFromTag}, .place = {openedFromTag, "bank_buy"}};
    // Captures the callback and not this, so the answer does not depend on the pass. The pass is
    // not marked as bought here.
    purchase.Buy([onPurchaseComplete](const Purchase::Receipt& receipt) { onPurchaseComplete(receipt.isPaid); });
}

void BattlePass::BuyExtension() {
    // The extension includes the paid line for whoever lacks it. A pass paid with films merely
    // gets longer.
    const bool brings = !IsPurchased() && !IsAllAdvType();
    _data.isExtension = true;
    // Added to the old end, so the time that was left is kept. _timeLeft follows with the next
    // Update.
    _data.endStamp += Control().battlePassExtensionTime;
    if (brings) OnBoughtFromOffer();
    else WriteData();
}

bool BattlePass::IsPurchasedEffectsEnabled() const {
    return HasPurchaseEffects() && Control().battlePassPurchasedEffects;
}

void BattlePass::EnablePurchasedEffects() const {
    LiveController* lives = Player::Get().Lives;
    const int most = Control().battlePassPurchasedLifesCount;
    // When the maximum is already set it stops here; otherwise each further call would refill the
    // lives.
    if (!IsPurchasedEffectsEnabled() || !lives || most < 1 || most == lives->GetCurrentLiveMaxValue()) return;
    lives->ChangeLivesMaxCount(most);
    lives->FillLives();
}

void BattlePass::RemovePurchasedEffects() const {
    if (LiveController* lives = Player::Get().Lives) lives->SetDefaultMaxLivesCount();
}

bool BattlePass::IsAllAdvType() const {
    // Once true, the answer stays for this run and reaches the save with the next write. While
    // false, it is asked anew each time.
    if (!_data.offerTargetingCheckSuccess) {
        const TargetingRules& rules = Control().offersForAdsTargeting;
        _data.offerTargetingCheckSuccess =
            !ResponseTargetingHelper::IsDefault(rules) && Player::Get().CheckTargeting(rules);
    }
    // These are checked afresh, so buying the pass ends the films although the flag stays.
    return _data.offerTargetingCheckSuccess && CountAdsForGoldItem() > 0 && !IsPurchased() && NotPaidForAdsEnabled();
}

// --- Its window

void BattlePass::SetShowedMainWindow() {
    ShowedMainWindowInCurrentSession = true;
    _data.showedMainWindow = true;
    WriteData();
}

bool BattlePass::IsReadyToShow() const { return IsActive() && Core::InternetChecker::IsConnectionAvailable(); }

void BattlePass::OpenWindow(bool manual, Done onDone) {
    const Names& names = KindNames();
    // A manual opening outweighs the reason, and every reason but the session start is reported as
    // LevelAutoTag.
    const std::string& tag = manual                             ? names.MainWindowTag
                             : _reason == EReason::SessionStart ? names.SessionStartTag
                                                                : names.LevelAutoTag;
    // The pass must already be held by a shared_ptr, or shared_from_this throws.
    IPassGame::Get().OpenWindow(shared_from_this(), tag, !manual, std::move(onDone));
}

Platform::SceneObject* BattlePass::CreateTurnsPanel(Platform::Transform& place, Done onPurchased) {
    return IPassGame::Get().CreateTurnsPanel(shared_from_this(), place, std::move(onPurchased));
}

} // namespace Quillmont::Game
