/*
 * Declares a factory that hands out the assets of a single bundle, whether that has arrived yet or
 * not. Listeners and asynchronous calls may come early and are kept until the bundle is there;
 * GetAsset and GetMultiSprites throw unless a load ahead has finished. Both loads share the same
 * steps, from Preload through RequestAll to OnAllLoaded, and differ only in their Preloading
 * record.
 */
#pragma once
#include "game/app/assets/AssetBundleLoader.h"
#include "game/app/assets/IAssetFactory.h"

namespace Quillmont::Game {

/// Owns the loader of a bundle until that has arrived, and then the bundle.
class AssetFactory final : public IAssetFactory, public Base::Trackable {
public:
    // Takes over the loader. If that has finished already, the factory is ready before the
    // constructor returns.
    explicit AssetFactory(std::unique_ptr<AssetBundleLoader> assetBundleLoader);
    // Disposes of the factory if nobody has done so, without unloading the objects already loaded.
    ~AssetFactory() override;

    // The listener gets null in place of the request when the download is already running.
    void HandleOnStartDownloading(const Base::Action<AssetBundleLoader::RequestRef>& listener);
    /// Afterwards every other operation throws. With the objects, nothing that came from here is drawn any more.
    void Dispose(bool unloadAllLoadedObjects);
    bool IsDisposed() const { return _isDisposed; }
    /// Null until it is ready.
    const AssetBundleLoader::BundleRef& GetBundle() const { return _assetBundle; }

    const std::string& Name() const override { return _name; }
    // The three flags are all false before the loader reports anything and again after Dispose.
    bool BundleIsLoading() const override { return _bundleIsLoading; }
    bool BundleIsReady() const override { return _bundleIsReady; }
    // Not final: the flag is cleared if the loader delivers the bundle after all.
    bool BundleIsError() const override { return _bundleIsError; }
    void HandleOnBundleReady(const Done& listener) override;
    void HandleOnBundleError(const Done& listener) override;
    void PreloadAllAssets(const Done& onDone) override { Preload(_allAssets, onDone); }
    void PreloadAllAtlases(const Done& onDone) override { Preload(_allAtlases, onDone); }
    AssetRef GetAsset(Platform::EAssetKind kind, const std::string& name, bool nullResultAllowed) override;
    std::vector<std::shared_ptr<Platform::Sprite>> GetMultiSprites(const std::string& rootSpriteName,
                                                                   bool nullResultAllowed) override;
    // The first call bars both ways of loading ahead for as long as the factory lives.
    void GetAssetAsync(Platform::EAssetKind kind, const std::string& name, const OnAsset<Platform::Asset>& onDone,
                       bool nullResultAllowed) override;
    using IAssetFactory::InstantiateObject;
    Platform::SceneObject* InstantiateObject(const std::string& name, Platform::Transform* parent,
                                             bool nullResultAllowed) override;
    void InstantiateObjectAsync(const std::string& name, const Base::Action<Platform::SceneObject*>& onDone,
                                Platform::Transform* parent, bool nullResultAllowed) override;

private:
    /// One of the two ways to load ahead.
    struct Preloading {
        explicit Preloading(std::optional<Platform::EAssetKind> kind = {}) : kind(kind) {}
        std::optional<Platform::EAssetKind> kind; ///< none: everything
        // isScheduled is true only while the load waits for the bundle; then request takes over
        // until isDone is set.
        bool isScheduled = false, isDone = false;
        // Null before the load starts, once it has ended and after Dispose.
        std::shared_ptr<Platform::AsyncOperation> request;
        std::vector<Done> onDone;
    };

    void OnBundleLoaded(AssetBundleLoader::BundleRef bundle);
    void OnBundleFailed();
    void Preload(Preloading& preloading, const Done& onDone);
    void RequestAll(Preloading& preloading);
    void OnAllLoaded(Preloading& preloading);
    void RequirePreloaded(bool withDetail) const;
    // Puts the name of the factory in front of the text, so that the error tells which bundle it
    // concerns.
    [[noreturn]] void Fail(const std::string& text) const;
    void CheckDisposed() const;

    std::string _name;
    bool _bundleIsLoading = false, _bundleIsReady = false, _bundleIsError = false;
    // Null once the bundle has arrived and after Dispose.
    std::unique_ptr<AssetBundleLoader> _assetBundleLoader;
    AssetBundleLoader::BundleRef _assetBundle;
    Base::Event<AssetBundleLoader::RequestRef> _onStartDownloadHandler;
    std::vector<Done> _onBundleReadyHandler, _onBundleErrorHandler;
    bool _asyncInstantiationWasUsed = false, _isDisposed = false;
    // Either one satisfies RequirePreloaded, but only _allAssets keeps GetAssetAsync from being
    // used.
    Preloading _allAssets, _allAtlases{Platform::EAssetKind::Atlas};
    std::vector<AssetRef> _atlases; ///< loaded ahead: they stay, though nobody shows them yet
};

} // namespace Quillmont::Game
