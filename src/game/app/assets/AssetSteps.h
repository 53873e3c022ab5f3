/*
 * Declares the object that answers the asset steps of start-up, mostly by passing them on to a
 * controller and an updater that are created along the way.
 */
#pragma once
#include "game/app/assets/AssetsManager.h"
#include "game/app/assets/GameBundles.h"
#include "game/app/assets/LocalBundlesHelper.h"
#include "game/app/loading/IAssetSteps.h"

namespace Quillmont::Game {

/// What start-up asks, answered by the register of bundles and the updater.
class AssetSteps final : public IAssetSteps, public Base::Trackable {
public:
    AssetSteps();
    ~AssetSteps() override;

    void InitAssetsHelper(Done onDone) override;
    ProcessRef CreateInitProcess() override;
    // Needs CreateInitProcess to have run, since that creates _assets; the same holds for the
    // other calls passed on below.
    ProcessRef CreateReloadProcess() override { return _assets->CreateReloadProcess(); }
    void PreloadMainM3(Done onDone) override { _assets->PreloadMainM3(onDone); }
    void InitArtdesSharedFactory(Done onDone) override { _assets->InitArtdesSharedFactory(onDone); }
    ProcessRef PreloadRunnerMetaGame() override { return _assets->PreloadRunnerMetaGame(); }
    void CreateUpdater() override;
    void PauseUpdates() override;
    void ResumeUpdates() override;

private:
    // Shared with PlaceBundles from the constructor until the destructor.
    std::shared_ptr<GameBundles> _bundles;
    std::unique_ptr<GameAssetsController> _assets;
    // Null until CreateUpdater; pausing and resuming allow for that.
    std::unique_ptr<AssetsManager> _updater;
};

} // namespace Quillmont::Game
