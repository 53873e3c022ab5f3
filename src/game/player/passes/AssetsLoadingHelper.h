#pragma once
#include "core/library/BundleLibrary.h"
#include "game/player/IBundles.h"

namespace Quillmont::Game {

enum class AssetManagerState : std::uint8_t { Empty, Loading, Ready, Error, Disposed };

/// Loads several bundles as one: all of them are there, or none.
class AssetsLoadingHelper final : public Base::Trackable {
public:
    using BundleRef = IBundles::BundleRef;
    using OnDone = Base::Action<bool>;

    /// Null items are left out.
    explicit AssetsLoadingHelper(const std::vector<const Core::BundleLibItem*>& items);

    /// Exactly one answer, now or later. What has failed once is not tried again.
    void LoadAssets(OnDone onDone);
    AssetManagerState State() const { return _state; }
    /// Null until all are there, and for items that are not among them.
    BundleRef GetBundleFactory(const Core::BundleLibItem* libItem) const;
    /// Lets go of the bundles. Whoever waits hears nothing.
    void Dispose();

private:
    enum class AssetLoadingDataState : std::uint8_t { Empty, Loading, Ready, Error };
    struct AssetLoadingData {
        const Core::BundleLibItem* item = nullptr;
        AssetLoadingDataState state = AssetLoadingDataState::Empty;
        BundleRef bundle;
    };

    void OnBundle(std::size_t place, BundleRef bundle);
    void TryFinish();

    AssetManagerState _state = AssetManagerState::Empty;
    std::vector<AssetLoadingData> _bundles;
    std::vector<OnDone> _onDone;
};

} // namespace Quillmont::Game
