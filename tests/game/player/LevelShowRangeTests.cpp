/*
 * Checks how often an offer counts as shown within a band of levels. The helpers set the player's
 * level and the offer's bands, call the rule, and return the answer and the first saved record as
 * one text, such as "yes 1..10 2" for two shows in levels 1 to 10.
 */
#include "game/player/PlayerFixture.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/rules/LevelShowRanges.h"

using namespace Quillmont;
using namespace Quillmont::Game;

class LevelShowRangeTest : public PlayerTest {
protected:
    LevelShowRangeTest() {
        LoadPlayer();
        pack.id = 5;
    }
    /// Whether it may be shown, then its band and the shows in it.
    std::string At(std::uint32_t level, std::vector<LevelShowRange> ranges) {
        // Records stay from call to call, so the steps of a test build on each other; AtStart
        // clears them first.
        pack.showRanges = std::move(ranges);
        player->GetData().levels.currentLevelOrder = level;
        const std::string answer = CheckAndUpdateLevelShowRange(pack) ? "yes " : "no ";
        return answer + Record();
    }
    std::string AtStart(std::uint32_t level, std::vector<LevelShowRange> ranges) {
        Records().clear();
        pack.showRanges = std::move(ranges);
        player->GetData().levels.currentLevelOrder = level;
        CheckAndAddNewLevelRangeDataForOldOffer(pack);
        return Record();
    }
    std::vector<Save::LevelRangeShowItem>& Records() {
        return player->GetData().levelRangeShowsData.levelRangeShowItems;
    }
    std::string Record() {
        if (Records().empty()) return "none";
        const auto& record = Records().front();
        return std::to_string(record.currentMin) + ".." + std::to_string(record.currentMax) + " " +
               std::to_string(GetLevelShowRangeItemLimitShows(5));
    }
    BankLibItem pack;
};

TEST_F(LevelShowRangeTest, ShowsCountAnewInEachBand) {
    const std::vector<LevelShowRange> bands{{1, 10}, {11, 20}};
    EXPECT_EQ(GetLevelShowRangeItemLimitShows(5), -1);
    EXPECT_EQ(At(1, {}), "yes none");
    EXPECT_EQ(At(25, bands), "no none");
    EXPECT_EQ(At(10, bands), "yes 1..10 0");
    AddShowToLevelShowRangeItem(5);
    AddShowToLevelShowRangeItem(5);
    EXPECT_EQ(At(9, bands), "yes 1..10 2");
    EXPECT_EQ(At(11, bands), "yes 11..20 0");
    // A level outside all bands is refused and leaves the old record as it was.
    EXPECT_EQ(At(21, bands), "no 11..20 0");
    // A maximum of -1 means no upper end, so level 99 fits both bands, and the first is taken.
    EXPECT_EQ(At(99, {{5, -1}, {90, 100}}), "yes 5..-1 0");
    EXPECT_EQ(Records().size(), 1u);
}

// None of these bands holds the level, and the last of the list is recorded each time, with one
// show. A second call adds no other record.
TEST_F(LevelShowRangeTest, AnOfferThatRunsAlreadyWasShownOnce) {
    EXPECT_EQ(AtStart(30, {}), "none");
    EXPECT_EQ(AtStart(30, {{5, 9}, {10, 20}}), "10..20 1");
    EXPECT_EQ(AtStart(10, {{40, 50}}), "40..50 1");
    EXPECT_EQ(AtStart(10, {{40, 50}, {30, 35}, {30, 39}}), "30..39 1");
    EXPECT_EQ(AtStart(10, {{5, 9}, {-1, 3}}), "-1..3 1");
    CheckAndAddNewLevelRangeDataForOldOffer(pack);
    EXPECT_EQ(Records().size(), 1u);
}
