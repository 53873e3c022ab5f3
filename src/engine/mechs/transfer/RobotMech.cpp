/*
 * Moves robots along fixed roads, one cell for each charge, with batteries as the tiles that
 * charge them. One robot at a time is chosen for charging, and the choice moves on when the board
 * is stable. A charged robot runs a chain of scheduled stages: TryStep asks for leave, StartStep
 * locks both cells, the mechs around react, robot and tile change places, and FinishSwapping goes
 * on, stops or ends the road. Two stages may wait for others and are taken up again by
 * OnReactorReadyStateChanged and RetrySwapping.
 */
#include "engine/mechs/transfer/RobotMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/transfer/RobotLevelMech.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {
namespace {

void Read(RobotLevelMech& mech, const LevelBlock& block) {
    mech.maxBatteriesOnBoard = block.Int("maxBatteryOnBoard");
    // The key "c" holds a colour in a battery but the list of cells in a road.
    for (const Base::Json& battery : block.List("batteries"))
        mech.batteries.push_back({block.ToCell(battery["p"]), block.ToColorId(battery["c"])});
    for (const Base::Json& road : block.List("roads")) mech.roads.push_back(block.ToCells(road["c"]));
}

// The three readers share the block format; the first two also add a goal for all roads, found by
// id or by flag.
constexpr BlockReader READERS[] = {{34, ReadBlock<Read>, ReadGoalById<AddGoalForAll<"roads">>},
                                   {44, ReadBlock<Read>, ReadGoalByFlag<AddGoalForAll<"roads">>},
                                   {55, ReadBlock<Read>}};

/// A robot that had to step into its own cell would wait for itself for ever.
bool IsValidRoad(const Robot* robot) {
    const auto& cells = robot->roadCells;
    // Two cells are the least that give a step, and two equal neighbours in the list are refused.
    return cells.size() >= 2 && std::ranges::all_of(cells, &BoardCell::IsEnabled) &&
           std::ranges::adjacent_find(cells) == cells.end();
}

} // namespace

extern const MechKind ROBOT_MECH = MechKindOf<RobotMech>;
extern const LevelDataKind ROBOT_DATA{MakeLevelMech<RobotLevelMech>, READERS};

// Looks ahead from the present cell and skips vertical steps, so a robot that goes down twice and
// then left already gives LEFT. ZERO means that no horizontal step is left.
GridDir Robot::GetNearestHorStepDir() const {
    for (std::size_t i = roadIndex; i + 1 < roadCells.size(); ++i) {
        const GridDir dir = GridDir::FromTo(roadCells[i]->Pos(), roadCells[i + 1]->Pos());
        if (dir == GridDir::LEFT || dir == GridDir::RIGHT) return dir;
    }
    return GridDir::ZERO;
}

// --- Loading

void RobotMech::Load(Level& level) {
    _affectMechs = Api().GetMechsOfType<IRobotAffectMech>();
    _reactMechs = Api().GetMechsOfType<IRobotReactMech>();
    const auto& data = level.GetMech<RobotLevelMech>();
    // Batteries have no total limit, just one for how many are on the board.
    _stock.Load(_stock.NO_LIMIT, data.maxBatteriesOnBoard);
    for (const auto& [pos, colorId] : data.batteries) Api().LoadTileInCell(CreateTile(colorId.value_or(0)), pos);
    for (const std::vector<GridCell>& road : data.roads) {
        Robot& robot = *_robots.emplace_back(&_pool.GetItem());
        for (const GridCell pos : road) robot.roadCells.push_back(Api().GetBoardCell(pos));
    }
}

int RobotMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    if (!MainGoal()) return LevelLoadingResultCode::ROBOT_GOAL_NOT_FOUND;
    // Must come before the lines below: they read the robots' present cells and count steps, and
    // an empty road has no cell and would count as -1.
    if (!std::ranges::all_of(_robots, IsValidRoad)) return LevelLoadingResultCode::INVALID_ROBOT_ROAD_FOUND;
    _stock.PostLoad();
    // Set directly, so the listener is not told of the first choice.
    _robotToCharge = FindNextRobotToCharge(nullptr);
    int stepCount = 0;
    // A road of n cells takes n - 1 steps: roads of 4 and 6 cells give 3 + 5 = 8.
    for (const Robot* robot : _robots) stepCount += static_cast<int>(robot->roadCells.size()) - 1;
    if (_goal.AsksForAll(static_cast<int>(_robots.size()))) _goal.StartFineCount(stepCount);
    return LevelLoadingResultCode::OK;
}

// --- Whose turn it is

bool RobotMech::CanBeCharged(const Robot& robot) const {
    return robot.CurrentCell().IsOnActivePage() && Api().TestActivityAllowedAtCell(robot.CurrentCell());
}

/// Round and round; the present one only when there is no other.
Robot* RobotMech::FindNextRobotToCharge(const Robot* current) const {
    const auto count = _robots.size();
    const auto start =
        current ? static_cast<std::size_t>(std::ranges::find(_robots, current) - _robots.begin()) + 1 : 0;
    for (std::size_t i = 0; i < count; ++i)
        if (Robot* robot = _robots[(start + i) % count]; CanBeCharged(*robot)) return robot;
    return nullptr;
}

void RobotMech::SelectRobot(Robot* robot) {
    // Null is allowed and means that batteries charge nobody for now.
    _robotToCharge = robot;
    if (!robot) return;
    // Set again by the first charge, which lets the turn pass on.
    robot->canBeSwitched = false;
    if (listener) listener->OnRobotSelectedForCharge(*robot);
}

/// A robot that got nothing in its turn keeps the next one, too.
void RobotMech::ReactOnSystemStabilization() {
    if (!_canSwitchRobotsOnStabilization || (_robotToCharge && !_robotToCharge->canBeSwitched)) return;
    _canSwitchRobotsOnStabilization = false;
    Robot* next = FindNextRobotToCharge(_robotToCharge);
    // The present robot was the only one found, so it goes on without the listener hearing of a
    // change.
    if (next == _robotToCharge) return;
    if (_robotToCharge && listener) listener->OnRobotDeselectedForCharge(*_robotToCharge);
    SelectRobot(next);
}

// --- Batteries

void RobotMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    constexpr int CELL_LOCK_TIME = 50;
    if (hit.IsHypo() || !hit.IsStrong()) return;
    // Without a robot to charge the battery is spent all the same.
    if (_robotToCharge) ChargeRobot(*_robotToCharge);
    KillTile(tile, CELL_LOCK_TIME);
}

void RobotMech::ChargeRobot(Robot& robot) {
    if (listener) listener->OnRobotGotCharge(robot);
    robot.canBeSwitched = true;
    ++robot.chargeCount;
    // A moving robot just collects the charge, and FinishSwapping uses it. Three batteries hit
    // together thus start one chain: the first starts a step and the other two wait in chargeCount
    // for the next ones.
    if (robot.isActive) return;
    robot.activationTime = Api().LevelRoundPassedTime();
    // Kept for Deactivate, which updates the road from here on.
    robot.activationRoadIndex = robot.roadIndex;
    robot.isActive = true;
    if (listener) listener->OnRobotActivated(robot);
    UpdateGravityAround(robot, robot.roadIndex);
    TryStep(robot);
}

// --- A step: what stands ahead reacts, then robot and tile change places

IRobotAffectMech* RobotMech::FindRefusal(const BoardCell& from, const BoardCell& to) const {
    const auto found = std::ranges::find_if(_affectMechs, [&](auto* mech) { return !mech->AllowsRobotMove(from, to); });
    return found == _affectMechs.end() ? nullptr : *found;
}

void RobotMech::TryStep(Robot& robot) {
    // A refusal ends the run and drops the charges, but nothing is locked yet, so there is nothing
    // to undo.
    if (FindRefusal(robot.CurrentCell(), robot.NextCell())) Deactivate(robot, true);
    else StartStep(robot);
}

void RobotMech::StartStep(Robot& robot) {
    constexpr int ACTIVATION_TIME = 167;
    // The count and both locks last through all waiting and are given back at the end of
    // FinishSwapping.
    _instability.Add();
    Api().AddCellLock(robot.CurrentCell());
    Api().AddCellLock(robot.NextCell());
    --robot.chargeCount;
    // Holds back the first step until the activation is over. Activated at 1000, it waits 1000 +
    // 167 - 1000 = 167; a step that begins at 1667 gets -500 and starts at once.
    const int delay = robot.activationTime + ACTIVATION_TIME - Api().LevelRoundPassedTime();
    if (delay < 1) TryStartReactions(robot);
    else Api().ScheduleAction(delay, [this, &robot] { TryStartReactions(robot); });
}

void RobotMech::TryStartReactions(Robot& robot) {
    constexpr int REACTIONS_TIME = 350;
    BoardCell &from = robot.CurrentCell(), &to = robot.NextCell();
    // All mechs must be ready before any of them reacts. If one is not, nothing has happened yet
    // and the whole check is made again later.
    robot.isWaitingForReactorsReady =
        !std::ranges::all_of(_reactMechs, [&](auto* mech) { return mech->IsReadyToReactOnRobotMove(from, to); });
    if (robot.isWaitingForReactorsReady) return;
    bool hasReaction = false;
    // Written with |= and not ||, so that every mech reacts, also after one has said yes.
    for (IRobotReactMech* mech : _reactMechs) hasReaction |= mech->ReactOnRobotMove(from, to);
    if (hasReaction) Api().ScheduleAction(REACTIONS_TIME, [this, &robot] { TryStartSwapping(robot); });
    else TryStartSwapping(robot);
}

void RobotMech::OnReactorReadyStateChanged() {
    const auto waiting = std::ranges::find_if(_robots, &Robot::isWaitingForReactorsReady);
    if (waiting != _robots.end()) TryStartReactions(**waiting);
}

/// Its own lock lies on the cell. A cat that is just being born there needs the place a little longer.
bool RobotMech::AllowsSwapping(const BoardCell& nextCell) const {
    if (nextCell.nestingCatProcessCount > 0) return false;
    const Tile* tile = nextCell.fixedTile;
    return (tile && tile->movingLockCount == 0 && nextCell.tileMovingLockCount == 1) ||
           Api().AllowsFixTilesInCell(nextCell, true, false);
}

void RobotMech::TryStartSwapping(Robot& robot) {
    constexpr int SWAP_TIME = 500;
    BoardCell& next = robot.NextCell();
    // If the cell is not ready, the robot stays here with its locks until RetrySwapping finds it
    // by this flag.
    robot.isWaitingForSwappingStart = !AllowsSwapping(next);
    if (robot.isWaitingForSwappingStart) return;
    // Null for a cell without a tile; then the robot moves alone.
    robot.swappingTile = next.fixedTile;
    if (Tile* tile = robot.swappingTile) {
        Api().OnTileMovingStart(*tile, robot.CurrentCell(), &next);
        // The tile belongs to no cell from here until FinishSwapping fixes it in the one the robot
        // leaves.
        Api().UnfixTileFromCell(*tile);
    }
    if (listener) listener->OnRobotSwapProcessStarted(robot);
    Api().ScheduleAction(SWAP_TIME, [this, &robot] { FinishSwapping(robot); });
}

void RobotMech::RetrySwapping(const BoardCell& nextCell) {
    const auto waiting = std::ranges::find_if(_robots, [&](const Robot* robot) {
        return robot->isWaitingForSwappingStart && &robot->NextCell() == &nextCell;
    });
    if (waiting != _robots.end()) TryStartSwapping(**waiting);
}

/// The next step begins before this one lets go, so that the board does not come to rest in between.
void RobotMech::FinishSwapping(Robot& robot) {
    // Taken before roadIndex goes up, after which CurrentCell and NextCell mean other cells.
    BoardCell &from = robot.CurrentCell(), &to = robot.NextCell();
    if (Tile* tile = std::exchange(robot.swappingTile, nullptr)) {
        tile->Move(from.Pos());
        Api().OnTileMovingFinish(*tile, from, &to);
        Api().FixTileInCell(*tile, from);
    }
    ++robot.roadIndex;
    if (listener) listener->OnRobotSwapProcessFinished(robot);
    _goal.AddSteps(1);
    Api().OnCellTileSlotOccupied(to);
    Api().OnCellTileSlotUnoccupied(from);
    // The end of the road comes first: there is no next cell there, so charges that are left over
    // must not start a step.
    if (robot.IsAtRoadEnd()) FinishRoad(robot);
    else if (robot.chargeCount == 0) Deactivate(robot, false);
    else TryStep(robot);
    // A following step has put its own lock on this cell by now, so the cell does not open between
    // the two.
    Api().RemoveCellLock(to);
    Api().RemoveCellLock(from);
    _instability.Remove();
}

void RobotMech::FinishRoad(Robot& robot) {
    constexpr int CELL_LOCK_TIME = 500;
    BoardCell& lastCell = robot.CurrentCell();
    Api().AddTemporaryCellLock(lastCell, CELL_LOCK_TIME);
    // Searched while the robot is still in the list, because the order is counted from its place.
    // Getting the same robot back means that there is no other.
    Robot* next = FindNextRobotToCharge(&robot);
    SelectRobot(next == &robot ? nullptr : next);
    std::erase(_robots, &robot);
    if (listener) listener->OnRobotFinishedRoad(robot);
    Api().OnCellTileSlotUnoccupied(lastCell);
    _goal.AddOne();
}

/// What it did not use is lost.
void RobotMech::Deactivate(Robot& robot, bool withError) {
    // Charges left over after a refusal are dropped here; in the other case there are none.
    robot.chargeCount = 0;
    robot.isActive = false;
    if (listener) listener->OnRobotDeactivated(robot, withError);
    // Covers the whole run, since activation updated just the cells around its start.
    UpdateGravityAround(robot, robot.activationRoadIndex);
}

/// Around all cells of the road from there to where the robot stands.
void RobotMech::UpdateGravityAround(const Robot& robot, std::size_t firstRoadIndex) const {
    std::vector<BoardCell*> cells;
    for (std::size_t i = firstRoadIndex; i <= robot.roadIndex; ++i)
        for (BoardCell* cell : robot.roadCells[i]->EnumerateAroundCells(true)) cells.push_back(cell);
    Api().UpdateAllMechsForCells(cells, true);
}

// --- Tiles that change places with a robot

void RobotMech::OnBeforeTileKill(Tile& tile, bool isSilent) {
    OwnTileMech::OnBeforeTileKill(tile, isSilent);
    const auto swapping = std::ranges::find(_robots, &tile, &Robot::swappingTile);
    // FinishSwapping then finds no tile to put down, and the robot completes its step alone.
    if (swapping != _robots.end()) (*swapping)->swappingTile = nullptr;
}

// The new tile takes over the half-done exchange, so FinishSwapping places it and not the old one.
void RobotMech::OnTileExchanged(Tile& srcTile, Tile& destTile) {
    const auto swapping = std::ranges::find(_robots, &srcTile, &Robot::swappingTile);
    if (swapping == _robots.end()) return;
    (*swapping)->swappingTile = &destTile;
    if (listener) listener->OnRobotSwapProcessSwappingTileExchanged(**swapping);
}

// --- Pages and jets

Robot* RobotMech::FindRobot(const BoardCell& cell) const {
    const auto found =
        std::ranges::find_if(_robots, [&](const Robot* robot) { return &robot->CurrentCell() == &cell; });
    return found == _robots.end() ? nullptr : *found;
}

bool RobotMech::AllowsProgressionPageSwitchByOwnRoundGoals(std::span<Goal* const>, const GridRect& currentPageArea,
                                                           const GridRect& nextPageArea) const {
    // Whatever the goals are, a robot that would be left behind keeps the page.
    return std::ranges::none_of(_robots, [&](const Robot* robot) {
        const GridCell pos = robot->CurrentCell().Pos();
        return IsLeftBehind(pos, currentPageArea, nextPageArea);
    });
}

/// A charge helps while the road ahead is longer than the charges it has; then what blocks the road counts.
void RobotMech::MarkAll(IJetHitCellMarker& marker, bool withSearch) const {
    if (!_robotToCharge) return;
    const Robot& robot = *_robotToCharge;
    std::size_t index = robot.roadIndex;
    IRobotAffectMech* refusal = nullptr;
    // Walks over the steps that are free now, up to the first refusal or the last cell.
    while (index + 1 < robot.roadCells.size()) {
        refusal = FindRefusal(*robot.roadCells[index], *robot.roadCells[index + 1]);
        if (refusal) break;
        ++index;
    }
    // The step under way has already taken its charge from chargeCount, so an active robot counts
    // one more. With 5 free steps, 2 charges and a step under way, 5 > 3 and another battery
    // helps; with 3 free steps it does not, and the refusing mech marks what would clear the way.
    if (static_cast<int>(index - robot.roadIndex) > robot.chargeCount + robot.isActive) Harvest(marker, withSearch);
    else if (refusal)
        refusal->MarkJetHitCellsForRobotMoveAllowance(marker, *robot.roadCells[index], *robot.roadCells[index + 1]);
    if (withSearch) JetUtil::MarkHitCellsForProbableTileSlotUnhides(marker, Api());
}

void RobotMech::MarkToOpen(IJetHitCellMarker& marker, BoardCell& cell) const {
    const Robot* robot = FindRobot(cell);
    if (!robot) throw M3Exception(*this, "robot not found");
    // It is already about to leave the cell, so no hit is needed for that.
    if (robot->isActive) return;
    if (IRobotAffectMech* refusal = FindRefusal(robot->CurrentCell(), robot->NextCell()))
        refusal->MarkJetHitCellsForRobotMoveAllowance(marker, robot->CurrentCell(), robot->NextCell());
    else Harvest(marker, true);
}

// --- Snapshots

void RobotMech::KeepState(StateKeeper& keeper) {
    OwnTileMech::KeepState(keeper);
    keeper.KeepObjects(_robots);
    // The lists of affect and react mechs are left out, as they are filled in Load and stay the
    // same.
    keeper.Keep(_robotToCharge, _canSwitchRobotsOnStabilization);
}

} // namespace Quillmont::Match3
