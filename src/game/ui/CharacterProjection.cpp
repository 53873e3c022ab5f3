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

CharacterProjection::CharacterProjection(RawImage& image)
    : _image(image),
      _camera(AppContent::Get().Cameras().uiCharacter),
      _texture(std::make_shared<RenderTexture>("People", Screen::Size().x, Screen::Size().y, Samples())) {
    _camera->settings.clears = true;
    _camera->settings.clearColor = {0, 0, 0, 0};
    _camera->SetTarget(_texture);
    _camera->Owner().SetActive(true);
    image.SetTexture(_texture);
    _screenChanged = Canvas::WillDraw().Subscribe([this] {
        if (_texture->Size() != Screen::Size()) _texture->Resize(Screen::Size().x, Screen::Size().y);
        UpdateUv();
    });
    UpdateUv();
}

CharacterProjection::~CharacterProjection() {
    if (_image) _image->SetTexture(nullptr);
    if (!_camera || _camera->Target() != _texture) return; // somebody else has taken it
    _camera->SetTarget(nullptr);
    _camera->Owner().SetActive(false);
}

std::shared_ptr<const Texture> CharacterProjection::Still() const {
    const auto still = std::make_shared<RenderTexture>("PeopleStill", _texture->Size().x, _texture->Size().y);
    const PlacedTexture everybody{_texture, {0, 0, 1, 1}};
    DrawInto(*still, {1, 1}, {0, 0, 0, 0}, {&everybody, 1});
    return still;
}

void CharacterProjection::UpdateUv() {
    if (!_image) return;
    const AppContent& content = AppContent::Get();
    _camera->SetSize(content.Cameras().ui->Size());
    const auto whole = content.UiCanvas().Owner().GetRect().WorldCorners();
    const auto part = _image->Owner().GetRect().WorldCorners();
    const Vec3 size = whole[2] - whole[0], from = part[0] - whole[0], to = part[2] - whole[0];
    _image->SetUvRect({from.x / size.x, from.y / size.y, (to.x - from.x) / size.x, (to.y - from.y) / size.y});
}

} // namespace Quillmont::Game
