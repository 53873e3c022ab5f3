#include "game/match3/views/GravityMechView.h"
#include "engine/core/M3Exception.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/PortalMechView.h"

namespace Quillmont::Game::M3 {

extern const MechViewKind GRAVITY_VIEW = MechViewKindOf<GravityMechView>;

void GravityMechView::PerformLoad() {
    ListenTo(_mech.listener, *this);
    M3Juggler::Get().Add(*this);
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
    _falls.push_back({&process, view, !process.fromCell, process.destCell->boardCell->Pos()});
    Move(_falls.back(), process.tile->Pos());
}

void GravityMechView::OnGravityMoveProcessTileExchanged(GravityMoveProcess& process, Tile&, Tile& destTile) {
    TileView* view = TilesView::Get().GetTileViewByModel(&destTile);
    view->AddPositionUpdatingLock();
    Find(process)->tileView = view;
}

void GravityMechView::OnGravityMoveProcessFinished(GravityMoveProcess& process) {
    const auto fall = Find(process);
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
    if (!fall.isEntering) return;
    const float way = std::max(std::abs(pos.row - static_cast<float>(fall.entry.row)),
                               std::abs(pos.col - static_cast<float>(fall.entry.col)));
    const GridVectorF in = GridPoint(fall.entry.TopLeftNode()) - pos;
    const GridDir dir = fall.process->direction;
    const bool isInside =
        in.deltaRow * static_cast<float>(dir.DeltaRow()) + in.deltaCol * static_cast<float>(dir.DeltaCol()) <= 0;
    fall.isEntering = !isInside;
    fall.tileView->ShowEntry(isInside ? 1 : std::max(0.0f, 1 - way));
}

} // namespace Quillmont::Game::M3
