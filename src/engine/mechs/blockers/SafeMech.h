#pragma once
#include "engine/mechs/shared/SquareObjectMech.h"

namespace Quillmont::Match3 {

class Safe : public SquareObject {
public:
    int level = 0; ///< how many hits it still takes
    SourceFilter hitSources;
};

/// Safes give way to boosts only, one level for each of them.
class SafeMech final : public FilteringHitSources<SquareObjectMech<SafeMech, Safe>> {
public:
    static constexpr int ID = MechId::SAFE;
    IElementListener<Safe>* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnObjectHit(Safe& safe, BoardCell& cell, const Hit& hit);
    void Open(BoardCell& cell) { DestroySafe(*FindObject(cell)); }

private:
    void DestroySafe(Safe& safe);
};

} // namespace Quillmont::Match3
