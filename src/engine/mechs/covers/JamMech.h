/*
 * Joins a layer of jam on the cells to a goal: the layer keeps the cells, and the goal book counts
 * those that are cleared.
 */
#pragma once
#include "engine/mechs/covers/CellLayerMech.h"
#include "engine/mechs/shared/GoalBook.h"

namespace Quillmont::Match3 {

/// Jam on the cells, which has to be licked off.
class JamMech final : public CellLayerMech<JamMech, &BoardCell::hasJam>, public IGoalProvideMech {
public:
    static constexpr int ID = MechId::JAM;

    const std::vector<BoardCell*>& JamCells() const { return LayerCells(); }
    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    // Adds one to the goal for each call; the hollow layer answers the same call with an empty
    // body.
    void CountRemoved() { _goal.AddOne(); }

    int GoalPriority() const override { return 1; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;
    const M3CountRelation* GetAccurateRoundGoalProgress(int) const override { return _goal.Progress(); }
    // Marks all cells in the layer's list, without a test here for page or visibility.
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) override {
        for (BoardCell* cell : JamCells()) MarkCell(marker, *cell);
    }

private:
    GoalBook _goal{*this};
};

} // namespace Quillmont::Match3
