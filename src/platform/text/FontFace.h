#pragma once
#include "platform/text/Font.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace Quillmont::Platform {

/// What the libraries know of a font file. All lengths outside are parts of the font size.
struct Font::Face {
    explicit Face(std::vector<std::uint8_t> bytes);
    ~Face();
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    std::vector<std::uint8_t> file;
    FT_FaceRec_* face = nullptr;
    hb_font_t* shaper = nullptr;
    float unit = 1; ///< one unit of the shaper
    float ascent = 0.8f, descent = 0.2f, gap = 0;
    std::uint32_t id = 0; ///< never given twice
};

} // namespace Quillmont::Platform
