#pragma once
#include "game/app/assets/AssetsController.h"
#include "game/meta/home/PlaceBundles.h"

namespace Quillmont::Game {

/// Bundles of places, people and furniture, from the register. Each is unloaded when nobody holds it any more.
class GameBundles final : public PlaceBundles {
public:
    void Open(const Core::BundleLibItem& item, OnBundle onDone) override;

private:
    BundleRef Lend(const IAssetFactory& factory, int bundleId, bool isOwn);

    std::map<int, std::weak_ptr<Platform::Bundle>> _lent; ///< by the bundle's id
};

} // namespace Quillmont::Game
