#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Checks a swap of two neighbouring cells and offers it to those who could perform it: a combo, a boost tile, a plain
/// swap.
class NearbyPosActionMech final : public BaseMech, public INearbyPosActionMech {
public:
    static constexpr int ID = MechId::NEARBY_POS_ACTION;
    void Load(Level& level) override;

    bool TryTrigger(GridCell from, GridCell to) override;
    bool CheckTileSwapPossible(const BoardCell& from, const BoardCell& to) const override;
    bool CheckActionWithCellsIsBlockedStably(const BoardCell& cell1, const BoardCell& cell2) const override;
    bool CheckTriggerPossibleFast(const BoardCell& from, const BoardCell& to) const override;
    bool TestPosIsGoodForTrigger(GridCell pos, bool checkTutorial) const override;

private:
    bool IsPairBlockedStably(const BoardCell& from, const BoardCell& to) const;
    bool MayTileMove(const Tile& tile, const BoardCell& from, const BoardCell& to) const;

    std::vector<INearbyPosActionReactMech*> _reactMechs; ///< by priority
    std::span<INearbyPosActionStableAffectMech* const> _stableAffectMechs;
    std::span<INearbyPosActionTemporaryAffectMech* const> _temporaryAffectMechs;
    const ITutorialMech* _tutorialMech = nullptr;
};

/// The same for a double tap on a boost tile.
class BoostTileTriggerActionMech final : public BaseMech, public IBoostTileTriggerActionMech {
public:
    static constexpr int ID = MechId::BOOST_TILE_TRIGGER_ACTION;
    void Load(Level& level) override;

    bool TryTrigger(GridCell pos) override;
    bool CheckTriggerPossible(const BoardCell& cell) const override;
    bool CheckTriggerPossibleFast(const BoardCell& cell) const override;
    bool TestPosIsGoodForTrigger(GridCell pos) const override;

private:
    std::vector<IBoostTileTriggerActionReactMech*> _reactors; ///< by priority
    std::span<IBoostTileTriggerActionBlockMech* const> _blockers;
    const ITutorialMech* _tutorialMech = nullptr;
};

} // namespace Quillmont::Match3
