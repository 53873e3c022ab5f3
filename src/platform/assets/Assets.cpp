/*
 * Searches the open bundles in the order of opening and asks AtlasRequests for an atlas that none
 * of them has. Bundles enter themselves in the shared list and take themselves out. The list is
 * never destroyed, so a bundle that goes at the very end of the program can still do so.
 */
#include "platform/assets/Assets.h"
#include "platform/assets/AtlasRequests.h"

namespace Quillmont::Platform {

std::vector<Bundle*>& Assets::Bundles() {
    static auto* bundles = new std::vector<Bundle*>;
    return *bundles;
}

IAssetSource& Assets::All() {
    class Source final : public IAssetSource {
        std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) override {
            for (std::size_t i = 0; i < Bundles().size(); ++i) // whoever is asked for an atlas may open one
                if (auto found = Bundles()[i]->Find(kind, name)) return found;
            return kind == EAssetKind::Atlas ? AtlasRequests::Find(name) : nullptr;
        }
    };
    static Source source;
    return source;
}

std::shared_ptr<AssetRequest> Assets::FindAsync(EAssetKind kind, std::string_view name, bool isForLater) {
    for (Bundle* bundle : Bundles())
        if (bundle->Has(kind, name)) return bundle->FindAsync(kind, name, isForLater);
    auto missing = std::make_shared<AssetRequest>();
    missing->Finish();
    return missing;
}

std::shared_ptr<AsyncOperation> Assets::ReleaseUnused() {
    bool released = true;
    // Freeing one asset can free another in a slot already passed: if only material 8 holds
    // texture 3, the first round frees 8, the second 3, and the third finds nothing and ends.
    while (std::exchange(released, false))
        for (Bundle* bundle : Bundles()) released = bundle->ReleaseUnused() || released;
    auto operation = std::make_shared<AsyncOperation>();
    operation->Finish();
    return operation;
}

} // namespace Quillmont::Platform
