#pragma once
#include "core/RegisterComponents.h"
#include "game/app/GameStage.h"
#include "game/match3/hud/LevelHud.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/Match3Screen.h"
#include "platform/driver/Driver.h"
#include "platform/files/Files.h"
#include "ui/RegisterComponents.h"

namespace Quillmont::Game::M3 {

/// A level on screen, without a display: frames are the driver's.
struct LevelStage {
    explicit LevelStage(const DriverOptions& options = {}) : driver(options) {}

    LevelToPlay LevelFrom(const std::string& file, int seed = 1) const {
        return {.text = Files::Read("content/levels/level/" + file), .name = file, .seed = seed};
    }

    struct Components {
        Components() {
            static const bool once = (Core::RegisterComponents(), Ui::RegisterComponents(), true);
            (void)once;
        }
    } components;
    Driver driver;
    GameStage stage;
    ILevelGame game;
    LevelHud hud{stage.GetCanvas()};
    Match3Screen screen{hud};
};

} // namespace Quillmont::Game::M3
