/*
 * Reads what the blocks of element tiles share: the two limits and the list of elements.
 */
#include "engine/mechs/tiles/ElementTileLevelMech.h"

namespace Quillmont::Match3 {

void ElementTileLevelMech::Read(const LevelBlock& block, std::string_view elementsKey) {
    maxTotal = block.Int("maxTotal");
    maxOnBoard = block.Int("maxOnBoard");
    // The values follow the order of Element's fields: cell, level, colour, variation.
    for (const Base::Json& element : block.List(elementsKey))
        elements.push_back({block.ToCell(element["p"]), LevelBlock::ToInt(element["l"]), block.ToColorId(element["c"]),
                            LevelBlock::ToInt(element["v"])});
}

} // namespace Quillmont::Match3
