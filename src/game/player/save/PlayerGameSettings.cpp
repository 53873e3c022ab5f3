/*
 * Names the JSON keys of the two records kept beside the save, and sets the first language.
 */
#include "game/player/save/PlayerGameSettings.h"
#include "game/player/SettingsController.h"

namespace Quillmont::Game::Save {

// This runs at each load as well, since PlayerStore builds a default record before it reads JSON
// into it.
PlayerGameSettings::PlayerGameSettings() : locale(SettingsController::GetSystemLanguage()) {}

void PlayerGameSettings::Fields(Base::JsonFields& f) {
    f("locale", locale)("isSoundsEnabled", isSoundsEnabled)("isMusicEnabled", isMusicEnabled);
    f("isNotificationsEnabled", isNotificationsEnabled)("isDirty", isDirty)("hash", hash)("sid", sid)("pid", pid);
    f("iid", iid)("id", id)("libVersionCode", libVersionCode);
}

void PlayerAppsFlyerHack::Fields(Base::JsonFields& f) {
    f("organic", organic)("isAvailable", isAvailable)("campaign", campaign);
    f("needUseLocalDataOnVersionControl", needUseLocalDataOnVersionControl);
}

} // namespace Quillmont::Game::Save
