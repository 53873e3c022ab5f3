/*
 * Tests the small parts that match-3 views are built on: the update list, the timers, the object
 * pools, and the geometry of hints and flights. No level is loaded; each test makes the part it
 * needs, activates it where that is required, and moves time by hand. Tests that create scene
 * objects end by resetting the scenes, so that nothing is left for the next one.
 */
#include "game/match3/gfx/M3Pool.h"
#include "game/match3/screen/IdleEventGenerator.h"
#include "game/match3/screen/M3Juggler.h"
#include "game/match3/screen/M3TimeLineScheduler.h"
#include "game/match3/screen/TweenM3Animations.h"
#include "game/match3/views/HintView.h"
#include "game/match3/views/TileViewPulsator.h"
#include "platform/driver/Driver.h"
#include "platform/scene/Scene.h"
#include <gtest/gtest.h>

namespace Quillmont::Game::M3 {
namespace {

// Counts a call first and then runs a replaceable hook, so a test can change the juggler from
// inside its own pass and a target that removes itself still counts that pass.
struct Target final : IM3Updatable {
    std::function<void()> onUpdate = [] {};
    int count = 0;
    void UpdateM3() override {
        ++count;
        onUpdate();
    }
};

TEST(M3Juggler, TargetsComeAndGoDuringAPass) {
    M3Juggler juggler;
    juggler.Activate();
    Target first, second, late;
    juggler.Add(first);
    juggler.Add(second);
    // The first target is called before the second, so a removal has to work within the running
    // pass: the second is not called even once.
    first.onUpdate = [&] { juggler.Remove(second); };
    juggler.Update();
    EXPECT_EQ(second.count, 0);

    // With the second gone, the first is the last in the list, and what it adds still has to be
    // reached before the pass ends.
    first.onUpdate = [&] { juggler.Add(late); };
    juggler.Update();
    EXPECT_EQ(late.count, 1) << "who joins during the last update is called in the same pass";

    // Two earlier passes and the one in which it removes itself make 3; the fourth pass no longer
    // reaches it.
    first.onUpdate = [&] { juggler.Remove(first); };
    juggler.Update();
    juggler.Update();
    EXPECT_EQ(first.count, 3);
    juggler.ClearAndDeactivate();
    EXPECT_THROW(juggler.Add(first), Base::Error);
}

struct Stirring final : IIdleEventHandler, IIdleEventHooker {
    void HandleIdleEvent() override { ++eventCount; }
    // Assigns and returns in one step: true tells the generator that the hooker takes over, so no
    // idle events may follow.
    bool HookIdleEventGeneratorActivation() override { return isHooked = stirsByItself; }
    void HookIdleEventGeneratorDeactivation() override { isHooked = false; }
    int eventCount = 0;
    bool stirsByItself = false, isHooked = false;
};

TEST(IdleEvents, ComeAgainAndAgainUnlessAHookerTakesTheirPlace) {
    M3TimeLineScheduler timeLine;
    timeLine.Activate();
    Stirring thing;
    IdleEventGenerator events(thing, 1, 2);
    events.SetHooker(thing);
    float now = 0;
    // Advance takes the time reached, not a step, so now runs on from call to call. For 10 seconds
    // this makes 100 steps of 0.1, and only the events of those steps are counted.
    const auto countIn = [&](float seconds) {
        const int before = thing.eventCount;
        for (int i = 0; i < seconds * 10; ++i) timeLine.Advance(now += 0.1f);
        return thing.eventCount - before;
    };
    events.Activate();
    EXPECT_GE(countIn(10), 4);
    thing.stirsByItself = true;
    // Activating again, with no Deactivate between, has to ask the hooker anew and stop the events
    // that were already running.
    events.Activate();
    EXPECT_TRUE(thing.isHooked);
    EXPECT_EQ(countIn(10), 0);
    events.Deactivate();
    EXPECT_FALSE(thing.isHooked);
    thing.stirsByItself = false;
    events.ActivateWithProgress();
    // Deactivating straight after a start has to cancel what that start scheduled.
    events.Deactivate();
    EXPECT_EQ(countIn(10), 0);
}

TEST(M3TimeLine, RunsInOrderAndDropsWhatIsLeft) {
    M3TimeLineScheduler timeLine;
    timeLine.Activate();
    static std::string log;
    // The log is static, so the actions use it without capturing it, and it has to be emptied in
    // case the test is repeated in one process.
    log.clear();
    const auto add = [&](float delay, char name) { timeLine.AddAction(delay, [name] { log += name; }); };
    add(0.2f, 'b');
    add(0.2f, 'c');
    add(0.1f, 'a');
    // A delay of 0 runs inside AddAction, before time has moved at all.
    add(0, '!');
    add(9, '-');
    EXPECT_EQ(log, "!");
    // One long step passes three actions. They run by due time, and those due together in the
    // order they were added: a at 0.1, then b and c at 0.2.
    timeLine.Advance(0.5f);
    EXPECT_EQ(log, "!abc");
    timeLine.ClearAndDeactivate();
    timeLine.Advance(100);
    EXPECT_EQ(log, "!abc");
    EXPECT_EQ(timeLine.Count(), 0u);
}

TEST(M3Pool, LendsTheLastReturnedAndKnowsWhatIsOut) {
    struct Thing final : M3Poolable {
        void ClearForPool() override {}
    };
    // The pool below is not handed this object, yet its instances are counted and released through
    // it, so it has to be made first.
    M3Pools pools(SceneObject::Create("Container").GetTransform());
    {
        M3PlainPool<Thing> pool;
        pool.Populate(3);
        Thing &a = pool.GetInstance(), &b = pool.GetInstance();
        a.Release();
        b.Release();
        // The second was returned last and is lent first. The other is still parked, so releasing
        // it once more throws, and one instance is out.
        EXPECT_EQ(&pool.GetInstance(), &b);
        EXPECT_THROW(a.Release(), Base::Error);
        EXPECT_EQ(pools.UsedCount(), 1);
        pools.ReleaseAllInstancesOfAllPools();
        EXPECT_EQ(pool.ParkedCount(), 3);
        pools.DisposeAllInstancesOfAllPools();
        EXPECT_EQ(pool.ParkedCount(), 0);
    }
    EXPECT_EQ(pools.UsedCount(), 0) << "a pool leaves with its owner";
    Scenes::Reset();
}

TEST(TileViewPulsator, ALongFrameLeavesATileNearItsPlace) {
    Driver driver;
    M3Juggler juggler;
    juggler.Activate();
    Transform& target = SceneObject::Create("Tile").GetTransform();
    TileViewPulsator pulsator(target);
    for (const float step : {0.1f, 0.3f, 0.5f, 1.5f, 20.0f}) {
        pulsator.AddImpulse(0.5f, -0.5f);
        driver.SetStep(step);
        // The frame comes before the juggler's update, so that the update works with the step just
        // set, from 0.1 up to 20 seconds.
        driver.Frame();
        juggler.Update();
        EXPECT_LT(target.LocalPosition().Length(), 0.1f) << step;
    }
    Scenes::Reset();
}

TEST(HintView, TheOutlineGoesRoundTheCells) {
    // An L of four cells.
    const auto nodes = HintView::GetBoundPathNodesFromCells({{0, 0}, {1, 0}, {2, 0}, {2, 1}});
    // Nodes are corners of cells: cell {2, 1} reaches from {2, 1} to {3, 2}. Only the turns are
    // kept, so {1, 0}, which lies on a straight side, is missing. The starting node and the
    // direction count too, as the lists are compared in order.
    EXPECT_EQ(nodes, (std::vector<GridNode>{{0, 0}, {0, 1}, {2, 1}, {2, 2}, {3, 2}, {3, 0}}));
}

TEST(AnimationCalculateHelper, PointsOfCurvedFlights) {
    using namespace AnimationCalculateHelper;
    // The distance is measured from the first point, towards the second for true and away from it
    // for false. The direction here is (0.6, 0.8), so 5 units lead to (3, 4) or (-3, -4).
    EXPECT_EQ(CalculatePointOnLine({0, 0}, {3, 4}, 5, true), Vec3(3, 4));
    EXPECT_EQ(CalculatePointOnLine({0, 0}, {3, 4}, 5, false), Vec3(-3, -4));
    EXPECT_EQ(CalculatePointOnLine({0, 0}, {0, 10}, 2, false), Vec3(0, -2));
    // The support point lies 4 units to the right of the way from start to end: below the middle
    // when going along x, and at greater x when going along y.
    EXPECT_EQ(GetBezierSupportPoint({0, 0}, {10, 0}, {5, 0}), Vec3(5, -4));
    EXPECT_EQ(GetBezierSupportPoint({0, 0}, {0, 10}, {0, 5}), Vec3(4, 5));
    // At 0.5 the three points weigh 0.25, 0.5 and 0.25: x is 0 + 1 + 1 = 2 and y is 0 + 2 + 0 = 2.
    EXPECT_EQ(CalculateBezierPoint(0.5f, {0, 0}, {2, 4}, {4, 0}), Vec3(2, 2));
}

} // namespace
} // namespace Quillmont::Game::M3
