/*
 * Sets text with the DejaVu fonts installed on the machine and checks the layout in units of one
 * letter's width, which a typewriter face makes the same for every letter used in the sums. The
 * first tests cover line breaks, fitting, automatic size, overflow, tags and broken input. Others
 * cover fallback fonts, the loading of fonts on several threads and the parsing of colours. The
 * last two draw into a picture and read its pixels, once through a label and once through a small
 * renderer that draws a bare layout.
 */
#include "platform/draw/Canvas.h"
#include "platform/draw/PictureFixture.h"
#include "platform/text/FontFace.h"
#include "platform/text/TextLayout.h"
#include "platform/ui/Label.h"
#include <fstream>
#include <set>
#include <thread>

namespace Quillmont::Platform {
namespace {

std::shared_ptr<Font> LoadFont(const std::string& file) {
    // The fonts must be installed under this path. If a file cannot be opened, the iterators yield
    // nothing and the font is given an empty list of bytes.
    std::ifstream stream("/usr/share/fonts/truetype/dejavu/" + file, std::ios::binary);
    return std::make_shared<Font>(file, std::vector<std::uint8_t>(std::istreambuf_iterator<char>(stream), {}));
}

/// Every letter is 0.602 of the size wide.
TextStyle Typewriter(float size = 100) {
    // Loaded at the first call and then shared by every style made here, so a test that alters a
    // font has to load one of its own.
    static const auto font = LoadFont("DejaVuSansMono.ttf");
    TextStyle style;
    style.font = font;
    style.size = size;
    return style;
}
// Holds for size 100 only: 0.602 * 100.
constexpr float LETTER = 60.2f;

TEST(TextTest, WidthsAddUpAndLinesBreakBetweenWords) {
    const TextStyle style = Typewriter();
    EXPECT_NEAR(TextLayout::PreferredSize("four", style).x, 4 * LETTER, 0.5f);
    EXPECT_EQ(TextLayout::PreferredSize("", style), Vec2());
    // The widest line sets the width, and the carriage return takes no room: "abcd" gives 4
    // letters.
    EXPECT_NEAR(TextLayout::PreferredSize("ab\nabcd\r\na", style).x, 4 * LETTER, 0.5f);

    // The box width and the widest line are counted in letters. A widest line of 0 leaves the
    // width unchecked.
    struct Case {
        const char* text;
        float letters;
        int lines;
        float widest;
    };
    // "aa bb" is exactly 5 letters and still fits, while 4.9 puts each word on its own line. The
    // run of spaces in "aa   bb" neither makes a line nor adds to the width. "abcdef" is longer
    // than its line and is split as "abcd" and "ef"; after "a " it starts on a new line first.
    // "one-two" may break after its hyphen, which leaves "one-" with 4 letters. An empty line
    // counts, and the last text breaks without any space.
    for (const Case& c : {Case{"aa bb cc", 5, 2, 5},
                          {"aa bb cc", 4.9f, 3, 2},
                          {"aa   bb", 2, 2, 2},
                          {"abcdef", 4, 2, 4},
                          {"a abcdef", 4, 3, 4},
                          {"one-two", 5, 2, 4},
                          {"a\n\nb", 9, 3, 1},
                          {"界界界界", 3, 2, 0}}) {
        TextLayout layout;
        layout.Set(c.text, style, {0, 0, c.letters * LETTER, 1000});
        EXPECT_EQ(layout.LineCount(), c.lines) << c.text << " in " << c.letters;
        if (c.widest > 0) {
            EXPECT_NEAR(layout.Size().x, c.widest * LETTER, 0.5f) << c.text;
        }
    }
}

TEST(TextTest, ATextFitsTheBoxMadeFromItsOwnSize) {
    const TextStyle style = Typewriter(37);
    for (const char* text : {"a", "some words in a row", "two\nlines"}) {
        // The measured width is given back as the box's width, so rounding must not push the last
        // word onto a new line.
        const Vec2 size = TextLayout::PreferredSize(text, style);
        TextLayout layout;
        layout.Set(text, style, {0, 0, size.x, size.y});
        EXPECT_FALSE(layout.Overflows()) << text;
        layout.Set(text, style, {0, 0, size.x, size.y - 2});
        EXPECT_TRUE(layout.Overflows()) << text;
    }
}

TEST(TextTest, AutomaticSizeIsTheLargestThatFitsWithWholeWords) {
    TextStyle style = Typewriter();
    // A smallest size lets the layout shrink the text. Eight letters in the room of four give size
    // 50, before the word would be split.
    style.minSize = 10;
    TextLayout layout;
    layout.Set("abcdefgh", style, {0, 0, 4 * LETTER, 1000});
    EXPECT_EQ(layout.LineCount(), 1);
    EXPECT_NEAR(layout.FontSize(), 50, 0.5f);
    EXPECT_FALSE(layout.Overflows());
    // The style's size is the upper end: "ab" would fit at 200 but stays at 100.
    layout.Set("ab", style, {0, 0, 4 * LETTER, 1000});
    EXPECT_EQ(layout.FontSize(), 100);
    // Nothing fits here, so the size stops at the smallest one and the layout reports that it
    // overflows.
    layout.Set("abcdefgh", style, {0, 0, 1, 1});
    EXPECT_EQ(layout.FontSize(), 10);
    EXPECT_TRUE(layout.Overflows());
}

TEST(TextTest, WhatDoesNotFitEndsInDotsOrIsLeftOut) {
    TextStyle style = Typewriter();
    style.wraps = false;
    TextLayout layout;
    for (const ETextOverflow overflow : {ETextOverflow::Ellipsis, ETextOverflow::Cut}) {
        style.overflow = overflow;
        layout.Set("abcdefgh", style, {0, 0, 4 * LETTER, 1000});
        // Whatever ends the text counts towards its width, so both ways fill four cells and do not
        // reach beyond the box.
        EXPECT_NEAR(layout.Size().x, 4 * LETTER, 0.5f);
        EXPECT_TRUE(layout.Overflows());
    }
    style.wraps = true;
    // Four lines would be needed, but 250 units hold only two at this size. The style still cuts,
    // as the loop left it.
    layout.Set("aa bb cc dd", style, {0, 0, 2 * LETTER, 250});
    EXPECT_EQ(layout.LineCount(), 2);
    EXPECT_NEAR(layout.Size().x, 2 * LETTER, 0.5f) << "the space at a line's end does not count";
}

TEST(TextTest, TagsActOnlyWhereTheyMay) {
    TextStyle style = Typewriter();
    const char* text = "<color=#ff0000>a</color>b";
    // Without tags the markup is plain text: 15 letters for the opening tag, 8 for the closing one
    // and 2 between and after them.
    EXPECT_NEAR(TextLayout::PreferredSize(text, style).x, 25 * LETTER, 0.5f);
    style.tags = true;
    EXPECT_NEAR(TextLayout::PreferredSize(text, style).x, 2 * LETTER, 0.5f);
    // An unknown name or a tag without its end is shown as it was written, so every character
    // counts.
    for (const char* odd : {"<b>", "<color=", "a<", "<color=#ff0000"})
        EXPECT_NEAR(TextLayout::PreferredSize(odd, style).x, static_cast<float>(std::strlen(odd)) * LETTER, 0.5f);
}

TEST(TextTest, AnythingThatIsNoTextIsSetSomehow) {
    const TextStyle style = Typewriter();
    std::string bytes;
    // The cast keeps the lowest eight bits, which mixes zero bytes, control characters and invalid
    // UTF-8.
    for (int i = 0; i < 4096; ++i) bytes += static_cast<char>(i * 7919 >> 3);
    TextLayout layout;
    layout.Set(bytes, style, {0, 0, 500, 500});
    // Sequences cut short in the middle and at the end of the text, in a box without any room.
    layout.Set("\xff\xf0\x9f\xe2\x82", style, {0, 0, 0, 0});
    EXPECT_TRUE(layout.Overflows());
    EXPECT_THROW(Font("Broken", {1, 2, 3}), Base::Error);
}

TEST(TextTest, MissingLettersComeFromFallbacksThatMayChange) {
    // Fresh fonts, because the fallbacks set below would otherwise stay in the font shared through
    // Typewriter.
    const auto mono = LoadFont("DejaVuSansMono.ttf"), sans = LoadFont("DejaVuSans.ttf");
    TextStyle style = Typewriter();
    style.font = mono;
    const char32_t arabic = 0x0627, face = 0x1f600; // the second one stands in DejaVu Sans alone
    ASSERT_TRUE(sans->HasLetter(face));
    ASSERT_FALSE(mono->HasLetter(face));
    EXPECT_TRUE(mono->HasLetter(arabic));
    // The width of whatever stands in for a letter that no font has.
    const float missing = TextLayout::PreferredSize("😀", style).x;
    // The version belongs to all fonts together, so a change in one font's fallbacks is seen
    // without asking that font.
    const std::uint32_t version = Font::Version();
    mono->SetFallbacks({sans});
    EXPECT_NE(Font::Version(), version);
    EXPECT_NE(TextLayout::PreferredSize("😀", style).x, missing);
    // This also takes the second font out of the list, so the search finds nothing again and the
    // width returns to the earlier one.
    mono->SetFallbacks({mono}); // a ring must end
    EXPECT_EQ(TextLayout::PreferredSize("😀", style).x, missing);
}

TEST(TextTest, WorkersMayReadFontsSideBySide) {
    std::array<std::vector<std::uint32_t>, 6> ids;
    std::vector<std::jthread> workers;
    // Each worker writes only into its own list, so what they share is what lies behind the making
    // of a font.
    for (auto& own : ids)
        workers.emplace_back([&own] {
            for (int i = 0; i < 50; ++i) own.push_back(LoadFont("DejaVuSansMono.ttf")->MainFace().id);
        });
    // Destroying a jthread waits for it to end, so the lists are complete before they are read.
    workers.clear();
    std::set<std::uint32_t> different;
    for (const auto& own : ids) different.insert(own.begin(), own.end());
    // 6 workers with 50 fonts each. A font is gone before the next one is made, yet its number is
    // not given out again.
    EXPECT_EQ(different.size(), 300u);
}

TEST(TextTest, WebColours) {
    EXPECT_EQ(ParseHtmlColor("#ff0000"), (Color{1, 0, 0, 1}));
    // Three digits stand for one channel each, and the fourth pair in the next line is alpha.
    // Names are found in any case.
    EXPECT_EQ(ParseHtmlColor("#0f0"), (Color{0, 1, 0, 1}));
    EXPECT_EQ(ParseHtmlColor("#0000ff00"), (Color{0, 0, 1, 0}));
    EXPECT_EQ(ParseHtmlColor("White"), (Color{1, 1, 1, 1}));
    // Text that cannot be read gives transparent black and does not throw.
    for (const char* bad : {"", "#", "#12345", "ff0000", "#gg0000", "nothing"})
        EXPECT_EQ(ParseHtmlColor(bad), (Color{0, 0, 0, 0})) << bad;
}

/// Shows one text in the world, as a label does.
class Sign final : public Renderer {
    COMPONENT(Sign)
public:
    TextLayout layout;

private:
    void Draw(Painter& painter) override { layout.Draw(painter, GetTransform().ToWorld()); }
};
DECLARE_COMPONENT(Sign, Renderer) {}

TEST_F(PictureTest, ALabelTakesAnotherMaterialAtOnce) {
    SceneObject& canvas = SceneObject::Create("Canvas", nullptr, SceneObject::EKind::Ui);
    canvas.Add<Canvas>();
    // At 0.01 the font size of 400 becomes 4 world units.
    canvas.GetTransform().SetLocalScale({0.01f, 0.01f, 0.01f});
    auto& label = SceneObject::Create("Label", &canvas.GetTransform()).Add<Label>();
    label.SetFont(Typewriter().font);
    label.SetFontSize(400);
    label.SetText("I");
    // Draws a new frame before it counts, so each call shows the label's present material. A pixel
    // is four bytes with red first and green second.
    const auto countRed = [this] {
        Draw();
        int red = 0;
        for (std::size_t i = 0; i < picture.bytes.size(); i += 4)
            red += picture.bytes[i] > 200 && picture.bytes[i + 1] < 50;
        return red;
    };
    EXPECT_EQ(countRed(), 0);
    const auto outlined = std::make_shared<Material>("Outlined", "Text");
    outlined->SetFloat("_OutlineWidth", 0.1f);
    outlined->SetColor("_OutlineColor", {1, 0, 0});
    label.SetMaterial(outlined);
    EXPECT_GT(countRed(), 50);
    label.SetMaterial(nullptr);
    EXPECT_EQ(countRed(), 0);
}

TEST_F(PictureTest, OutlinesLieAroundLettersAndBelowTheirNeighbours) {
    TextStyle style = Typewriter(10); // letters are six units wide
    const auto look = std::make_shared<Material>("Look", "Text");
    style.material = look;
    auto& sign = SceneObject::Create("Sign").Add<Sign>();
    // The two cells of 6.02 units meet at x = 0, which puts the bars near -3 and 3. The point at
    // 3.9 lies just beside the right bar.
    sign.layout.Set("||", style, {-8, -8, 16, 16});
    Draw();
    EXPECT_EQ(At(3, 0), "ffffff");
    EXPECT_EQ(At(3.9f, 0), "000000");
    look->SetFloat("_OutlineWidth", 0.15f);
    look->SetColor("_OutlineColor", {1, 0, 0});
    sign.layout.Set("||", style, {-8, -8, 16, 16});
    Draw();
    EXPECT_EQ(At(3, 0), "ffffff");
    EXPECT_EQ(At(3.9f, 0), "ff0000");
    // Halfway between the bars the outline does not reach. Letters and outlines together still
    // take a single draw call.
    EXPECT_EQ(At(0, 0), "000000");
    EXPECT_EQ(GraphicsDevice::LastFrame().drawCalls, 1);
}

} // namespace
} // namespace Quillmont::Platform
