#pragma once
#include "core/process/SerialProcess.h"
#include "game/app/assets/AssetFactory.h"
#include "platform/assets/AtlasRequests.h"
#include <set>

namespace Quillmont::Game {

/// The register of all factories: one for each bundle, over the file that came with the game, or else over a download.
class AssetsController : public Base::Instance<AssetsController>, public Base::Trackable {
public:
    using ProcessRef = std::shared_ptr<Core::Process>;
    using Bundles = std::vector<Core::BundleLibItem*>;
    AssetsController() = default;
    virtual ~AssetsController();

    ProcessRef CreateInitProcess();

    /// It may be on its way still. Throws without an item.
    IAssetFactory& GetAssetFactory(const Core::BundleLibItem* item, bool logsEnabled);
    IAssetFactory* TryGetFactoryInCache(const Core::BundleLibItem* item) const;
    IAssetFactory& GetLocalAssetFactory(const std::string& localBundleName, bool logsEnabled);
    /// A download that fails is tried once more.
    IAssetFactory& GetWebAssetFactory(const Core::BundleLibItem& item, bool logsEnabled,
                                      const Base::Action<AssetBundleLoader::RequestRef>& onStartRequest = nullptr);
    /// Exactly one answer, now or later: true when the bundle is there, false when no attempt is left.
    void WaitFor(IAssetFactory& factory, const Base::Action<bool>& onDone);

    void DestroyLocalAssetFactory(const std::string& localBundleName, bool unloadAllLoadedObjects);
    void DestroyWebAssetFactory(const Core::BundleLibItem& item, bool unloadAllLoadedObjects);
    /// One that is not registered is ignored.
    void DestroyAssetFactory(const IAssetFactory* factory, bool unloadAllLoadedObjects);
    /// What came from the bundle lives on.
    void DestroyFactoryOf(const Platform::Bundle& bundle);
    /// Unloads every bundle with all that came from it.
    void CleanUp();

    void OnSpriteAtlasLoaded(const std::shared_ptr<Platform::Atlas>& atlas);
    /// Null for one that was never asked for or loaded.
    std::shared_ptr<Platform::Sprite> GetSpriteFromAtlasByName(const std::string& atlasName,
                                                               const std::string& spriteName) const;

    static bool CheckBundleIsInCache(const Core::BundleLibItem& item);
    static void DeleteBundlesFromCache(const Bundles& items);
    static void DeleteBundleFromCache(const Core::BundleLibItem& item);
    /// Everything but these.
    static void DeleteBundlesFromCacheManuallyWithExceptions(const Bundles& items);
    static std::string GetFileNameFromUrl(const std::string& url);

protected:
    virtual ProcessRef PerformCreateInitProcess() { return Core::ProcessFactory::CreateEmpty(); }
    bool IsShipped(const std::string& binary) const;
    bool IsRegistered(const IAssetFactory& factory) { return Find(factory) != nullptr; }
    /// Unloads those for which the test is true.
    void CleanUpIf(const std::function<bool(const std::string& binary)>& isOld);

private:
    struct SpriteAtlasInfo {
        std::weak_ptr<Platform::Atlas> atlas; ///< its bundle may forget one that nobody uses
        Platform::AtlasRequests::Bind requestCallback;
    };
    struct Entry {
        std::unique_ptr<AssetFactory> factory;
        std::string binary;                     ///< the path of the file on the server
        WebAssetBundleLoader* loader = nullptr; ///< until the bundle is there
        int attempts = 0;
        std::vector<Base::Action<bool>> waiting;
    };

    void StartSpriteAtlasTracking();
    IAssetFactory& RegisterLocal(const std::string& localBundleName, std::unique_ptr<AssetBundleLoader> loader);
    void OnWebError(int bundleId);
    void OnLocalError(const std::string& localBundleName);
    Entry* Find(const IAssetFactory& factory);
    /// Whoever has the factory keeps it, in its failed state.
    void GiveUp(Entry entry);
    void Dispose(Entry entry, bool unloadAllLoadedObjects);

    std::map<std::string, SpriteAtlasInfo> _spriteAtlasInfosByName;
    std::map<int, Entry> _webFactories;           ///< by the bundle's id
    std::map<std::string, Entry> _localFactories; ///< by the path of the file
    /// Until the next clean-up: whoever holds one may still ask it.
    std::vector<std::unique_ptr<AssetFactory>> _retired;
    std::set<std::string> _damaged; ///< shipped files that cannot be read
    int _lostInARow = 0;            ///< bundles that could not be fetched, since the last one that came
    Base::Subscription _atlasWanted;
};

} // namespace Quillmont::Game
