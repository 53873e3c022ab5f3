/*
 * Runs the cycle of asking the server, deciding and sending. The timer, a network change or a
 * caller starts `UpdateData`; the answer passes through `HandleServerData` to `Merge`, where
 * `Choose` picks a side, and `Sync` sends the result if the save is dirty. What cannot be settled
 * at once waits in `_conflict` for `Finalize`. `_updateNumber` tells which answer still counts,
 * `_syncCallbacks` holds those who wait for it, and the owner in the preferences decides whether
 * the save may be sent at all.
 */
#include "game/player/sync/SyncManager.h"
#include "core/config/Testers.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/save/PlayerGameSettings.h"
#include "platform/files/Preferences.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

/// Adds what no side may lose of `other` to the player's save.
void MergePlayerData(const Save::PlayerData& other) {
    Player& player = Player::Get();
    Save::PlayerData& local = player.GetData();
    local.fbRewardReceived |= other.fbRewardReceived;
    for (const Save::BillingItem& payment : other.billing.items) player.AddBilling(payment);
    local.lastTimeSeen = std::max(local.lastTimeSeen, other.lastTimeSeen); // the server tells it first
    local.sessionId = std::max(local.sessionId, other.sessionId);
    // Taken without comparing: after `Adopt` it is the type this device had before, otherwise the
    // server's.
    local.type = other.type;
}

void Adopt(const Save::PlayerData& server) {
    Player& player = Player::Get();
    // A copy, not a reference: `SetData` replaces the data, and the old payments and stamps are
    // still to be merged.
    const Save::PlayerData old = player.GetData();
    player.SetData(server);
    MergePlayerData(old);
}

bool IsPlayed(const Save::PlayerData& data) {
    // A new save has level order 1, no completed quests and no payments, so one of the three is
    // enough.
    return data.levels.currentLevelOrder > 1 || !data.quests.completedQuests.empty() || data.billing.count > 0;
}

/// Nobody gets there by playing on: the server was put back, or it is not to be trusted.
bool IsBehind(const Save::PlayerData& other, const Save::PlayerData& own) {
    // One count is enough: at level 20 on both sides, 8 completed quests against 9 are behind.
    // Equal counts are not.
    return other.levels.currentLevelOrder < own.levels.currentLevelOrder ||
           other.quests.completedQuests.size() < own.quests.completedQuests.size();
}

/// In the preferences: the account to which the save on this device belongs.
constexpr const char* OWNER_KEY = "saveOwner";

void SetOwner(const std::string& playerId) { Platform::Preferences::SetText(OWNER_KEY, playerId); }

/// What was played before there was an account is the first one's.
bool OwnsSave() {
    const std::string& playerId = Player::Get().PlayerId();
    // The question also writes: while no owner is stored, the present account becomes it.
    if (Platform::Preferences::GetText(OWNER_KEY).empty()) SetOwner(playerId);
    return Platform::Preferences::GetText(OWNER_KEY) == playerId;
}

/// The save is the present account's from now on.
void TakeSave() {
    SetOwner(Player::Get().PlayerId());
    Player::Get().ForcedSave(); // writes both as one
}

} // namespace

SyncManager::SyncManager(ISyncGame& game, int autoSyncTime, RetryTrigger mandatoryUpdateRetryTrigger)
    : _game(game),
      _autoSyncTime(autoSyncTime > 0 ? static_cast<float>(autoSyncTime) : 30),
      _mandatoryUpdateRetryTrigger(std::move(mandatoryUpdateRetryTrigger)) {
    OwnsSave(); // older saves do not say whose they are
}

// The waiting routine holds a plain reference to the manager and must not outlive it.
SyncManager::~SyncManager() { StopTimer(); }

void SyncManager::Activate() {
    if (_isActive) return;
    _isActive = true;
    _isHeld = false;
    _onlineStatus = Platform::Reachability::OnChanged().Subscribe(Bind(this, [this](Platform::EReachability kind) {
        if (kind != Platform::EReachability::None) UpdateData(false, nullptr);
    }));
    Core::Juggler::AddPauseHandler(*this);
    TimerSync();
}

void SyncManager::Dispose() {
    // `|=` keeps the hold when Dispose is called again while already inactive.
    _isHeld |= std::exchange(_isActive, false);
    _onlineStatus.Reset();
    Core::Juggler::RemovePauseHandler(*this);
    StopTimer();
    FinishUpdate(true);
}

void SyncManager::HandlePause(bool pauseStatus) {
    if (!pauseStatus) return TimerSync();
    // Another device may play now: what the server answered before is worth nothing afterwards.
    FinishUpdate(false);
    // Comes after `FinishUpdate`, because the callback of a timed update calls `TimerSync` and
    // would leave a timer running during the pause.
    StopTimer();
}

void SyncManager::TimerSync() {
    StopTimer();
    if (_isActive) _timer = Core::Juggler::StartRoutine(WaitAndUpdate(*this));
}

void SyncManager::StopTimer() {
    if (const auto timer = std::exchange(_timer, {})) Core::Juggler::StopRoutine(timer);
}

// Waits once. The next wait starts from the callback, so the interval counts from the end of an
// update. The handle is cleared first, or `TimerSync` would stop the routine that is still
// running.
Platform::Routine SyncManager::WaitAndUpdate(SyncManager& manager) {
    co_await Platform::WaitReal{manager._autoSyncTime};
    manager._timer = {};
    manager.UpdateData(false, Bind(&manager, [&manager](bool) { manager.TimerSync(); }));
}

void SyncManager::UpdateData(bool force, OnDone onDone) {
    const bool isOnline = Core::InternetChecker::IsConnectionAvailable(); // may tell that it is, and begin an update
    // Read after the connection check, so that an update begun by that check is joined and not
    // doubled.
    if (_isUpdating) return _syncCallbacks.push_back(std::move(onDone));
    if (!isOnline) return onDone(false);
    if (!Player::Get().Settings->IsDirty()) return onDone(true);
    if (!_isActive && !force) return onDone(false);
    _isUpdating = true;
    _syncCallbacks.push_back(std::move(onDone));
    // Update 5 is ended by a pause, which raises the number to 6; the answer to 5 is then dropped,
    // and the next update is 7. When the guard reports a failure the update ends too, or
    // `_isUpdating` would stay set.
    const auto handle = [this, number = ++_updateNumber](const SyncGetDataResponse* answer) {
        if (number != _updateNumber) return;
        if (!Platform::Loop::Guard("SyncManager", [&] { HandleServerData(answer); })) FinishUpdate(false);
    };
    _game.GetData(Player::Get().GetData().sessionId, Bind(this, handle));
}

void SyncManager::HandleServerData(const SyncGetDataResponse* answer) {
    const OnDone finish = Bind(this, [this, number = _updateNumber](bool success) {
        if (number == _updateNumber) FinishUpdate(success);
    });
    if (!answer) finish(false);
    else Merge(answer->game, finish, answer->sessionId, false);
}

void SyncManager::FinishUpdate(bool success) {
    // All state is reset before anyone is told: a callback may begin another update or queue
    // itself again, and then lands in the new list, not in the one being walked.
    ++_updateNumber;
    _isUpdating = false;
    for (const OnDone& onDone : std::exchange(_syncCallbacks, {}))
        Platform::Loop::Guard("SyncManager", [&] { onDone(success); });
}

void SyncManager::UpdateDataMandatory(Base::Action<> onDone) {
    const OnDone finish = Bind(this, [this, onDone](bool success) { FinishMandatoryUpdate(success, onDone); });
    if (_isMandatoryUpdating) _syncCallbacks.push_back(finish);
    else UpdateData(true, finish);
}

void SyncManager::FinishMandatoryUpdate(bool success, const Base::Action<>& onDone) {
    if (success) return onDone();
    if (!_mandatoryUpdateRetryTrigger) {
        Core::Debug::LogError("Mandatory update failed and no trigger provided for further attempts");
        return onDone();
    }
    // The next update tells, whoever begins it.
    _syncCallbacks.push_back(Bind(this, [this, onDone](bool done) { FinishMandatoryUpdate(done, onDone); }));
    // The first failure hands the retry to the trigger; later ones only queue, so one retry serves
    // them all.
    if (std::exchange(_isMandatoryUpdating, true)) return;
    _mandatoryUpdateRetryTrigger(Bind(this, [this](OnDone onTried) {
        UpdateData(true, Bind(this, [this, onTried](bool done) {
                       _isMandatoryUpdating = !done;
                       onTried(done);
                   }));
    }));
}

void SyncManager::Merge(const ResponseGame& server, OnDone onDone, std::uint32_t serverSessionId, bool isAuth) {
    Player& player = Player::Get();
    const bool isWeb = _game.IsWebBuild();
    // In a browser our session 7 against the server's 8 means a newer session; 8 against 8 goes
    // on. `onDone` comes before `Dispose`, which would report success to those waiting.
    if (isWeb && !isAuth && std::cmp_less(player.GetData().sessionId, serverSessionId)) {
        _game.ShowSessionError();
        onDone(false);
        return Dispose();
    }
    // `Choose` reads the save of another device without checking that there is one, and relies on
    // this.
    if (!server.lastSyncDevice.empty() && server.lastSyncDevice != player.Settings->Hash() && !server.HasSave()) {
        Core::Debug::LogError("SyncManager. Merge. the server's copy holds no save");
        return onDone(false);
    }
    const EChoice choice = Choose(server);
    // While held, even a clear choice for the server is put off, so that the save is not replaced
    // under a running level.
    if (choice == EChoice::Ask || (choice == EChoice::Server && _isHeld)) {
        _conflict = server;
        return onDone(true);
    }
    const bool isOtherAccount = !OwnsSave();
    if (choice == EChoice::Server) Adopt(*server.syncData);
    else if (server.HasSave()) MergePlayerData(*server.syncData);
    if (choice == EChoice::Server && player.Quests) _game.ShowNewSave(); // the server was late
    // Only after merging: the forced save would otherwise store the new owner with the old
    // progress.
    if (isOtherAccount) TakeSave();
    if (isWeb && serverSessionId != 0) player.GetData().sessionId = static_cast<int>(serverSessionId);
    const bool hasNews = player.Settings->IsDirty();
    // `onDone` is called once in each case: with the result of sending, or at once when nothing is
    // to be sent or the start waits.
    if (hasNews) Sync(isAuth ? OnDone() : onDone);
    if (!hasNews || isAuth) onDone(true);
}

SyncManager::EChoice SyncManager::Choose(const ResponseGame& server) const {
    const SettingsController& settings = *Player::Get().Settings;
    if (!OwnsSave()) return ChooseAccount(server);
    if (server.lastSyncDevice.empty() || server.lastSyncDevice == settings.Hash()) return EChoice::Local;
    // Even without unsent changes the player is asked when the server is at level 10 and this
    // device at 12.
    const bool isAsked = settings.IsDirty() || IsBehind(*server.syncData, Player::Get().GetData());
    return isAsked ? EChoice::Ask : EChoice::Server;
}

/// An account without a game goes on with what was played before. Who signs out gets back what the device had.
SyncManager::EChoice SyncManager::ChooseAccount(const ResponseGame& server) const {
    Player& player = Player::Get();
    if (!server.HasSave()) return EChoice::Local;
    const bool isPlayed = IsPlayed(player.GetData());
    // Signed out: only played progress with unsent changes is worth a question.
    if (player.Settings->SocialId().empty())
        return isPlayed && player.Settings->IsDirty() ? EChoice::Ask : EChoice::Server;
    if (!isPlayed) return EChoice::Server;
    // A server save still at level 1, without quests or payments, gives way to what was played
    // here.
    return IsPlayed(*server.syncData) ? EChoice::Ask : EChoice::Local;
}

void SyncManager::Sync(OnDone onDone) {
    Player& player = Player::Get();
    if (!Core::InternetChecker::IsConnectionAvailable() || !OwnsSave()) return onDone(false);
    player.TryProcessSave(); // the server must never know more than the device will after a crash
    Base::Json form = Base::Json::Object();
    Base::JsonFields::WriteJson(form.Set("syncData", nullptr), player.GetData());
    const ISyncGame::Upload upload{form.Write(), player.Settings->Hash(), player.GetData().sessionId,
                                   player.GetCurrentLibver()};
    // With 41 changes when sent and 42 when the answer comes, the save stays dirty and the last
    // change goes with the next update.
    const auto note = Base::Bind(&player, [&player, sent = player.ChangeCount()](bool success) {
        if (!success) player.Settings->SetDirty(true);
        else if (player.ChangeCount() == sent && !player.Settings->MobileId().empty()) player.Settings->SetDirty(false);
    });
    _game.SetData(upload, [note = Base::Action<bool>(note), onDone](bool success) {
        // Before `onDone`, so that whoever asks there whether the save is dirty sees the new
        // state.
        note(success);
        onDone(success);
    });
}

void SyncManager::Finalize(OnDone onDone) {
    if (!_conflict) return onDone(false);
    Player& player = Player::Get();
    if (Core::Testers::OverridesCount() && player.PlayerAppsFlyerHack().needUseLocalDataOnVersionControl) {
        // Cleared and stored before use, so it settles one conflict only.
        player.PlayerAppsFlyerHack().needUseLocalDataOnVersionControl = false;
        player.SaveAppsfyerHack();
        return EndConflict(true, [onDone](bool) { onDone(true); });
    }
    // The game goes on when the save is sent and the window has closed, whichever comes last.
    const auto finishHalf = [onDone, missing = std::make_shared<int>(2)] {
        // Counts down from 2, shared by both callbacks. A failed sending counts as well: the save
        // is already stored here.
        if (--*missing == 0) onDone(true);
    };
    _game.ChooseSave(
        player.GetData(), *_conflict,
        Bind(this, [this, finishHalf](bool useLocal) { EndConflict(useLocal, [finishHalf](bool) { finishHalf(); }); }),
        finishHalf);
}

void SyncManager::EndConflict(bool useLocal, OnDone onSent) {
    // Whatever gets into `_conflict` has a save, so it can be taken out unchecked; the conflict is
    // over from here.
    const Save::PlayerData server = std::move(*std::exchange(_conflict, std::nullopt)->syncData);
    if (useLocal) MergePlayerData(server);
    else Adopt(server);
    // Must come before `Sync`, which refuses a save that belongs to another account.
    TakeSave();
    Sync(std::move(onSent));
}

} // namespace Quillmont::Game
