#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

/// Elements that lie among the tiles and take several hits: cookies and their kin, each with data of its own.
class ElementTileLevelMech : public BaseLevelMech {
public:
    struct Element {
        GridCell pos;
        int level = 1;
        std::optional<int> colorId = {}; ///< of coloured kinds; none leaves the colour to the painter
        int variation = 0;               ///< of kinds with several looks; 0 leaves it to chance
    };
    int maxTotal = 0;   ///< how many there may be in the round, those at the start with them
    int maxOnBoard = 0; ///< on one page, below 1 without limit
    std::vector<Element> elements;
    bool altMode = false; ///< of film reels

    /// What the blocks of all kinds have in common; `elementsKey` names the list.
    void Read(const LevelBlock& block, std::string_view elementsKey);
};

} // namespace Quillmont::Match3
