/*
 * Keeps the views of things that stand in cells and moves them when a conveyor or a push does. A
 * mech view adds one view per element; the conveyor calls then look up the element in the given
 * cell and tween or push its animation. They answer false if that cell has no element with a view.
 * A move must therefore be asked for while the element can still be found in fromCell.
 */
#pragma once
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/TileViewPulsator.h"
#include <map>

namespace Quillmont::Game::M3 {

/// Something that stands in a cell: it swings when it is pushed, and rides on belts.
class CellElementView {
public:
    CellElementView(M3GfxAnimation& anim, GridCell pos) : _anim(&anim), _pulsator(anim.Display()) { PutIntoCell(pos); }

    /// Null once it was taken.
    M3GfxAnimation* Anim() const { return _anim; }
    // The caller now has to release the animation. PutIntoCell() needs it, so it must not be
    // called afterwards.
    M3GfxAnimation* TakeAnim() { return std::exchange(_anim, nullptr); }
    void PutIntoCell(GridCell pos) { _anim->Display().SetLocalPosition(BoardView::GetCellCenter(pos)); }
    void AddImpulse(GridCell pos, float velX, float velY) {
        _pulsator.AddImpulse(velX, velY, BoardView::GetCellCenter(pos));
    }

private:
    M3GfxAnimation* _anim;
    TileViewPulsator _pulsator;
};

/// The views of such elements by their elements, carried along by conveyors. E is the engine's element; the mech view
/// may take part in the ride.
template<class E>
class CellElementViews : public IConveyorMovableMechView {
public:
    bool TryMoveElementBetweenAdjacentCells(BoardCell& fromCell, BoardCell& toCell) override {
        CellElementView* view = FindView(fromCell);
        if (view) TweenM3Animations::DoTweenMoveToCell(view->Anim()->Display(), toCell.Pos(), RIDE_TIME);
        // The pointer becomes the answer: true if a view was found.
        return view;
    }
    bool TryMoveElementFromEdgeToEdge(BoardCell& fromCell, BoardCell& toCell, GridDir fromDir, GridDir toDir) override {
        CellElementView* view = FindView(fromCell);
        if (!view) return false;
        TweenM3Animations::DoTweenElementBetweenConveyorEdges(view->Anim()->Display(), fromCell.Pos(), toCell.Pos(),
                                                              fromDir, toDir, RIDE_TIME);
        // The ride is played for this move; one between adjacent cells is a plain tween.
        ShowRide(*fromCell.Find<E>(), *view->Anim());
        return true;
    }
    bool TryAddImpulseAtCell(BoardCell& cell, float impulseVelX, float impulseVelY) override {
        CellElementView* view = FindView(cell);
        if (view) view->AddImpulse(cell.Pos(), impulseVelX, impulseVelY);
        return view;
    }
    void OnAllMovingDone() override {}

protected:
    virtual void ShowRide(const E&, M3GfxAnimation& anim) {
        anim.PlayOnce("conveyor", [&anim] { anim.GotoAndStop("idle"); });
    }

    CellElementView& AddView(const E& element, M3GfxAnimation& anim) {
        // An element that already has a view keeps it: try_emplace() then ignores anim, which
        // stays with the caller. The element's cell must be set, as it gives the place.
        return _views.try_emplace(&element, anim, element.cell->Pos()).first->second;
    }
    CellElementView* FindView(const E& element) {
        const auto found = _views.find(&element);
        return found == _views.end() ? nullptr : &found->second;
    }
    CellElementView* FindView(const BoardCell& cell) {
        const E* element = cell.Find<E>();
        return element ? FindView(*element) : nullptr;
    }
    // Erasing does not release the animation, so take it with TakeAnim() first.
    void RemoveView(const E& element) { _views.erase(&element); }
    auto& Views() { return _views; }

private:
    std::map<const E*, CellElementView> _views;
};

} // namespace Quillmont::Game::M3
