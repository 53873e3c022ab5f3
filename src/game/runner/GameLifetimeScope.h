#pragma once
#include "base/Event.h"
#include "game/runner/Container.h"
#include "platform/ui/CanvasScaler.h"

namespace Quillmont::Runner {

/// Adds what belongs together.
class IInstaller {
public:
    virtual ~IInstaller() = default;
    virtual void Install(Container& builder) = 0;
};

/// At the root of a run's scene: brings its parts together as soon as the player sees it, and ends them with it.
class GameLifetimeScope final : public Platform::Component {
    COMPONENT(GameLifetimeScope)
public:
    GameLifetimeScope();

private:
    void Configure(Container& builder);
    Platform::Routine Begin();
    void OnEnabled() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

    const std::vector<std::shared_ptr<IInstaller>> _installers; ///< their order is that in which the parts are built
    std::unique_ptr<Container> _container;
    Platform::Ref<Platform::CanvasScaler> _canvas;
    Base::Subscription _listening;
};

} // namespace Quillmont::Runner
