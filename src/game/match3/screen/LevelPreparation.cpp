/*
 * Makes an imported level ready to start. PrepareLevel is the way through: it clears and imports
 * the level, settles the seed, lays settings, boosts and help over what the file brought, and last
 * sets the replay to play or record. Settings, the loss streak and the record of played seeds come
 * from ILevelGame, and choosing a seed writes to it.
 */
#include "game/match3/screen/LevelPreparation.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Text.h"
#include "engine/core/M3Exception.h"
#include "engine/mechs/boosts/BoostTileLevelMech.h"
#include "engine/mechs/flow/EventTokenLevelMech.h"
#include "engine/mechs/moves/GravityLevelMech.h"
#include "engine/mechs/moves/SwapLevelMech.h"
#include "engine/mechs/moves/TurnLevelMech.h"
#include "engine/mechs/tiles/GeneratorLevelMech.h"
#include "game/match3/screen/ILevelGame.h"
#include <limits>

namespace Quillmont::Game::M3::LevelPreparation {

namespace {

// The first listed seed not yet played wins. 0 means none, and GenerateSeedForLevel then falls
// back to chance.
int TryGetRecommendedSeed(const Match3ScreenParamsForLoad& params) {
    const ILevelGame& game = ILevelGame::Get();
    if (!game.Settings().recommendedSeedsEnabled || params.debugMode) return 0;
    for (const int seed : params.levelToPlay.recommendedSeeds)
        if (!game.TestRecommendedSeedWasPlayed(seed)) return seed;
    return 0;
}

int GetRandomSeed() {
    constexpr int LIMIT = std::numeric_limits<int>::max();
    const int variations = ILevelGame::Get().Settings().seedVariations;
    // The largest int is refused because adding one below would overflow.
    if (variations < 0 || variations == LIMIT) throw M3Exception("Match3Screen", "invalid maxSeed!");
    // Starts at 1, since 0 means no seed here. With seedVariations 10 the call is Range(1, 11).
    return Base::Random::Shared().Range(1, variations == 0 ? LIMIT : variations + 1);
}

void Tune(Level& level, const LevelSettings& settings) {
    level.GetMech<SwapLevelMech>().swapDuration = settings.m3SwapDuration;
    level.GetMech<GravityLevelMech>().Tune(settings.m3GravityMaxVel, settings.m3GravityAcc);
    auto& jet = level.GetMech<JetLevelMech>();
    jet.durationCoef1 = settings.m3JetFlightDurCoef1;
    jet.durationCoef2 = settings.m3JetFlightDurCoef2;
    jet.maxTotalDuration1 = settings.m3JetFlightMaxTotalDur1;
    jet.maxTotalDuration2 = settings.m3JetFlightMaxTotalDur2;
}

void AddWinStreakBonuses(std::vector<StartBonus>& bonuses, int winStreakLevel) {
    constexpr int BOOSTS[] = {MechId::LINE, MechId::BOMB, MechId::JET, MechId::COLOR_BOMB};
    constexpr int LEVEL_OF_EXTRA_TURNS = 5, EXTRA_TURNS = 2;
    // A streak of 3 gives line, bomb and jet; 0 or less gives nothing.
    for (int i = 0; i < std::min(winStreakLevel, 4); ++i)
        bonuses.push_back(StartBonus::BoostTileSpawn(BOOSTS[i], EStartBonusEventType::Paints, true));
    // A streak of 5 has all four boosts by now and gets two turns on top, unless the soft factor
    // is on.
    if (winStreakLevel == LEVEL_OF_EXTRA_TURNS && !ILevelGame::Get().Settings().winStreakHasSoftFactor)
        bonuses.push_back(StartBonus::ExtraTurns(EXTRA_TURNS, EStartBonusEventType::Paints, true));
}

void ApplyComplexity(Level& level, const ComplexityData& data) {
    auto& overrides = level.GetMech<GeneratorLevelMech>().genColorWeightOverrides;
    // Weights become whole hundredths: 0.25 is stored as 25.
    for (const auto& [color, value] : data.colors) overrides.push_back({color, M3Math::Round(value * 100)});
    if (data.steps > 0) level.GetMech<TurnLevelMech>().turnCountOverride = data.steps;
}

} // namespace

Seed GenerateSeedForLevel(const Match3ScreenParamsForLoad& params) {
    // A seed given from outside is used as it is, and the game's records of seeds stay untouched.
    if (params.seed > 0) return {params.seed, false};
    ILevelGame& game = ILevelGame::Get();
    Seed seed{TryGetRecommendedSeed(params), true};
    if (seed.value != 0) {
        Base::Log::Warning(Base::Format("Recommended seed: {0}", seed.value));
        // Recorded when chosen, not when the round ends, so that the next start can move on to
        // another seed.
        game.AddPlayedRecommendedSeed(seed.value);
    } else {
        seed = {GetRandomSeed(), false};
    }
    game.SetPlayedLevelSeed(seed.value);
    return seed;
}

Seed PrepareLevel(Level& level, const JsonLevelImporter& importer, const Match3ScreenParamsForLoad& params) {
    ILevelGame& game = ILevelGame::Get();
    level.Clear();
    level.Import(importer);
    const Seed seed = GenerateSeedForLevel(params);
    Base::Log::Warning(Base::Format("M3 SEED: {0}", seed.value));
    level.LoadRandomSeed(seed.value);
    level.levelId = params.levelToPlay.id;
    level.levelLib = params.levelToPlay.isEventLevel ? 2 : 1;
    Tune(level, game.Settings());
    auto& startBonus = level.GetMech<StartBonusLevelMech>();
    startBonus.startBoostsInfos.insert(startBonus.startBoostsInfos.end(), params.startBoosts.begin(),
                                       params.startBoosts.end());
    AddWinStreakBonuses(startBonus.winStreakBonuses, params.winStreakLevel);
    level.GetMech<EventTokenLevelMech>().enabled = game.HasEventTokens();
    // A debug round gets no help and leaves the last ease name as it was; otherwise the name is
    // emptied when no entry fits.
    if (!params.debugMode) {
        const ComplexityData* data = FindComplexityData(params.levelToPlay);
        if (data) ApplyComplexity(level, *data);
        game.SetLastUsualEaseName(data ? GetComplexityName(params.levelToPlay, *data) : std::string());
    }
    if (params.replay) level.replay.LoadForPlayback(params.replay);
    else level.replay.LoadForRecord();
    return seed;
}

const ComplexityData* FindComplexityData(const LevelToPlay& level) {
    const ILevelGame& game = ILevelGame::Get();
    const ComplexityData* best = nullptr;
    // With entries for 3, 5 and 8 losses and a streak of 6, the one for 5 is taken if its
    // targeting fits. Of equal counts the first that fits stays. The answer points into
    // level.complexity and lives no longer than that.
    for (const ComplexityData& data : level.complexity)
        if (data.count <= game.UsualFailStreak() && (!best || data.count > best->count) &&
            game.CheckTargeting(data.targeting))
            best = &data;
    return best;
}

std::string GetComplexityName(const LevelToPlay& level, const ComplexityData& data) {
    if (!data.logName.empty()) return data.logName;
    // The place is the number of entries with a higher count: of 3, 5 and 8, the entry for 8 is
    // index0 and the one for 3 is index2. Equal counts share a name.
    const auto isLonger = [&data](const ComplexityData& other) { return other.count > data.count; };
    return Base::Format("index{0}", std::count_if(level.complexity.begin(), level.complexity.end(), isLonger));
}

} // namespace Quillmont::Game::M3::LevelPreparation
