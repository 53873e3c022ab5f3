/*
 * Fetches the bundles of an event and tells subclasses when they can be used. Init and Reinit set
 * up an entry for each configured bundle, LoadBundles opens what is missing, and OnLoaded takes
 * the answers and calls OnBundlesReady once no entry is left waiting. Loads with and without a
 * connection share the entries but set separate flags.
 */
#include "game/player/events/WithBundlesEventController.h"
#include "core/logging/Debug.h"
#include "platform/draw/Sprite.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game {
namespace {

constexpr double RETRY_SECONDS = 10; ///< after a failure

} // namespace

void WithBundlesEventController::Init() {
    BaseEventController::Init();
    if (LibItem()) SetBundles();
}

void WithBundlesEventController::Reinit() {
    BaseEventController::Reinit();
    if (LibItem()) SetBundles();
}

void WithBundlesEventController::Clear() {
    ClearBundles();
    BaseEventController::Clear();
}

/// What is still on its way comes to nobody.
void WithBundlesEventController::ClearBundles() {
    // OnLoaded ignores an answer whose entry is no longer in this array, so emptying it cancels
    // pending loads.
    _bundles = {};
    _allBundlesReady = _cashedBundlesReady = false;
    _nextLoad = 0;
}

void WithBundlesEventController::SetBundles() {
    ClearBundles();
    // A bundle without a library item leaves its slot null, and the readiness check passes over
    // it.
    for (const EBundleName name : {EBundleName::UI, EBundleName::Art})
        if (const Core::BundleLibItem* item = GetBundleLibItem(name))
            _bundles[static_cast<std::size_t>(name)] = std::make_shared<BundleData>(BundleData{item});
}

Core::BundleLibItem* WithBundlesEventController::GetBundleLibItem(EBundleName name) const {
    const int id = name == EBundleName::UI ? LibItem()->uiBundle : LibItem()->artBundle;
    if (id == 0) {
        Core::Debug::LogWarning("On current season event bundle is not selected");
        return nullptr;
    }
    Core::BundleLibItem* item = Core::BundleLibrary::Get().GetItem(id);
    if (!item) Core::Debug::LogErrorFormat("Not found BundleLibItem with id - {0}", id);
    return item;
}

bool WithBundlesEventController::IsReadyToShowNoConnection() const {
    return BaseEventController::IsReadyToShowNoConnection() && (_allBundlesReady || _cashedBundlesReady);
}

void WithBundlesEventController::LoadBundles(bool fromNoConnection) {
    if (_allBundlesReady || Platform::Time::RealNow() < _nextLoad) return;
    for (const auto& data : Bundles(_bundles)) { // an answer may come at once
        if (!data || data->isLoading || data->isReady) continue;
        // Set before Open, because an answer given at once clears it again; set afterwards, it
        // would stay true and block later tries.
        data->isLoading = true;
        IBundles::Get().Open(*data->item, Bind(this, [this, data, fromNoConnection](IBundles::BundleRef bundle) {
            OnLoaded(*data, std::move(bundle), fromNoConnection);
        }));
    }
}

void WithBundlesEventController::OnLoaded(BundleData& data, IBundles::BundleRef bundle, bool fromNoConnection) {
    // Compared by address. The callback holds its entry alive, so a newer entry cannot have the
    // same address.
    if (std::ranges::none_of(_bundles, [&](const auto& one) { return one.get() == &data; })) return;
    data.isLoading = false;
    data.isReady = bundle != nullptr;
    if (bundle) data.bundle = std::move(bundle); // else what was there without a connection stays
    else _nextLoad = Platform::Time::RealNow() + RETRY_SECONDS;
    // After a failure at second 100, LoadBundles does nothing until 110; the entry that failed
    // keeps this check from passing.
    if (!std::ranges::all_of(_bundles, [](const auto& one) { return !one || one->isReady; })) return;
    (fromNoConnection ? _cashedBundlesReady : _allBundlesReady) = true;
    OnBundlesReady();
    if (!fromNoConnection) return;
    // The marks are cleared but the bundles stay, so the pictures remain usable while a load with
    // a connection asks again. OnBundlesReady can therefore run a second time.
    for (const auto& one : _bundles)
        if (one) one->isReady = false;
}

IBundles::BundleRef WithBundlesEventController::BundleOf(EBundleName name) const {
    const auto& data = _bundles[static_cast<std::size_t>(name)];
    return data ? data->bundle : nullptr;
}

WithBundlesEventController::Picture WithBundlesEventController::UISprite(const std::string& name) const {
    return UIFactory() ? UIFactory()->Find<Platform::Sprite>(name) : nullptr;
}

WithBundlesEventController::Picture WithBundlesEventController::ArtSprite(const std::string& name) const {
    return ArtFactory() ? ArtFactory()->Find<Platform::Sprite>(name) : nullptr;
}

} // namespace Quillmont::Game
