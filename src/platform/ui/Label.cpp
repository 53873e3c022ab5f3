/*
 * Sets text into the rectangle of its object and measures it for the layout above. `Layout` keeps
 * one finished text layout and makes it anew when an input differs; drawing and the questions
 * about the shown text go through it. The preferred sizes and `EndOf` measure separately with the
 * same `Style` and leave it alone.
 */
#include "platform/ui/Label.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {
namespace {

std::shared_ptr<const Font>& DefaultFont() {
    // Never deleted, so it stays usable while other statics are destroyed at exit.
    static auto* font = new std::shared_ptr<const Font>;
    return *font;
}

} // namespace

DECLARE_COMPONENT(Label, Graphic) {
    type.Field("text", &Label::_text)
        .Field("font", &Label::_font)
        .Field("size", &Label::_size)
        .Field("minSize", &Label::_minSize)
        .Field("align", &Label::_align)
        .Field("place", &Label::_place)
        .Field("overflow", &Label::_overflow)
        .Field("wraps", &Label::_wraps)
        .Field("tags", &Label::_tags)
        .Field("lineSpacing", &Label::_lineSpacing)
        .Field("letterSpacing", &Label::_letterSpacing);
}

Label::Label() : Graphic(false) { _colorsItself = true; }

void Label::SetDefaultFont(std::shared_ptr<const Font> font) { DefaultFont() = std::move(font); }

template<class T>
void Label::Change(T& field, T value) {
    if (field == value) return;
    field = std::move(value);
    _changed = true;
    Layouts::Mark(Owner());
}

void Label::SetText(std::string_view text) {
    // Compared as a view, so that setting the same text again builds no string.
    if (text == _text) return;
    _text = text;
    _changed = true;
    Layouts::Mark(Owner());
}

void Label::SetFontSize(float size) { Change(_size, size); }
void Label::SetMinFontSize(float size) { Change(_minSize, size); }
void Label::SetFont(std::shared_ptr<const Font> font) { Change(_font, std::move(font)); }
void Label::SetOverflow(ETextOverflow overflow) { Change(_overflow, overflow); }
void Label::SetWraps(bool wraps) { Change(_wraps, wraps); }
void Label::SetTags(bool act) { Change(_tags, act); }

void Label::SetAlign(ETextAlign align, ETextPlace place) {
    Change(_align, align);
    Change(_place, place);
}

TextStyle Label::Style() const {
    TextStyle style;
    style.font = _font ? _font : DefaultFont();
    style.material = GetMaterial();
    style.size = _size;
    style.minSize = _minSize;
    style.color = GetColor().WithAlpha(1); // the renderer fades the whole
    style.align = _align;
    style.place = _place;
    style.overflow = _overflow;
    style.wraps = _wraps;
    style.tags = _tags;
    style.lineSpacing = _lineSpacing;
    style.letterSpacing = _letterSpacing;
    return style;
}

const TextLayout& Label::Layout() {
    const Rect rect = LocalRect();
    const Color color = GetColor().WithAlpha(1);
    // Rectangle, colour and material are changed outside this class, where `_changed` is not set,
    // so they are compared with those of the last setting. The font version is compared in the
    // same way.
    if (_changed || rect != _setRect || color != _setColor || GetMaterial() != _setMaterial ||
        _setFonts != Font::Version()) {
        _changed = false;
        _setRect = rect;
        _setColor = color;
        _setMaterial = GetMaterial();
        _setFonts = Font::Version();
        _layout.Set(_text, Style(), rect);
    }
    return _layout;
}

float Label::PreferredWidth() const { return TextLayout::PreferredSize(_text, Style()).x; }
float Label::PreferredHeight(float width) const {
    // Without wrapping the width has no say, so 0 is passed.
    return TextLayout::PreferredSize(_text, Style(), _wraps ? width : 0).y;
}
Vec2 Label::EndOf(std::string_view beginning) const {
    // A layout of its own, since setting the beginning into `_layout` would replace the text that
    // is drawn.
    static TextLayout layout;
    layout.Set(beginning, Style(), LocalRect());
    return layout.End();
}

bool Label::Overflows() { return Layout().Overflows(); }
float Label::ShownFontSize() { return Layout().FontSize(); }
int Label::LineCount() { return Layout().LineCount(); }

LayoutWish Label::Wish(EAxis axis) const {
    // The height depends on the breaks at the present width, so it is right only once the width is
    // settled.
    return {0, axis == EAxis::X ? PreferredWidth() : PreferredHeight(LocalRect().width), -1};
}

void Label::Draw(Painter& painter) { Layout().Draw(painter, GetTransform().ToWorld()); }

} // namespace Quillmont::Platform
