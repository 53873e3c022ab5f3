#pragma once
#include <string>

namespace Quillmont::Game {

/// The device and the program in the words of servers, targeting and support. Empty or 0 where the device does not
/// tell.
struct OperatingSystem {
    static std::string Name();
    static std::string ExternalPlatformName(); ///< short, as servers know it
    static std::string Version();              ///< of the system, with its name
    static int SdkVersion();
    static std::string SystemLanguage(); ///< in English
    static float SystemVolume();         ///< 0 to 1
    static std::string DeviceModel();
    static std::string Resolution();    ///< "1080x2400"
    static std::string UsedRamMemory(); ///< megabytes

    static std::string BundleVersion(); ///< "1.2.3"
    static std::string VersionCode();   ///< "45"
    static std::string GameVersion();   ///< "1.2.3.45"
    static std::string EngineVersion(); ///< of the rules of levels: "84.10"

    // What other systems tell, and this one does not.
    static std::string SystemVersion() { return {}; }
    static std::string BrowserName() { return {}; }
    static std::string BrowserVersion() { return {}; }
    static bool CanOpenUrl(const std::string& /*address*/) { return true; }
    static bool IsWSAPlayer() { return false; } ///< of the Windows Store
};

} // namespace Quillmont::Game
