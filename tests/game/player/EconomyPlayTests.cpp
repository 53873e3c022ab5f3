/*
 * Plays the economy by random steps and by written commands, on a control document with at most
 * five lives, and checks the accounts and the count of lives.
 */
#include "game/debug/play/EconomyPlay.h"
#include "game/player/PlayerFixture.h"
#include "game/player/economy/LiveController.h"

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

constexpr const char* CONTROL = R"({"control":{"client":{"lives":{"max":5,"autoIncrementTime":1800},"lastChapter":1,
    "winStreak":{"enabled":true,"hasSoftFactor":true,"minLevel":3}}}})";

} // namespace

class EconomyPlayTest : public PlayerTest {
protected:
    EconomyPlayTest() { Load(CONTROL); }
};

TEST_F(EconomyPlayTest, NoMonthMakesTheAccountsWrong) {
    for (std::uint64_t seed = 1; seed <= 20; ++seed) {
        SCOPED_TRACE(seed);
        EconomyPlay play(seed);
        while (play.Day() <= 30) play.PlayRandomStep();
    }
    TakeFaults();
}

TEST_F(EconomyPlayTest, ALevelCostsALifeOnlyWhenItIsLost) {
    EconomyPlay play(1);
    const LiveController& lives = *Player::Get().Lives;
    play.Play("win");
    EXPECT_EQ(lives.Count(), 5);
    play.Play("lose");
    play.Play("lose");
    EXPECT_EQ(lives.Count(), 3);
    play.Play("infinite 60");
    // Two losses took 5 to 3. With infinite lives running, the count is 5 again in spite of this
    // third loss.
    play.Play("lose");
    EXPECT_EQ(lives.Count(), 5);
    // A command with a wrong argument throws, and so does one that lacks its own.
    EXPECT_THROW(play.Play("lose 3"), Base::Error);
    EXPECT_THROW(play.Play("sleep"), Base::Error);
}
