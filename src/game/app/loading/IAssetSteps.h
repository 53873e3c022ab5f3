#pragma once
#include "core/process/ProcessFactory.h"
#include "base/Door.h"

namespace Quillmont::Game {

/// What start-up asks of the game's bundles. Whoever is asked to call back does so once, whatever happens. The answers
/// here are those of a game whose bundles are open already.
class IAssetSteps : public Base::Door<IAssetSteps> {
public:
    using Done = Base::Action<>;
    using ProcessRef = std::shared_ptr<Core::Process>;
    virtual ~IAssetSteps() = default;

    /// Which bundles came with the game, and which are kept.
    virtual void InitAssetsHelper(Done onDone) { onDone(); }
    /// The user interface, letters and sounds, for the first time in this run of the program.
    virtual ProcessRef CreateInitProcess() { return Core::ProcessFactory::CreateEmpty(); }
    /// All bundles anew: another library may know newer ones.
    virtual ProcessRef CreateReloadProcess() { return Core::ProcessFactory::CreateEmpty(); }
    virtual void PreloadMainM3(Done onDone) { onDone(); }
    virtual void InitArtdesSharedFactory(Done onDone) { onDone(); }
    virtual ProcessRef PreloadRunnerMetaGame() { return Core::ProcessFactory::CreateEmpty(); }

    // What is fetched in the background for later.

    virtual void CreateUpdater() {}
    virtual void PauseUpdates() {}
    virtual void ResumeUpdates() {} ///< unless everything is there
};

} // namespace Quillmont::Game
