#pragma once
#include "game/app/assets/GameAssetsController.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "platform/loop/Routine.h"

namespace Quillmont::Game {

/// Fetches what the coming chapters need while the player plays: one bundle after the other, then levels. It stops
/// when the device goes offline, or when the player wants it to; what is under way then still ends.
class AssetsManager final : public Base::Instance<AssetsManager>, public Base::Trackable {
public:
    explicit AssetsManager(M3::LevelImporterFactory& levels) : _levels(levels) {}
    ~AssetsManager() { Clear(); }

    void Initialize();
    /// Looks what is missing.
    void CheckAssetsForUpdate(bool checkLevels);
    /// Goes on with everything that is missing, also with what has failed before.
    void UpdateAssets();
    void Clear();

    int TotalCount() const;
    int UpdatedCount() const;
    std::uint32_t TotalBytes() const { return CountBytes(false); }
    std::uint32_t DownloadedBytes() const { return CountBytes(true); }

    bool DownloadIsPaused = true;
    bool HasErrors = false; ///< something was missing after the last round

    using RequestRef = AssetBundleLoader::RequestRef;
    /// The bundle is null for a level.
    Base::Event<const Core::BundleLibItem*, RequestRef> OnStart_AssetDownload;
    Base::Event<const Core::BundleLibItem*> OnComplete_AssetDownload, OnError_AssetDownload;
    Base::Event<bool> OnAllAssetsLoaded; ///< whether everything is there

private:
    void Restart();
    void UpdateBundles(bool skipWithError);
    void EndRound();
    void OnBundleEnded(const Core::BundleLibItem& bundle, bool isDone, bool skipWithError);
    void UpdateLevels(bool skipWithError);
    void OnLevelEnded(M3::LevelImporterFactory::Download& level, bool isDone, bool skipWithError);
    void OnChapterComplete(const QuestChapterLibItem& chapter);
    void OnChapterCompleteAfterSwithToScreen(const QuestChapterLibItem& chapter);
    void OnChange_OnlineStatus(bool isConnected);
    std::uint32_t CountBytes(bool onlyDownloaded) const;

    M3::LevelImporterFactory& _levels;
    int _lastLoadedChapter = 0;
    std::unique_ptr<WebAssetBundleLoader> _loader; ///< of the bundle that is on its way
    int _failedInARow = 0;
    bool _isLevelRunning = false;
    Platform::RoutineHandle _pause; ///< before the next level
    Base::Subscription _onlineStatus, _chapterComplete, _chapterLeft;
};

} // namespace Quillmont::Game
