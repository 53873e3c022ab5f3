/*
 * Plays the special offers twice for the same number of days and with the same seed, first with
 * the loaded library's shop and then with a random one, and prints a report of each.
 */
#include "base/Text.h"
#include "game/debug/play/OffersPlay.h"
#include "game/debug/play/RandomShop.h"
#include "game/player/library/LibraryList.h"
#include "grove/Commands.h"
#include "grove/Playground.h"
#include <iostream>

using namespace Quillmont;

int Grove::Offers(Words words) {
    const PlayWords asked(words);
    if (!asked.files.empty()) throw Base::Error("there is no use for " + asked.files[0]);
    const Playground ground(asked.library);
    const auto play = [&](const char* shop) {
        Game::OffersPlay offers(asked.seed);
        offers.Play(asked.days);
        std::cout << Base::Format("{0} days with {1}: {2}\n", asked.days, shop, offers.Report());
    };
    play("the shop of the library");
    Base::Random random(asked.seed);
    const auto shop = Game::MakeRandomShop(random);
    Game::LibraryList::Instance().LoadData(*shop);
    play("a random shop");
    // Has to come before the return, while the shop that was loaded still exists.
    Game::LibraryList::Instance().ClearData();
    return 0;
}
