/*
 * Decodes a replay, plays it on its level and prints the report of the round. The text is decoded
 * before the level file is read, so a bad text ends the command with code 1 first. The level gets
 * the seed kept in the replay.
 */
#include "engine/core/ReplayText.h"
#include "m3/Command.h"
#include "m3/PlayedLevel.h"
#include "m3/RoundPlayer.h"
#include <iostream>

namespace Quillmont::M3Tool {
namespace {

int Run(Arguments& arguments) {
    const std::string file = arguments.TakeWord("LEVEL");
    const std::string text = arguments.TakeText("TEXT");
    auto replay = std::make_shared<Match3::Replay>();
    const Match3::EDecodeErrorType error = Match3::TryLoadReplayFromString(text, *replay);
    if (error != Match3::EDecodeErrorType::None) {
        std::cout << ToText(error) << "\n";
        return 1;
    }
    PlayedLevel played(ReadFile(file), replay->randomSeed, replay);
    // The seed 0 has no bearing on the round: a careful player touches nothing while it runs on.
    RoundPlayer player(played.round, 0);
    player.RunToEndOfPlayback();
    std::cout << player.Report();
    return 0;
}

} // namespace

extern const Command REPLAY{"replay", "LEVEL TEXT",
                            "    Plays a replay back on its level and prints the same lines as `m3 bot`.", Run};

} // namespace Quillmont::M3Tool
