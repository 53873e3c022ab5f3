#include "engine/mechs/tiles/KeyMech.h"
#include "game/match3/views/elements/GuidableTileView.h"

namespace Quillmont::Game::M3 {

/// Keys fall to the cells that they are brought to.
static constexpr GuidableTileLook KEY{
    .element = "Key_Element",
    .receiverMark = "Key_ReceiverMark",
    .sprites = "key-",
    .goal = "key.png",
    .tapSound = "key_tap",
    .endSound = "key_destroy",
    .fxColor = {0.569f, 0.757f, 0.835f},
};

extern const MechViewKind KEY_VIEW = GUIDABLE_TILE_VIEW<KeyMech, KEY>;

} // namespace Quillmont::Game::M3
