/*
 * Keeps the pipes on the edges between cells and answers which steps they block. The level's block
 * data yields edges, which Load turns into bits on the joints at cell corners; each pipe is stored
 * at both of its ends. Straight steps are judged by the edge alone, diagonal ones by the joint
 * they pass and by the ways around it. Strong hits, robots and route clearing all end in
 * DestroyPipe, which changes the joints first, then tells the listener and subscribers, and last
 * asks for gravity routes to be looked at again.
 */
#include "engine/mechs/covers/PipeMech.h"
#include "base/ScopeGuard.h"
#include "base/Text.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"
#include "engine/mechs/gravity/GravityMech.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {
namespace {

class PipeLevelMech : public BaseLevelMech {
public:
    std::vector<GridEdge> pipeEdges;
};

void ReadV22(PipeLevelMech& mech, const LevelBlock& block) {
    constexpr int VERTICAL = 2;
    for (const Base::Json& pipe : block.List("pipes")) {
        const GridCell pos = block.ToCell(pipe["p"]);
        // A pipe lies on the left or the top side of its cell, so one on the right side is written
        // as the left side of the next cell.
        mech.pipeEdges.push_back(LevelBlock::ToInt(pipe["o"]) == VERTICAL ? pos.LeftEdge() : pos.TopEdge());
    }
}

void ReadV61(PipeLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& pipe : block.List("pipes")) {
        const int index = LevelBlock::ToInt(pipe);
        // With 40 edges the indices 0 to 39 pass, while 40 and -1 are refused.
        if (index < 0 || index >= block.BoardArea().EdgeCount())
            block.Refuse("invalid edge index: " + Base::ToText(index));
        mech.pipeEdges.push_back(block.BoardArea().GetEdgeByIndex(index));
    }
}

constexpr BlockReader READERS[] = {{22, ReadBlock<ReadV22>}, {61, ReadBlock<ReadV61>}};

} // namespace

extern const MechKind PIPE_MECH = MechKindOf<PipeMech>;
extern const LevelDataKind PIPE_DATA{MakeLevelMech<PipeLevelMech>, READERS};

void PipeMech::Load(Level& level) {
    // The joints must exist before the first SetPipe, which writes into two of them, and their
    // order must match the index worked out in JointAt.
    for (const GridNode node : Api().BoardArea().Nodes()) _joints.push_back({node});
    for (const GridEdge edge : level.GetMech<PipeLevelMech>().pipeEdges) SetPipe(edge, true);
    _routeManager = &Api().FindMech<GravityMech>()->Routes();
}

// --- Pipes and joints

PipeJoint& PipeMech::JointAt(GridNode node) {
    // A row of n cells has n + 1 corners. With the area starting at row 0, column 0 and 9 columns
    // wide, node (2, 3) is at 2 * 10 + 3 = 23.
    const GridRect& area = Api().BoardArea();
    return _joints[static_cast<std::size_t>((node.row - area.row) * (area.colCount + 1) + node.col - area.col)];
}

bool PipeMech::HasPipe(GridEdge edge) const {
    return JointAt(edge.Node1()).pipes & (edge.isVertical ? PipeJoint::DOWN : PipeJoint::RIGHT);
}

// HasPipe reads only the first end, but diagonal checks read all sides of a joint, so both ends
// must change together. Other pipes at the joint stay: 3 (DOWN and RIGHT) without RIGHT leaves 1.
void PipeMech::SetPipe(GridEdge edge, bool isThere) {
    const auto set = [isThere](PipeJoint& joint, int pipe) {
        joint.pipes = isThere ? joint.pipes | pipe : joint.pipes & ~pipe;
    };
    set(JointAt(edge.Node1()), edge.isVertical ? PipeJoint::DOWN : PipeJoint::RIGHT);
    set(JointAt(edge.Node2()), edge.isVertical ? PipeJoint::UP : PipeJoint::LEFT);
}

void PipeMech::DestroyPipe(GridEdge edge, BoardCell& adjCell1, BoardCell& adjCell2) {
    SetPipe(edge, false);
    if (listener) {
        listener->OnJointChanged(JointAt(edge.Node1()));
        listener->OnJointChanged(JointAt(edge.Node2()));
    }
    PipeDestroyed(edge);
    if (listener) listener->OnPipeDestroy(edge);
    // Diagonal ways past either end of the pipe may open too. For a vertical pipe between (2, 3)
    // and (2, 4) the cells above and below both are added, six in all if none is off the board.
    std::vector<BoardCell*> cells = {&adjCell1, &adjCell2};
    for (const BoardCell* cell : {&adjCell1, &adjCell2})
        for (BoardCell* near : {edge.isVertical ? cell->UpCell() : cell->RightCell(),
                                edge.isVertical ? cell->DownCell() : cell->LeftCell()})
            if (near) cells.push_back(near);
    Api().OnGravityRouteAffected(cells);
}

void PipeMech::ReactOnDirectionHit(BoardCell& from, BoardCell& to, Hit& hit) {
    const GridEdge edge(from.Pos(), to.Pos());
    if (!HasPipe(edge)) return;
    if (from.hasHollow || to.hasHollow || from.hasJam || to.hasJam) return; // nobody sees the pipe
    hit.Stop();
    // A weak hit ends its whole wave here. A strong one breaks the pipe, unless it is
    // hypothetical, which must leave the board as it is.
    if (!hit.IsStrong()) hit.StopParentWave();
    else if (!hit.IsHypo()) DestroyPipe(edge, from, to);
}

bool PipeMech::ReactOnRobotMove(BoardCell& from, BoardCell& to) {
    if (!HasPipeBetween(from, to)) return false;
    DestroyPipe({from.Pos(), to.Pos()}, from, to);
    return true;
}

void PipeMech::RemoveGravityRouteAffectionAtCell(BoardCell& cell) {
    for (BoardCell* near : {cell.UpCell(), cell.LeftCell(), cell.RightCell(), cell.DownCell()}) {
        if (!near) continue;
        const GridEdge edge(cell.Pos(), near->Pos());
        if (HasPipe(edge)) DestroyPipe(edge, cell, *near);
    }
}

// --- Ways

bool PipeMech::TestPassageBlockedByPipe(const BoardCell& from, const BoardCell& to) const {
    const GridVector way = to.Pos() - from.Pos();
    if (way.ManhattanMagnitude() == 1) return HasPipe({from.Pos(), to.Pos()});
    if (M3Math::Abs(way.deltaRow) != 1 || M3Math::Abs(way.deltaCol) != 1) return false;
    // The larger row and column name the shared corner: (2, 3) to (3, 4) and (2, 4) to (3, 3) both
    // pass node (3, 4). A pipe that merely ends there blocks the way only if there is no detour.
    const PipeJoint& joint =
        JointAt({M3Math::Max(from.Pos().row, to.Pos().row), M3Math::Max(from.Pos().col, to.Pos().col)});
    return joint.pipes != 0 && (joint.BlocksDiagonal(way.deltaRow == way.deltaCol) || !HasDetour(from, to));
}

// Either of the two corner cells will do, but both legs through it must be open. The legs are
// straight steps, which TestPassageBlockedByPipe answers without coming back here.
bool PipeMech::HasDetour(const BoardCell& from, const BoardCell& to) const {
    const auto isOpen = [&](const BoardCell* corner) {
        return _routeManager->TestRouteAllowed(&from, corner, EMovingType::Default) &&
               _routeManager->TestRouteAllowed(corner, &to, EMovingType::Default);
    };
    const bool isToTheRight = to.Pos().col > from.Pos().col, isDownwards = to.Pos().row > from.Pos().row;
    return isOpen(isToTheRight ? from.RightCell() : from.LeftCell()) ||
           isOpen(isDownwards ? from.DownCell() : from.UpCell());
}

void PipeMech::OnGravityRouteAffected(BoardCell& cell) {
    // The call below may lead back here for the neighbours; the flag keeps the request from
    // running on from cell to cell.
    if (_isRedispatching) return;
    const Base::ScopedValue redispatching(_isRedispatching, true);
    const NearCells near = cell.EnumerateAdjCells();
    Api().OnGravityRouteAffected(std::span(near.begin(), near.end()));
}

void PipeMech::KeepState(StateKeeper& keeper) { keeper.Keep(_joints); }

} // namespace Quillmont::Match3
