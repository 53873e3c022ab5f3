/*
 * Moves tile views along with the engine's gravity processes, one Fall record per process. A start
 * locks the view against other position updates, UpdateM3 places it on each tick, and the finish
 * sets the final place and takes the lock off. Tiles that come from outside the board begin under
 * a masked gate and change to the tile layer once they reach their entry cell. Processes that the
 * engine reports must have a record, or Find throws.
 */
#include "game/match3/views/GravityMechView.h"
#include "engine/core/M3Exception.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/PortalMechView.h"
#include "platform/draw/Canvas.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind GRAVITY_VIEW = MechViewKindOf<GravityMechView>;

void GravityMechView::PerformLoad() {
    ListenTo(_mech.listener, *this);
    M3Juggler::Get().Add(*this);
    // Processes that already run when the view loads have had their start reported to nobody here,
    // so they are taken up now.
    for (GravityMoveProcess* process : _mech.MoveProcesses()) OnGravityMoveProcessStarted(*process);
}

void GravityMechView::PerformPostLoad() {
    _portalView = LevelRoundView::Get().GetMechView<PortalMechView>();
    _reactViews = LevelRoundView::Get().GetMechViewsOfType<IFallReactMechView>();
}

std::vector<GravityMechView::Fall>::iterator GravityMechView::Find(const GravityMoveProcess& process) {
    const auto found = std::find_if(_falls.begin(), _falls.end(), [&](const Fall& f) { return f.process == &process; });
    if (found == _falls.end()) throw M3Exception(_mech, "GravityMechView error!");
    return found;
}

void GravityMechView::OnGravityMoveProcessStarted(GravityMoveProcess& process) {
    TileView* view = TilesView::Get().GetTileViewByModel(process.tile);
    if (!view) throw M3Exception(_mech, "GravityMechView error!", "a tile without a view falls");
    if (process.IsPortal()) view->ShowPortal(0.2f);
    view->AddPositionUpdatingLock();
    // The entry cell is copied, because it must stay the first target even if the process goes on
    // to further cells.
    Fall& fall = _falls.emplace_back(Fall{&process, view, nullptr, process.destCell->boardCell->Pos()});
    // No source cell means that the tile enters from outside the board.
    if (!process.fromCell) {
        fall.gate = &GateAt(fall.entry, process.direction);
        Enter(fall);
    }
    // Places the view at once, so it isn't seen at an old position before the next tick.
    Move(fall, process.tile->Pos());
}

void GravityMechView::OnGravityMoveProcessTileExchanged(GravityMoveProcess& process, Tile&, Tile& destTile) {
    TileView* view = TilesView::Get().GetTileViewByModel(&destTile);
    view->AddPositionUpdatingLock();
    Fall& fall = *Find(process);
    fall.tileView = view;
    // The tile that was swapped in must also be hidden if the entry cell isn't reached yet; gate
    // is null after that.
    if (fall.gate) Enter(fall);
}

void GravityMechView::OnGravityMoveProcessFinished(GravityMoveProcess& process) {
    const auto fall = Find(process);
    // Taken before the erase, which destroys the record but not the view.
    TileView& view = *fall->tileView;
    Move(*fall, process.tile->Pos());
    _falls.erase(fall);
    view.ShowFall(process.TargetDist());
    view.RemovePositionUpdatingLock();
    for (IFallReactMechView* other : _reactViews) other->OnGravityProcessFinished(process);
}

void GravityMechView::OnProcessProlonged(GravityMoveProcess& process) {
    if (process.IsPortal()) {
        Find(process)->tileView->ShowPortal(0.1f);
        if (_portalView && process.fromCell)
            _portalView->ShowPortalIn(process.fromCell->boardCell->Pos().GetEdge(process.fromCell->outDir));
    }
    for (IFallReactMechView* other : _reactViews) other->OnGravityProcessProlonged(process);
}

void GravityMechView::UpdateM3() {
    const float now = M3EngineUpdater::Get().passedTime;
    for (Fall& fall : _falls) Move(fall, fall.process->GetExpectedTilePosition(now));
}

void GravityMechView::Move(Fall& fall, GridPoint pos) {
    fall.tileView->Move(pos);
    if (!fall.gate) return;
    const GridVectorF in = GridPoint(fall.entry.TopLeftNode()) - pos;
    const GridDir dir = fall.process->direction;
    // The product is the distance still to go to the entry cell, in cells. Falling down to row 0,
    // a tile at row -0.4 gives 0.4 and stays under the gate; at row 0 it gives 0 and leaves.
    if (in.deltaRow * static_cast<float>(dir.DeltaRow()) + in.deltaCol * static_cast<float>(dir.DeltaCol()) > 0) return;
    // Something else may have moved the view to another layer meanwhile; it then stays there.
    if (Transform& display = fall.tileView->Display(); display.Parent() == fall.gate)
        BoardView::TransferToTileLayer(display);
    fall.gate = nullptr;
}

void GravityMechView::Enter(Fall& fall) {
    fall.tileView->Display().SetParent(fall.gate, false);
    fall.tileView->ShowIdle(); // as large as its neighbours from the beginning
}

Transform& GravityMechView::GateAt(GridCell entry, GridDir dir) {
    constexpr float LENGTH = 3, WIDTH = 1.5f; // cells
    // Falls with the same entry and direction share a gate, so there is at most one mask for each
    // pair.
    for (const Gate& gate : _gates)
        if (gate.entry == entry && gate.dir == dir) return *gate.area;
    UiRect& area = SceneObject::Create("Gate", &Layers().fig1, SceneObject::EKind::Ui).GetRect();
    area.Owner().Add<Mask>();
    const Vec3 way = BoardView::GetVectorFromDir(dir);
    const Vec2 size = Vec2{way.x != 0 ? LENGTH : WIDTH, way.y != 0 ? LENGTH : WIDTH} * BoardView::CELL_SIZE;
    // The area starts at the outer edge of the entry cell and reaches 3 cells inwards: its middle
    // lies 1 cell beyond the cell's centre. What is still before that edge is cut off by the mask.
    const Vec2 middle = (BoardView::GetCellCenter(entry) + way * ((LENGTH - 1) / 2 * BoardView::CELL_SIZE)).XY();
    // Its origin is that of the board, so that tiles have the same place in it and outside.
    area.SetSize(size);
    // Moves the rectangle through its pivot while its position stays zero. For a fall down into
    // cell (0, 0), size (1.68, 3.36) and middle (0.56, -1.68) give a pivot of about (0.17, 1), so
    // the area hangs from y = 0.
    area.SetPivot({0.5f - middle.x / size.x, 0.5f - middle.y / size.y});
    area.SetLocalPosition({});
    _gates.push_back({entry, dir, area});
    return area;
}

void GravityMechView::PerformClear() {
    for (const Gate& gate : _gates) {
        while (gate.area->ChildCount() > 0) gate.area->Child(0).SetParent(&Layers().fig1);
        // Destroying an object takes its children along, so tile displays still inside were moved
        // out first.
        gate.area->Owner().Destroy();
    }
}

} // namespace Quillmont::Game::M3
