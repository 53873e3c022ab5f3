#pragma once
#include "core/RegisterComponents.h"
#include "game/RegisterComponents.h"
#include "game/app/GameStage.h"
#include "game/ui/board/LevelHud.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/Match3Screen.h"
#include "platform/driver/Driver.h"
#include "platform/files/Files.h"
#include "ui/RegisterComponents.h"

namespace Quillmont::Game::M3 {

/// A level on screen, without a display: frames are the driver's.
struct LevelStage {
    explicit LevelStage(const DriverOptions& options = {}) : driver(options) {}

    /// The files of the game's own levels, and of those that show one element each.
    static std::vector<std::string> AllLevels() {
        std::vector<std::string> files;
        for (const std::string folder : {"main/", "demo/"})
            for (const std::string& file : Files::List("content/levels/level/" + folder))
                files.push_back(folder + file);
        return files;
    }

    /// One of these files; the answer is what went wrong.
    std::string Play(const std::string& file, int seed = 1) {
        Match3ScreenParamsForLoad params;
        params.seed = seed;
        return Play(file, params);
    }
    std::string Play(const std::string& file, Match3ScreenParamsForLoad params) {
        params.levelToPlay.file = file;
        if (params.seed == 0) params.seed = 1; // the game would take another one each time
        if (!params.importer)
            params.importer = std::make_shared<JsonLevelImporter>(Files::Read("content/levels/level/" + file), file);
        std::string fault;
        screen.Load(params, [&fault](std::string text) { fault = text; });
        if (fault.empty()) screen.BeginWork();
        return fault;
    }

    /// Until people may touch the board. False when that never happens.
    bool AwaitPlay() {
        return driver.RunUntil([] { return RoundInteractions::Get().M3RoundInteractionsAllowed(); });
    }

    struct Components {
        Components() {
            static const bool once =
                (Core::RegisterComponents(), Ui::RegisterComponents(), Game::RegisterComponents(), true);
            (void)once;
            Core::Juggler::Reset(); // that of an earlier test has gone
        }
    } components;
    Driver driver;
    GameStage stage;
    ILevelGame game;
    LevelImporterFactory levelFiles{[](const std::string&) { return std::string(); }};
    LevelHud hud{stage.GetCanvas()};
    Match3Screen screen{hud};
};

} // namespace Quillmont::Game::M3
