#pragma once
#include "engine/rules/Fwd.h"
#include <string>

namespace Quillmont::Match3 {

/// A number that two rounds share when all that players could tell apart is the same, and the chance to come as well:
/// time, generator, tiles, turns, goals. Take it when the round rests.
std::uint64_t GetRoundDigest(MechApi& api);

/// What is wrong with a round that has come to rest, a line for each fault; empty when it is sound. Locks must be back
/// at 0, and tiles and cells must know each other.
std::string FindFaultsAtRest(MechApi& api);
/// Whether a tile lies where an element stands in place of one, so that nothing reaches it. Only envelopes belong
/// there.
bool HasBuriedTile(const MechApi& api, const BoardCell& cell);
/// The names of the mechs that keep the round from resting.
std::string ListBusyMechs(const MechApi& api);

} // namespace Quillmont::Match3
