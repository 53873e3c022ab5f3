#pragma once
#include "platform/draw/Renderer.h"
#include "platform/text/Font.h"
#include <string_view>

namespace Quillmont::Platform {

enum class ETextAlign { Left, Center, Right };
enum class ETextPlace { Top, Middle, Bottom };
/// What happens to text that does not fit.
enum class ETextOverflow { Show, Ellipsis, Cut };

/// How a text is set. Lengths are local units (canvas units in a canvas).
struct TextStyle {
    std::shared_ptr<const Font> font;
    /// Outline and shadow: a material with the shader "Text"; widths and offsets are parts of the font size.
    std::shared_ptr<const Material> material;
    float size = 40;
    /// The largest size up to `size`, but not below this, with which the text fits its box; 0 keeps `size`.
    float minSize = 0;
    Color color;
    ETextAlign align = ETextAlign::Center;
    ETextPlace place = ETextPlace::Middle;
    ETextOverflow overflow = ETextOverflow::Show;
    bool wraps = true;
    /// Whether <color=#RRGGBB>...</color> acts. Leave it off for whatever players typed.
    bool tags = false;
    float lineSpacing = 1, letterSpacing = 0; ///< a factor; a part of the size
};

/// A text set into a box. Fill it again when text, style, box or `Font::Version` changed; that allocates nothing once
/// it is warm.
class TextLayout {
public:
    TextLayout();
    TextLayout(TextLayout&&) noexcept;
    TextLayout& operator=(TextLayout&&) noexcept;
    ~TextLayout();

    void Set(std::string_view text, const TextStyle& style, Rect box);

    Vec2 Size() const;      ///< of the set text
    float FontSize() const; ///< after automatic sizing
    int LineCount() const;
    bool Overflows() const; ///< it did not fit the box
    /// Where the next letter would stand, on its line, when the text is set to the left.
    Vec2 End() const;

    /// Called by the renderer that shows it. All fonts share one texture, so that neighbouring texts are one draw call.
    void Draw(Painter& painter, const Matrix& place, PackedColor tint = {}) const;

    /// The size without a box; `maxWidth` above 0 breaks lines there.
    static Vec2 PreferredSize(std::string_view text, const TextStyle& style, float maxWidth = 0);

private:
    struct Work;
    std::unique_ptr<Work> _work;
};

} // namespace Quillmont::Platform
