#pragma once
#include "game/services/server/ILibraryBundles.h"

namespace Quillmont::Game {

/// Looks after the kept bundles when another library comes.
class LocalBundlesHelper final : public ILibraryBundles, public Base::Trackable {
public:
    /// It must be fetched before it can be used.
    static bool CheckLocalBundleNeedUpdate(const Core::BundleLibItem& bundle);

    /// All at once, while the loading screen shows their size.
    void CheckAndUpdateLocalBundles(const Bundles& bundles, Base::Action<bool> onDone) override;
    void CleanupAfterAccept(LibrariesData& accepted) override;
    void CleanupAfterReject(LibrariesData& rejected) override;
};

} // namespace Quillmont::Game
