/*
 * Finds or makes the factory for a bundle and keeps it in one of two maps, by file path for local
 * files and by bundle id for downloads. A lookup tries the maps, the shipped files, the last bake
 * and then the network. Callers who need the bundle itself queue on the factory's entry and are
 * answered when it is ready, given up or disposed. A factory taken out of the maps rests in a
 * retired list until the next clean-up. Sprite atlas requests are matched by name with atlases
 * that load later, and the last functions work on the disk cache, apart from the maps.
 */
#include "game/app/assets/AssetsController.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/app/assets/AssetsHelper.h"
#include "platform/assets/BundleCache.h"
#include "platform/files/Files.h"

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;

namespace {

// Owns the list it walks. A callback may call WaitFor again, which would grow the entry's list in
// the middle of the loop if it came by reference.
void AnswerAll(std::vector<Base::Action<bool>> waiting, bool isThere) {
    for (const auto& answer : waiting) Loop::Guard("whoever waits for a bundle", [&] { answer(isThere); });
}

void Log(bool enabled, std::string_view operation, const std::string& what) {
    if (enabled) Debug::Log(Base::Format("<color=black>AssetsController.{0}: {1}</color>", operation, what));
}

} // namespace

AssetsController::~AssetsController() {
    DropCallbacks(); // else what waits for a bundle would ask for the next one
    // Dispose answers false to whoever is still listed, so the lists have to be empty before
    // CleanUp gets to it.
    const auto forget = [](auto& factories) {
        for (auto& [key, entry] : factories) entry.waiting.clear();
    };
    forget(_webFactories);
    forget(_localFactories);
    CleanUp();
}

AssetsController::ProcessRef AssetsController::CreateInitProcess() {
    auto process = std::make_shared<Core::SerialProcess>(true, "AssetsController.CreateInitProcess");
    process->AddSyncAction(Bind(this, &AssetsController::StartSpriteAtlasTracking))
        .SetDebugTag("StartSpriteAtlasTracking");
    // The step a subclass may override comes second in the series, so atlas requests are already
    // heard when it runs.
    process->AddLazyItem([this] { return PerformCreateInitProcess(); }).SetDebugTag("PerformCreateInitProcess");
    return process;
}

void AssetsController::StartSpriteAtlasTracking() {
    _atlasWanted = AtlasRequests::OnWanted().Subscribe(
        Bind(this, [this](const std::string& name, const AtlasRequests::Bind& bind) {
            // Creates the record on the first request. The callback is stored even when the atlas
            // is already there, because the weak pointer may run out and a later load of the same
            // name must be able to answer again.
            SpriteAtlasInfo& info = _spriteAtlasInfosByName[name];
            info.requestCallback = bind;
            if (auto atlas = info.atlas.lock()) bind(std::move(atlas));
        }));
}

void AssetsController::OnSpriteAtlasLoaded(const std::shared_ptr<Atlas>& atlas) {
    SpriteAtlasInfo& info = _spriteAtlasInfosByName[atlas->Name()];
    info.atlas = atlas;
    info.requestCallback(atlas);
}

// Gives null in three cases: the name has no record, its atlas has been released, or the atlas has
// no such sprite as far as Find tells. It looks up with find, so asking adds no record.
std::shared_ptr<Sprite> AssetsController::GetSpriteFromAtlasByName(const std::string& atlasName,
                                                                   const std::string& spriteName) const {
    const auto found = _spriteAtlasInfosByName.find(atlasName);
    const auto atlas = found == _spriteAtlasInfosByName.end() ? nullptr : found->second.atlas.lock();
    return atlas ? atlas->Find(spriteName) : nullptr;
}

// The order decides where a bundle comes from: a known factory wins, then the shipped file, then
// the last bake, then the server. Unless the factory is known, AssetsHelper must have read its
// lists, because IsShipped throws before that.
IAssetFactory& AssetsController::GetAssetFactory(const Core::BundleLibItem* item, bool logsEnabled) {
    if (!item) throw Base::Error("bundleLibItem is null");
    const auto log = [&](const char* where) {
        Log(logsEnabled, "GetAssetFactory", Base::Format("{0} {1}", item->id, where));
    };
    if (IAssetFactory* known = TryGetFactoryInCache(item)) {
        log("in cache");
        return *known;
    }
    const std::string& binary = item->bundleFile().binary;
    if (IsShipped(binary)) {
        log("in StreamingAssets");
        return GetLocalAssetFactory(binary, logsEnabled);
    }
    // The baked file is looked up by title but registered under the server path, so the next call
    // finds it in the cache like a shipped one.
    if (LocalTempAssetBundleLoader::IsThere(item->title)) {
        log("from the last bake");
        return RegisterLocal(binary, std::make_unique<LocalTempAssetBundleLoader>(item->title));
    }
    log("no local");
    return GetWebAssetFactory(*item, logsEnabled);
}

// A shipped file that failed once counts as absent, and the lookup moves on to the bake or the
// server until CleanUp empties the damaged list.
bool AssetsController::IsShipped(const std::string& binary) const {
    return !_damaged.contains(binary) && AssetsHelper::CheckUrlInStreamingAssets(binary);
}

// Local factories go before downloads of the same bundle. An item without a file path gives null
// even if a download is registered under its id.
IAssetFactory* AssetsController::TryGetFactoryInCache(const Core::BundleLibItem* item) const {
    if (!item || item->bundleFile().binary.empty()) return nullptr;
    if (const auto local = _localFactories.find(item->bundleFile().binary); local != _localFactories.end())
        return local->second.factory.get();
    const auto web = _webFactories.find(item->id);
    return web == _webFactories.end() ? nullptr : web->second.factory.get();
}

IAssetFactory& AssetsController::GetLocalAssetFactory(const std::string& localBundleName, bool logsEnabled) {
    const auto known = _localFactories.find(localBundleName);
    const bool isKnown = known != _localFactories.end();
    Log(logsEnabled, "GetLocalAssetFactory", localBundleName + (isKnown ? " in dictionary" : " loaded"));
    if (isKnown) return *known->second.factory;
    return RegisterLocal(localBundleName, std::make_unique<LocalAssetBundleLoader>(localBundleName));
}

IAssetFactory& AssetsController::RegisterLocal(const std::string& localBundleName,
                                               std::unique_ptr<AssetBundleLoader> loader) {
    Entry& entry = _localFactories[localBundleName];
    entry.binary = localBundleName;
    // The loader moves into the factory, but the object stays where it is, so this reference
    // remains good for setting the error handler afterwards.
    AssetBundleLoader& heard = *loader;
    entry.factory = std::make_unique<AssetFactory>(std::move(loader));
    // A bundle that is ready straight after construction needs no error handler. The name is
    // captured by value because OnLocalError removes the entry that holds the key.
    if (!entry.factory->BundleIsReady())
        heard.HandleOnError(Bind(this, [this, localBundleName](const std::string&) { OnLocalError(localBundleName); }));
    return *entry.factory;
}

/// The server has another copy.
void AssetsController::OnLocalError(const std::string& localBundleName) {
    // Must come before GiveUp: a waiting caller who is told false may ask for the bundle again at
    // once, and the lookup has to pass over this file by then.
    _damaged.insert(localBundleName);
    if (auto entry = _localFactories.extract(localBundleName)) GiveUp(std::move(entry.mapped()));
}

IAssetFactory& AssetsController::GetWebAssetFactory(const Core::BundleLibItem& item, bool logsEnabled,
                                                    const Base::Action<AssetBundleLoader::RequestRef>& onStartRequest) {
    // Makes an empty entry for a new id, and the missing factory is what marks it as new. For a
    // known one the call returns early, so its onStartRequest is not used.
    Entry& entry = _webFactories[item.id];
    const bool isKnown = entry.factory != nullptr;
    Log(logsEnabled, "GetWebAssetFactory", Base::Format("{0} {1}", item.id, isKnown ? "in dictionary" : "loaded"));
    if (isKnown) return *entry.factory;
    entry.binary = item.bundleFile().binary;
    auto loader = std::make_unique<WebAssetBundleLoader>(item);
    entry.loader = loader.get();
    if (onStartRequest) loader->HandleOnStart(onStartRequest);
    entry.factory = std::make_unique<AssetFactory>(std::move(loader));
    // The handlers are set before ProcessRequest because the answer may come inside that call. The
    // id is copied, since the item belongs to the caller.
    entry.loader->HandleOnError(Bind(this, [this, id = item.id](const std::string&) { OnWebError(id); }));
    entry.loader->HandleOnComplete(Bind(this, [this](const AssetBundleLoader::BundleRef&) { _lostInARow = 0; }));
    AssetFactory& factory = *entry.factory; // the entry goes with a download that fails at once
    entry.loader->ProcessRequest(true);
    return factory;
}

/// When nothing comes any more, the next ones have one silent attempt each: there may be dozens.
void AssetsController::OnWebError(int bundleId) {
    constexpr int MOST_ATTEMPTS = 2, FEW = 3;
    const auto found = _webFactories.find(bundleId);
    // The factory may have been destroyed while its download was under way, and then there is
    // nobody to retry for.
    if (found == _webFactories.end()) return;
    Entry& entry = found->second;
    const bool hasHope = _lostInARow < FEW, isTold = hasHope && Core::InternetChecker::IsConnectionAvailable();
    if (isTold) Debug::LogErrorFormat("Download error: uri={0}, bundle id={1}", entry.binary, bundleId);
    if (++entry.attempts < MOST_ATTEMPTS && hasHope) return entry.loader->ProcessRequest(true);
    ++_lostInARow;
    if (isTold) Debug::LogErrorFormat("{0} attempts were used to download bundle id={1}", entry.attempts, bundleId);
    // The entry moves out of the map here, so the reference taken above must not be used after
    // this.
    GiveUp(std::move(_webFactories.extract(found).mapped()));
}

// The factory is put in the retired list before the answers go out, so a callback that still holds
// a reference to it can use it.
void AssetsController::GiveUp(Entry entry) {
    _retired.push_back(std::move(entry.factory));
    AnswerAll(std::move(entry.waiting), false);
}

// Compares addresses and walks both maps, so it costs more than a lookup by key. Retired factories
// are not found, which is how WaitFor tells that one is out of use.
AssetsController::Entry* AssetsController::Find(const IAssetFactory& factory) {
    for (auto& [id, entry] : _webFactories)
        if (entry.factory.get() == &factory) return &entry;
    for (auto& [path, entry] : _localFactories)
        if (entry.factory.get() == &factory) return &entry;
    return nullptr;
}

void AssetsController::WaitFor(IAssetFactory& factory, const Base::Action<bool>& onDone) {
    Entry* entry = Find(factory);
    // Both quick answers share this line: an unregistered factory gets false, a ready one gets
    // true.
    if (!entry || factory.BundleIsReady()) return onDone(entry != nullptr);
    entry->waiting.push_back(onDone);
    // The first caller in the list sets the handler, and that handler answers everybody who joins
    // later. Without this check a second handler would be added for each caller.
    if (entry->waiting.size() > 1) return;
    factory.HandleOnBundleReady(Bind(this, [this, &factory] {
        // Looks the entry up again, because it may have left the map since the handler was set.
        // The list is swapped for an empty one before the callbacks run.
        if (Entry* ready = Find(factory)) AnswerAll(std::exchange(ready->waiting, {}), true);
    }));
}

void AssetsController::DestroyLocalAssetFactory(const std::string& localBundleName, bool unloadAllLoadedObjects) {
    // Extracting gives an empty handle for an unknown name, so destroying something twice does
    // nothing the second time.
    if (auto entry = _localFactories.extract(localBundleName))
        Dispose(std::move(entry.mapped()), unloadAllLoadedObjects);
}

void AssetsController::DestroyWebAssetFactory(const Core::BundleLibItem& item, bool unloadAllLoadedObjects) {
    if (auto entry = _webFactories.extract(item.id)) Dispose(std::move(entry.mapped()), unloadAllLoadedObjects);
}

void AssetsController::DestroyAssetFactory(const IAssetFactory* factory, bool unloadAllLoadedObjects) {
    const auto isIt = [factory](const auto& one) { return one.second.factory.get() == factory; };
    if (const auto web = std::ranges::find_if(_webFactories, isIt); web != _webFactories.end())
        return Dispose(std::move(_webFactories.extract(web).mapped()), unloadAllLoadedObjects);
    if (const auto local = std::ranges::find_if(_localFactories, isIt); local != _localFactories.end())
        Dispose(std::move(_localFactories.extract(local).mapped()), unloadAllLoadedObjects);
}

// Finds the owner by the address of the loaded bundle, downloads first. If neither map has it,
// null goes on to DestroyAssetFactory, which finds no match.
void AssetsController::DestroyFactoryOf(const Bundle& bundle) {
    const auto find = [&](const auto& factories) -> const IAssetFactory* {
        for (const auto& [key, entry] : factories)
            if (entry.factory->GetBundle().get() == &bundle) return entry.factory.get();
        return nullptr;
    };
    const IAssetFactory* web = find(_webFactories);
    DestroyAssetFactory(web ? web : find(_localFactories), false);
}

/// Whoever got hold of it may have disposed it already.
void AssetsController::Dispose(Entry entry, bool unloadAllLoadedObjects) {
    if (!entry.factory->IsDisposed()) entry.factory->Dispose(unloadAllLoadedObjects);
    _retired.push_back(std::move(entry.factory));
    AnswerAll(std::move(entry.waiting), false);
}

// Forgetting the damaged files gives each shipped file another chance after a full clean-up.
void AssetsController::CleanUp() {
    CleanUpIf([](const std::string&) { return true; });
    _damaged.clear();
    _spriteAtlasInfosByName.clear();
}

void AssetsController::CleanUpIf(const std::function<bool(const std::string& binary)>& isOld) {
    // Frees what earlier calls retired. The factories disposed below go into the same list and
    // stay until the next clean-up.
    _retired.clear();
    std::vector<Entry> old;
    const auto take = [&](auto& factories) {
        for (auto at = factories.begin(); at != factories.end();) {
            // The next position is taken first, because extracting makes the current iterator
            // useless for going on.
            const auto next = std::next(at);
            if (isOld(at->second.binary)) old.push_back(std::move(factories.extract(at).mapped()));
            at = next;
        }
    };
    take(_webFactories);
    take(_localFactories);
    // Disposing waits until both maps have been walked, since its callbacks may register new
    // factories and change the maps.
    for (Entry& entry : old) Dispose(std::move(entry), true);
}

// The cache.

std::string AssetsController::GetFileNameFromUrl(const std::string& url) {
    // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole text is kept. Only
    // the last extension goes: "a/b.c.zip" becomes "b.c".
    const std::string name = url.substr(url.rfind('/') + 1);
    return name.substr(0, name.rfind('.'));
}

bool AssetsController::CheckBundleIsInCache(const Core::BundleLibItem& item) {
    const std::string& binary = item.bundleFile().binary;
    if (binary.empty()) {
        Debug::LogErrorFormat("bundle {0} names no file", item.id);
        return false;
    }
    const auto name = BundleCache::NameOf(binary);
    // Any stored version counts, so true does not mean that the current one is there.
    return name && !BundleCache::Versions(*name).empty();
}

void AssetsController::DeleteBundlesFromCache(const Bundles& items) {
    for (const Core::BundleLibItem* item : items) DeleteBundleFromCache(*item);
}

void AssetsController::DeleteBundleFromCache(const Core::BundleLibItem& item) {
    const std::string& binary = item.bundleFile().binary;
    if (binary.empty()) return;
    const auto name = BundleCache::NameOf(binary);
    // The warning covers both a path without a cache name and a failed clearing, so it takes its
    // name from the path instead.
    if (name && BundleCache::Clear(*name)) Debug::Log("DeleteFromCache. Asset: " + *name);
    else Debug::LogWarning("DeleteFromCache error. Asset: " + GetFileNameFromUrl(binary));
}

void AssetsController::DeleteBundlesFromCacheManuallyWithExceptions(const Bundles& items) {
    std::set<std::string> kept;
    for (const Core::BundleLibItem* item : items) kept.insert(GetFileNameFromUrl(item->bundleFile().binary));
    for (const std::string& name : Files::List(BundleCache::Folder())) {
        // Folders are compared by name without path or extension, so whatever lies in the folder
        // of a kept bundle stays.
        if (kept.contains(name)) continue;
        const std::string folder = BundleCache::Folder() + "/" + name;
        Debug::Log("The bundle in " + folder + " is removed by hand");
        try {
            Files::DeleteTree(folder);
        } catch (const std::exception& error) {
            // A folder that can't be deleted is logged, and the loop goes on with the others.
            Debug::LogWarning("ManualDeleteFromCache error. " + std::string(error.what()));
        }
    }
}

} // namespace Quillmont::Game
