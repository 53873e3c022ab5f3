#pragma once
#include "engine/mechs/moves/ShuffleMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

class TileView;

/// No move is left: tiles turn to their neighbours, vanish halfway and come back in other colours.
class ShuffleMechView final : public MechViewOf<ShuffleMech>, public IShuffleMechListener {
public:
    using MechViewOf::MechViewOf;

    void OnShuffleStarted(std::span<Tile* const> tiles) override;
    void OnShuffleFinished() override;
    void OnShuffleFailed() override;

private:
    static constexpr float BEFORE_START = 1.2f; ///< while people read that there is no move
    static constexpr float ANIM_TIME = 0.3f;    ///< of one tile

    struct TileShuffle {
        Tile* tile;
        GridCell swapCell; ///< towards which it moves
        float delay;
    };
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
    TileShuffle* Find(const Tile* tile);
    void StartAnimations();
    static void ShowOut(TileView& view, GridCell target);
    static void ShowIn(TileView& view, GridCell home);

    std::vector<TileShuffle> _tiles;
};

} // namespace Quillmont::Game::M3
