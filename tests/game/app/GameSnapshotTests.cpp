/*
 * A still picture must replace the camera's view while windows are open, and the view must return
 * once they have closed. The fixture supplies a camera and an image, the controller is built on
 * both, and the tests open and close windows, let time pass with Run and then ask IsFrozen.
 */
#include "game/shell/GameSnapshotController.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/ui/HudFixture.h"

namespace Quillmont::Game {
namespace {

class GameSnapshotTest : public HudTest {
protected:
    /// Whoever sees neither the scene nor its picture sees nothing.
    bool IsFrozen() const {
        // One of the two has to be enabled and the other not, so asking for the state also fails
        // the test when both or neither are on.
        EXPECT_NE(camera.IsEnabled(), image.IsEnabled());
        return image.IsEnabled();
    }

    Platform::Camera& camera = Platform::SceneObject::Create("Eye").Add<Platform::Camera>();
    Platform::RawImage& image = Platform::SceneObject::Create("Picture", canvas).Add<Platform::RawImage>();
};

TEST_F(GameSnapshotTest, APictureStandsBehindWindows) {
    GameSnapshotController snapshot(camera, image, 1);
    EXPECT_FALSE(IsFrozen());
    for (int round = 0; round < 2; ++round) {
        OpenInternetAlertWindow(nullptr, false);
        Run(1);
        EXPECT_TRUE(IsFrozen());
        windows->CloseCurrent(true);
        Run(1);
        EXPECT_FALSE(IsFrozen());
    }
    OpenInternetAlertWindow(nullptr, false);
    Run(1);
    snapshot.Dispose();
    EXPECT_FALSE(IsFrozen());
}

TEST_F(GameSnapshotTest, AWindowThatGoesAtOnceLeavesNoPictureBehind) {
    GameSnapshotController snapshot(camera, image, 1);
    // No time passes between the two events, so a picture that is taken later than the opening
    // would be caught here.
    windows->OnWindowOpeningEvent.Raise(Make<Ui::BaseWindow>("AlertWindow"));
    windows->OnAllWindowsClosedEvent.Raise();
    Run(1);
    EXPECT_FALSE(IsFrozen());
}

} // namespace
} // namespace Quillmont::Game
