#include "game/player/sync/SyncManager.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/save/PlayerGameSettings.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

/// Adds what no side may lose of `other` to the player's save.
void MergePlayerData(const Save::PlayerData& other) {
    Player& player = Player::Get();
    Save::PlayerData& local = player.GetData();
    local.fbRewardReceived |= other.fbRewardReceived;
    for (const Save::BillingItem& payment : other.billing.items) player.AddBilling(payment);
    local.sessionId = std::max(local.sessionId, other.sessionId);
    local.type = other.type;
}

void Adopt(const Save::PlayerData& server) {
    Player& player = Player::Get();
    const Save::PlayerData old = player.GetData();
    player.SetData(server);
    MergePlayerData(old);
}

} // namespace

SyncManager::SyncManager(ISyncGame& game, int autoSyncTime)
    : _game(game), _autoSyncTime(autoSyncTime > 0 ? static_cast<float>(autoSyncTime) : 30) {}

SyncManager::~SyncManager() { StopTimer(); }

void SyncManager::Activate() {
    if (_isActive) return;
    _isActive = true;
    _onlineStatus = Platform::Reachability::OnChanged().Subscribe(Bind(this, [this](Platform::EReachability kind) {
        if (kind != Platform::EReachability::None) UpdateData(false, nullptr);
    }));
    Core::Juggler::AddPauseHandler(*this);
    TimerSync();
}

void SyncManager::Dispose() {
    _isActive = false;
    _onlineStatus.Reset();
    Core::Juggler::RemovePauseHandler(*this);
    StopTimer();
    FinishUpdate(true);
}

void SyncManager::HandlePause(bool pauseStatus) {
    if (!pauseStatus) return TimerSync();
    // Another device may play now: what the server answered before is worth nothing afterwards.
    FinishUpdate(false);
    StopTimer();
}

void SyncManager::TimerSync() {
    StopTimer();
    if (_isActive) _timer = Core::Juggler::StartRoutine(WaitAndUpdate(*this));
}

void SyncManager::StopTimer() {
    if (const auto timer = std::exchange(_timer, {})) Core::Juggler::StopRoutine(timer);
}

Platform::Routine SyncManager::WaitAndUpdate(SyncManager& manager) {
    co_await Platform::WaitReal{manager._autoSyncTime};
    manager._timer = {};
    manager.UpdateData(false, Bind(&manager, [&manager](bool) { manager.TimerSync(); }));
}

void SyncManager::UpdateData(bool force, OnDone onDone) {
    const bool isOnline = Core::InternetChecker::IsConnectionAvailable(); // may tell that it is, and begin an update
    if (_isUpdating) return _syncCallbacks.push_back(std::move(onDone));
    if (!isOnline) return onDone(false);
    if (!Player::Get().Settings->IsDirty()) return onDone(true);
    if (!_isActive && !force) return onDone(false);
    _isUpdating = true;
    _syncCallbacks.push_back(std::move(onDone));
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
    else if (answer->game.lastSyncStamp == 0 && answer->game.lastSyncDevice.empty()) Sync(finish);
    else Merge(answer->game, finish, answer->sessionId, false);
}

void SyncManager::FinishUpdate(bool success) {
    ++_updateNumber;
    _isUpdating = false;
    for (const OnDone& onDone : std::exchange(_syncCallbacks, {}))
        Platform::Loop::Guard("SyncManager", [&] { onDone(success); });
}

void SyncManager::Merge(const ResponseGame& server, OnDone onDone, std::uint32_t serverSessionId, bool isAuth) {
    Player& player = Player::Get();
    const bool isWeb = _game.IsWebBuild();
    if (isWeb && !isAuth && std::cmp_less(player.GetData().sessionId, serverSessionId)) {
        _game.ShowSessionError();
        onDone(false);
        return Dispose();
    }
    const bool isOtherDevice = !server.lastSyncDevice.empty() && server.lastSyncDevice != player.Settings->Hash();
    if (isOtherDevice && !server.HasSave()) {
        Core::Debug::LogError("SyncManager. Merge. the server's copy holds no save");
        return onDone(false);
    }
    if (isOtherDevice && player.Settings->IsDirty()) {
        _conflict = server;
        return onDone(true);
    }
    if (isOtherDevice) Adopt(*server.syncData);
    else if (server.syncData) MergePlayerData(*server.syncData);
    if (isWeb && serverSessionId != 0) player.GetData().sessionId = static_cast<int>(serverSessionId);
    if (player.Settings->IsDirty()) Sync(std::move(onDone));
    else onDone(true);
}

void SyncManager::Sync(OnDone onDone) {
    if (!Core::InternetChecker::IsConnectionAvailable()) return onDone(false);
    Player& player = Player::Get();
    player.TryProcessSave(); // the server must never know more than the device will after a crash
    Base::Json form = Base::Json::Object();
    Base::JsonFields::WriteJson(form.Set("syncData", nullptr), player.GetData());
    const ISyncGame::Upload upload{form.Write(), player.Settings->Hash(), player.GetData().sessionId,
                                   player.GetCurrentLibver()};
    const auto note = Base::Bind(&player, [&player, sent = player.ChangeCount()](bool success) {
        if (!success) player.Settings->SetDirty(true);
        else if (player.ChangeCount() == sent && !player.Settings->MobileId().empty()) player.Settings->SetDirty(false);
    });
    _game.SetData(upload, [note = Base::Action<bool>(note), onDone](bool success) {
        note(success);
        onDone(success);
    });
}

void SyncManager::Finalize(OnDone onDone) {
    if (!_conflict) return onDone(false);
    Player& player = Player::Get();
    if (player.PlayerAppsFlyerHack().needUseLocalDataOnVersionControl) {
        player.PlayerAppsFlyerHack().needUseLocalDataOnVersionControl = false;
        player.SaveAppsfyerHack();
        return EndConflict(true, [onDone](bool) { onDone(true); });
    }
    // The game goes on when the save is sent and the window has closed, whichever comes last.
    const auto finishHalf = [onDone, missing = std::make_shared<int>(2)] {
        if (--*missing == 0) onDone(true);
    };
    _game.ChooseSave(
        player.GetData(), *_conflict,
        Bind(this, [this, finishHalf](bool useLocal) { EndConflict(useLocal, [finishHalf](bool) { finishHalf(); }); }),
        finishHalf);
}

void SyncManager::EndConflict(bool useLocal, OnDone onSent) {
    const Save::PlayerData server = std::move(*std::exchange(_conflict, std::nullopt)->syncData);
    if (useLocal) MergePlayerData(server);
    else Adopt(server);
    Player::Get().ForcedSave();
    Sync(std::move(onSent));
}

} // namespace Quillmont::Game
