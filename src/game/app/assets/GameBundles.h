#pragma once
#include "game/app/assets/AssetsController.h"
#include "game/meta/home/PlaceBundles.h"

namespace Quillmont::Game {

/// Bundles of places, people and furniture, from the register. Each is unloaded when nobody holds it any more.
///
/// It remembers which ones the way from the loading screen to the home took: the next start has them unpacked before
/// they are asked for.
class GameBundles final : public PlaceBundles {
public:
    void Open(const Core::BundleLibItem& item, OnBundle onDone) override;

    void BeginStart();
    void EndStart();

private:
    BundleRef Lend(const IAssetFactory& factory, int bundleId, bool isOwn);

    std::map<int, std::weak_ptr<Platform::Bundle>> _lent; ///< by the bundle's id
    std::set<int> _opened;                                ///< since the start began
    std::vector<BundleRef> _prepared;
    bool _isStarting = false;
};

} // namespace Quillmont::Game
