#pragma once
#include "game/ui/hud/ISideItems.h"

namespace Quillmont::Game {

/// The one list of the buttons beside the home. It stands here because they come from all rooms.
class SideItemList final : public ISideItems {
public:
    Kinds Left() const override;
    Kinds Right() const override;
};

} // namespace Quillmont::Game
