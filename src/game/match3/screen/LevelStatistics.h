#pragma once
#include "game/match3/Names.h"

namespace Quillmont::Game::M3 {

/// The tiles that went in a level, for the records of its end. What goes while the spare turns are played out counts
/// apart: it joins the rest only when the player has watched it to the end.
class LevelStatistics final : public Base::Instance<LevelStatistics> {
public:
    struct Tiles {
        std::array<int, 5> gems{};   ///< by colour, the first is 1
        std::array<int, 4> boosts{}; ///< lines, bombs, jets, colour bombs
        friend bool operator==(const Tiles&, const Tiles&) = default;
    };

    void Clear();
    void AddGem(int colorId);
    /// Throws for a mech that is none of the four.
    void AddBoost(int mechId);

    void OnMagicTimeStarted() { _withoutMagicTime = _collected; }
    void SetLoggingTilesIsAllowed(bool isAllowed) { _isLoggingTilesAllowed = isAllowed; }
    void LogTempStatistics();
    /// As if the turns that were left had been like those before.
    void AddEstimate(int spentTurnCount, int leftTurnCount);

    const Tiles& Collected() const { return _collected; }
    const Tiles& WithoutMagicTime() const { return _withoutMagicTime; } ///< once that has begun
    bool magicTimeSkipped = false;

private:
    Tiles& Counted() { return _isLoggingTilesAllowed ? _collected : _temp; }

    Tiles _collected, _temp, _withoutMagicTime;
    bool _isLoggingTilesAllowed = true;
};

} // namespace Quillmont::Game::M3
