/*
 * Feeds made-up events to Input and checks what its queries answer frame by frame. Report only
 * hands an event over; the answers change when Frames runs the loop. Input is shared by the whole
 * program, so the fixture resets it before each test.
 */
#include "platform/SceneFixture.h"
#include "platform/input/Input.h"

namespace Quillmont::Platform {
namespace {

using EKind = InputEvent::EKind;

class InputTests : public SceneTest {
protected:
    InputTests() { Input::Reset(); }
};

TEST_F(InputTests, APressAndReleaseBetweenTwoFramesAreBothSeen) {
    Input::Report({.kind = EKind::Down, .position = {10, 20}});
    Input::Report({.kind = EKind::Move, .position = {15, 20}});
    Input::Report({.kind = EKind::Up, .position = {15, 20}});
    Input::Report({.kind = EKind::KeyDown, .key = EKey::Back});
    Input::Report({.kind = EKind::KeyUp, .key = EKey::Back});
    EXPECT_FALSE(Input::AnythingWentDown());
    Frames(1);
    // Down and up count for the frame that takes them in, even when the key or button is no longer
    // held by then.
    EXPECT_TRUE(Input::ButtonWentDown() && Input::ButtonWentUp() && !Input::IsButtonHeld());
    EXPECT_TRUE(Input::KeyWentDown(EKey::Back) && Input::KeyWentUp(EKey::Back) && !Input::IsKeyHeld(EKey::Back));
    ASSERT_EQ(Input::Fingers().size(), 1u);
    EXPECT_EQ(Input::Fingers()[0].start, Vec2(10, 20));
    EXPECT_EQ(Input::Fingers()[0].movement, Vec2(5, 0));
    // One frame later the edges are over and the lifted finger has left the list.
    Frames(1);
    EXPECT_FALSE(Input::AnythingWentDown() || Input::ButtonWentUp());
    EXPECT_TRUE(Input::Fingers().empty());
}

TEST_F(InputTests, LosingTheScreenTakesAwayWhatIsHeld) {
    Input::Report({.kind = EKind::Down, .position = {1, 1}});
    Input::Report({.kind = EKind::Down, .finger = 1, .position = {9, 9}});
    Input::Report({.kind = EKind::KeyDown, .key = EKey::A});
    Frames(2);
    EXPECT_TRUE(Input::IsButtonHeld() && Input::IsKeyHeld(EKey::A));
    Input::CancelAll();
    Frames(1);
    EXPECT_FALSE(Input::IsButtonHeld() || Input::IsKeyHeld(EKey::A));
    for (const Finger& finger : Input::Fingers()) EXPECT_TRUE(finger.isGone && finger.isCancelled);
}

} // namespace
} // namespace Quillmont::Platform
