/*
 * Turns small JSON recipes into pictures and checks the pixels that come out, then packs pictures
 * into atlases and reads the written files back. In the drawing tests Write puts a recipe file in
 * place, Book reads the recipes and the painter measures or draws them, so the file has to be
 * there before Book is called. The atlas test needs no recipe files: it fills in its recipes and
 * pictures by hand and hands both to PutAtlas.
 */
#include "baker/BakerFixture.h"
#include "baker/pictures/Atlas.h"
#include "baker/pictures/Effects.h"
#include "base/Error.h"
#include "platform/draw/Texture.h"
#include "platform/files/Files.h"
#include <cstdlib>

namespace Quillmont::Bake {

using PictureTests = BakerFixture;

namespace {

// The largest difference among the four bytes of two pixels, so that a tolerance holds for each
// channel by itself: 0xff102030 and 0xff122131 differ by 2, not by 4.
int Difference(std::uint32_t a, std::uint32_t b) {
    int most = 0;
    for (int shift = 0; shift < 32; shift += 8)
        most = std::max(most, std::abs(static_cast<int>((a >> shift) & 255) - static_cast<int>((b >> shift) & 255)));
    return most;
}

// FromPng is given a view of the string's bytes, so the string has to live until the picture is
// decoded.
Platform::Pixels PageOf(const std::filesystem::path& file) {
    const std::string png = Platform::Files::Read(file);
    return Platform::Pixels::FromPng({reinterpret_cast<const std::uint8_t*>(png.data()), png.size()});
}

} // namespace

TEST_F(PictureTests, IconsStandCentredWithTheSizeThatIsSeen) {
    // The canvas has its centre at (30, 20), and the offset moves the icon to (40, 20). Half of 30
    // to either side gives 25 to 55 across and 5 to 35 down; the turn by 33 must not change that
    // box.
    Write(
        "a.json",
        R"({"pictures": {"x": {"canvas": [60, 40], "layers": [{"icon": "ball", "size": 30, "at": [10, 0], "angle": 33}]}}})");
    const Picture::Box box = GetPainter().Draw(Book().Pictures()[0]).Bounds(100);
    EXPECT_NEAR(box.left, 25, 1);
    EXPECT_NEAR(box.right, 55, 1);
    EXPECT_NEAR(box.top, 5, 1);
    EXPECT_NEAR(box.bottom, 35, 1);
}

TEST_F(PictureTests, UnknownKeysAndIconsAreErrors) {
    Write(
        "a.json",
        R"({"pictures": {"x": {"canvas": [8, 8], "layers": [{"icon": "no-ball", "size": 3}]}, "y": {"canvas": [8, 8], "layers": [{"svg": "", "shadw": {}}]}}})");
    // Book stands outside the check, so reading has to succeed: the unknown icon and the misspelt
    // shadow key come out only when the picture is drawn.
    const RecipeBook book = Book();
    for (const PictureRecipe& picture : book.Pictures())
        EXPECT_THROW(GetPainter().Draw(picture), Base::Error) << picture.name;
}

/// Pieces of one rounded area lie side by side: no edge between them may be seen, soft shadows included.
TEST_F(PictureTests, CornersOfAnAreaMeetWithoutSeams) {
    // A code has one bit for each quarter of the picture, as the comparisons below use them: 1 is
    // upper left, 2 upper right, 4 lower left and 8 lower right.
    Write(
        "a.json",
        R"({"pictures": {"{code}": {"each": {"code": [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15]}, "canvas": [112, 112], "room": 40,
        "layers": [{"area": {"code": "{code}", "radius": 28, "hollow": 12, "grow": 14, "style": "fill='#fbe3bf'"}, "shade": {"y": -3, "blur": 2, "colour": "#804020"},
                    "shadow": {"y": 7, "blur": 6, "colour": "#000000"}}]}}})");
    const RecipeBook book = Book();
    std::map<int, Picture> pieces;
    for (const PictureRecipe& picture : book.Pictures()) pieces[std::stoi(picture.name)] = GetPainter().Draw(picture);
    // The shift moves the right-hand bits 2 and 8 onto the left-hand bits 1 and 4. A left piece 2
    // becomes 1 and is therefore compared with 1, 3, 9 and 11. A piece can also be its own
    // neighbour, as 15 is.
    for (const auto& [left, picture] : pieces)
        for (const auto& [right, other] : pieces) {
            // Neighbours share the two cells between them.
            if (((left >> 1) & 5) != (right & 5)) continue;
            for (int y = 0; y < 112; ++y)
                EXPECT_LE(Difference(picture.Row(y)[111], other.Row(y)[0]), 3)
                    << left << " beside " << right << " at " << y;
        }
    for (const auto& [upper, picture] : pieces)
        for (const auto& [lower, other] : pieces) {
            // Here the shift by two moves the lower bits 4 and 8 onto the upper bits 1 and 2, so
            // an upper piece 4 is held against 1, 5, 9 and 13.
            if (((upper >> 2) & 3) != (lower & 3)) continue;
            int most = 0;
            for (int x = 0; x < 112; ++x) most = std::max(most, Difference(picture.Row(111)[x], other.Row(0)[x]));
            EXPECT_LE(most, 3) << upper << " above " << lower;
        }
}

TEST_F(PictureTests, OutlinesGrowEvenlyAndColoursKeepTheirLightness) {
    Write(
        "a.json",
        R"({"pictures": {"x": {"canvas": [60, 60], "layers": [{"icon": "ball", "size": 30, "outline": {"width": 4, "colour": "#ffffff"}}]},
                                     "grey": {"canvas": [60, 60], "layers": [{"icon": "ball", "size": 30, "colours": {"chroma": 0}}]}}})");
    const RecipeBook book = Book();
    const Picture::Box box = GetPainter().Draw(book.Pictures()[0]).Bounds(100);
    // The outline adds its width on both sides: 30 + 4 + 4 = 38.
    EXPECT_NEAR(box.right - box.left, 38, 1);
    EXPECT_NEAR(box.bottom - box.top, 38, 1);
    const std::uint32_t grey = GetPainter().Draw(book.Pictures()[1]).Row(30)[30];
    // The product copies the lowest byte into all three colour bytes, 0x88 becoming 0x888888, and
    // the alpha is kept as it was. With no chroma left the pixel must equal this grey.
    EXPECT_LE(Difference(grey, (grey & 0xff000000) | (grey & 255) * 0x010101), 2);
    EXPECT_NEAR(static_cast<int>(grey & 255), 136, 6); // pure red is as light as this grey
}

TEST_F(PictureTests, AtlasesKeepPicturesApartAndRepeatTheirEdges) {
    // The drawn pictures keep pointers into this vector, so it gets its full size first and must
    // not grow afterwards.
    std::vector<PictureRecipe> recipes(60);
    std::vector<DrawnPicture> drawn;
    for (std::size_t i = 0; i < recipes.size(); ++i) {
        recipes[i].name = "p" + std::to_string(i);
        recipes[i].first = i % 4 == 0;
        // 37 shares no factor with 300, nor 53 with 200, so the 60 widths all differ and so do the
        // heights, in mixed order: picture 1 is 77 by 83.
        Picture picture(40 + static_cast<int>(i * 37 % 300), 30 + static_cast<int>(i * 53 % 200));
        for (std::uint32_t& pixel : picture.Pixels()) pixel = 0xff000000 + static_cast<std::uint32_t>(i + 1);
        drawn.push_back({&recipes[i], std::move(picture)});
    }
    for (const char* output : {"first", "second"}) {
        Tray tray(_folder / output);
        PutAtlas(tray, "B", drawn);
        tray.Pack();
    }
    const Base::Json index = Base::Json::Parse(Platform::Files::Read(_folder / "first/loose/B/B.atlas.json"));
    std::vector<std::array<std::int64_t, 5>> places;
    for (const auto& [name, sprite] : index["sprites"].Members()) {
        const Base::Json& rect = sprite["rect"];
        const std::array<std::int64_t, 5> place{sprite["page"].AsInt(), rect[0].AsInt(), rect[1].AsInt(),
                                                rect[2].AsInt(), rect[3].AsInt()};
        for (const auto& other : places) {
            // A place holds page, left, top, width and height. Two pictures on one page need a gap
            // of 4 along at least one axis: beside one at 0 with width 40, the next may begin at
            // 44. Comparing with the earlier places only still covers each pair once.
            const bool isApart = place[0] != other[0] || place[1] >= other[1] + other[3] + 4 ||
                                 other[1] >= place[1] + place[3] + 4 || place[2] >= other[2] + other[4] + 4 ||
                                 other[2] >= place[2] + place[4] + 4;
            EXPECT_TRUE(isApart) << name;
        }
        places.push_back(place);
    }
    EXPECT_EQ(places.size(), recipes.size());
    // Recipes marked as first belong on page 0 and the others on page 1, which is what 1 minus the
    // flag gives.
    for (const PictureRecipe& recipe : recipes)
        EXPECT_EQ(index["sprites"][recipe.name]["page"].AsInt(), 1 - recipe.first) << recipe.name;
    const auto page = PageOf(_folder / "first/loose/B/B-0.png");
    EXPECT_TRUE(page.width % 4 == 0 && page.height % 4 == 0) << page.width << " x " << page.height;
    EXPECT_EQ(Platform::Files::Read(_folder / "first/bundles/B.bundle"),
              Platform::Files::Read(_folder / "second/bundles/B.bundle"));
}

/// A part of a person: its bone stays where it was, however little of the canvas it fills.
TEST_F(PictureTests, ATrimmedPictureKeepsItsPivot) {
    Write("parts.json", R"({"bundle": "B", "pictures": {"x": {"canvas": [400, 300], "trim": true,
        "layers": [{"svg": "<rect x='40' y='20' width='60' height='30' fill='#00f'/>"}]}}})");
    RecipeBook book = Book();
    PictureRecipe& recipe = book.Pictures()[0];
    // Measuring comes before cutting, as it needs the full canvas. CutTo then changes size and
    // pivot in the recipe itself, which is why the book is not const here.
    recipe.CutTo(GetPainter().Measure(recipe));
    EXPECT_LT(recipe.width, 100);
    EXPECT_LT(recipe.height, 70);
    const Picture::Box seen = GetPainter().Draw(recipe).Bounds();
    // The pivot is a fraction of the cut canvas, counted from the left and from the bottom, and
    // may lie outside it. If the cut began at 38 and were 64 wide, the shape would start at 2 and
    // pivotX would be -38/64, and 2 + 38 is again 40.
    EXPECT_EQ(seen.left - recipe.pivotX * recipe.width, 40);
    EXPECT_EQ(seen.top - (1 - recipe.pivotY) * recipe.height, 20);
    EXPECT_EQ(seen.right - seen.left, 60);
}

} // namespace Quillmont::Bake
