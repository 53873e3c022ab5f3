#pragma once
#include "platform/text/TextLayout.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/Layouts.h"
#include <string>

namespace Quillmont::Platform {

/// Text in a canvas, set into the rectangle of its object. Its colour is that of the letters; outlines and shadows keep
/// their own. Touches go through it unless `SetCatchesTouches` says otherwise.
class Label final : public Graphic, public ILayoutWisher {
    COMPONENT(Label)
public:
    Label();

    const std::string& Text() const { return _text; }
    void SetText(std::string_view text);
    /// The font size, or the largest one when a smallest is set.
    float FontSize() const { return _size; }
    void SetFontSize(float size);
    /// Above 0: the largest size that fits the rectangle, down to this one.
    void SetMinFontSize(float size);
    /// None is the default font.
    void SetFont(std::shared_ptr<const Font> font);
    void SetAlign(ETextAlign align, ETextPlace place = ETextPlace::Middle);
    void SetOverflow(ETextOverflow overflow);
    void SetWraps(bool wraps);
    /// Whether tags such as <color=#RRGGBB> act; never for what players typed.
    void SetTags(bool act);

    /// These measure the text as it is now.
    float PreferredWidth() const; ///< on one line, or with the breaks that stand in the text
    float PreferredHeight(float width) const;
    /// Where the letter after this beginning of the text stands, when it is set to the left.
    Vec2 EndOf(std::string_view beginning) const;
    bool Overflows();
    float ShownFontSize(); ///< after automatic sizing
    int LineCount();

    /// For labels that name none.
    static void SetDefaultFont(std::shared_ptr<const Font> font);

private:
    void Draw(Painter& painter) override;
    LayoutWish Wish(EAxis axis) const override;
    TextStyle Style() const;
    const TextLayout& Layout();
    template<class T>
    void Change(T& field, T value);

    std::string _text;
    std::shared_ptr<const Font> _font;
    float _size = 40, _minSize = 0;
    ETextAlign _align = ETextAlign::Center;
    ETextPlace _place = ETextPlace::Middle;
    ETextOverflow _overflow = ETextOverflow::Show;
    bool _wraps = true, _tags = false;
    float _lineSpacing = 1, _letterSpacing = 0;

    TextLayout _layout;
    bool _changed = true;
    Rect _setRect; ///< for which the layout was made
    Color _setColor;
    std::shared_ptr<const Material> _setMaterial;
    std::uint32_t _setFonts = 0;
};

} // namespace Quillmont::Platform
