#pragma once
#include "base/Json.h"

namespace Quillmont::Game::Save {

/// What this device remembers beside the save.
struct PlayerGameSettings {
    std::string locale; ///< at first the device's language
    bool isSoundsEnabled = true;
    bool isMusicEnabled = true;
    bool isNotificationsEnabled = true;
    bool isDirty = true;    ///< the save holds changes that the server has not confirmed
    std::string hash;       ///< tells this installation from others
    std::string sid;        ///< social id
    std::string pid;        ///< id of the device's account
    std::string iid;        ///< internal id
    std::uint32_t id = 0;   ///< given by the server
    int libVersionCode = 0; ///< of the program that last unpacked its library

    PlayerGameSettings();
    void Fields(Base::JsonFields& f);
    bool operator==(const PlayerGameSettings&) const = default;
};

/// Lets testers play under another attribution.
struct PlayerAppsFlyerHack {
    bool organic = true; ///< else paid
    bool isAvailable = false;
    std::string campaign;
    bool needUseLocalDataOnVersionControl = false; ///< at the next start this device wins a conflict with the server

    void Fields(Base::JsonFields& f);
    bool operator==(const PlayerAppsFlyerHack&) const = default;
};

} // namespace Quillmont::Game::Save
