#pragma once
#include "platform/math/Color.h"
#include <vector>

namespace Quillmont::Platform {

class RecordFields;

/// Colours along a way from 0 to 1; colour and alpha have keys of their own, in ascending order.
class Gradient {
public:
    struct ColorKey {
        float at = 0;
        Color color;
        void Fields(RecordFields& fields);
    };
    struct AlphaKey {
        float at = 0;
        float alpha = 1;
        void Fields(RecordFields& fields);
    };
    std::vector<ColorKey> colors; ///< none is white
    std::vector<AlphaKey> alphas; ///< none is 1

    Color At(float place) const;
    /// Keeps the places of the colour keys.
    void SetAllColors(Color color);
    void Fields(RecordFields& fields);
};

} // namespace Quillmont::Platform
