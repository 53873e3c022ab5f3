/*
 * Opens the faces of a font file with FreeType, ties a HarfBuzz font to each, and finds the face
 * that has a letter. All faces of a collection share one block of bytes. Opening and closing go
 * through one lock, which also guards the shared library handle and the counter for face ids.
 */
#include "platform/text/Font.h"
#include "base/Error.h"
#include "platform/text/FontFace.h"
#include "platform/text/GlyphAtlas.h"
#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ft.h>
#include <mutex>

namespace Quillmont::Platform {
namespace {

constexpr int DRAWN_SIZE = 2 * GlyphAtlas::LETTER;
std::uint32_t changes = 0;

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) throw Base::Error("no fonts: the font library does not start");
        return made;
    }();
    return library;
}

/// Workers read fonts side by side, but the library opens and closes only one at a time.
std::mutex& Gate() {
    // Never deleted, so fonts that are destroyed while the program ends can still lock it.
    static auto* gate = new std::mutex;
    return *gate;
}

} // namespace

Font::Face::Face(Bytes bytes, int number) : file(std::move(bytes)) {
    const std::lock_guard lock(Gate());
    // FreeType reads from these bytes for as long as the face is open and makes no copy; `file`
    // keeps them alive.
    if (FT_New_Memory_Face(Library(), file->data(), static_cast<FT_Long>(file->size()), number, &face) != 0)
        throw Base::Error("no font file");
    if (!FT_IS_SCALABLE(face) || FT_Set_Pixel_Sizes(face, 0, DRAWN_SIZE) != 0) {
        // The destructor does not run when a constructor throws, so the face is closed by hand.
        FT_Done_Face(face);
        throw Base::Error("a font without outlines");
    }
    const auto units = static_cast<float>(face->units_per_EM);
    ascent = static_cast<float>(face->ascender) / units;
    // Font files count the descender downwards as negative; here it becomes a positive length.
    descent = -static_cast<float>(face->descender) / units;
    gap = std::max(0.f, static_cast<float>(face->height) / units - ascent - descent);

    shaper = hb_ft_font_create_referenced(face);
    hb_ft_font_set_load_flags(shaper, FT_LOAD_NO_HINTING);
    // HarfBuzz gives 64ths of a pixel at the drawn size of 96, so 6144 of its units are one font
    // size.
    unit = 1 / (64.f * DRAWN_SIZE);
    static std::uint32_t last = 0;
    id = ++last;
}

Font::Face::~Face() {
    const std::lock_guard lock(Gate());
    // The shaper holds its own reference to the face and gives it back first.
    hb_font_destroy(shaper);
    FT_Done_Face(face);
}

Font::Font(std::string name, std::vector<std::uint8_t> file) : Asset(std::move(name)) {
    const auto bytes = std::make_shared<const std::vector<std::uint8_t>>(std::move(file));
    _faces.push_back(std::make_unique<Face>(bytes));
    // The first face, already open, tells how many the file has.
    for (int number = 1; number < MainFace().face->num_faces; ++number)
        _faces.push_back(std::make_unique<Face>(bytes, number));
}

Font::~Font() = default;

void Font::SetFallbacks(std::vector<std::shared_ptr<Font>> fonts) {
    _fallbacks = std::move(fonts);
    ++changes;
}

const Font::Face* Font::FaceFor(char32_t letter) const {
    // Index 0 is FreeType's sign for a letter the face lacks.
    for (const auto& face : _faces)
        if (FT_Get_Char_Index(face->face, letter) != 0) return face.get();
    return nullptr;
}

std::uint32_t Font::Version() { return changes; }

} // namespace Quillmont::Platform
