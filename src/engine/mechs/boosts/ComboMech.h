/*
 * Sits between the swap handling and the kinds of combo: it picks the kind that fits two swapped
 * boost tiles and keeps the rest of the board off the cells in use. The blocking methods have no
 * state of their own. They all go through the list of running processes, so a combo blocks from
 * the moment it is listed until it is removed. The board counts as stable for this mech exactly
 * while that list is empty.
 */
#pragma once
#include "engine/mechs/boosts/ColorBombCombos.h"
#include "engine/mechs/boosts/JetCombos.h"
#include "engine/mechs/boosts/LineAndBombCombos.h"

namespace Quillmont::Match3 {

using DoubleColorBombCombo = Combo<DoubleColorBombComboProcess>;
using ColorBombAndBoostTileCombo = Combo<ColorBombAndBoostTileComboProcess>;
using DoubleJetCombo = Combo<DoubleJetComboProcess>;
using JetAndBoostTileCombo = Combo<JetAndBoostTileComboProcess>;
using DoubleBombCombo = Combo<DoubleBombComboProcess>;
using LineAndBombCombo = Combo<LineAndBombComboProcess>;
using DoubleLineCombo = Combo<DoubleLineComboProcess>;

/// Takes the swaps of two boost tiles, before any boost mech sees them: the tiles merge into a combo.
class ComboMech final : public BaseMech,
                        public IParquetCarryMech,
                        public INearbyPosActionReactMech,
                        public IGravityMovingTemporaryAffectMech,
                        public IBoostTileTriggerActionBlockMech,
                        public IStabilizableMech,
                        public IFixTilesInCellAffectMech,
                        public ITileHitAffectMech,
                        public INearbyPosActionTemporaryAffectMech,
                        public ITileFixStateReactMech,
                        public ITileKillListenMech {
public:
    static constexpr int ID = MechId::COMBO;

    /// For the views, to set its listener.
    template<class TCombo>
    TCombo& GetCombo() {
        // Looks the combo up by its type, which compiles only while each type stands in the tuple
        // once. The combo lives as long as the mech, so a listener set here serves all its later
        // processes.
        return std::get<TCombo>(_combos);
    }

    int NearbyPosActionReactPriority() const override { return ActionPriority::COMBO; }
    bool TryPerformNearbyPosAction(BoardCell& from, BoardCell& to) override;
    bool IsStable() const override { return _processes.empty(); }
    void OnComboProcessDone(ComboProcess& process);

    // One held end is enough, so tiles neither leave a held cell nor enter it. The tile itself
    // plays no part.
    bool BlocksGravityMovingTemporary(const Tile*, const BoardCell& from, const BoardCell& to) const override {
        return HoldsCell(from) || HoldsCell(to);
    }
    bool BlocksNearbyPosActionTemporary(const Tile&, const BoardCell& from, const BoardCell& to) const override {
        return HoldsCell(from) || HoldsCell(to);
    }
    bool BlocksNearbyPosActionFromCellTemporary(const Tile&, const BoardCell& from) const override {
        return HoldsCell(from);
    }
    bool TestBlocksBoostTrigger(const BoardCell& cell) const override { return HoldsCell(cell); }
    bool AllowsFixTilesInCell(const BoardCell& cell) const override;
    bool TestAllowsTileHit(const Tile& tile) const override;
    void OnTileFixedInCell(Tile&, BoardCell&) override;
    // Processes are told only when a tile settles, since ComboProcess has no hook for one that
    // leaves.
    void OnTileUnfixedFromCell(Tile&, BoardCell&) override {}
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;

private:
    // Takes the ids in either order of the swap as far as the tests of the kinds do, and never
    // returns without a process: it throws when none fits.
    ComboProcess& GetProcessByStartTileTypes(int mechId1, int mechId2);
    // True if a running process claims the cell. Each kind may widen or drop its claim by
    // overriding ComboProcess::HoldsCell.
    bool HoldsCell(const BoardCell& cell) const;

    /// The first that takes the two tiles has them.
    std::tuple<DoubleColorBombCombo, ColorBombAndBoostTileCombo, DoubleJetCombo, JetAndBoostTileCombo, DoubleBombCombo,
               LineAndBombCombo, DoubleLineCombo>
        _combos;
    // The processes belong to the pools inside _combos. An entry must be erased before its process
    // is released, or a reused one would stand here twice.
    std::vector<ComboProcess*> _processes; ///< under way, in the order of their start
};

} // namespace Quillmont::Match3
