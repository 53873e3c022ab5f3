/*
 * Gathers the extra rewards of a level as drops to show, either those promised for a multiplier or
 * those already earned. Both ask the active battle passes through one helper, which makes a drop
 * only for a count above zero.
 */
#include "game/ui/level/LevelExtras.h"
#include "game/player/Player.h"
#include "game/player/passes/BattlePassController.h"
#include "game/ui/level/ILevelEvents.h"

namespace Quillmont::Game {

namespace {

template<class Count>
LevelExtras::Extras Tickets(const Count& count) {
    LevelExtras::Extras extras;
    for (const auto& pass : Player::Get().BattlePasses->ActivePasses())
        if (const int tickets = count(*pass); tickets > 0) {
            const auto bundle = pass->UiBundleFactory();
            // A pass without a bundle still gets its drop, with a null picture.
            extras.push_back(UIDrop::Data::CreateBPCurrencyData(
                tickets, bundle ? bundle->Find<Platform::Sprite>(pass->KindNames().TicketSpriteName) : nullptr));
        }
    return extras;
}

} // namespace

LevelExtras::Extras LevelExtras::Promised(int multiplier) {
    Extras extras = Tickets([multiplier](const BattlePass& pass) {
        return pass.CanGetTickets() ? pass.GetTicketsCountForLevel(multiplier) : 0;
    });
    // Event extras come after the tickets in their own order; Won returns tickets only.
    std::ranges::copy(ILevelEvents::Get().MultipliedExtras(multiplier), std::back_inserter(extras));
    return extras;
}

LevelExtras::Extras LevelExtras::Won() {
    return Tickets([](const BattlePass& pass) { return pass.CanGetTickets() ? pass.EarnedTicketsCount : 0; });
}

} // namespace Quillmont::Game
