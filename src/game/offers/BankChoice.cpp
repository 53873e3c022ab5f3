/*
 * Picks packs around the most that a player has paid, from a list that rises by priceTargeting.
 * Both choosers first settle short lists and the two ends, and only then look for the last pack
 * below that sum and build around it. The results hold the pointers of the input, so no pack is
 * copied.
 */
#include "game/offers/BankChoice.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

using BankChoice::Packs;
using Offset = Packs::difference_type;

/// At the ends of the list nothing needs to be weighed up.
std::optional<Packs> ChooseAtEnd(const Packs& packs, std::size_t count, double mostPaid) {
    const auto many = static_cast<Offset>(count);
    // This has to come first: with a count of 0 the index packs.size() - count below would lie
    // past the end.
    if (count == 0) return Packs();
    if (mostPaid == 0 || mostPaid <= packs.front()->priceTargeting) return Packs(packs.begin(), packs.begin() + many);
    if (mostPaid >= packs[packs.size() - count]->priceTargeting) return Packs(packs.end() - many, packs.end());
    return std::nullopt;
}

/// The last one that is cheaper than what was paid.
std::size_t FindBelow(const Packs& packs, double mostPaid) {
    for (std::size_t i = 0; i + 1 < packs.size(); ++i)
        if (packs[i]->priceTargeting < mostPaid && mostPaid <= packs[i + 1]->priceTargeting) return i;
    return packs.size();
}

} // namespace

Packs BankChoice::InPriceOrder(Packs packs) {
    std::ranges::stable_sort(packs, {}, &BankLibItem::price);
    return packs;
}

Packs BankChoice::ChooseSets(const Packs& packs, std::size_t count, double mostPaid) {
    if (count >= packs.size()) return InPriceOrder(packs);
    if (auto chosen = ChooseAtEnd(packs, count, mostPaid)) return *chosen;
    const std::size_t below = FindBelow(packs, mostPaid);
    if (below == packs.size()) return {};
    Packs chosen{packs[below]};
    // Packs priced at exactly mostPaid are skipped. With 1, 2, 5, 10, 20, 50, a count of 3 and 5
    // paid, the result is 2, 10, 20.
    for (std::size_t i = below + 1; i < packs.size() && chosen.size() < count; ++i)
        if (packs[i]->priceTargeting > mostPaid) chosen.push_back(packs[i]);
    for (std::size_t i = below; i > 0 && chosen.size() < count; --i) chosen.insert(chosen.begin(), packs[i - 1]);
    return chosen;
}

Packs BankChoice::ChooseSingle(const Packs& packs, std::size_t count, double mostPaid) {
    if (count >= packs.size()) return packs;
    if (auto chosen = ChooseAtEnd(packs, count, mostPaid)) return *chosen;
    const std::size_t below = FindBelow(packs, mostPaid);
    if (below == packs.size()) return {};
    Packs chosen{packs[below]};
    for (std::size_t i = below + 1; i + 1 < packs.size(); ++i) {
        if (packs[i]->priceTargeting <= mostPaid) continue;
        chosen.insert(chosen.end(), {packs[i], packs[i + 1]});
        break;
    }
    // The list holds up to three packs here, so a count of 2 drops the dearest.
    if (chosen.size() > count) chosen.resize(count);
    return chosen;
}

} // namespace Quillmont::Game
