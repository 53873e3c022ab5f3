#include "base/Json.h"
#include "base/Text.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include "m3/TurnTuning.h"
#include <fstream>
#include <iostream>

namespace Quillmont::M3Tool {
namespace {

using Base::Json;

constexpr int MOST_TURNS = 80;

/// The level with another number of turns.
Json WithTurnCount(Json level, int turnCount) {
    for (Json& block : level.Set("blocks", level["blocks"]).Items()) {
        const std::string_view id = block["id"].AsText();
        if (id != "turn" && id != "mech:turn") continue; // as older files have it
        Json data = Json::Parse(block["data"].AsText());
        data.Set("count", turnCount);
        block.Set("data", data.Write());
    }
    return level;
}

int Run(Arguments& arguments) {
    const int winPercent = arguments.TakeNumber("--win", 50);
    const std::string path = arguments.TakeWord("LEVEL");
    arguments.Finish();
    const Json level = Json::Parse(ReadFile(path));
    const auto turnCount = FindTurnCount(WithTurnCount(level, MOST_TURNS).Write(), winPercent, MOST_TURNS);
    if (!turnCount) throw Base::Error(Base::Format("{0} turns are not enough for {1} %", MOST_TURNS, winPercent));
    if (!(std::ofstream(path, std::ios::binary) << WithTurnCount(level, *turnCount).WritePretty()))
        throw Base::Error("cannot write " + path);
    std::cout << path << ": " << *turnCount << " turns\n";
    return 0;
}

} // namespace

extern const Command TUNE{"tune", "LEVEL [--win PERCENT]",
                          "    Plays the level at random and writes as many turns into the file as it takes to win\n"
                          "    that share of the rounds, 50 % when nothing is said. People do much better.",
                          Run};

} // namespace Quillmont::M3Tool
