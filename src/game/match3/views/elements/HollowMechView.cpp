/*
 * Covers the hollow cells with leaf pictures from a pool and takes them away again when the engine
 * reports the layer removed. The pictures are kept by cell, from loading until removal. The views
 * of edge elements are looked up in the later post-load step, where the elements around covered
 * cells are hidden. The same list serves on removal to show them again, edge by edge.
 */
#include "game/match3/views/elements/HollowMechView.h"
#include "base/Random.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {
namespace {

class HollowMechGfx final : public MechGfx<HollowMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Hollow_Element"};
    ByActivationM3GfxAnimationPool leavesFx{"Hollow_LeavesFx", 1.2f};
};

} // namespace

extern const MechViewKind HOLLOW_VIEW = MechViewKindOf<HollowMechView, HollowMechGfx>;

void HollowMechView::PerformLoad() {
    for (const BoardCell* cell : _mech.HollowCells()) {
        M3GfxAnimation& anim = HollowMechGfx::Get().elements.GetInstance(Layers().front);
        anim.Display().SetLocalPosition(BoardView::GetCellCenter(cell->Pos()));
        // One of 0, 90, 180 or 270 degrees, since the upper bound of the range is not drawn.
        anim.Display().SetLocalAngles({0, 0, 90.0f * static_cast<float>(Base::Random::Shared().Range(0, 4))});
        anim.GotoAndStop("idle");
        _views.emplace(cell, &anim);
    }
    ListenTo(_mech.listener, *this);
}

void HollowMechView::PerformPostLoad() {
    _edgeElementViews = LevelRoundView::Get().GetMechViewsOfType<IEdgeElementContainsMechView>();
    for (const auto& [cell, anim] : _views)
        for (const GridEdge edge : cell->Pos().EnumerateEdges())
            for (IEdgeElementContainsMechView* view : _edgeElementViews) view->HideElementAtEdge(edge);
}

void HollowMechView::OnLayerRemoved(BoardCell& cell) {
    LevelRoundView& round = LevelRoundView::Get();
    // The cell must still have its picture, so it has to be one that was hollow at loading and has
    // not been removed since.
    const auto found = _views.find(&cell);
    found->second->PlayOnceAndRelease("destroy");
    _views.erase(found);
    ShowBurst(HollowMechGfx::Get().leavesFx.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(cell.Pos()));
    PlayLevelClip("leaf_destroy");

    const GridCell pos = cell.Pos();
    for (const GridDir dir : GridDir::MAIN_4_DIRS) {
        // Beyond the board there is no neighbour, so nothing else holds that edge and its element
        // is shown.
        const BoardCell* other = round.GetBoardCell(pos.GetAdjCell(dir));
        if (other && HasElementAtCell(*other)) continue; // it hides their edge still
        for (IEdgeElementContainsMechView* view : _edgeElementViews) view->ShowElementAtEdge(pos.GetEdge(dir));
    }
    ElementRemoveEvent(cell);
}

} // namespace Quillmont::Game::M3
