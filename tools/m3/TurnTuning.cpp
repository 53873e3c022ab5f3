#include "m3/TurnTuning.h"
#include "m3/PlayedLevel.h"
#include "m3/RoundPlayer.h"
#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>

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
    std::atomic<int> next = 0;
    std::mutex mutex;
    std::exception_ptr fault;
    const auto work = [&] {
        try {
            for (int i = next++; i < PLAY_COUNT; i = next++)
                turnCounts[static_cast<std::size_t>(i)] = PlayOnce(levelText, i + 1, mostTurns);
        } catch (...) {
            next = PLAY_COUNT;
            const std::lock_guard lock(mutex);
            if (!fault) fault = std::current_exception();
        }
    };
    std::vector<std::thread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) threads.emplace_back(work);
    for (std::thread& thread : threads) thread.join();
    if (fault) std::rethrow_exception(fault);

    std::ranges::sort(turnCounts);
    const int turnCount =
        turnCounts[static_cast<std::size_t>(std::clamp(PLAY_COUNT * winPercent / 100 - 1, 0, PLAY_COUNT - 1))];
    if (turnCount > mostTurns) return {};
    return turnCount;
}

} // namespace Quillmont::M3Tool
