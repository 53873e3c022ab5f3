#pragma once
#include "engine/mechs/blockers/SolidElementMech.h"

namespace Quillmont::Match3 {

class Popcorn : public CellElement {};

struct IPopcornMechListener {
    virtual void OnPopcornLevelChanged(Popcorn& popcorn) = 0;
    virtual void OnPopcornDestroyed(Popcorn& popcorn) = 0;
    virtual void OnPopcornMoved(Popcorn& popcorn) = 0;
};

/// Popcorn heats up with every hit. The last one makes it burst, and that hits all around.
class PopcornMech final : public SolidElementMech<PopcornMech, Popcorn, &BoardCell::popcorn>,
                          public IWeakHitSenseMech,
                          public IParquetCarryMech {
public:
    static constexpr int ID = MechId::POPCORN;
    IPopcornMechListener* listener = nullptr;

    void ReactOnElementHit(Popcorn& popcorn, const Hit& hit);
    void RemoveElement(Popcorn& popcorn);
    void OnElementMoved(Popcorn& popcorn) {
        if (listener) listener->OnPopcornMoved(popcorn);
    }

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
