/*
 * Pushes SDL events into the queue and checks what an offscreen window makes of them: pointer,
 * fingers, keys, pause and quit. A test queues its events first, then calls Frame, and only then
 * reads Input or Loop. Screen and Input are static state that outlives a test, so the fixture sets
 * both before and after.
 */
#include "platform/SceneFixture.h"
#include "platform/device/Screen.h"
#include "platform/device/Window.h"
#include "platform/input/Input.h"
#include <SDL2/SDL.h>

namespace Quillmont::Platform {
namespace {

/// What the system tells a window arrives as the game's own input.
class WindowTests : public SceneTest {
protected:
    WindowTests() {
        Input::Reset();
        Screen::SetSize({400, 800});
    }
    ~WindowTests() override {
        Screen::SetSize({1080, 1920});
        Input::Reset();
    }

    static void Push(SDL_Event event) { SDL_PushEvent(&event); }
    // x and y are fractions of the window, with y counted downwards as SDL has it.
    static void Touch(Uint32 type, SDL_FingerID finger, float x, float y) {
        SDL_Event event{};
        event.tfinger = {type, 0, 1, finger, x, y, 0, 0, 1, 0};
        Push(event);
    }
    void Frame() {
        // Pumping comes first, so that the frame after it already sees the queued events.
        window.PumpEvents();
        Frames(1);
    }

    Window window{{.offscreen = true}};
};

TEST_F(WindowTests, PointsCountFromTheLowerLeft) {
    int width = 0, height = 0;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    SDL_Event mouse{};
    mouse.button.type = SDL_MOUSEBUTTONDOWN;
    mouse.button.button = SDL_BUTTON_LEFT;
    // A quarter from the left and from the top: 400 / 4 = 100, and 800 - 200 = 600, as y counts
    // upwards in the game.
    mouse.button.x = width / 4;
    mouse.button.y = height / 4;
    Push(mouse);
    Frame();
    EXPECT_TRUE(Input::ButtonWentDown());
    EXPECT_NEAR(Input::PointerPosition().x, 100, 1); // window points are whole numbers
    EXPECT_NEAR(Input::PointerPosition().y, 600, 1);
}

TEST_F(WindowTests, FingersKeepTheirNumbersAndFreeThem) {
    const SDL_FingerID first = 0, second = 77, third = 5;
    Touch(SDL_FINGERDOWN, first, 0.5f, 0.5f);
    Touch(SDL_FINGERDOWN, second, 0.25f, 0.25f);
    Frame();
    ASSERT_EQ(Input::Fingers().size(), 2u);
    EXPECT_EQ(Input::Fingers()[1].id, 1);
    EXPECT_EQ(Input::Fingers()[1].position, Vec2(100, 600));
    // Number 0 is free again once the first finger is up, so the third gets it within the same
    // frame. The second moves by a quarter of 400, which is 100.
    Touch(SDL_FINGERUP, first, 0.5f, 0.5f);
    Touch(SDL_FINGERDOWN, third, 0, 0);
    Touch(SDL_FINGERMOTION, second, 0.5f, 0.25f);
    Frame();
    ASSERT_EQ(Input::Fingers().size(), 3u); // the one that went up is seen once more
    EXPECT_TRUE(Input::Fingers()[0].isGone);
    EXPECT_EQ(Input::Fingers()[1].movement, Vec2(100, 0));
    EXPECT_EQ(Input::Fingers()[2].id, 0);
    EXPECT_TRUE(Input::ButtonWentDown() && Input::ButtonWentUp() && Input::IsButtonHeld());
}

TEST_F(WindowTests, BackKeyPauseAndClosing) {
    SDL_Event key{};
    key.key.type = SDL_KEYDOWN;
    key.key.keysym.sym = SDLK_AC_BACK;
    Push(key);
    SDL_Event minimised{};
    minimised.window.type = SDL_WINDOWEVENT;
    minimised.window.event = SDL_WINDOWEVENT_MINIMIZED;
    Push(minimised);
    Frame();
    EXPECT_TRUE(Input::KeyWentDown(EKey::Back));
    EXPECT_TRUE(Loop::IsPaused());
    SDL_Event quit{};
    quit.type = SDL_QUIT;
    Push(quit);
    Frame();
    EXPECT_TRUE(Loop::IsQuitting());
}

} // namespace
} // namespace Quillmont::Platform
