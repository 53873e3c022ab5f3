/*
 * Loads element blocks in the layouts of several format versions, where the block itself says
 * whether its elements are a goal, and checks the total that loading derives from them. Each case
 * becomes a level with one block and an empty goal text, so that the total has to come from the
 * element data. The version decides how equal data is read: the same chain gives no goal at 45 and
 * a goal of 1 at 47.
 */
#include "engine/mechs/ElementTest.h"

using namespace Quillmont;
using namespace Quillmont::Match3;
using namespace Quillmont::Match3::Testing;

/// Files without a goal block kept the goals with the elements.
TEST(OldElementBlocks, LoadWithTheGoalsThatTheyHold) {
    // What an element adds depends on its kind: shelves and roads count once each, envelopes by
    // colour (2 + 1 = 3), a donut box gives 9, ice counts elements and not their levels, and
    // bubbles take maxTotal.
    const struct {
        const char* block;
        int version;
        const char* data;
        int goalCount; ///< 0 when the file has none, so that nothing is left to play for
    } CASES[] = {
        {"flower-pot", 37, R"({"shelves":[{"p1":0,"p2":1},{"p1":3,"p2":3}],"goalId":5})", 2},
        {"flower-pot", 42, R"({"shelves":[{"p1":0,"p2":1,"g":2}],"goalId":1})", 1},
        {"flower-pot", 44, R"({"shelves":[{"p1":0,"p2":1}],"goal":1})", 1},
        {"flower-pot", 44, R"({"shelves":[{"p1":0,"p2":1}],"goal":2})", 0},
        {"robot", 34, R"({"batteries":[{"p":8,"c":1}],"roads":[{"c":[0,1]},{"c":[3,4]}],"goalId":1})", 2},
        {"robot", 44, R"({"roads":[{"c":[0,1]}],"goal":1})", 1},
        {"tv", 46, R"({"tvs":[{"p":0,"m":40,"t":1,"c":2,"pcl":[2,5,6,7,8]}],"goal":1})", 1},
        {"tv", 48, R"({"tvs":[{"p":0,"m":40,"t":1,"c":2,"hpcl":[2]}],"goal":1})", 1},
        {"envelope", 39, R"({"boxes":[{"p":0,"clrs":[1,2]},{"p":4,"clrs":[3]}],"goalId":1})", 3},
        {"envelope", 44, R"({"boxes":[{"p":0,"clrs":[1,2]}],"goal":1})", 2},
        {"ruler", 42, R"({"rulers":[{"p":0,"d":1,"l":2}],"goalId":1})", 1},
        {"ruler", 44, R"({"rulers":[{"p":0,"d":1,"l":2}],"goal":1})", 1},
        {"donut-box", 20, R"({"boxes":[0],"goalId":1})", 9},
        {"donut-box", 44, R"({"boxes":[0],"goal":1})", 9},
        {"ice", 31, R"({"elems":[{"p":0,"l":2},{"p":1,"l":1}],"goalId":4})", 2},
        {"ice", 44, R"({"elems":[{"p":0,"l":2},{"p":1,"l":1}],"goal":1})", 2},
        {"chain", 45, R"({"elems":[{"p":0,"l":2}],"goal":1})", 0},
        {"chain", 47, R"({"elems":[{"p":0,"l":2}],"goal":1})", 1},
        {"gift", 29, R"({"gifts":[{"p":0,"l":1,"f":true},{"p":1,"l":1}],"goalId":1})", 1},
        {"gift", 42, R"({"gifts":[{"p":0,"l":1,"f":2}],"goalId":1,"goalCount":1})", 1},
        {"gift", 44, R"({"gifts":[{"p":0,"l":1,"f":1},{"p":1,"f":2}],"goal":1,"isGoalAll":true})", 1},
        {"bubble", 20, R"({"maxTotal":7,"bubbles":[0],"goalId":1})", 7},
        {"bubble", 50, R"({"maxTotal":7,"bubbles":[0],"goal":1})", 7},
        {"bush", 41, R"({"bushes":[{"p":0,"l":2}],"weakBushes":[1],"goalId":1})", 1},
        {"bush", 44, R"({"bushes":[{"p":0,"l":2}],"goal":1})", 1},
        {"foliage", 43, R"({"elements":[0,1],"goalId":1})", 2},
        {"blanket", 44, R"({"blankets":[{"p":0,"w":1,"h":1}],"buttons":[{"p":0,"l":2}],"goal":1})", 1},
        {"parquet", 27, R"({"parquetCells":[0,1],"goalId":1})", 7},
    };
    for (const auto& [block, version, data, goalCount] : CASES) {
        // Many cases share a block name, so a failure is labelled with the name and the version.
        SCOPED_TRACE(Base::Format("{0} {1}", block, version));
        const TestLevel level{.blocks = {TestLevel::Block(block, version, data)}, .goals = ""};
        // A level without goals is refused on loading, so these cases are checked by their result
        // code and build no TestRound.
        if (goalCount == 0) {
            EXPECT_EQ(LoadCode(level), LevelLoadingResultCode::NO_ROUND_GOALS);
            continue;
        }
        TestRound test(level);
        EXPECT_EQ(test.api.GoalMech().RoundGoalProgress().front().TotalCount(), goalCount);
    }
}
