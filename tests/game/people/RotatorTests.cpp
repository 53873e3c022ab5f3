/*
 * Drags a person round by the pointer and checks that the slow return to the default angle gives
 * way to a new drag.
 */
#include "game/people/NpcRotator.h"
#include "platform/ui/PointerEvents.h"
#include "ui/UiFixture.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

using NpcRotatorTest = Ui::FrameworkTest;

TEST_F(NpcRotatorTest, ADragTurnsAndStopsTheWayBack) {
    Transform& person = SceneObject::Create("Person").GetTransform();
    auto& hand = SceneObject::Create("Hand").Add<Ui::ClickDragHandler>();
    const auto drag = [&hand](float x) {
        PointerEvent event;
        event.movement = {x, 0};
        hand.OnDrag(event);
    };
    NpcRotator rotator(person, {0, 10, 0}, hand, 0.5f);
    rotator.SetEnabled(true); // it listens already
    drag(-60);
    // The factor is 0.5 and its sign is turned, so -60 gives +30, counted from 0 and not from the
    // default 10.
    EXPECT_FLOAT_EQ(person.LocalAngles().y, 30);

    rotator.RestoreDefaultRotation();
    Frames(3);
    // A drag without movement must not stop the return, which still ends at 10.
    drag(0);
    Frames(4);
    EXPECT_NEAR(person.LocalAngles().y, 10, 0.01f);

    drag(-60);
    rotator.RestoreDefaultRotation();
    Frames(2);
    const float onTheWay = person.LocalAngles().y;
    // This adds 10 and ends the return, so four more frames change nothing.
    drag(-20);
    Frames(4);
    EXPECT_NEAR(person.LocalAngles().y, onTheWay + 10, 0.01f);

    rotator.SetEnabled(false);
    drag(-60);
    EXPECT_NEAR(person.LocalAngles().y, onTheWay + 10, 0.01f);
}

} // namespace
} // namespace Quillmont::Game
