#pragma once
#include "game/player/economy/Drops.h"

namespace Quillmont::Game {

struct LevelLibItem;

/// What the player gets for a level.
struct LevelWinGains {
    int soft = 0, hard = 0, tokens = 0, hub = 0, gacha = 0;
    Drops others; ///< boosts, skins and money of other kinds

    /// With the coins of the bonus phase; those that were harvested count in bonus levels alone.
    static LevelWinGains Of(const LevelLibItem& level, int magicTimeCoins, int harvestedCoins);

    /// The player has all of it at once. The money on the screen follows when it has flown there.
    void Credit() const;
};

} // namespace Quillmont::Game
