/*
 * Carries the player's saved progress from level to level. SetPlayingLevel marks a level as begun,
 * and FinishLevel ends it through WinLevel or LoseLevel, which report the statistics of the
 * LevelBook base, reset them and update the streaks. ReloadData has to come before all of this,
 * since the methods write straight into the save.
 */
#include "game/player/economy/LevelController.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/economy/IEconomyLog.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/save/CrashValues.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {

void LevelController::ReloadData(Save::PlayerData& data) { _levelData = &data.levels; }

void LevelController::Dispose() {
    OnCurrentLevelChanged.Clear();
    Clear();
}

const LevelLibItem* LevelController::CurrentUsualLevel() const {
    const auto& levels = LevelLibrary::Get().LevelsByOrder();
    // The order counts from 0: with 50 levels an order of 49 is the last one, and 50 means that
    // all are won.
    return CurrentLevelOrder() < levels.size() ? levels[CurrentLevelOrder()] : nullptr;
}

std::uint32_t LevelController::CurrentLevelId() const {
    const auto& levels = LevelLibrary::Get().LevelsByOrder();
    const LevelLibItem* level = CurrentUsualLevel();
    // Only an order past the end falls back to the last level. An empty library leaves the id at
    // 0.
    if (!level && CurrentLevelOrder() >= levels.size() && !levels.empty()) level = levels.back();
    return level ? static_cast<std::uint32_t>(level->id) : 0;
}

void LevelController::SetPlayingLevel(Save::LevelType type) {
    _levelData->isPlayingLevel = true;
    _levelData->levelType = type;
    DispatchInternalDataChanged();
}

void LevelController::FinishLevel(bool isWin) {
    _levelData->isPlayingLevel = false;
    if (isWin) WinLevel();
    else LoseLevel();
    // Dropped only after the win or loss was handled, so whatever that calls can still see it. The
    // change is dispatched last, when all fields agree.
    _levelData->isPlayingEventLevel = false;
    DispatchInternalDataChanged();
}

void LevelController::WinLevel() {
    IEconomyLog::Get().LevelCompleted(Statistics(), MagicTimeSkipped);
    // The report above reads these counts by reference and expects the level to be current still,
    // so the reset and the new order come after it.
    ResetStatistics();
    ++_levelData->currentLevelOrder;
    // These seeds are kept through losses and forgotten once the level is won.
    _levelData->playedRecommendedSeeds.clear();
    _levelData->failStreak = 0;
    _levelData->usualFailStreak = 0;
    ++_levelData->winStreak;
    OnCurrentLevelChanged.Raise();
    CrashValues::Set("currentLevelOrder", std::to_string(CurrentLevelOrder()));
}

void LevelController::LoseLevel() {
    IEconomyLog::Get().LevelFailed(Statistics());
    ResetStatistics();
    _levelData->winStreak = 0;
    ++_levelData->failStreak;
    // A loss with a boost neither raises nor resets this streak; only a win sets it to 0.
    if (!IEconomyGame::Get().InGameBoostUsedInLastRound()) ++_levelData->usualFailStreak;
}

// Dispatches no change by itself, unlike the setters below.
void LevelController::SetPlannedLevel(const LevelLibItem& level) {
    _levelData->plannedLevel = {static_cast<std::uint32_t>(level.id), static_cast<Save::LevelType>(level.Type())};
}

void LevelController::SetPlayedLevelSeed(int seed) {
    _levelData->lastPlayedSeed = seed;
    DispatchInternalDataChanged();
}

void LevelController::AddPlayedRecommendedSeed(int seed) {
    _levelData->playedRecommendedSeeds.push_back(seed);
    DispatchInternalDataChanged();
}

bool LevelController::TestRecommendedSeedWasPlayed(int seed) const {
    const auto& played = _levelData->playedRecommendedSeeds;
    return std::ranges::find(played, seed) != played.end();
}

void LevelController::SetLastUsualEaseName(const std::string& name) {
    _levelData->lastUsualEaseName = name;
    DispatchInternalDataChanged();
}

} // namespace Quillmont::Game
