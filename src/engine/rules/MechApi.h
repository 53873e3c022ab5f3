#pragma once
#include "engine/core/LevelRoundTimeLine.h"
#include "engine/core/M3Pool.h"
#include "engine/core/M3Randomizer.h"
#include "engine/rules/BoardMech.h"
#include "engine/rules/CellSet.h"
#include "engine/rules/RoundMechs.h"
#include "engine/rules/Tile.h"

namespace Quillmont::Match3 {

struct ILevelRoundListener;
struct MechApiState;

/// The hub of a round: through it mechs find each other, wait, draw random numbers, and act on tiles and cells.
/// Nobody else links a tile to a cell or counts a lock.
class MechApi final : private LevelRoundTimeLine::IListener {
public:
    MechApi(LevelRoundTimeLine& timeLine, RoundMechs& mechs);
    ~MechApi();
    std::string SenderTitle() const { return "api"; }

    // --- Finding mechs. Cheap, but look up once, in Load, all the same.

    /// A mech class, or the first mech with a capability; none when the round has no such mech.
    template<class T>
    T* FindMech() const {
        return _mechs.Find<T>();
    }
    /// The mech with this id, when it has the capability.
    template<class Capability>
    Capability* FindMech(int mechId) const {
        return _mechs.Find<Capability>(mechId);
    }
    /// For a mech whose post-loading waits for another's. True as well when the round has no such mech.
    bool IsPostLoaded(int mechId) const;
    bool AreOthersPostLoaded(const BaseMech& mech) const;
    /// In registry order; the same for the whole round.
    template<class Capability>
    std::span<Capability* const> GetMechsOfType() const {
        return _mechs.Of<Capability>();
    }

    // The mechs that every round has; good from Load on.
    IInputMech& InputMech() const { return *_inputMech; }
    IBoostTileTriggerActionMech& BoostTileTriggerActionMech() const { return *_boostTileTriggerActionMech; }
    INearbyPosActionMech& NearbyPosActionMech() const { return *_nearbyPosActionMech; }
    IGravityMech& GravityMech() const { return *_gravityMech; }
    ISwapMech& SwapMech() const { return *_swapMech; }
    IBoostActionMech& BoostActionMech() const { return *_boostActionMech; }
    IGoalMech& GoalMech() const { return *_goalMech; }
    ITurnMech& TurnMech() const { return *_turnMech; }
    IFinishMech& FinishMech() const { return *_finishMech; }
    IFailProlongMech& FailProlongMech() const { return *_failProlongMech; }
    IMagicTimeMech& MagicTimeMech() const { return *_magicTimeMech; }
    IHitMech& HitMech() const { return *_hitMech; }
    IGeneratorMech& GeneratorMech() const { return *_generatorMech; }
    ISpawnMech& SpawnMech() const { return *_spawnMech; }
    IMatchMech& MatchMech() const { return *_matchMech; }
    IShuffleMech& ShuffleMech() const { return *_shuffleMech; }
    IProgressionMech& ProgressionMech() const { return *_progressionMech; }
    IPainterMech& PainterMech() const { return *_painterMech; }
    IMegaBoostMech& MegaBoostMech() const { return *_megaBoostMech; }
    ISimpleTileMech& SimpleTileMech() const { return *_simpleTileMech; }
    IBoostTileMech* LineMech() const { return FindMech<IBoostTileMech>(MechId::LINE); }
    IBoostTileMech* JetMech() const { return FindMech<IBoostTileMech>(MechId::JET); }
    IBoostTileMech* BombMech() const { return FindMech<IBoostTileMech>(MechId::BOMB); }
    IBoostTileMech* ColorBombMech() const { return FindMech<IBoostTileMech>(MechId::COLOR_BOMB); }
    IPortalMech* PortalMech() const { return FindMech<IPortalMech>(); } ///< only levels with portals have it

    // --- Time and chance

    /// Runs the action after so many milliseconds of the round; a delay below 1 runs it now. It may capture 40 bytes of
    /// pointers, ids and numbers. Capture a TileRef, not a tile.
    template<class F>
    void ScheduleAction(int delay, F action) {
        _timeLine.AddAction(delay, action);
    }
    int LevelRoundPassedTime() const { return _timeLine.PassedTime(); }
    /// The only source of chance. Each operation draws a fixed number of times, and one draw more or less changes all
    /// that follows.
    M3Randomizer& Random() { return _random; }

    // --- The board

    BoardMech& Board() const { return *_boardMech; }
    const GridRect& BoardArea() const { return _boardMech->Area(); }
    std::span<BoardCell> BoardCells() const { return _boardMech->Cells(); }
    std::span<BoardCell* const> EnabledBoardCells() const { return _boardMech->EnabledCells(); }
    std::span<Tile* const> BoardTiles() const { return _boardMech->Tiles(); }
    BoardCell* GetBoardCell(GridCell pos) const { return _boardMech->GetCell(pos); } ///< none outside the board
    bool IsPosOnBoard(GridCell pos) const { return BoardArea().HasCell(pos); }

    // --- Tiles

    /// A tile of the class TTile, not on the board yet. Call it from the mech that owns such tiles: `parentMech` is
    /// known by its own class from then on.
    template<class TTile, class Mech>
    TTile& CreateTile(Mech& parentMech, bool isColorType, bool hasColor, int colorId) {
        TilePool<TTile>& pool = PoolOf<TTile>();
        TTile& tile = pool.items.GetItem();
        if constexpr (std::derived_from<Mech, ITileOwnMech>) tile._owner = &parentMech;
        if constexpr (std::derived_from<Mech, IBoostTileMech>) tile._boostMech = &parentMech;
        EnterTile(tile, parentMech, pool, isColorType, hasColor, colorId);
        return tile;
    }
    void ReleaseTile(Tile& tile);
    /// Every tile of the round, on the board or not, in the order of making.
    template<class F>
    void ForEachExistentTile(F visit) const {
        for (Tile* tile = _firstTile; tile;) {
            Tile* next = tile->_next;
            visit(*tile);
            tile = next;
        }
    }
    /// Only while loading.
    void LoadTileInCell(Tile& tile, GridCell pos) { _boardMech->LoadTileInCell(tile, pos); }

    void AddTileOnBoard(Tile& tile);
    /// Ask AllowsFixTilesInCell first, or know the cell to be free.
    void FixTileInCell(Tile& tile, BoardCell& cell, bool ignoreNotification = false);
    void UnfixTileFromCell(Tile& tile, bool ignoreNotification = false);
    void KillTile(Tile& tile, bool isSilent = false);
    /// Takes the tile off the board and leaves it to the caller.
    void SmartRemoveTileFromBoard(Tile& tile);
    /// Puts `destTile` where `srcTile` is; that one stays with the caller.
    void ExchangeOnBoardTile(Tile& srcTile, Tile& destTile);
    /// Brings the position of a falling tile up to date.
    void RefreshTilePos(Tile& tile) { _gravityMech->RefreshTilePos(tile); }
    void OnGravityTileMovingAffected(Tile& tile) { _gravityMech->ReactOnTileMovingAffected(tile); }

    /// A cover takes the tile off the board while the level loads, and gives it back when it opens.
    void HideTile(Tile& tile);
    void RevealTile(Tile& tile, BoardCell& cell, bool revealCell, bool ignoreFixTileNotification);

    /// Around a move between cells, of which `fromCell` may be none.
    void OnTileMovingStart(Tile& movingTile, const BoardCell& toCell, const BoardCell* fromCell);
    void OnTileMovingFinish(Tile& movingTile, const BoardCell& toCell, const BoardCell* fromCell);

    /// On the board, and neither in a cell nor hidden: falling, flying.
    const std::vector<Tile*>& UnfixedTiles() const { return _unfixedTiles; }
    const CellSet& CellsHidingTiles() const { return _cellsHidingTiles; }
    const std::vector<Tile*>& HiddenUncoloredTiles() const { return _hiddenUncoloredTiles; }

    std::vector<Tile*> GetTilesInArea(const GridRect& area) const;
    std::vector<Tile*> GetActivePageTiles() const { return GetTilesInArea(_progressionMech->CurrentPageArea()); }
    /// Whether a tile of the page may be taken by its colour: in sight and not locked.
    bool IsUnhiddenTileOfColor(const Tile& tile, int colorId) const;
    /// 0 when no tile counts; the lowest id on a tie.
    int GetMostCommonTileColorIdOnBoard() const;
    /// The cell that holds the tile, or else the one nearest to it; none outside the board.
    BoardCell* GetNearestToTileCell(const Tile& tile) const;

    bool TrySpawnSimpleTileForDebug(GridCell targetPos, int colorId);
    bool TrySpawnBoostTileForDebug(GridCell targetPos, int boostTileMechId, GridOrient boostTileOrient);

    // --- Locks. They count: whoever takes one gives it back exactly once.

    void AddTileFixLockToCell(BoardCell& cell) {
        ++cell.tileFixLockCount;
        NoteLock(cell);
    }
    void RemoveTileFixLockFromCell(BoardCell& cell);
    void AddTileMovingLockToCell(BoardCell& cell) {
        ++cell.tileMovingLockCount;
        NoteLock(cell);
    }
    void RemoveTileMovingLockFromCell(BoardCell& cell);
    /// A cell lock is one of each.
    void AddCellLock(BoardCell& cell) {
        AddTileFixLockToCell(cell);
        AddTileMovingLockToCell(cell);
    }
    void RemoveCellLock(BoardCell& cell);
    template<class Cells>
    void AddCellsLock(const Cells& cells) {
        for (auto&& cell : cells) AddCellLock(ToRef(cell));
    }
    template<class Cells>
    void RemoveCellsLock(const Cells& cells) {
        for (auto&& cell : cells) RemoveCellLock(ToRef(cell));
    }
    void AddTemporaryCellLock(BoardCell& cell, int delay);
    void AddMatchingAtCellLock(BoardCell& cell) { ++cell.matchingLockCount; }
    void RemoveMatchingAtCellLock(BoardCell& cell) { --cell.matchingLockCount; }

    void AddTileMovingLock(Tile& tile) { ++tile.movingLockCount; }
    void RemoveTileMovingLock(Tile& tile, bool silentMode = false);
    void AddTileColorLock(Tile& tile) { ++tile.colorLockCount; }
    void RemoveTileColorLock(Tile& tile) { --tile.colorLockCount; }

    /// Who forgot a lock? Rounds repeat themselves: play again, and the log tells who locks and unlocks this cell.
    const BoardCell* lockTracedCell = nullptr;

    // --- Questions about cells

    /// The mech whose element stands there in place of a tile, or none.
    ICellTileSlotOccupyMech* FindCellTileSlotOccupier(const BoardCell& cell) const;
    bool TestCellTileSlotOccupied(const BoardCell& cell) const { return FindCellTileSlotOccupier(cell) != nullptr; }
    bool AllowsFixTilesInCell(const BoardCell& cell, bool ignoreTempLocks, bool ignoreCurrentFixedTile) const;
    bool IsTileSpawnOrReplaceAllowedAtCell(const BoardCell* cell) const;
    bool TestActivityAllowedAtCell(const BoardCell& cell) const;
    bool HasWeakSenseMechs() const { return !_mechs.Of<IWeakHitSenseMech>().empty(); }

    // --- What elements report when they change a cell

    void OnFixTilesInCellAffected(BoardCell& cell);
    void OnCellTileSlotOccupied(BoardCell& cell);
    void OnCellTileSlotUnoccupied(BoardCell& cell);
    /// All at once, phase by phase.
    void OnCellTileSlotsUnoccupied(std::span<BoardCell* const> cells);
    void OnGravityRouteAffected(BoardCell& cell);
    void OnGravityRouteAffected(std::span<BoardCell* const> cells);
    void OnGravityMovingFromCellAffected(BoardCell& cell) { _gravityMech->ReactOnMovingFromCellAffected(cell); }
    void OnGravityMovingToCellAffected(BoardCell& cell) { _gravityMech->ReactOnMovingToCellAffected(cell); }
    void UpdateStateForCell(BoardCell& cell);
    void UpdateAllMechsForCells(std::span<BoardCell* const> cells, bool gravityOnly = false);

    // --- Pages and visibility

    const CellSet& ActivePageBoardCells() const { return _activePageBoardCells; }
    const CellSet& ActivePageEnabledBoardCells() const { return _activePageEnabledBoardCells; }
    const CellSet& UnhiddenCells() const { return _unhiddenCells; }
    /// True as well for cells of other pages and disabled ones.
    bool IsCellHidden(const BoardCell& cell) const { return !cell.IsUnhidden(); }
    CellSet GetCellsInArea(const GridRect& area) const;
    CellSet GetCellsOfPage(int index) const;
    bool IsPosOnCurrentActivePage(GridCell pos) const { return _progressionMech->CurrentPageArea().HasCell(pos); }
    /// From mechs that hide cells.
    void OnHideCell(BoardCell& cell);
    void OnUnhideCell(BoardCell& cell);
    /// From the progression mech.
    void OnCurrentPageChange();
    bool TestTileSlotIsVisible(const BoardCell& cell) const;
    bool TestTileIsVisible(const Tile& tile) const;

    void MarkJetHitCellsForVisibleTileGenerationOrProbableSearch(IJetHitCellMarker& marker,
                                                                 IJetHitCellMarker& searchMarker,
                                                                 const TileKinds& tiles, bool bubbleExpected) const;
    void MarkJetHitCellsForProbableTileSlotUnhides(IJetHitCellMarker& searchMarker) const;
    void MarkJetHitCellsForHindranceRemoval(IJetHitCellMarker& marker) const;
    bool AllowsProgressionPageSwitchByTileGenerators(const TileKinds& tiles, const GridRect& currentPageArea,
                                                     const GridRect& nextPageArea) const;
    bool TestTileGeneratingMechsArePostLoaded() const;

    // --- Stability

    /// Every stabilizable mech is stable and no task waits.
    bool AreAllMechIsStable() const;
    /// Runs the action at the next stabilisation, never at once.
    template<class F>
    void SheduleUntilStabilisedAction(F action) {
        _actionsAfterStabilisation.push_back(LevelRoundTimeLine::Task(action));
    }
    /// From stabilizable mechs, through BaseMech::HasBecomeStable and HasBecomeUnstable.
    void HandleMechStabilized();
    void HandleMechDestabilized();

    void OnAssistActionUsed() { _assistActionWasUsed = true; }
    void OnFreeAssistActionUsed() { _freeAssistActionWasUsed = true; }
    bool AssistActionWasUsed() const { return _assistActionWasUsed; }
    bool FreeAssistActionWasUsed() const { return _freeAssistActionWasUsed; }
    void ExitRound();
    void ForceWinForDebug();
    void ForceLoseForDebug();

private:
    friend class LevelRound;

    template<class TTile>
    struct TilePool final : ITilePool {
        M3Pool<TTile> items;
        void ReleaseTile(Tile& tile) override { items.ReleaseItem(static_cast<TTile&>(tile)); }
        std::unique_ptr<Tile> CopyTile(const Tile& tile) const override {
            return std::make_unique<TTile>(static_cast<const TTile&>(tile));
        }
        void RestoreTile(Tile& place, const Tile& content) override {
            items.TakeItem(static_cast<TTile&>(place));
            static_cast<TTile&>(place) = static_cast<const TTile&>(content);
        }
    };
    /// Each tile class has a number of its own.
    static int NewTileClass();
    template<class TTile>
    TilePool<TTile>& PoolOf() {
        static const auto NUMBER = static_cast<std::size_t>(NewTileClass());
        if (_tilePools.size() <= NUMBER) _tilePools.resize(NUMBER + 1);
        if (!_tilePools[NUMBER]) _tilePools[NUMBER] = std::make_unique<TilePool<TTile>>();
        return static_cast<TilePool<TTile>&>(*_tilePools[NUMBER]);
    }
    void EnterTile(Tile& tile, BaseMech& parentMech, ITilePool& pool, bool isColorType, bool hasColor, int colorId);
    void LinkTile(Tile& tile);

    static BoardCell& ToRef(BoardCell& cell) { return cell; }
    static BoardCell& ToRef(BoardCell* cell) { return *cell; }

    // The phases of a round: lists open in them, and look empty before.
    void Load(ILevelRoundListener* const& listener);
    void PostLoad();
    void Start();
    void Clear();
    void SaveState(MechApiState& state);
    void LoadState(const MechApiState& state);
    void KeepFields(StateKeeper keeper);

    void OnTimeLineTaskListBecomeEmpty() override { HandleMechStabilized(); }
    void OnTimeLineTaskListBecomeNotEmpty() override { HandleMechDestabilized(); }

    bool IsTrackingPages() const { return !_tileMovingListenMechs.empty(); }
    bool IsOnActivePage(const Tile& tile) const;
    void ForgetPageOf(Tile& tile);
    void UnfixHiddenTiles();
    void NoteLock(const BoardCell& cell) const {
        if (&cell == lockTracedCell) LogLock(cell);
    }
    void LogLock(const BoardCell& cell) const;
    void UpdateActivePageCells();
    void UpdateHiddenCells();
    void UpdateUnhiddenCells();
    void SetUnhidden(BoardCell& cell, bool isUnhidden);
    template<class Create>
    bool TrySpawnForDebug(GridCell targetPos, Create create);

    LevelRoundTimeLine& _timeLine;
    RoundMechs& _mechs;
    M3Randomizer _random;
    ILevelRoundListener* const* _listener = nullptr; ///< the round's own field, which may be set at any time
    bool _isStarted = false;

    std::vector<std::unique_ptr<ITilePool>> _tilePools;
    Tile* _firstTile = nullptr;
    Tile* _lastTile = nullptr;
    int _tileIdCounter = 0;
    std::vector<Tile*> _unfixedTiles;
    std::vector<Tile*> _hiddenUncoloredTiles;
    bool _tileRevealingInProgress = false;

    CellSet _cellsHidingTiles;
    CellSet _activePageBoardCells;
    CellSet _activePageEnabledBoardCells;
    CellSet _hiddenCells;
    CellSet _unhiddenCells;

    std::vector<LevelRoundTimeLine::Task> _actionsAfterStabilisation;
    bool _assistActionWasUsed = false;
    bool _freeAssistActionWasUsed = false;

    BoardMech* _boardMech = nullptr;
    IInputMech* _inputMech = nullptr;
    IBoostTileTriggerActionMech* _boostTileTriggerActionMech = nullptr;
    INearbyPosActionMech* _nearbyPosActionMech = nullptr;
    IGravityMech* _gravityMech = nullptr;
    ISwapMech* _swapMech = nullptr;
    IBoostActionMech* _boostActionMech = nullptr;
    IGoalMech* _goalMech = nullptr;
    ITurnMech* _turnMech = nullptr;
    IFinishMech* _finishMech = nullptr;
    IFailProlongMech* _failProlongMech = nullptr;
    IMagicTimeMech* _magicTimeMech = nullptr;
    IHitMech* _hitMech = nullptr;
    IGeneratorMech* _generatorMech = nullptr;
    ISpawnMech* _spawnMech = nullptr;
    IMatchMech* _matchMech = nullptr;
    IShuffleMech* _shuffleMech = nullptr;
    IProgressionMech* _progressionMech = nullptr;
    IPainterMech* _painterMech = nullptr;
    IMegaBoostMech* _megaBoostMech = nullptr;
    ISimpleTileMech* _simpleTileMech = nullptr;
    IPipeMech* _pipeMech = nullptr;

    // Open from Load on.
    std::span<IFixTilesInCellAffectMech* const> _fixTilesInCellAffectMechs;
    std::span<ITileSpawnOrReplaceAffectMech* const> _tileSpawnOrReplaceAffectMechs;
    std::span<ICellTileSlotOccupyMech* const> _cellTileSlotOccupyMechs;
    std::span<ITileExchangeListenMech* const> _tileExchangeListenMechs;
    std::span<ITileGeneratingMech* const> _tileGeneratingMechs;
    std::span<IHidingMech* const> _hidingMechs;
    std::span<IHinderingMech* const> _hinderingMechs;
    std::span<IActivityAffectMech* const> _activityAffectMechs;
    // Open from PostLoad on.
    std::span<ICellsHidingMech* const> _cellsHidingMechs;
    // Open from Start on.
    std::span<ITileFixStateReactMech* const> _tileFixStateReactMechs;
    std::span<ITileKillListenMech* const> _tileKillListenMechs;
    std::vector<IFixTilesInCellPossibilityReactMech*> _fixTilesInCellPossibilityReactMechs; ///< by priority
    std::span<IMoveTilesAtCellPossibilityReactMech* const> _moveTilesAtCellPossibilityReactMechs;
    std::span<IStabilizableMech* const> _stabilizableMechs;
    std::vector<IStabilizationReactMech*> _stabilizationReactMechs; ///< by order
    std::span<IDestabilizationReactMech* const> _destabilizationReactMechs;
    std::span<IStateInCellUpdatableMech* const> _stateInCellUpdatableMechs;
    std::span<IProgressionReactMech* const> _progressionReactMechs;
    std::span<ITileMovingListenMech* const> _tileMovingListenMechs;
};

} // namespace Quillmont::Match3
