#pragma once
#include "platform/text/Font.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace Quillmont::Platform {

/// What the libraries know of a font file. All lengths outside are parts of the font size.
struct Font::Face {
    using Bytes = std::shared_ptr<const std::vector<std::uint8_t>>;
    explicit Face(Bytes bytes, int number = 0);
    ~Face();
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    Bytes file; ///< of one font, or of a collection
    FT_FaceRec_* face = nullptr;
    hb_font_t* shaper = nullptr;
    float unit = 1; ///< one unit of the shaper
    float ascent = 0.8f, descent = 0.2f, gap = 0;
    std::uint32_t id = 0; ///< never given twice
};

} // namespace Quillmont::Platform
