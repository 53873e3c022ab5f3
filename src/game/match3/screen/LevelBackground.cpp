/*
 * Shows the picture behind the board through a camera that sees only the picture's render layer.
 * The level's order picks the picture, and Fit sets the camera to the screen's shape.
 */
#include "game/match3/screen/LevelBackground.h"
#include "game/match3/gfx/M3ColorItemSet.h"
#include "platform/device/Screen.h"

namespace Quillmont::Game::M3 {

LevelBackground::LevelBackground(Transform& parent) {
    SceneObject& eye = SceneObject::Create("BackgroundCamera", &parent);
    eye.GetTransform().SetLocalPosition({0, 0, -100});
    _camera = eye.Add<Camera>();
    _camera->settings.depth = -10;
    _camera->settings.layers = 1u << RENDER_LAYER;
    _camera->settings.clears = true;
    SceneObject& picture = SceneObject::Create("Background", &parent);
    _picture = picture.Add<SpriteRenderer>();
    ShowFor(1);
    M3GfxTemplate("Level_Leaves").Clone(picture.GetTransform());
    picture.SetRenderLayer(RENDER_LAYER);
    Fit();
}

void LevelBackground::ShowFor(int order) {
    constexpr std::array PICTURES{"shared-bg", "shared-bg-evening", "shared-bg-night", "shared-bg-morning",
                                  "shared-bg-noon"};
    constexpr int LEVELS_IN_ONE = 2;
    // Levels 1 and 2 share the first picture, 3 and 4 the second, and 11 starts over. Orders below
    // 1 count as 1.
    const int turn = std::max(0, order - 1) / LEVELS_IN_ONE;
    _picture->SetSprite(GetSprite(PICTURES[static_cast<std::size_t>(turn) % PICTURES.size()]));
}

void LevelBackground::SetActive(bool isActive) {
    _camera->Owner().SetActive(isActive);
    _picture->Owner().SetActive(isActive);
}

void LevelBackground::Fit() {
    const Vec2 screen = Screen::Size();
    // The size is half the seen height: 10.24 on a screen of 1080 by 1920, and 5.76 on 1920 by
    // 1080, where the width then spans 20.48.
    _camera->SetSize(LONG_SIDE / 2 * screen.y / std::max(screen.x, screen.y));
}

} // namespace Quillmont::Game::M3
