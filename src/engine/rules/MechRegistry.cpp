/*
 * Holds the table that describes the mechs, one row each, and finds rows by id or by name. A row
 * gives the id, the name, whether levels include the mech, whether they carry data for it, how
 * many goals it may have, and pointers to its two kinds. Lookup by id goes through an array of row
 * places that is filled once from the table at start-up, while lookup by name walks the rows. The
 * results point into the table itself, so callers own nothing and the pointers stay good as long
 * as the program runs.
 */
#include "engine/rules/MechRegistry.h"
#include "base/Text.h"
#include <array>

namespace Quillmont::Match3 {

// Every mech defines its own MechKind and LevelDataKind beside its rules; its row points to them.
extern const MechKind BOARD_MECH, AQUARIUM_MECH, BLANKET_MECH, BOBBIN_MECH, BOMB_MECH, BOOK_MECH, BOOST_ACTION_MECH,
    BOOST_TILE_GOAL_MECH, BOOST_TILE_TRIGGER_ACTION_MECH, BOX_MECH, BUBBLE_MECH, BULB_MECH, BUSH_MECH, CAMERA_MECH,
    CASKET_MECH, CHAIN_MECH, COCONUT_MECH, COFFEE_MECH, COIN_MECH, COLOR_BOMB_MECH, COLOR_BOX_MECH, COMBO_MECH,
    CONVEYOR_MECH, COOKIE_MECH, DONUT_BOX_MECH, DUCK_MECH, ENVELOPE_MECH, EVENT_TOKEN_MECH, FAIL_PROLONG_MECH,
    FILM_REEL_MECH, FINISH_MECH, FLOWER_POT_MECH, FOLIAGE_MECH, GENERATOR_MECH, GIFT_MECH, GOAL_MECH, GRASS_MECH,
    GRASS_SACK_MECH, GRAVITY_MECH, HIT_MECH, HOLLOW_MECH, HYDRANT_MECH, ICE_MECH, ICE_BLOCK_MECH, ICE_CREAM_MECH,
    INPUT_MECH, JAM_MECH, JELLY_MECH, JET_MECH, KEY_MECH, KITE_MECH, LIANA_MECH, LINE_MECH, LOLLIPOP_MECH,
    LOLLIPOP_BOX_MECH, MAGIC_TIME_MECH, MATCH_MECH, MEGA_BOOST_MECH, NEARBY_POS_ACTION_MECH, NESTING_CAT_MECH,
    PAINTER_MECH, PARQUET_MECH, PIPE_MECH, POPCORN_MECH, PORTAL_MECH, PROGRESSION_MECH, ROBOT_MECH, RULER_MECH,
    SAFE_MECH, SCULPT_MECH, SHUFFLE_MECH, SIMPLE_TILE_MECH, SNOW_GLOBE_MECH, SPAWN_MECH, START_BONUS_MECH, SWAP_MECH,
    TICKET_MECH, TOWEL_MECH, TURN_MECH, TUTORIAL_MECH, TV_MECH, WALLPAPER_MECH, WATER_MECH;
// These stand outside the unnamed namespace on purpose: inside it they would name other objects,
// private to this source. A const object is also local to its source by default, so each
// definition has to be extern as well, or linking fails once a row takes its address.
extern const LevelDataKind BOARD_DATA, AQUARIUM_DATA, BLANKET_DATA, BOBBIN_DATA, BOMB_DATA, BOOK_DATA,
    BOOST_ACTION_DATA, BOOST_TILE_GOAL_DATA, BOOST_TILE_TRIGGER_ACTION_DATA, BOX_DATA, BUBBLE_DATA, BULB_DATA,
    BUSH_DATA, CAMERA_DATA, CASKET_DATA, CHAIN_DATA, COCONUT_DATA, COFFEE_DATA, COIN_DATA, COLOR_BOMB_DATA,
    COLOR_BOX_DATA, COMBO_DATA, CONVEYOR_DATA, COOKIE_DATA, DONUT_BOX_DATA, DUCK_DATA, ENVELOPE_DATA, EVENT_TOKEN_DATA,
    FAIL_PROLONG_DATA, FILM_REEL_DATA, FINISH_DATA, FLOWER_POT_DATA, FOLIAGE_DATA, GENERATOR_DATA, GIFT_DATA, GOAL_DATA,
    GRASS_DATA, GRASS_SACK_DATA, GRAVITY_DATA, HIT_DATA, HOLLOW_DATA, HYDRANT_DATA, ICE_DATA, ICE_BLOCK_DATA,
    ICE_CREAM_DATA, INPUT_DATA, JAM_DATA, JELLY_DATA, JET_DATA, KEY_DATA, KITE_DATA, LIANA_DATA, LINE_DATA,
    LOLLIPOP_DATA, LOLLIPOP_BOX_DATA, MAGIC_TIME_DATA, MATCH_DATA, MEGA_BOOST_DATA, NEARBY_POS_ACTION_DATA,
    NESTING_CAT_DATA, PAINTER_DATA, PARQUET_DATA, PIPE_DATA, POPCORN_DATA, PORTAL_DATA, PROGRESSION_DATA, ROBOT_DATA,
    RULER_DATA, SAFE_DATA, SCULPT_DATA, SHUFFLE_DATA, SIMPLE_TILE_DATA, SNOW_GLOBE_DATA, SPAWN_DATA, START_BONUS_DATA,
    SWAP_DATA, TICKET_DATA, TOWEL_DATA, TURN_DATA, TUTORIAL_DATA, TV_DATA, WALLPAPER_DATA, WATER_DATA;

namespace {

// Short names for the third column of the table. They keep a row on one line and tell apart the
// two policies, which both have a value called Always.
constexpr auto ALWAYS = EInLevelIncludingPolicy::Always;
// Mechs that a level may do without. Rows with a single goal are all of this sort, while a few
// others, such as the portal, have no goals.
constexpr auto OPTIONAL = EInLevelIncludingPolicy::Optional;
// Names for the fourth column, about level data. This one stands in rows such as combo and finish,
// which give no data kind.
constexpr auto NO_DATA = ELevelDataImportingPolicy::Never;
// Used only for mechs that are always included: the bomb, say, is in each level, whether or not
// the level has data for it.
constexpr auto MAY_HAVE_DATA = ELevelDataImportingPolicy::Optional;
// Goes with most optional mechs, and also with a few constant ones such as the board, goals and
// turns.
constexpr auto HAS_DATA = ELevelDataImportingPolicy::Always;
// Names for the fifth column, about round goals.
constexpr auto NO_GOALS = ERoundGoals::None;
constexpr auto ONE_GOAL = ERoundGoals::Single;
// Stands in just two rows, simple-tile and boost-tile-goal. A mech with this value can't be taken
// to have one goal, so its id alone doesn't tell which goal is meant.
constexpr auto MANY_GOALS = ERoundGoals::Multiple;

// clang-format off
const MechDescriptor REGISTRY[] = {
    {MechId::BOARD, "board", ALWAYS, HAS_DATA, NO_GOALS, &BOARD_MECH, &BOARD_DATA},
    {MechId::AQUARIUM, "aquarium", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::BLANKET, "blanket", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::BOBBIN, "bobbin", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::BOMB, "bomb", ALWAYS, MAY_HAVE_DATA, NO_GOALS, &BOMB_MECH, &BOMB_DATA},
    {MechId::BOOK, "book", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::BOOST_ACTION, "boost-action", ALWAYS, NO_DATA, NO_GOALS, &BOOST_ACTION_MECH},
    {MechId::BOOST_TILE_GOAL, "boost-tile-goal", OPTIONAL, NO_DATA, MANY_GOALS, &BOOST_TILE_GOAL_MECH, &BOOST_TILE_GOAL_DATA},
    {MechId::BOOST_TILE_TRIGGER_ACTION, "boost-tile-trigger-action", ALWAYS, NO_DATA, NO_GOALS, &BOOST_TILE_TRIGGER_ACTION_MECH},
    {MechId::BOX, "box", OPTIONAL, HAS_DATA, ONE_GOAL, &BOX_MECH, &BOX_DATA},
    {MechId::BUBBLE, "bubble", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::BULB, "bulb", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::BUSH, "bush", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::CAMERA, "camera", OPTIONAL, HAS_DATA, ONE_GOAL, &CAMERA_MECH, &CAMERA_DATA},
    {MechId::CASKET, "casket", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::CHAIN, "chain", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::COCONUT, "coconut", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::COFFEE, "coffee", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::COIN, "coin", OPTIONAL, HAS_DATA, ONE_GOAL, &COIN_MECH, &COIN_DATA},
    {MechId::COMBO, "combo", ALWAYS, NO_DATA, NO_GOALS, &COMBO_MECH},
    {MechId::COLOR_BOMB, "color-bomb", ALWAYS, MAY_HAVE_DATA, NO_GOALS, &COLOR_BOMB_MECH, &COLOR_BOMB_DATA},
    {MechId::COLOR_BOX, "color-box", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::CONVEYOR, "conveyor", OPTIONAL, HAS_DATA, NO_GOALS},
    {MechId::COOKIE, "cookie", OPTIONAL, HAS_DATA, ONE_GOAL, &COOKIE_MECH, &COOKIE_DATA},
    {MechId::DONUT_BOX, "donut-box", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::DUCK, "duck", OPTIONAL, HAS_DATA, ONE_GOAL, nullptr, &DUCK_DATA},
    {MechId::ENVELOPE, "envelope", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::EVENT_TOKEN, "event-token", ALWAYS, MAY_HAVE_DATA, NO_GOALS, &EVENT_TOKEN_MECH, &EVENT_TOKEN_DATA},
    {MechId::FAIL_PROLONG, "fail-prolong", ALWAYS, NO_DATA, NO_GOALS, &FAIL_PROLONG_MECH},
    {MechId::FILM_REEL, "film-reel", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::FINISH, "finish", ALWAYS, NO_DATA, NO_GOALS, &FINISH_MECH},
    {MechId::FLOWER_POT, "flower-pot", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::FOLIAGE, "foliage", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::HYDRANT, "hydrant", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::MAGIC_TIME, "magicTime", ALWAYS, NO_DATA, NO_GOALS, &MAGIC_TIME_MECH},
    {MechId::GENERATOR, "generator", ALWAYS, HAS_DATA, NO_GOALS, &GENERATOR_MECH, &GENERATOR_DATA},
    {MechId::GIFT, "gift", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::GOAL, "goal", ALWAYS, HAS_DATA, NO_GOALS, &GOAL_MECH, &GOAL_DATA},
    {MechId::GRASS, "grass", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::GRASS_SACK, "grass-sack", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::GRAVITY, "gravity", ALWAYS, MAY_HAVE_DATA, NO_GOALS, &GRAVITY_MECH, &GRAVITY_DATA},
    {MechId::HIT, "hit", ALWAYS, NO_DATA, NO_GOALS, &HIT_MECH},
    {MechId::HOLLOW, "hollow", OPTIONAL, HAS_DATA, NO_GOALS},
    {MechId::ICE, "ice", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::ICE_BLOCK, "ice-block", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::ICE_CREAM, "ice-cream", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::INPUT, "input", ALWAYS, NO_DATA, NO_GOALS, &INPUT_MECH},
    {MechId::JAM, "jam", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::JELLY, "jelly", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::JET, "jet", ALWAYS, MAY_HAVE_DATA, NO_GOALS, &JET_MECH, &JET_DATA},
    {MechId::KEY, "key", OPTIONAL, HAS_DATA, ONE_GOAL, &KEY_MECH, &KEY_DATA},
    {MechId::KITE, "kite", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::LIANA, "liana", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::LINE, "line", ALWAYS, MAY_HAVE_DATA, NO_GOALS, &LINE_MECH, &LINE_DATA},
    {MechId::LOLLIPOP, "lollipop", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::LOLLIPOP_BOX, "lollipop-box", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::MATCH, "match", ALWAYS, NO_DATA, NO_GOALS, &MATCH_MECH},
    {MechId::MEGA_BOOST, "mega-boost", ALWAYS, NO_DATA, NO_GOALS, &MEGA_BOOST_MECH},
    {MechId::NEARBY_POS_ACTION, "nearby-pos-action", ALWAYS, NO_DATA, NO_GOALS, &NEARBY_POS_ACTION_MECH},
    {MechId::NESTING_CAT, "nesting-cat", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::PAINTER, "painter", ALWAYS, MAY_HAVE_DATA, NO_GOALS, &PAINTER_MECH, &PAINTER_DATA},
    {MechId::PARQUET, "parquet", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::PIPE, "pipe", OPTIONAL, HAS_DATA, NO_GOALS},
    {MechId::POPCORN, "popcorn", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::PORTAL, "portal", OPTIONAL, HAS_DATA, NO_GOALS, &PORTAL_MECH, &PORTAL_DATA},
    {MechId::PROGRESSION, "progression", ALWAYS, HAS_DATA, NO_GOALS, &PROGRESSION_MECH, &PROGRESSION_DATA},
    {MechId::ROBOT, "robot", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::RULER, "ruler", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::SAFE, "safe", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::SCULPT, "sculpt", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::SHUFFLE, "shuffle", ALWAYS, NO_DATA, NO_GOALS, &SHUFFLE_MECH},
    {MechId::SIMPLE_TILE, "simple-tile", ALWAYS, MAY_HAVE_DATA, MANY_GOALS, &SIMPLE_TILE_MECH, &SIMPLE_TILE_DATA},
    {MechId::SNOW_GLOBE, "snow-globe", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::SPAWN, "spawn", ALWAYS, NO_DATA, NO_GOALS, &SPAWN_MECH},
    {MechId::START_BONUS, "start-bonus", ALWAYS, MAY_HAVE_DATA, NO_GOALS, &START_BONUS_MECH, &START_BONUS_DATA},
    {MechId::SWAP, "swap", ALWAYS, MAY_HAVE_DATA, NO_GOALS, &SWAP_MECH, &SWAP_DATA},
    {MechId::TICKET, "ticket", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::TOWEL, "towel", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::TURN, "turn", ALWAYS, HAS_DATA, NO_GOALS, &TURN_MECH, &TURN_DATA},
    {MechId::TUTORIAL, "tutorial", OPTIONAL, HAS_DATA, NO_GOALS, nullptr, &TUTORIAL_DATA},
    {MechId::TV, "tv", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::WALLPAPER, "wallpaper", OPTIONAL, HAS_DATA, ONE_GOAL},
    {MechId::WATER, "water", OPTIONAL, HAS_DATA, ONE_GOAL},
};
// clang-format on

/// Places in the registry by mech id, or -1.
constexpr int NOWHERE = -1;
// Must stay below the table, since objects in one source are initialised in the order they are
// written and this one reads the rows.
const auto PLACES = [] {
    std::array<int, MechId::LIMIT> places;
    // The array starts with undefined contents, and zero would not do as a filler because it is
    // the place of the first row, the board.
    places.fill(NOWHERE);
    int place = 0;
    // The board has id 1 and the first row, so index 1 gets 0; the aquarium, id 97, comes next, so
    // index 97 gets 1. The index isn't checked, so each id must be below LIMIT. If two rows had
    // the same id, the later one would win without a warning.
    for (const MechDescriptor& mech : REGISTRY) places[static_cast<std::size_t>(mech.id)] = place++;
    return places;
}();

} // namespace

// The span is a view of the static table, in the order of its rows and not of the ids. It can be
// kept, as the table is never destroyed before the program ends.
std::span<const MechDescriptor> Mechs() { return REGISTRY; }

// Takes the same short time for any id. Null is a normal answer for an unknown id, so callers have
// to test for it.
const MechDescriptor* FindMechById(int mechId) {
    // Both bounds are needed: a negative number would turn into a huge index after the cast, and
    // LIMIT itself is already one past the end.
    if (mechId < 0 || mechId >= MechId::LIMIT) return nullptr;
    const int place = PLACES[static_cast<std::size_t>(mechId)];
    // An id in range may still have no row: 13 passes the check above, finds NOWHERE and gives
    // null, while 1 finds place 0 and gives the board.
    return place == NOWHERE ? nullptr : &REGISTRY[place];
}

// The match is exact, including case and hyphens. Most names are written like "color-bomb", but
// the one for MAGIC_TIME is "magicTime", and "magic-time" finds nothing.
const MechDescriptor* FindMechByName(std::string_view name) {
    // Compares row by row, so it costs more than a lookup by id and is better not repeated in a
    // tight loop. Were a name used twice, the first row would be returned.
    for (const MechDescriptor& mech : REGISTRY)
        if (mech.name == name) return &mech;
    return nullptr;
}

// Always gives some text, so it can be used in messages without testing the id first.
std::string MechName(int mechId) {
    const MechDescriptor* mech = FindMechById(mechId);
    // An unknown id comes back as its number: 42 gives "bomb", but 13 has no row and is turned
    // into text. The name is copied into a string of its own, so the caller may keep or change it.
    return mech ? std::string(mech->name) : Base::ToText(mechId);
}

} // namespace Quillmont::Match3
