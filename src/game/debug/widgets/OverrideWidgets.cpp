/*
 * Two debug widgets that override what the game normally gets from outside: the server and library
 * version, and the attribution of the installation. Both write their override to memory and to
 * storage before asking for a soft restart, so that the restarted game finds it. The library
 * widget also holds an emergency reset, which empties the data folder if the game has that to
 * itself.
 */
#include "core/config/ConfigurationData.h"
#include "game/debug/hud/HUDDelegate.h"
#include "game/debug/widgets/Widgets.h"
#include "game/player/Player.h"
#include "game/player/save/PlayerGameSettings.h"
#include "game/services/server/GameRequestController.h"
#include "game/shell/IGameScreens.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/loop/Loop.h"
#include <cstdlib>

namespace Quillmont::Game {

using namespace Platform;
using Core::LibraryData;

namespace {

Core::ServerData& Server() { return Core::ConfigurationData::Instance().Server(); }

// Sets the host for the running program and for later starts alike. An empty host means no
// override, so its key is deleted instead of being stored empty.
void SetHost(const std::string& host) {
    Server().DebugHostUrl = host;
    if (host.empty()) Preferences::Delete(Core::ServerData::DEBUG_HOST_KEY);
    else Preferences::SetText(Core::ServerData::DEBUG_HOST_KEY, host);
    Preferences::Save();
}

/// Whether the game has this folder to itself. Whoever starts it may name any, also one in which he lives.
bool IsOwnFolder(const std::string& folder) {
    // True if the folder is the other one or contains it. The slashes make whole names count:
    // "/data/a" holds "/data/a/b" but not "/data/ab".
    const auto holds = [&](const std::string& other) { return (other + "/").starts_with(folder + "/"); };
    const char* home = std::getenv("HOME");
    return !folder.empty() && !holds(home ? home : "") && !holds(Files::ShippedFolder());
}

/// Another game server, and another version of the library.
class LibraryWidget final : public HUDWidget {
    // The hacked version is read once, here, and stays the one that UpdateButtons() compares with,
    // as applying or removing ends in a restart.
    void Initialize() override {
        const Player* player = Player::TryGet();
        const bool isHacked = player && player->GetCurrentLibraryMode() == Player::LibraryMode::Hack;
        _currentHackedLibver = isHacked ? player->GetCurrentLibver() : "";

        SetTitle("Server and library");
        _currentHostLabel = AddText(Server().GetHostUrl());
        Transform& hosts = AddRow();
        AddButton("Production", Bind(this, [this] { ChangeHost(Server().ProductionHostUrl()); }), &hosts);
        AddButton("Development", Bind(this, [this] { ChangeHost(Server().DevHostUrl()); }), &hosts);
        _initLibraryInputField = AddField("Begins with", LibraryData::GetLibverForShow(Player::GetInitLibver()));
        _libraryInputField = AddField("Library", _currentHackedLibver);
        Transform& hacks = AddRow();
        _applyHackBtn = AddButton("Apply", Bind(this, &LibraryWidget::OnApplyHackBtnClick), &hacks);
        _removeHackBtn = AddButton("Remove", Bind(this, &LibraryWidget::OnRemoveHackBtnClick), &hacks);
        AddButton("Emergency reset", Bind(this, &LibraryWidget::OnEmergencyResetBtnClick), &AddRow());
        // Both fields matter to whether Apply is possible, so a change in either updates the
        // buttons.
        for (const auto& field : {_initLibraryInputField, _libraryInputField})
            field->changed.Add(Bind(this, [this](const std::string&) { UpdateButtons(); }));
        UpdateButtons();
    }

    void UpdateButtons() {
        const auto set = [](const Ref<Button>& button, bool isOn) {
            button->SetInteractable(isOn);
            Tint(*button, isOn ? OFF : Color{0.6f, 0.6f, 0.6f, 1});
        };
        // Remove needs a hack that is on. Apply needs both fields filled and a version other than
        // the current one: with "7" already applied, typing "7" again leaves it grey.
        const std::string& wanted = _libraryInputField->Text();
        set(_removeHackBtn, !_currentHackedLibver.empty());
        set(_applyHackBtn,
            !wanted.empty() && wanted != _currentHackedLibver && !_initLibraryInputField->Text().empty());
    }
    /// In a build for players it counts from the next restart.
    void ChangeHost(const std::string& host) {
        SetHost(host);
        // Asks the server data again instead of showing the argument, which may be empty.
        _currentHostLabel->SetText(Server().GetHostUrl());
    }
    void OnApplyHackBtnClick() {
        // These values wait in LibraryHack for the update that follows, so they must be set before
        // the restart. Only the initial version is also written to the preferences here.
        LibraryHack::enableLibraryHackModeOnUpdate = true;
        LibraryHack::initLibverHackLibrary = LibraryData::GetLibverForData(_initLibraryInputField->Text());
        LibraryHack::targetLibraryHackLibver = _libraryInputField->Text();
        Preferences::SetText(Player::HACKED_INITLIBVER_PLAYER_PREFS_KEY, LibraryHack::initLibverHackLibrary);
        Preferences::Save();
        RestartAndClose();
    }
    // Takes back the host override too, not just the library.
    void OnRemoveHackBtnClick() {
        SetHost("");
        LibraryHack::disableLibraryHackModeOnUpdate = true;
        RestartAndClose();
    }
    void RestartAndClose() {
        IGameScreens::Get().DoSoftRestart(true, false);
        CloseAll();
    }
    /// For a game that does not start properly any more: whoever presses it starts the program again.
    void OnEmergencyResetBtnClick() {
        // The steps up to the folder check take effect even if the deletion is then refused.
        ChangeHost("");
        LibraryHack::disableLibraryHackModeOnUpdate = true;
        if (Player* player = Player::TryGet()) {
            player->SetMainLibraryMode();
            player->RemovePlayerData(); // what waits to be written stays away
        }
        const std::string& folder = Files::DataFolder();
        // Everything in the folder is about to be deleted, so a folder that is or contains the
        // home or the shipped files is left alone, with a warning.
        if (!IsOwnFolder(folder)) return HUDDelegate::Get().ShowWarning("Not deleted, since others use it: " + folder);
        // Flush comes before the deletion and Reload after it, so that the preferences in memory
        // end up matching what is left on disk.
        Preferences::Flush();
        // Each entry is deleted under a guard of its own, so that trouble with one need not keep
        // the others. The folder itself stays.
        for (const std::string& name : Files::List(folder))
            Loop::Guard("emergency reset", [&] { Files::DeleteTree(folder + "/" + name); });
        Preferences::Reload();
    }

    // Empty while no hack is on.
    std::string _currentHackedLibver;
    Ref<Label> _currentHostLabel;
    Ref<TextInput> _initLibraryInputField, _libraryInputField;
    Ref<Button> _applyHackBtn, _removeHackBtn;
};

/// Where the installation came from, for whoever wants to see what others are offered.
class AppsFlyerWidget final : public HUDWidget {
    // A reference into the player's data: writing to it changes the record at once, but only
    // SaveAppsfyerHack() stores it.
    static Save::PlayerAppsFlyerHack& Record() { return Player::Get().PlayerAppsFlyerHack(); }

    void Initialize() override {
        SetTitle("Attribution");
        _hackStatus = AddText();
        Transform& kinds = AddRow();
        _organicBtn = AddButton("Organic", Bind(this, [this] { SetAttribution(true); }), &kinds);
        _paidBtn = AddButton("Paid", Bind(this, [this] { SetAttribution(false); }), &kinds);
        _campaignInputField = AddField("Campaign");
        Transform& row = AddRow();
        AddButton("Apply", Bind(this, [this] { Apply(false); }), &row);
        AddButton("Apply and reset", Bind(this, [this] { Apply(true); }), &row);
        AddButton("Take back", Bind(this, &AppsFlyerWidget::OnCancelHackClick), &row);
        // Begins with the stored choice, so that Apply without any change keeps it.
        SetAttribution(Record().organic);
        SetStatus();
    }
    // Changes only the widget; the record gets the choice in Apply().
    void SetAttribution(bool isOrganic) {
        _isOrganic = isOrganic;
        Tint(*_organicBtn, isOrganic ? ON : OFF);
        Tint(*_paidBtn, isOrganic ? OFF : ON);
    }
    void SetStatus() {
        const bool isOn = Record().isAvailable;
        _hackStatus->SetText(isOn ? "On" : "off");
        _hackStatus->SetColor(isOn ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
        _campaignInputField->SetText(Record().campaign);
    }
    /// With a reset the game begins like a new installation, and keeps that against the server's save.
    void Apply(bool withReset) {
        // The whole record, with the flag for the reset, is filled before it is saved. Removing
        // the player's data and restarting come last, as the new start has to find the saved
        // override.
        Record().campaign = _campaignInputField->Text();
        Record().organic = _isOrganic;
        Record().isAvailable = true;
        if (withReset) Record().needUseLocalDataOnVersionControl = true;
        Player::Get().SaveAppsfyerHack();
        if (withReset) {
            Player::Get().RemovePlayerData();
            IGameScreens::Get().DoSoftRestart(true, false);
        }
        CloseAll();
    }
    void OnCancelHackClick() {
        // Campaign and kind stay in the record, so they are offered again when the widget is next
        // opened.
        Record().isAvailable = false;
        Player::Get().SaveAppsfyerHack();
        CloseAll();
    }

    bool _isOrganic = true;
    Ref<Button> _organicBtn, _paidBtn;
    Ref<TextInput> _campaignInputField;
    Ref<Label> _hackStatus;
};

} // namespace

Widgets::Made Widgets::Library() { return std::make_unique<LibraryWidget>(); }
Widgets::Made Widgets::AppsFlyer() { return std::make_unique<AppsFlyerWidget>(); }

} // namespace Quillmont::Game
