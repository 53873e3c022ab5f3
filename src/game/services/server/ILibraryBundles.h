#pragma once
#include "base/Door.h"
#include "game/player/library/LibrariesDataUtil.h"

namespace Quillmont::Game {

/// What the session asks of the kept bundles when another library comes. The answers here are those of a game whose
/// bundles are all there.
class ILibraryBundles : public Base::Door<ILibraryBundles> {
public:
    using Bundles = LibrariesDataUtil::Bundles;
    virtual ~ILibraryBundles() = default;

    /// Fetches those that are missing. Answers once, whether all of them are there.
    virtual void CheckAndUpdateLocalBundles(const Bundles& bundles, Base::Action<bool> onDone) {
        (void)bundles;
        onDone(true);
    }
    /// Before the document takes the place of the one in force: what only that one needs may go.
    virtual void CleanupAfterAccept(LibrariesData& accepted) { (void)accepted; }
    /// What was fetched only for a document that is not used may go.
    virtual void CleanupAfterReject(LibrariesData& rejected) { (void)rejected; }
};

} // namespace Quillmont::Game
