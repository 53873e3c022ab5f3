/*
 * Loads small levels written inline, hits single cells of blockers that span several cells, and
 * checks how far each object has worn down, what the goal has counted and when the cells are given
 * back. HitCell takes row, column, strength, colour and a source number; many tests turn on the
 * source, which some blockers count once until the board rests while others count every hit.
 * Update moves the clock by exact milliseconds, so a check just before and just after a deadline
 * pins it. Cells in the level blocks are numbered row by row from 0.
 */
#include "engine/mechs/ElementTest.h"
#include "engine/mechs/blockers/BulbMech.h"
#include "engine/mechs/blockers/DonutBoxMech.h"
#include "engine/mechs/blockers/IceCreamMech.h"
#include "engine/mechs/blockers/LianaMech.h"
#include "engine/mechs/blockers/RulerMech.h"
#include "engine/mechs/blockers/SafeMech.h"
#include "engine/mechs/blockers/TowelMech.h"
#include "engine/rules/RoundState.h"
#include <numeric>

using namespace Quillmont;
using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

namespace {

constexpr int NOBODY = 0, FIRST = 1, SECOND = 2, THIRD = 3;

/// Hits that follow belong together: the board does not come to rest between them.
void KeepBusy(TestRound& test) {
    // The action does nothing; being due in 10 ms it counts as unrest, so sources already counted
    // are not forgotten between the hits.
    test.api.ScheduleAction(10, [] {});
}

// Adds up the jets that the object asks for over all its cells. The cells need not get equal
// shares: a safe of level 3 has three jets for four cells.
int JetCounts(const SquareObject& object) {
    return std::accumulate(object.jetCounts.begin(), object.jetCounts.end(), 0);
}

/// Writes down what happens to rulers or towels, each with its time.
template<class M, class Object>
class RollTrace final : public IRollingListener<Object> {
public:
    // The trace registers itself here, so it has to exist before the first hit or the start at
    // time 0 is missed. It takes over the mech's only listener field.
    explicit RollTrace(TestRound& test) : _api(test.api) { test.round.FindMech<M>()->listener = this; }
    std::string text;

private:
    void Write(const char* event) {
        text += (text.empty() ? "" : " ") + Base::ToText(_api.LevelRoundPassedTime()) + event;
    }
    void OnReducingStepDone(Object&) override { Write("step"); }
    void OnRemoved(Object&) override { Write("gone"); }
    void OnReducingStarted(Object&) override { Write("start"); }
    void OnReducingStopped(Object&) override { Write("stop"); }
    MechApi& _api;
};
using RulerTrace = RollTrace<RulerMech, Ruler>;
using TowelTrace = RollTrace<TowelMech, Towel>;

} // namespace

TEST(Safe, OpensByOneLevelForEachBoost) {
    // Cell 3 is (1,0), and the safe takes the square of four cells from there to (2,1).
    TestRound test({.rows = {"...", "...", "..."},
                    .blocks = {Goals(MechId::SAFE, 1), TestLevel::Block("safe", 71, R"({"safes":[{"p":3,"l":3}]})")}});
    const Safe& safe = *test.round.FindMech<SafeMech>()->Objects().front();
    EXPECT_EQ(safe.JetCountAt(test.Cell(1, 0)) + safe.JetCountAt(test.Cell(1, 1)), 2);
    EXPECT_EQ(JetCounts(safe), 3);
    KeepBusy(test);
    // A weak hit does nothing to a safe and does not use up its source either: the strong hit from
    // FIRST right after it still counts.
    HitCell(test, 1, 0, WEAK, 0, FIRST);
    EXPECT_EQ(safe.level, 3);
    HitCell(test, 1, 0, STRONG, 0, FIRST);
    HitCell(test, 2, 1, STRONG, 0, FIRST);
    EXPECT_EQ(safe.level, 2) << "one boost, one level";
    test.Settle();
    // The board has rested, so FIRST is forgotten and may take another level, 2 to 1.
    HitCell(test, 2, 0, STRONG, 0, FIRST);
    EXPECT_EQ(safe.level, 1) << "after a rest all counts afresh";
    HitCell(test, 2, 1, STRONG, 0, NOBODY);
    EXPECT_EQ(GoalCount(test), 1);
    EXPECT_FALSE(test.Cell(1, 0).Find<Safe>());
    // The safe has left its cells and the goal has counted it at once, but the cell keeps its lock
    // against tiles: it is still there 2999 ms later.
    test.round.Update(2999);
    EXPECT_EQ(test.Cell(1, 0).tileFixLockCount, 1);
    ExpectRest(test);
}

TEST(Safe, MustBeThereWhenTheGoalAsksForIt) {
    const auto registry = RegistryWith<>();
    LevelRound round(registry);
    const auto level =
        TestLevel{.blocks = {Goals(MechId::SAFE, 2), TestLevel::Block("safe", 71, R"({"safes":[{"p":3,"l":1}]})")}}
            .Make();
    // A goal that asks for 2 safes where 1 stands is reported by Load as a result code. A safe
    // that does not fit the board is refused sooner, by an exception while the level is made.
    EXPECT_EQ(round.Load(*level), LevelLoadingResultCode::NOT_ENOUGH_SAFES);
    EXPECT_THROW(TestLevel{.blocks = {TestLevel::Block("safe", 71, R"({"safes":[{"p":2,"l":1}]})")}}.Make(),
                 M3Exception)
        << "it would leave the board";
}

TEST(DonutBox, GivesNineDonuts) {
    // Of the 11 donuts allowed, 9 sit in the box and 1 lies in cell 10, which is (2,2), so one
    // more may be generated.
    TestRound test(
        {.rows = {"....", "....", "...."},
         .blocks = {Goals(MechId::DONUT_BOX, 11),
                    TestLevel::Block("donut-box", 73, R"({"boxes":[{"p":4,"l":2}],"maxTotal":11,"donuts":[10]})")}});
    DonutBoxMech& donuts = *test.round.FindMech<DonutBoxMech>();
    const DonutBox& box = *donuts.Objects().front();
    EXPECT_EQ(JetCounts(box), 9);
    KeepBusy(test);
    // The box starts at level 2. The first hit opens it and the second, from the same source, is
    // ignored, so all nine donuts are still inside.
    HitCell(test, 1, 0, WEAK, 0, FIRST);
    HitCell(test, 2, 0, WEAK, 0, FIRST);
    EXPECT_EQ(box.level, 1);
    EXPECT_EQ(box.donutCount, 9) << "what opens the box takes nothing out";
    // An open box no longer looks at sources: two hits from SECOND take 9 to 7, and seven more
    // empty it.
    HitCell(test, 1, 0, WEAK, 0, SECOND);
    HitCell(test, 1, 1, WEAK, 0, SECOND);
    EXPECT_EQ(box.donutCount, 7) << "from then on every hit counts";
    for (int i = 0; i < 7; ++i) HitCell(test, 1, 1, STRONG, 0, SECOND);
    EXPECT_EQ(GoalCount(test), 9);
    EXPECT_TRUE(donuts.Objects().empty());
    HitCell(test, 2, 2, WEAK);
    EXPECT_EQ(GoalCount(test), 10);
    TileGenerationSource& source = donuts.GetOwnTileGenerationSource(1);
    EXPECT_TRUE(source.IsEnabledForGeneratorMech(true));
    // Creating the tile uses up the total, 9 + 1 + 1 = 11, and releasing it does not enable the
    // source again.
    test.api.ReleaseTile(source.CreateTile());
    EXPECT_FALSE(source.IsEnabledForGeneratorMech(true)) << "eleven in all";
    ExpectRest(test);
}

TEST(IceCream, GivesEachMatchACupOfItsColour) {
    TestRound test({.rows = {"...", "...", "..."},
                    .blocks = {Goals(MechId::ICE_CREAM, 6),
                               TestLevel::Block("ice-cream", 82, R"({"stands":[{"p":3,"clrs":[1,2,1,3,4,0]}]})")}});
    const IceCreamStand& stand = *test.round.FindMech<IceCreamMech>()->Objects().front();
    const auto cups = [&] {
        std::string text;
        for (const auto& socket : stand.sockets) text += socket.isFilled ? '#' : '-';
        return text;
    };
    EXPECT_EQ(JetCounts(stand), 6);
    // Both cells are hit by the same match, so one cup goes, the first of colour 1. The next match
    // of that colour finds socket 0 empty and takes socket 2.
    HitCell(test, 1, 0, WEAK, 1, FIRST);
    HitCell(test, 1, 1, WEAK, 1, FIRST);
    EXPECT_EQ(cups(), "-#####");
    HitCell(test, 1, 0, WEAK, 1, SECOND);
    EXPECT_EQ(cups(), "-#-###");
    // A strong hit needs no colour but shares the memory of sources with the matches: SECOND has
    // had its cup, THIRD has not.
    HitCell(test, 1, 0, STRONG, 0, SECOND);
    EXPECT_EQ(stand.FilledSocketCount(), 4) << "the same source again";
    HitCell(test, 1, 0, STRONG, 0, THIRD);
    EXPECT_EQ(stand.FilledSocketCount(), 3);
    // Clearing one covered cell clears the whole stand. The 3 cups left are counted at once, 3 + 3
    // = 6, though the tile slot stays taken for 1000 ms.
    test.api.FindMech<IceCreamMech>()->UnoccupyCellTileSlot(test.Cell(2, 1));
    EXPECT_EQ(GoalCount(test), 6);
    test.round.Update(999);
    EXPECT_TRUE(test.api.TestCellTileSlotOccupied(test.Cell(2, 1)));
    test.round.Update(1);
    EXPECT_FALSE(test.api.TestCellTileSlotOccupied(test.Cell(2, 1)));
    ExpectRest(test);
}

TEST(Ruler, RollsUpByACellForEachSource) {
    // A ruler of length n needs n - 1 hits, since its last cell goes together with the final step:
    // length 3 steps at 144 and 218 and is gone at 218. Hits from one source count once, and the
    // second hit on length 2 has nothing left to take.
    const struct {
        int length;
        std::vector<int> sources;
        const char* events;
    } CASES[] = {{3, {FIRST}, "0start 144step 144stop"},
                 {3, {FIRST, FIRST}, "0start 144step 144stop"},
                 {3, {FIRST, SECOND}, "0start 144step 218step 218gone"},
                 {4, {FIRST, SECOND, THIRD}, "0start 144step 227step 301step 301gone"},
                 {2, {NOBODY, NOBODY}, "0start 134step 134gone"}};
    for (const auto& [length, sources, events] : CASES) {
        // Cell 4 is the right end of the row and the ruler runs left from it, so the hit cell
        // (0,3) is covered at every length used here.
        TestRound test(
            {.rows = {"....."},
             .blocks = {
                 Goals(MechId::RULER, 1),
                 TestLevel::Block("ruler", 55, Base::Format(R"({{"rulers":[{{"p":4,"d":3,"l":{0}}}]}})", length))}});
        RulerTrace trace(test);
        for (const int source : sources) HitCell(test, 0, 3, WEAK, 0, source);
        ExpectRest(test);
        EXPECT_EQ(trace.text, events);
        const RulerMech& rulers = *test.round.FindMech<RulerMech>();
        // The goal counts a ruler once it is gone, while the accurate progress counts steps, 2 for
        // length 3.
        EXPECT_EQ(GoalCount(test), rulers.Objects().empty() ? 1 : 0);
        EXPECT_EQ(rulers.GetAccurateRoundGoalProgress(0)->TotalCount(), length - 1);
    }
}

TEST(Ruler, LosesOneCellToALineThatRunsAlongIt) {
    // The ruler lies on columns 5 to 2. The line fires along the row from column 0 and reaches
    // several of its cells, but that is one blow: 4 becomes 3.
    TestRound test(
        {.rows = {"......"}, .blocks = {TestLevel::Block("ruler", 55, R"({"rulers":[{"p":5,"d":3,"l":4}]})")}});
    IBoostTileMech& lines = *test.api.LineMech();
    Tile& line = lines.CreateTileWithOrient(GridOrient::HOR);
    test.api.AddTileOnBoard(line);
    test.api.FixTileInCell(line, test.Cell(0, 0));
    EXPECT_TRUE(test.round.TryTriggerInputAction({.id = InputActionId::BOOST_TILE_TRIGGER, .pos = {0, 0}}));
    ExpectRest(test);
    EXPECT_EQ(test.round.FindMech<RulerMech>()->Objects().front()->Length(), 3);
}

TEST(Towel, RollsUpForItsColourAndForBoosts) {
    // Unlike a ruler, a towel needs a hit for each cell. Length 2 rolls once at 197 and its last
    // cell then goes without a step; length 1 is gone at time 0 with no start. FIRST hits weakly
    // in the towel's colour and SECOND strongly, so both ways add up.
    const struct {
        int length;
        std::vector<int> sources;
        const char* events;
    } CASES[] = {{3, {FIRST}, "0start 197step 197stop"},
                 {2, {FIRST, SECOND}, "0start 197step 197stop 197gone"},
                 {3, {FIRST, SECOND}, "0start 197step 364step 364stop"},
                 {1, {FIRST}, "0gone"}};
    for (const auto& [length, sources, events] : CASES) {
        TestRound test(
            {.rows = {"....."},
             .blocks = {Goals(MechId::TOWEL, 1),
                        TestLevel::Block("towel", 68,
                                         Base::Format(R"({{"towels":[{{"p":0,"d":1,"l":{0},"c":2}}]}})", length))}});
        TowelTrace trace(test);
        HitCell(test, 0, 0, WEAK, 1, THIRD);
        EXPECT_EQ(trace.text, "") << "another colour";
        for (const int source : sources) HitCell(test, 0, 0, source == FIRST ? WEAK : STRONG, 2, source);
        ExpectRest(test);
        EXPECT_EQ(trace.text, events);
        const TowelMech& towels = *test.round.FindMech<TowelMech>();
        EXPECT_EQ(GoalCount(test), towels.Objects().empty() ? 1 : 0);
        // Progress counts cells here, so it equals the number of hits that told even while the
        // towel is still there.
        EXPECT_EQ(towels.GetAccurateRoundGoalProgress(0)->CurrentCount(), static_cast<int>(sources.size()));
    }
}

TEST(Towel, LeavesWithItsPage) {
    TestRound test(
        {.rows = {"...."}, .blocks = {TestLevel::Block("towel", 68, R"({"towels":[{"p":0,"d":1,"l":4}]})")}});
    TowelMech& towels = *test.round.FindMech<TowelMech>();
    const Towel& towel = *towels.Objects().front();
    EXPECT_FALSE(towels.FindColorGroupObjectAtCell(test.Cell(0, 0))) << "its colour was drawn";
    // Each call takes one cell, 4 to 2, and from then on the towel ignores the strong hit. The
    // page change below ends that state, and the same hit takes 2 to 1.
    for (int col = 0; col < 2; ++col) towels.UnoccupyCellTileSlot(test.Cell(0, col));
    HitCell(test, 0, 0, STRONG, 0, FIRST);
    ExpectRest(test);
    EXPECT_EQ(towel.Length(), 2) << "on its way out nothing else harms it";
    towels.ReactOnProgressionPageChanged();
    HitCell(test, 0, 0, STRONG, 0, FIRST);
    ExpectRest(test);
    EXPECT_EQ(towel.Length(), 1);
}

TEST(Liana, GoesWithItsFirstOpenFlower) {
    TestRound test({.rows = {"....."},
                    .blocks = {Goals(MechId::LIANA, 1),
                               TestLevel::Block("liana", 69,
                                                R"({"lianas":[{"f":[{"p":0,"l":3},{"p":1,"l":2},{"p":2,"l":3},)"
                                                R"({"p":3,"l":3},{"p":4,"l":1}]}]})")}});
    // Flowers keep their own counts, so one source can harm two of them. Column 1 goes from 2 to 1
    // here and opens with the strong hit below; column 4 is hit when the liana is already going,
    // so the goal still counts one.
    HitCell(test, 0, 0, WEAK, 0, FIRST);
    HitCell(test, 0, 1, WEAK, 0, FIRST);
    EXPECT_EQ(GoalCount(test), 0);
    HitCell(test, 0, 1, STRONG);
    HitCell(test, 0, 4, STRONG);
    EXPECT_EQ(GoalCount(test), 1);
    std::string closed;
    // Adding up the times: the flowers stay for 900 ms and leave locked cells behind. At 1400
    // column 1 is freed, where the flower opened, and each cell of distance adds 70 ms: columns 0
    // and 2 at 1470, column 3 at 1540, column 4 at 1610.
    for (const int time : {899, 1, 499, 1, 69, 1, 69, 1, 69, 1}) {
        test.round.Update(time);
        if (!closed.empty()) closed += ' ';
        for (int col = 0; col < 5; ++col)
            closed += test.Cell(0, col).Find<LianaFlower>() ? '*' : test.Cell(0, col).tileFixLockCount ? '+' : '.';
    }
    EXPECT_EQ(closed, "***** +++++ +++++ +.+++ +.+++ ...++ ...++ ....+ ....+ .....");
    ExpectRest(test);
}

TEST(Bulbs, GoOnceAllOfThemAreOn) {
    // The middle bulb is on from the start, so a hit on it changes nothing and the other two make
    // up the goal of 2.
    TestRound test({.rows = {"..."},
                    .blocks = {Goals(MechId::BULB, 2),
                               TestLevel::Block("bulb", 63, R"({"stands":[{"s":[{"p":0},{"p":1,"l":1},{"p":2}]}]})")}});
    const BulbMech& bulbs = *test.round.FindMech<BulbMech>();
    HitCell(test, 0, 1);
    EXPECT_EQ(GoalCount(test), 0);
    EXPECT_FALSE(bulbs.WillHaveEffectOnCellStrongHit(test.Cell(0, 1)));
    // One source may light several bulbs.
    HitCell(test, 0, 0, WEAK, 0, FIRST);
    HitCell(test, 0, 2, WEAK, 0, FIRST);
    EXPECT_EQ(GoalCount(test), 2);
    test.round.Update(1699);
    EXPECT_TRUE(test.api.TestCellTileSlotOccupied(test.Cell(0, 1)));
    test.round.Update(1);
    EXPECT_FALSE(test.api.TestCellTileSlotOccupied(test.Cell(0, 1)));
    ExpectRest(test);
}

TEST(Bulbs, LeaveTheirGoalWithinReachWhenTheyHangOverTwoPages) {
    std::vector<std::string> rows(12, ".");
    // The bulbs hang in row 0 and row 11 of a single column. One of them is hit, yet the goal
    // reaches 2, because the bulb that leaves with its page is counted as well.
    TestRound test(
        {.rows = rows,
         .pages = {{0, 0, 11, 9}, {1, 0, 11, 9}},
         .blocks = {Goals(MechId::BULB, 2), TestLevel::Block("bulb", 63, R"({"stands":[{"s":[{"p":0},{"p":11}]}]})")}});
    HitCell(test, 0, 0);
    ExpectRest(test);
    EXPECT_FALSE(test.Cell(11, 0).Find<BulbStandSlot>()) << "gone with the first page";
    EXPECT_EQ(GoalCount(test), 2);
}

TEST(MultiCellObjects, ShieldTheirCellsAgainstQuestionsWithoutHarm) {
    TestRound test({.rows = {"...", "...", "..."},
                    .blocks = {TestLevel::Block("safe", 71, R"({"safes":[{"p":0,"l":2}]})"),
                               TestLevel::Block("bulb", 63, R"({"stands":[{"s":[{"p":6},{"p":7}]}]})"),
                               TestLevel::Block("towel", 68, R"({"towels":[{"p":2,"d":2,"l":3}]})")}});
    for (const GridCell pos : {GridCell{0, 1}, GridCell{2, 0}, GridCell{1, 2}}) {
        // The last argument makes the wave a question: it meets the objects like a strong hit, but
        // levels, lights and lengths stay as they are, and the round is stable without an update.
        HitWave question(STRONG, 0, FIRST, false, true);
        test.api.HitMech().HitCell(*test.api.GetBoardCell(pos), question);
    }
    EXPECT_EQ(test.Cell(0, 0).Find<Safe>()->level, 2);
    EXPECT_FALSE(test.Cell(2, 0).Find<BulbStandSlot>()->lightIsOn);
    EXPECT_EQ(test.Cell(1, 2).Find<Towel>()->Length(), 3);
    EXPECT_TRUE(test.round.AreAllMechIsStable());
    // Safes at cells 0 and 1 both want (0,1). Making the level does not notice that; loading it
    // does.
    const auto level = TestLevel{.blocks = {TestLevel::Block("safe", 71, R"({"safes":[{"p":0},{"p":1}]})")}}.Make();
    LevelRound round(Mechs());
    EXPECT_THROW(round.Load(*level), M3Exception) << "two in one cell";
}

namespace {

/// One of each, with a text of how it stands.
class Museum : public TestRound {
public:
    // With 8 cells to a row, 14 is (1,6), 15 is (1,7), 16 is (2,0) and 18 is (2,2). HitAll and
    // Text rely on this layout.
    Museum()
        : TestRound({.rows = {"........", "........", "........"},
                     .blocks = {TestLevel::Block("safe", 71, R"({"safes":[{"p":0,"l":3}]})"),
                                TestLevel::Block("donut-box", 73, R"({"boxes":[{"p":2,"l":1}]})"),
                                TestLevel::Block("ice-cream", 82, R"({"stands":[{"p":4,"clrs":[1,2,3,4]}]})"),
                                TestLevel::Block("liana", 69, R"({"lianas":[{"f":[{"p":6,"l":3},{"p":14,"l":1}]}]})"),
                                TestLevel::Block("bulb", 63, R"({"stands":[{"s":[{"p":7},{"p":15}]}]})"),
                                TestLevel::Block("ruler", 55, R"({"rulers":[{"p":16,"d":1,"l":2}]})"),
                                TestLevel::Block("towel", 68, R"({"towels":[{"p":18,"d":1,"l":2,"c":1}]})")}}) {}

    void HitAll() {
        for (const int col : {0, 2, 4, 6, 7}) HitCell(*this, 0, col);
        for (const int col : {0, 2}) HitCell(*this, 2, col);
        ExpectRest(*this);
    }
    // Only the ruler may be missing. The other objects are read through Find without a check, so
    // this may be called only while they all stand.
    std::string Text() {
        return Base::Format(
            "{0} {1} {2} {3} {4} {5} {6}", Cell(0, 0).Find<Safe>()->level, Cell(0, 2).Find<DonutBox>()->donutCount,
            Cell(0, 4).Find<IceCreamStand>()->FilledSocketCount(), Cell(0, 6).Find<LianaFlower>()->level,
            Cell(0, 7).Find<BulbStandSlot>()->lightIsOn ? "on" : "off", Cell(2, 0).Find<Ruler>() ? "there" : "gone",
            Cell(2, 2).Find<Towel>()->Length());
    }
};

} // namespace

TEST(MultiCellObjects, ComeBackFromASnapshot) {
    Museum test;
    test.HitAll();
    const std::string once = test.Text();
    // One hit each: safe 3 to 2, donuts 9 to 8, cups 4 to 3, flower 3 to 2, bulb on, ruler gone,
    // towel 2 to 1.
    EXPECT_EQ(once, "2 8 3 2 on gone 1");
    const auto state = test.round.SaveState();
    // After saving, as much as possible is changed: this hit opens the flower of level 1 and ends
    // the liana, and HitAll wears down the rest.
    HitCell(test, 1, 6);
    test.HitAll();
    EXPECT_FALSE(test.Cell(0, 6).Find<LianaFlower>());
    test.round.LoadState(*state);
    EXPECT_EQ(test.Text(), once);
    EXPECT_EQ(FindFaultsAtRest(test.api), "");
    // Loading must tie the flowers to their liana again, so that opening one still removes the
    // whole.
    HitCell(test, 1, 6);
    ExpectRest(test);
    EXPECT_TRUE(test.round.FindMech<LianaMech>()->Objects().empty());
}

TEST(MultiCellObjects, ShowJetsWhatIsLeft) {
    Museum test;
    const auto marksOf = [&test](int mechId) {
        MarkTrace trace;
        test.api.FindMech<IHinderingMech>(mechId)->MarkJetHitCellsForHindranceRemoval(trace);
        return trace.text;
    };
    // Three levels want three jets, one to a cell, which leaves none for the fourth cell.
    EXPECT_EQ(marksOf(MechId::SAFE), "(0,0)x1(0,1)x1(1,0)x1(1,1)x0");
    EXPECT_EQ(marksOf(MechId::LIANA), "(0,6)x3(1,6)x1++");
    EXPECT_EQ(marksOf(MechId::RULER), "(2,0)x1(2,1)x1");
    HitCell(test, 0, 7);
    EXPECT_EQ(marksOf(MechId::BULB), "(1,7)x1");
    // No time passes after this hit, so the flowers are still on the board, yet a liana that is
    // going must draw no more jets.
    HitCell(test, 1, 6);
    EXPECT_EQ(marksOf(MechId::LIANA), "") << "about to go";
}
