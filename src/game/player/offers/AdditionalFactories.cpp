/*
 * Finds the bundles that a pack's things lie in and opens them, until AreReady says that the offer
 * can be shown. TryGet may be called again and again: the first successful look builds the list,
 * later ones ask only for what is still null, and while an answer is pending they do nothing.
 * Clear empties the list for another pack and raises the number by which late answers are told
 * apart.
 */
#include "game/player/offers/AdditionalFactories.h"
#include "core/logging/Debug.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/offers/IOfferGame.h"

namespace Quillmont::Game {

using Core::Debug;

void AdditionalFactories::Clear() {
    _additionalFactories.clear();
    ++_pack;
}

// The test for an empty list is needed because all_of is true for one: before the first TryGet
// nothing has been asked for, and that must not count as ready.
bool AdditionalFactories::AreReady() const {
    return _skipFactorysCheck ||
           (!_additionalFactories.empty() &&
            std::ranges::all_of(_additionalFactories, [](const auto& one) { return one.factory != nullptr; }));
}

// Furniture waits until the player is in a place. That is no error, so a later look tries again.
bool AdditionalFactories::AdditionallyCheck() const {
    const bool isFurniture = _what == EWhat::SceneDecor || _what == EWhat::SceneDecorInPlace;
    return !isFurniture || IOfferGame::Get().HasPlace();
}

void AdditionalFactories::TryGet(const BankLibItem& pack) {
    const bool isInProcess = std::ranges::any_of(_additionalFactories, &AdditionalFactoryParams::factoryGetInProcess);
    if (AreReady() || isInProcess || !AdditionallyCheck()) return;
    if (pack.drop.empty()) return Debug::LogErrorFormat("Drop for bank item {0} is null", pack.id);
    if (_additionalFactoriesHasErrors) return;
    // A failed build is remembered, so its message is not logged at every look. Entries added
    // before the failure stay in the list unopened. After a good build, opening starts in the same
    // call.
    if (_additionalFactories.empty() && !TryAddAdditionalFactories(pack, Drops::Known(pack.drop)))
        _additionalFactoriesHasErrors = true;
    else GetAdditionalAssetFactories();
}

bool AdditionalFactories::TryAddAdditionalFactories(const BankLibItem& pack, const Drops& drops) {
    if (_what == EWhat::NpcSkins) {
        if (drops.wardrobeSkins.empty()) {
            Debug::LogErrorFormat("GetAdditionalAssetFactories dropData.npcSkins is null, bank id: {0}", pack.id);
            return false;
        }
        return TryAddNpcSkins(pack, drops);
    }
    if (_what == EWhat::DecorAndNpcSkins) {
        // With neither kind in the drop, both steps below succeed without adding anything, and
        // this flag alone makes AreReady true.
        _skipFactorysCheck = drops.wardrobeSkins.empty() && drops.decorSkins.empty();
        return TryAddNpcSkins(pack, drops) && std::ranges::all_of(drops.decorSkins, [&](const DropItem& skin) {
                   return TryAddDecorSkin(pack, skin.id);
               });
    }
    if (drops.decorSkins.empty()) {
        Debug::LogErrorFormat("GetAdditionalAssetFactories dropData.decorSkins is null, bank id: {0}", pack.id);
        return false;
    }
    // Only the first counts: a pack with decor skins 4 and 9 waits for the bundle of 4.
    return TryAddDecorSkin(pack, drops.decorSkins.front().id);
}

bool AdditionalFactories::TryAddNpcSkins(const BankLibItem& pack, const Drops& drops) {
    for (const DropItem& item : drops.wardrobeSkins) {
        const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(item.id);
        if (!skin) return TellMissing("npcSkinLibItem from npcSkin", item.id, pack);
        _additionalFactories.push_back({skin->AssetBundle()});
    }
    return true;
}

bool AdditionalFactories::TryAddDecorSkin(const BankLibItem& pack, int skinId) {
    const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(skinId);
    // Looked up before the checks, hence the guard for a missing skin; the two cases then get
    // messages of their own.
    const DecorLibItem* decor = skin ? skin->Decor() : nullptr;
    if (!skin) return TellMissing("decorSkinLibItem from decorSkin", skinId, pack);
    if (!decor) return TellMissing("decor Value from decorSkinLibItem id", skinId, pack);
    if (_what == EWhat::SceneDecorInPlace && !IOfferGame::Get().IsInPlace(*decor))
        return TellMissing("sceneDecor from decorSkinLibItem id", skinId, pack);
    _additionalFactories.push_back({Core::BundleLibrary::Get().GetItem(skin->bundleId)});
    return true;
}

// Answers false so that a caller can log and fail in one return.
bool AdditionalFactories::TellMissing(std::string_view what, int id, const BankLibItem& pack) const {
    const std::string_view who =
        _what == EWhat::DecorAndNpcSkins ? "WithDecorAndNpcSkinsSpecialOfferController " : std::string_view();
    Debug::LogErrorFormat("GetAdditionalAssetFactories {0}{1} {2} is null, bank id: {3}", who, what, id, pack.id);
    return false;
}

/// One that cannot be had is asked for again at the next look.
void AdditionalFactories::GetAdditionalAssetFactories() {
    for (std::size_t i = 0; i < _additionalFactories.size(); ++i) {
        AdditionalFactoryParams& params = _additionalFactories[i];
        if (params.factory || !params.bundle) continue;
        // Set before Open, as an answer that comes at once clears it; set afterwards, it would
        // stay true and block every later TryGet.
        params.factoryGetInProcess = true;
        IBundles::Get().Open(*params.bundle, Bind(this, [this, i, pack = _pack](IBundles::BundleRef factory) {
            // Asked under number 3 and answered after Clear made it 4, the answer is dropped. This
            // must come before index i is used, since the list may be empty or belong to another
            // pack by then.
            if (pack != _pack) return;
            _additionalFactories[i].factoryGetInProcess = false;
            _additionalFactories[i].factory = std::move(factory);
        }));
    }
}

} // namespace Quillmont::Game
