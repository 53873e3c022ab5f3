/*
 * Tests a time line that runs actions after a delay, against written logs and against a multimap
 * that serves as the model. RunUntil drives the clock from one due stamp to the next, and the
 * actions note when or in which order they ran. Actions may add further actions while they run.
 */
#include "base/Error.h"
#include "engine/core/LevelRoundTimeLine.h"
#include <gtest/gtest.h>
#include <map>
#include <random>

using namespace Quillmont;
using Match3Core::LevelRoundTimeLine;

namespace {

struct Listener : LevelRoundTimeLine::IListener {
    std::string heard;
    void OnTimeLineTaskListBecomeEmpty() override { heard += "empty "; }
    void OnTimeLineTaskListBecomeNotEmpty() override { heard += "busy "; }
};

// Stops at each due stamp, so an action sees its own time and not the target. With nothing left
// the nearest stamp is NO_TASK, which must exceed the given time or the loop would not end.
void RunUntil(LevelRoundTimeLine& timeLine, int time) {
    while (timeLine.GetNearestTaskTimeStamp() <= time) {
        timeLine.SetPassedTime(timeLine.GetNearestTaskTimeStamp());
        timeLine.ExecuteNearestTasks();
    }
    timeLine.SetPassedTime(time);
}

} // namespace

TEST(LevelRoundTimeLine, RunsTasksByStampAndThenInTheOrderOfAdding) {
    LevelRoundTimeLine timeLine;
    Listener listener;
    timeLine.listener = &listener;
    // A start other than 0 shows that delays count from the passed time: 10 becomes stamp 110.
    timeLine.SetPassedTime(100);
    std::string log;
    for (const auto& [delay, name] : {std::pair(30, 'a'), {10, 'b'}, {30, 'c'}, {20, 'd'}})
        timeLine.AddAction(
            delay, [&log, &timeLine, name = name] { log += std::to_string(timeLine.PassedTime()) + name + " "; });
    timeLine.AddAction(0, [&] { log += "now "; });
    RunUntil(timeLine, 200);
    EXPECT_EQ(log, "now 110b 120d 130a 130c ");
    // One pair for the whole batch, not one for each task.
    EXPECT_EQ(listener.heard, "busy empty ");
    EXPECT_EQ(timeLine.GetNearestTaskTimeStamp(), LevelRoundTimeLine::NO_TASK);
}

TEST(LevelRoundTimeLine, IsBusyInsideItsLastTaskAndAfterAThrowItIsNot) {
    LevelRoundTimeLine timeLine;
    Listener listener;
    timeLine.listener = &listener;
    bool wasBusy = false;
    timeLine.AddAction(5, [&] { wasBusy = timeLine.HasTasks(); });
    timeLine.AddAction(6, [] { throw Base::Error("fault"); });
    RunUntil(timeLine, 5);
    EXPECT_TRUE(wasBusy);
    EXPECT_THROW(RunUntil(timeLine, 6), Base::Error);
    EXPECT_FALSE(timeLine.HasTasks());

    // The clock stood at 6 when the task threw, so this one is due at 7, well inside the run to
    // 5000.
    timeLine.AddAction(1, [&] { ADD_FAILURE() << "dropped tasks do not run"; });
    timeLine.Clear();
    EXPECT_EQ(timeLine.PassedTime(), 0);
    RunUntil(timeLine, 5000);
}

/// Against the plainest way to do it, with delays on both sides of what the queues hold.
TEST(LevelRoundTimeLine, OrdersAnyMixOfDelays) {
    LevelRoundTimeLine timeLine;
    std::multimap<int, int> expected; // equal keys keep the order of insertion
    std::vector<int> ran;
    std::mt19937 random(7);
    int nextId = 0;
    struct World {
        LevelRoundTimeLine& timeLine;
        std::multimap<int, int>& expected;
        std::vector<int>& ran;
        std::mt19937& random;
        int& nextId;
        void Add() {
            static constexpr int DELAYS[] = {1, 2, 3, 35, 60, 150, 1022, 1023, 1024, 1025, 2200, 5000};
            const int delay =
                random() % 4 == 0 ? 1 + static_cast<int>(random() % 3000) : DELAYS[random() % std::size(DELAYS)];
            const int id = nextId++;
            // Inside an action the passed time is that action's own stamp, because RunUntil stops
            // there, so the model gets the same stamp as the time line.
            expected.emplace(timeLine.PassedTime() + delay, id);
            timeLine.AddAction(delay, [this, id] {
                ran.push_back(id);
                // Each action adds a successor until 20000 ids are given out, and about one in 64
                // adds a second. After that the time line runs dry, which ends the loop below.
                if (nextId < 20000) Add();
                if (nextId < 20000 && random() % 64 == 0) Add();
            });
        }
    } world{timeLine, expected, ran, random, nextId};
    for (int i = 0; i < 50; ++i) world.Add();
    for (int time = 0; timeLine.HasTasks(); time += static_cast<int>(random() % 40)) RunUntil(timeLine, time);

    std::vector<int> inOrder;
    for (const auto& [stamp, id] : expected) inOrder.push_back(id);
    EXPECT_GE(ran.size(), 20000u);
    EXPECT_EQ(ran, inOrder);
}
