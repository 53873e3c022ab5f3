/*
 * Checks how the canvas is fitted to a screen and when changes of size reach components and
 * layouts. A changed screen is applied by the scaler, either called directly or in the course of
 * the frames, and the canvas passes its new size on to stretched rectangles. The last test changes
 * a size while drawing is being prepared and expects the row to be laid out again before that
 * frame ends.
 */
#include "platform/ui/LayoutGroup.h"
#include "platform/ui/UiFixture.h"

namespace Quillmont::Platform {
namespace {

class CanvasTests : public UiTest {};

TEST_F(CanvasTests, TheWholeReferenceIsSeenOnEveryScreen) {
    struct Case {
        Vec2 screen, size;
        float scale;
    };
    auto& scaler = canvas->Owner().Get<CanvasScaler>();
    // The smaller ratio of screen to reference wins, so nothing is cut off. For 540 by 1200
    // against 1080 by 1920 these are 0.5 and 0.625, and 0.5 gives 1080 by 2400 units. A wide
    // screen is measured against 1920 by 1080.
    for (const Case& c : {Case{{1080, 1920}, {1080, 1920}, 1}, Case{{540, 1200}, {1080, 2400}, 0.5f},
                          Case{{1200, 1600}, {1440, 1920}, 1600 / 1920.f}, Case{{1920, 1080}, {1920, 1080}, 1},
                          Case{{2400, 1080}, {2400, 1080}, 1}, Case{{1000, 1000}, {1920, 1920}, 1000 / 1920.f}}) {
        Screen::SetSize(c.screen);
        scaler.FitScreen();
        EXPECT_NEAR(canvas->Size().x, c.size.x, 0.01f) << c.screen.x;
        EXPECT_NEAR(canvas->Size().y, c.size.y, 0.01f) << c.screen.x;
        const auto& shown = canvas->Owner().Get<Canvas>();
        EXPECT_NEAR(shown.ScaleFactor(), c.scale, 1e-5f);
        EXPECT_EQ(shown.PixelRect().Size(), c.screen);
        // The camera has to agree with the canvas: its upper right corner must fall on the last
        // pixel corner.
        const Vec3 corner = camera->WorldToScreen(canvas->WorldCorners()[2]);
        EXPECT_NEAR(corner.x, c.screen.x, 0.01f);
        EXPECT_NEAR(corner.y, c.screen.y, 0.01f);
        EXPECT_NEAR(canvas->WorldCorners()[2].x, c.size.x / 200, 1e-3f) << "100 units are 1 world unit";
    }
}

class RectWatcher final : public Component {
    COMPONENT(RectWatcher)
public:
    std::vector<Vec2> sizes;

private:
    void OnAwake() override { WantRectChanges(); }
    // Notes the size at the moment of the call, so a call that comes before the layout is settled
    // would leave a wrong entry.
    void OnRectChanged() override { sizes.push_back(Owner().GetRect().Size()); }
};
DECLARE_COMPONENT(RectWatcher, Component) {}

TEST_F(CanvasTests, RectChangesAreToldOnceAndFollowTheScreen) {
    UiRect& stretched = AddBox(*canvas, "Stretched", {}, {});
    stretched.SetAnchors({0, 0}, {1, 1});
    // 1080 - 80 and 1920 - 20 give the first entry. The taller screen keeps the scale at 1 and
    // adds 480 units of height.
    stretched.SetSizeDelta({-80, -20});
    auto& watcher = stretched.Owner().Add<RectWatcher>();
    Frames(3);
    Screen::SetSize({1080, 2400});
    Frames(3);
    EXPECT_EQ(watcher.sizes, (std::vector<Vec2>{{1000, 1900}, {1000, 2380}}));
    stretched.SetSizeDelta({0, 0});
    Loop::RunLayout();
    EXPECT_EQ(watcher.sizes.size(), 3u) << "a forced layout tells at once";
}

TEST_F(CanvasTests, WhatChangesJustBeforeDrawingIsLaidOutInTheSameFrame) {
    UiRect& row = AddBox(*canvas, "Row", {}, {300, 100});
    row.Owner().Add<RowLayout>();
    UiRect& first = AddBox(row, "First", {}, {100, 100});
    UiRect& second = AddBox(row, "Second", {}, {100, 100});
    Frames(1);
    const auto widen = Canvas::WillDraw().Subscribe([&first, &second] {
        EXPECT_EQ(second.AnchoredPosition().x, first.Size().x + 50) << "sizes are final";
        // Runs in both of the frames below and widens the box from 100 to 110 and then to 120. The
        // second box must end at 120 + 50 = 170, not at the 160 it had when the last call began.
        first.SetSize({first.Size().x + 10, 100});
    });
    Frames(2);
    EXPECT_EQ(second.AnchoredPosition().x, 170);
}

} // namespace
} // namespace Quillmont::Platform
