#include "game/match3/screen/LevelBackground.h"
#include "game/match3/gfx/M3ColorItemSet.h"
#include "platform/device/Screen.h"
#include "platform/tween/Tween.h"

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
    _picture->SetSprite(GetSprite("shared-bg"));
    M3GfxTemplate("Level_Leaves").Clone(picture.GetTransform());
    picture.SetRenderLayer(RENDER_LAYER);
    Fit();
}

void LevelBackground::Fit() {
    const Vec2 screen = Screen::Size();
    _camera->SetSize(LONG_SIDE / 2 * screen.y / std::max(screen.x, screen.y));
}

void LevelBackground::SetDimmed(bool isDimmed, float time) {
    Tweens::Tint(*_picture, isDimmed ? *ParseHexColor("#6b4a72") : Color(), time);
}

} // namespace Quillmont::Game::M3
