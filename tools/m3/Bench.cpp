/*
 * Measures how fast rounds are simulated on one core. Each seed gives a random level and a random
 * player, who moves until no move is made; moves and simulated time are summed up until the
 * processor time is spent.
 */
#include "base/Text.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include "m3/RandomLevel.h"
#include "m3/RoundPlayer.h"
#include <ctime>
#include <iostream>

namespace Quillmont::M3Tool {
namespace {

int Run(Arguments& arguments) {
    const double limit = arguments.TakeNumber("--seconds", 5);
    arguments.Finish();
    const auto passed = [start = std::clock()] { // of the processor: others may be busy, too
        return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    };

    int moves = 0;
    double simulated = 0;
    // The limit is checked between rounds only, so the last one may run over it; the time is
    // therefore taken anew below.
    for (int seed = 1; passed() < limit; ++seed) {
        Base::Random random(static_cast<std::uint64_t>(seed));
        const RandomLevelOptions options{.rowCount = 11, .colCount = 9, .colorCount = 5, .turnCount = 100};
        PlayedLevel played(DraftRandomLevel(options, random).Write(), seed, nullptr);
        RoundPlayer player(played.round, static_cast<std::uint64_t>(seed));
        // Each move is tried only after the board has come to rest.
        do player.RunToRest();
        while (player.TryMakeMove());
        moves += player.MoveCount();
        simulated += played.round.PassedTime() / 1000.0;
    }
    const double seconds = passed();
    // If 2 seconds pay for 400 simulated ones, the second number is 5000 us.
    std::cout << Base::Format("{0:0} moves a second, {1:0.0} us for a second of the round\n", moves / seconds,
                              seconds / simulated * 1e6);
    return 0;
}

} // namespace

// Without `extern` a constant would be visible in this file alone.
extern const Command BENCH{"bench", "[--seconds S]",
                           "    Random moves a second on one core, on boards of 11 by 9 cells with five colours and\n"
                           "    boost tiles, and what a second of the round's own time costs.",
                           Run};

} // namespace Quillmont::M3Tool
