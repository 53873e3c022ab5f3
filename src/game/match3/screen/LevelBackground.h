#pragma once
#include "game/match3/Names.h"
#include "platform/draw/Camera.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {

/// The grove behind the board, where the day goes on from level to level. It fills the longer side of the screen.
class LevelBackground final : public Base::Instance<LevelBackground> {
public:
    explicit LevelBackground(Transform& parent);
    /// `order`: of the level, from 1 on.
    void ShowFor(int order);
    void SetActive(bool isActive); ///< nobody sees it between levels
    void Fit();

private:
    static constexpr float LONG_SIDE = 20.48f; ///< units
    static constexpr int RENDER_LAYER = 1;     ///< seen by its own camera alone
    Ref<Camera> _camera;
    Ref<SpriteRenderer> _picture;
};

} // namespace Quillmont::Game::M3
