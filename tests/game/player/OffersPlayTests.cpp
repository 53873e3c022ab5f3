#include "game/debug/play/OffersPlay.h"
#include "game/debug/play/RandomShop.h"
#include "game/player/PlayerFixture.h"

using namespace Quillmont;
using namespace Quillmont::Game;

using OffersPlayTest = PlayerTest;

TEST_F(OffersPlayTest, OffersKeepTheirRulesInAnyShop) {
    for (std::uint64_t seed = 1; seed <= 6; ++seed) {
        SCOPED_TRACE(seed);
        Base::Random random(seed);
        const auto shop = MakeRandomShop(random);
        LibraryList::Instance().LoadData(*shop);
        OffersPlay(seed).Play(60);
        LibraryList::Instance().ClearData();
    }
    TakeFaults();
}
