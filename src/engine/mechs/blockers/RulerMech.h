#pragma once
#include "engine/mechs/blockers/RollingMech.h"

namespace Quillmont::Match3 {

/// Its cells stand row by row.
class Ruler : public RollingObject {
public:
    explicit Ruler(int length) : RollingObject(RollUp::RULER, length) {}
    int variation = 0; ///< how it looks
    /// The side of the head cell that the ruler does not go on from.
    GridEdge HeadEdge() const { return headPos.GetEdge(headDir.BackDir()); }
};

/// Rulers of steel: whatever hits them rolls them up by a cell. When only the head is left they are gone.
class RulerMech final : public RollingMech<RulerMech, Ruler> {
public:
    static constexpr int ID = MechId::RULER;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void FreeCell(Ruler& ruler, BoardCell& cell);
    void RemoveObject(Ruler& ruler);
    void OnRollStopped(Ruler& ruler);
};

} // namespace Quillmont::Match3
