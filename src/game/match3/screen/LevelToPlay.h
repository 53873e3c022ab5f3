#pragma once
#include "engine/core/JsonLevelImporter.h"
#include "engine/mechs/flow/StartBonusLevelMech.h"
#include "game/match3/Names.h"

namespace Quillmont::Game::M3 {

/// Makes a level easier for whoever has lost it so many times.
struct ComplexityData {
    struct ColorData {
        int color = 0;
        float value = 0; ///< the weight of the colour in generators
    };
    std::string logName;
    std::string targeting; ///< for which players; read by the game
    int count = 0;         ///< of losses in a row
    std::vector<ColorData> colors;
    int steps = 0; ///< turns in place of the level's own, when above 0
};

/// A level of the game data, as much as playing it needs.
struct LevelToPlay {
    int id = 0;
    int order = 0;
    std::string file;
    bool isEventLevel = false;
    int coins = 0; ///< for winning it
    std::vector<int> recommendedSeeds;
    std::vector<ComplexityData> complexity;
};

/// A boost that the player has chosen before the level.
using StartLevelBoostInfo = StartAndFailBoostsInfo;

struct Match3ScreenParamsForLoad {
    LevelToPlay levelToPlay;
    std::vector<StartLevelBoostInfo> startBoosts = {};
    bool debugMode = false; ///< nothing about it counts
    std::shared_ptr<const Replay> replay = nullptr;
    int winStreakLevel = 0;
    int seed = 0;                                                ///< 0 for one that the game chooses
    std::shared_ptr<const JsonLevelImporter> importer = nullptr; ///< in place of the level's file

    std::string Text() const { return "lvlId:" + std::to_string(levelToPlay.id); }
};

} // namespace Quillmont::Game::M3
