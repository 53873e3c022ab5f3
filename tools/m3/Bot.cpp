#include "m3/BoardText.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include "m3/RoundPlayer.h"
#include <iostream>
#include <limits>

namespace Quillmont::M3Tool {
namespace {

int Run(Arguments& arguments) {
    const int seed = arguments.TakeNumber("--seed", 1);
    const int moves = arguments.TakeNumber("--moves", std::numeric_limits<int>::max());
    const bool isShown = arguments.TakeFlag("--show");
    const std::string file = arguments.TakeWord("LEVEL");
    arguments.Finish();

    PlayedLevel played(file, seed);
    RoundPlayer player(played.round, static_cast<std::uint64_t>(seed));
    player.RunToRest();
    if (isShown) std::cout << BoardText(played.round) << "\n";
    while (player.MoveCount() < moves && player.TryMakeRandomMove()) {
        player.RunToRest();
        if (isShown) std::cout << "move " << player.MoveCount() << "\n" << BoardText(played.round) << "\n";
    }
    std::cout << player.Report();
    return 0;
}

} // namespace

extern const Command BOT{"bot", "LEVEL [--seed N] [--moves M] [--show]",
                         "    Plays random legal moves until the round ends, and prints the result, the goals, the\n"
                         "    number of moves, a digest of all that happened and the replay. --show prints the board\n"
                         "    after every move.",
                         Run};

} // namespace Quillmont::M3Tool
