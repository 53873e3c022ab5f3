/*
 * Plays random battle passes from the given seed, one PlayDay call for each day asked for, and
 * prints the report; file names are refused.
 */
#include "game/debug/play/PassPlay.h"
#include "grove/Commands.h"
#include "grove/Playground.h"
#include <iostream>

using namespace Quillmont;

int Grove::Pass(Words words) {
    const PlayWords asked(words);
    if (!asked.files.empty()) throw Base::Error("there is no use for " + asked.files[0]);
    const Playground ground(asked.library);
    Game::PassPlay play(asked.seed);
    for (int day = 0; day < asked.days; ++day) play.PlayDay();
    std::cout << play.Report() << '\n';
    return 0;
}
