/*
 * Chooses how many turns a match-3 level file gives and notes how often simulated play wins with
 * them. Run first plays each level with 80 turns to find how many the wanted share of wins needs,
 * writes that number, held within --from and --to, into the turn block, then plays again for the
 * reported percentages. With --measure the first step is left out. Each file is written only after
 * its rounds are played, so an error leaves it as it was.
 */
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
    // The loop edits the list that Set stored in this copy of the level. The data of a block is
    // JSON kept as text, so it is parsed, changed and written back as text.
    for (Json& block : level.Set("blocks", level["blocks"]).Items()) {
        const std::string_view id = block["id"].AsText();
        if (id != "turn" && id != "mech:turn") continue; // as older files have it
        Json data = Json::Parse(block["data"].AsText());
        data.Set("count", turnCount);
        block.Set("data", data.Write());
    }
    return level;
}

void WriteLevel(const std::string& path, const Json& level) {
    if (!(std::ofstream(path, std::ios::binary) << level.WritePretty())) throw Base::Error("cannot write " + path);
}

int TurnCount(const Json& level) {
    for (const Json& block : level["blocks"].Items())
        if (block["id"].AsText() == "turn")
            return static_cast<int>(Json::Parse(block["data"].AsText())["count"].AsInt());
    // Run gets here before WriteLevel, so a level with only a mech:turn block ends in this error
    // and keeps its file.
    throw Base::Error("the level has no turn block of today");
}

int Run(Arguments& arguments) {
    const bool isMeasuring = arguments.TakeFlag("--measure");
    // Measuring has to think too, as winPercent is noted for thoughtful play only.
    const bool isThinking = arguments.TakeFlag("--think") || isMeasuring;
    const int winPercent = arguments.TakeNumber("--win", 50);
    const int fewest = arguments.TakeNumber("--from", 1), most = arguments.TakeNumber("--to", MOST_TURNS);
    // The std::clamp further down needs `fewest` <= `most`.
    if (fewest > most || most > MOST_TURNS) throw UsageError(Base::Format("at most {0} turns", MOST_TURNS));
    if (!arguments.HasWords()) throw UsageError("LEVEL is missing");
    const EPlayStyle style = isThinking ? EPlayStyle::Thoughtful : EPlayStyle::Careful;
    for (const std::string& path : arguments.TakeLevelFiles()) {
        Json level = Json::Parse(ReadFile(path));
        std::string note;
        if (!isMeasuring) {
            const auto needed =
                TurnTuning(WithTurnCount(level, MOST_TURNS).Write(), MOST_TURNS, style).TurnsToWin(winPercent);
            if (!needed)
                throw Base::Error(
                    Base::Format("{0}: {1} turns are not enough for {2} %", path, MOST_TURNS, winPercent));
            // If 34 turns are needed and --to is 30, the file gets 30 while the note still says
            // 34.
            level = WithTurnCount(level, std::clamp(*needed, fewest, most));
            note = Base::Format(", {0} % need {1}", winPercent, *needed);
        }
        const int turnCount = TurnCount(level);
        // Played a second time, so that the percentages come from rounds with the turns the level
        // now has, not with 80.
        const TurnTuning played(level.Write(), turnCount, style);
        const int won = played.WinPercent(turnCount);
        if (isThinking) level.Set("winPercent", won);
        WriteLevel(path, level);
        std::cout << Base::Format("{0}: {1} turns win {2} %, {3} % of them close{4}", path, turnCount, won,
                                  played.ClosePercent(turnCount), note)
                  << std::endl;
    }
    return 0;
}

} // namespace

extern const Command TUNE{"tune", "LEVEL... [--win PERCENT] [--think] [--from N] [--to M] [--measure]",
                          "    Plays the level at random and writes as many turns into the file as it takes to win\n"
                          "    that share of the rounds, 50 % when nothing is said, but N at least and M at most.\n"
                          "    --think plays as people do and notes their share in the file as winPercent.\n"
                          "    --measure only notes it and leaves the turns alone.\n"
                          "    Close are the wins with four turns left or fewer.",
                          Run};

} // namespace Quillmont::M3Tool
