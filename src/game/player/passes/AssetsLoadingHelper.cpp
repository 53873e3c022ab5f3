/*
 * Opens a set of bundles and gives everybody who waits one common answer. The first LoadAssets
 * starts the work, the bundles come in through OnBundle, and TryFinish settles the state when none
 * is loading any more. Callers that come in between join the queue, and later ones are answered on
 * the spot from the settled state. Bundles are handed out in the Ready state alone, so one failure
 * withholds them all.
 */
#include "game/player/passes/AssetsLoadingHelper.h"
#include "base/Error.h"
#include "core/logging/Debug.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Game {

AssetsLoadingHelper::AssetsLoadingHelper(const std::vector<const Core::BundleLibItem*>& items) {
    for (const Core::BundleLibItem* item : items)
        if (item) _bundles.emplace_back().item = item;
}

void AssetsLoadingHelper::LoadAssets(OnDone onDone) {
    switch (_state) {
    case AssetManagerState::Empty: {
        _state = AssetManagerState::Loading;
        _onDone.push_back(std::move(onDone));
        // All are marked before the first is opened. If the first of two answered at once while
        // the second was still Empty, TryFinish would find nothing loading and report success.
        for (AssetLoadingData& bundle : _bundles) bundle.state = AssetLoadingDataState::Loading;
        // No bundle will answer here, so it is settled at once, as Error.
        if (_bundles.empty()) return TryFinish();
        // They may be there at once, and whoever hears of the last one may destroy this.
        const Base::Action<std::size_t> open = Base::Bind(this, [this](std::size_t place) {
            if (_state != AssetManagerState::Loading) return;
            IBundles::Get().Open(*_bundles[place].item,
                                 Base::Bind(this, [this, place](const BundleRef& bundle) { OnBundle(place, bundle); }));
        });
        // The count is taken beforehand and the loop touches no member, because an answer may
        // destroy this.
        for (std::size_t place = 0, count = _bundles.size(); place < count; ++place) open(place);
        return;
    }
    case AssetManagerState::Loading:
        _onDone.push_back(std::move(onDone));
        return;
    case AssetManagerState::Ready:
    case AssetManagerState::Error:
        return onDone(_state == AssetManagerState::Ready);
    case AssetManagerState::Disposed:
        throw Base::Error("AssetsLoadingHelper :: is already disposed");
    }
}

void AssetsLoadingHelper::OnBundle(std::size_t place, BundleRef bundle) {
    // An answer that comes after Dispose would index an empty list.
    if (_state != AssetManagerState::Loading) return;
    _bundles[place].state = bundle ? AssetLoadingDataState::Ready : AssetLoadingDataState::Error;
    _bundles[place].bundle = std::move(bundle);
    TryFinish();
}

void AssetsLoadingHelper::TryFinish() {
    const auto is = [this](AssetLoadingDataState state) {
        return std::ranges::any_of(_bundles, [state](const auto& bundle) { return bundle.state == state; });
    };
    if (is(AssetLoadingDataState::Loading)) return;
    const bool isReady = !_bundles.empty() && !is(AssetLoadingDataState::Error);
    _state = isReady ? AssetManagerState::Ready : AssetManagerState::Error;
    // The queue is moved out first and the loop uses locals alone: a callback may dispose or
    // destroy this.
    for (const OnDone& onDone : std::exchange(_onDone, {}))
        Platform::Loop::Guard("AssetsLoadingHelper", [&] { onDone(isReady); });
}

AssetsLoadingHelper::BundleRef AssetsLoadingHelper::GetBundleFactory(const Core::BundleLibItem* libItem) const {
    if (_state != AssetManagerState::Ready) return nullptr;
    const auto found = std::ranges::find(_bundles, libItem, &AssetLoadingData::item);
    return found == _bundles.end() ? nullptr : found->bundle;
}

void AssetsLoadingHelper::Dispose() {
    if (_state == AssetManagerState::Disposed)
        return Core::Debug::LogError("AssetsLoadingHelper :: is already disposed");
    _state = AssetManagerState::Disposed;
    _onDone.clear();
    _bundles.clear();
}

} // namespace Quillmont::Game
