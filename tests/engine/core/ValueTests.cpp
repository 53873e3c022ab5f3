/*
 * Pins down the exact results of the small value types that the board logic builds on: cells,
 * edges, nodes, directions and rectangles, rounding, random draws, count relations, exceptions and
 * the pool. Sequences are compared as joined text, so the order in which neighbours or edges are
 * listed is part of what is checked. Failures are compared by message through Thrown, which resets
 * the process-wide first-error state that M3Exception keeps. The random tests fix the generator's
 * state after each kind of draw, because an additional or missing draw would shift all later ones.
 */
#include "base/Log.h"
#include "engine/core/GridRect.h"
#include "engine/core/M3CountRelation.h"
#include "engine/core/M3Pool.h"
#include "engine/core/M3Randomizer.h"
#include <numeric>

using namespace Quillmont;
using namespace Quillmont::Match3Core;

namespace {

template<class Range>
std::string Texts(const Range& range) {
    std::string text;
    for (const auto& item : range) text += item.Text();
    return text;
}

/// The message of whatever `call` throws.
template<class F>
std::string Thrown(F call) {
    // Only the first M3Exception since a reset carries its own message. Without this line the
    // result would depend on which errors came earlier.
    M3Exception::ResetFirstError();
    try {
        call();
    } catch (const Base::Error& error) {
        return error.Message();
    }
    return "nothing";
}

} // namespace

TEST(GridValues, NeighboursComeInTheirOrder) {
    constexpr GridCell cell{2, 3};
    EXPECT_EQ(Texts(cell.EnumerateAdjCells()), "(1,3)(2,2)(2,4)(3,3)");
    EXPECT_EQ(Texts(cell.EnumerateAroundCells()), "(1,2)(1,3)(1,4)(2,2)(2,4)(3,2)(3,3)(3,4)");
    // An edge bears the position of the cell below it or to its right. The right side of (2,3) is
    // therefore (2,4;ver) and its bottom (3,3;hor).
    EXPECT_EQ(Texts(cell.EnumerateEdges()), "(2,3;hor)(2,3;ver)(2,4;ver)(3,3;hor)");
    EXPECT_FALSE(cell.IsAdjTo(cell));
    EXPECT_FALSE(cell.IsAdjTo({3, 4}));
    EXPECT_TRUE(cell.IsAdjTo({1, 3}));
    EXPECT_EQ(GridCell::CompareByRowCol({1, 9}, {2, 0}), -1);
    // The result is a difference and not just a sign: with equal rows it is 7 - 3 = 4. Rows go
    // first, so column 9 against 0 has no say in the line before.
    EXPECT_EQ(GridCell::CompareByRowCol({2, 7}, {2, 3}), 4);
    // Edges exist for the straight directions and nodes for the diagonal ones; the other kind is
    // refused.
    EXPECT_EQ(Thrown([&] { cell.GetEdge(GridDir::UP_LEFT); }), "M3 Error! [(2,3)] invalid dir");
    EXPECT_EQ(Thrown([&] { cell.GetNode(GridDir::UP); }), "invalid dir");
}

TEST(GridValues, EdgesLieBetweenTheirCellsAndNodes) {
    // The order in which the two cells are given must not matter, as both describe one edge.
    for (const GridEdge edge : {GridEdge(GridCell{4, 1}, GridCell{4, 2}), GridEdge(GridCell{4, 2}, GridCell{4, 1})}) {
        EXPECT_EQ(edge.Text(), "(4,2;ver)");
        EXPECT_EQ(edge.AdjCell1(), (GridCell{4, 1}));
        EXPECT_EQ(edge.AdjCell2(), (GridCell{4, 2}));
    }
    EXPECT_EQ(GridEdge(GridNode{3, 3}, GridNode{3, 4}), GridEdge(3, 3, false));
    EXPECT_EQ(GridEdge(GridNode{4, 3}, GridNode{3, 3}), GridEdge(3, 3, true));
    EXPECT_EQ(GridEdge(GridCell{5, 3}, GridCell{4, 3}), GridEdge(5, 3, false));
}

TEST(GridValues, VectorsMeasureAndDivide) {
    // The row part decides here although the column part is longer. MaxProjectionVector does
    // compare lengths, and for the tie (2,2) it keeps the column part.
    EXPECT_EQ((GridVector{3, -5}).MainDir(), GridDir::DOWN);
    EXPECT_EQ((GridVector{0, -2}).MainDir(), GridDir::LEFT);
    EXPECT_EQ((GridVector{2, 2}).MaxProjectionVector(), (GridVector{0, 2}));
    EXPECT_EQ((GridVector{1, 1}).Orient(), GridOrient::NONE);
    // Division cuts towards zero, so -7 / 2 is -3 and not -4. Dividing by 0 gives the zero vector
    // instead of failing.
    EXPECT_EQ((GridVector{7, -7}) / 2, (GridVector{3, -3}));
    EXPECT_EQ((GridVector{5, 5}) / 0, GridVector::ZERO);
    EXPECT_EQ((GridVector{3, 4}).EuclideanMagnitude(), 5.0f);
    EXPECT_EQ((GridVector{1, 1}).EuclideanMagnitude(), 1.4142f);
    // The conversion also cuts towards zero: -0.5 becomes 0, where a floor would give -1.
    EXPECT_EQ(static_cast<GridNode>(GridPoint{-0.5f, 2.99f}), (GridNode{0, 2}));
    EXPECT_EQ((GridPoint{0.0f, 1}), (GridPoint{-0.0f, 1}));
    // Since 0.0 and -0.0 compare equal, their hashes have to agree too, or hashed containers would
    // treat equal points as different keys.
    EXPECT_EQ((GridPoint{0.0f, 1}).HashCode(), (GridPoint{-0.0f, 1}).HashCode());
    EXPECT_EQ((GridPoint{0.5f, 2.25f}).Text(), "(0.5;2.25)");
}

TEST(GridDirs, TurnAllTheWayRound) {
    for (const GridDir start : GridDir::ALL_8_DIRS) {
        GridDir dir = start;
        for (int i = 0; i < 8; ++i) {
            EXPECT_EQ(dir.Cw45Dir().Ccw45Dir(), dir);
            EXPECT_EQ(dir.Cw45Dir().Cw45Dir(), dir.Cw90Dir());
            EXPECT_EQ(dir.Ccw45Dir().Ccw45Dir(), dir.Ccw90Dir());
            EXPECT_EQ(dir.Cw90Dir().Cw90Dir(), dir.BackDir());
            EXPECT_EQ(dir.BackDir().Vector(), -dir.Vector());
            // The direction between two others does not depend on their order. From every start,
            // 90 degrees apart gives the one 45 degrees along.
            EXPECT_EQ(GridDir::FromNearbyDirs(dir, dir.Cw90Dir()), dir.Cw45Dir());
            EXPECT_EQ(GridDir::FromNearbyDirs(dir.Cw90Dir(), dir), dir.Cw45Dir());
            dir = dir.Cw45Dir();
        }
        EXPECT_EQ(dir, start);
    }
    // ALL_8_DIRS is itself a clockwise round that starts at RIGHT, so its order can't be changed
    // freely.
    GridDir dir = GridDir::RIGHT;
    for (const GridDir expected : GridDir::ALL_8_DIRS) {
        EXPECT_EQ(dir, expected);
        dir = dir.Cw45Dir();
    }
    EXPECT_EQ(GridDir::FromNearbyDirs(GridDir::UP_LEFT, GridDir::UP_RIGHT), GridDir::UP);
    EXPECT_EQ(Thrown([] { GridDir::FromNearbyDirs(GridDir::RIGHT, GridDir::LEFT); }), "invalid directions!");
    EXPECT_EQ(Thrown([] { GridDir::FromId(9); }), "unknown dir id");
    // An unknown orientation id quietly becomes NONE, whereas an unknown direction id throws.
    EXPECT_EQ(GridOrient::FromId(5), GridOrient::NONE);
}

TEST(GridDirs, LeadFromOnePlaceToAnother) {
    EXPECT_EQ(GridDir::FromTo(GridCell{3, 3}, GridCell{3, 3}), GridDir::ZERO);
    EXPECT_EQ(GridDir::FromTo(GridCell{3, 3}, GridCell{3, 0}), GridDir::LEFT);
    // Only the signs of the two differences count: three rows up and four columns right is still
    // plain UP_RIGHT.
    EXPECT_EQ(GridDir::FromTo(GridCell{3, 3}, GridCell{0, 7}), GridDir::UP_RIGHT);
    // Edge (3,2;hor) is the bottom side of cell (2,2). In the next line the edge (2,2;ver) is the
    // left side of that cell, so the way leads right.
    EXPECT_EQ(GridDir::FromTo(GridCell{2, 2}, GridEdge{3, 2, false}), GridDir::DOWN);
    EXPECT_EQ(GridDir::FromTo(GridEdge{2, 2, true}, GridCell{2, 2}), GridDir::RIGHT);
    EXPECT_EQ(GridDir::FromTo(GridEdge{2, 2, false}, GridCell{1, 2}), GridDir::UP);
    // Node (2,2) is the upper left corner of cell (2,2), and so cell (2,1) lies down and left of
    // it.
    EXPECT_EQ(GridDir::FromTo(GridNode{2, 2}, GridCell{2, 1}), GridDir::DOWN_LEFT);
    EXPECT_EQ(GridDir::FromTo(GridNode{2, 2}, GridCell{1, 2}), GridDir::UP_RIGHT);
    for (const GridDir dir : GridDir::DIAG_4_DIRS) {
        EXPECT_EQ(GridDir::FromTo(GridCell{5, 6}, GridCell{5, 6}.GetNode(dir)), dir);
        EXPECT_EQ(GridDir::FromTo(GridNode{5, 6}, GridNode{5, 6}.GetAdjCell(dir)), dir);
    }
    // Edge (2,4;ver) lies between columns 3 and 4 and does not touch cell (2,2). Unlike two cells,
    // which may be far apart, a cell and an edge or node have to touch.
    EXPECT_EQ(Thrown([] { GridDir::FromTo(GridCell{2, 2}, GridEdge{2, 4, true}); }), "cell and edge must be adjacent!");
    EXPECT_EQ(Thrown([] { GridDir::FromTo(GridNode{2, 2}, GridCell{2, 3}); }), "cell and node must be adjacent!");
}

TEST(GridRects, NumberCellsAndEdges) {
    // The numbers are first row, first column, height and width. Cells are counted row by row:
    // (3,2) has index (3 - 2) * 4 + (2 - 1) = 5.
    constexpr GridRect rect{2, 1, 3, 4};
    EXPECT_EQ(rect.LastCell(), (GridCell{4, 4}));
    EXPECT_EQ(rect.CenterCell(), (GridCell{3, 3}));
    EXPECT_EQ(rect.IndexOfCell({3, 2}), 5);
    EXPECT_EQ(rect.GetCellByIndex(5), (GridCell{3, 2}));

    constexpr GridRect small{0, 0, 2, 3};
    // Horizontal edges come first, row by row, then the vertical ones column by column: 3 * 3 + 4
    // * 2 = 17 for this rectangle. The index functions follow the same order, as the loop below
    // shows by going there and back.
    EXPECT_EQ(Texts(small.Edges()), "(0,0;hor)(0,1;hor)(0,2;hor)(1,0;hor)(1,1;hor)(1,2;hor)(2,0;hor)(2,1;hor)(2,2;hor)"
                                    "(0,0;ver)(1,0;ver)(0,1;ver)(1,1;ver)(0,2;ver)(1,2;ver)(0,3;ver)(1,3;ver)");
    for (int i = 0; i < small.EdgeCount(); ++i) EXPECT_EQ(small.IndexOfEdge(small.GetEdgeByIndex(i)), i);
    EXPECT_EQ(Texts(small.InnerEdges()), "(1,0;hor)(1,1;hor)(1,2;hor)(0,1;ver)(1,1;ver)(0,2;ver)(1,2;ver)");
    EXPECT_EQ(Texts(small.BoundEdges()), "(0,0;hor)(2,0;hor)(0,1;hor)(2,1;hor)(0,2;hor)(2,2;hor)"
                                         "(0,0;ver)(0,3;ver)(1,0;ver)(1,3;ver)");
    for (const GridEdge edge : small.Edges()) {
        EXPECT_TRUE(small.HasEdge(edge));
        // An edge of the rectangle is either inner or on the bound, never both and never neither.
        EXPECT_NE(small.HasInnerEdge(edge), small.HasBoundEdge(edge));
    }
    EXPECT_FALSE(small.HasEdge({0, 3, false}));
}

TEST(GridRects, WalkTheirBorders) {
    // In a rectangle one cell wide or high, corners and border cells fall together and still have
    // to be listed once each. Without height or width there are none.
    const struct {
        GridRect rect;
        const char* corners;
        const char* bounds;
    } cases[] = {
        {{0, 0, 1, 1}, "(0,0)", "(0,0)"},
        {{0, 0, 1, 3}, "(0,0)(0,2)", "(0,0)(0,1)(0,2)"},
        {{0, 0, 3, 1}, "(0,0)(2,0)", "(0,0)(2,0)(1,0)"},
        {{0, 0, 3, 3}, "(0,0)(0,2)(2,2)(2,0)", "(0,0)(0,1)(0,2)(2,0)(2,1)(2,2)(1,0)(1,2)"},
        {{0, 0, 0, 3}, "", ""},
        {{0, 0, 3, 0}, "", ""},
    };
    for (const auto& [rect, corners, bounds] : cases) {
        EXPECT_EQ(Texts(rect.CornerCells()), corners) << rect.Text();
        EXPECT_EQ(Texts(rect.BoundCells()), bounds) << rect.Text();
        for (const GridCell cell : rect.CornerCells()) EXPECT_TRUE(rect.HasCornerCell(cell));
        int count = 0;
        for (const GridCell cell : rect.Cells()) count += rect.HasBoundCell(cell);
        EXPECT_EQ(count, rect.BoundCells().Count());
    }
    // Cell (4,4) is the centre of this rectangle and has no opposite corner, which is answered
    // with the zero cell.
    EXPECT_EQ((GridRect{3, 3, 3, 3}).GetOppositeCornerCell({4, 4}), GridCell::ZERO);
    EXPECT_EQ((GridRect{0, 0, 9, 9}).GetNearestInnerCell({-5, 20}), (GridCell{0, 8}));
}

TEST(GridRects, CombineAndSpan) {
    constexpr GridRect left{0, 0, 2, 2}, right{0, 2, 2, 2};
    EXPECT_FALSE(left.Intersects(right));
    // Rectangles that just touch do not intersect, yet their common part exists with width 0. A
    // gap between them gives no value at all.
    EXPECT_EQ(left.GetIntersection(right)->Text(), "(0,2;2x0)");
    EXPECT_FALSE(left.GetIntersection({0, 3, 2, 2}));
    // Cells are counted inclusively, so rows 2 to 5 make a height of 4. Nodes are points, and the
    // same numbers give 5 - 2 = 3.
    EXPECT_EQ(GridRect(GridCell{5, 1}, GridCell{2, 3}).Text(), "(2,1;4x3)");
    EXPECT_EQ(GridRect(GridNode{5, 1}, GridNode{2, 3}).Text(), "(2,1;3x2)");
    EXPECT_EQ(GridRect(GridEdge{2, 2, true}, GridNode{1, 5}).Text(), "(1,2;2x3)");
    EXPECT_EQ(GridRect(GridEdge{2, 2, true}).Text(), "(2,2;1x0)");
}

TEST(M3MathValues, RoundTiesToEven) {
    EXPECT_EQ(M3Math::Round(0.5f), 0);
    EXPECT_EQ(M3Math::Round(1.5f), 2);
    EXPECT_EQ(M3Math::Round(2.5f), 2);
    EXPECT_EQ(M3Math::Round(-1.5f), -2);
    EXPECT_EQ(M3Math::Round(-2.5f), -2);
    EXPECT_EQ(M3Math::Round(2.4999f), 2);
    // These four inputs all end at the lower neighbour, even 0.00015, where an even last digit
    // would be 0.0002. Atan2 below goes the other way, from 0.78539 up to 0.7854.
    EXPECT_EQ(M3Math::TruncateFloat(0.00005), 0.0f);
    EXPECT_EQ(M3Math::TruncateFloat(0.00025), 0.0002f);
    EXPECT_EQ(M3Math::TruncateFloat(0.00015), 0.0001f);
    EXPECT_EQ(M3Math::TruncateFloat(0.12345), 0.1234f);
    EXPECT_EQ(M3Math::Atan2(1, 1), 0.7854f);
    EXPECT_EQ(M3Math::Sqrt(2), M3Math::SQRT_2);
    EXPECT_EQ(M3Math::Sqrt(25), 5.0f);
    EXPECT_EQ(M3Math::Pow(2, 10), 1024);
    EXPECT_EQ(M3Math::Pow(2, -1), 0);
    // Converting a float outside the range of int is undefined in C++, so infinity and NaN need a
    // fixed answer, here the smallest int.
    EXPECT_EQ(M3Math::Floor(std::numeric_limits<float>::infinity()), std::numeric_limits<int>::min());
    EXPECT_EQ(M3Math::ToInt(std::nan("")), std::numeric_limits<int>::min());
}

TEST(M3RandomizerDraws, FollowTheSeedToTheBit) {
    M3Randomizer random;
    random.SetSeed(1);
    // Each draw multiplies the state by 16807 modulo 2147483647. From 42 the first state is
    // 705894, and divided by the modulus that gives 0.000328707.
    for (const std::int64_t state : {16807, 282475249, 1622650073, 984943658, 1144108930}) {
        random.GetValue();
        EXPECT_EQ(random.CurrentSeed(), state);
    }
    random.SetSeed(42);
    EXPECT_EQ(random.GetValue(), 0.00032870751f);
    EXPECT_EQ(random.GetInt(10), 5);
    EXPECT_EQ(random.CurrentSeed(), 1126542223);

    /// The unit value that a state gives, found by stepping into it from the state before.
    const auto valueOf = [&](std::int64_t state) {
        constexpr std::int64_t INVERSE = 1407677000; // of 16807 by the modulus
        struct Record {
            std::int64_t randomizerSeed;
        };
        // Multiplying by the inverse steps one draw back, so the next GetValue lands on the wanted
        // state. The product stays below 2 to the power of 63 and fits the 64-bit type.
        random.LoadState(Record{state * INVERSE % 2147483647});
        const float value = random.GetValue();
        EXPECT_EQ(random.CurrentSeed(), state);
        return value;
    };
    // As a float, 2147483584 rounds up to 2147483648, and so does the modulus, so a plain float
    // quotient would be 1. The expected 0.99999899 keeps the value below 1. One state lower rounds
    // down to 2147483520 and needs no such limit.
    EXPECT_EQ(valueOf(2147483583), 0.99999994f);
    EXPECT_EQ(valueOf(2147483584), 0.99999899f);
}

TEST(M3RandomizerDraws, AreMadeEvenWhenTheOutcomeIsCertain) {
    M3Randomizer random, counter;
    random.SetSeed(7), counter.SetSeed(7);
    std::vector<int> one = {1}, many(9);
    std::iota(many.begin(), many.end(), 0);
    EXPECT_EQ(random.GetInt(3, 3), 3);
    EXPECT_FALSE(random.GetBool(0));
    EXPECT_TRUE(random.GetBool(1));
    EXPECT_EQ(random.ChooseFromList(one), 1);
    random.ShuffleList(one);          // none
    random.ShuffleList(many);         // 8
    random.ShuffleListRange(many, 3); // 2
    // Four single draws, eight for shuffling nine items and two for the range of three make 14. A
    // draw is spent even on GetBool(0) or a list of one.
    for (int i = 0; i < 14; ++i) counter.GetValue();
    EXPECT_EQ(random.CurrentSeed(), counter.CurrentSeed());
    std::ranges::sort(many);
    for (int i = 0; i < 9; ++i) EXPECT_EQ(many[static_cast<std::size_t>(i)], i);
    EXPECT_EQ(Thrown([&] { random.SetSeed(-1); }),
              "M3 Error! [Quillmont::Match3Core::M3Randomizer] seed can not be negative");
    // A refused seed leaves the state as it was.
    EXPECT_EQ(random.CurrentSeed(), counter.CurrentSeed());
}

TEST(M3CountRelations, StartAfreshWhenShifted) {
    // With the flag set, what is already done is taken off the total: 4 of 10 becomes 0 of 6. If
    // nothing would remain, as with 10 of 10, the relation stays as it is and counts as complete.
    EXPECT_EQ(M3CountRelation(10, 4, true).Text(), "(0/6;0)");
    EXPECT_EQ(M3CountRelation(10, 10, true).Text(), "(10/10;1)");
    EXPECT_EQ(M3CountRelation(4, 1).Text(), "(1/4;0.25)");
    EXPECT_TRUE(M3CountRelation(0).IsComplete());
    // The ratio stops at 1 when the count exceeds the total, but the number left goes below zero.
    EXPECT_EQ(M3CountRelation(5, 7).NormalRatio(), 1.0f);
    EXPECT_EQ(M3CountRelation(5, 7).LeftCount(), -2);
}

TEST(M3Exceptions, OnlyTheFirstTellsTheWholeStory) {
    std::vector<std::string> lines;
    const int sink = Base::Log::AddSink([&](const Base::LogEntry& entry) { lines.push_back(entry.text); });
    const struct {
        std::string SenderTitle() const { return "m:robot"; }
    } robot;
    // The context supplies the level name and a function for the replay text, both of which are
    // logged with the first error.
    M3Exception::CurrentContext() = {"id57", [] { return std::string(500, 'R'); }};
    EXPECT_EQ(Thrown([&] { throw M3Exception(robot, "robot not found", "here"); }),
              "M3 Error! [m:robot] robot not found");
    M3Exception::CurrentContext() = {};
    // The sink refers to the local vector and must be gone before that goes out of scope.
    Base::Log::RemoveSink(sink);
    ASSERT_EQ(lines.size(), 5u);
    EXPECT_EQ(lines[0], "!LEVEL: id57");
    EXPECT_EQ(lines[1], "!DETAILS: here");
    // Log lines hold 240 characters. The prefix takes 9, which leaves 231 of the 500 for the first
    // line, 240 for the second and 29 for the third.
    EXPECT_EQ(lines[2], "!REPLAY: " + std::string(231, 'R'));
    EXPECT_EQ(lines[3].size(), 240u);
    EXPECT_EQ(lines[4].size(), 29u);

    EXPECT_THROW(throw M3Exception("x", "second"), Base::Error);
    try {
        // This lands in the Base::Error handler because the constructor itself throws, before an
        // M3Exception exists.
        throw M3Exception("x", "third", {}, 5);
    } catch (const M3Exception&) {
        FAIL() << "later errors are plain";
    } catch (const Base::Error& error) {
        EXPECT_EQ(error.Message(), "M3 Subsequent error!");
    }
    M3Exception::ResetFirstError();
}

TEST(M3Pools, HandOutTheLastReleasedFirst) {
    M3Pool<int> pool;
    pool.Populate(3, 0);
    int& a = pool.GetItem();
    int& b = pool.GetItem();
    pool.GetItem();
    // The three prepared items are used up, so the pool has to grow. The references a and b are
    // still in use afterwards, which means growing must not move existing items.
    EXPECT_EQ(pool.GetItem(9), 9);
    pool.ReleaseItem(a);
    pool.ReleaseItem(b);
    EXPECT_EQ(&pool.GetItem(), &b);
    EXPECT_EQ(&pool.GetItem(), &a);
}
