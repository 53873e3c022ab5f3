#pragma once
#include "platform/assets/AssetLoaders.h"
#include "platform/assets/AssetNames.h"
#include "platform/assets/BundleFile.h"
#include "platform/loop/AsyncOperation.h"

namespace Quillmont::Platform {

class Sprite;

/// Loading something; the result is there once it is done without a fault, and may be null when nothing has the name.
template<class T>
class LoadOperation final : public AsyncOperation {
public:
    std::shared_ptr<T> result;
};
using AssetRequest = LoadOperation<Asset>;

/// The assets of one feature. They are loaded when first asked for, and belong together: references are looked for here
/// first, then in the other bundles.
class Bundle final : public IAssetSource, public std::enable_shared_from_this<Bundle> {
public:
    /// Throws when there is no sound bundle.
    static std::shared_ptr<Bundle> Open(const std::filesystem::path& file);
    static std::shared_ptr<LoadOperation<Bundle>> OpenAsync(const std::filesystem::path& file);
    /// As `Unload(false)`.
    ~Bundle() override;

    const std::string& Name() const { return _file->Name(); }
    bool Has(EAssetKind kind, std::string_view name) const;

    using IAssetSource::Find;
    std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) override;
    /// The sprites of a set in their order; one sprite alone is a set of one. Empty when there is none.
    std::vector<std::shared_ptr<Sprite>> FindSet(std::string_view name);

    /// Decoding runs beside the game. What ends after the bundle was unloaded tells nobody. The graphics card has it at
    /// once, unless it is for later.
    std::shared_ptr<AssetRequest> FindAsync(EAssetKind kind, std::string_view name, bool isForLater = false);
    /// Everything, or all of one kind with what it is made of.
    std::shared_ptr<AsyncOperation> LoadAll(std::optional<EAssetKind> kind = {});
    /// Lets workers decode everything, for whoever asks for it soon. What nobody has asked for is dropped in the end.
    void PrepareAll();
    void DropPrepared();
    /// All that is loaded, in the order of the file.
    std::vector<std::shared_ptr<Asset>> Loaded(EAssetKind kind) const;

    /// With the objects, what came from here draws and plays nothing from now on; without them it lives on until its
    /// last user goes. Afterwards nothing is found here any more.
    void Unload(bool withObjects);
    /// Forgets what nobody uses at the moment; it is loaded again when asked for. Answers whether there was anything,
    /// for then more may be unused now.
    bool ReleaseUnused();

    /// How much of a frame may go into putting together what was decoded. Players who look at a loading screen want it
    /// to end.
    static void SetBuildingTime(double seconds);
    static constexpr double USUAL_BUILDING_TIME = 0.004;

private:
    struct Load;
    struct Names;
    struct Slot {
        AssetLoaders::Prepared prepared;
        std::vector<std::size_t> needs; ///< other entries that the prepared one mentions
        std::shared_ptr<Asset> asset;
        bool building = false;
        std::vector<std::shared_ptr<Load>> waiting; ///< for a worker who prepares it
    };

    explicit Bundle(std::shared_ptr<BundleFile> file);
    std::shared_ptr<Asset> Take(std::size_t number);
    static AssetLoaders::Prepared Prepare(const BundleFile& file, std::size_t number);
    void Start(std::vector<std::size_t> numbers, std::shared_ptr<AsyncOperation> operation, std::function<void()> done,
               bool isForLater = false);
    void Want(const std::shared_ptr<Load>& load, std::size_t number);
    void OnPrepared(std::size_t number, AssetLoaders::Prepared prepared, std::vector<std::size_t> needs);
    static std::vector<std::size_t> FindNeeds(const Names& names, const Base::Json& json);
    void Build(const std::shared_ptr<Load>& load);
    void ShowAhead(std::size_t number) const;

    std::shared_ptr<BundleFile> _file;   ///< workers may still read it when the bundle has gone
    std::shared_ptr<const Names> _names; ///< here, too
    AssetNames _setNames;
    std::vector<const std::vector<std::string>*> _sets; ///< of the file's index
    std::vector<Slot> _slots;                           ///< one for each entry of the file
    bool _unloaded = false;
};

} // namespace Quillmont::Platform
