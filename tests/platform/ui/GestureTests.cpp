/*
 * Follows touches from the reported events to what they become: taps and swipes, drags and pinches
 * beside the interface, and presses on areas in the scene. The fixture writes one letter for each
 * gesture into a string, so a test can compare kind and order at once. The scene tests use a
 * listener that notes its object's name and the touched point in the world. They show that the
 * interface comes first, then the nearest area, and that a drag stays with the object it began on.
 */
#include "platform/input/Gestures.h"
#include "platform/input/HitArea.h"
#include "platform/ui/Button.h"
#include "platform/ui/UiFixture.h"

namespace Quillmont::Platform {
namespace {

class GestureTests : public UiTest {
protected:
    GestureTests() {
        const auto note = [this](Gestures::FingerEvent& event, char what) {
            // The subscriptions are stored after the string they write to, so they are destroyed
            // before it.
            subscriptions.push_back(event.Subscribe([this, what](const Finger&) { heard += what; }));
        };
        note(Gestures::WentDown(), 'd');
        note(Gestures::WentUp(), 'u');
        note(Gestures::Tapped(), 't');
        note(Gestures::Swiped(), 's');
    }
    // Hands over the letters and empties the string, so each check sees only what came since the
    // last one.
    std::string Take() { return std::exchange(heard, {}); }

    std::string heard;
    std::vector<Base::Subscription> subscriptions;
};

TEST_F(GestureTests, TapsAndSwipesWhateverLiesBelow) {
    Image& image = AddImage(*canvas, "Button", {}, {200, 200});
    image.Owner().Add<Button>().clicked.Add([this] { heard += 'c'; });
    Tap({0, 0});
    EXPECT_EQ(Take(), "dtuc") << "down comes before the click";
    // Both events are reported before one frame runs, and the short touch must still be noticed in
    // full.
    Report(InputEvent::EKind::Down, {500, 0});
    Report(InputEvent::EKind::Up, {500, 0});
    Frames(1);
    EXPECT_EQ(Take(), "dtu");
    for (const float x : {500.f, -500.f}) {
        Report(InputEvent::EKind::Down, {x, 0});
        Report(InputEvent::EKind::Up, {x, 0});
    }
    Frames(1);
    EXPECT_EQ(Take(), "dtudtu") << "two within a long frame";
    Down({0, 0});
    // Held for five more frames, the touch is no tap for the gestures, yet the button still counts
    // it as a click.
    Frames(5);
    Up({0, 0});
    EXPECT_EQ(Take(), "duc") << "too slow for a tap";
    // The first 100 units already make a swipe. Moving on gives no second one, and lifting the
    // finger gives no tap.
    Down({-300, 0});
    Move({-200, 0});
    EXPECT_EQ(Take(), "ds");
    Move({300, 0});
    Up({300, 0});
    EXPECT_EQ(Take(), "u");
}

TEST_F(GestureTests, FingersBesideTheInterfaceDragAndPinch) {
    AddImage(*canvas, "Panel", {0, 500}, {1080, 200});
    Down({-100, 0}, 0);
    // The number asks for exactly that many fingers: with two beside the interface, asking for one
    // gives an empty list further down.
    EXPECT_EQ(Gestures::BesideUi(1).size(), 1u);
    Down({0, 500}, 1);
    EXPECT_EQ(Gestures::BesideUi(1).size(), 1u) << "the other one began on the panel";
    Up({0, 500}, 1);
    Frames(1);
    Down({100, 0}, 1);
    EXPECT_TRUE(Gestures::BesideUi(1).empty());
    // Both moves are reported before the frame, because pinch and movement compare the fingers
    // with the frame before.
    Report(InputEvent::EKind::Move, {-100, 100}, 0);
    Report(InputEvent::EKind::Move, {300, 100}, 1);
    Frames(1);
    const auto fingers = Gestures::BesideUi(2);
    ASSERT_EQ(fingers.size(), 2u);
    // The distance grew from 200 to 400, and the pinch is old over new. The midpoint went from (0,
    // 0) to (100, 100), which is 1 world unit each way.
    EXPECT_NEAR(Gestures::Pinch(fingers), 0.5f, 1e-4f);
    const Vec3 moved = Gestures::WorldMovement(fingers, *camera, 100);
    EXPECT_NEAR(moved.x, 1, 1e-4f);
    EXPECT_NEAR(moved.y, 1, 1e-4f);
}

TEST_F(GestureTests, OneFingerWhileMultiTouchIsLocked) {
    // Locks are counted: after two and one removal, one still holds.
    Input::AddMultiTouchLock();
    Input::AddMultiTouchLock();
    Input::RemoveMultiTouchLock();
    Down({0, 0}, 0);
    // A finger that comes down while another is held stays unheard until it is lifted, and its
    // lifting is not told either.
    Down({200, 0}, 1);
    Up({200, 0}, 1);
    EXPECT_EQ(Take(), "d");
    Up({0, 0}, 0);
    Down({200, 0}, 1);
    Up({200, 0}, 1);
    EXPECT_EQ(Take(), "tudtu") << "one after the other they count";
    Input::RemoveMultiTouchLock();
    Down({0, 0}, 0);
    Down({200, 0}, 1);
    EXPECT_EQ(Take(), "dd");
}

class AreaEar final : public Component, public IPressHandler, public IDragHandler {
    COMPONENT(AreaEar)
public:
    // Must be set before the first touch, since the handlers write through it without asking.
    std::string* heard = nullptr;
    void OnPointerDown(const PointerEvent& event) override { *heard += Owner().Name(), at = event.world; }
    void OnPointerUp(const PointerEvent&) override { *heard += 'u'; }
    void OnDrag(const PointerEvent& event) override { at = event.world; }
    Vec3 at;
};
DECLARE_COMPONENT(AreaEar, Component) {}

TEST_F(GestureTests, TheNearestAreaOfTheSceneIsTouchedWhereNoInterfaceIs) {
    camera->Owner().Add<SceneTouches>();
    std::string touched;
    const auto add = [&](const char* name, Vec3 place) -> SceneObject& {
        SceneObject& object = SceneObject::Create(name);
        object.GetTransform().SetPosition(place);
        object.Add<AreaEar>().heard = &touched;
        return object;
    };
    // The box reaches from -1 to 3 across and its front face lies at z = 9. The nearer triangle is
    // scaled by half, so its slope runs from (1, 0) to (0, 1).
    SceneObject& far = add("F", {0, 0, 10});
    far.Add<BoxArea>().SetBox({1, 0, 0}, {4, 2, 2});
    SceneObject& near = add("N", {0, 0, 5});
    near.Add<PolygonArea>().SetPoints({{0, 0}, {2, 0}, {0, 2}});
    near.GetTransform().SetLocalScale({0.5f, 0.5f, 0.5f});
    Tap({20, 20});
    EXPECT_EQ(touched, "Nu");
    touched.clear();
    // This is (0.8, 0.8) in the world, beyond the slope where x + y = 1, so the touch goes on to
    // the box behind.
    Tap({80, 80});
    EXPECT_EQ(touched, "Fu") << "beside the triangle's slope";
    EXPECT_NEAR(far.Get<AreaEar>().at.z, 9, 1e-4f);
    touched.clear();
    Image& cover = AddImage(*canvas, "Cover", {}, {100, 100});
    Tap({20, 20});
    EXPECT_EQ(touched, "");
    // The image lets touches through now, so it is the switched-off component that keeps the scene
    // silent.
    cover.SetCatchesTouches(false);
    camera->Owner().Get<SceneTouches>().SetEnabled(false);
    Tap({20, 20});
    EXPECT_EQ(touched, "");

    const auto& box = far.Get<HitArea>();
    EXPECT_EQ(box.Center(), Vec3(1, 0, 10));
    EXPECT_EQ(box.Size(), Vec3(4, 2, 2));
    const Ray ray = camera->ScreenRay(ToScreen({250, 0}));
    // The second figure is the farthest distance that counts. The front face lies between 108 and
    // 110 away, and x = 3.1 misses the box at any distance.
    EXPECT_TRUE(box.IsHitBy(ray, 110));
    EXPECT_FALSE(box.IsHitBy(ray, 108));
    EXPECT_FALSE(box.IsHitBy(camera->ScreenRay(ToScreen({310, 0})), 1000));
}

TEST_F(GestureTests, WhatIsDraggedStaysInTheWorldOfItsCamera) {
    auto& eye = SceneObject::Create("MainCamera").Add<Camera>();
    // Turns one canvas unit into 0.1 world units, so a drag to (300, 100) ends 30 and 10 units
    // from the camera's centre at x = 1000.
    eye.SetSize(96);
    eye.GetTransform().SetPosition({1000, 0, -10});
    eye.Owner().Add<SceneTouches>();
    std::string heard;
    SceneObject& object = SceneObject::Create("A");
    object.GetTransform().SetPosition({1000, 0, 0});
    // A box without depth can be touched as well.
    object.Add<BoxArea>().SetBox({}, {20, 20, 0});
    auto& ear = object.Add<AreaEar>();
    ear.heard = &heard;
    AddImage(*canvas, "Panel", {300, 0}, {300, 300});
    Down({0, 0});
    // Ends above the panel, but the object that took the press keeps the drag and also gets the
    // release.
    Move({300, 100});
    EXPECT_NEAR(ear.at.x, 1030, 1e-2f) << "over the panel, too";
    EXPECT_NEAR(ear.at.y, 10, 1e-2f);
    Up({300, 100});
    EXPECT_EQ(heard, "Au");
}

} // namespace
} // namespace Quillmont::Platform
