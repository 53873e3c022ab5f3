/*
 * Turns a text into a mesh of letter quads for a box. Set shapes the text once, then ChooseSize
 * breaks it into lines at the size that fits, Cut removes what is still too much, and Build writes
 * the quads; each step needs the results of the one before. Widths and heights are kept as parts
 * of the font size, so other sizes can be tried without shaping again. Draw builds anew when the
 * atlas has started over, and PreferredSize measures without a mesh.
 */
#include "platform/text/TextLayout.h"
#include "platform/draw/Shaders.h"
#include "platform/text/GlyphAtlas.h"
#include "platform/text/TextShaper.h"
#include <numeric>

namespace Quillmont::Platform {
namespace {

/// Boxes are often made from the text's own size: rounding errors must not break its lines.
constexpr float TOLERANCE = 1.0005f;
constexpr float SIZE_STEP = 0.5f;

// A range of glyph indices, `end` not included; an empty line has both equal.
struct Line {
    std::size_t first = 0, end = 0;
    float width = 0; ///< without spaces at its end
};

// A line break does not count as a space; Break leaves it outside the lines.
bool IsSpace(const ShapedGlyph& glyph) { return glyph.letter == ' ' || glyph.letter == '\t' || glyph.letter == 0x3000; }

const Material& PlainText() {
    static const Material material("Text", "Text");
    return material;
}

} // namespace

struct TextLayout::Work {
    TextShaper shaper;
    std::vector<ShapedGlyph> glyphs, dots;
    std::vector<Line> lines;
    Mesh mesh;
    TextStyle style;
    Rect box;
    float size = 0;
    float width = 0; ///< of the widest line, as a part of the font size
    bool breaksWords = false, overflows = false, hasDots = false;
    std::uint32_t atlasVersion = 0;

    float LineHeight() const {
        if (!style.font) return 1;
        const Font::Face& face = style.font->MainFace();
        return (face.ascent + face.descent + face.gap) * style.lineSpacing;
    }
    /// Of all lines, as a part of the font size; the space between lines does not count below the last one.
    float Height() const {
        if (lines.empty() || !style.font) return 0;
        const Font::Face& face = style.font->MainFace();
        // Three lines with ascent 0.8, descent 0.2, gap 0.1 and spacing 1 give 2 * 1.1 + 1 = 3.2.
        return static_cast<float>(lines.size() - 1) * LineHeight() + face.ascent + face.descent;
    }

    void AddLine(std::size_t first, std::size_t end) {
        // Spaces at the end stay in the range but not in the width. The letter spacing behind the
        // last letter does not count either: three advances of 0.5 with 0.1 of spacing in each
        // make 1.4.
        Line line{first, end, 0};
        std::size_t last = end;
        while (last > first && IsSpace(glyphs[last - 1])) --last;
        for (std::size_t i = first; i < last; ++i) line.width += glyphs[i].advance;
        if (last > first) line.width -= style.letterSpacing;
        width = std::max(width, line.width);
        lines.push_back(line);
    }

    /// Breaks lines at `most`, a part of the font size; 0 keeps them.
    void Break(float most) {
        lines.clear();
        width = 0;
        breaksWords = false;
        if (glyphs.empty()) return;
        std::size_t first = 0, wordEnd = 0;
        float length = 0;
        // Fills each line as far as it goes and then steps back to the last word end. With room
        // for 2, advances of 0.5 and `wordEnd` at 3, glyph 4 brings the length to 2.5: the line
        // takes glyphs 0 to 2, and the next starts at 3 with a length of 1.
        for (std::size_t i = 0; i < glyphs.size(); ++i) {
            const ShapedGlyph& glyph = glyphs[i];
            if (glyph.letter == '\n') {
                AddLine(first, i);
                first = wordEnd = i + 1;
                length = 0;
                continue;
            }
            length += glyph.advance;
            // Spaces may hang over the edge without a break. A line keeps at least one glyph,
            // however narrow the box, so the loop gets on.
            if (most > 0 && length - style.letterSpacing > most * TOLERANCE && !IsSpace(glyph) && i > first) {
                // No word has ended since the line began, so the word itself is split before this
                // glyph.
                const bool inWord = wordEnd <= first;
                breaksWords = breaksWords || inWord;
                const std::size_t end = inWord ? i : wordEnd;
                AddLine(first, end);
                first = end;
                length = 0;
                for (std::size_t j = first; j <= i; ++j) length += glyphs[j].advance;
            }
            if (glyph.endsWord) wordEnd = i + 1;
        }
        // A text that ends with a line break gets an empty last line here.
        AddLine(first, glyphs.size());
    }

    // Leaves `lines` and `width` as broken for this size, so the last call must be for the size
    // that is used. A split word counts as not fitting, which makes ChooseSize try smaller letters
    // first.
    bool Fits(float fontSize) {
        Break(style.wraps ? box.width / fontSize : 0);
        return !breaksWords && width * fontSize <= box.width * TOLERANCE &&
               Height() * fontSize <= box.height * TOLERANCE;
    }

    void ChooseSize() {
        size = style.size;
        overflows = !Fits(size);
        if (!overflows || style.minSize <= 0 || style.minSize >= size) return;
        // Of the steps between both sizes, the largest that fits.
        int low = 0, high = static_cast<int>(std::ceil((size - style.minSize) / SIZE_STEP));
        while (low < high) {
            const int middle = std::midpoint(low, high);
            if (Fits(SizeAt(middle))) high = middle;
            else low = middle + 1;
        }
        size = SizeAt(high);
        // The search may have ended on a try at another size, so the lines are broken once more.
        overflows = !Fits(size);
    }
    float SizeAt(int step) const { return std::max(style.minSize, style.size - static_cast<float>(step) * SIZE_STEP); }

    /// Until it fits; no space stays at its end.
    void Shorten(Line& line, float room) const {
        while (line.end > line.first && IsSpace(glyphs[line.end - 1])) --line.end; // its width is without them
        // From here on the glyphs are part of the width and are taken off it. With a width of 1.4,
        // advances of 0.5 and room for 1, one letter goes and 0.9 is left.
        while (line.end > line.first && (line.width > room || IsSpace(glyphs[line.end - 1])))
            line.width -= glyphs[--line.end].advance;
        // The last letter's spacing was taken off before, so removing all letters would leave
        // slightly less than zero.
        line.width = std::max(line.width, 0.f);
    }

    /// Leaves out what lies beyond the box.
    void Cut() {
        // The object serves many texts, so the dots of the one before must go.
        hasDots = false;
        if (!overflows || style.overflow == ETextOverflow::Show || lines.empty()) return;
        const float mostHeight = box.height / size * TOLERANCE, mostWidth = box.width / size * TOLERANCE;
        bool isCut = false;
        // The first line stays even when it is taller than the box.
        while (lines.size() > 1 && Height() > mostHeight) {
            lines.pop_back();
            isCut = true;
        }
        // A line further up that is too wide is shortened without dots.
        hasDots = style.overflow == ETextOverflow::Ellipsis && (isCut || lines.back().width > mostWidth);
        if (hasDots) shaper.Shape("…", style, dots);
        const float dotsWidth = hasDots && !dots.empty() ? dots[0].advance : 0;
        width = 0;
        for (Line& line : lines) {
            // With room for 5 and dots of 0.8, the last line is cut to 4.2 at most, and its width
            // then grows by the dots again, so alignment counts them.
            const float room = mostWidth - (&line == &lines.back() ? dotsWidth : 0);
            Shorten(line, room);
            width = std::max(width, line.width);
        }
        lines.back().width += dotsWidth;
        width = std::max(width, lines.back().width);
    }

    struct Layer {
        float grow = 0, softness = 0; ///< parts of the font size
        Vec2 shift;
        std::optional<Color> color; ///< none: that of each letter
    };

    void AddGlyph(const ShapedGlyph& glyph, Vec2 pen, const Layer& layer) {
        if (!glyph.face) return;
        // The reference is used up before the next call of Find, which may clear the atlas.
        const GlyphAtlas::Glyph& drawn = GlyphAtlas::Find(*glyph.face, glyph.index);
        if (drawn.place.width <= 0) return;
        const Vec2 at = pen + (glyph.offset + layer.shift) * size;
        const Rect place{at.x + drawn.place.x * size, at.y + drawn.place.y * size, drawn.place.width * size,
                         drawn.place.height * size};
        Color color = layer.color ? *layer.color : glyph.color ? *glyph.color : style.color;
        // Shadows and outlines fade together with the text.
        if (layer.color) color.a *= style.color.a;
        // Distances go from 0 to 1 over twice the spread, 0.5 is the edge.
        constexpr float SHARE = static_cast<float>(GlyphAtlas::LETTER) / (2 * GlyphAtlas::SPREAD);
        const auto pack = [](float value) { return static_cast<std::uint16_t>(std::clamp(value, 0.f, 1.f) * 65535); };
        const std::size_t first = mesh.Vertices().size();
        mesh.AddQuad(place, drawn.uv, color);
        for (std::size_t i = first; i < first + 4; ++i) {
            mesh.Vertices()[i].edge = pack(0.5f - layer.grow * SHARE);
            mesh.Vertices()[i].softness = pack(layer.softness * SHARE);
        }
    }

    /// Of the first line, also when there is none.
    float Baseline() const {
        const Font::Face& face = style.font->MainFace();
        // An empty text counts as one line. In a box 100 high from 0, with size 20, ascent 0.8 and
        // descent 0.2, the room is 80, so the baseline in the middle is 100 - 40 - 16 = 44. Text
        // taller than the box makes the room negative and sticks out. The style must have a font.
        const float height = std::max(Height(), face.ascent + face.descent) * size, room = box.height - height;
        const float above = style.place == ETextPlace::Top ? 0 : style.place == ETextPlace::Middle ? room / 2 : room;
        return box.YMax() - above - face.ascent * size;
    }

    void AddLayer(const Layer& layer) {
        const float lineHeight = LineHeight() * size, width = box.width;
        float y = Baseline();
        for (const Line& line : lines) {
            // Negative for a line wider than the box: centred, it then sticks out on both sides.
            const float free = width - line.width * size;
            float x = box.x + (style.align == ETextAlign::Left     ? 0
                               : style.align == ETextAlign::Center ? free / 2
                                                                   : free);
            for (std::size_t i = line.first; i < line.end; ++i) {
                AddGlyph(glyphs[i], {x, y}, layer);
                x += glyphs[i].advance * size;
            }
            if (hasDots && &line == &lines.back())
                for (const ShapedGlyph& dot : dots) {
                    AddGlyph(dot, {x, y}, layer);
                    x += dot.advance * size;
                }
            // y points up, so later lines lie lower.
            y -= lineHeight;
        }
    }

    /// Shadows of all letters, then outlines of all, then the letters: none lies on its neighbour.
    void Build() {
        // Finding the letters of a long text may start the atlas anew: then those found before are gone. A text with
        // more of them than the atlas holds stays as it is.
        for (int attempt = 0; attempt < 2 && (attempt == 0 || atlasVersion != GlyphAtlas::Version()); ++attempt) {
            // Noted before any letter is looked up, so that a restart during this attempt shows as
            // a difference.
            atlasVersion = GlyphAtlas::Version();
            mesh.Clear();
            // The mesh is already empty here, so nothing of an earlier text remains.
            if (lines.empty() || !style.font) return;
            if (style.material) {
                const MaterialValues& look = *style.material;
                const float outline = look.GetFloat("_OutlineWidth");
                const Color shadow = look.GetColor("_ShadowColor", {0, 0, 0, 0});
                if (shadow.a > 0)
                    AddLayer({outline + look.GetFloat("_ShadowWidth"),
                              look.GetFloat("_ShadowSoftness"),
                              {look.GetFloat("_ShadowX"), look.GetFloat("_ShadowY")},
                              shadow});
                if (outline > 0) AddLayer({outline, 0, {}, look.GetColor("_OutlineColor", {0, 0, 0, 1})});
            }
            AddLayer({});
        }
    }
};

TextLayout::TextLayout() : _work(std::make_unique<Work>()) {}
TextLayout::TextLayout(TextLayout&&) noexcept = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;
TextLayout::~TextLayout() = default;

void TextLayout::Set(std::string_view text, const TextStyle& style, Rect box) {
    Work& work = *_work;
    work.style = style;
    work.box = box;
    // The glyphs do not depend on the size chosen below.
    work.shaper.Shape(text, style, work.glyphs);
    work.ChooseSize();
    work.Cut();
    work.Build();
}

Vec2 TextLayout::Size() const { return Vec2{_work->width, _work->Height()} * _work->size; }
float TextLayout::FontSize() const { return _work->size; }
int TextLayout::LineCount() const { return static_cast<int>(_work->lines.size()); }
bool TextLayout::Overflows() const { return _work->overflows; }

// The point behind the last glyph, on the baseline of the last line. Spaces at the end move it on,
// although the line's width leaves them out. Without a font it is the box's corner, without lines
// the start of the first baseline.
Vec2 TextLayout::End() const {
    const Work& work = *_work;
    Vec2 end{work.box.x, work.box.y};
    if (!work.style.font) return end;
    end.y = work.Baseline();
    if (work.lines.empty()) return end;
    end.y -= static_cast<float>(work.lines.size() - 1) * work.LineHeight() * work.size;
    for (std::size_t i = work.lines.back().first; i < work.lines.back().end; ++i)
        end.x += work.glyphs[i].advance * work.size;
    return end;
}

void TextLayout::Draw(Painter& painter, const Matrix& place, PackedColor tint) const {
    // After a restart the old texture areas may show other letters, so the mesh must be renewed
    // before it is drawn.
    if (_work->atlasVersion != GlyphAtlas::Version()) _work->Build();
    painter.Draw(_work->mesh, place, GlyphAtlas::GetTexture().get(), tint, &PlainText());
}

Vec2 TextLayout::PreferredSize(std::string_view text, const TextStyle& style, float maxWidth) {
    // Shared by all calls to reuse its buffers, so calls must not overlap.
    static Work work;
    work.style = style;
    work.shaper.Shape(text, style, work.glyphs);
    // The lines break at `maxWidth` whatever `style.wraps` says; zero or less leaves them whole.
    work.Break(maxWidth > 0 ? maxWidth / style.size : 0);
    return Vec2{work.width, work.Height()} * style.size;
}

} // namespace Quillmont::Platform
