#pragma once
#include <optional>
#include <string>

namespace Quillmont::M3Tool {

/// How many turns a level needs so that random moves win this share of the rounds; none when even `mostTurns` are too
/// few. Plays the level, which must give at least `mostTurns`, some hundred times on all cores.
std::optional<int> FindTurnCount(const std::string& levelText, int winPercent, int mostTurns);

} // namespace Quillmont::M3Tool
