/*
 * Finds the bundles that skins need and opens a list of them together, with one answer for the
 * whole list.
 */
#include "game/meta/home/SkinBundles.h"
#include "core/logging/Debug.h"
#include "game/player/library/HomeLibraries.h"

namespace Quillmont::Game {

// Skins that share a bundle yield it once each; FetchBundles counts entries, so its sum still
// comes out.
std::vector<const Core::BundleLibItem*> BundlesOf(const std::vector<const DecorSkinLibItem*>& skins) {
    std::vector<const Core::BundleLibItem*> bundles;
    for (const DecorSkinLibItem* skin : skins) {
        if (const auto* bundle = Core::BundleLibrary::Get().GetItem(skin->bundleId)) bundles.push_back(bundle);
        else Core::Debug::LogWarningFormat("decor skin id {0} bundle empty!", skin->id);
    }
    return bundles;
}

void FetchBundles(const std::vector<const Core::BundleLibItem*>& bundles, Base::Action<bool> onDone) {
    struct Fetching {
        std::size_t missing;
        bool isSuccess = true;
        std::vector<PlaceBundles::BundleRef> open; ///< until all of them are there
    };
    // With nothing to open no callback would come, so the answer is given here.
    if (bundles.empty()) return onDone(true);
    // The count is full before the first Open, so one that answers at once can't bring it to zero
    // early.
    const auto fetching = std::make_shared<Fetching>(Fetching{.missing = bundles.size(), .open = {}});
    for (const Core::BundleLibItem* bundle : bundles)
        PlaceBundles::Get().Open(*bundle, [fetching, onDone](const PlaceBundles::BundleRef& opened) {
            // A failure doesn't cut things short: the answer waits for the rest.
            fetching->isSuccess &= opened != nullptr;
            fetching->open.push_back(opened);
            if (--fetching->missing == 0) onDone(fetching->isSuccess);
        });
}

} // namespace Quillmont::Game
