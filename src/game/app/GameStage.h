#pragma once
#include "core/audio/BaseSettingsController.h"
#include "game/ui/windows/GameWindowManager.h"
#include "platform/assets/Bundle.h"
#include "platform/scene/Transform.h"
#include "platform/ui/CanvasScaler.h"

namespace Quillmont::Game {

/// What every part of the game stands on: its bundles, the scheduler, touches, the canvas of the user interface and the
/// sound. It lasts as long as the program.
class GameStage final {
public:
    GameStage();
    ~GameStage();

    /// Panels and levels; windows lie above.
    Platform::UiRect& GetCanvas() const { return *_screenLayer; }

private:
    class AudioSettings;
    std::vector<std::shared_ptr<Platform::Bundle>> _bundles;
    std::unique_ptr<AudioSettings> _audioSettings;
    std::unique_ptr<GameWindowManager> _windows;
    Platform::Ref<Platform::SceneObject> _lasting, _canvas;
    Platform::Ref<Platform::UiRect> _screenLayer;
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
