#pragma once
#include "engine/mechs/moves/SwapMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// Two tiles change places: the one that the player moves passes in front. A swap without a match ends in a wobble.
class SwapMechView final : public MechViewOf<SwapMech>, public ISwapMechListener {
public:
    using MechViewOf::MechViewOf;

    void OnSwapProcessStarted(SwapProcess& process, bool isBackSwap) override;
    void OnSwapProcessFinished(SwapProcess& process) override;
    void OnSwapProcessTileKilled(SwapProcess&) override {}

private:
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
    void AddTile(Sequence& sequence, Tile* tile, const SwapProcess& process, bool isFront) const;
    void ShowFx(const SwapProcess& process) const;

    std::vector<std::pair<const SwapProcess*, Sequence>> _animationsByProcess;
};

} // namespace Quillmont::Game::M3
