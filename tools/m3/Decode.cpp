/*
 * Decodes a replay text and prints its fields, then the text encoded anew from them. The words are
 * joined first, and a text that cannot be decoded gives the kind of error and exit code 1.
 */
#include "engine/core/ReplayText.h"
#include "m3/Command.h"
#include <iostream>

namespace Quillmont::M3Tool {
namespace {

int Run(Arguments& arguments) {
    const std::string text = arguments.TakeText("TEXT");
    Match3::Replay replay;
    const Match3::EDecodeErrorType error = Match3::TryLoadReplayFromString(text, replay);
    if (error != Match3::EDecodeErrorType::None) {
        std::cout << ToText(error) << "\n";
        return 1;
    }
    std::cout << replay.GetDebugInfo() << "\n" << Match3::EncodeReplay(replay) << "\n";
    return 0;
}

} // namespace

extern const Command DECODE{
    "decode", "TEXT",
    "    Prints what a replay text holds, a field a line, and the text made again from it; for\n"
    "    a bad text the kind of error.",
    Run};

} // namespace Quillmont::M3Tool
