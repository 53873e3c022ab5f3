/*
 * Opens bundles through the factories of AssetsController, or through the base class when there is
 * no registry, and lends them out as shared pointers whose last copy gives the bundle back.
 * Between BeginStart and EndStart, Open also notes the ids it is asked for. EndStart stores them
 * as text, and the next BeginStart opens and prepares the bundles of that list ahead of their
 * first use.
 */
#include "game/app/assets/GameBundles.h"
#include "base/Text.h"
#include "game/app/assets/GameAssetsController.h"
#include "game/app/assets/LocalBundlesHelper.h"
#include "platform/files/Preferences.h"

namespace Quillmont::Game {

namespace {

constexpr std::string_view KEY = "StartBundles";

/// Whoever opened the bundle for it closes it afterwards.
struct Loan {
    Loan(GameBundles::BundleRef bundle, bool isOwn) : bundle(std::move(bundle)), isOwn(isOwn) {}
    Loan(const Loan&) = delete;
    Loan& operator=(const Loan&) = delete;
    ~Loan() {
        AssetsController* registry = AssetsController::TryGet();
        // A factory that this loan brought in is destroyed with it. One that was in the cache
        // before has another owner, so there the bundle stays and ReleaseUnused is repeated until
        // it returns false.
        if (isOwn && registry) registry->DestroyFactoryOf(*bundle);
        else
            while (bundle->ReleaseUnused()) {
            }
    }

    const GameBundles::BundleRef bundle;
    const bool isOwn;
};

} // namespace

void GameBundles::BeginStart() {
    _isStarting = true;
    _opened.clear();
    const std::string ids = Platform::Preferences::GetText(KEY);
    for (const std::string& id : Base::Split(ids, ' ')) {
        const auto number = Base::ParseLong(id);
        const Core::BundleLibItem* item =
            number ? GameAssetsController::FindBundle(static_cast<int>(*number)) : nullptr;
        if (!item || LocalBundlesHelper::CheckLocalBundleNeedUpdate(*item)) continue;
        Open(*item, Bind(this, [this](BundleRef bundle) {
            if (!bundle || !_isStarting) return;
            bundle->PrepareAll();
            _prepared.push_back(std::move(bundle));
        }));
    }
    // Open has noted the ids of the loop above as well. Without this, a bundle once in the list
    // would be stored again at each start, even if nobody asks for it any more.
    _opened.clear();
}

void GameBundles::EndStart() {
    if (!std::exchange(_isStarting, false)) return;
    for (const BundleRef& bundle : std::exchange(_prepared, {})) bundle->DropPrepared();
    std::string ids;
    // The set is sorted and has no duplicates, so ids 12, 3 and 12 give "3 12", and an unchanged
    // list is recognised by comparing texts.
    for (const int id : _opened) ids += (ids.empty() ? "" : " ") + std::to_string(id);
    if (ids == Platform::Preferences::GetText(KEY)) return;
    Platform::Preferences::SetText(KEY, ids);
    Platform::Preferences::Save();
}

void GameBundles::Open(const Core::BundleLibItem& item, OnBundle onDone) {
    if (_isStarting) _opened.insert(item.id);
    AssetsController* registry = AssetsController::TryGet();
    if (!registry) return PlaceBundles::Open(item, std::move(onDone));
    // This has to be asked before GetAssetFactory, which would leave a factory in the cache and
    // make the answer useless.
    const bool isOwn = !registry->TryGetFactoryInCache(&item);
    IAssetFactory& factory = registry->GetAssetFactory(&item, false);
    registry->WaitFor(factory, [this, life = LifeToken(), &factory, &item, isOwn, onDone](bool isThere) {
        if (!isThere || life.expired()) return onDone(nullptr);
        // Whoever was answered first may have closed it again.
        if (!static_cast<const AssetFactory&>(factory).GetBundle()) return Open(item, onDone);
        onDone(Lend(factory, item.id, isOwn));
    });
}

/// Several users share one loan, but for those who still hold the bundle of an older library: that one is empty by now.
GameBundles::BundleRef GameBundles::Lend(const IAssetFactory& factory, int bundleId, bool isOwn) {
    const BundleRef& open = static_cast<const AssetFactory&>(factory).GetBundle();
    // An expired loan locks to null and so never equals the open bundle; a new loan is made then.
    if (auto lent = _lent[bundleId].lock(); lent == open) return lent;
    const auto loan = std::make_shared<Loan>(open, isOwn);
    // The pointer shows the bundle but owns the loan, so ~Loan runs when the last user lets go.
    // `_lent` holds it weakly and doesn't delay that.
    const BundleRef bundle(loan, loan->bundle.get());
    _lent[bundleId] = bundle;
    return bundle;
}

} // namespace Quillmont::Game
