/*
 * Pins down both what ListSort() puts in order and how it leaves equal items. SortedTags() gives
 * the fixed orders for small inputs, random lists are compared with std::ranges::sort, and
 * Adversary steers the sort towards its worst case while it counts the comparisons. The comparison
 * functions share one convention: negative, zero or positive for less, equal or greater.
 */
#include "base/ListSort.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <memory>
#include <numeric>
#include <random>

using namespace Quillmont::Base;

namespace {

struct Item {
    int key;
    int tag;
};

// A tag is the item's starting place, so the result shows where each item went. With count 3, step
// 1 and keys 2 the keys are 0, 1, 0, and the tags 0, 2, 1 have both zeros in front.
std::vector<int> SortedTags(int count, int step, int keys) {
    std::vector<Item> items;
    for (int i = 0; i < count; ++i) items.push_back({i * step % keys, i});
    ListSort(items, [](const Item& a, const Item& b) { return a.key - b.key; });
    std::vector<int> tags;
    for (const Item& item : items) tags.push_back(item.tag);
    return tags;
}

/// Answers so that every pivot turns out to be among the smallest: the worst that can happen to a quicksort.
class Adversary {
public:
    explicit Adversary(int count) : _values(static_cast<std::size_t>(count), count) {}
    int Compare(int a, int b) {
        ++comparisons;
        // An item is open while its value is still the count, which is above every fixed value.
        // When two open items meet, one is fixed for good at the next low value: a if it is the
        // candidate, else b. The one left open becomes the candidate, so a pivot is fixed soon
        // after it is first compared and ends up with few items below it.
        if (IsOpen(a) && IsOpen(b)) At(a == _candidate ? a : b) = _next++;
        if (IsOpen(a)) _candidate = a;
        else if (IsOpen(b)) _candidate = b;
        return At(a) - At(b);
    }
    int& At(int item) { return _values[static_cast<std::size_t>(item)]; }
    long comparisons = 0;

private:
    bool IsOpen(int item) { return At(item) == static_cast<int>(_values.size()); }

    std::vector<int> _values;
    int _next = 0;
    int _candidate = 0;
};

} // namespace

// Replays break when one of these orders changes. They were worked out from the rules of the sort, not by this code.
TEST(ListSort, EqualItemsLeaveInTheFixedOrder) {
    using Tags = std::vector<int>;
    EXPECT_EQ(SortedTags(2, 1, 1), (Tags{0, 1}));
    EXPECT_EQ(SortedTags(3, 1, 2), (Tags{0, 2, 1}));
    EXPECT_EQ(SortedTags(16, 7, 3), (Tags{0, 3, 6, 9, 12, 15, 1, 4, 7, 10, 13, 2, 5, 8, 11, 14}));
    // With 16 items the equal ones still keep their starting order; with 17, here all of key 0,
    // they no longer do.
    EXPECT_EQ(SortedTags(17, 1, 1), (Tags{0, 14, 13, 12, 11, 10, 9, 15, 8, 6, 5, 4, 3, 2, 1, 7, 16}));
    EXPECT_EQ(SortedTags(17, 7, 3), (Tags{0, 12, 3, 9, 6, 15, 13, 10, 16, 4, 1, 7, 5, 11, 2, 14, 8}));
    EXPECT_EQ(SortedTags(40, 11, 4),
              (Tags{0,  36, 32, 4, 28, 8,  24, 20, 12, 16, 35, 31, 27, 23, 15, 19, 7, 3,  11, 39,
                    18, 22, 10, 2, 26, 14, 6,  38, 30, 34, 37, 1,  33, 29, 5,  25, 9, 21, 17, 13}));
}

TEST(ListSort, SortsEveryLength) {
    std::mt19937 random(1);
    for (int count = 0; count < 400; ++count) {
        std::vector<int> items(static_cast<std::size_t>(count));
        for (int& item : items) item = static_cast<int>(random() % 50);
        std::vector<int> wanted = items;
        std::ranges::sort(wanted);
        ListSort(items, [](int a, int b) { return a - b; });
        ASSERT_EQ(items, wanted);
    }
}

TEST(ListSort, TheDepthLimitKeepsTheWorstCaseShort) {
    constexpr int COUNT = 20000;
    Adversary adversary(COUNT);
    std::vector<int> items(COUNT);
    std::iota(items.begin(), items.end(), 0);
    ListSort(items, [&](int a, int b) { return adversary.Compare(a, b); });
    EXPECT_LT(adversary.comparisons, 2'000'000); // a plain quicksort needs some hundred millions
    // Items that were never fixed still share the value COUNT and belong at the end.
    EXPECT_TRUE(std::ranges::is_sorted(items, {}, [&](int item) { return adversary.At(item); }));
    // Sorting the numbers themselves shows that none was lost or doubled.
    std::ranges::sort(items);
    for (int i = 0; i < COUNT; ++i) ASSERT_EQ(items[static_cast<std::size_t>(i)], i);
}

TEST(ListSort, AComparisonThatContradictsItselfDoesNoHarm) {
    std::mt19937 random(7);
    for (int round = 0; round < 200; ++round) {
        std::vector<std::unique_ptr<int>> items; // the sort only moves
        for (int i = 0; i < 100; ++i) items.push_back(std::make_unique<int>(i));
        // The answer is -1, 0 or 1 at random, even for the same pair. Any resulting order will do,
        // as long as all 100 pointers are still there.
        ListSort(items, [&](const auto&, const auto&) { return static_cast<int>(random() % 3) - 1; });
        std::ranges::sort(items, {}, [](const auto& item) { return *item; });
        for (int i = 0; i < 100; ++i) ASSERT_EQ(*items[static_cast<std::size_t>(i)], i);
    }
}
