#pragma once
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/Level.h"
#include "game/match3/screen/LevelToPlay.h"

/// What a level gets before its round begins: the seed, the settings of the game, boosts, and help for those who lose.
namespace Quillmont::Game::M3::LevelPreparation {

struct Seed {
    int value;
    bool isRecommended;
};
/// A recommended seed that the player has not had yet, or else one by chance.
Seed GenerateSeedForLevel(const Match3ScreenParamsForLoad& params);

/// Imports the level and prepares it; answers its seed.
Seed PrepareLevel(Level& level, const JsonLevelImporter& importer, const Match3ScreenParamsForLoad& params);

/// The entry for the longest row of losses that the player has reached; none when none fits.
const ComplexityData* FindComplexityData(const LevelToPlay& level);
/// What statistics call it: by its own name, or by its place, the longest row of losses first.
std::string GetComplexityName(const LevelToPlay& level, const ComplexityData& data);

} // namespace Quillmont::Game::M3::LevelPreparation
