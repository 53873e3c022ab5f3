#pragma once
#include "m3/RoundPlayer.h"
#include <optional>
#include <string>

namespace Quillmont::M3Tool {

/// How many turns a level takes: rounds with some hundred seeds, played on all cores.
class TurnTuning {
public:
    /// The level gives `mostTurns` turns.
    TurnTuning(const std::string& levelText, int mostTurns, EPlayStyle style, int playCount = 200);

    /// How many turns win this share of the rounds; none when even `mostTurns` are too few.
    std::optional<int> TurnsToWin(int percent) const;
    /// The share of the rounds that so many turns win.
    int WinPercent(int turnCount) const;
    /// The share of those wins that are close: a few turns are left at most.
    int ClosePercent(int turnCount) const;

private:
    std::ptrdiff_t WonWithin(int turnCount) const; ///< how many rounds

    int _mostTurns;
    std::vector<int> _turnCounts; ///< of each round, the shortest first
};

} // namespace Quillmont::M3Tool
