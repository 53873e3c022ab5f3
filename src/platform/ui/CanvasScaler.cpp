/*
 * Sizes a canvas from the pixels it is shown on and fits the camera to it. Every setter and
 * OnEnabled end in Apply, which does nothing while the component is disabled; ApplyAll repeats it
 * for the enabled scalers, which enter and leave a shared list.
 */
#include "platform/ui/CanvasScaler.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

constexpr float UNITS = 0.01f; ///< of the world in one canvas unit

std::vector<CanvasScaler*>& Active() {
    static auto* active = new std::vector<CanvasScaler*>;
    return *active;
}

} // namespace

DECLARE_COMPONENT(CanvasScaler, Component) {
    type.Field("reference", &CanvasScaler::_reference).Field("match", &CanvasScaler::_match);
}

void CanvasScaler::OnEnabled() {
    Active().push_back(this);
    Apply();
}

void CanvasScaler::OnDisabled() { std::erase(Active(), this); }

void CanvasScaler::ApplyAll() {
    // Goes by index and asks for the size anew, since a push_back during Apply would invalidate
    // iterators.
    for (std::size_t i = 0; i < Active().size(); ++i) Active()[i]->Apply();
}

void CanvasScaler::SetReference(Vec2 units) {
    _reference = units;
    Apply();
}

void CanvasScaler::SetMatch(EMatch match) {
    _match = match;
    Apply();
}

void CanvasScaler::FitScreen() {
    _reference = Screen::IsPortrait() ? Vec2{1080, 1920} : Vec2{1920, 1080};
    _match = EMatch::Whole;
    Apply();
}

void CanvasScaler::Apply() {
    const auto* canvas = Owner().Find<Canvas>();
    UiRect* rect = Owner().TryRect();
    if (!canvas || !rect || !IsActiveAndEnabled()) return;
    Camera* camera = canvas->GetCamera();
    const Vec2 pixels = camera ? camera->PixelRect().Size() : Screen::Size();
    const Vec2 scales{pixels.x / _reference.x, pixels.y / _reference.y};
    if (scales.x <= 0 || scales.y <= 0) return; // no screen yet
    // On 1080 x 2400 pixels with a reference of 1080 x 1920 the scales are 1 and 1.25: Whole and
    // Width give 1080 x 2400 units, Height gives 864 x 1920.
    const float scale = _match == EMatch::Width    ? scales.x
                        : _match == EMatch::Height ? scales.y
                                                   : std::min(scales.x, scales.y);
    const Vec2 size = pixels / scale;
    if (size != rect->Size()) rect->SetSize(size);
    rect->SetLocalScale({UNITS, UNITS, UNITS});
    if (!camera) return;
    // Half the canvas height in world units: 2400 units give 12.
    camera->SetSize(size.y * UNITS / 2);
    const Vec3 eye = camera->GetTransform().Position();
    rect->SetPosition({eye.x, eye.y, rect->Position().z});
}

} // namespace Quillmont::Platform
