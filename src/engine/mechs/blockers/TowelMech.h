#pragma once
#include "engine/mechs/blockers/RollingMech.h"

namespace Quillmont::Match3 {

/// Its cells stand from the roll on.
class Towel : public RollingObject, public IColorGroupObject {
public:
    explicit Towel(int length) : RollingObject(RollUp::TOWEL, length) {}
    int colorId = 0;
    bool hasRandomColor = false; ///< the level leaves it open

    int GetColorIdForColorGroup() const override { return colorId; }
    void SetColorIdForColorGroup(int newColorId) override { colorId = newColorId; }
};

/// Boosts roll towels up by a cell, and matches of their colour do. The last cell takes a hit of its own.
class TowelMech final : public RollingMech<TowelMech, Towel>, public IColorGroupObjectOwnMech {
public:
    static constexpr int ID = MechId::TOWEL;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnObjectHit(Towel& towel, BoardCell& cell, const Hit& hit) {
        if (hit.IsStrong() || hit.ColorId() == towel.colorId) RollingMech::ReactOnObjectHit(towel, cell, hit);
    }
    void MarkJetHitCellsForRobotMoveAllowance(IJetHitCellMarker& marker, BoardCell& from, BoardCell& to) override;
    IColorGroupObject* FindColorGroupObjectAtCell(const BoardCell& cell) const override {
        Towel* towel = FindObject(cell);
        return towel && !towel->hasRandomColor ? towel : nullptr;
    }

    void FreeCell(Towel& towel, BoardCell& cell);
    void RemoveObject(Towel& towel);
    void OnRollStopped(Towel& towel);
};

} // namespace Quillmont::Match3
