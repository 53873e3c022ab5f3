/*
 * Reads needs from JSON and gathers the chain indices of the quest chain kind into one list, in
 * their order and with repeats kept.
 */
#include "game/player/library/Needs.h"

namespace Quillmont::Game {

void NeedData::Chain::Fields(Base::JsonFields& f) { f("index", index); }
void NeedData::Data::Fields(Base::JsonFields& f) { f("questChain", questChain); }
void NeedData::Fields(Base::JsonFields& f) { f("_id", _id)("data", data); }

/// Needs of other kinds are for later versions.
Needs::Needs(std::span<const NeedData> needs) {
    // A list with only other kinds ends up empty, so IsEmptyNeeds() is true for it.
    for (const NeedData& need : needs)
        if (need._id == NeedData::QUEST_CHAIN_ID_NEED)
            for (const NeedData::Chain& chain : need.data.questChain) questChainIDs.push_back(chain.index);
}

} // namespace Quillmont::Game
