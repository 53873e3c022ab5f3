/*
 * Takes rounds through loading, starting, passing time, snapshots and clearing. Mechs written here
 * replace rows of the registry and either answer the round in a set way or append words to the
 * shared string heard, which the tests then compare whole, so that order counts as much as
 * content. Some tests build a LevelRound by hand to see how Load fails; the others use TestRound,
 * which has already loaded its level. A round must be cleared before it can load again.
 */
#include "TestRound.h"
#include "engine/rules/RoundDigest.h"
#include "engine/rules/RoundState.h"

namespace Quillmont::Match3::Testing {
namespace {

/// What the mechs of a test tell, in order. Cleared by the fixture.
std::string heard;

struct LevelRoundTest : testing::Test {
    LevelRoundTest() { heard.clear(); }
};

/// Answers its post-load question with the codes given, then with OK.
struct SlowMech final : BaseMech {
    static constexpr int ID = MechId::ICE;
    static inline int notReadyCount = 0;
    static inline int lastCode = 0;
    // Copied from the static when the mech is constructed, so the static has to be set before the
    // round makes its mechs.
    int left = notReadyCount;
    // With left at 2 the answers are NOT_READY, NOT_READY and then lastCode.
    int TryPostLoad(Level&) override { return left-- > 0 ? LevelLoadingResultCode::NOT_READY : lastCode; }
};

int LoadSlowly(LevelRound& round, int notReadyCount, int lastCode = 0) {
    Base::Log::SetConsole(false);
    SlowMech::notReadyCount = notReadyCount;
    SlowMech::lastCode = lastCode;
    // Static, so that the level outlives this call: the caller goes on using the round that was
    // loaded from it. The next call replaces it.
    static std::unique_ptr<Level> level;
    level = TestLevel().Make();
    return round.Load(*level);
}

TEST_F(LevelRoundTest, AsksMechsAgainUntilTheyAreReadyButNotForever) {
    const auto registry = RegistryWith<SlowMech>();
    LevelRound round(registry);
    std::vector<std::string> lines;
    const int sink = Base::Log::AddSink([&](const Base::LogEntry& entry) { lines.push_back(entry.text); });
    EXPECT_EQ(LoadSlowly(round, 2), LevelLoadingResultCode::OK);
    // The sink writes into the local lines, so it has to go before they do, and before the later
    // loads log more.
    Base::Log::RemoveSink(sink);
    // Two refusals make two passes with a skipped mech; the third pass starts, finds the mech
    // ready and skips nothing.
    EXPECT_EQ(lines, (std::vector<std::string>{"Post Load Loop start...", "Post Load skipped for mech: ice",
                                               "Post Load Loop start...", "Post Load skipped for mech: ice",
                                               "Post Load Loop start..."}));
    EXPECT_THROW(LoadSlowly(round, 0), M3Exception) << "the round is not clear";

    // 99 passes are allowed; the hundredth fails even when it ends the work.
    const std::pair<int, int> answers[] = {{98, LevelLoadingResultCode::OK}, {99, 2}, {1000, 2}};
    for (const auto& [notReadyCount, code] : answers) {
        round.Clear();
        EXPECT_EQ(LoadSlowly(round, notReadyCount), code) << notReadyCount;
    }
    // The last load failed, and such a round takes no input.
    EXPECT_FALSE(round.TryTriggerInputAction({}));
    round.Clear();
    // A code other than NOT_READY ends the load and comes back from Load as the mech gave it.
    EXPECT_EQ(LoadSlowly(round, 1, LevelLoadingResultCode::NO_ROUND_GOALS), 103);
}

template<int Number, int Order>
struct StartingMech final : BaseMech {
    static constexpr int ID = Number;
    int StartOrder() const override { return Order; }
    void Start() override { heard += std::string(Name()) + " "; }
};

TEST_F(LevelRoundTest, StartsMechsByTheirOrderAndThenByTheRegistry) {
    TestRound test({}, RegistryWith<StartingMech<MechId::BOOK, 5>, StartingMech<MechId::CHAIN, 0>,
                                    StartingMech<MechId::ICE, 5>, StartingMech<MechId::TV, -1>>());
    // Order -1 puts tv first and 0 puts chain second; book and ice share 5, so their rows in the
    // registry decide.
    EXPECT_EQ(heard, "tv chain book ice ");
}

struct TickingMech final : BaseMech, IUpdatableMech {
    static constexpr int ID = MechId::ICE;
    void Update(int deltaTime) override {
        heard += Base::Format("{0}tick{1} ", Api().LevelRoundPassedTime(), deltaTime);
    }
};

TEST_F(LevelRoundTest, RunsTheTasksOfAMillisecondBeforeItsTick) {
    TestRound test({}, RegistryWith<TickingMech>());
    // Neither zero nor negative time moves the clock.
    test.round.Update(0);
    test.round.Update(-5);
    EXPECT_EQ(test.round.PassedTime(), 0);
    test.api.ScheduleAction(20, [] { heard += "task "; });
    test.round.Update(9);
    EXPECT_EQ(heard, "");
    // The clock goes from 9 to 25 and passes 10 and 20. The task is due at 20 and runs before the
    // tick of 20; the 5 ms left over make no tick yet.
    test.round.Update(16);
    EXPECT_EQ(heard, "10tick10 task 20tick10 ");
    EXPECT_EQ(test.round.PassedTime(), 25);
}

// Takes the row of the input mech without implementing IBaseInputMech, so the round has a mech of
// that id but none of that type.
struct NoInputMech final : BaseMech {
    static constexpr int ID = MechId::INPUT;
};

std::string LoadError(const TestLevel& level, const std::vector<MechDescriptor>& registry) {
    // Declared before the round, so that it is destroyed after it.
    const auto loaded = level.Make();
    LevelRound round(registry);
    try {
        round.Load(*loaded);
    } catch (const M3Exception& error) {
        return error.what();
    }
    return "";
}

TEST_F(LevelRoundTest, RefusesALevelWhoseMechsAreNotThere) {
    EXPECT_EQ(LoadError({}, RegistryWith<NoInputMech>()),
              "M3 Error! [LevelRound] mech of IBaseInputMech type required!");
    auto registry = RegistryWith<>();
    // The row keeps its id and name but has no mech to make, so the portal block of the level
    // below cannot be served.
    for (MechDescriptor& row : registry)
        if (row.id == MechId::PORTAL) row.mech = nullptr;
    TestLevel level;
    level.blocks = {R"({"id":"portal","reqVer":26,"data":"{}"})"};
    EXPECT_EQ(LoadError(level, registry), "M3 Error! [LevelRound] mech is not supported: portal");
}

TEST_F(LevelRoundTest, ASnapshotBringsEverythingBackToItsPlace) {
    TestRound test;
    MechApi& api = test.api;
    for (int i = 0; i < 9; ++i) test.Put(2 - i / 3, i % 3, i % 5 + 1); // from below, so that nothing falls
    test.round.Update(33);
    // Draws its moves from the random generator of the round itself. Repeated plays can therefore
    // end in the same digest only if the snapshot brings the generator back too.
    const auto play = [&] {
        for (int i = 0; i < 20; ++i) {
            BoardCell& cell = test.Cell(api.Random().GetInt(3), api.Random().GetInt(3));
            if (cell.fixedTile) api.KillTile(*cell.fixedTile);
            else if (api.AllowsFixTilesInCell(cell, false, false))
                test.Put(cell.Pos().row, cell.Pos().col, api.Random().GetInt(1, 5));
            test.round.Update(7);
        }
        test.Settle();
        return GetRoundDigest(api);
    };
    // SaveState needs a round at rest; the end of this test shows it throwing otherwise.
    test.Settle();
    const auto state = test.round.SaveState();
    const std::uint64_t digest = GetRoundDigest(api);
    Tile* const tile = test.Cell(1, 1).fixedTile;
    const std::uint64_t afterwards = play();
    EXPECT_NE(afterwards, digest);
    // Three times, because loading a state must not use it up, and each play changes the round
    // again.
    for (int i = 0; i < 3; ++i) {
        test.round.LoadState(*state);
        EXPECT_EQ(GetRoundDigest(api), digest);
        // The very same object is back in the cell, not an equal tile at another address.
        EXPECT_EQ(test.Cell(1, 1).fixedTile, tile);
        EXPECT_EQ(FindFaultsAtRest(api), "");
        EXPECT_EQ(play(), afterwards);
    }
    // The lock waits 10 ms for its end, which is enough for the round not to be at rest.
    api.AddTemporaryCellLock(test.Cell(0, 0), 10);
    EXPECT_NE(FindFaultsAtRest(api), "");
    EXPECT_THROW(test.round.SaveState(), M3Exception);
}

/// Tiles in cells, in the air, off the board and hidden must all be back in their pools after a round.
TEST_F(LevelRoundTest, LoadsAThousandTimesWithoutGrowing) {
    Base::Log::SetConsole(false);
    const auto registry = RegistryWith<>();
    LevelRound round(registry);
    std::set<const Tile*> tiles;
    for (int i = 0; i < 1000; ++i) {
        const auto level = TestLevel().Make();
        ASSERT_EQ(round.Load(*level), LevelLoadingResultCode::OK);
        MechApi& api = round.Api();
        for (BoardCell& cell : api.BoardCells()) {
            Tile& tile = api.SimpleTileMech().CreateTile(true, 1);
            // Kept by address over all rounds, so the set grows whenever a pool hands out a tile
            // it has not handed out before.
            tiles.insert(&tile);
            // Cell 0 leaves its tile off the board, cell 1 in the air, cell 2 hidden and cell 3
            // killed; the others rest in their cells.
            if (cell.Index() == 0) continue;
            api.AddTileOnBoard(tile);
            if (cell.Index() > 1) api.FixTileInCell(tile, cell);
            if (cell.Index() == 2) api.HideTile(tile);
            if (cell.Index() == 3) api.KillTile(tile);
            // Runs longer than the 50 ms below, so that Clear meets tasks still waiting.
            api.AddTemporaryCellLock(cell, 100 + i);
        }
        // Ids begin at 1 again in each round, and tile 1 never got on the board.
        ASSERT_EQ(api.BoardTiles().front()->Id(), 2);
        round.Update(50);
        round.Clear();
    }
    // The tile killed at cell 3 is handed out again at cell 4, so nine creations need eight
    // places.
    EXPECT_EQ(tiles.size(), 8u) << "one of nine was killed in time to be used again";
}

} // namespace
} // namespace Quillmont::Match3::Testing
