/*
 * Ties the register of bundles, the assets controller and the updater to the steps of start-up.
 * The constructor makes the register available to others, CreateInitProcess creates the
 * controller, and CreateUpdater the updater.
 */
#include "game/app/assets/AssetSteps.h"
#include "core/util/InternetChecker.h"
#include "game/app/assets/AssetsHelper.h"
#include "game/app/assets/WebAssetBundleLoadingManager.h"
#include "game/services/server/IServerSteps.h"
#include "platform/assets/BundleCache.h"

namespace Quillmont::Game {

AssetSteps::AssetSteps() : _bundles(std::make_shared<GameBundles>()) {
    Platform::BundleCache::IsReady(); // it looks itself through meanwhile
    PlaceBundles::Set(_bundles);
    ILibraryBundles::Set(std::make_shared<LocalBundlesHelper>());
}

// Downloads are stopped first, while the register they may serve is still in place.
AssetSteps::~AssetSteps() {
    WebAssetBundleLoadingManager::AbortAll();
    ILibraryBundles::Set(nullptr);
    PlaceBundles::Set(nullptr);
    AssetsHelper::Reset();
}

void AssetSteps::InitAssetsHelper(Done onDone) { AssetsHelper::Init(onDone); }

AssetSteps::ProcessRef AssetSteps::CreateInitProcess() {
    WebAssetBundleLoadingManager::SetMaxActiveProcessCount(IServerSteps::Get().BundleLoaderProcessCount());
    _assets = std::make_unique<GameAssetsController>();
    // Opens the start phase of the register, which ResumeUpdates closes.
    _bundles->BeginStart();
    return _assets->CreateInitProcess();
}

void AssetSteps::CreateUpdater() {
    _updater = std::make_unique<AssetsManager>(M3::LevelImporterFactory::Get());
    _updater->Initialize();
    _updater->CheckAssetsForUpdate(true);
}

void AssetSteps::PauseUpdates() {
    // Start-up may pause before CreateUpdater has run; then there is nothing to clear.
    if (_updater) _updater->Clear();
}

void AssetSteps::ResumeUpdates() {
    // Comes before the checks, so the start phase ends even without an updater or a connection.
    _bundles->EndStart();
    if (!_updater || !Core::InternetChecker::IsConnectionAvailable()) return;
    if (_updater->UpdatedCount() >= _updater->TotalCount()) return;
    _updater->DownloadIsPaused = false;
    _updater->UpdateAssets();
}

} // namespace Quillmont::Game
