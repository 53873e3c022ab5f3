#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class TicketLevelMech : public BaseLevelMech {
public:
    struct Scissors {
        GridCell pos;
        std::optional<int> colorId;
    };
    /// Lies along a row, from `pos` to the right.
    struct TicketTape {
        GridCell pos;
        int size;
        int groupId;
    };
    int maxScissorsOnBoard = 0; ///< below 1 means no limit
    std::vector<Scissors> scissorsList;
    std::vector<TicketTape> ticketTapes;
};

} // namespace Quillmont::Match3
