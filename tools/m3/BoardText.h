#pragma once
#include <string>

namespace Quillmont::Match3 {
class LevelRound;
}

namespace Quillmont::M3Tool {

/// The active board, a line a row, and a legend for all that is no simple tile.
std::string BoardText(Match3::LevelRound& round);

} // namespace Quillmont::M3Tool
