/*
 * Draws a letter when it is first asked for, turns it into a distance field and puts it into the
 * shared texture. Find looks in the map first; on a miss, FreeType renders the glyph, TakePlace
 * finds room, and the place and texture area are remembered. When the room runs out, StartAnew
 * forgets all letters and raises the version, so references from Find and stored texture areas
 * hold only until then.
 */
#include "platform/text/GlyphAtlas.h"
#include "platform/text/DistanceField.h"
#include <ft2build.h>
#include FT_FREETYPE_H

namespace Quillmont::Platform {
namespace {

struct State {
    std::shared_ptr<Texture> texture;
    std::unordered_map<std::uint64_t, GlyphAtlas::Glyph> glyphs;
    int x = 0, y = 0, rowHeight = 0; ///< letters stand in rows
    std::uint32_t version = 0;

    State() {
        texture = std::make_shared<Texture>("Letters", Pixels(GlyphAtlas::SIDE, GlyphAtlas::SIDE, 1));
        texture->KeepPixels();
    }
};

State& Shared() {
    static auto* state = new State;
    return *state;
}

// The old pixels stay in the texture until new letters are written over them.
void StartAnew(State& state) {
    state.glyphs.clear();
    state.x = state.y = state.rowHeight = 0;
    ++state.version;
}

/// The lower left corner of a free place.
std::pair<int, int> TakePlace(State& state, int width, int height) {
    // At x = 2000 a letter 60 wide would end beyond 2048, so it opens a new row above the tallest
    // letter of the last one.
    if (state.x + width > GlyphAtlas::SIDE) {
        state.x = 0;
        state.y += std::exchange(state.rowHeight, 0);
    }
    if (state.y + height > GlyphAtlas::SIDE) StartAnew(state);
    state.rowHeight = std::max(state.rowHeight, height);
    return {std::exchange(state.x, state.x + width), state.y};
}

Pixels ToPixels(const FT_Bitmap& bitmap) {
    const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    Pixels pixels(width, height, 1);
    // FreeType's rows come from the top, while row 0 here is the lowest. Rows are copied one by
    // one because the pitch may be larger than the width.
    for (int row = 0; row < height; ++row)
        std::memcpy(pixels.At(0, height - 1 - row), bitmap.buffer + row * bitmap.pitch, bitmap.width);
    return pixels;
}

} // namespace

const std::shared_ptr<Texture>& GlyphAtlas::GetTexture() { return Shared().texture; }
std::uint32_t GlyphAtlas::Version() { return Shared().version; }

const GlyphAtlas::Glyph& GlyphAtlas::Find(const Font::Face& font, std::uint32_t index) {
    State& state = Shared();
    // Face 3 and glyph 36 give 3 * 2^32 + 36. As ids are not reused, a new face cannot find the
    // letters of one that is gone.
    const std::uint64_t key = static_cast<std::uint64_t>(font.id) << 32 | index;
    if (const auto found = state.glyphs.find(key); found != state.glyphs.end()) return found->second;

    const FT_GlyphSlot slot = font.face->glyph;
    const bool isDrawn = FT_Load_Glyph(font.face, index, FT_LOAD_NO_HINTING) == 0 &&
                         FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) == 0 && slot->bitmap.width > 0;
    // Spaces and glyphs that fail to draw are remembered as empty, so they are not tried again.
    if (!isDrawn) return state.glyphs[key] = {};

    const Pixels pixels = MakeDistanceField(ToPixels(slot->bitmap), SPREAD);
    const auto [x, y] = TakePlace(state, pixels.width, pixels.height);
    state.texture->Change(x, y, pixels);
    const auto area = [&pixels](float left, float bottom, int scale) {
        return Rect{left / static_cast<float>(scale), bottom / static_cast<float>(scale),
                    static_cast<float>(pixels.width) / static_cast<float>(scale),
                    static_cast<float>(pixels.height) / static_cast<float>(scale)};
    };
    // The glyph is drawn at twice LETTER, hence the halves. With its top at 70 and 72 rows, the
    // bottom is -1; less the spread of 8 and divided by 48, that gives -0.1875.
    const float left = static_cast<float>(slot->bitmap_left) / 2,
                bottom = static_cast<float>(slot->bitmap_top - static_cast<int>(slot->bitmap.rows)) / 2;
    // Entered after TakePlace, which may have emptied the map.
    Glyph& glyph = state.glyphs[key];
    glyph.place = area(left - SPREAD, bottom - SPREAD, LETTER);
    glyph.uv = area(static_cast<float>(x), static_cast<float>(y), SIDE);
    return glyph;
}

} // namespace Quillmont::Platform
