/*
 * Serves the assets of one bundle file, either at once through Find or over several frames through
 * a Load. Start lets Want collect the entries asked for, and as workers report to OnPrepared, also
 * what those mention; when none is left, Build puts the wanted ones together with Take, within a
 * time limit. Both ways share the slots, which hold the decoded data, then the finished asset, and
 * the loads that wait. Workers get only the file and the names, never a slot. Unload empties the
 * slots, so whatever comes back later must look at `_unloaded` first.
 */
#include "platform/assets/Bundle.h"
#include "base/ScopeGuard.h"
#include "platform/assets/Assets.h"
#include "platform/assets/PixelBytes.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/draw/Sprite.h"
#include "platform/draw/StoredTexture.h"
#include "platform/draw/TextureStore.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include <algorithm>
#include <set>

namespace Quillmont::Platform {
namespace {

// Seconds that one call of Build may take, for all bundles alike. Two loads that are built in the
// same frame have this time each.
double buildingTime = Bundle::USUAL_BUILDING_TIME;

/// Where an asset of a bundle finds what it refers to.
class References final : public IAssetSource {
public:
    explicit References(Bundle& own) : _own(own) {}
    std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) override {
        auto found = _own.Find(kind, name);
        return found ? found : Assets::All().Find(kind, name);
    }

private:
    Bundle& _own;
};

// Only for use inside a catch block, as it throws the current exception again to get at its text.
std::string FaultText() {
    try {
        throw;
    } catch (const std::exception& error) {
        return error.what();
    }
}

} // namespace

/// What can be asked for, and by which entry of the file it comes. Sprites are counted through all atlases.
struct Bundle::Names : AssetNames {
    struct Place {
        std::size_t atlas, page;
    };
    // A sprite's name leads to a place in this list, not to an entry: when the first atlas has 3
    // sprites, those of the second begin at 3.
    std::vector<Place> sprites;
};

/// Assets on their way: workers prepare them and whatever they mention, then they are built on the main thread.
struct Bundle::Load {
    std::vector<std::size_t> numbers;
    std::set<std::size_t> known; ///< with all that they need
    std::size_t left = 0;        ///< to be prepared
    // Index into `numbers`, kept here so that Build can go on where it stopped in an earlier
    // frame.
    std::size_t built = 0;
    std::set<std::size_t>::const_iterator shown; ///< of `known`: the next whose picture may go to the graphics card
    bool isForLater = false;                     ///< nothing of it is shown soon
    bool isOnlyPrepared = false;                 ///< whoever asks next puts it together
    std::shared_ptr<AsyncOperation> operation;
    // Fetches the result just before the operation is finished; skipped after a fault.
    std::function<void()> done;
    std::string fault;
};

void Bundle::SetBuildingTime(double seconds) { buildingTime = seconds; }

std::shared_ptr<Bundle> Bundle::Open(const std::filesystem::path& file) {
    return std::shared_ptr<Bundle>(new Bundle(std::make_shared<BundleFile>(file)));
}

std::shared_ptr<LoadOperation<Bundle>> Bundle::OpenAsync(const std::filesystem::path& file) {
    struct Opened {
        std::shared_ptr<BundleFile> file;
        std::string fault;
    };
    auto operation = std::make_shared<LoadOperation<Bundle>>();
    auto opened = std::make_shared<Opened>();
    // The worker only opens and checks the file. The bundle is made in the second step, because
    // its constructor enters it in the list of all bundles. After a fault the result stays null
    // and the operation carries the text.
    Loop::RunWorker(
        [opened, file] {
            try {
                opened->file = std::make_shared<BundleFile>(file);
            } catch (...) {
                opened->fault = FaultText();
            }
        },
        [opened, operation] {
            if (opened->file) operation->result.reset(new Bundle(opened->file));
            operation->Finish(opened->fault);
        });
    return operation;
}

// Entry i of the index and slot i belong together, and outside of sprites the names lead to the
// same i. The slots therefore get their number here and keep it until Unload.
Bundle::Bundle(std::shared_ptr<BundleFile> file) : _file(std::move(file)), _slots(_file->Index().entries.size()) {
    const BundleIndex& index = _file->Index();
    const auto names = std::make_shared<Names>();
    _names = names;
    for (std::size_t i = 0; i < index.entries.size(); ++i) {
        const BundleEntry& entry = index.entries[i];
        names->Add(entry.kind, entry.path, i);
        // What cameras draw into can be shown like any texture.
        if (entry.kind == EAssetKind::RenderTexture) names->Add(EAssetKind::Texture, entry.path, i);
    }
    const auto find = [&](EAssetKind kind, const std::string& name) {
        const auto number = names->Find(kind, name);
        if (!number) throw Base::Error("bundle " + Name() + " lacks " + name);
        return *number;
    };
    for (const BundleIndex::Sheet& sheet : index.sheets) {
        const std::size_t atlas = find(EAssetKind::Atlas, sheet.atlas);
        std::vector<std::size_t> pages;
        for (const std::string& page : sheet.pages) pages.push_back(find(EAssetKind::Texture, page));
        for (std::size_t i = 0; i < sheet.sprites.size(); ++i) {
            names->Add(EAssetKind::Sprite, sheet.sprites[i], names->sprites.size());
            // BundleFile has already checked that each place lies within the pages. With pages {5,
            // 6} and places {0, 1, 1}, the third sprite comes from entry 6.
            names->sprites.push_back({atlas, pages[sheet.places[i]]});
        }
        for (const auto& [name, sprites] : sheet.sets) {
            _setNames.Add(EAssetKind::Sprite, name, _sets.size());
            // Points into the index, which `_file` keeps alive.
            _sets.push_back(&sprites);
        }
    }
    // Comes last: when a constructor throws, no destructor runs that would take the pointer out of
    // the list again.
    Assets::Bundles().push_back(this);
}

Bundle::~Bundle() { Unload(false); }

bool Bundle::Has(EAssetKind kind, std::string_view name) const { return !_unloaded && _names->Find(kind, name); }

std::shared_ptr<Asset> Bundle::Find(EAssetKind kind, std::string_view name) {
    const auto number = _unloaded ? std::nullopt : _names->Find(kind, name);
    if (!number) return nullptr;
    if (kind != EAssetKind::Sprite) return Take(*number);
    // A sprite has no slot of its own, so its atlas is taken and asked for it.
    return std::static_pointer_cast<Atlas>(Take(_names->sprites[*number].atlas))->Find(name);
}

std::vector<std::shared_ptr<Sprite>> Bundle::FindSet(std::string_view name) {
    std::vector<std::shared_ptr<Sprite>> sprites;
    if (_unloaded) return sprites;
    // An unknown name gives an empty list, but a known set that lists a missing sprite throws, by
    // way of Get.
    if (const auto set = _setNames.Find(EAssetKind::Sprite, name))
        for (const std::string& sprite : *_sets[*set]) sprites.push_back(Get<Sprite>(sprite));
    else if (auto sprite = Find<Sprite>(name)) sprites.push_back(std::move(sprite));
    return sprites;
}

// Touches nothing but the file, so that workers and the main thread can both run it.
AssetLoaders::Prepared Bundle::Prepare(const BundleFile& file, std::size_t number) {
    const BundleEntry& entry = file.Index().entries[number];
    return AssetLoaders::Prepare(entry.kind, std::string(TitleOf(entry.path)), file.Read(entry));
}

// Answers the asset from its slot or builds it now, from what a worker has decoded or else by
// decoding on the spot. What the asset refers to is looked up on the way through References, which
// can lead back into this method for other entries.
std::shared_ptr<Asset> Bundle::Take(std::size_t number) {
    Slot& slot = _slots[number];
    if (slot.asset) return slot.asset;
    const BundleEntry& entry = _file->Index().entries[number];
    // If A mentions B and B mentions A, taking A takes B, which asks for A again while its flag is
    // still set. Without this check that would go on until the stack is full.
    if (slot.building) throw Base::Error("assets refer to each other in a ring: " + entry.path);
    const Base::ScopedValue building(slot.building, true);
    // Index 0 is the empty state, the one that `{}` sets.
    if (slot.prepared.index() == 0) slot.prepared = Prepare(*_file, number);
    if (entry.kind == EAssetKind::Atlas) {
        // Weak, so that this function does not keep the bundle alive from within one of its own
        // assets. Once the bundle has gone, a page is null.
        const auto loadPage = [weak = weak_from_this()](const std::string& page) {
            const auto bundle = weak.lock();
            return bundle ? bundle->Get<Texture>(page) : nullptr;
        };
        const auto index = std::get<Base::Json>(std::exchange(slot.prepared, {}));
        slot.asset = Atlas::Parse(std::string(TitleOf(entry.path)), index, loadPage);
        return slot.asset;
    }
    References references(*this);
    slot.asset = AssetLoaders::Finish(entry.kind, std::string(TitleOf(entry.path)), std::exchange(slot.prepared, {}),
                                      references);
    // Lets the pixels be read and unpacked again later. The function holds the file and not the
    // bundle, so it works even after the bundle has gone.
    if (const auto texture = std::dynamic_pointer_cast<StoredTexture>(slot.asset))
        texture->SetSource(
            [file = _file, number] { return PixelBytes::Unpack(file->Read(file->Index().entries[number])); });
    return slot.asset;
}

std::shared_ptr<AssetRequest> Bundle::FindAsync(EAssetKind kind, std::string_view name, bool isForLater) {
    auto request = std::make_shared<AssetRequest>();
    const auto number = _unloaded ? std::nullopt : _names->Find(kind, name);
    if (!number) {
        request->Finish();
        return request;
    }
    std::vector<std::size_t> entries{*number};
    // The page is named here because FindNeeds is not run for atlases; otherwise no worker would
    // decode it.
    if (kind == EAssetKind::Sprite) entries = {_names->sprites[*number].atlas, _names->sprites[*number].page};
    // The plain pointers hold: `done` is called only from Build, a method of this bundle, and the
    // load owns the request as its operation.
    Start(
        std::move(entries), request,
        [this, request = request.get(), kind, name = std::string(name)] { request->result = Find(kind, name); },
        isForLater);
    return request;
}

std::shared_ptr<AsyncOperation> Bundle::LoadAll(std::optional<EAssetKind> kind) {
    const auto isWanted = [kind](EAssetKind own) {
        // Asking for atlases brings in every texture of the bundle, whether it is a page or not.
        return !kind || own == *kind || (*kind == EAssetKind::Atlas && own == EAssetKind::Texture);
    };
    std::vector<std::size_t> numbers;
    for (std::size_t i = 0; i < _slots.size(); ++i)
        if (isWanted(_file->Index().entries[i].kind)) numbers.push_back(i);
    auto operation = std::make_shared<AsyncOperation>();
    // Only a load of everything sends its pictures to the graphics card ahead; a load of one kind
    // counts as for later.
    Start(std::move(numbers), operation, nullptr, kind.has_value());
    return operation;
}

void Bundle::PrepareAll() {
    const auto load = std::make_shared<Load>();
    load->isOnlyPrepared = true;
    // Nobody gets to see this operation and Build never finishes it, but OnPrepared needs one to
    // report progress to.
    load->operation = std::make_shared<AsyncOperation>();
    for (std::size_t i = 0; i < _slots.size(); ++i) Want(load, i);
}

void Bundle::DropPrepared() {
    for (Slot& slot : _slots) slot.prepared = {};
}

void Bundle::Start(std::vector<std::size_t> numbers, std::shared_ptr<AsyncOperation> operation,
                   std::function<void()> done, bool isForLater) {
    const auto load = std::make_shared<Load>();
    load->isForLater = isForLater;
    load->numbers = std::move(numbers);
    load->operation = std::move(operation);
    load->done = std::move(done);
    for (const std::size_t number : load->numbers) Want(load, number);
    // With an empty list, or when all is loaded or decoded already, no worker will report back.
    // The operation may then be finished before this method returns.
    if (load->left == 0) Build(load);
}

/// Whoever else wants it meanwhile waits for the same worker.
void Bundle::Want(const std::shared_ptr<Load>& load, std::size_t number) {
    Slot& slot = _slots[number];
    // What is loaded needs no work. The set lets each other entry through once for a load, which
    // also ends the walk when two entries mention each other.
    if (slot.asset || !load->known.insert(number).second) return;
    if (slot.prepared.index() != 0) {
        // Decoded earlier, so no worker is needed, but what it mentions may still be missing.
        for (const std::size_t need : slot.needs) Want(load, need);
        return;
    }
    ++load->left;
    slot.waiting.push_back(load);
    // The first load in the list starts the worker; later ones are only counted and wait.
    if (slot.waiting.size() > 1) return;
    struct Work {
        AssetLoaders::Prepared prepared;
        std::vector<std::size_t> needs;
    };
    const auto work = std::make_shared<Work>();
    // The worker has its own hold on the file and the names, so the bundle may go while it runs.
    Loop::RunWorker(
        [work, number, file = _file, names = _names] {
            work->prepared = Prepare(*file, number);
            const auto* json = std::get_if<Base::Json>(&work->prepared);
            if (json && file->Index().entries[number].kind != EAssetKind::Atlas) // its pages come one by one
                work->needs = FindNeeds(*names, *json);
        },
        [work, number, weak = weak_from_this()] {
            const auto bundle = weak.lock();
            if (bundle && !bundle->_unloaded)
                bundle->OnPrepared(number, std::move(work->prepared), std::move(work->needs));
        });
}

/// By the names in its texts. Some texts only look like one: that costs a little time.
std::vector<std::size_t> Bundle::FindNeeds(const Names& names, const Base::Json& json) {
    // Looks at values, not at keys. Two sprites from page 7 of atlas 4 give 4, 7, 4, 7, which
    // sorting and erasing shrink to 4, 7.
    std::vector<std::size_t> needs;
    const std::function<void(const Base::Json&)> look = [&](const Base::Json& value) {
        if (value.IsText()) {
            for (const auto& [kind, number] : names.FindMentioned(value.AsText())) {
                if (kind != EAssetKind::Sprite) needs.push_back(number);
                else needs.insert(needs.end(), {names.sprites[number].atlas, names.sprites[number].page});
            }
        }
        for (const Base::Json& item : value.Items()) look(item);
        for (const auto& [key, member] : value.Members()) look(member);
    };
    look(json);
    std::ranges::sort(needs);
    needs.erase(std::unique(needs.begin(), needs.end()), needs.end());
    return needs;
}

void Bundle::OnPrepared(std::size_t number, AssetLoaders::Prepared prepared, std::vector<std::size_t> needs) {
    Slot& slot = _slots[number];
    // Take may have built the asset on the main thread meanwhile; then the worker's result is
    // dropped.
    if (!slot.asset) {
        slot.prepared = std::move(prepared);
        slot.needs = std::move(needs);
    }
    // Taken out of the slot first, since a load that ends in this loop can lead to a new one that
    // waits here.
    for (const std::shared_ptr<Load>& load : std::exchange(slot.waiting, {})) {
        // Must come before `left` goes down, or the load would look complete while its needs are
        // still to be decoded.
        for (const std::size_t need : slot.needs) Want(load, need);
        // One entry that brings two needs: `left` goes from 1 to 3 and back to 2, so the share is
        // 1 - 2/3 and the progress 0.3. New needs can make the share fall, so the larger value
        // stays. The last tenth is left for building.
        const float share = 1 - static_cast<float>(--load->left) / static_cast<float>(load->known.size());
        load->operation->SetProgress(std::max(load->operation->Progress(), 0.9f * share));
        if (load->left == 0) Build(load);
        // Something called from Build may have unloaded the bundle; `slot` then refers to a list
        // that is gone.
        if (_unloaded) return;
    }
}

/// Goes on in the next frame when this one's time is used up.
void Bundle::Build(const std::shared_ptr<Load>& load) {
    if (load->isOnlyPrepared) return;
    const double end = Time::RealNow() + buildingTime;
    // The very first item of a load passes without a look at the clock. When time is up, the rest
    // is posted with a weak hold on the bundle, so that a bundle that goes or is unloaded
    // meanwhile ends the matter.
    const auto isLate = [&](bool isFirst) {
        if (isFirst || Time::RealNow() <= end) return false;
        Loop::Post([load, weak = weak_from_this()] {
            const auto bundle = weak.lock();
            if (bundle && !bundle->_unloaded) bundle->Build(load);
        });
        return true;
    };
    // A reference to the load's own counter: the entry at which time ran out is the first one of
    // the next call.
    for (std::size_t& i = load->built; i < load->numbers.size(); ++i) {
        if (isLate(i == 0)) return;
        try {
            Take(load->numbers[i]);
        } catch (...) {
            // One fault does not stop the other entries. If several fail, the last text is
            // reported.
            load->fault = FaultText();
        }
        // `known` no longer grows by now. Once all entries are built this loop is skipped, so a
        // call that goes on with the pictures keeps its place among them.
        load->shown = load->known.begin();
    }
    if (!load->known.empty() && !load->isForLater)
        for (; load->shown != load->known.end(); ++load->shown) {
            if (isLate(load->shown == load->known.begin())) return;
            ShowAhead(*load->shown);
        }
    // What only looked as if it were needed.
    for (const std::size_t number : load->known)
        if (!_slots[number].asset && _slots[number].waiting.empty()) _slots[number].prepared = {};
    // The result must stand before Finish tells those who wait. Both calls may lead to Unload, so
    // no member is touched after them.
    if (load->fault.empty() && load->done) load->done();
    load->operation->Finish(load->fault);
}

/// A frame that shows a whole place for the first time would have to wait for all its pictures.
void Bundle::ShowAhead(std::size_t number) const {
    if (!GraphicsDevice::IsRunning() || _file->Index().entries[number].kind != EAssetKind::Texture) return;
    // Null when the entry was only mentioned and never built. The kind checked above makes the
    // cast right.
    const auto* texture = static_cast<const Texture*>(_slots[number].asset.get());
    const auto* stored = StoredTexture::From(texture);
    // One that may shrink waits until somebody sees how much of it is needed.
    if (texture && !(stored && stored->MayShrink())) TextureStore::Get(*texture);
}

std::vector<std::shared_ptr<Asset>> Bundle::Loaded(EAssetKind kind) const {
    std::vector<std::shared_ptr<Asset>> loaded;
    // Goes by the kind of the entry: a RenderTexture is not listed as a Texture, although Find
    // gives it as one.
    for (std::size_t i = 0; i < _slots.size(); ++i)
        if (_slots[i].asset && _file->Index().entries[i].kind == kind) loaded.push_back(_slots[i].asset);
    return loaded;
}

void Bundle::Unload(bool withObjects) {
    if (_unloaded) return;
    // Set before anything is dropped, so that a second call from within returns at once.
    _unloaded = true;
    std::erase(Assets::Bundles(), this);
    // What waits for a load may call back when it is dropped: then it finds nothing here.
    const auto slots = std::exchange(_slots, {});
    for (const Slot& slot : slots) {
        if (!withObjects || !slot.asset) continue;
        slot.asset->MarkUnloaded();
        // Sprites have no slots, so they are reached through their atlas.
        if (const auto* atlas = dynamic_cast<const Atlas*>(slot.asset.get()))
            for (const auto& sprite : atlas->Sprites()) sprite->MarkUnloaded();
    }
}

bool Bundle::ReleaseUnused() {
    bool released = false;
    for (Slot& slot : _slots) {
        // 1 means that the slot alone holds the asset, 0 that the slot is empty.
        if (slot.asset.use_count() != 1) continue;
        slot.asset.reset();
        released = true;
    }
    return released;
}

} // namespace Quillmont::Platform
