#pragma once
#include "platform/math/Vector.h"
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Quillmont::Platform {

enum class EKey : std::uint8_t {
    Unknown,
    Back,
    Enter,
    Space,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    Shift,
    Control,
    Alt,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    Count,
};

/// One thing that a finger, the mouse or a key did. Windows and drivers report them alike.
struct InputEvent {
    enum class EKind : std::uint8_t { Down, Move, Up, Cancel, Wheel, KeyDown, KeyUp, Text };
    EKind kind = EKind::Move;
    int finger = 0;     ///< 0 is the mouse or the first finger
    int button = 0;     ///< of the mouse
    Vec2 position = {}; ///< in pixels from the lower left
    float wheel = 0;    ///< steps away from the user
    EKey key = EKey::Unknown;
    std::string text = {}; ///< as typed
    int touch = -1;        ///< its finger's place among those of the frame that hears of it; -1 for none
};

/// A finger on the screen, or the mouse with its first button held.
struct Finger {
    int id = 0;
    Vec2 start, position, movement; ///< movement: since the last frame
    double downAt = 0;              ///< in unscaled time
    bool isNew = false;             ///< went down in this frame
    bool isGone = false;            ///< went up in this frame; the next one no longer has it
    bool isCancelled = false;       ///< taken away by the system: no tap
    bool beganOverUi = false;       ///< a graphic of the user interface caught it
};

/// What happened since the last frame; it stays the same for the whole frame. A press and a release between two frames
/// are both seen.
class Input {
public:
    /// Of the mouse; the first finger counts as button 0.
    static bool ButtonWentDown(int button = 0);
    static bool ButtonWentUp(int button = 0);
    static bool IsButtonHeld(int button = 0);
    static Vec2 PointerPosition(); ///< in pixels from the lower left
    static Vec2 PointerMovement();
    static bool HasPointer(); ///< it was somewhere already
    static float Wheel();

    static bool KeyWentDown(EKey key);
    static bool KeyWentUp(EKey key);
    static bool IsKeyHeld(EKey key);
    static bool AnythingWentDown(); ///< any finger, button or key

    static std::span<const Finger> Fingers();
    /// All of this frame in the order it happened.
    static std::span<const InputEvent> Events();

    /// How far a finger may wander, in pixels, and still tap.
    static float TapRange();

    /// While there is any lock, no finger counts that goes down beside another one.
    static void AddMultiTouchLock();
    static void RemoveMultiTouchLock();

    /// Seen from the next frame on.
    static void Report(InputEvent event);
    /// What is held is taken away, as when the application loses the screen.
    static void CancelAll();
    static void Reset();

private:
    friend class EventSystem;
    static void MarkOverUi(const InputEvent& event);
};

} // namespace Quillmont::Platform
