#pragma once
#include "engine/mechs/boosts/LineMech.h"
#include "game/match3/views/MechView.h"
#include <unordered_set>

namespace Quillmont::Game::M3 {

/// Shows how a line goes off: it bursts, its halves fly apart, and what they pass pops.
class LineMechView final : public MechViewOf<LineMech>,
                           public ILineMechListener,
                           public ITileDestroyingMechView,
                           public ITileFxColorProvideMechView {
public:
    using MechViewOf::MechViewOf;

    void OnLineWaveProcessStarted(BoardCell& epicenter, LineWaveProcess& process) override;
    void OnLineTileBlow(GridCell epicenter, bool maulMode) override;
    void OnLineWaveProcessDone(LineWaveProcess& process, BoardCell& endCell) override;
    void OnLineWaveProcessHitCell(BoardCell& hitCell, GridDir dir, LineWaveProcess& process) override;

    int ViewDestroyOrder() const override { return ViewDestroyOrder::BOOST_TILE; }
    TileDestruction TryShowDestroyTile(Tile& tile) override;
    Color GetFxColorByTile(const Tile&) const override { return {1, 0.953f, 0.427f}; }

private:
    struct Part {
        M3GfxAnimation* anim;
        Tween flight;
    };
    void PerformLoad() override { ListenTo(_mech.listener, *this); }

    std::unordered_map<const LineWaveProcess*, Part> _linePartsByProcess;
    std::unordered_set<const Tile*> _tilesForDestroy; ///< in cells that a wave has reached
};

} // namespace Quillmont::Game::M3
