#pragma once
#include "engine/mechs/shared/GoalBook.h"

namespace Quillmont::Match3 {

struct IParquetMechListener {
    virtual void OnParquetCellAdded(BoardCell& cell) = 0;
};

/// Parquet under the tiles, which has to be laid all over the board. A match that includes a cell with parquet lays it
/// in all cells of the match; boosts, combos and swaps that start on parquet carry it to every cell they hit.
class ParquetMech final : public OneGoalMech, public Base::Trackable {
public:
    static constexpr int ID = MechId::PARQUET;
    IParquetMechListener* listener = nullptr;
    Base::Event<BoardCell&> ParquetCellAdded;

    /// In the order in which they were covered.
    const std::vector<BoardCell*>& ParquetCells() const { return _parquetCells; }

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    void Start() override;
    void KeepState(StateKeeper& keeper) override;

    int GoalPriority() const override { return 1; }
    /// The whole page must be covered.
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal& goal) override;

private:
    /// The first mech that keeps parquet out of the cell; none where it may be laid.
    IParquetPassageAffectMech* FindPassageBlocker(const BoardCell& cell) const;
    bool TestPassageAllowedAtCell(const BoardCell& cell) const { return !FindPassageBlocker(cell); }
    bool IsCharged(const IParquetCarryProcess* process) const {
        return std::ranges::find(_chargedCarryProcesses, process) != _chargedCarryProcesses.end();
    }
    bool StartsOnParquet(const IParquetCarryProcess& process) const;
    void AddParquetCell(BoardCell& cell);

    void OnMatchInCells(std::span<BoardCell* const> cells);
    void OnCarryProcessStart(const IParquetCarryProcess& process);
    void OnCellHitFromCarryProcess(const IParquetCarryProcess& process, BoardCell& cell);
    void OnCarryProcessDone(const IParquetCarryProcess& process);

    std::vector<BoardCell*> _parquetCells;
    std::span<IParquetPassageAffectMech* const> _passageAffectMechs;
    std::vector<const IParquetCarryProcess*> _chargedCarryProcesses; ///< those that carry parquet now
};

} // namespace Quillmont::Match3
