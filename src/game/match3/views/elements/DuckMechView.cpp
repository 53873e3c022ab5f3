#include "engine/mechs/tiles/DuckMech.h"
#include "game/match3/views/elements/GuidableTileView.h"

namespace Quillmont::Game::M3 {

/// Ducks rise to the cells that they are brought to.
static constexpr GuidableTileLook DUCK{
    .element = "Duck_Element",
    .receiverMark = "Duck_ReceiverMark",
    .sprites = "duck-",
    .goal = "duck.png",
    .tapSound = "duck_tap",
    .endSound = "duck_destroy",
    .fxColor = {1, 0.875f, 0.224f},
};

extern const MechViewKind DUCK_VIEW = GUIDABLE_TILE_VIEW<DuckMech, DUCK>;

} // namespace Quillmont::Game::M3
