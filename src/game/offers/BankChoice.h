#pragma once
#include "game/player/library/BankLibraries.h"

/// Which packs of the shop a player is shown first, by the most that the player has paid for one.
namespace Quillmont::Game::BankChoice {

using Packs = std::vector<const BankLibItem*>;

Packs InPriceOrder(Packs packs);

// Packs come as the library lists them, by rising `priceTargeting`. Where there are no more than asked for, all are
// chosen.

/// From the one just below of what was paid upwards.
Packs ChooseSets(const Packs& packs, std::size_t count, double mostPaid);
/// One below of what was paid, and two above.
Packs ChooseSingle(const Packs& packs, std::size_t count, double mostPaid);

} // namespace Quillmont::Game::BankChoice
