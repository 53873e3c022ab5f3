#pragma once
#include <cstdint>
#include <optional>

namespace Quillmont::Game {

/// What a player collected during a level. Names and order are those of its reports.
struct LevelStatistics {
    std::uint32_t bee_collected = 0, rocket_collected = 0, bomb_collected = 0, spinner_collected = 0;
    std::uint32_t red_gem_collected = 0, yellow_gem_collected = 0, green_gem_collected = 0, blue_gem_collected = 0,
                  purple_gem_collected = 0, orange_gem_collected = 0;
    std::uint32_t token_collected = 0, mega_used = 0;
    bool lose_by_shuffle = false;

    bool operator==(const LevelStatistics&) const = default;
};

/// Counts during the level being played. While tiles are not logged they wait, and are added at the end of the bonus
/// phase when the player has watched it.
class LevelBook {
public:
    bool LoggingTilesIsAllowed = true;
    std::uint32_t MagicTimeSkipped = 0;

    const LevelStatistics& Statistics() const { return _statistics; }
    const LevelStatistics& StatisticsWithoutMagicTime() const;
    void OnMagicTimeStarted();
    void LogTempStatistics();
    /// As if the turns that were left had been like those before.
    void AddEstimate(int spentTurnCount, int leftTurnCount);
    void ResetStatistics();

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

    LevelStatistics _statistics, _tempStatistics;
    std::optional<LevelStatistics> _beforeMagicTime;
};

} // namespace Quillmont::Game
