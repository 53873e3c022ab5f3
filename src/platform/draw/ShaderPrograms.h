#pragma once
#include "platform/draw/Shaders.h"

namespace Quillmont::Platform {

/// A shader as the graphics card runs it.
struct ShaderProgram {
    /// Each shader comes in several ways; the bits may be added.
    enum EVariant {
        MASKED = 1,  ///< seen through one channel of a mask's texture
        SHAPE = 2,   ///< writes opacity into all channels
        REDUCED = 4, ///< shows its texture much smaller than it is
        VARIANTS = 8,
    };
    /// The unit of the mask's texture; the picture has 0, textures of materials lie between.
    static constexpr int MASK_UNIT = 7;

    struct Property {
        std::string name;
        MaterialValues::Value preset;
        int place = 0;
        int unit = 0; ///< of textures
    };
    unsigned handle = 0;
    int channel = -1; ///< where the mask's channel goes
    std::vector<Property> properties;

    /// Linked when first used. Throws when the card refuses it.
    static const ShaderProgram& Get(int shader, int variant);

    /// How many views lie side by side in what triangles are cut to; the one in the middle is seen. The software
    /// renderer draws upright rectangles much faster, but not those of a call in which anything is cut.
    static int ViewsAcross();
};

} // namespace Quillmont::Platform
