#pragma once
#include "engine/mechs/blockers/SolidElementMech.h"

namespace Quillmont::Match3 {

class IceBlockElement : public CellElement {};

/// Blocks of solid ice: only boosts break them.
class IceBlockMech final : public SolidElementMech<IceBlockMech, IceBlockElement> {
public:
    static constexpr int ID = MechId::ICE_BLOCK, GOAL_PRIORITY = 5;

    void ReactOnElementHit(IceBlockElement& element, const Hit& hit) {
        if (hit.IsStrong()) Melt(element);
    }
    void RemoveElement(IceBlockElement& element);
};

} // namespace Quillmont::Match3
