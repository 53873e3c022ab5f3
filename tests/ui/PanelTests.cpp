/*
 * Drives panels frame by frame on the fixture's canvas and checks in what order they call back and
 * where they stand. The listeners and callbacks of a test append short marks to one string, so a
 * single comparison proves the order across all of them. Panels are built from template text,
 * moved with `Show`, `Hide` and a number of frames, and must be disposed of before the test ends,
 * because a panel destroyed without it reports a fault. The later tests also turn the screen while
 * panels move.
 */
#include "base/Random.h"
#include "ui/UiFixture.h"
#include "ui/framework/panels/Panel.h"

namespace Quillmont::Ui {
namespace {

using State = BasePanel::PanelState;

class StepPanel final : public BasePanel {
    COMPONENT(StepPanel)
};
DECLARE_COMPONENT(StepPanel, BasePanel) {}

class TestPanel final : public Panel {
    COMPONENT(TestPanel)
};
DECLARE_COMPONENT(TestPanel, Panel) {}

class PanelTest : public FrameworkTest, public Base::Trackable {
protected:
    static void SetUpTestSuite() {
        // Templates find the type by this name. It is added only while the name is unknown, so a
        // second set-up in one process adds no duplicate.
        if (!ComponentTypes::Find("TestPanel")) ComponentTypes::Add(TestPanel::StaticType());
    }

    /// 20 left of and below that place of the canvas; flies in from far left.
    TestPanel& MakePanel(const std::string& anchor = "TopRight", const std::string& place = "top-right") {
        // `From` has no size and sits 300 left of the left edge; the panel names it by a path that
        // starts at itself. `place` goes to the rect and `anchor` to the component, so both must
        // describe the same corner.
        const std::string text = R"({"rect": {"anchors": "stretch", "size": [0, 0]}, "children": [
            {"name": "From", "rect": {"anchors": "left", "position": [-300, 0], "size": [0, 0]}},
            {"name": "Panel", "rect": {"pivot": [1, 1], "position": [-20, -20], "size": [200, 100], "anchors": ")" +
                                 place + R"("}, "components": {"TestPanel": {"showFrom": "../From", "anchor": ")" +
                                 anchor + R"("}, "SafeArea": {"side": "Top"}}}]})";
        SceneObject& object = Template::Parse("Panels", Base::Json::Parse(text), Assets::All())->Instantiate(canvas);
        return object.FindChild("Panel")->Get<TestPanel>();
    }
    static Vec2 PlaceOf(const Component& panel) { return panel.Owner().GetRect().AnchoredPosition(); }
    // Round brackets enclose a show, square ones a hide. A mark between them is a callback that
    // ran after the "before" event and ahead of the "after" event.
    void Listen(BasePanel& panel) {
        panel.OnBeforeShowEvent.Add(Bind(this, [this](BasePanel&) { heard += "("; }));
        panel.OnAfterShowEvent.Add(Bind(this, [this](BasePanel&) { heard += ")"; }));
        panel.OnBeforeHideEvent.Add(Bind(this, [this](BasePanel&) { heard += "["; }));
        panel.OnAfterHideEvent.Add(Bind(this, [this](BasePanel&) { heard += "]"; }));
    }
    // The word is copied into the callback, which may run many frames after this call has
    // returned.
    Action<> Note(std::string word) {
        return Bind(this, [this, word] { heard += word; });
    }
    std::string heard;
};

TEST_F(PanelTest, ComesAndGoesInOneStepWithoutAnAnimator) {
    auto& panel = SceneObject::Create("Panel", canvas).Add<StepPanel>();
    Listen(panel);
    EXPECT_FALSE(panel.Owner().IsActive());
    // Already hidden, so the callback is answered at once and no event is raised. The second
    // `Show` below behaves the same way, which is why "S" stands outside the brackets.
    panel.Hide(Note("h"));
    panel.Show(Note("s"));
    panel.Show(Note("S"));
    panel.Hide(Note("h"));
    EXPECT_EQ(heard, "h(s)S[h]");
    panel.Dispose();
}

TEST_F(PanelTest, TurningRoundEndsTheOtherMotionFirst) {
    TestPanel& panel = MakePanel();
    Listen(panel);
    panel.Show(Note("1"));
    panel.Show(Note("2"));
    panel.Hide(Note("3")); // still waits to be shown
    // The hide first ends the show: both waiting callbacks run in the order they were given, then
    // ")" closes it, and only then does "[" begin. "3" is still waiting.
    EXPECT_EQ(heard, "(12)[");
    // The show was ended without a single frame, yet the panel must already stand at its final
    // place.
    EXPECT_EQ(PlaceOf(panel), Vec2(-20, -20));
    panel.Show(Note("4"));
    EXPECT_EQ(heard, "(12)[3](");
    Frames(10);
    EXPECT_EQ(heard, "(12)[3](4)");
    EXPECT_EQ(panel.State(), State::Shown);
    panel.Dispose();
}

/// What hears of an end may begin the next thing itself.
TEST_F(PanelTest, CallbacksOfAForcedEndMayTurnItRoundThemselves) {
    TestPanel& panel = MakePanel();
    // The `Hide` below forces this show to end, which runs this callback inside that very call.
    // Its own `Hide` therefore begins first, and "b" joins it: "ab", not "ba".
    panel.Show(Bind(this, [&] { panel.Hide(Note("a")); }));
    panel.Hide(Note("b"));
    Frames(10);
    EXPECT_EQ(heard, "ab");
    EXPECT_EQ(panel.State(), State::Hided);
    panel.Show();
    // The mirror case: `Show` with "d" ends the hide, whose callback has already begun a show with
    // "c".
    panel.Hide(Bind(this, [&] { panel.Show(Note("c")); }));
    panel.Show(Note("d"));
    Frames(10);
    EXPECT_EQ(heard, "abcd");
    EXPECT_EQ(panel.State(), State::Shown);
    panel.Dispose();
}

TEST_F(PanelTest, WhoWaitsIsCalledWhateverFails) {
    TestPanel& panel = MakePanel();
    const auto fail = [](BasePanel&) { throw Base::Error("a listener"); };
    for (Event<BasePanel&>* event :
         {&panel.OnBeforeShowEvent, &panel.OnAfterShowEvent, &panel.OnBeforeHideEvent, &panel.OnAfterHideEvent})
        event->Add(fail);
    for (int round = 0; round < 2; ++round) {
        // The second `Show` joins this one, so "s" proves that a callback that throws does not
        // keep the next from being called.
        panel.Show([] { throw Base::Error("one who waits"); });
        panel.Show(Note("s"));
        Frames(10);
        panel.Hide(Note("h"));
        Frames(10);
    }
    EXPECT_EQ(heard, "shsh");
    const std::vector<std::string> faults = TakeFaults();
    // Five in each round: both show events, the callback that throws, and both hide events. Two
    // rounds make ten, so no fault is lost and none ends the motion.
    EXPECT_EQ(faults.size(), 10u);
    EXPECT_NE(faults[0].find("panel Panel"), std::string::npos) << faults[0];
    panel.Dispose();
}

TEST_F(PanelTest, LocksAreCounted) {
    TestPanel& panel = MakePanel();
    const CanvasGroup& group = panel.Owner().Get<CanvasGroup>();
    panel.AddInteractionLock("test");
    panel.Show();
    Frames(10);
    // The show is over after ten frames, but the lock taken before it still holds.
    EXPECT_FALSE(group.interactable);
    panel.RemoveInteractionLock("test");
    EXPECT_TRUE(group.interactable);
    // One removal more than there were locks must not push the count below zero, or the next lock
    // would have no effect.
    panel.RemoveInteractionLock("once too often");
    panel.AddInteractionLock("test");
    EXPECT_FALSE(group.blocksTouches);
    for (int i = 0; i < 20; ++i) panel.AddInteractionLock("more");
    // The history is bounded: more than twenty calls leave eleven entries.
    EXPECT_EQ(panel.InteractionLockHistory().size(), 11u);
    panel.Dispose();
    panel.Dispose();
    EXPECT_EQ(TakeFaults().size(), 0u);
}

TEST_F(PanelTest, AsksToBeDisposedOf) {
    TestPanel& panel = MakePanel();
    // The path contains "Panels" because the template was parsed under that name.
    const std::string expected = "Panel [UICanvas/Panels/Panel] error: dispose method must be called before destroy, "
                                 "but it wasn't (TestPanel) (TestPanel.OnDestroyed of Panel)";
    panel.Owner().Destroy();
    EXPECT_EQ(TakeFaults(), std::vector<std::string>{expected});
}

TEST_F(PanelTest, SlidesBetweenItsOriginAndItsPlace) {
    TestPanel& panel = MakePanel();
    panel.Show();
    Frames(4);
    const float start = panel.GetTransform().Position().x;
    // The canvas is 1080 wide, so its left edge is at -540 and `From` lies at -840. World
    // positions are compared because the two rects have different anchors. After four frames the
    // panel still stands at its origin.
    EXPECT_FLOAT_EQ(start, canvas->ToWorldPoint({-540 - 300, 0}).x);
    Frames(6);
    EXPECT_EQ(PlaceOf(panel), Vec2(-20, -20));
    panel.Hide();
    Frames(5);
    EXPECT_FLOAT_EQ(panel.GetTransform().Position().x, start);
    panel.Dispose();
}

/// Turned, cut by a notch, shown and hidden at random: a panel that is shown stands where its template has put it,
/// below the notch.
TEST_F(PanelTest, KeepsItsPlaceOnEveryScreen) {
    constexpr std::pair<const char*, const char*> PLACES[] = {
        {"TopLeft", "top-left"},         {"Top", "top"},       {"TopRight", "top-right"}, {"Right", "right"},
        {"BottomRight", "bottom-right"}, {"Bottom", "bottom"}, {"Left", "left"},          {"None", "center"}};
    for (const auto& [anchor, place] : PLACES) {
        TestPanel& panel = MakePanel(anchor, place);
        // The seed is fixed, so every place goes through the same steps, and the step in a failure
        // message can be reached again.
        Base::Random random(5);
        for (int step = 0; step < 200; ++step) {
            if (random.Range(0, 2) == 0) panel.Show();
            else panel.Hide();
            Frames(random.Range(0, 10));
            const bool upright = random.Range(0, 2) == 0;
            const float notch = random.Range(0, 2) == 0 ? 0.0f : 90.0f;
            Screen::SetSize(upright ? Vec2{1080, 1920} : Vec2{1920, 1080}, notch);
            // Fits the canvas at once, in the middle of whatever motion is running.
            canvas->Owner().Get<CanvasScaler>().FitScreen();
            if (random.Range(0, 2) == 0) panel.Hide();
            Frames(random.Range(0, 4));
            panel.Show();
            Frames(12);
            ASSERT_EQ(panel.State(), State::Shown);
            ASSERT_NEAR(PlaceOf(panel).x, -20, 0.01) << anchor << " " << step;
            // The notch counts only upright: -20 - 90 = -110 there, and -20 on a wide screen
            // whatever the notch is.
            ASSERT_NEAR(PlaceOf(panel).y, upright ? -20 - notch : -20, 0.01) << anchor << " " << step;
        }
        panel.Dispose();
    }
}

/// Also what stands elsewhere on a wide screen, however often it is turned.
TEST_F(PanelTest, WhatHasTwoPlacesIsBelowTheNotchOnlyUpright) {
    SceneObject& clock =
        Template::Parse("Clock", Base::Json::Parse(R"({"rect": {"anchors": "center", "size": [200, 60]}, "components": {
        "TurningPlace": {"upright": {"anchor": [0, 1], "position": [150, -84]}, "wide": {"anchor": [0, 0], "position": [220, 76]}},
        "SafeArea": {"side": "Top"}}})"),
                        Assets::All())
            ->Instantiate(canvas);
    for (int turn = 0; turn < 4; ++turn) {
        const bool upright = turn % 2 == 1;
        Screen::SetSize(upright ? Vec2{1080, 1920} : Vec2{1920, 1080}, 90);
        Frames(2);
        // Upright the notch is taken off once, -84 - 90 = -174, and wide not at all. Four turns
        // show that the offset does not add up.
        EXPECT_EQ(clock.GetRect().AnchoredPosition(), upright ? Vec2(150, -174) : Vec2(220, 76)) << turn;
    }
}

} // namespace
} // namespace Quillmont::Ui
