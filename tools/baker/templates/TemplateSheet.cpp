#include "baker/templates/TemplateSheet.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/device/Window.h"
#include "platform/draw/Camera.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Scene.h"
#include "platform/scene/Template.h"

namespace Quillmont::Bake {

using namespace Platform;

namespace {

constexpr int SIDE = 132, FRAMES = 5;
constexpr float STEP = 1 / 60.f;
const Color GROUND = {0.41f, 0.27f, 0.50f, 1};

Picture Photograph() {
    const Pixels pixels = GraphicsDevice::ReadScreen();
    Picture picture(pixels.width, pixels.height);
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            const std::uint8_t* from = pixels.At(x, pixels.height - 1 - y);
            picture.Row(y)[x] = 0xff000000u | static_cast<std::uint32_t>(from[0] << 16 | from[1] << 8 | from[2]);
        }
    return picture;
}

bool TouchesEdge(const Picture& picture) {
    const std::uint32_t ground = picture.Row(0)[0];
    const int width = picture.Width(), height = picture.Height();
    for (int i = 0; i < width; ++i)
        for (const std::uint32_t pixel :
             {picture.Row(2)[i], picture.Row(height - 3)[i], picture.Row(i)[2], picture.Row(i)[width - 3]})
            if (pixel != ground) return true;
    return false;
}

/// `seconds` of one state, or of an effect when it has no name.
Picture Film(const Template& made, const std::string& state, float seconds, float view, bool& fits) {
    Scenes::Reset();
    SceneObject& eye = SceneObject::Create("MainCamera");
    eye.GetTransform().SetPosition({0, 0, -10});
    auto& camera = eye.Add<Camera>();
    camera.SetSize(view / 2);
    camera.settings.clears = true;
    camera.settings.clearColor = GROUND;
    SceneObject& object = made.Instantiate();
    object.SetActive(true);
    if (!state.empty()) object.Get<Animator>().Play(state, 0);

    Picture strip(SIDE * FRAMES + FRAMES - 1, SIDE);
    const int steps = std::max(FRAMES, static_cast<int>(seconds / STEP));
    fits = true;
    for (int frame = 0, step = 0; frame < FRAMES; ++frame) {
        for (; step < steps * frame / (FRAMES - 1) - 1; ++step) Loop::RunFrame(STEP, false);
        Loop::RunFrame(STEP, true);
        ++step;
        const Picture picture = Photograph();
        fits = fits && !TouchesEdge(picture);
        strip.DrawOver(picture, frame * (SIDE + 1), 0);
    }
    return strip;
}

Picture FilmWhole(const Template& made, const std::string& state, float seconds) {
    bool fits = false;
    Picture strip;
    for (float view = 1.3f; !fits && view < 14; view *= 1.7f) strip = Film(made, state, seconds, view, fits);
    return strip;
}

} // namespace

std::vector<std::pair<Picture, std::string>> FilmTemplates(const std::vector<std::string>& names) {
    const Window window({.offscreen = true});
    Screen::SetSize({SIDE, SIDE});
    std::vector<std::pair<Picture, std::string>> strips;
    for (const std::string& name : names) {
        const auto made = Assets::Get<Template>(name);
        const auto* animator = made->Prototype().Find<Animator>();
        if (!made->Prototype().IsActive() || !animator || !animator->Controller()) {
            strips.emplace_back(FilmWhole(*made, "", 1), name);
            continue;
        }
        for (const AnimatorState& state : animator->Controller()->states)
            if (state.clip)
                strips.emplace_back(FilmWhole(*made, state.name, state.clip->length / state.speed),
                                    name + " " + state.name);
    }
    Scenes::Reset();
    return strips;
}

} // namespace Quillmont::Bake
