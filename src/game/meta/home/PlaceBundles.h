#pragma once
#include "base/Callback.h"
#include "base/Door.h"
#include "core/library/BundleLibrary.h"
#include "platform/assets/Bundle.h"
#include <map>

namespace Quillmont::Game {

/// Where places and furniture get their bundles from. This one knows those that came with the game.
class PlaceBundles : public Base::Door<PlaceBundles>, public Base::Trackable {
public:
    using BundleRef = std::shared_ptr<Platform::Bundle>;
    using OnBundle = Base::Action<BundleRef>;
    virtual ~PlaceBundles() = default;

    /// Exactly one answer, now or later: the bundle, or none when it cannot be had. It stays open while anybody holds
    /// it.
    virtual void Open(const Core::BundleLibItem& item, OnBundle onDone);
    /// For what the game can't go on without: the player is told, and it is asked for again whenever the alert closes.
    void OpenSurely(const Core::BundleLibItem& item, OnBundle onDone);

private:
    std::map<std::string, std::weak_ptr<Platform::Bundle>> _open;
};

} // namespace Quillmont::Game
