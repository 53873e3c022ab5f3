#include "app/gallery/Exhibits.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

TextStyle Outlined(float size, std::string_view color, std::string_view outline) {
    const auto look = std::make_shared<Material>("Look", "Text");
    look->SetColor("_OutlineColor", ParseHtmlColor(outline));
    look->SetFloat("_OutlineWidth", 0.08f);
    look->SetColor("_ShadowColor", ParseHtmlColor("#3a162673"));
    look->SetFloat("_ShadowY", -0.07f);
    look->SetFloat("_ShadowSoftness", 0.04f);
    TextStyle style = GameText(size, color);
    style.material = look;
    return style;
}

void AddBoxed(Transform& canvas, const char* caption, const char* text, TextStyle style, Vec2 place, Vec2 box) {
    AddFrame(canvas, "frame-inset", place, box + Vec2{40, 40});
    AddText(canvas, text, style, place, box);
    AddCaption(canvas, caption, place + Vec2{0, box.y / 2 + 40});
}

} // namespace

/// Sizes, looks, alphabets, and what happens in boxes.
void TextPage(const GalleryStage& stage) {
    Transform& canvas = stage.canvas;
    AddText(canvas, "Level 42", Outlined(120, "white", "#a92c3f"), {0, 860}, {1000, 150});
    AddText(canvas, "Play on", Outlined(72, "white", "#2b7f3a"), {-270, 730}, {480, 100});
    AddText(canvas, "+150 ✓ ∞", Outlined(72, "#ffe08a", "#7b3b2e"), {270, 730}, {480, 100});

    AddFrame(canvas, "frame-window", {0, 380}, {1000, 520});
    float y = 600;
    for (const float size : {14.f, 18.f, 24.f, 32.f, 44.f, 60.f}) {
        y -= size * 0.7f + 8;
        TextStyle style = GameText(size);
        style.wraps = false;
        AddText(canvas, "Ягоды, 5 ходов - five berries", style, {0, y}, {940, 80});
        y -= size * 0.7f;
    }

    TextStyle running = GameText(34);
    running.tags = true;
    AddBoxed(canvas, "wrapped, with a coloured part",
             "Collect <color=#cf3d4b>ten strawberries</color> before you run out of moves.\nGood luck!", running,
             {-260, -80}, {400, 230});
    running.align = ETextAlign::Left;
    running.place = ETextPlace::Top;
    running.overflow = ETextOverflow::Ellipsis;
    AddBoxed(canvas, "cut with dots, at the upper left",
             "A neighbour with a very long story tells it whether there is room for it or not, and then goes on and on "
             "about the weather, the cat and the price of jam.",
             running, {260, -80}, {400, 230});

    TextStyle fitted = GameText(90);
    fitted.minSize = 10;
    AddBoxed(canvas, "as large as fits", "Short", fitted, {-330, -420}, {240, 120});
    AddBoxed(canvas, "", "A longer text", fitted, {0, -420}, {240, 120});
    AddBoxed(canvas, "", "Quite a lot of words in the very same box", fitted, {330, -420}, {240, 120});

    TextStyle spaced = GameText(40, "#fbe3bf");
    spaced.letterSpacing = 0.15f;
    AddText(canvas, "LETTERS APART", spaced, {0, -570}, {1000, 60});
    AddText(canvas, "Žluťoučký kůň, Fußgänger, ёжик, їжак, £ € ₽ ₴", GameText(40, "#fbe3bf"),
            {0, -650}, {1040, 60});
}

} // namespace Quillmont::App
