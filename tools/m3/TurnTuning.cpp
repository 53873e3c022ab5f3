#include "m3/TurnTuning.h"
#include "Parallel.h"
#include "m3/PlayedLevel.h"
#include "m3/RoundPlayer.h"

namespace Quillmont::M3Tool {
namespace {

constexpr int PLAY_COUNT = 200;

/// The turns after which the last goal was reached; `mostTurns` + 1 when it was not.
int PlayOnce(const std::string& levelText, int seed, int mostTurns) {
    PlayedLevel played(levelText, seed, nullptr);
    RoundPlayer player(played.round, static_cast<std::uint64_t>(seed));
    do player.RunToRest();
    while (player.TryMakeRandomMove());
    return played.round.Api().GoalMech().TestAllRoundGoalsCompleted() ? player.MoveCount() : mostTurns + 1;
}

} // namespace

std::optional<int> FindTurnCount(const std::string& levelText, int winPercent, int mostTurns) {
    std::vector<int> turnCounts(PLAY_COUNT);
    Parallel(turnCounts.size(),
             [&](std::size_t i) { turnCounts[i] = PlayOnce(levelText, static_cast<int>(i) + 1, mostTurns); });
    std::ranges::sort(turnCounts);
    const int turnCount =
        turnCounts[static_cast<std::size_t>(std::clamp(PLAY_COUNT * winPercent / 100 - 1, 0, PLAY_COUNT - 1))];
    if (turnCount > mostTurns) return {};
    return turnCount;
}

} // namespace Quillmont::M3Tool
