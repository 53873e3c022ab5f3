/*
 * Checks the order in which a set of board cells is walked, first on one small case and then
 * against Base::OrderedSet through 20000 random steps. The fixture holds forty cells and the set
 * under test. Walk turns that set into a list of indices, so that both sets can be compared as
 * plain numbers.
 */
#include "base/OrderedSet.h"
#include "engine/rules/CellSet.h"
#include <gtest/gtest.h>
#include <random>

namespace Quillmont::Match3 {
namespace {

struct CellSetTest : testing::Test {
    std::vector<BoardCell> cells = [] {
        std::vector<BoardCell> made;
        for (int i = 0; i < 40; ++i) made.emplace_back(GridCell{0, i}, i);
        return made;
    }();
    CellSet set;

    std::vector<int> Walk() const {
        std::vector<int> indices;
        for (const BoardCell& cell : set) indices.push_back(cell.Index());
        return indices;
    }
};

TEST_F(CellSetTest, ANewCellTakesThePlaceOfTheOneRemovedLast) {
    for (int i : {0, 1, 2, 3}) set.Add(cells[static_cast<std::size_t>(i)]);
    set.Remove(cells[1]);
    set.Remove(cells[2]);
    set.Add(cells[10]);
    set.Add(cells[11]);
    // Removing 1 and then 2 leaves two holes; 10 fills the newer one, where 2 was, and 11 the
    // older, where 1 was.
    EXPECT_EQ(Walk(), (std::vector{0, 11, 10, 3}));
}

/// The general set of the house has the same order; this one is only faster.
TEST_F(CellSetTest, WalksLikeEveryOrderedSet) {
    Base::OrderedSet<int> expected;
    // The fixed seed makes a failing step come up again in the next run.
    std::mt19937 random(3);
    for (int step = 0; step < 20000; ++step) {
        BoardCell& cell = cells[random() % cells.size()];
        if (random() % 200 == 0) {
            set.Clear();
            expected.Clear();
        } else if (random() % 2) ASSERT_EQ(set.Add(cell), expected.Add(cell.Index()));
        else ASSERT_EQ(set.Remove(cell), expected.Remove(cell.Index()));
        std::vector<int> indices;
        for (const int index : expected) indices.push_back(index);
        ASSERT_EQ(Walk(), indices);
        ASSERT_EQ(set.Count(), static_cast<int>(indices.size()));
        ASSERT_EQ(set.Contains(cell), expected.Contains(cell.Index()));
    }
}

} // namespace
} // namespace Quillmont::Match3
