#include "game/app/assets/GameBundles.h"

namespace Quillmont::Game {

namespace {

/// Whoever opened the bundle for it closes it afterwards.
struct Loan {
    Loan(GameBundles::BundleRef bundle, bool isOwn) : bundle(std::move(bundle)), isOwn(isOwn) {}
    Loan(const Loan&) = delete;
    Loan& operator=(const Loan&) = delete;
    ~Loan() {
        AssetsController* registry = AssetsController::TryGet();
        if (isOwn && registry) registry->DestroyFactoryOf(*bundle);
        else bundle->ReleaseUnused();
    }

    const GameBundles::BundleRef bundle;
    const bool isOwn;
};

} // namespace

void GameBundles::Open(const Core::BundleLibItem& item, OnBundle onDone) {
    AssetsController* registry = AssetsController::TryGet();
    if (!registry) return PlaceBundles::Open(item, std::move(onDone));
    const bool isOwn = !registry->TryGetFactoryInCache(&item);
    IAssetFactory& factory = registry->GetAssetFactory(&item, false);
    registry->WaitFor(factory, [this, life = LifeToken(), &factory, id = item.id, isOwn, onDone](bool isThere) {
        onDone(isThere && !life.expired() ? Lend(factory, id, isOwn) : nullptr);
    });
}

/// Several users share one loan.
GameBundles::BundleRef GameBundles::Lend(const IAssetFactory& factory, int bundleId, bool isOwn) {
    if (auto lent = _lent[bundleId].lock()) return lent;
    const auto loan = std::make_shared<Loan>(static_cast<const AssetFactory&>(factory).GetBundle(), isOwn);
    const BundleRef bundle(loan, loan->bundle.get());
    _lent[bundleId] = bundle;
    return bundle;
}

} // namespace Quillmont::Game
