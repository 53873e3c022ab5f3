/*
 * Builds the battle passes from the library and runs at most one regular and one short pass at a
 * time by the server's clock. ReloadData has to come before Init, which reads the saved data and
 * starts the updates. Update then gives the time to the current pass of each kind, or looks for
 * one to begin. A chosen pass goes through PrepareForActivation and OnBundlesLoaded to become
 * active; when it completes, its unclaimed rewards move to the saved pending list and its slot is
 * free again.
 */
#include "game/player/passes/BattlePassController.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/passes/BattlePassKinds.h"
#include "game/player/rules/ClockTrial.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {

using Base::Bind;

namespace {

/// What is wrong with it; empty for a pass that can run.
std::string FaultOf(const BattlePassLibItem& item) {
    if (TypeOf(item) == BattlePassType::Invalid) return "its kind is unknown";
    if (item.rewardsByStep.empty()) return "it has no stages";
    if (!BankLibrary::Get().GetItem(item.priceUnlock)) return "the pack that opens its paid line is missing";
    if (!UIBundleLibItem(item) || !ArtBundleLibItem(item)) return "a bundle is missing";
    return {};
}

BattlePassController::PassRef CreateBattlePass(const BattlePassLibItem& item) {
    if (const std::string fault = FaultOf(item); !fault.empty()) {
        Core::Debug::LogErrorFormat("The battle pass {0} is left out: {1}", item.id, fault);
        return nullptr;
    }
    if (TypeOf(item) == BattlePassType::Short) return std::make_shared<ShortBattlePass>(item);
    return std::make_shared<RegularBattlePass>(item);
}

/// 0 when it is unknown, and as long as nobody can say whether films pay for rewards: what a pass owes at its end
/// depends on that.
std::int64_t ServerTime() {
    const Player* player = Player::TryGet();
    return player && player->Ads ? IGameClock::Get().ServerNow() : 0;
}

bool Contains(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

} // namespace

BattlePassController::BattlePassController() {
    // A shared_ptr made from an empty one holds the address without counting, so letting go of it
    // never deletes the controller. The destructor has to take the address out again.
    IHomePasses::Set(std::shared_ptr<IHomePasses>(std::shared_ptr<void>(), this)); // its owner is the player
}

BattlePassController::~BattlePassController() {
    Clear();
    if (&IHomePasses::Get() == this) IHomePasses::Set(nullptr);
}

// --- Life

void BattlePassController::ReloadData(Save::PlayerData& newData) {
    // The old passes are detached before the pointer moves to the new data. Only the address of
    // newData.battlePass is kept, so the data must outlive its use here.
    Clear();
    _battlePassData = &newData.battlePass;
    for (const BattlePassLibItem& item : BattlePassLibrary::Get().EnumerateItems())
        if (PassRef pass = CreateBattlePass(item)) _battlePasses.push_back(std::move(pass));
}

// The list is emptied before the passes are detached, so whatever Detach sets off finds no passes
// here. A second call finds nothing left to do.
void BattlePassController::Clear() {
    StopUpdates();
    Regular = Short = nullptr;
    for (const PassRef& pass : std::exchange(_battlePasses, {})) pass->Detach();
}

void BattlePassController::Dispose() { Clear(); }

void BattlePassController::Init() {
    std::vector<PriorityOrderingAlgorithm::Item> order;
    for (const PassRef& pass : _battlePasses)
        if (pass->Type == BattlePassType::Base) order.emplace_back(pass->ID(), pass->LibItem().battlepassData.order);
    _priorityOrderingAlgorithm = {std::move(order), _battlePassData->finishedRegularBattlePasses};
    InitKind(BattlePassType::Base);
    InitKind(BattlePassType::Short);
    // The first Update then does its work at once, as 0 becomes -1 there.
    _skipFrameCount = 0;
    // A second Init without a Clear in between must not register the handler twice.
    if (!std::exchange(_isTimerActive, true)) Core::Juggler::AddUpdateHandler(*this);
}

void BattlePassController::StopUpdates() {
    if (std::exchange(_isTimerActive, false)) Core::Juggler::RemoveUpdateHandler(*this);
}

void BattlePassController::InitKind(BattlePassType type) {
    PassRef current;
    for (const PassRef& pass : _battlePasses) {
        if (pass->Type != type) continue;
        pass->Init(*_battlePassData);
        if (pass->State() != BattlePassState::WaitingForActivation && pass->State() != BattlePassState::Active)
            continue;
        // Should several passes of a kind be waiting or active, the last in library order gets the
        // slot.
        pass->SetStartValues();
        current = pass;
    }
    if (!current) return;
    Slot(*current) = current;
    PrepareForActivation(current);
}

// A pass saved as active goes back to waiting until its bundles are loaded in this run. The
// handlers are added first, so that the later switch to Active reaches OnBattlePassStateChanged.
void BattlePassController::PrepareForActivation(const PassRef& pass) {
    pass->OnChangeState.Add(Bind(this, &BattlePassController::OnBattlePassStateChanged));
    pass->OnDataChanged.Add(Bind(this, &BattlePassController::DispatchInternalDataChanged));
    if (pass->State() != BattlePassState::WaitingForActivation)
        pass->SwitchToState(BattlePassState::WaitingForActivation);
    pass->LoadBundles(Bind(pass.get(), [this, &pass = *pass](bool isSuccess) { OnBundlesLoaded(pass, isSuccess); }));
}

/// It may have ended meanwhile. One without its bundles waits until the game starts again, or its time is over.
void BattlePassController::OnBundlesLoaded(BattlePass& pass, bool isSuccess) {
    if (!isSuccess || pass.State() != BattlePassState::WaitingForActivation) return;
    pass.SwitchToState(BattlePassState::Active);
    pass.Update(ServerTime());
}

// --- Time

void BattlePassController::Update() {
    // Works on one call in 60: after a reset to 59 the next 59 calls count down to 0 and return,
    // and the one that reaches -1 goes on.
    if (--_skipFrameCount >= 0) return;
    _skipFrameCount = UPDATE_SKIP_FRAME_COUNT;
    const std::int64_t serverTime = ServerTime();
    if (serverTime == 0) return;
    // A clock in doubt only keeps new passes from beginning; the current ones are still updated.
    const bool mayBegin = MayJudgeBy(serverTime);
    for (const BattlePassType type : {BattlePassType::Base, BattlePassType::Short}) {
        // The copy keeps hold of the pass while it updates, since completing empties its slot.
        if (const PassRef current = Current(type == BattlePassType::Short)) current->Update(serverTime);
        else if (mayBegin) TryBegin(type, serverTime);
    }
}

// The trial is told whether a running pass is ahead of the clock. When it lets the time count,
// those passes are set back by ComeBackTo, so this const method does change passes.
bool BattlePassController::MayJudgeBy(std::int64_t serverTime) const {
    static constexpr ClockTrial TRIAL("passesClockBehindSince");
    const auto isAhead = [=](const PassRef& pass) { return pass && pass->IsAheadOf(serverTime); };
    const PassRef running[] = {Regular, Short};
    if (!TRIAL.MayJudgeBy(serverTime, std::ranges::any_of(running, isAhead))) return false;
    for (const PassRef& pass : running)
        if (isAhead(pass)) pass->ComeBackTo(serverTime);
    return true;
}

/// The library has left out a pass that runs. The next one may have it again. One that would only begin later is not
/// waited for: the clock was ahead then.
bool BattlePassController::IsKept(BattlePassType type, std::int64_t serverTime) const {
    const auto& record =
        type == BattlePassType::Short ? _battlePassData->shortBattlePass : _battlePassData->regularBattlePass;
    // Both ends count: a record from 100 to 200 holds the place at 100 and at 200, but not at 99
    // or 201.
    return record && record->startStamp <= serverTime && record->endStamp >= serverTime &&
           (record->state == BattlePassState::WaitingForActivation || record->state == BattlePassState::Active);
}

void BattlePassController::TryBegin(BattlePassType type, std::int64_t serverTime) {
    if (IsKept(type, serverTime)) return;
    for (const PassRef& pass : _battlePasses) {
        if (pass->Type != type || !pass->TryActivate(serverTime)) continue;
        // A pointer of its own, since the slot may be emptied while PrepareForActivation still
        // uses the pass.
        const PassRef begun = Slot(*pass) = pass;
        DispatchInternalDataChanged();
        return PrepareForActivation(begun);
    }
}

void BattlePassController::OnBattlePassStateChanged(BattlePass& pass, BattlePassState state) {
    switch (state) {
    case BattlePassState::Empty:
    case BattlePassState::WaitingForActivation:
        return;
    case BattlePassState::Active:
        return (pass.Type == BattlePassType::Short ? OnShortBattlePassActivated : OnRegularBattlePassActivated)
            .Raise(pass);
    case BattlePassState::Complete:
        // The order matters: the pass is cut off from the controller, its unclaimed rewards are
        // noted as owed, and only then is the slot emptied, which lets Update look for the next
        // one.
        pass.OnChangeState.Remove(Bind(this, &BattlePassController::OnBattlePassStateChanged));
        pass.OnDataChanged.Remove(Bind(this, &BattlePassController::DispatchInternalDataChanged));
        Owe(pass.TakeOwedRewards());
        Slot(pass) = nullptr;
        if (!Contains(Finished(pass), pass.ID())) Finished(pass).push_back(pass.ID());
        return DispatchInternalDataChanged();
    }
    throw Base::Error(Base::Format("\"{0}\" BattlePass switched to unknown state: {1}", static_cast<int>(pass.Type),
                                   static_cast<int>(state)));
}

std::vector<int>& BattlePassController::Finished(const BattlePass& pass) const {
    return pass.Type == BattlePassType::Short ? _battlePassData->finishedShortBattlePasses
                                              : _battlePassData->finishedRegularBattlePasses;
}

// --- Rules of the beginning

void BattlePassController::SetBaseBattlePassOrder(int order) {
    _battlePassData->currentBaseBattlePassOrder = order;
    DispatchInternalDataChanged();
}

bool BattlePassController::IsNextRegular(const BattlePass& pass) const {
    return _priorityOrderingAlgorithm.GetByOrder(BaseBattlePassOrder()) == pass.ID();
}

// With orders 3 and 5 both open on that day, only 3 is first; once it is finished, 5 is. Equal
// orders do not exclude each other, and TryBegin then tries the earlier one in the library first.
// The type is tested before the cast, which holds only for short passes.
bool BattlePassController::IsFirstShort(const BattlePass& pass, int month, int day) const {
    const auto mayBegin = [&](const BattlePass& other) {
        return other.Type == BattlePassType::Short && !Contains(Finished(other), other.ID()) &&
               static_cast<const ShortBattlePass&>(other).CanBeActivated(month, day);
    };
    const auto order = [](const BattlePass& other) { return other.LibItem().battlepassData.order; };
    return mayBegin(pass) && std::ranges::none_of(_battlePasses, [&](const PassRef& other) {
               return mayBegin(*other) && order(*other) < order(pass);
           });
}

// --- Levels

std::vector<BattlePassController::PassRef> BattlePassController::ActivePasses() const {
    std::vector<PassRef> active;
    for (const PassRef& pass : {Short, Regular})
        if (pass && pass->IsActive()) active.push_back(pass);
    return active;
}

void BattlePassController::OnLevelStarted() {
    for (const PassRef& pass : ActivePasses()) pass->IncreaseTriesNumber();
}

void BattlePassController::OnLevelWin(int currencyMultiplier) {
    for (const PassRef& pass : ActivePasses()) pass->OnLevelWin(currencyMultiplier);
}

// --- The paid line

void BattlePassController::OnPackBought(int packId) {
    // A pass still waiting for its bundles counts too. If one pack opens both, the regular one is
    // opened first, and the next payment goes to the short one.
    for (const PassRef& pass : {Regular, Short})
        if (pass && !pass->IsPurchased() && pass->LibItem().priceUnlock == packId) return pass->OnBoughtFromOffer();
    Core::Debug::LogErrorFormat("The pack {0} was paid for, and no battle pass runs that it opens: give it back",
                                packId);
}

// --- What is owed

void BattlePassController::Owe(const std::vector<DropData>& drops) {
    std::vector<DropData>& pending = _battlePassData->pendingBattlePassDrops;
    Drops owed = Drops::Known(pending);
    // Entries are added one at a time, each measured against what is owed by then, so an item that
    // comes twice within one call is noticed as well as one that was already pending.
    for (const DropData& entry : drops)
        owed.AddToDrops(Drops::Known({entry}).WithoutOwned(owed.GetAllDropItems()).GetAllDropDatas());
    pending = owed.GetAllDropDatas();
    DispatchInternalDataChanged();
}

void BattlePassController::ClearPendingBattlePassDrops(std::optional<int> clearCount) {
    std::vector<DropData>& pending = _battlePassData->pendingBattlePassDrops;
    // Without a count all go. With 3 pending, 5 clears 3 and -1 clears none.
    const int count = std::clamp(clearCount.value_or(INT_MAX), 0, static_cast<int>(pending.size()));
    pending.erase(pending.begin(), pending.begin() + count);
    DispatchInternalDataChanged();
}

bool BattlePassController::HasPendingPassDrops() const {
    return _battlePassData && !_battlePassData->pendingBattlePassDrops.empty();
}

std::vector<Drops> BattlePassController::TakePendingPassDrops(int atMost) {
    std::vector<Drops> taken;
    if (!_battlePassData) return taken;
    const std::vector<DropData>& pending = _battlePassData->pendingBattlePassDrops;
    // Ownership is checked anew, as the player may have got an item since it was noted. Each entry
    // yields one element, even if nothing is left of it, so the size of taken is the number to
    // clear: with 5 pending and atMost 2, the first 2 go and 3 stay.
    for (const DropData& entry : std::span(pending).first(std::min(pending.size(), static_cast<std::size_t>(atMost))))
        taken.push_back(Drops::Known({entry}).WithoutOwned());
    ClearPendingBattlePassDrops(static_cast<int>(taken.size()));
    return taken;
}

std::vector<IRunningPasses::Pass> BattlePassController::RunningPasses() const {
    std::vector<IRunningPasses::Pass> running;
    for (const PassRef& pass : ActivePasses()) {
        running.push_back({pass->ID(), pass->TimeLeft(), pass->CurrentStage()});
        // A pass with a first edition is listed under both ids: 12 with firstEdition 4 gives
        // entries for 12 and 4 with the same time and stage. 0 means there is none.
        if (const int first = pass->LibItem().firstEdition)
            running.push_back({first, pass->TimeLeft(), pass->CurrentStage()});
    }
    return running;
}

} // namespace Quillmont::Game
