/*
 * Loads the player's records at start, keeps the save in memory and decides when it goes to disk.
 * The settings come first, because loading the save uses them. SaveData only marks the save as
 * changed; TryProcessSave writes it, called by late updates, a pause, quitting and Dispose.
 * Another save is moved into the same object, so what the controllers hold of it keeps its
 * address.
 */
#include "game/player/Player.h"
#include "core/process/SerialProcess.h"
#include "game/player/PlayerSubcontroller.h"
#include "game/player/SettingsController.h"
#include "game/player/rules/Targeting.h"
#include "game/player/save/CrashValues.h"
#include "game/player/save/PlayerData.h"
#include "platform/device/Device.h"
#include "platform/files/Preferences.h"
#include "platform/loop/Time.h"
#include <ranges>

namespace Quillmont::Game {
namespace {

// Outlives a single player, as HandleInitialize is static; the constructor and Dispose set it back
// so that callers wait for the next set-up.
bool isInitialized = false;
std::vector<Base::Action<>> waitingForInit;

} // namespace

Player::Player()
    : _data(std::make_unique<Save::PlayerData>()),
      _gameSettings(std::make_unique<Save::PlayerGameSettings>()),
      _hack(std::make_unique<Save::PlayerAppsFlyerHack>()),
      _targeting(std::make_unique<Targeting>(*this)) {
    isInitialized = false;
}

Player::~Player() = default;

std::shared_ptr<Core::Process> Player::CreateInitProcess() {
    auto process = std::make_shared<Core::SerialProcess>(true, "Player.CreateInitProcess");
    process->AddSyncAction(Bind(this, &Player::InitSettings)).SetWeight(50).SetDebugTag("InitSettings");
    process->AddSyncAction(Bind(this, &Player::InitLocalData)).SetWeight(100).SetDebugTag("InitLocalData");
    process->AddSyncAction(Bind(this, [this] { *_hack = _store.LoadHack(); }))
        .SetWeight(1)
        .SetDebugTag("InitAppsFlyerHack");
    return process;
}

void Player::InitSettings() {
    if (const auto stored = _store.LoadSettings()) *_gameSettings = *stored;
    Settings = std::make_unique<SettingsController>(*_gameSettings);
    Settings->OnChanged.Add(Bind(this, [this] { _store.SaveSettings(*_gameSettings); }));
    Settings->OnIdChanged.Add([](std::uint32_t id) {
        CrashValues::Set("data.id", std::to_string(id));
        CrashValues::Set("data.pid", std::to_string(id));
        CrashValues::SetUserId(std::to_string(id));
    });
}

void Player::InitLocalData() {
    if (auto stored = _store.LoadData()) {
        *_data = std::move(*stored);
        // Until this is set TryProcessSave writes nothing, so a save that failed to load is not
        // overwritten.
        _isLoaded = true;
        _data->billing.RoundItems();
        ++_data->sessionId;
        if (Settings->Hash().empty()) GenerateHash(); // the settings were lost
    } else {
        _isLoaded = _isNewData = true;
        _data->LoadInitialState(1);
        GenerateHash();
        SaveData();
    }
    LibraryModeChangedEvent().Raise();
}

// The model stands in for an empty name. A device named "A+B" gets "AB-5" at 5999 ms: whole
// seconds, plus signs removed.
void Player::GenerateHash() {
    const Platform::Device::Facts& facts = Platform::Device::GetFacts();
    std::string hash = (facts.name.empty() ? facts.model : facts.name) + "-" +
                       std::to_string(Platform::Time::UtcMilliseconds() / 1000);
    std::erase(hash, '+');
    Settings->SetHash(hash);
}

void Player::HandleInitialize(Base::Action<> callback) {
    if (isInitialized) callback();
    else waitingForInit.push_back(std::move(callback));
}

void Player::OnInitialized() {
    // Set before the callbacks run: one that calls HandleInitialize again is answered at once
    // instead of joining a list already taken.
    isInitialized = true;
    for (const auto& callback : std::exchange(waitingForInit, {})) Platform::Loop::Guard("Player", callback);
}

void Player::SetData(Save::PlayerData data) {
    *_data = std::move(data);
    _isLoaded = true;
    _isNewData = false;
    _lastQuestProcess = nullptr; // it was to be paid with what is gone
    SaveData();
    // A controller goes through all three steps before the next one starts, so during its Init
    // those set up later have not reloaded yet.
    for (const auto& controller : _controllers) {
        controller->Clear();
        controller->ReloadData(*_data);
        controller->Init();
    }
}

void Player::MarkUnsent() {
    ++_changeCount;
    // Only the first change after a confirmation alters the flag and so stores the settings; later
    // ones just count.
    if (Settings) Settings->SetDirty(true);
}

void Player::SaveData() {
    _data->stamp = Platform::Time::UtcMilliseconds();
    MarkUnsent();
    _needFlushSave = true;
}

void Player::TryProcessSave() {
    if (!_needFlushSave || !_isLoaded) return;
    // Cleared before OnFlush: a listener that calls SaveData has its change in this write and asks
    // for one more.
    _needFlushSave = false;
    OnFlush.Raise();
    _store.SaveData(*_data);
}

void Player::ForcedSave() {
    SaveData();
    TryProcessSave();
}

void Player::RemovePlayerData() {
    // A write still pending would otherwise bring the removed save back.
    _needFlushSave = false;
    _store.RemoveData();
}

void Player::RemoveAllData() {
    _needFlushSave = false;
    _store.RemoveAll();
}

void Player::StartSaving() {
    StopSaving(); // it may have begun before a restart
    Core::Juggler::AddLateUpdateHandler(*this);
    Core::Juggler::AddPauseHandler(*this);
    Core::Juggler::AddQuitHandler(*this);
}

void Player::StopSaving() {
    Core::Juggler::RemoveLateUpdateHandler(*this);
    Core::Juggler::RemovePauseHandler(*this);
    Core::Juggler::RemoveQuitHandler(*this);
}

void Player::LateUpdate() {
    // Calls 1 to 29 return, the 30th writes. The count also runs while nothing has changed, so a
    // change waits 30 calls at most.
    if (++_framesSkiped < SAVE_SKIP_FRAMES) return;
    _framesSkiped = 0;
    TryProcessSave();
}

void Player::HandlePause(bool pauseStatus) {
    if (!pauseStatus) return;
    TryProcessSave();
    Platform::Preferences::Flush(); // the system may end a game in the background at any time
}

void Player::HandleQuit() { TryProcessSave(); }

void Player::Dispose() {
    TryProcessSave();
    isInitialized = false;
    waitingForInit.clear();
    StopSaving();
    // The last set up goes first. The instance is released only after this, as
    // DispatchInternalDataChanged still looks for the player.
    for (const auto& controller : _controllers | std::views::reverse)
        Platform::Loop::Guard("Player", [&] { controller->Dispose(); });
    TryProcessSave(); // what they still had to note
    ReleaseInstance();
}

} // namespace Quillmont::Game
