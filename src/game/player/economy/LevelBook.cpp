/*
 * Sums what a level yields, with lists of member pointers so that one loop serves several fields.
 * Each tile count goes through Tiles(), which chooses the lasting or the waiting set at that
 * moment; LogTempStatistics adds the waiting one to the other. OnMagicTimeStarted keeps a copy
 * from before the bonus phase.
 */
#include "game/player/economy/LevelBook.h"
#include <array>
#include <utility>

namespace Quillmont::Game {
namespace {

using Count = std::uint32_t LevelStatistics::*;

// The position is the colour less 1, as AddGem needs it; the fields are declared in another order,
// with purple after blue.
constexpr std::array<Count, 5> GEMS = {&LevelStatistics::red_gem_collected, &LevelStatistics::purple_gem_collected,
                                       &LevelStatistics::yellow_gem_collected, &LevelStatistics::green_gem_collected,
                                       &LevelStatistics::blue_gem_collected};
constexpr std::array<Count, 4> BOOSTS = {&LevelStatistics::bee_collected, &LevelStatistics::rocket_collected,
                                         &LevelStatistics::bomb_collected, &LevelStatistics::spinner_collected};

} // namespace

const LevelStatistics& LevelBook::StatisticsWithoutMagicTime() const {
    return _beforeMagicTime ? *_beforeMagicTime : _statistics;
}

void LevelBook::OnMagicTimeStarted() {
    _beforeMagicTime = _statistics;
    _beforeMagicTime->lose_by_shuffle = false;
}

// This also puts LoggingTilesIsAllowed and MagicTimeSkipped back to their defaults.
void LevelBook::ResetStatistics() { *this = {}; }

void LevelBook::AddGem(int color, std::uint32_t count) {
    if (color >= 1 && std::cmp_less_equal(color, GEMS.size()))
        Tiles().*GEMS[static_cast<std::size_t>(color - 1)] += count;
}

// Meant for one call per level: the waiting counts stay until ResetStatistics and would be added
// again.
void LevelBook::LogTempStatistics() {
    for (const Count count : GEMS) _statistics.*count += _tempStatistics.*count;
    for (const Count count : BOOSTS) _statistics.*count += _tempStatistics.*count;
}

void LevelBook::AddEstimate(int spentTurnCount, int leftTurnCount) {
    if (spentTurnCount <= 0 || leftTurnCount <= 0) return;
    const auto spent = static_cast<std::uint32_t>(spentTurnCount), left = static_cast<std::uint32_t>(leftTurnCount);
    // The average per turn is rounded up: 7 gems in 3 spent turns make 3 a turn, so 2 turns left
    // add 6.
    for (const Count count : GEMS) _statistics.*count += (_statistics.*count + spent - 1) / spent * left;
}

} // namespace Quillmont::Game
