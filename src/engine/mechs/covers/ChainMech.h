#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/CellElementMech.h"

namespace Quillmont::Match3 {

class ChainElement : public CellElement {
public:
    bool isFlipped = false; ///< only for the eye
};

/// Keeps players and boosts from the tile of its cell. Unlike ice it lets tiles fall, and stays where it is.
class ChainMech final : public CellElementMech<ChainMech, ChainElement>,
                        public WrapVetoes<ChainMech>,
                        public RobotVictim<ChainMech> {
public:
    static constexpr int ID = MechId::CHAIN, GOAL_PRIORITY = 5, HIT_REACT_ORDER = HitOrder::SHIELD;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnElementHit(ChainElement& chain, const Hit& hit);
    void RemoveElement(ChainElement& chain);
};

} // namespace Quillmont::Match3
