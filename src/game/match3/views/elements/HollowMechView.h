#pragma once
#include "engine/mechs/covers/HollowMech.h"
#include "game/match3/views/MechView.h"
#include <map>

namespace Quillmont::Game::M3 {

/// Leaves over cells of the board, until something hits them. What lies on the edges of these cells is hidden with
/// them.
class HollowMechView final : public MechViewOf<HollowMech>, public ICellLayerListener, public ITappedMechView {
public:
    using MechViewOf::MechViewOf;

    bool HasElementAtCell(const BoardCell& cell) const { return cell.hasHollow; }
    /// The cell can be seen from now on.
    Event<BoardCell&> ElementRemoveEvent;

    void OnLayerRemoved(BoardCell& cell) override;
    int TapEffectOrder() const override { return UNDER_TILE; }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override { return HasElementAtCell(tapCell); }

private:
    void PerformLoad() override;
    void PerformPostLoad() override;

    std::map<const BoardCell*, M3GfxAnimation*> _views;
    std::vector<IEdgeElementContainsMechView*> _edgeElementViews;
};

} // namespace Quillmont::Game::M3
