/*
 * Opens an SDL window with an OpenGL ES context and drives the program's frames with it. Each
 * round of `Run` drains the event queue through `Parts::Hear`, runs one frame with the time since
 * the last one and swaps the buffers. `Hear` turns mouse, touch, key and text events into `Input`
 * reports, while window events change the screen size or the loop's focus and pause. The SDL
 * handles live in `Parts`, which is shared so that an offscreen window can outlast the `Window`
 * that made it.
 */
#include "platform/device/Window.h"
#include "base/Error.h"
#include "platform/audio/Mixer.h"
#include "platform/device/Screen.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/files/Preferences.h"
#include "platform/input/Input.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include <SDL2/SDL.h>
#include <algorithm>
#include <vector>

namespace Quillmont::Platform {
namespace {

constexpr float SHARE_OF_DISPLAY = 0.85f;
constexpr float PHONE_SHAPE = 9.0f / 16;
constexpr int PAUSED_STEP = 50; ///< milliseconds

[[noreturn]] void Fail(const char* what) { throw Base::Error(std::string(what) + ": " + SDL_GetError()); }

// Letters and function keys are mapped by their distance from the first one, so `EKey` must list A
// to Z and F1 to F12 in unbroken rows: `SDLK_c` is 2 past `SDLK_a` and becomes the value 2 past
// `EKey::A`. Left and right modifiers fall together.
EKey KeyOf(SDL_Keycode code) {
    if (code >= SDLK_a && code <= SDLK_z) return static_cast<EKey>(static_cast<int>(EKey::A) + (code - SDLK_a));
    if (code >= SDLK_F1 && code <= SDLK_F12) return static_cast<EKey>(static_cast<int>(EKey::F1) + (code - SDLK_F1));
    switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return EKey::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        return EKey::Enter;
    case SDLK_SPACE:
        return EKey::Space;
    case SDLK_TAB:
        return EKey::Tab;
    case SDLK_BACKSPACE:
        return EKey::Backspace;
    case SDLK_DELETE:
        return EKey::Delete;
    case SDLK_LEFT:
        return EKey::Left;
    case SDLK_RIGHT:
        return EKey::Right;
    case SDLK_UP:
        return EKey::Up;
    case SDLK_DOWN:
        return EKey::Down;
    case SDLK_HOME:
        return EKey::Home;
    case SDLK_END:
        return EKey::End;
    case SDLK_PAGEUP:
        return EKey::PageUp;
    case SDLK_PAGEDOWN:
        return EKey::PageDown;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT:
        return EKey::Shift;
    case SDLK_LCTRL:
    case SDLK_RCTRL:
        return EKey::Control;
    case SDLK_LALT:
    case SDLK_RALT:
        return EKey::Alt;
    default:
        return EKey::Unknown;
    }
}

// Left is 0 and right is 1; the middle button and any further ones all become 2.
int ButtonOf(Uint8 button) { return button == SDL_BUTTON_LEFT ? 0 : button == SDL_BUTTON_RIGHT ? 1 : 2; }

} // namespace

struct Window::Parts {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::vector<SDL_FingerID> fingers; ///< their places are our numbers; 0 is free

    // The context goes before its window, and SDL itself last. The checks matter when the
    // constructor throws halfway, as either handle may still be null then.
    ~Parts() {
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_Quit();
    }

    // Asks for the drawable size, which on a dense display is larger than the window's size in
    // points. An empty size leaves the screen as it was; when only the display mode is unknown,
    // the new size stands and the refresh rate keeps its old value.
    void ReadScreen() const {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        if (width < 1 || height < 1) return;
        Screen::SetSize({static_cast<float>(width), static_cast<float>(height)});
        SDL_DisplayMode mode;
        if (SDL_GetWindowDisplayMode(window, &mode) != 0) return;
        Screen::State state = Screen::Get();
        state.refreshRate = static_cast<float>(mode.refresh_rate);
        Screen::Set(state);
    }

    /// From window points, which may be larger than pixels.
    Vec2 ToPixels(int x, int y) const {
        int width = 1, height = 1;
        SDL_GetWindowSize(window, &width, &height);
        return FromShare(static_cast<float>(x) / static_cast<float>(width),
                         static_cast<float>(y) / static_cast<float>(height));
    }
    // SDL counts from the top and `Screen` from the bottom, so y is turned over: a share of 0.25
    // on a screen 1000 pixels high gives 750.
    static Vec2 FromShare(float x, float y) { return Screen::Size() * Vec2{x, 1 - y}; }

    // Gives a finger the lowest free place when it is new, or finds the place it already has. Ids
    // are stored plus one because an id may be 0, which marks a free place. With {6, 0, 9}, a new
    // finger 4 is stored as 5 in place 1 and keeps number 1 until it is lifted. A finger that is
    // not found gets a new place at the end.
    int NumberOf(SDL_FingerID finger, bool isNew) {
        for (std::size_t i = 0; i < fingers.size(); ++i)
            if (fingers[i] == (isNew ? 0 : finger + 1)) {
                fingers[i] = finger + 1;
                return static_cast<int>(i);
            }
        fingers.push_back(finger + 1);
        return static_cast<int>(fingers.size()) - 1;
    }

    void Hear(const SDL_Event& event) {
        using enum InputEvent::EKind;
        switch (event.type) {
        case SDL_QUIT:
            Loop::Quit();
            return;
        case SDL_WINDOWEVENT:
            return HearWindow(event.window);
        // SDL also makes mouse events out of touches. They are skipped here and for the buttons,
        // since `HearFinger` reports the same touch already.
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID)
                Input::Report({.kind = Move, .position = ToPixels(event.motion.x, event.motion.y)});
            return;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID)
                Input::Report({.kind = event.type == SDL_MOUSEBUTTONDOWN ? Down : Up,
                               .button = ButtonOf(event.button.button),
                               .position = ToPixels(event.button.x, event.button.y)});
            return;
        case SDL_MOUSEWHEEL:
            Input::Report({.kind = Wheel, .wheel = event.wheel.preciseY});
            return;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            return HearFinger(event.tfinger);
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            // Held keys repeat only for Backspace, so that holding it goes on deleting; for the
            // others just the first press and the release are reported.
            if (!event.key.repeat || event.key.keysym.sym == SDLK_BACKSPACE)
                Input::Report(
                    {.kind = event.type == SDL_KEYDOWN ? KeyDown : KeyUp, .key = KeyOf(event.key.keysym.sym)});
            return;
        case SDL_TEXTINPUT:
            Input::Report({.kind = Text, .text = event.text.text});
            return;
        default:
            return;
        }
    }

    void HearFinger(const SDL_TouchFingerEvent& event) {
        using enum InputEvent::EKind;
        const int number = NumberOf(event.fingerId, event.type == SDL_FINGERDOWN);
        const auto kind = event.type == SDL_FINGERDOWN ? Down : event.type == SDL_FINGERUP ? Up : Move;
        Input::Report({.kind = kind, .finger = number, .position = FromShare(event.x, event.y)});
        // The place is freed only after the report, which still needs the number; the next new
        // finger may then take it.
        if (event.type == SDL_FINGERUP) fingers[static_cast<std::size_t>(number)] = 0;
    }

    void HearWindow(const SDL_WindowEvent& event) const {
        switch (event.event) {
        // SDL sends this one for every change of size, also for those that the program makes
        // itself.
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            return ReadScreen();
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return Loop::SetFocused(true);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            // Releases may go to another window from now on, so whatever is held is cancelled
            // before the loop learns of the lost focus.
            Input::CancelAll();
            return Loop::SetFocused(false);
        case SDL_WINDOWEVENT_MINIMIZED:
            return Loop::SetPaused(true);
        case SDL_WINDOWEVENT_RESTORED:
            return Loop::SetPaused(false);
        default:
            return;
        }
    }
};

Window::Window(const Options& options) {
    // Textures live as long as the context they were made for, so an unseen window is kept for the next one.
    static std::shared_ptr<Parts> unseen;
    // The parts of the first offscreen window are taken as they are, so the title and size in
    // these options have no effect.
    if (options.offscreen && unseen) {
        _parts = unseen;
        return;
    }
    // From here on a throw destroys `_parts`, whose destructor clears up whatever was made so far.
    _parts = std::make_shared<Parts>();
    if (options.offscreen) {
        // Hints of this kind are read by `SDL_Init`, so they have to come before it.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // nobody asks the window whether it was to be closed
    }
    if (SDL_Init(SDL_INIT_VIDEO) != 0) Fail("no display");
    // These apply to windows and contexts made afterwards, so they stand between `SDL_Init` and
    // `SDL_CreateWindow`.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_DisableScreenSaver();

    int width = options.width, height = options.height;
    // One missing measure is enough to replace both. The 1080 stays if the display's bounds cannot
    // be read: the height becomes 918 and the width 516.
    if (width <= 0 || height <= 0) {
        SDL_Rect display{0, 0, 0, 1080};
        SDL_GetDisplayUsableBounds(0, &display);
        height = static_cast<int>(static_cast<float>(display.h) * SHARE_OF_DISPLAY);
        width = static_cast<int>(static_cast<float>(height) * PHONE_SHAPE);
    }
    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    _parts->window =
        SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (!_parts->window) Fail("no window");
    _parts->context = SDL_GL_CreateContext(_parts->window);
    if (!_parts->context) Fail("no OpenGL ES 3");
    // Creating the context has made it current, which setting the interval relies on. 1 waits for
    // the display at each swap, and is used unless the preference says otherwise.
    SDL_GL_SetSwapInterval(Preferences::GetInt("verticalSync", 1));
    GraphicsDevice::Start(options.offscreen);
    // Kept only once everything has succeeded, so a failed start is never handed to the next
    // window.
    if (options.offscreen) unseen = _parts;
    else _parts->ReadScreen();
}

// Gives up this window's share of the parts. Those of an offscreen window stay alive through
// `unseen`.
Window::~Window() = default;

void Window::PumpEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) _parts->Hear(event);
}

void Window::Present() { SDL_GL_SwapWindow(_parts->window); }

void Window::Run() {
    Mixer::Open();
    // Read after the mixer is open, so that the time this takes does not count towards the first
    // frame.
    double last = Time::RealNow();
    while (!Loop::IsQuitting()) {
        PumpEvents();
        // Events are still pumped during a pause, because the one that ends it arrives there.
        // Moving `last` along keeps the pause out of the next frame's step.
        if (Loop::IsPaused()) {
            SDL_Delay(PAUSED_STEP);
            last = Time::RealNow();
            continue;
        }
        const double now = Time::RealNow();
        Loop::RunFrame(static_cast<float>(now - last));
        last = now;
        Present();
        // Where the display does not hold us back, the wanted rate does.
        const double left = 1.0 / std::max(1, Loop::TargetFrameRate()) - (Time::RealNow() - now);
        // At 60 frames a second, a round that took 10 ms leaves about 6.7 ms and sleeps for 6.
        // Shorter rests than 2 ms are skipped, as a delay may last longer than asked.
        if (left > 0.002) SDL_Delay(static_cast<Uint32>(left * 1000));
    }
}

} // namespace Quillmont::Platform
