#include "platform/assets/Bundle.h"
#include "base/ScopeGuard.h"
#include "platform/assets/Assets.h"
#include "platform/draw/Sprite.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

constexpr double BUILDING_TIME = 0.004; ///< seconds of a frame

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

std::string FaultText() {
    try {
        throw;
    } catch (const std::exception& error) {
        return error.what();
    }
}

} // namespace

/// Assets on their way: prepared by workers, then built on the main thread.
struct Bundle::Load {
    std::vector<std::size_t> numbers;
    std::vector<AssetLoaders::Prepared> prepared;
    std::size_t left = 0; ///< to be prepared
    std::size_t built = 0;
    std::shared_ptr<AsyncOperation> operation;
    std::function<void()> done;
};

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

Bundle::Bundle(std::shared_ptr<BundleFile> file) : _file(std::move(file)), _slots(_file->Index().entries.size()) {
    const BundleIndex& index = _file->Index();
    for (std::size_t i = 0; i < index.entries.size(); ++i) {
        const BundleEntry& entry = index.entries[i];
        _names.Add(entry.kind, entry.path, i);
        // What cameras draw into can be shown like any texture.
        if (entry.kind == EAssetKind::RenderTexture) _names.Add(EAssetKind::Texture, entry.path, i);
    }
    for (std::size_t i = 0; i < index.sheets.size(); ++i) {
        for (const std::string& sprite : index.sheets[i].sprites) _names.Add(EAssetKind::Sprite, sprite, i);
        for (const auto& [name, sprites] : index.sheets[i].sets) {
            _setNames.Add(EAssetKind::Sprite, name, _sets.size());
            _sets.push_back(&sprites);
        }
    }
    Assets::Bundles().push_back(this);
}

Bundle::~Bundle() { Unload(false); }

bool Bundle::Has(EAssetKind kind, std::string_view name) const { return !_unloaded && _names.Find(kind, name); }

std::shared_ptr<Asset> Bundle::Find(EAssetKind kind, std::string_view name) {
    const auto number = _unloaded ? std::nullopt : _names.Find(kind, name);
    if (!number) return nullptr;
    if (kind != EAssetKind::Sprite) return Take(*number);
    const auto atlas = Find<Atlas>(_file->Index().sheets[*number].atlas);
    return atlas ? atlas->Find(name) : nullptr;
}

std::vector<std::shared_ptr<Sprite>> Bundle::FindSet(std::string_view name) {
    std::vector<std::shared_ptr<Sprite>> sprites;
    if (_unloaded) return sprites;
    if (const auto set = _setNames.Find(EAssetKind::Sprite, name))
        for (const std::string& sprite : *_sets[*set]) sprites.push_back(Get<Sprite>(sprite));
    else if (auto sprite = Find<Sprite>(name)) sprites.push_back(std::move(sprite));
    return sprites;
}

AssetLoaders::Prepared Bundle::Prepare(const BundleFile& file, std::size_t number) {
    const BundleEntry& entry = file.Index().entries[number];
    return AssetLoaders::Prepare(entry.kind, std::string(TitleOf(entry.path)), file.Read(entry));
}

std::shared_ptr<Asset> Bundle::Take(std::size_t number) {
    Slot& slot = _slots[number];
    if (slot.asset) return slot.asset;
    const BundleEntry& entry = _file->Index().entries[number];
    if (slot.building) throw Base::Error("assets refer to each other in a ring: " + entry.path);
    const Base::ScopedValue building(slot.building, true);
    if (slot.prepared.index() == 0) slot.prepared = Prepare(*_file, number);
    References references(*this);
    slot.asset = AssetLoaders::Finish(entry.kind, std::string(TitleOf(entry.path)), std::exchange(slot.prepared, {}),
                                      references);
    return slot.asset;
}

std::shared_ptr<AssetRequest> Bundle::FindAsync(EAssetKind kind, std::string_view name) {
    auto request = std::make_shared<AssetRequest>();
    const auto number = _unloaded ? std::nullopt : _names.Find(kind, name);
    if (!number) {
        request->Finish();
        return request;
    }
    const BundleIndex& index = _file->Index();
    const auto entry =
        kind == EAssetKind::Sprite ? _names.Find(EAssetKind::Atlas, index.sheets[*number].atlas) : number;
    Start({*entry}, request,
          [this, request = request.get(), kind, name = std::string(name)] { request->result = Find(kind, name); });
    return request;
}

std::shared_ptr<AsyncOperation> Bundle::LoadAll(std::optional<EAssetKind> kind) {
    const auto isWanted = [kind](EAssetKind own) {
        return !kind || own == *kind || (*kind == EAssetKind::Atlas && own == EAssetKind::Texture);
    };
    std::vector<std::size_t> numbers;
    for (std::size_t i = 0; i < _slots.size(); ++i)
        if (isWanted(_file->Index().entries[i].kind)) numbers.push_back(i);
    auto operation = std::make_shared<AsyncOperation>();
    Start(std::move(numbers), operation, nullptr);
    return operation;
}

void Bundle::Start(std::vector<std::size_t> numbers, std::shared_ptr<AsyncOperation> operation,
                   std::function<void()> done) {
    std::erase_if(numbers, [this](std::size_t number) { return _slots[number].asset != nullptr; });
    const auto load = std::make_shared<Load>();
    load->numbers = std::move(numbers);
    load->prepared.resize(load->numbers.size());
    load->left = load->numbers.size();
    load->operation = std::move(operation);
    load->done = std::move(done);
    if (load->numbers.empty()) return Build(load);
    for (std::size_t i = 0; i < load->numbers.size(); ++i)
        Loop::RunWorker([load, i, file = _file] { load->prepared[i] = Prepare(*file, load->numbers[i]); },
                        [load, weak = weak_from_this()] {
                            const std::size_t left = --load->left;
                            const auto bundle = weak.lock();
                            if (!bundle || bundle->_unloaded) return;
                            const float share = 1.0f / static_cast<float>(load->numbers.size());
                            load->operation->SetProgress(0.9f - 0.9f * share * static_cast<float>(left));
                            if (left == 0) bundle->Build(load);
                        });
}

/// Goes on in the next frame when this one's time is used up.
void Bundle::Build(const std::shared_ptr<Load>& load) {
    const double end = Time::RealNow() + BUILDING_TIME;
    std::string fault;
    for (std::size_t& i = load->built; i < load->numbers.size(); ++i) {
        if (i > 0 && Time::RealNow() > end)
            return Loop::Post([load, weak = weak_from_this()] {
                const auto bundle = weak.lock();
                if (bundle && !bundle->_unloaded) bundle->Build(load);
            });
        try {
            Slot& slot = _slots[load->numbers[i]];
            if (!slot.asset && slot.prepared.index() == 0) slot.prepared = std::move(load->prepared[i]);
            Take(load->numbers[i]);
        } catch (...) {
            fault = FaultText();
        }
    }
    if (fault.empty() && load->done) load->done();
    load->operation->Finish(fault);
}

std::vector<std::shared_ptr<Asset>> Bundle::Loaded(EAssetKind kind) const {
    std::vector<std::shared_ptr<Asset>> loaded;
    for (std::size_t i = 0; i < _slots.size(); ++i)
        if (_slots[i].asset && _file->Index().entries[i].kind == kind) loaded.push_back(_slots[i].asset);
    return loaded;
}

void Bundle::Unload(bool withObjects) {
    if (_unloaded) return;
    _unloaded = true;
    std::erase(Assets::Bundles(), this);
    for (const Slot& slot : _slots) {
        if (!withObjects || !slot.asset) continue;
        slot.asset->MarkUnloaded();
        if (const auto* atlas = dynamic_cast<const Atlas*>(slot.asset.get()))
            for (const auto& sprite : atlas->Sprites()) sprite->MarkUnloaded();
    }
    _slots.clear();
}

bool Bundle::ReleaseUnused() {
    bool released = false;
    for (Slot& slot : _slots) {
        if (slot.asset.use_count() != 1) continue;
        slot.asset.reset();
        released = true;
    }
    return released;
}

} // namespace Quillmont::Platform
