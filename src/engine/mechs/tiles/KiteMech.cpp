#include "engine/mechs/tiles/KiteMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/tiles/KiteLevelMech.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {
namespace {

void Read(KiteLevelMech& mech, const LevelBlock& block) {
    mech.maxKitesOnBoard = block.Int("maxOnBoard");
    for (const Base::Json& kite : block.List("kites"))
        mech.kites.push_back({block.ToCell(kite["p"]), block.ToColorId(kite["c"])});
    const Base::Json& generators = block["generators"];
    mech.generatorPoses = block.ToCells(generators["pos"]);
    mech.generationProbability = LevelBlock::ToFloat(generators["prob"]);
}

constexpr BlockReader READERS[] = {{62, ReadBlock<Read>}};

} // namespace

extern const MechKind KITE_MECH = MechKindOf<KiteMech>;
extern const LevelDataKind KITE_DATA{MakeLevelMech<KiteLevelMech>, READERS};

void KiteMech::Load(Level& level) {
    _portalMech = Api().PortalMech();
    _liftAffectMechs = Api().GetMechsOfType<IKiteLiftAffectMech>();
    _gravityMovingTemporaryAffectMechs = Api().GetMechsOfType<IGravityMovingTemporaryAffectMech>();
    const auto& data = level.GetMech<KiteLevelMech>();
    _stock.Load(0, data.maxKitesOnBoard);
    for (const KiteLevelMech::Kite& kite : data.kites) Api().LoadTileInCell(CreateKite(kite.colorId), kite.pos);
    for (const GridCell pos : data.generatorPoses) _generators.push_back({Api().GetBoardCell(pos)});
    _generationProbability = data.generationProbability;
}

int KiteMech::TryPostLoad(Level&) {
    if (!Api().TestTileGeneratingMechsArePostLoaded()) return LevelLoadingResultCode::NOT_READY;
    _goal.PostLoad();
    if (!MainGoal()) return LevelLoadingResultCode::KITE_GOAL_NOT_FOUND;
    const int goalCount = MainGoal()->progress.TotalCount();
    if (goalCount < static_cast<int>(Tiles().size())) return LevelLoadingResultCode::TOO_MANY_KITES;
    if (_generators.empty()) return LevelLoadingResultCode::KITE_GENERATOR_REQUIRED;
    _stock.SetMaxTotal(goalCount);
    _stock.PostLoad();
    return LevelLoadingResultCode::OK;
}

Tile& KiteMech::CreateKite(std::optional<int> colorId) {
    Tile& kite = Api().CreateTile<Tile>(*this, true, colorId.has_value(), colorId.value_or(0));
    _stock.Add(kite);
    return kite;
}

void KiteMech::AddInstability() {
    Api().InputMech().AddLockCount();
    _instability.Add();
}

void KiteMech::RemoveInstability() {
    Api().InputMech().RemoveLockCount();
    _instability.Remove();
}

void KiteMech::ActAfterTurn() {
    if (Api().GoalMech().TestAllRoundGoalsCompleted()) return;
    AddInstability();
    LiftKites();
    PerformGeneratorsActions();
    RemoveInstability();
}

void KiteMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsHypo() || !hit.IsStrong()) return;
    KillTile(tile, M3Diff::DEFAULT_TILE_BLOW_TIME);
    _goal.AddOne();
}

// --- Rising

/// From the top row down: of two kites in a column the upper one goes first, and the other has to wait.
void KiteMech::LiftKites() {
    for (const GridCell pos : Api().ProgressionMech().CurrentPageArea().Cells())
        if (BoardCell* cell = Api().GetBoardCell(pos); cell && Closes(*cell)) TryLiftKiteFromCell(*cell);
}

void KiteMech::TryLiftKiteFromCell(BoardCell& fromCell) {
    const std::optional<GridCell> posBehindPortal =
        _portalMech ? _portalMech->GetPosBehindPortalEdge(fromCell.Pos().TopEdge()) : std::nullopt;
    BoardCell* toCell = posBehindPortal ? Api().GetBoardCell(*posBehindPortal) : fromCell.UpCell();
    if (toCell && toCell->IsEnabled()) {
        if (AllowsLift(fromCell, *toCell)) LiftUpKite(fromCell, *toCell, posBehindPortal.has_value());
    } else if (std::ranges::all_of(_liftAffectMechs,
                                   [&](const auto* mech) { return mech->AllowsKiteLifting(fromCell); })) {
        MakeKiteLeaveBoard(fromCell);
    }
}

bool KiteMech::AllowsLift(const BoardCell& fromCell, const BoardCell& toCell) const {
    const Tile& kite = *fromCell.fixedTile;
    if (!toCell.fixedTile || Closes(toCell) || toCell.fixedTile->movingLockCount != 0 || kite.movingLockCount != 0)
        return false;
    for (const BoardCell* cell : {&fromCell, &toCell})
        if (cell->tileFixLockCount != 0 || cell->tileMovingLockCount != 0) return false;
    if (Api().TestCellTileSlotOccupied(toCell)) return false;
    for (const IGravityMovingTemporaryAffectMech* mech : _gravityMovingTemporaryAffectMechs)
        if (mech->BlocksGravityMovingTemporary(&kite, fromCell, toCell)) return false;
    return std::ranges::all_of(_liftAffectMechs,
                               [&](const auto* mech) { return mech->AllowsKiteLifting(fromCell, toCell); });
}

void KiteMech::LiftUpKite(BoardCell& fromCell, BoardCell& toCell, bool portalMode) {
    Tile &kite = *fromCell.fixedTile, &tile = *toCell.fixedTile;
    AddInstability();
    Api().AddCellLock(fromCell);
    Api().AddCellLock(toCell);
    KiteSwapProcess& process = _swapProcessPool.GetItem();
    process = {&fromCell, &toCell, &kite, &tile, Api().LevelRoundPassedTime(), portalMode};
    _swapProcesses.push_back(&process);
    Api().OnTileMovingStart(kite, toCell, &fromCell);
    Api().UnfixTileFromCell(kite);
    if (process.toTile) {
        Api().OnTileMovingStart(tile, fromCell, &toCell);
        Api().UnfixTileFromCell(tile);
    }
    if (listener) listener->OnKiteSwapProcessStarted(process);
    Api().ScheduleAction(ACTION_DURATION, [this, &process] { FinishLift(process); });
}

void KiteMech::FinishLift(KiteSwapProcess& process) {
    _swapProcesses.erase(std::ranges::find(_swapProcesses, &process));
    if (listener) listener->OnKiteSwapProcessFinished(process);
    BoardCell &fromCell = *process.fromCell, &toCell = *process.toCell;
    const TileRef kite = process.fromKite, tile = process.toTile;
    _swapProcessPool.ReleaseItem(process);
    const auto arrive = [this](const TileRef& moved, BoardCell& to, const BoardCell& from) {
        Tile* alive = moved.Get();
        if (!alive) return;
        Api().OnTileMovingFinish(*alive, to, &from);
        Api().FixTileInCell(*alive, to);
    };
    arrive(kite, toCell, fromCell);
    arrive(tile, fromCell, toCell);
    Api().RemoveCellLock(toCell);
    Api().RemoveCellLock(fromCell);
    RemoveInstability();
}

/// Another one may come for it.
void KiteMech::MakeKiteLeaveBoard(BoardCell& fromCell) {
    constexpr int CELL_LOCK_TIME = 500;
    Tile& kite = *fromCell.fixedTile;
    if (listener) listener->OnKiteStartedBoardLeaving(kite);
    Api().AddTemporaryCellLock(fromCell, CELL_LOCK_TIME);
    _stock.SetMaxTotal(_stock.MaxTotal() + 1);
    Api().KillTile(kite, true);
}

/// What dies on its way is not put down at the end.
void KiteMech::OnBeforeTileKill(Tile& tile, bool isSilent) {
    OwnTileMech::OnBeforeTileKill(tile, isSilent);
    const auto found =
        std::ranges::find_if(_swapProcesses, [&](const auto* process) { return process->HasTile(tile); });
    if (found == _swapProcesses.end()) return;
    KiteSwapProcess& process = **found;
    if (process.toTile == &tile) {
        process.toTile = nullptr;
        if (listener) listener->OnKiteSwapProcessToTileLost(process);
    } else {
        process.fromKite = nullptr;
        if (listener) listener->OnKiteSwapProcessFromKiteLost(process);
    }
}

// --- Generators

void KiteMech::PerformGeneratorsActions() {
    _generatorsOfPage.clear();
    for (KiteGenerator& generator : _generators)
        if (generator.cell->IsOnActivePage()) _generatorsOfPage.push_back(&generator);
    Api().Random().ShuffleList(_generatorsOfPage);
    for (KiteGenerator* generator : _generatorsOfPage)
        if (generator->isCharged) TryGenerateFromChargedGenerator(*generator);
        else TryChargeGenerator(*generator);
}

/// Draws only where there is room for one more kite, but before it looks at the cell.
void KiteMech::TryChargeGenerator(KiteGenerator& generator) {
    if (!_stock.HasRoomBeside(_chargedGeneratorCount) || !Api().Random().GetBool(_generationProbability) ||
        !TestGeneratorIsGoodForGeneration(generator))
        return;
    AddInstability();
    generator.isCharged = true;
    ++_chargedGeneratorCount;
    if (listener) listener->OnKiteGeneratorCharged(generator);
    Api().ScheduleAction(ACTION_DURATION, [this] { RemoveInstability(); });
}

bool KiteMech::TestGeneratorIsGoodForGeneration(const KiteGenerator& generator) const {
    const BoardCell& cell = *generator.cell;
    const Tile* tile = cell.fixedTile;
    if (tile && (!tile->IsSimpleTile() || tile->movingLockCount != 0 || tile->hitLockCount != 0)) return false;
    if (cell.tileFixLockCount != 0 || cell.tileMovingLockCount != 0) return false;
    return Api().AllowsFixTilesInCell(cell, false, true) &&
           std::ranges::all_of(_liftAffectMechs, [&](const auto* mech) { return mech->AllowsKiteLifting(cell, cell); });
}

/// The kite takes the colour of the tile that it was; in an empty cell chance decides.
void KiteMech::TryGenerateFromChargedGenerator(KiteGenerator& generator) {
    if (!TestGeneratorIsGoodForGeneration(generator)) return;
    BoardCell& cell = *generator.cell;
    generator.isCharged = false;
    generator.isGivingBirth = true;
    if (listener) listener->OnKiteGeneratorUncharged(generator);
    AddInstability();
    Api().AddCellLock(cell);
    int colorId = 0;
    if (cell.fixedTile) {
        colorId = cell.fixedTile->ColorId();
        Api().KillTile(*cell.fixedTile);
    }
    const std::span<const int> colorIds = Api().GeneratorMech().GeneratableColorIds();
    Tile& kite = CreateKite(colorId ? colorId : Api().Random().ChooseFromList(colorIds));
    Api().AddTileOnBoard(kite);
    kite.Move(cell.Pos());
    if (listener) listener->OnKiteBornStarted(kite, cell);
    Api().ScheduleAction(ACTION_DURATION,
                         [this, &generator, kite = TileRef(kite)] { FinishBirth(generator, kite.Get()); });
}

void KiteMech::FinishBirth(KiteGenerator& generator, Tile* kite) {
    BoardCell& cell = *generator.cell;
    --_chargedGeneratorCount;
    generator.isGivingBirth = false;
    if (kite) {
        if (listener) listener->OnKiteBornFinished(*kite, cell);
        Api().FixTileInCell(*kite, cell);
    }
    Api().RemoveCellLock(cell);
    RemoveInstability();
}

bool KiteMech::IsHeld(const BoardCell& cell) const {
    return std::ranges::any_of(_swapProcesses, [&](const auto* process) { return process->HasCell(cell); }) ||
           std::ranges::any_of(_generators, [&](const KiteGenerator& generator) {
               return generator.isGivingBirth && generator.cell == &cell;
           });
}

/// Kites are never left behind, and the next page must have some to offer.
bool KiteMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                          const GridRect& nextPageArea) const {
    if (!_stock.AllowsPageSwitch(currentPageArea, nextPageArea)) return false;
    const auto isOnNextPage = [&](const KiteGenerator& generator) {
        return nextPageArea.HasCell(generator.cell->Pos());
    };
    return std::ranges::any_of(_generators, isOnNextPage) &&
           std::ranges::none_of(_generators, [&](const KiteGenerator& generator) {
               return generator.isCharged && currentPageArea.HasCell(generator.cell->Pos()) && !isOnNextPage(generator);
           });
}

void KiteMech::KeepState(StateKeeper& keeper) {
    OwnTileMech::KeepState(keeper);
    for (KiteGenerator& generator : _generators) keeper.Keep(generator);
    keeper.Keep(_chargedGeneratorCount);
}

} // namespace Quillmont::Match3
