#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Quillmont::Platform {

/// What the game may ask about the machine it runs on. The driver and tests may set it.
class Device {
public:
    /// Two letters, as in "en".
    static const std::string& LanguageCode();
    /// In English, as in "English"; "Unknown" for one that is not known here.
    static std::string_view LanguageName();
    static void SetLanguage(std::string code);

    /// Texts are empty and numbers 0 where the machine does not tell.
    struct Facts {
        std::string model, operatingSystem, processor;
        int processorCount = 0, memoryMegabytes = 0;
        std::string name, kind, systemKind; ///< kind: "Handheld" or "Desktop"
        std::string graphicsName, graphicsApi;
        int graphicsMegabytes = 0, maxTextureSize = 0, shaderLevel = 0;
        float volume = 0;             ///< of the system, 0 to 1
        std::uint64_t usedMemory = 0; ///< of this program, in bytes; 0: it is measured
    };
    static const Facts& GetFacts();
    static void SetFacts(Facts facts);

    /// The installed program and the system that it was made for.
    struct Program {
        std::string version = "1.0";
        int versionCode = 1;          ///< higher with each release
        std::string platform = "and"; ///< as servers and content name it
        int sdkVersion = 34;          ///< of the system
    };
    static Program& GetProgram();
    static std::uint64_t UsedMemory();

    /// Quits, and asks whoever runs the program to start it again.
    static void Restart();
    static bool WantsRestart();
    /// Begins the program anew in the place of this one, with the words it was started with. Returns only when that
    /// fails.
    static void RestartProgram(char** words);
    /// From now on only this user can read what the program writes.
    static void KeepFilesPrivate();

    /// Developers' builds show their tools and keep their error reports to themselves.
    static bool IsDevelopmentBuild();
    static void SetDevelopmentBuild(bool development);
    /// Does nothing unless a debugger watches.
    static void BreakForDebugger();
};

} // namespace Quillmont::Platform
