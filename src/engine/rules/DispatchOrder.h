#pragma once
#include <limits>

/// The places that mechs take in the walks of others. They are one agreement: look at the neighbours before you
/// change one. Equal numbers keep the order of the registry.
namespace Quillmont::Match3 {

/// IStabilizationReactMech: lowest first.
namespace StabilizationOrder {
inline constexpr int TUTORIAL = -20000;
inline constexpr int FOLIAGE = -25;
inline constexpr int BUSH = -20;
inline constexpr int ROBOT = -10;
inline constexpr int ELEMENTS = 0; ///< donut box, progression, ruler, safe, snow globe, towel, tv
inline constexpr int KITE = 5;
inline constexpr int CONVEYOR = 10;
inline constexpr int FINISH = 20;
inline constexpr int START_BONUS = 30;
inline constexpr int SHUFFLE = 40;
inline constexpr int MEGA_BOOST = 50;
} // namespace StabilizationOrder

/// ICellHitReactMech and IDirectionHitReactMech: lowest first; in a cell those above 0 come after the tile.
namespace HitOrder {
inline constexpr int HIDING = -50;        ///< hollow, jam
inline constexpr int COVER = -20;         ///< blanket, wallpaper
inline constexpr int CELL_AND_EDGE = -15; ///< ruler, towel
inline constexpr int SHIELD = -10; ///< box, camera, chain, colour box, hydrant, gift, grass sack, ice, ice block,
                                   ///< lollipop box, popcorn, sculpt, ticket
inline constexpr int ELEMENTS = 0; ///< bulb, bush, donut box, envelope, flower pot, foliage, ice cream, liana,
                                   ///< safe, tv; at edges the pipe
inline constexpr int GRASS = 10;
} // namespace HitOrder

/// INearbyPosActionReactMech and IBoostTileTriggerActionReactMech: highest first.
namespace ActionPriority {
inline constexpr int COMBO = 100;
inline constexpr int COLOR_BOMB = 40;
inline constexpr int JET = 30;
inline constexpr int BOMB = 20;
inline constexpr int LINE = 10;
inline constexpr int SWAP = 0;
/// The colour bomb is asked last about a double tap, and never takes it.
inline constexpr int COLOR_BOMB_DOUBLE_TAP = std::numeric_limits<int>::min();
} // namespace ActionPriority

/// IFixTilesInCellPossibilityReactMech: highest first.
namespace FixPossibilityPriority {
inline constexpr int ROBOT = 100;
inline constexpr int GENERATOR = 0;
} // namespace FixPossibilityPriority

/// BaseMech::StartOrder: lowest first.
namespace StartOrder {
inline constexpr int GRAVITY = -10;
inline constexpr int GENERATOR = -5;
inline constexpr int OTHERS = 0;
inline constexpr int PROGRESSION = 10;
inline constexpr int START_BONUS = 15;
inline constexpr int MAGIC_TIME = 25;
inline constexpr int TUTORIAL = 1000;
} // namespace StartOrder

} // namespace Quillmont::Match3
