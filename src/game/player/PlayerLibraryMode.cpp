/*
 * Decides which library version the player gets and switches between the modes. A forced version
 * lies in the preferences, a test's version in the save and the main one in the configuration, and
 * they are considered in that order. A switch updates what is stored first and raises the event
 * last, so listeners already read the new mode.
 */
#include "core/config/ConfigurationData.h"
#include "core/config/Testers.h"
#include "game/player/Player.h"
#include "game/player/save/PlayerData.h"
#include "platform/files/Preferences.h"

namespace Quillmont::Game {

using Platform::Preferences;

Base::Event<>& Player::LibraryModeChangedEvent() {
    // Static, so subscriptions do not end with one player.
    static Base::Event<> event;
    return event;
}

Player::LibraryMode Player::GetCurrentLibraryMode() const {
    // The key alone is not enough: where overrides don't count it is ignored, and the test's id
    // decides between Ab and Main.
    if (Core::Testers::OverridesCount() && Preferences::Has(HACKED_LIBVER_PLAYER_PREFS_KEY)) return LibraryMode::Hack;
    return _data->adTestData.id != 0 ? LibraryMode::Ab : LibraryMode::Main;
}

std::string Player::GetCurrentLibver() const {
    switch (GetCurrentLibraryMode()) {
    case LibraryMode::Hack:
        return Preferences::GetText(HACKED_LIBVER_PLAYER_PREFS_KEY);
    case LibraryMode::Ab:
        return _data->adTestData.libver;
    default:
        return Core::ConfigurationData::Instance().Library().MainLibver();
    }
}

std::string Player::GetInitLibver() {
    const std::string& main = Core::ConfigurationData::Instance().Library().MainLibver();
    return Core::Testers::OverridesCount() ? Preferences::GetText(HACKED_INITLIBVER_PLAYER_PREFS_KEY, main) : main;
}

void Player::SetLibraryMode(LibraryMode mode, const std::string& libver, int abId, const std::string& abTrack,
                            const std::string& abName) {
    switch (mode) {
    case LibraryMode::Main:
        return SetMainLibraryMode();
    case LibraryMode::Ab:
        return SetAbLibraryMode(abId, libver, abTrack, abName);
    case LibraryMode::Hack:
        return SetHackLibraryMode(libver);
    default:
        throw Base::Error("invalid library mode");
    }
}

void Player::SetMainLibraryMode() {
    // The forced version outranks the test, so if its key stayed, the new mode could remain hidden
    // behind it.
    LeaveHackMode();
    HandleLibraryModeSet(_data->adTestData.SetMainMode());
}

void Player::SetAbLibraryMode(int id, const std::string& libver, const std::string& track, const std::string& name) {
    LeaveHackMode();
    HandleLibraryModeSet(_data->adTestData.SetData(id, libver, track, name));
}

void Player::SetHackLibraryMode(const std::string& libver) {
    Preferences::SetText(HACKED_LIBVER_PLAYER_PREFS_KEY, libver);
    Preferences::Save();
    HandleLibraryModeSet(_data->adTestData.SetMainMode());
}

void Player::LeaveHackMode() {
    Preferences::Delete(HACKED_INITLIBVER_PLAYER_PREFS_KEY);
    Preferences::Delete(HACKED_LIBVER_PLAYER_PREFS_KEY);
    Preferences::Save();
}

void Player::HandleLibraryModeSet(bool changed) {
    if (changed) SaveData();
    // Raised even when the save did not change: going from Hack to Main with no test running
    // alters only the preferences.
    LibraryModeChangedEvent().Raise();
}

} // namespace Quillmont::Game
