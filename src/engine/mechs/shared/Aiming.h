#pragma once
#include "base/ListSort.h"
#include "engine/rules/MechApi.h"

/// For objects that shoot tiles at cells: where one may land, and the best place now. Tvs and lollipop boxes aim alike,
/// but each has vetoes of its own.
namespace Quillmont::Match3 {

inline bool AllowsAimingToCell(const ITvAffectMech& mech, const BoardCell& cell) {
    return mech.AllowsTvAimingToCell(cell);
}
inline bool AllowsAimingToTile(const ITvAffectMech& mech, const Tile& tile) { return mech.AllowsTvAimingToTile(tile); }
inline bool AllowsAimingToCell(const ILollipopBoxAffectMech& mech, const BoardCell& cell) {
    return mech.AllowsLollipopBoxAimingToCell(cell);
}
inline bool AllowsAimingToTile(const ILollipopBoxAffectMech& mech, const Tile& tile) {
    return mech.AllowsLollipopBoxAimingToTile(tile);
}

/// The cells that one launcher may aim at: those that the level prefers, and the others.
struct AimingArea {
    CellSet highPriorityCells;
    CellSet lowPriorityCells;

    void Load(const MechApi& api, std::span<const GridCell> preferred, std::span<const GridCell> prohibited,
              std::span<BoardCell* const> ownCells);
    bool HasCells() const { return !highPriorityCells.IsEmpty() || !lowPriorityCells.IsEmpty(); }
};

struct AimingTarget {
    BoardCell* cell = nullptr;
    Tile* tile = nullptr; ///< that the new one replaces; none in an empty cell
    bool withBubble = false;
    bool isUgly = false; ///< nothing would look different
    bool hasHighPriorityMark = false;

    static int Compare(const AimingTarget& a, const AimingTarget& b);
};

/// Common to all launchers of a mech. AffectMech is the interface of those that may object.
template<class AffectMech>
class Aiming {
public:
    void Load(const MechApi& api) {
        _api = &api;
        _affectMechs = api.GetMechsOfType<AffectMech>();
        _bubbleMech = api.FindMech<IBubbleMech>();
    }

    /// A shuffle when there is any target; none otherwise. Simple tiles of `uglyColorId` come last.
    std::optional<AimingTarget> FindTarget(MechApi& api, const AimingArea& area, int uglyColorId = 0) {
        _targets.clear();
        for (BoardCell& cell : api.ActivePageEnabledBoardCells())
            if (AimingTarget target; TestCell(cell, area, target)) {
                target.isUgly = uglyColorId != 0 && target.tile && target.tile->ColorId() == uglyColorId;
                target.withBubble = _bubbleMech && target.tile && _bubbleMech->HasBubble(*target.tile);
                _targets.push_back(target);
            }
        if (_targets.empty()) return {};
        api.Random().ShuffleList(_targets);
        Base::ListSort(_targets, &AimingTarget::Compare);
        return _targets.front();
    }
    /// Without a draw.
    bool HasTarget(const AimingArea& area) const {
        for (BoardCell& cell : _api->ActivePageEnabledBoardCells())
            if (AimingTarget target; TestCell(cell, area, target)) return true;
        return false;
    }

private:
    bool TestCell(BoardCell& cell, const AimingArea& area, AimingTarget& target) const {
        target.cell = &cell;
        target.hasHighPriorityMark = area.highPriorityCells.Contains(cell);
        if (!target.hasHighPriorityMark && !area.lowPriorityCells.Contains(cell)) return false;
        if (!cell.IsUnhidden() || !_api->IsTileSpawnOrReplaceAllowedAtCell(&cell)) return false;
        for (const AffectMech* mech : _affectMechs)
            if (!AllowsAimingToCell(*mech, cell)) return false;
        target.tile = cell.fixedTile ? cell.fixedTile : _api->GravityMech().FindTileWhichIsMovingToCell(cell);
        if (!target.tile) return true;
        if (!target.tile->IsSimpleTile() || !_api->HitMech().TestTileHitAllowed(target.tile)) return false;
        return std::ranges::all_of(_affectMechs, [&](auto* mech) { return AllowsAimingToTile(*mech, *target.tile); });
    }

    const MechApi* _api = nullptr;
    std::span<AffectMech* const> _affectMechs;
    IBubbleMech* _bubbleMech = nullptr;
    std::vector<AimingTarget> _targets;
};

} // namespace Quillmont::Match3
