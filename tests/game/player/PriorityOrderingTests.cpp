/*
 * Checks that an order picks an entry by priority, and that a completed or ignored one gives way
 * to the first open entry before it.
 */
#include "game/player/quests/PriorityOrderingAlgorithm.h"
#include <gtest/gtest.h>

namespace Quillmont::Game {
namespace {

TEST(PriorityOrderingTest, WhatWasLeftOutComesBeforeWhatIsDone) {
    std::vector<int> completed;
    const PriorityOrderingAlgorithm chapters({{30, 3}, {10, 1}, {20, 2}}, completed);
    EXPECT_EQ(chapters.GetByOrder(0), 10);
    EXPECT_EQ(chapters.GetByOrder(2), 30);
    EXPECT_EQ(chapters.GetByOrder(3), std::nullopt);
    EXPECT_EQ(chapters.GetByOrder(1, 20), 10); // ignored, so one before it
    completed = {20, 10};                      // the list is the caller's
    // Both 10 and 20 are done and nothing before them is open, so 20 itself is returned.
    EXPECT_EQ(chapters.GetByOrder(1), 20);
    EXPECT_EQ(chapters.GetByOrder(2, 30), 30);
    completed = {30};
    // Order 2 means 30, which is done, so the first open one, 10, takes its place.
    EXPECT_EQ(chapters.GetByOrder(2), 10);
}

} // namespace
} // namespace Quillmont::Game
