#pragma once
#include "base/Callback.h"
#include "base/Json.h"
#include <optional>

namespace Quillmont::Game {

/// Which bundles came with the game.
struct BundlesCacheInfo {
    struct BundleInfo {
        int id = 0;
        std::string fileName; ///< the path of the bundle's file on the server
        void Fields(Base::JsonFields& fields);
    };
    std::vector<BundleInfo> bundles;
    void Fields(Base::JsonFields& fields);
};

/// Which films came with the game.
struct ClipsCacheInfo {
    struct ClipInfo {
        int id = 0;
        std::string startFileName, finishFileName;
        void Fields(Base::JsonFields& fields);
    };
    std::vector<ClipInfo> clips;
    void Fields(Base::JsonFields& fields);
};

/// Knows what lies in the folder that came with the game. Read once in a run of the program.
class AssetsHelper {
public:
    /// Without the lists the game can't start: then the player is told, and nobody called back.
    static void Init(const Base::Action<>& onDone);
    static void LoadTextFile(const std::string& address, const Base::Action<std::optional<std::string>>& onDone);

    static bool CheckUrlInStreamingAssets(const std::string& path, bool isClip = false, bool isStart = false);
    /// Of the bundle or film with this id, whatever its version.
    static std::optional<std::string> TryGetUrlInStreamingAssets(int id, bool isClip = false, bool isStart = false);
    /// As at the start of the program; for tests.
    static void Reset();

private:
    struct State {
        bool initCalled = false;
        std::optional<BundlesCacheInfo> cacheInfo;
        std::optional<ClipsCacheInfo> clipsCacheInfo;
    };
    static State& Shared();
    static const State& CheckReady();
    template<class Info>
    static void LoadInfo(const std::string& fileName, const char* util, std::optional<Info>& info,
                         const Base::Action<>& onDone);
};

} // namespace Quillmont::Game
