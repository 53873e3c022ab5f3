#pragma once
#include "game/meta/home/PlaceBundles.h"
#include "game/player/IBundles.h"

namespace Quillmont::Game {

/// They come from where those of places come from.
class FeatureBundles final : public IBundles {
    void Open(const Core::BundleLibItem& item, Base::Action<BundleRef> onDone) const override {
        PlaceBundles::Get().Open(item, [onDone](const BundleRef& bundle) {
            if (!bundle) return onDone(nullptr);
            const auto loading = bundle->LoadAll();
            loading->WhenDone([onDone, bundle] { onDone(bundle); });
        });
    }
};

} // namespace Quillmont::Game
