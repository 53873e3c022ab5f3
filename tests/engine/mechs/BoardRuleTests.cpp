/*
 * Plays short situations in which several elements meet on a small board, and checks what remains
 * once everything has settled. Most levels are built from JSON blocks in which a cell is one
 * number, counted row by row from the upper left. The tests then hit a cell, spend a turn or start
 * a swap, and let the round run to rest with Settle. The last test never plays: its levels have to
 * be refused while loading.
 */
#include "engine/mechs/ElementTest.h"
#include "engine/mechs/blockers/SculptMech.h"
#include "engine/mechs/covers/ChainMech.h"
#include "engine/mechs/moves/SwapMech.h"
#include "engine/mechs/transfer/BookMech.h"
#include "engine/mechs/transfer/RobotMech.h"

/// Where elements, moves and pages meet, and levels that could not be played to their end.
using namespace Quillmont;
using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

TEST(Swap, NobodyAimsAtPlacesWhoseTilesAreBeingPutDown) {
    TestRound test;
    SwapMech& swap = *test.round.FindMech<SwapMech>();
    test.HoldTiles();
    test.Put(0, 0, 1);
    test.Put(0, 1, 2);
    // Starts as true so that the final check also fails if the callback never runs.
    bool mayAim = true;
    swap.StartProcessWithFixedTiles(
        test.Cell(0, 0), test.Cell(0, 1),
        [&](SwapProcess& process) {
            test.api.FixTileInCell(*process.fromTile, *process.toCell);
            // Asked between the two placements: the first tile already lies in its new cell, but
            // the second has not reached the fromCell yet. Aiming there now would pick a cell
            // whose content is about to change.
            mayAim = swap.AllowsTvAimingToCell(*process.fromCell);
            test.api.FixTileInCell(*process.toTile, *process.fromCell);
        },
        100);
    test.Settle();
    EXPECT_FALSE(mayAim) << "the second tile was still in the air";
}

TEST(Conveyor, CarriesAChainedSculptureWithItsChain) {
    // On a board three wide the conveyor 0, 1, 2, 5, 4, 3 runs clockwise round both rows. One turn
    // moves the sculpture and its chain from cell 0 to 1, and the tile at (1,0), which is cell 3,
    // into the freed cell 0.
    TestRound test({.rows = {"...", "..."},
                    .blocks = {TestLevel::Block("conveyor", 25, R"({"conveyors":[{"cells":[0,1,2,5,4,3]}]})"),
                               TestLevel::Block("sculpt", 66, R"({"sculpts":[{"p":0,"l":1,"v":1}]})"),
                               TestLevel::Block("chain", 55, R"({"elems":[{"p":0,"l":1}]})")}});
    test.HoldTiles();
    test.Put(1, 0, 2);
    SpendTurn(test);
    EXPECT_TRUE(test.Cell(0, 1).Find<Sculpt>());
    EXPECT_TRUE(test.Cell(0, 1).Find<ChainElement>());
    EXPECT_TRUE(test.Cell(0, 0).fixedTile);
}

TEST(Robot, GivesUpBeforeAHydrantAndBeforeAnotherRobot) {
    // The road 0, 1, 2 is blocked at cell 1 in both runs, first by a hydrant, then by a second
    // road that begins there. The hydrant is added only when that second road is absent, so each
    // run has one obstacle.
    for (const char* block : {R"("roads":[{"c":[0,1,2]}])", R"("roads":[{"c":[0,1,2]},{"c":[1,4]}])"}) {
        TestLevel level{
            .rows = {"...", "..."},
            .blocks = {Goals(MechId::ROBOT, 1),
                       TestLevel::Block("robot", 55, Base::Format(R"({{"batteries":[{{"p":3,"c":1}}],{0}}})", block))}};
        if (std::string_view(block).find("[1,4]") == std::string_view::npos)
            level.blocks.push_back(TestLevel::Block("hydrant", 70, R"({"hydrants":[{"p":1,"od":[2]}]})"));
        TestRound test(level);
        // Cell (1,0) is number 3, where the battery lies. Hitting it is what should set the robot
        // going.
        HitCell(test, 1, 0);
        test.Settle();
        const Robot& robot = *test.round.FindMech<RobotMech>()->Robots().front();
        // The robot has to be at rest and still at the start of its road; one that stayed active
        // would wait for a way that never opens.
        EXPECT_FALSE(robot.isActive);
        EXPECT_EQ(robot.roadIndex, 0u);
    }
}

TEST(Books, DieWithoutAFlightOnceNoBookcaseIsLeft) {
    TestRound test(
        {.rows = {"....", "...."},
         .blocks = {TestLevel::Block("book", 59, R"({"books":[{"p":3,"c":1}],"bookcases":[{"p1":0,"p2":1,"g":1}]})")}});
    BookMech& books = *test.round.FindMech<BookMech>();
    // Takes away a cell that the bookcase stands on, which leaves the book without a receiver
    // before it is hit. The assertion makes sure of that, as otherwise an ordinary flight would be
    // tested.
    books.UnoccupyCellTileSlot(test.Cell(0, 0));
    ASSERT_TRUE(books.Receivers().empty());
    HitCell(test, 0, 3);
    EXPECT_TRUE(books.Tiles().empty());
    ExpectRest(test);
}

TEST(Levels, AreRefusedWhenTheyCouldNotBePlayedToTheirEnd) {
    // Doubled braces are literal ones for Base::Format; only {0} and {1} are filled in.
    const auto generator = [](const std::string& tiles, const std::string& props) {
        return TestLevel::Block(
            "generator", 50,
            Base::Format(R"({{"colors":[1,2,3],"tiles":[{0}],"usuals":{{"layouts":[{{"p":0,"d":2}}],)"
                         R"("props":{{{1}}}}}}})",
                         tiles, props));
    };
    const std::string cookies = TestLevel::Block("cookie", 55, R"({"maxTotal":5})");
    // Most of these blocks are well-formed and fail through their meaning. On this 3x3 board, cell
    // 8 is the hole marked #, and the portal links cell 6 with cell 3 right above it. Each weight
    // of 3e38 fits a float, but their sum does not. 2000000000 still fits a 32-bit int, so it is
    // refused as too large a count and not as an overflow.
    const struct {
        std::vector<std::string> blocks;
        const char* fault;
    } cases[] = {
        {{TestLevel::Block("line", 50, R"({"tiles":[{"p":4,"o":1},{"p":4,"o":2}]})")}, "two tiles in one cell"},
        {{TestLevel::Block("line", 50, R"({"tiles":[{"p":8,"o":1}]})")}, "a tile out of play"},
        {{TestLevel::Block("portal", 26, R"({"portals":[{"g1":{"p":6,"d":2},"g2":{"p":3,"d":4}}]})")},
         "tiles that fall in a circle"},
        {{cookies, generator(R"({"m":64,"t":1})", R"("w":[1])")}, "only cookies, and five of them"},
        {{generator(R"({"m":40,"t":1},{"m":40,"t":2})", R"("w":[3e38,3e38])")}, "weights without end"},
        {{TestLevel::Block("turn", 20, R"({"count":2000000000})")}, "turns for a lifetime"},
        {{TestLevel::Block("safe", 71, R"({"safes":[{"p":0,"l":2000000000}]})")}, "a safe for a lifetime"},
    };
    for (const auto& [blocks, fault] : cases)
        EXPECT_THROW(LoadCode({.rows = {"...", "...", "..#"}, .blocks = blocks}), Base::Error) << fault;
}
