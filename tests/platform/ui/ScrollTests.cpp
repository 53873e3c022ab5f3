/*
 * Tests scrolling through real touches, wheel turns and frames on a list of buttons whose height
 * follows from a column layout and a fitter. The fixture builds the view, Fill adds rows and runs
 * a frame so that the content has its height, and the tests then read the content's position. Its
 * y is the distance scrolled from the top, while the view's vertical position runs from 1 at the
 * top to 0 at the bottom.
 */
#include "platform/AllocationCount.h"
#include "platform/ui/Button.h"
#include "platform/ui/Fitters.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/UiFixture.h"

namespace Quillmont::Platform {
namespace {

/// A view of 400 x 400 in the middle of the screen on a column of buttons, 100 high each.
class ScrollTests : public UiTest {
protected:
    ScrollTests() {
        UiRect& window = AddImage(*canvas, "View", {}, {400, 400}).Owner().GetRect();
        window.Owner().Add<Mask>();
        content = &AddBox(window, "Content", {0, 0}, {400, 0});
        // Anchored along the upper edge with the pivot there too, so added rows make the content
        // grow downwards and leave the top in place.
        content->SetAnchors({0, 1}, {1, 1});
        content->SetPivot({0.5f, 1});
        // Relative to the anchors, so zero gives it the width of the window. The height comes from
        // the fitter below.
        content->SetSizeDelta({});
        content->SetAnchoredPosition({});
        content->Owner().Add<ColumnLayout>();
        content->Owner().Add<SizeFitter>().SetFit(SizeFitter::EFit::Free, SizeFitter::EFit::Preferred);
        view = &window.Owner().Add<ScrollView>();
        view->SetAxes(false, true);
        view->changed.Add([this](Vec2 position) { positions.push_back(position.y); });
    }
    void Fill(int rows) {
        // Adds to the rows already there, and their numbers begin at 0 again.
        for (int i = 0; i < rows; ++i) {
            Image& row = AddImage(*content, std::to_string(i), {}, {400, 100});
            row.Owner().Add<Button>().clicked.Add([this, i] { clicked.push_back(i); });
        }
        Frames(1);
    }

    UiRect* content;
    ScrollView* view;
    std::vector<float> positions;
    std::vector<int> clicked;
};

TEST_F(ScrollTests, PositionsAndButtons) {
    Fill(10);
    EXPECT_EQ(view->VerticalPosition(), 1);
    Tap({0, 150});
    view->SetVerticalPosition(0);
    Frames(1);
    // Ten rows are 1000 high and the view shows 400, which leaves 600 to scroll.
    EXPECT_EQ(content->AnchoredPosition().y, 600);
    EXPECT_EQ(positions.back(), 0);
    Tap({0, 150});
    // The tap is 50 below the upper edge of the view. That is row 0 at first, and row 6 at 600 +
    // 50 = 650.
    EXPECT_EQ(clicked, (std::vector<int>{0, 6}));
    content->SetAnchoredPosition({0, 300});
    Frames(1);
    EXPECT_EQ(positions.back(), 0.5f) << "code moved the content";
    const auto told = positions.size();
    Frames(5);
    EXPECT_EQ(positions.size(), told) << "nothing moves any more";
    AddImage(*content, "Last", {}, {400, 200});
    view->SetVerticalPosition(0);
    // No frame has run since the row was added, so SetVerticalPosition has to bring the layout up
    // to date itself: 1200 - 400 = 800.
    EXPECT_EQ(content->AnchoredPosition().y, 800) << "counts what was just added";
}

TEST_F(ScrollTests, ContentThatFitsRestsAtItsBeginning) {
    for (const int rows : {0, 2}) {
        Fill(rows);
        EXPECT_EQ(view->Position(), Vec2(0, 1));
        Down({0, 0});
        Move({0, 100});
        // Content no larger than the view leaves no range to divide by, and the position must
        // still be a number.
        EXPECT_TRUE(std::isfinite(view->VerticalPosition()));
        EXPECT_GT(content->AnchoredPosition().y, 10) << "it can be pulled";
        Up({0, 100});
        Frames(120, 1.f / 60);
        EXPECT_NEAR(content->AnchoredPosition().y, 0, 0.5f);
    }
}

TEST_F(ScrollTests, AFingerPushesItAndItGlidesHoweverLongFramesAre) {
    Fill(100);
    float reached[2];
    for (int run = 0; run < 2; ++run) {
        view->SetVerticalPosition(1);
        Down({0, -150});
        for (int i = 1; i <= 10; ++i) Move({0, -150 + 20.f * static_cast<float>(i)});
        // The finger went 200, but the content follows only from where the tap range was left.
        EXPECT_NEAR(content->AnchoredPosition().y, 200 - Input::TapRange(), 0.01f);
        Up({0, 50});
        EXPECT_GT(view->Velocity().y, 500);
        // Replaces the speed of the finger, so that both runs glide from the same start.
        view->SetVelocity({0, 1000});
        // Both runs last 3 seconds, as 300 short frames or 10 long ones, and may end at most 2
        // apart.
        Frames(run == 0 ? 300 : 10, run == 0 ? 0.01f : 0.3f);
        reached[run] = content->AnchoredPosition().y;
    }
    EXPECT_GT(reached[0], 600);
    EXPECT_NEAR(reached[0], reached[1], 2);
    // The buttons were pressed and released too, but a drag must not count as a click.
    EXPECT_TRUE(clicked.empty());

    view->SetVelocity({0, 1000});
    Frames(2);
    Down({0, 0});
    const float held = content->AnchoredPosition().y;
    Frames(3);
    EXPECT_EQ(content->AnchoredPosition().y, held) << "a touch stops it";
    Up({0, 0});
}

TEST_F(ScrollTests, BeyondItsEndsItComesBack) {
    Fill(10);
    for (const float step : {0.016f, 0.7f}) {
        view->SetVerticalPosition(0);
        view->SetVelocity({0, 8000});
        float furthest = 0;
        for (float time = 0; time < 4; time += step) {
            Frames(1, step);
            // Below 0 means beyond the lower end, so this keeps the furthest overshoot.
            furthest = std::min(furthest, view->VerticalPosition());
        }
        EXPECT_LT(furthest, 0) << "it shows that it has ended";
        EXPECT_GT(content->AnchoredPosition().y, 599);
        EXPECT_LT(content->AnchoredPosition().y, 601);
    }
    view->SetEdges(ScrollView::EEdges::Hard);
    view->SetVelocity({0, 8000});
    Frames(1);
    // Hard edges stop it within the very first frame, without the overshoot allowed above.
    EXPECT_NEAR(content->AnchoredPosition().y, 600, 0.01f);
}

TEST_F(ScrollTests, SwitchedOffItStaysUnderTheFinger) {
    Fill(10);
    Down({0, 0});
    Move({0, 100});
    view->SetEnabled(false);
    const float place = content->AnchoredPosition().y;
    Move({0, 200});
    Frames(3);
    EXPECT_NEAR(place, 100 - Input::TapRange(), 0.01f);
    EXPECT_EQ(content->AnchoredPosition().y, place);
    Up({0, 200});
    Input::Report({.kind = InputEvent::EKind::Wheel, .wheel = -1});
    Frames(1);
    EXPECT_EQ(content->AnchoredPosition().y, place);
    view->SetEnabled(true);
    view->SetSensitivity(150);
    // The pointer was left at the upper edge of the view, and this takes it back to the middle
    // before the wheel turns.
    Move({0, 0});
    Input::Report({.kind = InputEvent::EKind::Wheel, .wheel = -1});
    Frames(1);
    // One step of the wheel moves the content by the sensitivity, and a negative one goes further
    // down the list.
    EXPECT_EQ(content->AnchoredPosition().y, place + 150);
}

TEST_F(ScrollTests, AWarmListAllocatesNothing) {
    Fill(30);
    // The listener of the fixture appends to a vector, and its growth would be counted as well.
    view->changed.Clear();
    const auto play = [this] {
        for (int round = 0; round < 8; ++round) {
            Down({0, -150});
            for (int i = 0; i < 10; ++i) {
                // Switching a row off and on during the drag makes the layout run again, so its
                // work is measured along with the scrolling.
                content->Child(3).Owner().SetActive(i % 2 == 0);
                Move({0, -150 + 30.f * static_cast<float>(i)});
            }
            Up({0, 150});
            Frames(10, 0.02f);
            view->SetVerticalPosition(1);
        }
    };
    // The first run may allocate, to fill whatever is kept for later use. The second does the same
    // again and must manage without.
    play();
    const std::size_t before = AllocationCount();
    play();
    EXPECT_EQ(AllocationCount(), before);
}

} // namespace
} // namespace Quillmont::Platform
