#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/save/ProgressData.h"

namespace Quillmont::Game {

struct LevelLibItem;

/// What a player collected during a level. Names and order are those of its reports.
struct LevelStatistics {
    std::uint32_t bee_collected = 0, rocket_collected = 0, bomb_collected = 0, spinner_collected = 0;
    std::uint32_t red_gem_collected = 0, yellow_gem_collected = 0, green_gem_collected = 0, blue_gem_collected = 0,
                  purple_gem_collected = 0, orange_gem_collected = 0;
    std::uint32_t token_collected = 0, mega_used = 0;
    bool lose_by_shuffle = false;

    bool operator==(const LevelStatistics&) const = default;
};

/// Where the player is among the levels, and how the one that is being played goes.
class LevelController final : public PlayerSubcontroller {
public:
    Base::Event<> OnCurrentLevelChanged; ///< after a win

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override { _levelData = nullptr; }
    void Init() override { ResetStatistics(); }
    void Dispose() override;

    std::uint32_t CurrentLevelOrder() const { return _levelData->currentLevelOrder; }
    std::uint32_t CurrentLevelId() const;          ///< of the last level when all are won
    const LevelLibItem* CurrentUsualLevel() const; ///< null when all are won
    static std::uint32_t GetEventLevelId() { return 0; }

    Save::LevelType LevelType() const { return _levelData->levelType; }
    bool IsPlayingLevel() const { return _levelData->isPlayingLevel; }
    bool IsLastLevelFailed() const { return _levelData->failStreak != 0; }
    void SetPlayingLevel(Save::LevelType type);
    void FinishLevel(bool isWin);
    void TryFixData() {}

    const Save::PlannedLevelInfo& PlannedLevel() const { return _levelData->plannedLevel; }
    void SetPlannedLevel(const LevelLibItem& level);
    int LastPlayedSeed() const { return _levelData->lastPlayedSeed; }
    void SetPlayedLevelSeed(int seed);
    void AddPlayedRecommendedSeed(int seed);
    bool TestRecommendedSeedWasPlayed(int seed) const;
    void SetLastUsualEaseName(const std::string& name);

    // Counts of the level being played. While tiles are not logged they wait, and are added at the end of the bonus
    // phase when the player has watched it.

    bool LoggingTilesIsAllowed = true;
    std::uint32_t MagicTimeSkipped = 0;

    const LevelStatistics& Statistics() const { return _statistics; }
    const LevelStatistics& StatisticsWithoutMagicTime() const;
    void OnMagicTimeStarted();
    void LogTempStatistics();

    void AddBee(std::uint32_t count) { Tiles().bee_collected += count; }
    void AddRocket(std::uint32_t count) { Tiles().rocket_collected += count; }
    void AddBomb(std::uint32_t count) { Tiles().bomb_collected += count; }
    void AddSpinner(std::uint32_t count) { Tiles().spinner_collected += count; }
    void AddGem(int color, std::uint32_t count); ///< colours from 1: red, purple, yellow, green, blue; no others
    void AddEventToken(int count) { _statistics.token_collected += static_cast<std::uint32_t>(count); }
    void AddMegaUsed(int count) { _statistics.mega_used += static_cast<std::uint32_t>(count); }
    void SetLoseByShuffle(bool lost) { _statistics.lose_by_shuffle = lost; }

private:
    LevelStatistics& Tiles() { return LoggingTilesIsAllowed ? _statistics : _tempStatistics; }
    void ResetStatistics();
    void WinLevel();
    void LoseLevel();

    Save::LevelData* _levelData = nullptr;
    LevelStatistics _statistics, _tempStatistics;
    std::optional<LevelStatistics> _beforeMagicTime;
};

} // namespace Quillmont::Game
