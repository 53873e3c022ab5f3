/*
 * Sets up the engine without a visible window, moves its time by hand in steps of 1/60 second and
 * copies the screen into a Picture. Scenes, screen and loop are shared by the whole program, so
 * only one Studio may live at a time.
 */
#include "baker/templates/Studio.h"
#include "platform/device/Screen.h"
#include "platform/draw/Camera.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Bake {

using namespace Platform;

namespace {

constexpr float STEP = 1 / 60.f;
constexpr Color GROUND{0.41f, 0.27f, 0.50f, 1};

} // namespace

Studio::Studio(int width, int height, float view) {
    // Made by the first studio and kept until the program ends; later ones change only the size of
    // the screen.
    static const Window window({.offscreen = true});
    Scenes::Reset();
    Screen::SetSize({static_cast<float>(width), static_cast<float>(height)});
    SceneObject& eye = SceneObject::Create("MainCamera");
    eye.GetTransform().SetPosition({0, 0, -10});
    auto& camera = eye.Add<Camera>();
    // The camera takes half of the visible height.
    camera.SetSize(view / 2);
    camera.settings.clears = true;
    camera.settings.clearColor = GROUND;
}

Studio::~Studio() {
    Loop::Quit();
    Scenes::Reset();
    Loop::Reset();
}

void Studio::Run(float seconds) {
    // Rounds to whole frames: half a second is 30 of them, and less than half a step is none.
    for (int step = static_cast<int>(seconds / STEP + 0.5f); step > 0; --step) Loop::RunFrame(STEP, false);
}

Picture Studio::Photograph() {
    Loop::RunFrame(STEP, true);
    const Pixels pixels = GraphicsDevice::ReadScreen();
    Picture picture(pixels.width, pixels.height);
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            // Rows are read from the last to the first, as the two images count them from opposite
            // ends. Alpha is always set to full.
            const std::uint8_t* from = pixels.At(x, pixels.height - 1 - y);
            picture.Row(y)[x] = 0xff000000u | static_cast<std::uint32_t>(from[0] << 16 | from[1] << 8 | from[2]);
        }
    return picture;
}

} // namespace Quillmont::Bake
