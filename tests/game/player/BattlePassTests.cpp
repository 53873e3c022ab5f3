#include "game/debug/PassPlay.h"
#include "game/player/PlayerFixture.h"
#include "game/player/passes/BattlePassController.h"
#include "game/services/analytics/MetaRecords.h"

using namespace Quillmont;
using namespace Quillmont::Game;

using BattlePassTest = PlayerTest;

TEST_F(BattlePassTest, ReportsNameThePassesThatRun) {
    PassPlay play(1);
    const auto passes = [] { return Player::Get().BattlePasses->ActivePasses(); }; // the game restarts meanwhile
    for (int day = 0; day < 60 && passes().empty(); ++day) play.PlayDay();
    const Records::MetaData report = Records::TownMeta();
    ASSERT_FALSE(passes().empty());
    for (const auto& pass : passes()) {
        const bool isShort = pass->Type == BattlePassType::Short;
        EXPECT_EQ(isShort ? report.bpw_id : report.battlepass_id, static_cast<std::uint32_t>(pass->ID()));
        EXPECT_EQ(isShort ? report.bpw_level : report.battlepass_level,
                  static_cast<std::uint32_t>(pass->CurrentStage()));
    }
    TakeFaults(); // some of its passes are odd
}

TEST_F(BattlePassTest, EachRewardComesOnceWhateverHappens) {
    for (std::uint64_t seed = 1; seed <= 6; ++seed) {
        SCOPED_TRACE(seed);
        PassPlay play(seed);
        for (int day = 0; day < 40; ++day) play.PlayDay();
    }
    TakeFaults();
}
