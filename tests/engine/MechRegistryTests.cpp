/*
 * Guards the table of mechs against changes that would alter rounds. It walks Mechs once, checks
 * that each row has an id of its own and is found by id and by name, and collects the names that
 * every level includes, in table order.
 */
#include "engine/rules/MechRegistry.h"
#include <gtest/gtest.h>
#include <set>

namespace Quillmont::Match3 {
namespace {

TEST(MechRegistry, KeepsTheOrderThatRoundsRestOn) {
    std::string always;
    std::set<int> ids;
    for (const MechDescriptor& mech : Mechs()) {
        EXPECT_TRUE(ids.insert(mech.id).second) << mech.name;
        EXPECT_EQ(FindMechById(mech.id), &mech);
        EXPECT_EQ(FindMechByName(mech.name), &mech);
        if (mech.inLevelIncludingPolicy == EInLevelIncludingPolicy::Always) always += std::string(mech.name) + " ";
    }
    EXPECT_EQ(ids.size(), 83u);
    // A row that is moved, added or changes its policy breaks this text.
    EXPECT_EQ(always,
              "board bomb boost-action boost-tile-trigger-action combo color-bomb event-token fail-prolong finish "
              "magicTime generator goal gravity hit input jet line match mega-boost nearby-pos-action painter "
              "progression shuffle simple-tile spawn start-bonus swap turn ");
    // An id between others can be free, so lookups must cope with gaps as well as with both ends.
    EXPECT_EQ(FindMechById(13), nullptr);
    EXPECT_EQ(FindMechById(-1), nullptr);
    EXPECT_EQ(FindMechById(5000), nullptr);
    EXPECT_EQ(FindMechByName("Ice"), nullptr);
}

} // namespace
} // namespace Quillmont::Match3
