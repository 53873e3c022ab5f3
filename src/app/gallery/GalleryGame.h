#pragma once
#include "game/match3/screen/LevelImporterFactory.h"
#include "game/meta/home/BundlePictures.h"
#include "platform/assets/Bundle.h"
#include "platform/scene/SceneObject.h"
#include <memory>
#include <string>

namespace Quillmont::Game {
class GameHudDropController;
class GameHudPriceController;
class GameUIController;
class GameWindowManager;
class PlayerSocial;
class SimulatedGame;
} // namespace Quillmont::Game

namespace Quillmont::App {

/// For pages that need more than pictures: a player of their own with library, HUD and windows, in the language of the
/// device. Nobody's progress is touched.
class GalleryGame {
public:
    explicit GalleryGame(Platform::UiRect& canvas);
    ~GalleryGame();

    Platform::UiRect& lowerLayer; ///< below the HUD and all windows

private:
    static Platform::UiRect& AddLayer(Platform::UiRect& canvas, const char* name);

    std::shared_ptr<Platform::Bundle> _daysBundle;
    std::string _ownFolder;
    Game::M3::LevelImporterFactory _levelFiles{[](const std::string&) { return std::string(); }};
    Game::BundlePictures _pictures;
    std::unique_ptr<Game::SimulatedGame> _game;
    std::unique_ptr<Game::PlayerSocial> _social;

public:
    std::unique_ptr<Game::GameWindowManager> windows;
    std::unique_ptr<Game::GameHudDropController> drops;
    std::unique_ptr<Game::GameHudPriceController> prices;
    std::unique_ptr<Game::GameUIController> hud;
};

/// A page that opens windows of such a game; the back key closes the topmost one.
class GalleryMenu : public Platform::Component {
    COMPONENT(GalleryMenu)
protected:
    void OnAwake() override { WantFrames(true); }
    void OnFrame() override;
    void OnDestroyed() override { _game.reset(); }

    std::unique_ptr<GalleryGame> _game;
};

} // namespace Quillmont::App
