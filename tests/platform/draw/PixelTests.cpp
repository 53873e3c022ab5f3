/*
 * Checks the colours of single pixels after blending, slicing, masking, materials, render textures
 * and batching. Most tests set up squares, call Draw and compare At with a colour worked out by
 * hand, where one world unit is ten pixels. MaskTest adds a canvas for the tests of masks and
 * groups. A few tests leave the screen out and read a render texture or the bytes of a PNG
 * instead.
 */
#include "platform/draw/Canvas.h"
#include "platform/draw/OutsidePicture.h"
#include "platform/draw/PictureFixture.h"

namespace Quillmont::Platform {
namespace {

constexpr Color RED{1, 0, 0}, GREEN{0, 1, 0};

/// 32 by 32 pixels with a white frame of eight around green.
std::shared_ptr<Sprite> Framed() {
    Pixels pixels(32, 32);
    std::fill(pixels.bytes.begin(), pixels.bytes.end(), 255);
    // Taking red and blue away leaves opaque green in the middle 16 by 16 pixels. The borders
    // given to the sprite below match the white frame, so slicing can be told apart by colour.
    for (int y = 8; y < 24; ++y)
        for (int x = 8; x < 24; ++x) pixels.At(x, y)[0] = pixels.At(x, y)[2] = 0;
    auto texture = std::make_shared<Texture>("Framed", std::move(pixels));
    return std::make_shared<Sprite>("Framed", texture, Rect{0, 0, 32, 32}, Vec2{0.5f, 0.5f}, Borders{8, 8, 8, 8});
}

TEST_F(PictureTest, ColoursBlendWithAlphaMultipliedIn) {
    Square({1, 1, 1}, {});
    SpriteRenderer& red = Square(RED, {});
    red.SetColor({1, 0, 0, 0.5f});
    Draw();
    // Half of red plus half of the white below: red 0.5 + 0.5 is full, green and blue keep 0.5.
    // With alpha 0 nothing is added and nothing taken away.
    EXPECT_EQ(At(0, 0), "ff7f7f");
    red.SetColor({1, 0, 0, 0});
    Draw();
    EXPECT_EQ(At(0, 0), "ffffff");
}

TEST_F(PictureTest, SlicedBordersKeepTheirSizeAndTilesRepeat) {
    SpriteRenderer& box = Square({}, {});
    box.SetSprite(Framed());
    const float scale = 12.5f; // eight pixels of the picture are one unit
    box.GetTransform().SetLocalScale({scale, scale, 1});
    // The size is given before scaling, so dividing by the scale makes the box 6 by 4 units in the
    // world, from -3 to 3 and from -2 to 2. Its borders are one unit wide.
    box.SetSize(Vec2{6, 4} / scale);
    Draw();
    EXPECT_EQ(At(-2.8f, 0), "ffffff");
    EXPECT_EQ(At(-2.3f, 1.8f), "ffffff");
    // Just inside the left border, which ends at -2. Plain stretching would make it 1.5 units wide
    // and show white here.
    EXPECT_EQ(At(-1.7f, 0), "00ff00");
    EXPECT_EQ(At(1.7f, -0.7f), "00ff00");
    EXPECT_EQ(At(2.8f, -1.8f), "ffffff");
    box.SetSize(Vec2{0, 4} / scale);
    Draw();
    EXPECT_EQ(At(0, 0), "000000");
    // The two side borders need two units and get one, so they must shrink and not reach past the
    // box, which ends at 0.5.
    box.SetSize(Vec2{1, 4} / scale); // narrower than its borders
    Draw();
    EXPECT_EQ(At(0.1f, 1.8f), "ffffff");
    EXPECT_EQ(At(0.6f, 0), "000000");

    box.SetMode(ESpriteMode::Tiled);
    box.SetSize(Vec2{7, 2} / scale); // between the borders: two and a half tiles of two units
    box.SetSprite([] {
        const auto framed = Framed();
        return std::make_shared<Sprite>("Tile", framed->GetTexture(), Rect{16, 8, 16, 16}); // green, then white
    }());
    Draw();
    // Tiles begin at the left edge, -3.5, each with one unit of green and one of white. So -3.2 is
    // green, -1.8 white, and the last tile is cut after its green half at 3.5.
    for (const auto& [x, color] : {std::pair(-3.2f, "00ff00"),
                                   {-1.8f, "ffffff"},
                                   {-1.2f, "00ff00"},
                                   {0.2f, "ffffff"},
                                   {2.2f, "ffffff"},
                                   {3.2f, "00ff00"},
                                   {3.7f, "000000"}})
        EXPECT_EQ(At(x, 0), color) << x;
}

TEST_F(PictureTest, FlipsMirrorAboutThePivot) {
    Pixels pixels(4, 4);
    std::fill(pixels.bytes.begin(), pixels.bytes.end(), 255);
    // Rows count from the bottom, so 2 and 3 are the upper ones; without green they turn magenta.
    for (int x = 0; x < 4; ++x) pixels.At(x, 3)[1] = pixels.At(x, 2)[1] = 0; // upper half
    auto texture = std::make_shared<Texture>("Half", std::move(pixels));
    SpriteRenderer& box = Square({}, {});
    box.SetMode(ESpriteMode::Simple);
    box.GetTransform().SetLocalScale({100, 100, 1});
    // The pivot is the middle of the left edge. Four pixels at this scale are four units, so the
    // box reaches from 0 to 4, and after the flip from -4 to 0 with magenta below.
    box.SetSprite(std::make_shared<Sprite>("Half", texture, Rect{0, 0, 4, 4}, Vec2{0, 0.5f}));
    Draw();
    EXPECT_EQ(At(1, 1), "ff00ff");
    EXPECT_EQ(At(1, -1), "ffffff");
    EXPECT_EQ(At(-1, 0), "000000");
    box.SetFlip(true, true);
    Draw();
    EXPECT_EQ(At(-1, 1), "ffffff");
    EXPECT_EQ(At(-1, -1), "ff00ff");
    EXPECT_EQ(At(1, 0), "000000");
}

// Gives each test a canvas of the Ui kind to hang masks and squares under. MakeMask sizes the rect
// of a new child of the given parent and adds the mask, which cuts by that rect unless the test
// picks another shape.
class MaskTest : public PictureTest {
protected:
    MaskTest() {
        canvas = &SceneObject::Create("Canvas", nullptr, SceneObject::EKind::Ui).GetTransform();
        canvas->Owner().Add<Canvas>();
    }
    Mask& MakeMask(Vec2 size, Transform& parent) {
        SceneObject& object = SceneObject::Create("Mask", &parent);
        object.GetRect().SetSize(size);
        return object.Add<Mask>();
    }
    Transform* canvas = nullptr;
};

TEST_F(MaskTest, RectanglesCutAlsoWhenTurnedAndNested) {
    Mask& outer = MakeMask({4, 4}, *canvas);
    Square(GREEN, {}, 8, &outer.GetTransform());
    Draw();
    EXPECT_EQ(At(1.5f, 1.5f), "00ff00");
    EXPECT_EQ(At(2.5f, 0), "000000");
    // Turned by 45 degrees the corners lie on the axes at 2.83, so 2.5, 0 is now inside. The point
    // 1.8, 1.8 is 2.55 from the middle, beyond the edge at 2.
    outer.GetTransform().SetLocalAngles({0, 0, 45});
    Draw();
    EXPECT_EQ(At(2.5f, 0), "00ff00");
    EXPECT_EQ(At(1.8f, 1.8f), "000000");

    Mask& inner = MakeMask({2, 8}, outer.GetTransform());
    // Sets the angles in the world, which undoes the turn of the parent. What shows of red is the
    // overlap of an upright strip from -1 to 1 with the turned square.
    inner.GetTransform().SetAngles({});
    Square(RED, {}, 8, &inner.GetTransform());
    Draw();
    EXPECT_EQ(At(0.5f, 0), "ff0000");
    EXPECT_EQ(At(1.5f, 0), "00ff00");
    // Inside the strip but outside the turned square, so the outer mask still cuts what the inner
    // one would let through.
    EXPECT_EQ(At(0.5f, 3), "000000");
    // A mask without width lets nothing through; it must not count as having no mask.
    outer.GetTransform().Owner().GetRect().SetSize({0, 4});
    Draw();
    EXPECT_EQ(At(0, 0), "000000");
}

TEST_F(MaskTest, SoftRectanglesFadeTowardsTheirEdges) {
    Mask& mask = MakeMask({8, 8}, *canvas);
    // Fades over two units at the left and right edges; top and bottom stay sharp.
    mask.softness = {2, 0};
    Square({1, 1, 1}, {}, 10, &mask.GetTransform());
    Draw();
    EXPECT_EQ(At(0, 3.9f), "ffffff");
    EXPECT_EQ(At(4.1f, 0), "000000");
    const int half = picture.At(80, 50)[0]; // one unit from the edge
    EXPECT_NEAR(half, 128, 12);
    // Pixel 19 mirrors pixel 80 about the middle: their centres, 19.5 and 80.5, are both 30.5 from
    // 50.
    EXPECT_EQ(picture.At(19, 50)[0], half);
}

TEST_F(MaskTest, PicturesCutWhatLiesBelowThemOrWhatLiesAround) {
    Mask& mask = MakeMask({4, 4}, *canvas);
    mask.shape = Mask::EShape::Picture;
    auto& shape = mask.Owner().Add<SpriteRenderer>();
    shape.SetSprite(std::make_shared<Sprite>(Texture::White()));
    shape.SetMode(ESpriteMode::Sliced);
    shape.SetSize({4, 4});
    Square(GREEN, {2, 0}, 2, &mask.GetTransform());
    SpriteRenderer& outside = Square(RED, {-2, 0}, 2, &mask.GetTransform());
    // Turns the test round for this one square, which then shows only where the picture is not:
    // from -3 to -2.
    outside.Overrides().SetInt("_StencilComp", 6);
    Draw();
    EXPECT_EQ(At(0, 0), "ffffff");
    EXPECT_EQ(At(1.5f, 0), "00ff00");
    EXPECT_EQ(At(2.5f, 0), "000000");
    EXPECT_EQ(At(-1.5f, 0), "ffffff");
    EXPECT_EQ(At(-2.5f, 0), "ff0000");
    // The picture is no longer drawn but goes on cutting.
    mask.showsPicture = false;
    Draw();
    EXPECT_EQ(At(0, 0), "000000");
    EXPECT_EQ(At(1.5f, 0), "00ff00");

    Mask& inner = MakeMask({4, 4}, mask.GetTransform()); // a picture within a picture
    inner.shape = Mask::EShape::Picture;
    // The inner picture covers y from 0 to 4 and the outer one from -2 to 2. Blue may show only
    // where both are, from 0 to 2.
    inner.GetTransform().SetLocalPosition({0, 2});
    auto& innerShape = inner.Owner().Add<SpriteRenderer>();
    innerShape.SetSprite(shape.GetSprite());
    innerShape.SetMode(ESpriteMode::Sliced);
    innerShape.SetSize({4, 4});
    Square({0, 0, 1}, {}, 8, &inner.GetTransform());
    Draw();
    EXPECT_EQ(At(0, 1), "0000ff");
    EXPECT_EQ(At(0, 3), "000000");
    EXPECT_EQ(At(0, -1), "000000");
}

TEST_F(MaskTest, GroupsFadeWhatLiesBelow) {
    auto& group = canvas->Owner().Add<CanvasGroup>();
    SceneObject& inner = SceneObject::Create("Inner", canvas);
    auto& innerGroup = inner.Add<CanvasGroup>();
    Square({1, 1, 1}, {}, 4, &inner.GetTransform());
    group.alpha = innerGroup.alpha = 0.5f;
    Draw();
    // The alphas multiply: 0.5 * 0.5 * 255 is about 64, 40 in hex. Once the inner group ignores
    // its parents, only its own half is left, 80 in hex.
    EXPECT_EQ(At(0, 0), "404040");
    innerGroup.ignoresParents = true;
    Draw();
    EXPECT_EQ(At(0, 0), "808080");
}

TEST_F(PictureTest, GreyscaleFollowsTheMaterialAndOneRenderersOwnValue) {
    const auto material = std::make_shared<Material>("Grey", "Custom/UI/Grayscale");
    SpriteRenderer& left = Square(GREEN, {-2, 0}, 2);
    SpriteRenderer& right = Square(GREEN, {2, 0}, 2);
    left.SetMaterial(material);
    right.SetMaterial(material);
    // Set after both renderers got the material, and still seen by them, since they share it. The
    // value set on the right one goes before it until that is cleared.
    material->SetFloat("_EffectAmount", 1);
    right.Overrides().SetFloat("_EffectAmount", 0);
    Draw();
    // Green weighs 0.587 in the usual grey, and 0.587 * 255 is about 150, 96 in hex.
    EXPECT_EQ(At(-2, 0), "969696");
    EXPECT_EQ(At(2, 0), "00ff00");
    right.Overrides().Clear();
    Draw();
    EXPECT_EQ(At(2, 0), "969696");
}

std::shared_ptr<const Texture> Plain(std::array<std::uint8_t, 4> color) {
    Pixels pixels(1, 1);
    std::ranges::copy(color, pixels.At(0, 0));
    return std::make_shared<Texture>("Plain", std::move(pixels));
}

TEST_F(PictureTest, MaterialsTintGlowBlinkAndLayPicturesOver) {
    const auto red = Plain({255, 0, 0, 255}), noTexture = Plain({0, 0, 0, 0});
    // One shader with the values to override and the colour expected at the middle.
    struct Case {
        const char* shader;
        std::vector<std::pair<const char*, MaterialValues::Value>> values;
        const char* result; ///< of a square with this colour: 00cc66
    };
    // The square is 0, 0.8, 0.4. An emission of 1.5 gives 0, 1.2, 0.6, cut to 00ff99. A lerp of
    // 0.5 goes halfway to white: 0.5, 0.9, 0.7. Lips at half strength mix in red: 0.5, 0.4, 0.2.
    // In the last case the eye picture has no alpha, so it leaves the red as it is even at full
    // strength.
    const Case cases[] = {
        {"Decor", {}, "00cc66"},
        {"Decor", {{"_Color", Color{0.5f, 0.5f, 0.5f, 1}}}, "006633"},
        {"Decor", {{"_Emission", 1.5f}}, "00ff99"},
        {"Figure", {}, "00cc66"},
        {"Figure", {{"_LerpAmmount", 0.5f}}, "80e6b3"},
        {"Figure", {{"_LipsTex", red}, {"_LipsAlpha", 0.5f}}, "806633"},
        {"Figure", {{"_LipsTex", red}, {"_LipsAlpha", 1.f}, {"_REyeTex", noTexture}, {"_REyeTexAlpha", 1.f}}, "ff0000"},
    };
    for (const Case& one : cases) {
        // Earlier squares stay in the scene; each new one is opaque, comes later in the hierarchy
        // and covers them.
        SpriteRenderer& square = Square({0, 0.8f, 0.4f}, {});
        square.SetMaterial(std::make_shared<Material>("Material", one.shader));
        for (const auto& [property, value] : one.values) square.Overrides().Set(property, value);
        Draw();
        EXPECT_EQ(At(0, 0), one.result) << one.shader << ", " << one.values.size() << " values";
    }
}

TEST_F(PictureTest, TheBackgroundShowsAgainWhereItsMaskIs) {
    Pixels halves(2, 1);
    // Two pixels of four bytes in one row, red on the left and blue on the right.
    std::ranges::copy(std::array{255, 0, 0, 255, 0, 0, 255, 255}, halves.At(0, 0));
    SpriteRenderer& mask = Square({1, 1, 1}, {});
    mask.SetMaterial(std::make_shared<Material>("Mask", "BackgroundMask"));
    mask.Overrides().SetTexture("_BackTex", std::make_shared<Texture>("Halves", std::move(halves)));
    Draw();
    EXPECT_EQ(At(-1.5f, 0), "ff0000");
    EXPECT_EQ(At(1.5f, 0), "0000ff");
    // A quarter of the width starting at 0 lies wholly in the red half. The offset of 0.75 below
    // moves that quarter into the blue one.
    mask.Overrides().SetFloat("_ScaleFactorX", 0.25f);
    Draw();
    EXPECT_EQ(At(1.5f, 0), "ff0000");
    mask.Overrides().SetFloat("_xOffset", 0.75f);
    Draw();
    EXPECT_EQ(At(-1.5f, 0), "0000ff");
}

TEST_F(PictureTest, CamerasDrawIntoTexturesThatOthersShow) {
    SpriteRenderer& red = Square(RED, {0, 3}, 4);
    // Render layer 1 is bit 2, which only the second camera sees. The main camera sees layer 0 and
    // can show red only through the texture.
    red.Owner().SetRenderLayer(1);
    SceneObject& object = SceneObject::Create("Second");
    object.GetTransform().SetPosition({0, 0, -10});
    auto& second = object.Add<Camera>();
    // Disabled, so frames pass it over and the target changes only by DrawNow.
    second.SetEnabled(false);
    second.settings.clears = true;
    second.settings.clearColor = {0, 0, 0, 0};
    second.settings.layers = 2;
    const auto target = std::make_shared<RenderTexture>("Target", 50.9f, 50);
    // Sizes with a fraction are cut, not rounded.
    EXPECT_EQ(target->Width(), 50);
    second.SetTarget(target);
    camera->settings.layers = 1;
    SpriteRenderer& screen = Square({}, {});
    screen.SetSprite(std::make_shared<Sprite>(target));
    screen.SetMode(ESpriteMode::Simple);
    screen.GetTransform().SetLocalScale({10, 10, 1}); // 5 units
    Draw();
    EXPECT_EQ(At(0, 1.5f), "000000");
    second.DrawNow();
    Draw();
    // Red was in the upper part of what the second camera saw and must be there in the texture
    // too, not upside down.
    EXPECT_EQ(At(0, 1.5f), "ff0000"); // upright
    EXPECT_EQ(At(0, -1.5f), "000000");
    target->Release();
    second.DrawNow();
    Draw();
    EXPECT_EQ(At(0, 1.5f), "000000");
}

TEST_F(PictureTest, SeveralSamplesSmoothTheEdgesOfTheScreen) {
    Square({1, 1, 1}, {}).GetTransform().SetLocalAngles({0, 0, 20});
    const auto countSoft = [this] {
        Draw();
        int soft = 0;
        // Looks at the red value of each pixel, four bytes apart. Neither black nor white means
        // the pixel is partly covered.
        for (std::size_t i = 0; i < picture.bytes.size(); i += 4)
            soft += picture.bytes[i] > 0 && picture.bytes[i] < 255;
        return soft;
    };
    EXPECT_EQ(countSoft(), 0);
    // Must fall back to what the card can do and still smooth. The edges are about 160 pixels long
    // together, so more than 100 soft ones are to be expected.
    camera->settings.samples = 1000; // more than any card has
    EXPECT_GT(countSoft(), 100);
    EXPECT_EQ(At(0, 0), "ffffff");
    camera->settings.samples = 1;
    EXPECT_EQ(countSoft(), 0);
}

TEST_F(PictureTest, PicturesAreDrawnIntoTexturesMirroredAndCut) {
    Pixels pixels(8, 8);
    for (int y = 0; y < 8; ++y)
        for (int x = 0; x < 4; ++x) std::fill_n(pixels.At(x, y), 4, 255); // the left half
    const auto half = std::make_shared<Texture>("Half", std::move(pixels));
    const RenderTexture target("Target", 100, 100);
    const std::array<PlacedTexture, 3> placed{
        PlacedTexture{half, {0, 0, 20, 20}}, {half, {60, 0, -20, 20}}, {half, {0, 40, 20, 10}, true}};
    // The area of 100 by 50 units fills 100 by 100 pixels, so a unit is two pixels high. The
    // negative width mirrors the second picture within 40 to 60, with its filled half on the
    // right. The third lies at rows 80 to 100 and takes alpha away where it is filled.
    DrawInto(target, {100, 50}, {0, 0, 0, 1}, placed);
    const Pixels drawn = target.Read();
    EXPECT_EQ(drawn.At(5, 20)[0], 255);
    EXPECT_EQ(drawn.At(15, 20)[0], 0);
    EXPECT_EQ(drawn.At(45, 20)[0], 0);
    EXPECT_EQ(drawn.At(55, 20)[0], 255);
    EXPECT_EQ(drawn.At(5, 90)[3], 0);
    EXPECT_EQ(drawn.At(15, 90)[3], 255);
}

TEST_F(PictureTest, PicturesWithTextsOnThemNeedTwoDrawCallsNotTwoHundred) {
    const std::shared_ptr<Sprite> other = Framed();
    for (int i = 0; i < 81; ++i) {
        const Vec3 place{static_cast<float>(i % 9 - 4), static_cast<float>(i / 9 - 4)};
        Square(RED, place, 1);
        // Another sprite means another texture, so it cannot share a call with the red ones. The
        // pairs do not overlap each other, which lets all reds go first and all greens after them.
        Square(GREEN, place, 0.4f).SetSprite(other);
    }
    Draw();
    EXPECT_EQ(GraphicsDevice::LastFrame().drawCalls, 2);
    EXPECT_EQ(At(3, 3), "00ff00");
    // Overlaps a green square that has to be drawn before it, so it cannot join the first call
    // with the other reds.
    Square(RED, {-4, -4, -1}, 1); // over both of one pair
    Draw();
    EXPECT_EQ(GraphicsDevice::LastFrame().drawCalls, 3);
    EXPECT_EQ(At(-4, -4), "ff0000");
}

TEST_F(PictureTest, SeenSmallAPictureShowsTheMeanOfItsPixels) {
    Pixels stripes(81, 80); // an odd side, as pages of an atlas may have
    for (int y = 0; y < stripes.height; ++y)
        for (int x = 0; x < stripes.width; ++x) {
            const std::uint8_t colors[2][4] = {{255, 0, 64, 255}, {1, 128, 64, 255}};
            std::memcpy(stripes.At(x, y), colors[(x + y) % 2], 4);
        }
    SpriteRenderer& square = Square({1, 1, 1, 1}, {0, 0, 0}, 2);
    square.SetSprite(std::make_shared<Sprite>(std::make_shared<Texture>("Stripes", std::move(stripes))));
    Draw();
    // Eighty pixels shrink to twenty, so each pixel shown covers about four by four of the
    // chequered ones. The mean is (255 + 1) / 2 = 128, (0 + 128) / 2 = 64 and 64; taking single
    // pixels would show one of the two colours.
    EXPECT_EQ(At(0, 0), "804040");
}

TEST_F(PictureTest, PicturesSurviveTheirFile) {
    Pixels pixels(3, 2);
    pixels.At(0, 0)[0] = pixels.At(0, 0)[3] = 255;
    // Half transparent, so a change of the colour by its alpha on the way through the file would
    // show.
    pixels.At(2, 1)[1] = pixels.At(2, 1)[3] = 128;
    const Pixels back = Pixels::FromPng(pixels.ToPng());
    EXPECT_EQ(back.width, 3);
    EXPECT_EQ(back.bytes, pixels.bytes);
    const std::vector<std::uint8_t> png = pixels.ToPng();
    // Tries every seventh length. The last twelve bytes of a PNG are its end chunk, so each of
    // these cuts falls before that.
    for (std::size_t length = 0; length + 12 < png.size(); length += 7)
        EXPECT_THROW(Pixels::FromPng(std::span(png).first(length)), Base::Error);
    const std::string_view bytes(reinterpret_cast<const char*>(png.data()), png.size());
    const int side = std::max(pixels.width, pixels.height);
    EXPECT_EQ(ReadOutsidePicture(bytes, side).bytes, back.bytes);
    // The limit holds for the longer side: 3 is enough for 3 by 2 pixels, 2 is not.
    EXPECT_THROW(ReadOutsidePicture(bytes, side - 1), Base::Error);
}

} // namespace
} // namespace Quillmont::Platform
