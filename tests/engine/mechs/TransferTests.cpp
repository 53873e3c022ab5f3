/*
 * Rounds in which one element sends something to another: flowers to shelves, books to bookcases,
 * food to aquariums, charges to robots, or new tiles to chosen cells. A test hits the source,
 * looks at what is reserved or in flight while the clock stands, then calls Settle or ExpectRest
 * and checks what has arrived. Receivers are picked when a flight starts, so the state between hit
 * and landing matters as much as the final goal count.
 */
#include "engine/mechs/ElementTest.h"
#include "engine/mechs/blockers/BoxMech.h"
#include "engine/mechs/transfer/AquariumMech.h"
#include "engine/mechs/transfer/BookMech.h"
#include "engine/mechs/transfer/FlowerPotMech.h"
#include "engine/mechs/transfer/LollipopBoxMech.h"
#include "engine/mechs/transfer/RobotMech.h"
#include "engine/mechs/transfer/TicketMech.h"
#include "engine/mechs/transfer/TvMech.h"

using namespace Quillmont;
using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

namespace {

// Both ends belong to the range. Two separate checks let a failure show which bound was broken.
void ExpectBetween(int value, int low, int high) {
    EXPECT_GE(value, low);
    EXPECT_LE(value, high);
}

// Keeps what the flower mech reports, in the order of the calls. A shelf adds two entries to
// removals, the duration when its removal starts and a word when it is gone, so two shelves make
// four.
struct FlowerTrace final : IFlowerPotMechListener {
    std::vector<int> flightTimes, slotRows;
    std::vector<std::string> removals;
    void OnFlowerTransferringStarted(Tile&, TileSlot& slot, int duration) override {
        flightTimes.push_back(duration);
        // The row of the shelf cell that was chosen, known already at the start of the flight. The
        // test tells the two shelves apart by it.
        slotRows.push_back(Shelf::CellOf(slot).Pos().row);
    }
    void OnFlowerTransferringFinished(TileSlot&) override {}
    void OnFlowerShelfRemovalStarted(Shelf&, int duration) override { removals.push_back(Base::ToText(duration)); }
    void OnFlowerShelfRemoved(Shelf&, bool isForced) override { removals.push_back(isForced ? "forced" : "gone"); }
};

} // namespace

// The pots stand at (6, 0), (6, 1) and (6, 2). The shelf with "g" 1 covers cells 6 and 7, both in
// row 2, and the one with "g" 2 is cell 0 in row 0. Two flowers fill the former although it comes
// second in the JSON, and the third goes to row 0.
TEST(FlowerPot, FliesToTheShelfOfTheFirstGroup) {
    TestRound test({.rows = {"...", "...", "...", "...", "...", "...", "..."},
                    .blocks = {Goals(MechId::FLOWER_POT, 2),
                               TestLevel::Block("flower-pot", 55,
                                                R"({"pots":[{"p":18,"c":1},{"p":19,"c":2},{"p":20,"c":3}],)"
                                                R"("shelves":[{"p1":0,"p2":0,"g":2},{"p1":6,"p2":7,"g":1}]})")}});
    FlowerPotMech& pots = *test.round.FindMech<FlowerPotMech>();
    FlowerTrace trace;
    pots.listener = &trace;
    HitCell(test, 6, 0, WEAK);
    EXPECT_EQ(pots.Tiles().size(), 3u) << "only its own match or a boost takes a flower";
    HitCell(test, 6, 0);
    HitCell(test, 6, 1);
    HitCell(test, 6, 2);
    EXPECT_EQ(trace.slotRows, (std::vector{2, 2, 0}));
    ExpectBetween(trace.flightTimes[0], 765, 934);
    // The accurate progress counts flowers and includes those still in flight, so it is 3 of 3 at
    // once. The goal count below goes by shelves and ends at 2.
    EXPECT_EQ(pots.GetAccurateRoundGoalProgress(0)->Text(), M3CountRelation(3, 3, true).Text());
    HitCell(test, 2, 0);
    EXPECT_TRUE(test.Cell(2, 0).Find<Shelf>()) << "shelves take no damage";
    ExpectRest(test);
    EXPECT_EQ(GoalCount(test), 2);
    EXPECT_EQ(trace.removals.size(), 4u);
    // Among the four entries each duration must occur once: 750 for the shelf of two cells and 667
    // for the single one.
    EXPECT_EQ(std::ranges::count(trace.removals, "750"), 1) << "two flowers";
    EXPECT_EQ(std::ranges::count(trace.removals, "667"), 1) << "one flower";
    EXPECT_FALSE(test.Cell(2, 0).Find<Shelf>());
}

// Each row is a level with its expected loading code, where 0 means that it loads. The two rows
// with a single pot on cell 3 differ only in the shelf: one cell long gives 106, two cells long is
// accepted. In the last row the tv covers cells 3, 4, 6 and 7 and "pcl" names the other five of
// the nine, which gives 116.
TEST(TileReceivers, MustHaveRoomForAllTilesAndNeedSome) {
    const struct {
        int mechId;
        const char* block;
        int version;
        const char* data;
        int code;
    } CASES[] = {
        {MechId::FLOWER_POT, "flower-pot", 55, R"({"pots":[{"p":1},{"p":2}],"shelves":[{"p1":3,"p2":3}]})", 105},
        {MechId::FLOWER_POT, "flower-pot", 55, R"({"pots":[{"p":3}],"shelves":[{"p1":3,"p2":3}]})", 106},
        {MechId::FLOWER_POT, "flower-pot", 55, R"({"pots":[{"p":3}],"shelves":[{"p1":3,"p2":4}]})", 0},
        {MechId::BOOK, "book", 59, R"({"books":[{"p":0},{"p":1}],"bookcases":[{"p1":3,"p2":7,"c":5}]})", 130},
        {MechId::BOOK, "book", 59, R"({"bookcases":[{"p1":3,"p2":7,"c":6}]})", 131},
        {MechId::AQUARIUM, "aquarium", 65, R"({"fishFoods":[0,1],"aquariums":[{"p":3,"c":1}]})", 137},
        {MechId::AQUARIUM, "aquarium", 65, R"({"aquariums":[{"p":3,"c":0}]})", 138},
        {MechId::TICKET, "ticket", 67, R"({"scissorsList":[{"p":0},{"p":1}],"ticketTapes":[{"p1":3,"p2":4}]})", 140},
        {MechId::ROBOT, "robot", 55, R"({"roads":[{"c":[3]}]})", 102},
        {MechId::ROBOT, "robot", 55, R"({"roads":[{"c":[3,4,4]}]})", 102},
        {MechId::TV, "tv", 55, R"({"tvs":[{"p":3,"m":40,"t":1,"c":0}]})", 114},
        {MechId::TV, "tv", 55, R"({"tvs":[{"p":3,"m":40,"t":1,"c":1,"pcl":[0,1,2,5,8]}]})", 116},
    };
    // The JSON is printed on failure, since rows of the same mech could not be told apart by their
    // codes alone.
    for (const auto& [mechId, block, version, data, code] : CASES)
        EXPECT_EQ(LoadCode({.blocks = {Goals(mechId, 1), TestLevel::Block(block, version, data)}}), code) << data;
}

// The bookcase spans cells 17 to 22, two rows by two columns, and has room for six books. With "c"
// at 2 four places are left, just enough for the four books. Each book counts when it lands, not
// when the case is full.
TEST(Book, FillsANarrowSlotAndCountsAtOnce) {
    TestRound test(
        {.rows = {"....", "....", "....", "....", "....", "....", "...."},
         .blocks = {Goals(MechId::BOOK, 4),
                    TestLevel::Block("book", 59,
                                     R"({"books":[{"p":24,"c":1},{"p":25,"c":1},{"p":26,"c":1},{"p":27,"c":1}],)"
                                     R"("bookcases":[{"p1":17,"p2":22,"c":2}]})")}});
    BookMech& books = *test.round.FindMech<BookMech>();
    Bookcase& bookcase = *books.Receivers().front();
    EXPECT_EQ(bookcase.slots.size(), 6u);
    // Slot 3 is the first of the second row. Three slots share two columns, so each is 2/3 wide
    // and the middle of this one lies 1/3 right of the left edge at column 1; 5.5 is the middle of
    // row 5.
    EXPECT_EQ(Bookcase::CenterOf(bookcase.slots[3]).row, 5.5f);
    EXPECT_FLOAT_EQ(Bookcase::CenterOf(bookcase.slots[3]).col, 1 + 1 / 3.f);
    HitCell(test, 6, 1);
    HitCell(test, 6, 2);
    test.Settle();
    EXPECT_EQ(GoalCount(test), 2);
    // Two of the four free places are still empty, so the case must stay.
    EXPECT_EQ(books.Receivers().size(), 1u);
    HitCell(test, 6, 0);
    HitCell(test, 6, 3);
    ExpectRest(test);
    EXPECT_EQ(GoalCount(test), 4);
    EXPECT_TRUE(books.Receivers().empty());
    EXPECT_FALSE(test.api.TestCellTileSlotOccupied(test.Cell(4, 1)));
}

// The aquarium with "g" 1 is served first and needs one portion, the other needs two. Weak hits
// are enough to send the food.
TEST(Aquarium, IsFedByAnyHitUntilItsFishHaveEnough) {
    TestRound test({.rows = {"....", "....", "...."},
                    .blocks = {Goals(MechId::AQUARIUM, 3),
                               TestLevel::Block("aquarium", 65,
                                                R"({"fishFoods":[8,9,10],)"
                                                R"("aquariums":[{"p":0,"c":2,"g":2},{"p":2,"c":1,"g":1}]})")}});
    AquariumMech& aquariums = *test.round.FindMech<AquariumMech>();
    const Aquarium *first = test.Cell(0, 2).Find<Aquarium>(), *second = test.Cell(0, 0).Find<Aquarium>();
    HitCell(test, 2, 0, WEAK);
    HitCell(test, 2, 1, WEAK);
    EXPECT_EQ(first->transferringFishFoodCount, 1);
    // Portions in flight count against the need. Without that the second portion would also go to
    // the first aquarium, which has use for only one.
    EXPECT_EQ(second->transferringFishFoodCount, 1) << "the first has enough on its way";
    test.Settle();
    EXPECT_EQ(GoalCount(test), 2);
    // The first aquarium is full and no longer listed, so its pointer is not used from here on.
    // The cast is there only because the list holds pointers that are not const.
    EXPECT_EQ(aquariums.Receivers(), std::vector{const_cast<Aquarium*>(second)});
    HitCell(test, 2, 2, WEAK);
    ExpectRest(test);
    EXPECT_TRUE(aquariums.Receivers().empty());
}

// The robot starts on cell 0 of a road of four cells, with a tile in its way on cell 1. Two
// charges take it to road index 2, the third to the end, where it counts for the goal and leaves
// the board.
TEST(Robot, WalksAStepForEachBatteryAndLetsTilesPass) {
    TestRound test({.rows = {"....", "...."},
                    .blocks = {Goals(MechId::ROBOT, 1),
                               TestLevel::Block("robot", 55,
                                                R"({"batteries":[{"p":4,"c":1},{"p":5,"c":1},{"p":6,"c":2}],)"
                                                R"("roads":[{"c":[0,1,2,3]}]})")}});
    Tile& tile = test.Put(0, 1);
    RobotMech& robots = *test.round.FindMech<RobotMech>();
    const Robot& robot = *robots.Robots().front();
    HitCell(test, 1, 0);
    HitCell(test, 1, 1);
    EXPECT_EQ(robot.chargeCount, 1) << "the first is being used";
    // The robot takes hold of the tile 167 after the hits, not before.
    test.round.Update(166);
    EXPECT_FALSE(robot.swappingTile);
    test.round.Update(1);
    EXPECT_EQ(robot.swappingTile, &tile);
    ExpectRest(test);
    EXPECT_EQ(robot.roadIndex, 2u);
    EXPECT_FALSE(robot.isActive);
    EXPECT_EQ(robots.GetAccurateRoundGoalProgress(0)->CurrentCount(), 2);
    // The tile has changed places with the robot, from column 1 to column 0. The second step goes
    // on without it.
    EXPECT_EQ(tile.Pos().col, 0.f);
    HitCell(test, 1, 2);
    ExpectRest(test);
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_TRUE(robots.Robots().empty());
    // With no robot left there is nothing to charge, and the result must be null rather than a
    // robot that is gone.
    EXPECT_FALSE(robots.RobotToCharge());
}

// One step breaks the box on cell 1 completely, though it has level 3. The safe on cell 2 stops
// the second step, and the charge for it is used up instead of being kept, so the robot rests at
// index 1 with none.
TEST(Robot, StopsAtWhatItCannotPassAndBreaksWhatItCan) {
    TestRound test({.rows = {"....", "...."},
                    .blocks = {Goals(MechId::ROBOT, 1), TestLevel::Block("box", 55, R"({"boxes":[{"p":1,"l":3}]})"),
                               TestLevel::Block("safe", 71, R"({"safes":[{"p":2,"l":1}]})"),
                               TestLevel::Block("robot", 55,
                                                R"({"batteries":[{"p":4,"c":1},{"p":5,"c":1}],)"
                                                R"("roads":[{"c":[0,1,2]}]})")}});
    const Robot& robot = *test.round.FindMech<RobotMech>()->Robots().front();
    HitCell(test, 1, 0);
    HitCell(test, 1, 1);
    ExpectRest(test);
    EXPECT_FALSE(test.Cell(0, 1).Find<BaseBox>());
    EXPECT_EQ(robot.roadIndex, 1u);
    EXPECT_EQ(robot.chargeCount, 0) << "lost at the safe";
}

// The tape covers cells 0 to 2. The first scissors take one ticket and leave the middle one at (0,
// 1), so the tape is cut at an end. The second scissors take the remaining two.
TEST(Ticket, FallsFromTheEndsOfItsTape) {
    TestRound test(
        {.rows = {"....."},
         .blocks = {Goals(MechId::TICKET, 3), TestLevel::Block("ticket", 67,
                                                               R"({"scissorsList":[{"p":3,"c":1},{"p":4,"c":2}],)"
                                                               R"("ticketTapes":[{"p1":0,"p2":2}]})")}});
    Tile& frozen = test.Put(0, 1);
    // The hit lands on the ticket over the tile. The tile must still be in its cell afterwards.
    HitCell(test, 0, 1);
    EXPECT_EQ(frozen.fixedCell, &test.Cell(0, 1)) << "tickets shield what lies under them";
    TicketMech& tickets = *test.round.FindMech<TicketMech>();
    HitCell(test, 0, 3);
    test.Settle();
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_EQ(tickets.Tapes().front()->RemainingTickets().size(), 2u);
    EXPECT_TRUE(test.Cell(0, 1).Find<Ticket>());
    HitCell(test, 0, 4);
    ExpectRest(test);
    EXPECT_EQ(GoalCount(test), 3) << "the last two fall together";
    EXPECT_TRUE(tickets.Tapes().empty());
    // A lock left behind would keep the tile out of matches for the rest of the round, although
    // nothing covers it any more.
    EXPECT_EQ(test.Cell(0, 1).matchingLockCount, 0);
}

// The tv on cell 0 covers (0, 0), (0, 1), (1, 0) and (1, 1), and the two tickets lie over its
// upper row. Only the lower two cells may be marked as worth a hit for getting at the tickets.
TEST(Ticket, MayLieOverWhatBringsItsScissors) {
    TestRound test(
        {.rows = {"....", "....", "...."},
         .blocks = {Goals(MechId::TICKET, 2), TestLevel::Block("ticket", 67, R"({"ticketTapes":[{"p1":0,"p2":1}]})"),
                    TestLevel::Block("tv", 55, R"({"tvs":[{"p":0,"m":100,"t":1,"c":1}]})")}});
    MarkTrace marks;
    test.round.FindMech<TicketMech>()->MarkJetHitCellsForHindranceRemoval(marks);
    EXPECT_EQ(marks.text, "(1,0)x0(1,1)x0") << "the half of the tv that no ticket covers";
}

TEST(Tv, ShootsATileForEachSourceAndGoesWithItsLast) {
    TestRound test({.rows = {".....", "....."},
                    .blocks = {Goals(MechId::TV, 2),
                               TestLevel::Block("tv", 55, R"({"tvs":[{"p":0,"m":40,"t":3,"c":2,"hpcl":[4]}]})")}});
    TvMech& tvs = *test.round.FindMech<TvMech>();
    const Tv& tv = *tvs.Objects().front();
    test.api.ScheduleAction(10, [] {});
    HitCell(test, 0, 0, WEAK, 0, 7);
    // The same source, 7, strikes another cell of the same tv. It must not release a second tile.
    HitCell(test, 1, 1, STRONG, 0, 7);
    ASSERT_EQ(tvs.Flights().size(), 1u) << "one source, one shot";
    EXPECT_EQ(tvs.Flights().front()->destCell, &test.Cell(0, 4)) << "where the level would have it";
    // The distance is that from (1, 1) to (0, 4): the root of 3² + 1², about 3.16.
    EXPECT_EQ(tvs.Flights().front()->duration, 1305) << "over 3.16 cells";
    // Clearing one of its cells by force ends the whole tv: the tile still inside is sent off as
    // well, and the tv counts at once. Its cells stay locked until the tiles are under way no
    // more.
    tvs.UnoccupyCellTileSlot(test.Cell(0, 1));
    EXPECT_EQ(tv.innerTileCount, 0);
    EXPECT_EQ(GoalCount(test), 1) << "while its tiles still fly";
    EXPECT_EQ(test.Cell(0, 0).tileFixLockCount, 1);
    ExpectRest(test);
    int tileCount = 0;
    // Each match adds 1 to the sum. Empty cells are skipped before the colour is read.
    for (const BoardCell& cell : test.api.BoardCells()) tileCount += cell.fixedTile && cell.fixedTile->ColorId() == 3;
    EXPECT_EQ(tileCount, 2) << "each to a cell of its own";
}

// The second hit breaks the box of level 2 and throws two lollipops, one for each entry of "ic".
// Apart from the box's own cell 0, only cells 6 and 7 are not named in "pcl", and those are (1, 2)
// and (1, 3), where the lollipops end up.
TEST(LollipopBox, ThrowsItsLollipopsWhenItBreaks) {
    TestRound test({.rows = {"....", "...."},
                    .blocks = {Goals(MechId::LOLLIPOP_BOX, 2), TestLevel::Block("lollipop", 55, "{}"),
                               TestLevel::Block("lollipop-box", 55,
                                                R"({"boxes":[{"p":0,"l":2,"ic":[2,-1],)"
                                                R"("pcl":[1,2,3,4,5]}]})")}});
    Tile& old = test.Put(1, 2, 1);
    HitCell(test, 0, 0, WEAK, 0, 7);
    EXPECT_EQ(test.Cell(0, 0).Find<LollipopBox>()->level, 1);
    HitCell(test, 0, 0, WEAK, 0, 7);
    EXPECT_FALSE(test.Cell(0, 0).Find<LollipopBox>());
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_EQ(test.round.FindMech<LollipopBoxMech>()->Flights().size(), 2u);
    // The tile on the target cell is locked against hits while the lollipop flies, as it is about
    // to be replaced.
    EXPECT_EQ(old.hitLockCount, 1);
    ExpectRest(test);
    EXPECT_EQ(test.Cell(1, 2).fixedTile->ParentMechId(), MechId::LOLLIPOP);
    EXPECT_EQ(test.Cell(1, 3).fixedTile->ParentMechId(), MechId::LOLLIPOP);
}

// The cat is hit while the robot's charge is already on its way. It first changes places with the
// tile, which goes from cell 2 to 1, and then the robot's step moves the tile from 1 to 0. Had the
// robot not waited, the tile would not end at cell 0.
TEST(Robot, WaitsForACatThatIsJustBeingBorn) {
    TestRound test(
        {.rows = {"...."},
         .blocks = {Goals(MechId::ROBOT, 1),
                    TestLevel::Block("robot", 55, R"({"batteries":[{"p":3,"c":1}],"roads":[{"c":[0,1,2]}]})"),
                    TestLevel::Block("nesting-cat", 77, R"({"cats":[{"p":1,"clrs":[2,3]}]})")}});
    const Tile& tile = test.Put(0, 2);
    HitCell(test, 0, 3);
    test.round.Update(100);
    HitCell(test, 0, 1);
    ExpectRest(test);
    EXPECT_EQ(tile.fixedCell, &test.Cell(0, 0)) << "it changed places with the cat, then with the robot";
}
