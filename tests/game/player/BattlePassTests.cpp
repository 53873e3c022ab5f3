#include "game/debug/PassPlay.h"
#include "game/player/PlayerFixture.h"

using namespace Quillmont;
using namespace Quillmont::Game;

using BattlePassTest = PlayerTest;

TEST_F(BattlePassTest, EachRewardComesOnceWhateverHappens) {
    for (std::uint64_t seed = 1; seed <= 6; ++seed) {
        SCOPED_TRACE(seed);
        PassPlay play(seed);
        for (int day = 0; day < 40; ++day) play.PlayDay();
    }
    TakeFaults();
}
