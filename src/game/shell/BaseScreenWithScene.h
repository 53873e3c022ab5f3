#pragma once
#include "core/audio/AudioController.h"
#include "game/shell/BaseScreen.h"
#include "platform/scene/Component.h"

namespace Quillmont::Game {

/// Marks the root of a screen's scene. A screen derives its own from it, with references to what lies in the scene.
class BaseScreenScene : public Platform::Component {
    COMPONENT(BaseScreenScene)
};

/// A screen whose things are a scene: a template with `roots`, one of which bears a BaseScreenScene. It is there from
/// Init to Dispose.
class BaseScreenWithScene : public BaseScreen {
public:
    BaseScreenWithScene(std::string name, std::string sceneName)
        : BaseScreen(std::move(name)), _sceneName(std::move(sceneName)) {}

    void PlayClip(const std::string& clipName, float volume = 1, bool loop = false,
                  Core::AudioController::EType type = Core::AudioController::EType::Sound) const;

protected:
    void PerformInit(Base::Action<> onDone) final;
    std::shared_ptr<Core::Process> PerformDispose() override;

    virtual void OpenBundle(Base::Action<> onDone) { onDone(); } ///< in which the scene lies, unless it is open
    virtual void OnSceneInitialized(BaseScreenScene&) {}
    virtual void PerformInit2(Base::Action<> onDone) { onDone(); }

private:
    void FindScene();

    std::string _sceneName;
    Platform::Ref<BaseScreenScene> _scene;
};

} // namespace Quillmont::Game
