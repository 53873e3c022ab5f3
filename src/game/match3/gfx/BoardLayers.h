#pragma once
#include "game/match3/Names.h"

namespace Quillmont::Game::M3 {

/// Where the things of a level lie, from back to front. What lies in one layer is ordered among itself: by the order of
/// its renderers, then by depth.
class BoardLayers final : public Base::Instance<BoardLayers> {
public:
    /// `board` stays at the origin of the world, so that places on the board and in the world are the same.
    explicit BoardLayers(Transform& board);

    Transform& board;
    Transform& back; ///< the cells and what is drawn on them
    Transform& foliageBack;
    Transform& bushBack;
    Transform& fig1; ///< tiles
    Transform& fig2;
    Transform& highFig; ///< what passes over its neighbours
    Transform& front;
    struct {
        Transform& back;
        Transform& fig1;
        Transform& fig2;
        Transform& front;
        Transform& fx;
    } explosion;
    Transform& hider;
    Transform& aboveHider;
};

/// Short for what nearly every view writes.
inline BoardLayers& Layers() { return BoardLayers::Get(); }

} // namespace Quillmont::Game::M3
