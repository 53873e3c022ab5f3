#pragma once
#include "engine/core/Replay.h"

/// A replay as one line of text: letters and hexadecimal fields without separators.
namespace Quillmont::Match3 {

enum class EDecodeErrorType : std::uint8_t {
    None = 0,
    NotReplay = 1,
    ReadError = 2,
    UnknownVersion = 3,
    UnknownProject = 4,
    NotSupportedData = 5
};
std::string_view ToText(EDecodeErrorType type);
/// For the people at the debug tools.
std::string_view ErrorToDebugString(EDecodeErrorType type);

std::string EncodeReplay(const Replay& replay);
/// Spaces and tabs do not count, nor what follows the last field. Nothing in the text is trusted: a replay that comes
/// out can be played. It is empty after an error.
EDecodeErrorType TryLoadReplayFromString(std::string_view sourceString, Replay& outputReplay);

/// "swap (2,3) -> (2,4)"
std::string ToText(const InputAction& action);

} // namespace Quillmont::Match3
