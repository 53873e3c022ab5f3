/*
 * Hides a change of place behind a still picture. Hold draws the cameras into a texture and
 * stretches it over the canvas as its first child; Fade makes it transparent and then destroys it,
 * while Drop removes it at once.
 */
#include "game/app/screens/LastSight.h"
#include "game/shell/AppContent.h"
#include "platform/device/Screen.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

/// All that is shown but the user interface.
std::shared_ptr<RenderTexture> TakePicture(const Camera& userInterface) {
    const Vec2 size = Screen::Size();
    const auto texture = std::make_shared<RenderTexture>("LastSight", size.x, size.y);
    // Walks over a copy, so a camera list that changes during drawing can't upset the loop.
    for (Camera* camera : std::vector(Camera::All())) {
        // Cameras with a target of their own are skipped, so setting null afterwards restores what
        // was there.
        if (camera == &userInterface || camera->Target()) continue;
        camera->SetTarget(texture);
        camera->DrawNow();
        camera->SetTarget(nullptr);
    }
    return texture;
}

} // namespace

void LastSight::Hold() {
    Drop();
    const AppContent& content = AppContent::Get();
    SceneObject& layer = SceneObject::Create("LastSight", &content.UiCanvas().Owner().GetTransform());
    layer.GetTransform().SetAsFirst();
    layer.GetRect().SetAnchors({0, 0}, {1, 1});
    layer.GetRect().SetSizeDelta({0, 0});
    _picture = layer.Add<RawImage>();
    _picture->SetCatchesTouches(false);
    _picture->SetTexture(TakePicture(*content.Cameras().ui));
}

void LastSight::Fade() {
    if (!_picture) return;
    Ui::DOFadeDbg(*_picture, "LastSight::Fade", 0, TIME).OnComplete([picture = _picture] {
        picture->Owner().Destroy();
    });
}

void LastSight::Drop() {
    if (!_picture) return;
    // The tween is stopped first, as its end would destroy the same object.
    Tweens::KillTarget(*_picture);
    _picture->Owner().Destroy();
}

} // namespace Quillmont::Game
