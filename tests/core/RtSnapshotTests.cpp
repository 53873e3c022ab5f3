/*
 * Takes a picture of what the camera sees into the texture of an image and checks that the camera
 * is handed back afterwards. The fixture sets up a Juggler, an 8 by 8 image and a red square
 * behind the checks, and resets the Juggler's shared state on both sides of each test.
 */
#include "core/scene/RtSnapshot.h"
#include "core/scheduler/Juggler.h"
#include "platform/draw/PictureFixture.h"

using namespace Quillmont;
using namespace Quillmont::Core;
using namespace Quillmont::Platform;

class RtSnapshotTest : public PictureTest {
protected:
    RtSnapshotTest() {
        Juggler::Reset();
        SceneObject::Create("Juggler").Add<Juggler>();
        Juggler::Execute();
        SceneObject& object = SceneObject::Create("Snapshot", nullptr, SceneObject::EKind::Ui);
        object.GetRect().SetSize({8, 8});
        object.GetTransform().SetPosition({0, 0, -1});
        image = &object.Add<RawImage>();
        square = &Square({1, 0, 0}, {0, 0}, 20);
    }
    ~RtSnapshotTest() override { Juggler::Reset(); }

    RawImage* image = nullptr;
    SpriteRenderer* square = nullptr;
};

TEST_F(RtSnapshotTest, KeepsTheFrameAndGivesTheCameraBack) {
    // 8 units at 5.6 give 44.8, and the fraction is dropped, so the texture is 44 wide.
    RtSnapshot snapshot(*camera, *image, 5.6f);
    EXPECT_EQ(image->GetTexture()->Width(), 44);
    EXPECT_FALSE(image->IsEnabled());
    bool done = false;
    snapshot.CaptureFrame([&] {
        done = true;
        EXPECT_EQ(camera->Target(), nullptr);
        image->SetEnabled(true);
        // Only the live square turns blue. The image reaches 4 from the centre, so 4.5 shows the
        // square itself.
        square->SetColor({0, 0, 1});
    });
    Draw();
    ASSERT_TRUE(done);
    Draw();
    EXPECT_EQ(At(0, 0), "ff0000"); // the picture of the past
    EXPECT_EQ(At(4.5f, 0), "0000ff");
}

TEST_F(RtSnapshotTest, DisposedDuringACaptureItLeavesNothingBehind) {
    {
        RtSnapshot snapshot(*camera, *image, 10);
        // The callback must stay silent after Dispose, even when frames are drawn later.
        snapshot.CaptureFrame([] { FAIL(); });
        snapshot.Dispose();
        EXPECT_EQ(camera->Target(), nullptr);
        EXPECT_EQ(image->GetTexture(), nullptr);
        snapshot.Dispose();
    }
    Draw();
    Draw();
    EXPECT_EQ(At(0, 0), "ff0000");
}
