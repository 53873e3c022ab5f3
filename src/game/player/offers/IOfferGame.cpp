/*
 * Answers the first edition of a pass that is a BattlePass, and 0 for others.
 */
#include "game/player/offers/IOfferGame.h"
#include "game/player/passes/BattlePass.h"

namespace Quillmont::Game {

int IOfferGame::PassId(const IHomePass& pass) const {
    const auto* known = dynamic_cast<const BattlePass*>(&pass);
    return known ? FirstEditionOf(known->LibItem()) : 0;
}

} // namespace Quillmont::Game
