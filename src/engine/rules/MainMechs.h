#pragma once
#include "base/InlineFunction.h"
#include "engine/core/GridRect.h"
#include "engine/core/M3CountRelation.h"
#include "engine/rules/InputAction.h"
#include "engine/rules/MagicTimePrices.h"
#include "engine/rules/interfaces/BoostInterfaces.h"
#include "engine/rules/interfaces/GoalInterfaces.h"
#include "engine/rules/interfaces/HitInterfaces.h"
#include <optional>
#include <span>

/// The faces that the mechs of every round show to the hub and to each other. An operation that a mech does not give
/// answers as if there were nothing to do, so that a round runs while a mech is still missing.
namespace Quillmont::Match3 {

struct IInputMech {
    /// Logs the action, runs it, and takes it out of the log again when it is refused.
    virtual bool TryTriggerAction(const InputAction&) { return false; }
    virtual const std::vector<InputActionLogItem>& GetActionLogItems() const {
        static const std::vector<InputActionLogItem> NONE;
        return NONE;
    }
    virtual void AddLockCount() {}
    virtual void RemoveLockCount() {}
    virtual bool IsInputEnabled() const { return true; }
    /// The tutorial's locks by kind of action.
    virtual void SetInteractionLocks(bool /*nearbyPosAction*/, bool /*boostAction*/, bool /*dblTapAction*/) {}
};

struct INearbyPosActionMech {
    virtual bool TryTrigger(GridCell /*from*/, GridCell /*to*/) { return false; }
    virtual bool CheckTileSwapPossible(const BoardCell& /*from*/, const BoardCell& /*to*/) const { return false; }
    virtual bool CheckActionWithCellsIsBlockedStably(const BoardCell& /*cell1*/, const BoardCell& /*cell2*/) const {
        return false;
    }
    virtual bool CheckTriggerPossibleFast(const BoardCell& /*from*/, const BoardCell& /*to*/) const { return false; }
    virtual bool TestPosIsGoodForTrigger(GridCell, bool /*checkTutorial*/) const { return false; }
};

struct IBoostTileTriggerActionMech {
    virtual bool TryTrigger(GridCell) { return false; }
    virtual bool CheckTriggerPossible(const BoardCell&) const { return false; }
    virtual bool CheckTriggerPossibleFast(const BoardCell&) const { return false; }
    virtual bool TestPosIsGoodForTrigger(GridCell) const { return false; }
};

struct IGravityMech {
    /// Its tile is about to be killed: what lies above waits a moment before it falls there.
    virtual void HoldCellOfKilledTile(BoardCell&) {}
    virtual void ReactOnTileMovingAffected(Tile&) {}
    virtual void ReactOnMovingFromCellAffected(BoardCell&) {}
    virtual void ReactOnMovingToCellAffected(BoardCell&) {}
    virtual void ResolveRoutesForCell(BoardCell&) {}
    virtual void UpdateStateInCell(BoardCell&) {}
    virtual void RefreshTilePos(Tile&) {}
    virtual Tile* FindTileWhichIsMovingToCell(const BoardCell&) const { return nullptr; }
    virtual BoardCell* FindCellIntoWhichTileIsMoving(const Tile&) const { return nullptr; }
    /// For a new tile, on the board behind its cell; a start time of -1 means now.
    virtual void StartOuterMoveProcess(Tile&, BoardCell& /*toCell*/, int /*fallStartTime*/) {}
    virtual void OnGeneratorActiveChanged(GridCell, GridDir, bool /*isActive*/) {}
    virtual void MarkJetHitCellsForTileFallOut(IJetHitCellMarker&, Tile&, GridDir /*targetDir*/) {}
};

struct ISwapMech {
    static constexpr int DEFAULT_DURATION = -1;
    using DoneHandler = Base::InlineFunction<void(SwapProcess&)>;
    virtual void StartProcessWithFixedTiles(BoardCell& /*from*/, BoardCell& /*to*/, DoneHandler, int /*duration*/) {}
};

struct IHitMech {
    /// One id a source, used for all its waves.
    virtual int GenerateHitSourceId() { return 1; }
    /// With a set of tiles a wave hits none of them twice.
    virtual void HitCell(BoardCell&, HitWave&, GotHitTiles* = nullptr) {}
    /// `tileDetectorSizeDelta`: how far beyond the two cells a moving tile still counts as between them.
    virtual void HitCellEdge(BoardCell& /*from*/, BoardCell& /*to*/, HitWave&, float /*tileDetectorSizeDelta*/,
                             GotHitTiles* = nullptr) {}
    virtual void HitTile(Tile&, Hit&) {}
    virtual void AddTileHitLock(Tile&) {}
    virtual void RemoveTileHitLock(Tile&) {}
    virtual bool TestTileHitAllowed(const Tile*) const { return false; }
    virtual void HitOneCellOnly(BoardCell&, EHitStrength, int /*colorId*/, int /*sourceId*/) {}
    virtual void HitOneCellEdgeOnly(BoardCell& /*from*/, BoardCell& /*to*/, EHitStrength, int /*colorId*/,
                                    int /*sourceId*/) {}
    /// True when it reached the cell itself, not the edge alone.
    virtual bool MakeShortNearbyWeakHit(BoardCell& /*from*/, BoardCell& /*to*/, int /*colorId*/, int /*sourceId*/,
                                        bool /*edgeOnly*/) {
        return false;
    }
    virtual bool TestSomeEffectWillOccurOnCellStrongHit(BoardCell&) { return false; }
    virtual void MarkJetHitCellsForCellHitReaction(IJetHitCellMarker&, BoardCell&, const ICellHitReactMech&,
                                                   int /*hitCount*/, int /*colorId*/, int /*sourceId*/) {}
    virtual void MarkJetHitCellsForOwnTileHitReactionInCell(IJetHitCellMarker&, BoardCell&, int /*hitCount*/,
                                                            int /*colorId*/, int /*sourceId*/) {}
};

struct IMatchMech {
    /// The cells of every match that is resolved.
    Base::Event<std::span<BoardCell* const>> MatchInCellsEvent;
    virtual void TryDetectMatchInCells(const CellSet&) {}
    /// Safe inside a hit, too: the look is then taken afterwards.
    virtual void RecheckMatchAtCell(BoardCell&) {}
};

struct ISpawnMech {
    /// One draw, or none without a candidate.
    virtual BoardCell* TryFindCellToSpawnSomething(const CellSet* /*exceptCells*/,
                                                   const CellSet* /*allowedOnlyCells*/) {
        return nullptr;
    }
    /// The tile appears once the cell is empty: start this, then kill the old tile.
    virtual void StartSpawnProcess(Tile&, BoardCell&) {}
};

struct IShuffleMech {
    virtual void ForceShuffleForDebug() {}
};

struct ITurnMech {
    virtual void SpendTurn(const TurnAction&) {}
    virtual void AddExtraAvailableTurns(int) {}
    virtual void SpendTurnForDebug() {}
    virtual void TryMakeRandomTurnForDebug() {}
    virtual void ForceSpendAllTurnsForDebug() {}
    /// Turns spent against turns available.
    virtual M3CountRelation TurnsCountBalance() const { return {}; }
};

struct IGoalMech {
    virtual bool TestAllRoundGoalsCompleted() const { return false; }
    virtual void ForceAllGoalsCompleteForDebug() {}
    virtual void TryIncrementGoalCount(const IGoalProvideMech& /*provider*/, int /*delta*/, int /*subId*/) {}
    virtual Goal* FindRoundGoal(const IGoalProvideMech& /*provider*/, int /*subId*/) const { return nullptr; }
    virtual bool HasGoalOfProvider(const IGoalProvideMech&) const { return false; }
    virtual bool TestAllGoalsOfProviderComplete(const IGoalProvideMech&) const { return true; }
    /// The round goals, then the special ones, each in the order of the level.
    virtual std::span<Goal* const> Goals() const { return {}; }
    /// In the order in which goals matter to jets.
    virtual std::span<const RoundGoalGroupInfo> RoundGoalGroupInfos() const { return {}; }
    /// Marks what would help the open round goals.
    virtual void MarkJetHitCellsForRoundGoals(IJetHitCellMarker&) {}
    virtual void AddGoalsLock(int /*providerMechId*/) {}
    virtual void RemoveGoalsLock(int /*providerMechId*/) {}
    /// Of each round goal, in the order of the level.
    virtual std::vector<M3CountRelation> RoundGoalProgress() const { return {}; }
};

struct IFinishMech {
    virtual void HandleManualExit() {}
    virtual void HandleShuffleFailed() {}
    virtual void HandleMagicTimeEnded() {}
    virtual void HandleProlongDecisionReceived(bool /*hasProlonged*/) {}
    virtual void OnTurnSpend() {}
};

struct IFailProlongMech {
    virtual void RequestForProlongDecision() {}
    virtual bool OnProlongAnswer(bool /*accepted*/, std::span<const EStartAndFailBoostsType>) { return false; }
};

struct IMagicTimeMech {
    virtual bool TryEnd() { return false; } ///< at the player's wish; refused before the bonus phase has begun
    virtual bool OnContinueCommand() { return false; }
    virtual void OnMegaBoostDone() {}
    /// Those that the views gave when the phase began; the usual ones before that.
    virtual MagicTimePrices Prices() const { return {}; }
    /// For a replay: the views are not asked in this round.
    virtual void FixPrices(const MagicTimePrices&) {}
};

struct IStartBonusMech {
    /// The board may act from now on. Views tell it to the round, which keeps the time.
    virtual void AllowStart() {}
};

enum class EBoostActionType : std::uint8_t { Hammer = 4, Maul = 5, Glove = 6 };

struct IBoostActionMech {
    virtual bool TryTriggerBoostActionAtPos(EBoostActionType, std::span<const GridCell>) { return false; }
    virtual bool TryTriggerGloveBoostFirstCellActionAtPos(GridCell) { return false; }
};

struct IMegaBoostMech {
    virtual bool TryTriggerMegaBoostAction() { return false; }
    virtual bool IsWaitingStabilizationForPhase2() const { return false; }
    virtual void OnShuffleOccured() {}
};

struct IProgressionMech {
    /// Of the board, in playing order. The mech tells a change with MechApi::OnCurrentPageChange.
    virtual std::span<const GridRect> Pages() const = 0;
    virtual int CurrentPageIndex() const { return 0; }
    GridRect CurrentPageArea() const { return Pages()[static_cast<std::size_t>(CurrentPageIndex())]; }
};

/// Whether what lies there goes with the page.
inline bool IsLeftBehind(GridCell pos, const GridRect& currentPageArea, const GridRect& nextPageArea) {
    return currentPageArea.HasCell(pos) && !nextPageArea.HasCell(pos);
}

struct IGeneratorMech {
    /// In the order in which they became active.
    virtual std::span<BoardCell* const> CellsWithActiveGenerator() const { return {}; }
    /// GridDir::ZERO when no active one feeds the cell.
    virtual GridDir GetActiveGeneratorDir(GridCell) const { return GridDir::ZERO; }
    virtual void TryGenerateForCell(BoardCell&) {}
    /// One draw, unless it is so already. Of two generators in a cell, one may point down and the other elsewhere.
    virtual void SetGeneratorActive(GridCell, GridDir, bool /*isActive*/) {}
    /// For the bonus phase: nothing but simple tiles of all colours, evenly.
    virtual void SetAllGeneratorsAsSimpleAllColor() {}
    /// The colours of the level. Whoever makes tiles of a random colour draws from them.
    virtual std::span<const int> GeneratableColorIds() const { return {}; }
};

struct IPainterMech {
    virtual void OnTileCreated(Tile&) {}
    /// Whether a boost tile there can be tapped or swapped: a move that needs no colour.
    virtual bool CheckHasUnrelatedTurns(const CellSet&) const { return false; }
};

struct IEventTokenMech {
    virtual void TryAddTokenToTile(Tile&) {} ///< may draw
};

struct ISimpleTileMech {
    virtual Tile& CreateTile(bool hasColor, int colorId) = 0; ///< not on the board yet
};

// Only rounds whose level has their block have the following ones.

struct IPipeMech {
    virtual void OnGravityRouteAffected(BoardCell&) {}
};

struct IPortalMech {
    /// The cell that a tile reaches through a portal on the edge; none without a portal.
    virtual std::optional<GridCell> GetPosBehindPortalEdge(GridEdge) const { return {}; }
};

/// Turns the way in which tiles leave cells, row by row.
struct IWaterMech {
    virtual void MarkJetHitCellsForGravityOutDirChange(IJetHitCellMarker&, BoardCell&, GridDir /*targetDir*/) {}
};

struct IJetMech {
    /// From now on each jet brings a second one.
    virtual void SetDoubleSpawn() {}
    virtual void TriggerEffectForDebug(BoardCell& /*startCell*/) {}
};

struct IRobotMech {
    /// From whoever was not ready for a robot, as soon as it may be.
    virtual void OnReactorReadyStateChanged() {}
};

struct IBubbleMech {
    virtual bool HasBubble(const Tile&) const { return false; }
    virtual void TryGenerateBubbleOnTile(Tile&) {}
};

struct ITutorialMech {
    virtual bool IsActive() const { return false; } ///< a step is playing
    virtual bool IsDone() const { return true; }    ///< no step is left to start
    virtual bool TestAllowsBoostAction(GridCell) const { return true; }
    virtual void SkipAll() {}
    virtual bool TestAllowsDblTapAction(GridCell) const { return true; }
    virtual bool TestAllowsNearbyPosAction(const BoardCell& /*from*/, const BoardCell& /*to*/) const { return true; }
    virtual bool TestCellIsGoodForNearbyPosAction(const BoardCell&) const { return true; }
};

} // namespace Quillmont::Match3
