/*
 * Keeps robots on their roads and shields the cells they stand on or are about to enter from other
 * mechs. A Robot is a list of cells with an index into it, and its answers about cells come from
 * that pair and isActive. The vetoes for tile spawning, tvs and lollipop boxes share one test,
 * IsNeeded, which runs over the listed robots. News that tiles at a cell were fixed, or that
 * fixing or moving there may have changed, is passed to RetrySwapping with that cell. Spending a
 * turn only raises a flag for the next stabilization.
 */
#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/Instability.h"
#include "engine/mechs/shared/OwnTileMech.h"

namespace Quillmont::Match3 {

// The cell getters index roadCells without a check, so the road must hold at least one cell and
// roadIndex must stay below its size before they are called.
class Robot {
public:
    // Cells in walking order. The pointers do not own the cells, which have to outlive the robot's
    // use of them.
    std::vector<BoardCell*> roadCells;
    std::size_t roadIndex = 0; ///< where it stands
    int chargeCount = 0;       ///< steps it may still make
    bool isActive = false;
    Tile* swappingTile = nullptr; ///< changes places with it
    int activationTime = 0;
    std::size_t activationRoadIndex = 0;
    bool isWaitingForReactorsReady = false;
    bool isWaitingForSwappingStart = false;
    bool canBeSwitched = false; ///< it was charged since its turn came

    BoardCell& CurrentCell() const { return *roadCells[roadIndex]; }
    // Stops at the last cell instead of running off the road. On a road of 4 cells, index 1 gives
    // cell 2, while index 3 gives min(4, 3) = 3, which is the current cell again.
    BoardCell& NextCell() const { return *roadCells[std::min(roadIndex + 1, roadCells.size() - 1)]; }
    // Adding one to the index, rather than taking one from the size, avoids unsigned wrap-around
    // when the road is empty; the answer is then false.
    bool IsAtRoadEnd() const { return roadIndex + 1 == roadCells.size(); }
    /// Where it will look when it next turns; ZERO when the way goes only up and down.
    GridDir GetNearestHorStepDir() const;
    // An idle robot holds just the cell under it, an active one also the cell ahead. Addresses are
    // compared, so the argument must be the board's own cell and not a copy. At the road's end
    // both tests name the same cell.
    bool NeedsCell(const BoardCell& cell) const {
        return &cell == &CurrentCell() || (isActive && &cell == &NextCell());
    }
};

struct IRobotMechListener {
    virtual void OnRobotGotCharge(Robot& robot) = 0;
    virtual void OnRobotActivated(Robot& robot) = 0;
    virtual void OnRobotSwapProcessStarted(Robot& robot) = 0;
    virtual void OnRobotSwapProcessFinished(Robot& robot) = 0;
    virtual void OnRobotSwapProcessSwappingTileExchanged(Robot& robot) = 0;
    virtual void OnRobotDeactivated(Robot& robot, bool withError) = 0;
    virtual void OnRobotFinishedRoad(Robot& robot) = 0;
    virtual void OnRobotSelectedForCharge(Robot& robot) = 0;
    virtual void OnRobotDeselectedForCharge(Robot& robot) = 0;
};

/// Robots walk their roads, a cell for each battery, and count at the end. Batteries match like any tile and charge one
/// robot at a time; from turn to turn they take it in order.
class RobotMech final : public ColoredTiles<OwnTileMech<Tile>>,
                        public Occupier<RobotMech>,
                        public BeltVeto<RobotMech, EVeto::Either>,
                        public IRobotAffectMech,
                        public IStabilizableMech,
                        public IFixTilesInCellPossibilityReactMech,
                        public ITileFixStateReactMech,
                        public IMoveTilesAtCellPossibilityReactMech,
                        public IStabilizationReactMech,
                        public ITurnReactMech,
                        public ITileSpawnOrReplaceAffectMech,
                        public ITvAffectMech,
                        public ILollipopBoxAffectMech,
                        public ITileExchangeListenMech,
                        public IRobotMech {
public:
    static constexpr int ID = MechId::ROBOT;
    // Null until somebody sets it, so a call through it needs a test first. The pointer does not
    // own the listener.
    IRobotMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;
    // Hands out the mech's own list, not a copy; do not keep iterators into it across a change of
    // the list.
    const std::vector<Robot*>& Robots() const { return _robots; }
    Robot* RobotToCharge() const { return _robotToCharge; } ///< none when no robot can be charged

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;
    void OnBeforeTileKill(Tile& tile, bool isSilent) override;
    void OnTileExchanged(Tile& srcTile, Tile& destTile) override;

    int GoalPriority() const override { return 1; }
    bool AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const> goals, const GridRect& currentPageArea,
                                                    const GridRect& nextPageArea) const override;
    // The goal is not looked at, so the marks are the same whichever goal asks.
    void MarkJetHitCellsForOwnGoals(IJetHitCellMarker& marker, Goal&) override { MarkAll(marker, true); }

    // For CellAnswers
    bool Closes(const BoardCell& cell) const { return FindRobot(cell) != nullptr; }
    // Does nothing: a request to open a cell leaves a robot there in its place.
    void Open(BoardCell&) {}
    void MarkToOpen(IJetHitCellMarker& marker, BoardCell& cell) const;
    void MarkAll(IJetHitCellMarker& marker, bool withSearch) const;
    // The base is named in full because the Closes declared above hides it; without that, the
    // answer would be about robots.
    bool WillDamageHindranceOnStrongCellHit(const BoardCell& cell) const override { return OwnTileMech::Closes(cell); }

    // Covers the cell ahead of an active robot too, so that no tile is put there while a step may
    // be using it. Closes would protect less, as it asks only for a robot found at the cell.
    bool AllowsTileSpawnOrReplaceAtCell(const BoardCell& cell) const override { return !IsNeeded(cell); }
    bool AllowsTvAimingToTile(const Tile&) const override { return true; }
    bool AllowsTvAimingToCell(const BoardCell& cell) const override { return !IsNeeded(cell); }
    bool AllowsLollipopBoxAimingToTile(const Tile&) const override { return true; }
    bool AllowsLollipopBoxAimingToCell(const BoardCell& cell) const override { return !IsNeeded(cell); }

    /// Robots do not change places.
    bool AllowsRobotMove(const BoardCell&, const BoardCell& to) const override { return !Closes(to); }
    // Neither cell of the move is used; the marks do not depend on which step was asked about.
    void MarkJetHitCellsForRobotMoveAllowance(IJetHitCellMarker& marker, BoardCell&, BoardCell&) override {
        Harvest(marker, false);
    }

    // What a robot waits for
    void OnReactorReadyStateChanged() override;
    int ReactOnFixTilesInCellAffectedPriority() const override { return FixPossibilityPriority::ROBOT; }
    // The changed cell may be the one a robot is waiting to swap into, so it is offered as the
    // next cell.
    void ReactOnFixTilesInCellAffected(BoardCell& cell) override { RetrySwapping(cell); }
    void OnTileFixedInCell(Tile&, BoardCell& cell) override { RetrySwapping(cell); }
    void OnTileUnfixedFromCell(Tile&, BoardCell&) override {}
    void ReactOnTileMovingAtCellAffected(BoardCell&) override {}
    void ReactOnTileMovingAtCellAffectedEx(BoardCell& cell) override { RetrySwapping(cell); }

    bool IsStable() const override { return _instability.IsStable(); }
    // A flag is enough: several turns spent before the board settles still leave a single
    // permission.
    void OnTurnSpend() override { _canSwitchRobotsOnStabilization = true; }
    int StabilizationReactOrder() const override { return StabilizationOrder::ROBOT; }
    void ReactOnSystemStabilization() override;

    void KeepState(StateKeeper& keeper) override;

private:
    Robot* FindRobot(const BoardCell& cell) const;
    // With no robots listed this is false, and the vetoes built on it then let every cell through.
    bool IsNeeded(const BoardCell& cell) const {
        return std::ranges::any_of(_robots, [&](const Robot* robot) { return robot->NeedsCell(cell); });
    }
    bool CanBeCharged(const Robot& robot) const;
    Robot* FindNextRobotToCharge(const Robot* current) const;
    void SelectRobot(Robot* robot);
    /// The first mech that does not let a robot make the step; none when it may.
    IRobotAffectMech* FindRefusal(const BoardCell& from, const BoardCell& to) const;

    void ChargeRobot(Robot& robot);
    void TryStep(Robot& robot);
    void StartStep(Robot& robot);
    void TryStartReactions(Robot& robot);
    void TryStartSwapping(Robot& robot);
    void RetrySwapping(const BoardCell& nextCell);
    bool AllowsSwapping(const BoardCell& nextCell) const;
    void FinishSwapping(Robot& robot);
    void FinishRoad(Robot& robot);
    void Deactivate(Robot& robot, bool withError);
    void UpdateGravityAround(const Robot& robot, std::size_t firstRoadIndex) const;

    Instability _instability{*this};
    M3Pool<Robot> _pool; ///< keeps the robots to the end of the round
    // The list that IsNeeded searches. A robot taken off it stops holding cells, while its object
    // lives on in _pool and pointers to it stay usable.
    std::vector<Robot*> _robots;
    Robot* _robotToCharge = nullptr;
    bool _canSwitchRobotsOnStabilization = false;
    // Spans only view their arrays, so the storage behind both must last as long as this mech uses
    // them.
    std::span<IRobotAffectMech* const> _affectMechs;
    std::span<IRobotReactMech* const> _reactMechs;
};

} // namespace Quillmont::Match3
