#pragma once
#include "game/player/economy/Price.h"
#include "game/player/library/HomeLibraries.h"

namespace Quillmont::Game {

/// Skins that are looked at in their places before they are bought.
struct PreviewDecors {
    std::vector<const DecorSkinLibItem*> decors;
    int centerDecorId = 0; ///< what the camera looks at; 0: where it is
    std::string title;     ///< empty: what such a preview is always called
};

/// A skin that the player takes for what a battle pass brings.
struct BPEventDecor {
    const DecorSkinLibItem* decor = nullptr;
    Game::Price price;
};

} // namespace Quillmont::Game
