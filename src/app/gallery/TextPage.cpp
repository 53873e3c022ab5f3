/*
 * Fills a page of cards that show how text is drawn: outlined, in five sizes, wrapped, shortened,
 * fitted to a box, aligned, spaced and in several alphabets. TextPage adds the cards in order and
 * either hands one to a helper or writes on it directly. What differs between texts is mostly the
 * TextStyle, which starts from GameText and has single fields changed. Several texts may share one
 * style, so a field keeps its value until it is set again.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Exhibits.h"
#include "app/gallery/Gallery.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr Vec2 BOX{430, 190};

// Makes a new material on each call, so that one text's outline colour does not change another's.
// The returned style holds the shared pointer and so keeps the material alive.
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

void AddLooks(UiRect& card) {
    AddText(card, "Level 42", Outlined(76, "white", "#a92c3f"), {0, 48}, {460, 100});
    AddText(card, "Play on", Outlined(52, "white", "#2b7f3a"), {-120, -50}, {240, 80});
    AddText(card, "+150 ✓ ∞", Outlined(48, "#ffe08a", "#7b3b2e"), {115, -50}, {240, 80});
}

void AddSizes(UiRect& card) {
    float y = 92;
    for (const float size : {14.f, 18.f, 24.f, 32.f, 42.f}) {
        // A line takes 1.2 times its size, half above its centre and half below, with a gap of 4
        // before it. Size 14 moves y from 92 to 79.6, draws there and leaves 71.2; size 18 is then
        // drawn at 56.4.
        y -= size * 0.6f + 4;
        AddText(card, "Ягоды, five berries", GameText(size), {0, y}, {460, 60});
        y -= size * 0.6f;
    }
}

void AddPlaces(UiRect& card) {
    for (const ETextAlign align : {ETextAlign::Left, ETextAlign::Center, ETextAlign::Right})
        for (const ETextPlace place : {ETextPlace::Top, ETextPlace::Middle, ETextPlace::Bottom}) {
            TextStyle style = GameText(30);
            style.align = align;
            style.place = place;
            constexpr const char* NAMES[3][3] = {
                {"top left", "left", "low left"}, {"top", "middle", "bottom"}, {"top right", "right", "low right"}};
            // The enum values are the indices, so NAMES relies on both enums counting from 0 in
            // the order of the loops. All nine texts share one box, and only align and place keep
            // them apart.
            AddText(card, NAMES[static_cast<int>(align)][static_cast<int>(place)], style, {}, BOX);
        }
}

void AddFitted(UiRect& card) {
    TextStyle style = GameText(80);
    style.minSize = 10;
    float x = -155;
    for (const char* text : {"Short", "A longer text", "Quite a lot of words in the very same box"}) {
        AddFrame(card, "frame-slot", {x, 0}, {145, 150});
        AddText(card, text, style, {x, 0}, {125, 130});
        x += 155;
    }
}

void AddSpaced(UiRect& card) {
    TextStyle style = GameText(34);
    style.letterSpacing = 0.2f;
    AddText(card, "LETTERS APART", style, {0, 70}, BOX);
    style.letterSpacing = -0.06f;
    AddText(card, "letters close together", style, {0, 30}, BOX);
    // Without this reset the two texts about line spacing would keep the tight letters too.
    style.letterSpacing = 0;
    style.lineSpacing = 0.75f;
    AddText(card, "lines close\ntogether", style, {-110, -50}, BOX);
    style.lineSpacing = 1.4f;
    AddText(card, "lines\napart", style, {120, -50}, BOX);
}

} // namespace

/// Sizes, looks, alphabets, and what happens in boxes.
void TextPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {520, 310}, Cards::ELook::Light);
    AddLooks(cards.Add("Outlines and shadows"));
    AddSizes(cards.Add("Sharp at every size"));

    constexpr std::string_view STORY =
        "A neighbour with a <color=#cf3d4b>very long story</color> tells it whether there is room for it or not, and "
        "then goes on and on about the weather, the <color=#2b7f3a>cat</color> and the price of jam.";
    TextStyle running = GameText(34);
    running.tags = true;
    AddText(cards.Add("Wrapped, with coloured parts"),
            "Collect <color=#cf3d4b>ten strawberries</color> before you run out of moves.\nGood luck!", running, {},
            BOX);
    running.align = ETextAlign::Left;
    running.place = ETextPlace::Top;
    running.overflow = ETextOverflow::Ellipsis;
    AddText(cards.Add("Too long: ends in dots"), STORY, running, {}, BOX);
    // Same text, box and style as the card before, so that only the overflow differs.
    running.overflow = ETextOverflow::Cut;
    AddText(cards.Add("Too long: the rest is left out"), STORY, running, {}, BOX);

    AddFitted(cards.Add("As large as fits"));
    AddPlaces(cards.Add("Nine places"));
    AddSpaced(cards.Add("Spacing"));
    AddText(cards.Add("Alphabets and signs"),
            "Žluťoučký kůň, Fußgänger, ёжик, їжак\n£ € ₽ ₴ № « » … × ✓ ∞",
            GameText(34), {}, BOX);
    AddText(cards.Add("Whatever players call themselves"), "<color=red>Аня</color> 🌸\nΩmega ♥ Zoë 🐈", GameText(34), {},
            BOX);
}

} // namespace Quillmont::App
