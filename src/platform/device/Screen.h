#pragma once
#include "base/Event.h"
#include "platform/math/Vector.h"

namespace Quillmont::Platform {

enum class EScreenOrientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation };

/// The screen that the game is shown on, in pixels from the lower left; known without a display too.
class Screen {
public:
    static Vec2 Size();
    static Rect SafeArea();                                  ///< without notches and rounded corners
    static bool IsPortrait() { return Size().x < Size().y; } ///< a square screen is landscape

    /// How the device is held.
    static EScreenOrientation Orientation();
    /// How the game wants to be shown: one orientation, or whatever the device does.
    static EScreenOrientation Wanted();
    static void SetWanted(EScreenOrientation orientation);
    static bool IsAutoRotationOn(); ///< the device's own setting

    static float RefreshRate(); ///< below 1 when it is not known

    /// Size, safe area or orientation are others.
    static Base::Event<>& Changed();

    /// For whoever owns the screen: the window, the driver and tests.
    struct State {
        Vec2 size{1080, 1920};
        Rect safeArea{0, 0, 1080, 1920};
        EScreenOrientation orientation = EScreenOrientation::Portrait;
        bool autoRotation = true;
        float refreshRate = 0;
        bool operator==(const State&) const = default;
    };
    static const State& Get();
    static void Set(const State& state);
    /// Of that size, upright or on its side, safe to the edges but for a notch at the top.
    static void SetSize(Vec2 size, float notch = 0);
};

} // namespace Quillmont::Platform
