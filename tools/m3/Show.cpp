/*
 * Loads a level with its seed and prints the board before the round has been given any time, so
 * what appears is the start and not a board at rest after falling.
 */
#include "m3/BoardText.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include <iostream>

namespace Quillmont::M3Tool {
namespace {

int Run(Arguments& arguments) {
    const int seed = arguments.TakeNumber("--seed", 1);
    const std::string file = arguments.TakeWord("LEVEL");
    arguments.Finish();
    // A file that cannot be read or loaded throws here, and Main turns that into exit code 1.
    PlayedLevel played(file, seed);
    std::cout << BoardText(played.round);
    return 0;
}

} // namespace

extern const Command SHOW{"show", "LEVEL [--seed N]",
                          "    Prints the board as it is when the round begins: a capital letter is a simple tile of\n"
                          "    that colour, a dot an empty cell, and what else there is stands below the board.",
                          Run};

} // namespace Quillmont::M3Tool
