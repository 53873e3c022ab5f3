#pragma once
#include "game/player/PlayerSubcontroller.h"

namespace Quillmont::Game {

/// Has its place among the player's features and does nothing yet.
class NeedsController final : public PlayerSubcontroller {
public:
    void ReloadData(Save::PlayerData&) override {}
    void Clear() override {}
    void Init() override {}
    void Dispose() override {}
};

} // namespace Quillmont::Game
