/*
 * Ties each kind of element that random levels may hold to the function that adds it to a draft,
 * in one table. ChooseOptions draws rows by index, GetAlong decides which of them may share a
 * level, and DraftRandomLevel looks the chosen ids up again and calls their functions. Since the
 * draw goes by position, a row that is added, moved or taken out changes what a seed gives.
 */
#include "m3/LevelParts.h"
#include "engine/rules/MechId.h"

namespace Quillmont::M3Tool {

using namespace Match3;

// See parts/.
using AddPart = void(LevelDraft& draft);
// AddPart is a function type, so these are declarations of functions, not pointers. A definition
// with other parameters or in another namespace would leave the name unresolved when the program
// is linked.
AddPart AddCookies, AddCoffee, AddCoconuts, AddFilmReels, AddJellies, AddBobbins, AddSnowGlobes, AddLollipops,
    AddCaskets, AddNestingCats, AddKites, AddWater, AddKeys, AddCoins;
AddPart AddBoxes, AddCameras, AddDonutBoxes, AddSafes, AddIceCream, AddRulers, AddTowels, AddLianas, AddBulbs,
    AddSculpts, AddPopcorn, AddIceBlocks, AddGrassSacks, AddHydrants, AddColorBoxes, AddEnvelopes;
AddPart AddIce, AddChains, AddBushes, AddFoliage, AddJam, AddHollows, AddGifts, AddBubbles, AddGrass, AddBlankets,
    AddWallpapers, AddPipes, AddParquet, AddConveyors;
AddPart AddPortals;
AddPart AddFlowerPots, AddBooks, AddAquariums, AddTvs, AddTickets, AddRobots, AddLollipopBoxes;

namespace {

/// They may not lie half under a cover.
const std::vector<int> WIDE_OBJECTS = {MechId::AQUARIUM,   MechId::BOOK,      MechId::BULB,  MechId::DONUT_BOX,
                                       MechId::FLOWER_POT, MechId::ICE_CREAM, MechId::LIANA, MechId::RULER,
                                       MechId::SAFE,       MechId::TICKET,    MechId::TOWEL, MechId::TV};

// An enemy needs naming in one row only, as GetAlong asks both: PARQUET names GRASS, while the row
// of GRASS names none. An id takes one row, since FindLevelPart stops at the first. WIDE_OBJECTS
// has to stand above, because the rows copy it when the program starts.
const LevelPart PARTS[] = {
    {MechId::COOKIE, AddCookies},
    {MechId::BOX, AddBoxes},
    {MechId::CAMERA, AddCameras},
    {MechId::KEY, AddKeys},
    {MechId::COIN, AddCoins, true},
    {MechId::COFFEE, AddCoffee},
    {MechId::COCONUT, AddCoconuts},
    {MechId::FILM_REEL, AddFilmReels},
    {MechId::JELLY, AddJellies},
    {MechId::BOBBIN, AddBobbins},
    {MechId::SNOW_GLOBE, AddSnowGlobes},
    {MechId::LOLLIPOP, AddLollipops},
    {MechId::CASKET, AddCaskets},
    {MechId::NESTING_CAT, AddNestingCats},
    {MechId::KITE, AddKites},
    {MechId::WATER, AddWater},
    {MechId::FLOWER_POT, AddFlowerPots},
    {MechId::BOOK, AddBooks},
    {MechId::AQUARIUM, AddAquariums},
    {MechId::TICKET, AddTickets},
    {MechId::ROBOT, AddRobots},
    {MechId::TV, AddTvs},
    {MechId::LOLLIPOP_BOX, AddLollipopBoxes, false, {MechId::LOLLIPOP}},
    {MechId::DONUT_BOX, AddDonutBoxes},
    {MechId::SAFE, AddSafes},
    {MechId::ICE_CREAM, AddIceCream},
    {MechId::RULER, AddRulers},
    {MechId::TOWEL, AddTowels},
    {MechId::LIANA, AddLianas},
    {MechId::BULB, AddBulbs},
    {MechId::ICE, AddIce},
    {MechId::CHAIN, AddChains},
    {MechId::HOLLOW, AddHollows},
    {MechId::JAM, AddJam},
    {MechId::GIFT, AddGifts},
    {MechId::BUBBLE, AddBubbles},
    {MechId::BUSH, AddBushes},
    {MechId::FOLIAGE, AddFoliage},
    {MechId::GRASS, AddGrass},
    {MechId::BLANKET, AddBlankets, false, WIDE_OBJECTS},
    {MechId::WALLPAPER, AddWallpapers, false, WIDE_OBJECTS},
    {MechId::PIPE, AddPipes},
    {MechId::SCULPT, AddSculpts},
    {MechId::POPCORN, AddPopcorn},
    {MechId::ICE_BLOCK, AddIceBlocks},
    {MechId::GRASS_SACK, AddGrassSacks, false, {MechId::GRASS, MechId::PARQUET}},
    {MechId::HYDRANT, AddHydrants},
    {MechId::COLOR_BOX, AddColorBoxes},
    {MechId::ENVELOPE, AddEnvelopes},
    {MechId::CONVEYOR, AddConveyors},
    {MechId::PARQUET, AddParquet, false, {MechId::GRASS}},
    {MechId::PORTAL, AddPortals},
};

} // namespace

std::span<const LevelPart> LevelParts() { return PARTS; }

// The pointer leads into the table itself, which lasts as long as the program, so callers may keep
// it and must not free it.
const LevelPart* FindLevelPart(int mechId) {
    const auto* found = std::ranges::find(PARTS, mechId, &LevelPart::mechId);
    return found == std::end(PARTS) ? nullptr : found;
}

bool GetAlong(const LevelPart& a, const LevelPart& b) {
    const auto hasEnemy = [](const LevelPart& part, const LevelPart& other) {
        return std::ranges::find(part.enemies, other.mechId) != part.enemies.end();
    };
    // A part does not get along with itself, which keeps the same kind from being taken twice. One
    // that is an only goal, such as COIN, gets along with nothing.
    return a.mechId != b.mechId && !a.isOnlyGoal && !b.isOnlyGoal && !hasEnemy(a, b) && !hasEnemy(b, a);
}

} // namespace Quillmont::M3Tool
