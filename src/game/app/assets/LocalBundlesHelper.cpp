/*
 * Fetches the bundles that another library needs before it is used, and clears the cache once that
 * library has been accepted or rejected. CheckAndUpdateLocalBundles gives each missing bundle a
 * process of its own and runs them side by side under one parallel process, whose progress the
 * loading screen shows in megabytes. The first failure stops the rest and answers false; true
 * comes when all are done or nothing was missing. The cleanups compare the library in question
 * with the current one and delete the bundles in which they differ.
 */
#include "game/app/assets/LocalBundlesHelper.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "core/util/TimeUtil.h"
#include "game/app/assets/AssetsController.h"
#include "game/app/assets/AssetsHelper.h"
#include "game/services/server/IServerSteps.h"
#include "game/app/loading/LoadingScreen.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/GameLibraryController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Game {

using Core::BundleLibItem;

namespace {

/// One bundle into the cache. It completes in any case.
class LocalBundleUpdatingProcess final : public Core::Process {
public:
    // The item is kept by address, so the library it belongs to must outlive the process.
    LocalBundleUpdatingProcess(const BundleLibItem& bundle, Base::Action<> onFailHandler)
        : _bundle(&bundle), _onFailHandler(std::move(onFailHandler)) {}

private:
    void PerformExecute() override {
        _loader = std::make_unique<WebAssetBundleLoader>(*_bundle);
        _loader->HandleOnComplete(Bind(_loader.get(), [this](const AssetBundleLoader::BundleRef&) { End({}); }));
        // End takes an empty text for success, so a failure that comes without words is given
        // some.
        _loader->HandleOnError(
            Bind(_loader.get(), [this](const std::string& error) { End(error.empty() ? "no answer" : error); }));
        _loader->ProcessRequest(false);
    }

    void End(const std::string& error) {
        if (Platform::Loop::IsQuitting()) return;
        const std::string& file = _bundle->bundleFile().binary;
        if (error.empty()) Core::Debug::LogFormat("Download complete: uri={0}, bundle id={1}", file, _bundle->id);
        else Core::Debug::LogErrorFormat("Download error={0}, uri={1}, bundle id={2}", error, file, _bundle->id);
        const std::int64_t time = Core::TimeUtil::GetTimestampInMilliseconds() - _loader->LoadingStartTimestamp;
        GameAnalyticsController::LogEvent(
            Records::DownloadsBundlesData("start", _bundle->id, _bundle->bundleFile().size,
                                          error.empty() ? "complete" : "failed", static_cast<std::uint32_t>(time)));
        // The fail handler kills the parallel process, which may drop the last reference to this
        // one. The extra reference keeps it alive until SetComplete has returned.
        const auto keep = shared_from_this();
        if (!error.empty()) _onFailHandler(); // which may end this one, too
        SetComplete();
    }

    void PerformProgressionAbort() override { _loader->Abort(); }
    void PerformCleanup() override {
        _onFailHandler = nullptr;
        // The loader may be the caller.
        if (_loader) Platform::Loop::Post([loader = std::shared_ptr<AssetBundleLoader>(std::move(_loader))] {});
    }

    const BundleLibItem* _bundle;
    std::unique_ptr<WebAssetBundleLoader> _loader;
    Base::Action<> _onFailHandler;
};

/// "5.9MB / 11.8MB"
class SpecialProgressProvider final : public ILoadingScreenProgressProvider {
public:
    // The part of the text that doesn't change is built once, here: with the unit "MB" and
    // 12582912 bytes it is "MB / 12.0MB". At half the progress "6.0" is put in front of it.
    SpecialProgressProvider(std::shared_ptr<Core::Process> sourceProcess, std::uint32_t totalTargetSize,
                            const std::string& unit)
        : _sourceProcess(std::move(sourceProcess)),
          _totalTargetSize(totalTargetSize),
          _postString(Base::Format("{0} / {1:0.0}{2}", unit, Megabytes(1), unit)) {}

    float GetCurrentProgressForLoadingScreen() override { return _sourceProcess->GetProgress(); }
    std::string GetCurrentProgressTextForLoadingScreen(float progress) override {
        return Base::Format("{0:0.0}{1}", Megabytes(progress), _postString);
    }

private:
    // 0x1p-20f is 1/1048576, so the share of the total comes out in units of 1024 * 1024 bytes.
    float Megabytes(float share) const { return static_cast<float>(_totalTargetSize) * share * 0x1p-20f; }

    // The order of these fields matters: the constructor calls Megabytes to build `_postString`,
    // so `_totalTargetSize` must be initialised before it.
    std::shared_ptr<Core::Process> _sourceProcess;
    std::uint32_t _totalTargetSize;
    std::string _postString;
};

} // namespace

// A bundle needs fetching only if it is in none of three places: the cache, the streaming assets
// and the local temporary bundles. The cache is asked first, and the first hit ends the search.
bool LocalBundlesHelper::CheckLocalBundleNeedUpdate(const BundleLibItem& bundle) {
    return !AssetsController::CheckBundleIsInCache(bundle) &&
           !AssetsHelper::CheckUrlInStreamingAssets(bundle.bundleFile().binary) &&
           !LocalTempAssetBundleLoader::IsThere(bundle.title);
}

void LocalBundlesHelper::CheckAndUpdateLocalBundles(const Bundles& bundles, Base::Action<bool> onDone) {
    auto process = std::make_shared<Core::ParallelProcess>(true, "LocalBundlesHelper.TryUpdateLocalBundles");
    // The process owns its items and they own `onFail`, so a strong pointer in there would close a
    // circle and none of them would ever be freed.
    const std::weak_ptr<Core::Process> running = process;
    const auto stopTracking = [] {
        if (auto* screen = LoadingScreen::TryGet()) screen->GetUi().StopSpecialProgressTracking();
    };
    const auto onFail = [=] {
        const auto all = running.lock();
        if (!all || all->CurrentState() != Core::Process::State::InProgress) return; // one answer is enough
        // The kill comes before the answer: when further downloads fail, they find a state other
        // than InProgress and return, so onDone isn't called twice.
        all->KillIfIncomplete();
        stopTracking();
        onDone(false);
    };
    std::uint32_t total = 0;
    for (const BundleLibItem* bundle : bundles) {
        if (!CheckLocalBundleNeedUpdate(*bundle)) continue;
        // Weighted by size, a bundle of 9 MB moves the bar three times as far as one of 3 MB. This
        // lets the progress provider turn the share of progress into megabytes by multiplying it
        // with the total.
        process->AddItem(std::make_shared<LocalBundleUpdatingProcess>(*bundle, onFail))
            .SetWeight(static_cast<float>(bundle->bundleFile().size));
        total += bundle->bundleFile().size;
    }
    // With nothing to fetch, onDone runs before this method returns, and the loading screen isn't
    // touched.
    if (process->IsEmpty()) return onDone(true);
    LoadingScreen* screen = LoadingScreen::TryGet();
    if (screen)
        screen->GetUi().StartSpecialProgressTracking(
            std::make_shared<SpecialProgressProvider>(process, total, IServerSteps::Get().DownloadSizeFormat()));
    process->Execute([=] {
        const auto finish = [=] {
            stopTracking();
            GameAnalyticsController::LogEvent(Records::LoadGameData("update_bundles"));
            onDone(true);
        };
        // The screen is looked up again, as it may have gone during the downloads. If it is there,
        // the answer waits until its bar has reached the end.
        if (auto* shown = LoadingScreen::TryGet()) shown->GetUi().WaitTillProgressBarAnimationComplete(finish);
        else finish();
    });
}

void LocalBundlesHelper::CleanupAfterReject(LibrariesData& rejected) {
    // Without a current library there is nothing to compare with, and the cache stays as it is.
    if (LibrariesData* current = GameLibraryController::Get().CurrentData())
        AssetsController::DeleteBundlesFromCache(LibrariesDataUtil::GetDifferentBundles(rejected, *current));
}

void LocalBundlesHelper::CleanupAfterAccept(LibrariesData& accepted) {
    // This must run while CurrentData is still the former library; after the switch the comparison
    // would find no difference and the old bundles would stay.
    LibrariesData* before = GameLibraryController::Get().CurrentData();
    if (before) AssetsController::DeleteBundlesFromCache(LibrariesDataUtil::GetDifferentBundles(*before, accepted));
    const ControlClient* client = ControlLibrary::Client();
    if (!client || !client->bundlesManualDeleteEnabled || !accepted.bundle) return;
    // The second pass works the other way round: it names what may stay, which is each bundle of
    // the accepted library. It runs only if the client's settings allow it.
    Bundles kept;
    for (BundleLibItem& bundle : *accepted.bundle) kept.push_back(&bundle);
    AssetsController::DeleteBundlesFromCacheManuallyWithExceptions(kept);
}

} // namespace Quillmont::Game
