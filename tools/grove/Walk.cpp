/*
 * Walks through the whole story in one of two ways. With --levels, PlayedDays earns each price by
 * playing, and the walk runs once, without restarts. Otherwise the same seed is walked twice,
 * without and with restarts, and the two end states have to be equal.
 */
#include "base/Text.h"
#include "game/debug/play/StoryWalk.h"
#include "grove/Commands.h"
#include "grove/PlayedDays.h"
#include "grove/Playground.h"
#include <iostream>

using namespace Quillmont;

int Grove::Walk(Words words) {
    const PlayWords asked(words);
    if (!asked.files.empty()) throw Base::Error("there is no use for " + asked.files[0]);
    const Playground ground(asked.library);
    if (asked.playsLevels) {
        // Stands before the walk, which calls back into it whenever a price has to be earned.
        PlayedDays days(asked.seed, asked.buysPasses, asked.dayOfYear);
        Game::StoryWalk walk(asked.seed, false,
                             [&](Game::SimulatedGame& game, const Game::Price& price) { days.Earn(game, price); });
        walk.Run();
        days.Finish();
        return 0;
    }
    std::string ends[2];
    for (const bool restarts : {false, true}) {
        Game::StoryWalk walk(asked.seed, restarts);
        walk.Run();
        // `restarts` serves as the index: 0 is the run without them. Only that run prints its
        // quests.
        ends[restarts] = walk.EndState();
        if (restarts) continue;
        for (const int quest : walk.Quests())
            std::cout << Base::Format("{0} {1}\n", quest, Game::QuestLibrary::Get().GetItem(quest)->title);
        std::cout << Base::Format("{0} quests, each once, and every prize\n", static_cast<int>(walk.Quests().size()));
    }
    if (ends[0] != ends[1]) throw Base::Error("with restarts between the quests the story ends otherwise");
    std::cout << "the same with a restart after each quest\n";
    return 0;
}
