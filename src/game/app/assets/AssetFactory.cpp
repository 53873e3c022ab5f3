/*
 * Follows one bundle from its loader to the assets taken out of it. When the loader succeeds, the
 * factory takes over the bundle and lets the loader go; when it fails, the loader stays. Assets
 * are then read directly after loading ahead, or searched for one at a time with GetAssetAsync.
 * Callers that come before the bundle wait in lists, which AnswerAll empties. Dispose ends all
 * this and drops those still waiting without a call.
 */
#include "game/app/assets/AssetFactory.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "game/app/assets/AssetsController.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

const char* Word(bool value) { return value ? "True" : "False"; }

/// One that fails must not keep the others waiting.
void AnswerAll(std::vector<Base::Action<>>& waiting) {
    // The list is emptied before the calls, so a listener that registers again or disposes of the
    // factory does not disturb this loop.
    for (const auto& listener : std::exchange(waiting, {})) Loop::Guard("a listener of a bundle", listener);
}

} // namespace

AssetFactory::AssetFactory(std::unique_ptr<AssetBundleLoader> assetBundleLoader)
    : _assetBundleLoader(std::move(assetBundleLoader)) {
    // Without a loader the factory exists but never becomes ready: its name is empty, and
    // listeners for the bundle just wait.
    if (!_assetBundleLoader) {
        Core::Debug::LogError("AssetFactory -> Try call GetBundleName(), but assetBundleLoader is null (1)");
        return;
    }
    // Copied, because the loader is released as soon as the bundle arrives, while error texts go
    // on using the name.
    _name = _assetBundleLoader->GetBundleName();
    // Registered before completion on purpose of order: if the loader has already finished, this
    // sets _bundleIsLoading first and OnBundleLoaded then clears it.
    _assetBundleLoader->HandleOnStart(Bind(this, [this](AssetBundleLoader::RequestRef request) {
        _bundleIsLoading = true;
        _onStartDownloadHandler.Raise(std::move(request));
    }));
    _assetBundleLoader->HandleOnComplete(Bind(this, &AssetFactory::OnBundleLoaded));
    if (_assetBundleLoader) // else the bundle was there already
        _assetBundleLoader->HandleOnError(Bind(this, [this](const std::string&) { OnBundleFailed(); }));
}

AssetFactory::~AssetFactory() {
    // Dispose throws when called twice, and an exception leaving a destructor would end the
    // program.
    if (!_isDisposed) Dispose(false);
}

// The bundle and the flags are set before anyone is answered, because callbacks such as RequestAll
// use _assetBundle right away.
void AssetFactory::OnBundleLoaded(AssetBundleLoader::BundleRef bundle) {
    _assetBundle = std::move(bundle);
    const auto loader = std::move(_assetBundleLoader); // the caller, until the end of this call
    loader->Dispose();
    _bundleIsLoading = _bundleIsError = false;
    _bundleIsReady = true;
    AnswerAll(_onBundleReadyHandler);
}

// The loader is kept, and so are those waiting for the bundle: if a later attempt succeeds,
// OnBundleLoaded still answers them.
void AssetFactory::OnBundleFailed() {
    _bundleIsLoading = _bundleIsReady = false;
    _bundleIsError = true;
    AnswerAll(_onBundleErrorHandler);
}

void AssetFactory::HandleOnBundleReady(const Done& listener) {
    CheckDisposed();
    if (_bundleIsReady) listener();
    else _onBundleReadyHandler.push_back(listener);
}

void AssetFactory::HandleOnBundleError(const Done& listener) {
    if (_bundleIsError) listener();
    else _onBundleErrorHandler.push_back(listener);
}

void AssetFactory::HandleOnStartDownloading(const Base::Action<AssetBundleLoader::RequestRef>& listener) {
    CheckDisposed();
    // The factory does not store the request, so a listener that comes during the download gets
    // null and must allow for it.
    if (_bundleIsLoading) listener(nullptr);
    else _onStartDownloadHandler.Add(listener);
}

// Callers share one load for each Preloading. The first one starts it, those that come meanwhile
// only join the list, and later ones are answered at once.
void AssetFactory::Preload(Preloading& preloading, const Done& onDone) {
    CheckDisposed();
    // Checked before isDone, so after a GetAssetAsync this throws even if the load has long been
    // finished.
    if (_asyncInstantiationWasUsed) Fail("preloading is not allowed after instantiations of assets");
    if (preloading.isDone) return onDone();
    preloading.onDone.push_back(onDone);
    if (preloading.isScheduled || preloading.request) return;
    // Set before the registration, because a ready bundle runs RequestAll inside that call, and
    // RequestAll clears the flag again.
    preloading.isScheduled = true;
    HandleOnBundleReady(Bind(this, [this, &preloading] { RequestAll(preloading); }));
}

void AssetFactory::RequestAll(Preloading& preloading) {
    preloading.isScheduled = false;
    preloading.request = _assetBundle->LoadAll(preloading.kind);
    preloading.request->WhenDone(Bind(this, [this, &preloading] { OnAllLoaded(preloading); }));
}

void AssetFactory::OnAllLoaded(Preloading& preloading) {
    const auto request = std::exchange(preloading.request, nullptr);
    // Dispose has dropped the request meanwhile, and with it the bundle that the lines below need.
    if (!request) return;
    if (!request->Fault().empty()) Core::Debug::LogError(request->Fault()); // the rest of it is there
    // Done for both kinds of loading, and before isDone is set, so the registry knows the atlases
    // when the waiting callers go on.
    _atlases = _assetBundle->Loaded(EAssetKind::Atlas);
    if (AssetsController* registry = AssetsController::TryGet())
        for (const AssetRef& atlas : _atlases) registry->OnSpriteAtlasLoaded(std::static_pointer_cast<Atlas>(atlas));
    preloading.isDone = true;
    AnswerAll(preloading.onDone);
}

// Either of the two loads is enough. The texts tell a load that was never asked for from one that
// is still running.
void AssetFactory::RequirePreloaded(bool withDetail) const {
    CheckDisposed();
    if (_allAssets.isDone || _allAtlases.isDone) return;
    if (!_allAssets.isScheduled && !_allAssets.request && !_allAtlases.request)
        Fail("assets preloading required for this action");
    if (!withDetail) Fail("assets preloading is not finished yet");
    Fail(Base::Format("assets preloading is not finished yet; _allAssetsPreloadingScheduled: {0}; "
                      "_loadAllAssetsRequest is null: {1}; _loadAllAtlasesRequest is null: {2}",
                      Word(_allAssets.isScheduled), Word(!_allAssets.request), Word(!_allAtlases.request)));
}

AssetFactory::AssetRef AssetFactory::GetAsset(EAssetKind kind, const std::string& name, bool nullResultAllowed) {
    RequirePreloaded(true);
    AssetRef asset = _assetBundle->Find(kind, name);
    if (!asset && !nullResultAllowed) Fail("asset '" + name + "' not found");
    return asset;
}

std::vector<std::shared_ptr<Sprite>> AssetFactory::GetMultiSprites(const std::string& rootSpriteName,
                                                                   bool nullResultAllowed) {
    RequirePreloaded(false);
    std::vector<std::shared_ptr<Sprite>> sprites = _assetBundle->FindSet(rootSpriteName);
    // Where a missing set is allowed, the caller gets an empty list.
    if (sprites.empty() && !nullResultAllowed) Fail("asset '" + rootSpriteName + "' not found");
    return sprites;
}

void AssetFactory::GetAssetAsync(EAssetKind kind, const std::string& name, const OnAsset<Asset>& onDone,
                                 bool nullResultAllowed) {
    CheckDisposed();
    _asyncInstantiationWasUsed = true;
    // Only loading all assets rules this out; atlases loaded ahead do not.
    if (_allAssets.isDone || _allAssets.isScheduled || _allAssets.request)
        Fail("async instantiation is not allowed if all assets preloading used");
    // Too early, so the same call is repeated once the bundle is there. The lambda copies the name
    // and the callback, since the references passed in may be gone by then.
    if (!_bundleIsReady)
        return HandleOnBundleReady(Bind(this, [=, this] { GetAssetAsync(kind, name, onDone, nullResultAllowed); }));
    const auto request = _assetBundle->FindAsync(kind, name);
    request->WhenDone(Bind(this, [=, this, request = request.get()] {
        // After a disposal the result is dropped, and onDone is not called.
        if (_isDisposed) return;
        if (!request->result && !nullResultAllowed) Fail("asset '" + name + "' not found");
        onDone(request->result);
    }));
}

SceneObject* AssetFactory::InstantiateObject(const std::string& name, Transform* parent, bool nullResultAllowed) {
    const auto original = Get<Template>(name, nullResultAllowed);
    return original ? &original->Instantiate(parent) : nullptr;
}

void AssetFactory::InstantiateObjectAsync(const std::string& name, const Base::Action<SceneObject*>& onDone,
                                          Transform* parent, bool nullResultAllowed) {
    // Remembered apart, because a parent that has been destroyed would otherwise look like no
    // parent at all, and the object would be created without one.
    const bool hasParent = parent != nullptr;
    GetAsync<Template>(
        name,
        [onDone, hasParent, below = Ref<Transform>(parent)](std::shared_ptr<Template> original) {
            if (hasParent && !below) return onDone(nullptr); // it has gone meanwhile
            onDone(original ? &original->Instantiate(below.TryGet()) : nullptr);
        },
        nullResultAllowed);
}

// A second call throws. The loader is aborted before it is released, so that a running download
// stops, and clearing the requests makes OnAllLoaded return early.
void AssetFactory::Dispose(bool unloadAllLoadedObjects) {
    CheckDisposed();
    if (_assetBundleLoader) _assetBundleLoader->Abort();
    _assetBundleLoader.reset();
    _allAssets.request = _allAtlases.request = nullptr;
    _isDisposed = true;
    _bundleIsLoading = _bundleIsReady = _bundleIsError = false;
    // A lasting bundle belongs to the program and may be in use elsewhere, so only the reference
    // to it is dropped.
    if (_assetBundle && !LocalAssetBundleLoader::IsLent(*_assetBundle)) _assetBundle->Unload(unloadAllLoadedObjects);
    _assetBundle.reset();
    _atlases.clear();
    for (std::vector<Done>* waiting :
         {&_onBundleReadyHandler, &_onBundleErrorHandler, &_allAssets.onDone, &_allAtlases.onDone})
        waiting->clear();
}

void AssetFactory::CheckDisposed() const {
    if (_isDisposed) Fail("factory was disposed!");
}

void AssetFactory::Fail(const std::string& text) const { throw Base::Error("AssetFactory '" + _name + "': " + text); }

} // namespace Quillmont::Game
