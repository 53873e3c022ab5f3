/*
 * Plays pointer events on a canvas and checks which objects are hit, who hears the press, drag or
 * click, and in what order. Small components append a letter to a string for an event, so one
 * comparison covers both the events and their sequence: "duc" is press, release, click. Take hands
 * out the string and empties it, so an expectation speaks of what came since the last Take.
 * Gestures come from the fixture, which runs a frame for each Down, Move and Up.
 */
#include "platform/ui/Button.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Label.h"
#include "platform/ui/UiFixture.h"

namespace Quillmont::Platform {
namespace {

/// Writes down what it hears.
class Ear : public Component, public IPressHandler {
    COMPONENT(Ear)
public:
    // Borrowed, so the string must outlive the events; while it is null, only onHeard is told.
    std::string* heard = nullptr;
    std::function<void(char)> onHeard;

    void OnPointerDown(const PointerEvent&) override { Hear('d'); }
    void OnPointerUp(const PointerEvent&) override { Hear('u'); }

protected:
    // The letter is written before the callback runs, so a callback that destroys the object still
    // leaves its letter behind.
    void Hear(char what) {
        if (heard) *heard += what;
        if (onHeard) onHeard(what);
    }
};
DECLARE_COMPONENT(Ear, Component) {}

class DragEar final : public Ear, public IDragHandler {
    COMPONENT(DragEar)
public:
    PointerEvent last;
    void OnBeginDrag(const PointerEvent&) override { Hear('['); }
    // The event is kept before the letter is written; OnBeginDrag keeps none, so last describes
    // the latest movement or the end.
    void OnDrag(const PointerEvent& event) override {
        last = event;
        Hear('-');
    }
    void OnEndDrag(const PointerEvent& event) override {
        last = event;
        Hear(']');
    }
};
DECLARE_COMPONENT(DragEar, Ear) {}

class RightHalf final : public Component, public ITouchFilter {
    COMPONENT(RightHalf)
public:
    // Compares screen pixels, not places from the middle: at a width of 1080, x = 541 passes while
    // 540 and 539 are refused.
    bool AcceptsTouch(Vec2 point, const Camera&) override { return point.x > Screen::Size().x / 2; }
};
DECLARE_COMPONENT(RightHalf, Component) {}

class TouchTests : public UiTest {
protected:
    /// A button of 200 x 100 with an icon and a label on it, and an ear that hears its presses; clicks are a 'c'.
    Button& AddButton(UiRect& parent, std::string name, Vec2 place) {
        Image& image = AddImage(parent, std::move(name), place, {200, 100});
        AddImage(image.Owner().GetRect(), "Icon", {-60, 0}, {60, 60});
        AddBox(image.Owner().GetRect(), "Text", {40, 0}, {100, 80}).Owner().Add<Label>().SetText("Go");
        image.Owner().Add<Ear>().heard = &heard;
        auto& button = image.Owner().Add<Button>();
        button.clicked.Add([this] { heard += 'c'; });
        return button;
    }
    std::string Take() { return std::exchange(heard, {}); }
    std::string heard;
};

TEST_F(TouchTests, AButtonIsClickedThroughWhatLiesOnIt) {
    AddButton(*canvas, "Button", {100, 200});
    // The button covers x 0 to 200 and y 150 to 250. The places are its centre, the icon's centre
    // (100 - 60), the label's centre (100 + 40) and a point one pixel inside the lower left
    // corner.
    for (const Vec2 place : {Vec2{100, 200}, Vec2{40, 200}, Vec2{140, 200}, Vec2{1, 151}}) {
        Tap(place);
        EXPECT_EQ(Take(), "duc") << place.x;
    }
    Tap({201, 200});
    Tap({100, 251});
    EXPECT_EQ(Take(), "");
    // The release goes to whoever took the press, even when it happens elsewhere; a click also
    // needs the release to be on the button.
    Down({100, 200});
    Up({400, 200});
    EXPECT_EQ(Take(), "du") << "released beside it";
    Down({400, 200});
    Up({100, 200});
    EXPECT_EQ(Take(), "");
    // Goes from the icon (x 10 to 70) to the label (x 90 to 190). Both lie on the same button, so
    // the change of child does not cost the click.
    Down({30, 200});
    Move({170, 200});
    Up({170, 200});
    EXPECT_EQ(Take(), "duc") << "a long way on the button itself";
    // Report runs no frame, so press and release wait together and a single frame has to handle
    // both in order.
    Report(InputEvent::EKind::Down, {100, 200});
    Report(InputEvent::EKind::Up, {100, 200});
    Frames(1);
    EXPECT_EQ(Take(), "duc") << "within one frame";
}

TEST_F(TouchTests, WhatLiesUnderThePointer) {
    Image& panel = AddImage(*canvas, "Panel", {}, {500, 500});
    Image& icon = AddImage(panel.Owner().GetRect(), "Icon", {100, 0}, {60, 60});
    EXPECT_EQ(EventSystem::GetHovered(), nullptr);
    EXPECT_TRUE(EventSystem::GetAllHovered().empty());
    Move({100, 0});
    EXPECT_EQ(EventSystem::GetHovered(), &icon.Owner());
    // The list starts with the object in front and climbs through its parents up to the canvas.
    EXPECT_EQ(EventSystem::GetAllHovered(), (std::vector{&icon.Owner(), &panel.Owner(), &canvas->Owner()}));
    Move({400, 0});
    EXPECT_EQ(EventSystem::GetHovered(), nullptr);
}

TEST_F(TouchTests, LockedButtonsAndGroups) {
    UiRect& panel = AddBox(*canvas, "Panel", {}, {500, 500});
    // Writes a 'b' for a press and another for a release, so a tap that falls through the panel
    // reads "bb".
    AddImage(*canvas, "Behind", {}, {500, 500}).Owner().Add<Ear>().onHeard = [this](char) { heard += 'b'; };
    // Behind was added after the panel and would cover it; this puts the panel in front again.
    panel.SetAsLast();
    Button& button = AddButton(panel, "Button", {});
    auto& group = panel.Owner().Add<CanvasGroup>();
    auto& inner = button.Owner().Add<CanvasGroup>();
    const auto tap = [this] {
        Tap({0, 0});
        return Take();
    };
    // A locked button still catches the touch: its ear hears both events, there is no click, and
    // nothing reaches Behind.
    button.SetInteractable(false);
    EXPECT_EQ(tap(), "du");
    button.SetInteractable(true);
    group.interactable = false;
    EXPECT_EQ(tap(), "du");
    // From here the outer group no longer reaches the button, neither its lock nor, further down,
    // its blocksTouches.
    inner.ignoresParents = true;
    EXPECT_EQ(tap(), "duc");
    group.blocksTouches = false;
    EXPECT_EQ(tap(), "duc");
    inner.ignoresParents = false;
    EXPECT_EQ(tap(), "bb");
    // A disabled group counts for nothing, although both of its flags are still false.
    group.SetEnabled(false);
    EXPECT_EQ(tap(), "duc");
    group.SetEnabled(true);
    group.blocksTouches = group.interactable = true;
    group.alpha = 0;
    EXPECT_EQ(tap(), "duc") << "invisible things still catch";
    button.Owner().Get<Image>().SetEnabled(false);
    // Inside the 200 x 100 button, but clear of the icon and at the very corner of the label's
    // box, so only the button's own image could have caught it.
    Tap({90, 40});
    EXPECT_EQ(Take(), "bb") << "a disabled image does not";
}

TEST_F(TouchTests, TheFrontIsWhatWasDrawnLast) {
    struct Nested {
        int order;
        bool own;
        char hit; ///< of l(eft), r(ight) and n(ested in left)
    };
    // An order counts only together with own: 5 without it changes nothing and Right, added last,
    // wins; 5 with it lifts Nested to the front, and -5 puts it behind.
    for (const Nested& nested :
         {Nested{0, false, 'r'}, Nested{5, false, 'r'}, Nested{5, true, 'n'}, Nested{-5, true, 'r'}}) {
        UiRect& left = AddImage(*canvas, "Left", {}, {100, 100}).Owner().GetRect();
        UiRect& inner = AddImage(left, "Nested", {}, {100, 100}).Owner().GetRect();
        auto& scope = inner.Owner().Add<Canvas>();
        scope.SetOrder(nested.order);
        scope.SetOwnOrder(nested.own);
        UiRect& right = AddImage(*canvas, "Right", {}, {100, 100}).Owner().GetRect();
        const auto hits = TouchHits::All(ToScreen({0, 0}));
        // Three hits in each pass also show that the objects of the previous pass are gone, Nested
        // along with Left.
        ASSERT_EQ(hits.size(), 3u);
        EXPECT_EQ(std::tolower(hits[0].object->Name()[0]), nested.hit);
        left.Owner().Destroy();
        right.Owner().Destroy();
    }
}

TEST_F(TouchTests, MasksAndFiltersCutHits) {
    UiRect& window = AddBox(*canvas, "Window", {0, 0}, {200, 200});
    window.SetLocalAngles({0, 0, 45});
    window.Owner().Add<Mask>();
    AddImage(window, "Large", {}, {1000, 1000});
    // The corners of the turned square lie 100 * sqrt(2), about 141, from the middle, so 135
    // straight up is inside. The point (90, 90) is about 127 away across an edge that is only 100
    // away. An unturned mask would give the opposite answer for both.
    EXPECT_TRUE(EventSystem::IsOverUi(ToScreen({0, 135})));
    EXPECT_FALSE(EventSystem::IsOverUi(ToScreen({90, 90}))) << "beyond the edge of a turned mask";

    AddImage(*canvas, "Filtered", {0, 500}, {100, 100}).Owner().Add<RightHalf>();
    EXPECT_TRUE(EventSystem::IsOverUi(ToScreen({1, 500})));
    EXPECT_FALSE(EventSystem::IsOverUi(ToScreen({-1, 500})));
}

TEST_F(TouchTests, ACanvasBelongsToItsCameraAndOtherLayersToTheirs) {
    Image& own = AddImage(*canvas, "Own", {}, {100, 100});
    Image& other = AddImage(*canvas, "Other", {200, 0}, {100, 100});
    other.Owner().SetRenderLayer(19);
    const auto cameraAt = [](Vec2 place) {
        const auto hit = TouchHits::Front(ToScreen(place));
        return hit ? hit->camera : nullptr;
    };
    auto& second = SceneObject::Create("Second").Add<Camera>();
    second.GetTransform().SetPosition({0, 0, -50});
    second.SetSize(9.6f);
    second.settings.depth = 1;
    second.settings.layers = 1u << own.Owner().RenderLayer();
    camera->settings.layers = 0;
    // Own stays with the camera its canvas names, though that camera's layers are empty and the
    // second one has Own's layer. Other is on layer 19, which no camera shows yet.
    EXPECT_EQ(cameraAt({0, 0}), camera);
    EXPECT_EQ(cameraAt({200, 0}), nullptr);
    second.settings.layers = 1u << 19;
    EXPECT_EQ(cameraAt({200, 0}), &second);
}

TEST_F(TouchTests, ADragEndsThePressBelowIt) {
    Image& list = AddImage(*canvas, "List", {}, {600, 600});
    std::string drags;
    auto& ear = list.Owner().Add<DragEar>();
    // A string of its own keeps the list's letters apart from those of the button.
    ear.heard = &drags;
    AddButton(list.Owner().GetRect(), "Button", {});
    Down({0, 0});
    Move({0, 5});
    EXPECT_EQ(Take(), "d") << "not yet a drag";
    // Far enough to become a drag: the button gets its release without a click, and the list takes
    // over with '[' and the first '-'.
    Move({0, 60});
    EXPECT_EQ(Take(), "u");
    Move({0, 2000});
    // Movement counts from the previous event, 2000 - 60 = 1940, not from the press.
    EXPECT_EQ(ear.last.movement, Vec2(0, 1940));
    EXPECT_NEAR(ear.last.world.y, 20, 1e-3f);
    EXPECT_FALSE(ear.last.over);
    Up({0, 10});
    EXPECT_EQ(Take(), "") << "no click after a drag";
    EXPECT_EQ(drags, "[--]");
    EXPECT_TRUE(ear.last.over);
    Tap({0, 0});
    EXPECT_EQ(Take(), "duc");
}

TEST_F(TouchTests, WhoeverGoesAwayHearsNothingMore) {
    for (const char* when : {"d", "u", "c"}) {
        for (int how = 0; how < 3; ++how) {
            Button& button = AddButton(*canvas, "Button", {});
            const Ref<SceneObject> object = button.Owner();
            // Acts only at the letter under test. The button keeps a reference to this local, so
            // the tap must happen within the same pass.
            const auto end = [&, how](char what) {
                if (what != when[0] || !object) return;
                if (how == 0) object->Destroy();
                else if (how == 1) object->SetActive(false);
                else object->DestroyChildren(), object->Get<Button>().Destroy();
            };
            object->Get<Ear>().onHeard = end;
            button.clicked.Add([&end] { end('c'); });
            // Hits the icon, so with how == 2 the very child under the pointer vanishes during the
            // press.
            Tap({-60, 0});
            const std::string all = "duc", until = all.substr(0, all.find(when[0]) + 1);
            // What is heard stops at the chosen letter: for "u" that is substr(0, 2), "du". With
            // how == 2 the ear outlives the button, so after a 'd' it still hears the release, but
            // no click follows.
            EXPECT_EQ(Take(), how == 2 && when[0] == 'd' ? "du" : until) << when << how;
            if (object) object->Destroy();
        }
    }
}

TEST_F(TouchTests, TheEventSystemSwitchesAllTouches) {
    AddButton(*canvas, "Button", {});
    SceneObject& system = SceneObject::Create("EventSystem");
    system.Add<EventSystem>();
    Down({0, 0});
    // Switching off in the middle of a press releases it without a click; until it is on again,
    // touches reach nobody.
    system.SetActive(false);
    Frames(1);
    EXPECT_EQ(Take(), "du");
    Up({0, 0});
    Tap({0, 0});
    EXPECT_EQ(Take(), "");
    system.SetActive(true);
    Tap({0, 0});
    EXPECT_EQ(Take(), "duc");
}

} // namespace
} // namespace Quillmont::Platform
