#pragma once
#include "engine/mechs/blockers/SolidElementMech.h"

namespace Quillmont::Match3 {

class Popcorn : public CellElement {};

/// Popcorn heats up with every hit. The last one makes it burst, and that hits all around.
class PopcornMech final : public SolidElementMech<PopcornMech, Popcorn>,
                          public IWeakHitSenseMech,
                          public IParquetCarryMech {
public:
    static constexpr int ID = MechId::POPCORN;

    void RemoveElement(Popcorn& popcorn);

private:
    struct BlowProcess final : IParquetCarryProcess {
        const BoardCell* originCell = nullptr;
        const IParquetCarryProcess* ParentParquetCarryProcess() const override { return nullptr; }
        bool StartsOnParquet() const override { return originCell->hasParquet; }
    };
    void Blow(BoardCell& cell);

    BlowProcess _blowProcess; ///< one at a time: a burst is over at once
};

} // namespace Quillmont::Match3
