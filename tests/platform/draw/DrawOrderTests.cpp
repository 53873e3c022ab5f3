/*
 * Draws overlapping squares and reads single pixels to see which one lies on top and which camera
 * shows it. A pixel is read from the picture of the last Draw, so each change to the scene needs a
 * new Draw before it can be checked. Most tests build on PictureTest, whose camera stands at z
 * -10; the last one checks the arithmetic between screen and world without drawing.
 */
#include "platform/draw/Canvas.h"
#include "platform/draw/PictureFixture.h"
#include "platform/draw/SortingGroup.h"

namespace Quillmont::Platform {
namespace {

constexpr Color RED{1, 0, 0}, GREEN{0, 1, 0}, BLUE{0, 0, 1};

// Each step lifts the covered square by a stronger rule than the one that decided before:
// hierarchy, then depth, then order, then sorting layer. At equal values the square made later
// covers the earlier one.
TEST_F(PictureTest, LayerThenOrderThenDepthThenHierarchyDecideWhatLiesOnTop) {
    SpriteRenderer& red = Square(RED, {});
    SpriteRenderer& green = Square(GREEN, {});
    Draw();
    EXPECT_EQ(At(0, 0), "00ff00");
    EXPECT_EQ(At(3, 0), "000000");
    red.GetTransform().SetPosition({0, 0, -1}); // nearer
    Draw();
    EXPECT_EQ(At(0, 0), "ff0000");
    green.SetOrder(1);
    Draw();
    EXPECT_EQ(At(0, 0), "00ff00");
    red.SetSortingLayer(1);
    Draw();
    EXPECT_EQ(At(0, 0), "ff0000");
}

TEST_F(PictureTest, SortingGroupsAreClosedAndNest) {
    Transform& low = SceneObject::Create("Low").GetTransform();
    low.Owner().Add<SortingGroup>().SetOrder(1);
    Square(RED, {}, 4, &low).SetOrder(1000);
    Square(GREEN, {}).SetOrder(2);
    Draw();
    EXPECT_EQ(At(0, 0), "00ff00"); // 1000 counts inside the group only

    Transform& inner = SceneObject::Create("Inner", &low).GetTransform();
    inner.Owner().Add<SortingGroup>().SetOrder(2000);
    Square(BLUE, {}, 2, &inner).SetOrder(-5);
    // The group now beats the green square, 3 against 2. Inside it the inner group's 2000 beats
    // red's 1000, and blue's -5 counts in the inner group only.
    low.Owner().Get<SortingGroup>().SetOrder(3);
    Draw();
    EXPECT_EQ(At(0, 0), "0000ff");
    EXPECT_EQ(At(1.5f, 0), "ff0000");
}

// Red is nearer and has order 50, yet green covers it, because below a canvas the later one in the
// hierarchy wins. The canvas as a whole has order 5 and so covers blue with 4.
TEST_F(PictureTest, CanvasesDrawByHierarchyAloneUnlessTheyHaveAnOrderOfTheirOwn) {
    Transform& canvas = SceneObject::Create("Canvas").GetTransform();
    canvas.Owner().Add<Canvas>().SetOrder(5);
    Transform& inner = SceneObject::Create("Inner", &canvas).GetTransform();
    Square(RED, {0, 0, -3}, 4, &inner).SetOrder(50);
    Square(GREEN, {}, 4, &canvas);
    Square(BLUE, {}).SetOrder(4);
    Draw();
    EXPECT_EQ(At(0, 0), "00ff00");
    // A nested canvas changes nothing until it is given an order of its own.
    Canvas& own = inner.Owner().Add<Canvas>();
    Draw();
    EXPECT_EQ(At(0, 0), "00ff00");
    own.SetOwnOrder(true);
    own.SetOrder(6);
    Draw();
    EXPECT_EQ(At(0, 0), "ff0000");
    own.SetOrder(4); // after the blue square, before the canvas
    Draw();
    EXPECT_EQ(At(0, 0), "00ff00");
}

TEST_F(PictureTest, CamerasSeeTheirLayersWithinTheirReachAndTheirPartOfTheScreen) {
    SpriteRenderer& red = Square(RED, {});
    red.Owner().SetRenderLayer(3);
    // Layers are bits: render layer 3 is 1 << 3 = 8, so this camera sees all but that one.
    camera->settings.layers = ~8u;
    Draw();
    EXPECT_EQ(At(0, 0), "000000");

    SceneObject& object = SceneObject::Create("Second");
    object.GetTransform().SetPosition({0, 0, -10});
    auto& second = object.Add<Camera>();
    second.settings.layers = 8;
    second.settings.depth = 1;
    // The upper right quarter, pixels 50 to 100 each way. Its middle is pixel 75, which At calls
    // 2.5.
    second.settings.viewport = {0.5f, 0.5f, 0.5f, 0.5f};
    Draw();
    EXPECT_EQ(At(2.5f, 2.5f), "ff0000");
    EXPECT_EQ(At(-0.5f, -0.5f), "000000");
    red.GetTransform().SetPosition({0, 0, 1e6f});
    Draw();
    EXPECT_EQ(At(2.5f, 2.5f), "000000");
}

TEST_F(PictureTest, ACanvasWithACameraIsSeenByThatOneOnly) {
    SceneObject& canvas = SceneObject::Create("Canvas");
    SceneObject& eye = SceneObject::Create("UiCamera");
    eye.GetTransform().SetPosition({0, 0, -10});
    auto& own = eye.Add<Camera>();
    // The lower left quarter, with its middle at -2.5 for At. The main camera would show the
    // square at 0.5 if it saw the canvas.
    own.settings.viewport = {0, 0, 0.5f, 0.5f};
    own.settings.depth = 1;
    canvas.Add<Canvas>().SetCamera(&own);
    Square(RED, {}, 2, &canvas.GetTransform());
    Draw();
    EXPECT_EQ(At(0.5f, 0.5f), "000000");
    EXPECT_EQ(At(-2.5f, -2.5f), "ff0000");
}

TEST_F(PictureTest, WithPerspectiveFarThingsAreSmallerAndWhatIsBehindIsNotSeen) {
    camera->settings.fieldOfView = 90; // ten units up at a distance of ten: a unit is five pixels
    SpriteRenderer& red = Square(RED, {});
    Draw();
    EXPECT_EQ(At(0.9f, 0), "ff0000");
    EXPECT_EQ(At(1.2f, 0), "000000");
    // At distance 20 a unit is 2.5 pixels, so the half side of two units ends at 5 pixels, 0.5 for
    // At.
    red.GetTransform().SetPosition({0, 0, 10});
    Draw();
    EXPECT_EQ(At(0.4f, 0), "ff0000");
    EXPECT_EQ(At(0.6f, 0), "000000");
    red.GetTransform().SetPosition({0, 0, -15});
    Draw();
    EXPECT_EQ(At(0, 0), "000000");
    // A road: from behind the camera to far ahead, narrowing.
    red.SetSize({4, 100});
    // Lies flat four units below the eye, from z -50 to 50, so part of it is behind the camera and
    // must be cut off. Ten pixels below the middle is distance 20, where the road reaches only 5
    // pixels to each side.
    red.GetTransform().SetPosition({0, -4, 0});
    red.GetTransform().SetLocalAngles({90, 0, 0});
    Draw();
    EXPECT_EQ(At(0, -4.5f), "ff0000");
    EXPECT_EQ(At(2, -1), "000000");
    EXPECT_EQ(At(0, 1), "000000");
}

TEST(CameraTest, ScreenAndWorldMapOnToEachOther) {
    Screen::SetSize({200, 400});
    for (const float angle : {0.f, 30.f})
        for (const float fieldOfView : {0.f, 60.f}) {
            SceneObject& object = SceneObject::Create("Eye");
            object.GetTransform().SetPosition({3, 2, -10});
            object.GetTransform().SetLocalAngles({angle, 0, angle});
            auto& camera = object.Add<Camera>();
            camera.settings.fieldOfView = fieldOfView;
            camera.settings.viewport = {0, 0.5f, 1, 0.5f};
            EXPECT_FLOAT_EQ(camera.Aspect(), 1);
            // The viewport is the upper 200 by 200 pixels. Pixel 150, 250 lies at 0.75 and 0.25 of
            // it, which is 0.5 and -0.5 in clip space.
            const Vec3 world = camera.ScreenToWorld({150, 250, 8});
            const Vec3 back = camera.WorldToScreen(world);
            EXPECT_NEAR(back.x, 150, 0.01f);
            EXPECT_NEAR(back.y, 250, 0.01f);
            EXPECT_NEAR(back.z, 8, 0.001f);
            const Vec3 onRay = camera.ScreenRay({150, 250}).At(0);
            // A point halfway between the start of the ray and the world point must fall on the
            // same pixel.
            EXPECT_NEAR(camera.WorldToScreen(onRay + (world - onRay) * 0.5f).x, 150, 0.01f);
            const Vec3 clip = camera.ToClip().Point(world);
            EXPECT_NEAR(clip.x / clip.z, 0.5f, 1e-4f);
            EXPECT_NEAR(clip.y / clip.z, -0.5f, 1e-4f);
        }
    // There is no fixture here, and the loops leave four eyes behind.
    Scenes::Reset();
}

} // namespace
} // namespace Quillmont::Platform
