#pragma once
#include "platform/math/Vector.h"

namespace Quillmont::Platform {

/// The keyboard on the screen, where the device has one. Letters come as input events either way.
class Keyboard {
public:
    /// `place`, in pixels from the lower left, stays free of it where that is possible.
    static void Open(Rect place);
    static void Close();
};

} // namespace Quillmont::Platform
