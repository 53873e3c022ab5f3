/*
 * Plays a level once for each seed and answers from the sorted turn counts what share of the
 * rounds a number of turns wins. The constructor does all the playing, and the other methods only
 * read the list. Lost rounds stay in it as `mostTurns` + 1, which sorts them behind every win.
 */
#include "m3/TurnTuning.h"
#include "Parallel.h"
#include "m3/PlayedLevel.h"

namespace Quillmont::M3Tool {
namespace {

/// The turns that it took to win; `mostTurns` + 1 when the round was lost.
int PlayOnce(const std::string& levelText, int seed, int mostTurns, EPlayStyle style) {
    PlayedLevel played(levelText, seed, nullptr);
    RoundPlayer player(played.round, static_cast<std::uint64_t>(seed), style);
    do player.RunToRest();
    while (player.TryMakeMove());
    return player.ResultText() == "won" ? player.MoveCount() : mostTurns + 1;
}

} // namespace

TurnTuning::TurnTuning(const std::string& levelText, int mostTurns, EPlayStyle style, int playCount)
    : _mostTurns(mostTurns), _turnCounts(static_cast<std::size_t>(playCount)) {
    // Each round writes its own slot of a vector that already has its full size, so no lock is
    // needed. The seeds start at 1 and are the same for every tuning.
    Parallel(_turnCounts.size(),
             [&](std::size_t i) { _turnCounts[i] = PlayOnce(levelText, static_cast<int>(i) + 1, mostTurns, style); });
    std::ranges::sort(_turnCounts);
}

std::optional<int> TurnTuning::TurnsToWin(int percent) const {
    const int playCount = static_cast<int>(_turnCounts.size());
    // With 200 rounds and 50 %, the index is 200 * 50 / 100 - 1 = 99, the hundredth shortest
    // round. The clamp keeps 0 % from giving -1.
    const int turnCount =
        _turnCounts[static_cast<std::size_t>(std::clamp(playCount * percent / 100 - 1, 0, playCount - 1))];
    if (turnCount > _mostTurns) return {};
    return turnCount;
}

// `turnCount` must not be above `_mostTurns`, or the lost rounds count as won.
std::ptrdiff_t TurnTuning::WonWithin(int turnCount) const {
    return std::ranges::upper_bound(_turnCounts, turnCount) - _turnCounts.begin();
}

int TurnTuning::WinPercent(int turnCount) const {
    return static_cast<int>(WonWithin(turnCount) * 100 / std::ssize(_turnCounts));
}

int TurnTuning::ClosePercent(int turnCount) const {
    constexpr int FEW_LEFT = 4;
    const std::ptrdiff_t won = WonWithin(turnCount);
    // With 20 turns, the wins within 15 are taken off, which leaves those that took 16 to 20.
    // Without a win the answer is 0, as the division has nothing to divide by.
    return won == 0 ? 0 : static_cast<int>((won - WonWithin(turnCount - FEW_LEFT - 1)) * 100 / won);
}

} // namespace Quillmont::M3Tool
