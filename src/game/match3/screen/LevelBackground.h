#pragma once
#include "game/match3/Names.h"
#include "platform/draw/Camera.h"

namespace Quillmont::Game::M3 {

/// The grove behind the board. It fills the longer side of the screen.
class LevelBackground final {
public:
    explicit LevelBackground(Transform& parent);
    void Fit();

private:
    static constexpr float LONG_SIDE = 20.48f; ///< units
    static constexpr int RENDER_LAYER = 1;     ///< seen by its own camera alone
    Ref<Camera> _camera;
};

} // namespace Quillmont::Game::M3
