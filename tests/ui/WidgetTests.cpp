/*
 * Checks the smaller parts of the UI one by one: progress bars, dragging, click measuring, frame
 * rates, curtains, the cover between screens, and what scales or frames the picture. Most tests
 * build a widget from template text or by hand, feed it values, touches or screen sizes, and
 * compare the numbers that come out. Touches are reported through the real input, one frame each.
 * Tests that set the clock or a static switch must set it back themselves, as the fixture does not
 * do so.
 */
#include "platform/loop/Time.h"
#include "platform/ui/Label.h"
#include "ui/UiFixture.h"
#include "ui/framework/layout/ScaleFitters.h"
#include "ui/framework/layout/ScreenAspectRatioController.h"
#include "ui/framework/overlays/CutsceneHider.h"
#include "ui/framework/overlays/FPSChecker.h"
#include "ui/framework/overlays/ScreenSwitchOverlay.h"
#include "ui/framework/overlays/TapController.h"
#include "ui/framework/widgets/DragAndDrop.h"
#include "ui/framework/widgets/Progressbars.h"

namespace Quillmont::Ui {
namespace {

class Slot final : public Component, public ISlot {
    COMPONENT(Slot)
};
DECLARE_COMPONENT(Slot, Component) {}

class WidgetTest : public FrameworkTest, public Base::Trackable {
protected:
    /// From the text of a template without references to others.
    SceneObject& Build(const char* text) {
        return Template::Parse("Widget", Base::Json::Parse(text), Assets::All())->Instantiate(canvas);
    }
    static void Touch(InputEvent::EKind kind, Vec2 place) {
        // Places are given from the middle of the upright 1080 x 1920 screen: {300, 0} becomes
        // {840, 960}.
        Input::Report({.kind = kind, .position = place + Vec2{540, 960}});
        Frames(1, 0.02f);
    }
    std::string heard;
};

TEST_F(WidgetTest, ProgressbarsMeasureFromZero) {
    SceneObject& object = Build(R"({"rect": {"size": [220, 40]}, "components": {"QuestProgressbar": {
        "fillerTransform": "", "fillerImageTransform": "Fill", "fillerImageLayoutElement": "Fill"}},
        "children": [{"name": "Fill", "rect": {"size": [0, 40]}, "components": {"LayoutElement": {"minWidth": 20}}}]})");
    auto& bar = object.Get<QuestProgressbar>();
    const UiRect& fill = object.FindChild("Fill")->GetRect();
    bar.Load(0, 10);
    bar.UpdateValue(5);
    // The filler keeps its minimum width of 20 and shares out the other 200: 20 + 200 * 5 / 10 =
    // 120.
    EXPECT_FLOAT_EQ(fill.SizeDelta().x, 120);
    EXPECT_FLOAT_EQ(bar.GetXByValue(5), 120);
    bar.UpdateDeltaValue(7);
    // The value itself may run past the end, 5 + 7 = 12 of 10; only the progress stops at 1.
    EXPECT_FLOAT_EQ(bar.CurrentValue(), 12);
    EXPECT_FLOAT_EQ(bar.CurrentProgress(), 1);
    bar.Load(5, 15);
    // Values are distances from the start of the range, not points on it: 10 of 15 - 5 is full.
    bar.UpdateValue(10);
    EXPECT_FLOAT_EQ(bar.CurrentProgress(), 1);
    bar.Load(3, 3);
    bar.UpdateValue(0);
    // A range without length counts as full, whatever the value, so nothing is divided by zero.
    EXPECT_FLOAT_EQ(fill.SizeDelta().x, 220);
    object.GetRect().SetSize({120, 40});
    Frames(1);
    // The full bar follows its new room after one frame.
    EXPECT_FLOAT_EQ(fill.SizeDelta().x, 120);
}

TEST_F(WidgetTest, WhatIsDraggedFindsItsSlot) {
    SceneObject& object = Build(R"({"rect": {"anchors": "stretch", "size": [0, 0]}, "children": [
        {"name": "Slot", "rect": {"position": [300, 0], "size": [100, 100]}, "components": {"Image": {}}},
        {"name": "Piece", "rect": {"position": [0, 0], "size": [100, 100]}, "components": {"Image": {}, "DragAndDrop": {}}}]})");
    Slot& slot = object.FindChild("Slot")->Add<Slot>();
    auto& piece = object.FindChild("Piece")->Get<DragAndDrop>();
    std::vector<ISlot*> drops;
    // `found` is null where no slot lies under the release. The callback puts the piece back at
    // its start itself, so the second round begins at 0 as well.
    piece.Load(Bind(this, [&](Vec2 start, ISlot* found) {
        EXPECT_FLOAT_EQ(start.x, 0);
        drops.push_back(found);
        piece.RectTransform().SetAnchoredPosition(start);
    }));
    Frames(1);
    using enum InputEvent::EKind;
    // 300 is the middle of the slot, and at -300 there is nothing.
    for (const float end : {300.0f, -300.0f}) {
        Touch(Down, {0, 0});
        Touch(Move, {end / 2, 0});
        EXPECT_NEAR(piece.RectTransform().AnchoredPosition().x, end / 2, 0.1f);
        Touch(Move, {end, 0});
        Touch(Up, {end, 0});
    }
    EXPECT_EQ(drops, (std::vector<ISlot*>{&slot, nullptr}));
    // The piece must catch touches again after a drop, or it could not be picked up another time.
    EXPECT_TRUE(piece.Owner().Get<CanvasGroup>().blocksTouches);
}

TEST_F(WidgetTest, ClicksAreMeasured) {
    auto& handler = SceneObject::Create("Area", canvas).Add<ClickDragHandler>();
    handler.Owner().Add<Image>();
    std::vector<ClickDragHandler::ClickEventData> clicks;
    handler.OnClicked.Add(Bind(this, [&](const ClickDragHandler::ClickEventData& click) { clicks.push_back(click); }));
    Frames(1);
    using enum InputEvent::EKind;
    Time::SetUtcMilliseconds(1000);
    Touch(Down, {0, 0});
    // The clock is set by hand, so the duration is exact: 1250 - 1000 = 250 milliseconds, or 0.25
    // seconds.
    Time::SetUtcMilliseconds(1250);
    Touch(Up, {30, -40});
    Touch(Down, {0, 0});
    // Forgets the press that is under way, so the release after it is no click and only one is
    // counted.
    handler.Clear();
    Touch(Up, {0, 0});
    // Done before the assertion, which would leave the test at once and pass the set time on to
    // the next one.
    Time::SetUtcMilliseconds({});
    ASSERT_EQ(clicks.size(), 1u);
    EXPECT_FLOAT_EQ(clicks[0].clickDuration, 0.25f);
    EXPECT_EQ(clicks[0].clickMovement, Vec2(30, -40));
}

TEST_F(WidgetTest, FrameRatesAreCountedWhileTimeGoesOn) {
    auto& checker = SceneObject::Create("Checker").Add<FPSChecker>();
    std::int64_t now = 1'000'000;
    // Each rate lasts one second of the set clock, with as many frames as the rate says.
    for (const float rate : {60.0f, 25.0f, 28.0f, 60.0f, 20.0f}) {
        Time::SetUtcMilliseconds(now += 1000);
        Frames(static_cast<int>(rate), 1 / rate);
        Time::SetScale(0);
        // These frames pass while time stands still and must not be counted.
        Frames(3, 1 / rate);
        Time::SetScale(1);
    }
    const FrameResults results = checker.GetFrameChecks();
    Time::SetUtcMilliseconds({});
    // 60 + 25 + 28 + 60 + 20 = 193 frames in five seconds are 38.6 each. With the 15 frames of the
    // pauses it would be 41.6, outside the tolerance.
    EXPECT_NEAR(results.average_fps, 38, 1);
    EXPECT_NEAR(results.minimum_fps, 20, 1);
    // Two for three slow seconds: 25 and 28 follow each other and are not counted separately.
    EXPECT_EQ(results.fps_drawdown_count, 2u);
}

/// The second curtain takes the place of the first, and nobody takes it away but time.
TEST_F(WidgetTest, ThereIsOneCurtain) {
    HiderController controller(*canvas);
    // A `Ref` turns false when its object is destroyed; the checks below rely on that.
    const Ref<CutsceneHider> first = controller.CreateCutsceneHider(5);
    first->Load(EHiderLocale::TobeContinued);
    first->Show();
    EXPECT_EQ(first->Owner().FindChild("Text")->Get<Label>().Text(), "<overlays.tobecontinued>");
    Frames(30);
    const Ref<CutsceneHider> second = controller.CreateCutsceneHider(5);
    second->Show();
    Frames(6);
    // The first goes within six frames of the second being shown, although its own time was not
    // over.
    EXPECT_FALSE(first);
    Frames(40);
    EXPECT_TRUE(second);
    Frames(12);
    EXPECT_FALSE(second);
    // The controller must not keep a pointer to the curtain that has removed itself.
    EXPECT_EQ(controller.Hider(), nullptr);
}

/// Everybody who waits for the cover hears of it, also when it turns round halfway.
TEST_F(WidgetTest, TheCoverAnswersEverybody) {
    auto& cover = Make<ScreenSwitchOverlay>("ScreenSwitchOverlay");
    cover.Init();
    const auto note = [this](char letter) { return Bind(this, [this, letter] { heard += letter; }); };
    cover.Show(true, note('a'));
    Frames(2);
    const float alpha = cover.Owner().Get<CanvasGroup>().alpha;
    cover.Hide(note('b'));
    // Turning round answers whoever waited for the show at once, although the cover was only
    // halfway.
    EXPECT_EQ(heard, "a");
    // The hide starts from the alpha that the show had reached, so nothing jumps.
    EXPECT_EQ(cover.Owner().Get<CanvasGroup>().alpha, alpha);
    cover.Show(false, note('c'));
    EXPECT_TRUE(cover.Owner().IsActive());
    Frames(6);
    cover.Hide(note('d'));
    Frames(6);
    // "b" was answered too, when the second `Show` cut its hide short.
    EXPECT_EQ(heard, "abcd");
    EXPECT_FALSE(cover.Owner().IsActive());
}

TEST_F(WidgetTest, TheCoverIsMadeOnceForAPhoneThatTurns) {
    auto& cover = Make<ScreenSwitchOverlay>("ScreenSwitchOverlay");
    const UiRect& text = cover.Owner().FindChild("Text")->GetRect();
    cover.Init();
    cover.Show(true, nullptr);
    const float upright = text.AnchoredPosition().y;
    Screen::SetSize({1920, 1080});
    // There is no second `Init`: showing the cover again must itself move the text to its place
    // for the wide screen.
    cover.Show(true, nullptr);
    EXPECT_NE(text.AnchoredPosition().y, upright);
}

TEST_F(WidgetTest, BarsStandAroundWhatIsDrawn) {
    SceneObject& object = Build(R"({"rect": {"anchors": "stretch", "size": [0, 0]}, "components": {
        "CanvasScaler": {}, "ClipBorders": {"bottom": "B", "top": "T", "left": "L", "right": "R"},
        "ScreenAspectRatioController": {"aspectRatioProvider": "", "clipBorders": ""}}, "children": [
        {"name": "B", "rect": {"anchors": [0, 0, 1, 0]}, "components": {"Image": {}}}, {"name": "T", "rect": {"anchors": [0, 1, 1, 1]}, "components": {"Image": {}}},
        {"name": "L", "rect": {"anchors": [0, 0, 0, 1]}, "components": {"Image": {}}}, {"name": "R", "rect": {"anchors": [1, 0, 1, 1]}, "components": {"Image": {}}}]})");
    auto& controller = object.Get<ScreenAspectRatioController>();
    auto& camera = SceneObject::Create("Game").Add<Camera>();
    controller.AddCamera(camera); // switched off
    // The switch is static and outlives this test, so it is turned off again below.
    ScreenAspectRatioController::SetOn(true);
    Screen::SetSize({1080, 2400});
    controller.AddCamera(camera);
    // The picture is at most 16:9 upright: 1080 wide allows 1920 of 2400. The remaining 480 are
    // split into two bars of 240, and 240 / 2400 = 0.1.
    EXPECT_NEAR(camera.settings.viewport.y, 0.1f, 1e-5f);
    EXPECT_NEAR(object.FindChild("T")->GetRect().AnchorMin().y, 0.9f, 1e-5f);
    Screen::SetSize({1440, 1920});
    controller.RemoveCamera(camera);
    // A camera that is removed gets the whole screen back.
    EXPECT_EQ(camera.settings.viewport, (Rect{0, 0, 1, 1}));
    controller.AddCamera(camera);
    ScreenAspectRatioController::SetOn(false);
    // Here the width is too large: 1920 high allows 1080 of 1440, which is 0.75, with 0.125 on
    // either side. Switching off does not take the viewport from a camera that already has one.
    EXPECT_NEAR(camera.settings.viewport.x, 0.125f, 1e-5f);
    EXPECT_NEAR(camera.settings.viewport.width, 0.75f, 1e-5f);
}

TEST_F(WidgetTest, FittersScaleToTheirRoom) {
    const SceneObject& small = *Build(R"({"rect": {"size": [500, 300]}, "children": [
        {"name": "Wide", "rect": {"size": [1000, 400]}, "components": {"ParentScaleFitter": {}}}]})")
                                    .FindChild("Wide");
    // The smaller ratio wins, 500 / 1000 against 300 / 400, so the whole object fits.
    EXPECT_FLOAT_EQ(small.GetTransform().LocalScale().x, 0.5f);
    const SceneObject& tall = Build(
        R"({"rect": {"size": [500, 1200]}, "components": {"ChildrenFitter": {"baseWidth": 0, "baseHeight": 1000}}})");
    const SceneObject& low = Build(
        R"({"rect": {"size": [500, 500]}, "components": {"ChildrenFitter": {"baseWidth": 0, "baseHeight": 1000}}})");
    Frames(1);
    // A height of 1200 would allow 1.2, but the fitter never enlarges. The width base of 0 sets no
    // limit.
    EXPECT_FLOAT_EQ(tall.GetTransform().LocalScale().x, 1);
    EXPECT_FLOAT_EQ(low.GetTransform().LocalScale().x, 0.5f);
}

} // namespace
} // namespace Quillmont::Ui
