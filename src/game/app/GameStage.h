#pragma once
#include "core/audio/BaseSettingsController.h"
#include "game/shell/AppContent.h"
#include "game/shell/GameWindowManager.h"
#include "platform/assets/Bundle.h"

namespace Quillmont::Game {

/// What a level needs when it is played without the game around it.
class GameStage final {
public:
    GameStage();
    ~GameStage();

    /// Panels and levels; windows lie above.
    Platform::UiRect& GetCanvas() const { return *Layers().uiLower; }
    const AppContent::LayerRefs& Layers() const { return _content.Layers(); }

private:
    class AudioSettings;
    std::vector<std::shared_ptr<Platform::Bundle>> _bundles;
    std::unique_ptr<AudioSettings> _audioSettings;
    AppContent _content;
    std::unique_ptr<GameWindowManager> _windows;
};

} // namespace Quillmont::Game
