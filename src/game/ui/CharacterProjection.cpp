/*
 * Draws people through a camera of their own into a texture as large as the screen, and shows in
 * an image the part of it that the image covers on its canvas. The constructor fills gaps in the
 * setup, points camera and image at the shared texture and subscribes to the canvas's draw event,
 * which keeps size and UV right. The destructor undoes this, but leaves the camera alone if it has
 * got another target since.
 */
#include "game/ui/CharacterProjection.h"
#include "game/player/library/ControlLibrary.h"
#include "game/shell/AppContent.h"
#include "platform/device/Screen.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

/// Figures have many fine edges.
int Samples() {
    const ControlClient* control = ControlLibrary::Client();
    return control ? std::max(1, control->antiAliasing) : 1;
}

} // namespace

CharacterProjection::CharacterProjection(RawImage& image, Setup setup)
    : _image(image),
      _setup(std::move(setup)),
      _texture(std::make_shared<RenderTexture>("People", Screen::Size().x, Screen::Size().y, Samples())) {
    const AppContent& content = AppContent::Get();
    if (!_setup.camera) _setup.camera = content.Cameras().uiCharacter;
    if (!_setup.canvas) _setup.canvas = content.UiCanvas();
    if (!_setup.setUp) _setup.setUp = [](Camera& camera) { camera.SetSize(AppContent::Get().Cameras().ui->Size()); };
    Camera& camera = *_setup.camera;
    camera.settings.clears = true;
    camera.settings.clearColor = {0, 0, 0, 0};
    camera.SetTarget(_texture);
    camera.Owner().SetActive(true);
    image.SetTexture(_texture);
    _screenChanged = Canvas::WillDraw().Subscribe([this] {
        // The same texture object is resized, so camera and image need not be pointed at it again.
        if (_texture->Size() != Screen::Size()) _texture->Resize(Screen::Size().x, Screen::Size().y);
        UpdateUv();
    });
    UpdateUv();
}

CharacterProjection::~CharacterProjection() {
    if (_image) _image->SetTexture(nullptr);
    Camera* camera = _setup.camera.TryGet();
    if (!camera || camera->Target() != _texture) return; // somebody else has taken it
    camera->SetTarget(nullptr);
    camera->Owner().SetActive(false);
}

std::shared_ptr<const Texture> CharacterProjection::Still() const {
    // A copy of its own, which later frames leave as it is.
    const auto still = std::make_shared<RenderTexture>("PeopleStill", _texture->Size().x, _texture->Size().y);
    const PlacedTexture everybody{_texture, {0, 0, 1, 1}};
    DrawInto(*still, {1, 1}, {0, 0, 0, 0}, {&everybody, 1});
    return still;
}

void CharacterProjection::UpdateUv() {
    if (!_image || !_setup.camera || !_setup.canvas) return;
    _setup.setUp(*_setup.camera);
    const auto whole = _setup.canvas->Owner().GetRect().WorldCorners();
    const auto part = _image->Owner().GetRect().WorldCorners();
    // With a canvas from (-4, -3) to (4, 3) and an image from (0, -3) to (4, 0), the size is 8 by
    // 6 and the UV rectangle 0.5, 0, 0.5, 0.5.
    const Vec3 size = whole[2] - whole[0], from = part[0] - whole[0], to = part[2] - whole[0];
    _image->SetUvRect({from.x / size.x, from.y / size.y, (to.x - from.x) / size.x, (to.y - from.y) / size.y});
}

} // namespace Quillmont::Game
