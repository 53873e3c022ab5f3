/*
 * Names the integer ids of the mechs as compile-time constants. The registry uses them as row keys
 * and also as indexes into a table of LIMIT places, so they must be unique, not negative and below
 * LIMIT. The numbers have gaps, and code must not expect each number in the range to have a mech.
 */
#pragma once

namespace Quillmont::Match3 {

/// The numbers of all mechs: keys of level blocks, goals, replays and views, so they never change.
namespace MechId {
// No registry row has this id, so FindMechById gives null for it, as for an unknown mech.
inline constexpr int NONE = 0;
inline constexpr int BOARD = 1;
// Numbers left out, such as 2 to 9 and 13, are in range for a lookup but find no mech.
inline constexpr int INPUT = 10;
inline constexpr int BOOST_TILE_TRIGGER_ACTION = 11;
inline constexpr int NEARBY_POS_ACTION = 12;
inline constexpr int GRAVITY = 14;
inline constexpr int SWAP = 15;
inline constexpr int BOOST_ACTION = 16;
inline constexpr int START_BONUS = 17;
inline constexpr int GOAL = 20;
inline constexpr int TURN = 21;
inline constexpr int FINISH = 22;
inline constexpr int FAIL_PROLONG = 23;
inline constexpr int MAGIC_TIME = 24;
inline constexpr int HIT = 30;
inline constexpr int GENERATOR = 32;
inline constexpr int SPAWN = 33;
inline constexpr int MATCH = 34;
inline constexpr int SHUFFLE = 35;
inline constexpr int PROGRESSION = 36;
inline constexpr int PAINTER = 37;
inline constexpr int SIMPLE_TILE = 40;
inline constexpr int LINE = 41;
inline constexpr int BOMB = 42;
inline constexpr int JET = 43;
inline constexpr int COLOR_BOMB = 44;
inline constexpr int COMBO = 50;
inline constexpr int KEY = 60;
inline constexpr int ICE = 61;
inline constexpr int WATER = 62;
inline constexpr int DUCK = 63;
inline constexpr int COOKIE = 64;
inline constexpr int BOX = 65;
inline constexpr int DONUT_BOX = 66;
inline constexpr int BUBBLE = 67;
inline constexpr int PIPE = 68;
inline constexpr int CONVEYOR = 69;
inline constexpr int PORTAL = 70;
inline constexpr int PARQUET = 71;
inline constexpr int HOLLOW = 72;
inline constexpr int GIFT = 73;
inline constexpr int TUTORIAL = 74;
inline constexpr int ROBOT = 75;
inline constexpr int LOLLIPOP = 76;
inline constexpr int FLOWER_POT = 77;
inline constexpr int BOOST_TILE_GOAL = 78;
inline constexpr int ENVELOPE = 79;
inline constexpr int BUSH = 80;
inline constexpr int RULER = 81;
inline constexpr int FOLIAGE = 82;
inline constexpr int BLANKET = 83;
inline constexpr int CHAIN = 84;
inline constexpr int TV = 85;
inline constexpr int ICE_CREAM = 86;
inline constexpr int LOLLIPOP_BOX = 87;
inline constexpr int FILM_REEL = 88;
inline constexpr int WALLPAPER = 89;
inline constexpr int POPCORN = 90;
inline constexpr int KITE = 91;
inline constexpr int BOOK = 92;
inline constexpr int CASKET = 93;
inline constexpr int CAMERA = 94;
inline constexpr int BULB = 95;
inline constexpr int JELLY = 96;
// Ids don't follow the order of the registry: this mech has 97 but stands in the second row. Don't
// use an id as a row number.
inline constexpr int AQUARIUM = 97;
inline constexpr int SCULPT = 98;
inline constexpr int LIANA = 99;
inline constexpr int TICKET = 100;
inline constexpr int TOWEL = 101;
inline constexpr int COFFEE = 102;
inline constexpr int HYDRANT = 103;
inline constexpr int SAFE = 104;
inline constexpr int GRASS = 105;
inline constexpr int GRASS_SACK = 106;
inline constexpr int ICE_BLOCK = 107;
inline constexpr int JAM = 108;
inline constexpr int COIN = 109;
inline constexpr int NESTING_CAT = 110;
inline constexpr int SNOW_GLOBE = 111;
inline constexpr int BOBBIN = 112;
inline constexpr int COCONUT = 113;
inline constexpr int COLOR_BOX = 114;
inline constexpr int EVENT_TOKEN = 115;
// The highest id in use. Up to 127 a new one fits as things are; 128 would need a larger LIMIT, or
// the registry would write past its table of places while filling it.
inline constexpr int MEGA_BOOST = 116;
/// Above every id: sizes the tables that are looked up by mech id.
inline constexpr int LIMIT = 128;
} // namespace MechId

} // namespace Quillmont::Match3
