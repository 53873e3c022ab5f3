/*
 * Plays simulated games over made-up shops to see that offers behave. The first test lets
 * OffersPlay loose on random shops, and the second swaps the library between two runs of one game
 * and looks at what the growing offers kept. Each test clears the shared LibraryList when it is
 * done and empties the log.
 */
#include "game/debug/play/EmptyLibrary.h"
#include "game/debug/play/OffersPlay.h"
#include "game/debug/play/RandomShop.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/player/PlayerFixture.h"
#include "game/player/offers/GrowingOffers.h"
#include "game/player/offers/SpecialOffersController.h"

using namespace Quillmont;
using namespace Quillmont::Game;

using OffersPlayTest = PlayerTest;

TEST_F(OffersPlayTest, OffersKeepTheirRulesInAnyShop) {
    for (std::uint64_t seed = 1; seed <= 6; ++seed) {
        SCOPED_TRACE(seed);
        // Shop and play both come from the seed, so the number in the trace is enough to repeat a
        // failing round.
        Base::Random random(seed);
        const auto shop = MakeRandomShop(random);
        LibraryList::Instance().LoadData(*shop);
        OffersPlay(seed).Play(60);
        LibraryList::Instance().ClearData();
    }
    TakeFaults();
}

TEST_F(OffersPlayTest, WhatHasGrownStaysWhenALaterLibrarySellsItWithAnotherPack) {
    const auto shop = [](const char* packs) {
        return MakeEmptyLibrary({{"control", R"({"client": {"maxSlotsOffer": 9, "piggyBank": {"lastCheckPoint": 3}}})"},
                                 {"bankType", R"([{"id": 7}, {"id": 52}])"},
                                 {"bank", packs}});
    };
    const auto first = shop(R"([{"id": 1, "type": 7, "duration": 90000}, {"id": 2, "type": 52, "duration": 90000}])");
    const auto later = shop(R"([{"id": 3, "type": 7, "duration": 90000}, {"id": 1, "type": 7, "duration": 90000},
        {"id": 4, "type": 52, "duration": 90000}])");
    // Asked anew each time, so that no pointer is held from one run of the game to the next.
    const auto box = [] {
        return Player::Get().SpecialOffers->GetOffer<MoneyBoxSpecialOfferController>(BankType::MoneyBox);
    };
    const auto bank = [] {
        return Player::Get().SpecialOffers->GetOffer<PiggyBankSpecialOfferController>(BankType::PiggyBank);
    };
    LibraryList::Instance().LoadData(*first);
    {
        // The inner block ends the life of the game before the libraries under it are cleared.
        SimulatedGame game;
        game.Start();
        game.Settle();
        ASSERT_TRUE(box()->IsActive() && bank()->IsActive());
        box()->AddCollectedCoinCount(150);
        bank()->AddLevelCount();
        game.End();
        // Changed while no game runs. The later shop lists pack 3 before pack 1 for the money box,
        // and pack 4 in place of 2 for the piggy bank.
        LibraryList::Instance().LoadData(*later);
        game.Start();
        game.Settle();
        EXPECT_TRUE(box()->IsActive() && bank()->IsActive());
        EXPECT_EQ(box()->CollectedCoinCount(), 150);
        EXPECT_EQ(bank()->CurrentLevelCount(), 1);
        // Pack 1 is still sold, yet pack 3 has taken its place; the 150 coins belong to the offer
        // and not to the pack.
        EXPECT_EQ(box()->CurrentMainBankItem()->id, 3);
    }
    LibraryList::Instance().ClearData();
    TakeFaults(); // they have no pictures
}
