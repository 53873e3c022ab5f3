/*
 * Exercises what MechApi offers to mechs: stability, tiles, pages, cell locks, hiding and
 * neighbours. Mechs defined here take over rows of the registry and, when the api calls them, add
 * a word to the shared string heard. A test acts through the api, lets time pass if needed, and
 * compares the whole string, so a missing, extra or misplaced call fails alike. Expectations often
 * depend on earlier steps of the same test, because reading the string also empties it.
 */
#include "TestRound.h"
#include "engine/core/ViewsDotCoder.h"
#include "engine/rules/ActivePageTileCountBalanceHelper.h"

namespace Quillmont::Match3::Testing {
namespace {

std::string heard;

void Hear(std::string_view what) { heard += std::string(what) + " "; }
// Hands over the words and empties the string, so each expectation covers only what came since the
// last call. A bare call throws away words that do not matter.
std::string Heard() { return std::exchange(heard, ""); }

struct MechApiTest : testing::Test {
    // The string is shared by the tests of this file, so words left by one must not reach the
    // next.
    MechApiTest() { heard.clear(); }
};

// --- Stability

template<int Number, int Order>
struct ReactingMech final : BaseMech, IStabilizationReactMech {
    static constexpr int ID = Number;
    // How many of the next reactions start new work and so make the round unstable again.
    int unsettleCount = 0;
    int StabilizationReactOrder() const override { return Order; }
    void ReactOnSystemStabilization() override {
        Hear(Name());
        if (unsettleCount-- > 0) Api().ScheduleAction(5, [] { Hear("work"); });
    }
};
using FirstReactor = ReactingMech<MechId::TV, StabilizationOrder::TUTORIAL>;
using SecondReactor = ReactingMech<MechId::ICE, StabilizationOrder::ELEMENTS>;
using ThirdReactor = ReactingMech<MechId::JAM, StabilizationOrder::ELEMENTS>;
using LastReactor = ReactingMech<MechId::BOOK, StabilizationOrder::FINISH>;

struct RoundListener : ILevelRoundListener {
    void OnAllMechStabilized() override { Hear("stable!"); }
    void OnMechDestabilised() override { Hear("unstable!"); }
};

TEST_F(MechApiTest, DrainsTheQueueBeforeItAsksTheReactorsInTheirOrder) {
    TestRound test({}, RegistryWith<FirstReactor, SecondReactor, ThirdReactor, LastReactor>());
    RoundListener listener;
    test.round.listener = &listener;
    MechApi& api = test.api;
    // Waits in the queue until the round has settled, and then starts new work itself, so the
    // second action has to wait for that work too.
    api.SheduleUntilStabilisedAction([&api] {
        Hear("first");
        api.ScheduleAction(5, [] { Hear("fall"); });
    });
    api.SheduleUntilStabilisedAction([] { Hear("second"); });
    test.round.Update(10);
    EXPECT_EQ(Heard(), "") << "queueing alone runs nothing";

    test.round.FindMech<SecondReactor>()->unsettleCount = 1;
    api.ScheduleAction(10, [] { Hear("move"); });
    test.round.Update(35);
    // After "move" the queue gives "first", whose task brings "fall" before "second" may run. Only
    // with the queue empty are reactors asked: tv, then ice, which starts work. That breaks off
    // the walk before jam and book, and it begins anew at tv. The delays of 10, 5 and 5 ms fit
    // into the 35.
    EXPECT_EQ(Heard(), "unstable! move first unstable! fall second tv ice unstable! work tv ice jam book stable! ");
}

struct WorkingMech final : BaseMech, IStabilizableMech, IDestabilizationReactMech {
    static constexpr int ID = MechId::ROBOT;
    bool isStable = true;
    bool IsStable() const override { return isStable; }
    void HandleAllMechDestabilized() override { Hear("told"); }
    void Set(bool stable) {
        // The flag changes before the call, so that anyone asking IsStable during the call gets
        // the new answer.
        isStable = stable;
        stable ? HasBecomeStable() : HasBecomeUnstable();
    }
};

TEST_F(MechApiTest, IsStableWhenNoMechWorksAndNoTaskWaits) {
    TestRound test({}, RegistryWith<WorkingMech, LastReactor>());
    auto& mech = *test.round.FindMech<WorkingMech>();
    EXPECT_TRUE(test.api.AreAllMechIsStable());
    mech.Set(false);
    EXPECT_FALSE(test.api.AreAllMechIsStable());
    // Scheduled while the mech still works, so that a task is waiting when the mech settles and
    // the round stays unstable.
    test.api.ScheduleAction(10, [] {});
    mech.Set(true);
    EXPECT_FALSE(test.api.AreAllMechIsStable());
    EXPECT_EQ(Heard(), "told told ") << "once for the mech, once for the task";
    test.round.Update(10);
    // The task was the last thing in the way; once it has run, the reactor is asked.
    EXPECT_EQ(Heard(), "book ");
}

// --- Tiles

template<int Number>
struct FixStateMech final : BaseMech, ITileFixStateReactMech, ITileKillListenMech {
    static constexpr int ID = Number;
    // If set, the next tile fixed anywhere is moved on to this cell from within the news of its
    // fixing.
    BoardCell* moveTo = nullptr;
    void OnTileFixedInCell(Tile& tile, BoardCell& cell) override {
        Hear(std::string(Name()) + "+" + cell.Text());
        if (!moveTo) return;
        // Cleared before the move, because FixTileInCell calls this method again; with the target
        // still set, the tile would be moved without end.
        BoardCell& target = *std::exchange(moveTo, nullptr);
        // With true the unfixing is not told: no "-(0,0)" turns up in the test below.
        Api().UnfixTileFromCell(tile, true);
        Api().FixTileInCell(tile, target);
    }
    void OnTileUnfixedFromCell(Tile&, BoardCell& cell) override { Hear(std::string(Name()) + "-" + cell.Text()); }
    void OnBeforeTileKill(Tile& tile, bool isSilent) override {
        Hear(Base::Format("{0}kill{1}{2}", Name(), tile.Id(), isSilent));
    }
};

TEST_F(MechApiTest, TellsOfTilesOnlyWhileTheNewsHolds) {
    using First = FixStateMech<MechId::BOOK>;
    using Second = FixStateMech<MechId::ICE>;
    TestRound test({}, RegistryWith<First, Second>());
    test.round.FindMech<First>()->moveTo = &test.Cell(2, 2);
    Tile& tile = test.Put(0, 0);
    // Book hears of (0,0) and moves the tile at once, which tells both mechs of (2,2). Back in the
    // first round of news, ice is not told of (0,0), as the tile no longer lies there.
    EXPECT_EQ(Heard(), "book+(0,0) book+(2,2) ice+(2,2) ");
    EXPECT_EQ(test.Cell(0, 0).fixedTile, nullptr);
    EXPECT_EQ(tile.fixedCell, &test.Cell(2, 2));
    EXPECT_EQ(tile.Pos(), (GridPoint{2, 2}));

    test.api.KillTile(tile, true);
    // A kill first takes the tile out of its cell, telling every listener, and only then announces
    // the kill itself, still with the tile's id. The silent flag is passed on to the listeners and
    // does not keep them from being called.
    EXPECT_EQ(Heard(), "book-(2,2) ice-(2,2) book"
                       "kill1True ice"
                       "kill1True ");
    EXPECT_TRUE(tile.IsInPool());
    EXPECT_TRUE(test.api.UnfixedTiles().empty());
    // A tile in the pool can be neither fixed nor released a second time.
    EXPECT_THROW(test.api.FixTileInCell(tile, test.Cell(0, 0)), M3Exception);
    EXPECT_THROW(test.api.ReleaseTile(tile), Base::Error);
}

TEST_F(MechApiTest, ATileRefEndsWithItsTile) {
    TestRound test;
    Tile& tile = test.Put(0, 0, 3);
    const TileRef ref = tile;
    EXPECT_EQ(ref.Get(), &tile);
    EXPECT_EQ(tile.Text(), "(id1,yellow,0.000,0.000)");
    // Left on the tile on purpose, to see that it is gone when the tile is handed out again.
    tile.hitLockCount = 2;
    test.api.KillTile(tile);
    EXPECT_EQ(ref.Get(), nullptr);
    Tile& next = test.Put(0, 1);
    EXPECT_EQ(&next, &tile) << "the pool hands out the same place again";
    // The address is the same as before, yet the reference stays empty: the new tile has id 2, and
    // the reference was taken for id 1.
    EXPECT_EQ(ref.Get(), nullptr);
    EXPECT_EQ(next.Id(), 2);
    EXPECT_EQ(next.hitLockCount, 0);
}

struct PageMech final : BaseMech, ITileMovingListenMech, IProgressionReactMech {
    static constexpr int ID = MechId::KITE;
    void OnTileEnteredActivePage(Tile& tile) override { Hear("in" + Base::ToText(tile.Id())); }
    void OnTileLeftActivePage(Tile& tile) override { Hear("out" + Base::ToText(tile.Id())); }
    void ReactOnProgressionPageChanged() override { Hear("page"); }
};

struct PagesMech final : BaseMech, IProgressionMech {
    static constexpr int ID = MechId::PROGRESSION;
    // Rows 0 and 1 make the first page, rows 2 and 3 the second, each three columns wide.
    GridRect pages[2] = {{0, 0, 2, 3}, {2, 0, 2, 3}};
    // Changing this tells nobody; the test has to call OnCurrentPageChange afterwards.
    int page = 0;
    std::span<const GridRect> Pages() const override { return pages; }
    int CurrentPageIndex() const override { return page; }
};

// Four rows, enough for the two pages of PagesMech; the cell (1,2) is not in play.
const TestLevel TALL_LEVEL{.rows = {"...", "..#", "...", "..."}};

TEST_F(MechApiTest, FollowsTilesIntoAndOutOfThePage) {
    TestRound test(TALL_LEVEL, RegistryWith<PageMech, PagesMech>());
    test.HoldTiles();
    MechApi& api = test.api;
    Tile& inside = test.Put(1, 0);
    Tile& outside = test.Put(2, 0);
    EXPECT_EQ(Heard(), "in1 ");
    EXPECT_EQ(api.GetActivePageTiles(), std::vector{&inside});

    const auto move = [&](Tile& tile, BoardCell& to) {
        // Taken before the unfixing, since the finish still needs to name the cell the tile came
        // from.
        BoardCell& from = *tile.fixedCell;
        api.OnTileMovingStart(tile, to, &from);
        api.UnfixTileFromCell(tile);
        // Marks the middle of the move, to show on which side of it the page news falls.
        Hear("moving");
        api.OnTileMovingFinish(tile, to, &from);
        api.FixTileInCell(tile, to);
    };
    move(inside, test.Cell(2, 1));
    // A tile leaving the page counts as on it until the move finishes, while one entering, as
    // below, counts from the start of its move.
    EXPECT_EQ(Heard(), "moving out1 ");
    move(outside, test.Cell(1, 1));
    EXPECT_EQ(Heard(), "in2 moving ");

    Tile& other = api.SimpleTileMech().CreateTile(true, 2);
    api.ExchangeOnBoardTile(outside, other);
    // The new tile takes over the cell of the old one, so the page loses tile 2 and gains tile 3
    // without any move.
    EXPECT_EQ(Heard(), "out2 in3 ");
    EXPECT_EQ(test.Cell(1, 1).fixedTile, &other);
    // The tile exchanged away is no longer on the board and cannot be exchanged again.
    EXPECT_THROW(api.ExchangeOnBoardTile(outside, inside), M3Exception);
    api.KillTile(other);
    EXPECT_EQ(Heard(), "out3 ");
}

TEST_F(MechApiTest, CountsTheTilesOfAMechOnThePage) {
    TestRound test(TALL_LEVEL, RegistryWith<PagesMech>());
    test.HoldTiles();
    const BaseMech& owner = *test.Put(0, 0).ParentMech();
    const std::vector tiles = {test.Cell(0, 0).fixedTile, &test.Put(1, 0), &test.Put(3, 0)};
    ActivePageTileCountBalanceHelper balance(owner);
    // Asks for two tiles. Of the three, those at (0,0) and (1,0) lie on the first page, which is
    // just enough.
    balance.Load(2);
    balance.PostLoad(tiles);
    EXPECT_TRUE(balance.IsComplete());
    balance.OnTileLeftActivePage(*tiles[0]);
    EXPECT_FALSE(balance.IsComplete());
    // One tile is left on the page, and one more would make the two.
    EXPECT_TRUE(balance.IsCompleteWithAddition(1));
    test.round.FindMech<PagesMech>()->page = 1;
    test.api.OnCurrentPageChange();
    balance.ReactOnProgressionPageChanged(tiles);
    // The count is made afresh for the new page, where only the tile at (3,0) lies.
    EXPECT_EQ(balance.CurrentCount(), 1);
    balance.OnTileLeftActivePage(*tiles[2]);
    // The count is already at zero and must not go below it.
    EXPECT_THROW(balance.OnTileLeftActivePage(*tiles[2]), M3Exception);
    balance.Load(0);
    // With 0 asked for, even an addition this large does not complete it.
    EXPECT_FALSE(balance.IsCompleteWithAddition(std::numeric_limits<int>::max() - 1));
}

// --- Cells

struct HidingMech final : BaseMech, ICellsHidingMech {
    static constexpr int ID = MechId::JAM;
    std::vector<BoardCell*> cells;
    void Load(Level&) override {
        // Two cells of the first page and one of the second, so that uncovering can be tried on
        // and off the current page.
        for (const GridCell pos : {GridCell{0, 1}, {1, 0}, {2, 1}}) cells.push_back(Api().GetBoardCell(pos));
    }
    std::span<BoardCell* const> EnumerateHiddenCells() const override { return cells; }
};

std::string Walk(const CellSet& cells) {
    std::string text;
    for (const BoardCell& cell : cells) text += cell.Text();
    return text;
}

TEST_F(MechApiTest, ACellUncoveredLaterTakesTheLastHole) {
    TestRound test(TALL_LEVEL, RegistryWith<HidingMech, PagesMech, PageMech>());
    MechApi& api = test.api;
    EXPECT_EQ(Walk(api.ActivePageBoardCells()), "(0,0)(0,1)(0,2)(1,0)(1,1)(1,2)");
    EXPECT_EQ(Walk(api.ActivePageEnabledBoardCells()), "(0,0)(0,1)(0,2)(1,0)(1,1)");
    EXPECT_EQ(Walk(api.UnhiddenCells()), "(0,0)(0,2)(1,1)");
    api.OnUnhideCell(test.Cell(0, 1));
    // The hidden cells (0,1) and (1,0) left holes in that order. The cell uncovered now goes into
    // the last hole, that of (1,0), and not back to its own place.
    EXPECT_EQ(Walk(api.UnhiddenCells()), "(0,0)(0,2)(0,1)(1,1)");
    api.OnUnhideCell(test.Cell(2, 1));
    EXPECT_TRUE(api.IsCellHidden(test.Cell(2, 1))) << "it lies on the next page";

    test.round.FindMech<PagesMech>()->page = 1;
    api.OnCurrentPageChange();
    EXPECT_EQ(Heard(), "page ");
    // The new page is walked in plain order again. (2,1) is among its cells although HidingMech
    // still lists it, so the uncovering from the page before was kept.
    EXPECT_EQ(Walk(api.UnhiddenCells()), "(2,0)(2,1)(2,2)(3,0)(3,1)(3,2)");
    // Cells off the current page count as hidden, covered or not.
    EXPECT_TRUE(api.IsCellHidden(test.Cell(0, 0)));

    Tile& tile = api.SimpleTileMech().CreateTile(true, 1);
    // Created but not yet put on the board, so there is nothing to see.
    EXPECT_FALSE(api.TestTileIsVisible(tile));
    api.AddTileOnBoard(tile);
    tile.Move(GridPoint{-1, 0});
    EXPECT_TRUE(api.TestTileIsVisible(tile)) << "it comes in from above";
    tile.Move(GridPoint{0.4f, 0});
    EXPECT_FALSE(api.TestTileIsVisible(tile));
}

struct RobotLikeMech final : BaseMech, IFixTilesInCellPossibilityReactMech, IMoveTilesAtCellPossibilityReactMech {
    static constexpr int ID = MechId::ROBOT;
    int ReactOnFixTilesInCellAffectedPriority() const override { return FixPossibilityPriority::ROBOT; }
    void ReactOnFixTilesInCellAffected(BoardCell&) override { Hear("robot:fix"); }
    void ReactOnTileMovingAtCellAffected(BoardCell&) override { Hear("robot:move"); }
    void ReactOnTileMovingAtCellAffectedEx(BoardCell&) override { Hear("robot:ex"); }
};

struct GeneratorLikeMech final : BaseMech, IGeneratorMech, IFixTilesInCellPossibilityReactMech {
    static constexpr int ID = MechId::GENERATOR;
    int ReactOnFixTilesInCellAffectedPriority() const override { return FixPossibilityPriority::GENERATOR; }
    void ReactOnFixTilesInCellAffected(BoardCell& cell) override { Hear("generator:fix" + cell.Text()); }
};

struct GravityLikeMech final : BaseMech, IGravityMech {
    static constexpr int ID = MechId::GRAVITY;
    void ReactOnMovingToCellAffected(BoardCell&) override { Hear("to"); }
    void ReactOnMovingFromCellAffected(BoardCell&) override { Hear("from"); }
    void ResolveRoutesForCell(BoardCell&) override { Hear("routes"); }
    void UpdateStateInCell(BoardCell& cell) override { Hear(cell.Text()); }
    void ReactOnTileMovingAffected(Tile&) override { Hear("tile"); }
};

TEST_F(MechApiTest, WakesOthersWhenTheLastLockGoes) {
    TestRound test({}, RegistryWith<RobotLikeMech, GeneratorLikeMech, GravityLikeMech>());
    BoardCell& cell = test.Cell(1, 1);
    MechApi& api = test.api;
    // Two locks of different kinds on one cell, so that one can go while the other still holds.
    api.AddCellLock(cell);
    api.AddTemporaryCellLock(cell, 10);
    EXPECT_FALSE(api.AllowsFixTilesInCell(cell, false, false));
    EXPECT_TRUE(api.AllowsFixTilesInCell(cell, true, false));
    api.RemoveCellLock(cell);
    // The temporary lock still holds, so only the Ex call comes; it is made at each release, the
    // others when the last lock goes.
    EXPECT_EQ(Heard(), "robot:ex ");
    test.round.Update(10);
    // Among the mechs told of fixing, the robot comes before the generator by priority; gravity
    // follows, and then the news of moving.
    EXPECT_EQ(Heard(), "robot:fix generator:fix(1,1) to from robot:move robot:ex ");
    // A lock of no length leaves no count behind.
    api.AddTemporaryCellLock(cell, 0);
    EXPECT_EQ(cell.tileFixLockCount + cell.tileMovingLockCount, 0);
    Heard();

    api.OnCellTileSlotUnoccupied(test.Cell(0, 0));
    // A freed slot also has gravity look at the neighbours in play, here (0,1) and (1,0), because
    // their tiles may now have somewhere to go.
    EXPECT_EQ(Heard(), "routes from to robot:fix generator:fix(0,0) (0,1) (1,0) ");

    Tile& tile = test.Put(0, 0);
    Heard();
    api.AddTileMovingLock(tile);
    // With true the release is not told to gravity; the same release without it below gives
    // "tile".
    api.RemoveTileMovingLock(tile, true);
    EXPECT_EQ(Heard(), "");
    api.AddTileMovingLock(tile);
    api.RemoveTileMovingLock(tile);
    EXPECT_EQ(Heard(), "tile ");
}

TEST_F(MechApiTest, TellsWhoLocksACellThatIsWatched) {
    TestRound test;
    std::string log;
    const int sink = Base::Log::AddSink([&](const Base::LogEntry& entry) { log += entry.text; });
    // Only locks on this cell are logged, so the one on (0,0) leaves the log empty.
    test.api.lockTracedCell = &test.Cell(1, 2);
    test.api.AddTileMovingLockToCell(test.Cell(0, 0));
    EXPECT_EQ(log, "");
    test.api.AddTileMovingLockToCell(test.Cell(1, 2));
    Base::Log::RemoveSink(sink);
    EXPECT_NE(log.find("0ms (1,2) tile fix locks: 0, tile moving locks: 1"), std::string::npos);
}

/// A cover: hides the tile of its cell when the level loads.
struct CoverMech final : BaseMech, ITileFixStateReactMech, ITileKillListenMech {
    static constexpr int ID = MechId::BOX;
    Tile* hidden = nullptr;
    int TryPostLoad(Level&) override {
        for (const GridCell pos : {GridCell{0, 0}, {1, 1}}) {
            Tile& tile = Api().SimpleTileMech().CreateTile(false, 0);
            Api().LoadTileInCell(tile, pos);
            // The first tile, at (0,0), is kept in hidden and hidden; the second, at (1,1), finds
            // that pointer set and is killed.
            if (hidden) Api().KillTile(tile);
            else Api().HideTile(*(hidden = &tile));
        }
        return LevelLoadingResultCode::OK;
    }
    void OnTileFixedInCell(Tile&, BoardCell& cell) override { Hear("+" + cell.Text()); }
    void OnTileUnfixedFromCell(Tile&, BoardCell& cell) override { Hear("-" + cell.Text()); }
    void OnBeforeTileKill(Tile&, bool) override { Hear("kill"); }
};

TEST_F(MechApiTest, HiddenTilesLeaveTheirCellsAtTheStartAndNothingIsHeardBefore) {
    TestRound test({}, RegistryWith<CoverMech>());
    test.HoldTiles();
    // Fixing both tiles and killing one happened during loading, where listeners are not called.
    // The hidden tile leaves its cell only at the start, and that is heard.
    EXPECT_EQ(Heard(), "-(0,0) ");
    MechApi& api = test.api;
    Tile& tile = *test.round.FindMech<CoverMech>()->hidden;
    EXPECT_EQ(test.Cell(0, 0).fixedTile, nullptr);
    EXPECT_TRUE(api.CellsHidingTiles().Contains(test.Cell(0, 0)));
    EXPECT_EQ(api.HiddenUncoloredTiles(), std::vector{&tile});
    EXPECT_TRUE(api.UnfixedTiles().empty());
    EXPECT_TRUE(api.BoardTiles().empty());

    api.RevealTile(tile, test.Cell(0, 0), true, false);
    EXPECT_EQ(Heard(), "+(0,0) ");
    EXPECT_TRUE(api.CellsHidingTiles().IsEmpty() && api.HiddenUncoloredTiles().empty());
    EXPECT_EQ(api.BoardTiles().size(), 1u);
}

TEST_F(MechApiTest, FindsTheMostCommonColor) {
    TestRound test;
    test.HoldTiles();
    // Alternates the two colors, giving three tiles of each with no equal ones side by side.
    for (int col = 0; col < 3; ++col) {
        test.Put(col % 2, col, 5);
        test.Put(1 - col % 2, col, 2);
    }
    // Three against three: the tie goes to 2, although a 5 was put first and lies in the first
    // cell.
    EXPECT_EQ(test.api.GetMostCommonTileColorIdOnBoard(), 2);
    test.Cell(1, 0).fixedTile->colorLockCount = 1;
    // A tile with a locked color is not counted, which leaves two against three. With all of them
    // locked, the answer below is 0.
    EXPECT_EQ(test.api.GetMostCommonTileColorIdOnBoard(), 5);
    for (Tile* tile : test.api.BoardTiles()) tile->colorLockCount = 1;
    EXPECT_EQ(test.api.GetMostCommonTileColorIdOnBoard(), 0);
}

TEST_F(MechApiTest, NodesKnowTheCellsOfAnAreaAroundThem) {
    const auto code = [](std::vector<GridCell> area) {
        return GetDotCodeInArea([&](GridCell cell) { return std::ranges::count(area, cell) > 0; }, {1, 1});
    };
    // The node (1,1) touches four cells, each with its own bit. (0,0) and (1,1) together give 1 +
    // 8; (0,1) and (1,0) give 2 + 4, and (2,2) adds nothing because it does not touch the node.
    EXPECT_EQ(code({{0, 0}, {1, 1}}), 9);
    EXPECT_EQ(code({{0, 1}, {1, 0}, {2, 2}}), 6);
}

TEST_F(MechApiTest, CellsKnowTheirNeighboursInTheOrderOfTheRules) {
    TestRound test({.rows = {"...", "..."}});
    const auto text = [](const NearCells& cells) {
        std::string joined;
        for (const BoardCell* cell : cells) joined += cell ? cell->Text() : "-";
        return joined;
    };
    EXPECT_EQ(text(test.Cell(0, 0).EnumerateAdjCells()), "(0,1)(1,0)");
    EXPECT_EQ(text(test.Cell(0, 0).EnumerateAdjCells(false, true)), "-(0,1)-(1,0)");
    EXPECT_EQ(text(test.Cell(0, 0).EnumerateAroundCells(true)), "(0,0)(0,1)(1,0)(1,1)");
    // The order is left, right, up, down, then the diagonals, upper before lower and left before
    // right. The second flag keeps a null for each neighbour off the board, so a place in the list
    // always means the same direction.
    EXPECT_EQ(text(test.Cell(1, 1).EnumerateAroundCells(false, true)), "(1,0)(1,2)(0,1)-(0,0)(0,2)--");
    // A diagonal is no direction for this call, which then gives back the cell itself and not
    // (1,1).
    EXPECT_EQ(test.Cell(0, 0).GetAdjCell(GridDir::DOWN_RIGHT), &test.Cell(0, 0));
    for (const GridCell pos : {GridCell{-1, 0}, {0, -1}, {2, 0}, {0, 3}})
        EXPECT_EQ(test.api.GetBoardCell(pos), nullptr);
}

} // namespace
} // namespace Quillmont::Match3::Testing
