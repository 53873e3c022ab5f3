#pragma once
#include "game/match3/Names.h"

namespace Quillmont::Game::M3 {

/// Settings of levels that come with the game data. Those of the engine are 0 for its own.
struct LevelSettings {
    int swapDuration = 0;
    float gravityMaxVel = 0, gravityAcc = 0;
    int jetFlightDurCoef1 = 0, jetFlightDurCoef2 = 0, jetFlightMaxTotalDur1 = 0, jetFlightMaxTotalDur2 = 0;
    float jetFlightMinRadius = 0, jetFlightMaxRadius = 0; ///< in cells
    bool recommendedSeedsEnabled = false;
    int seedVariations = 0;
    bool boardShakingEnabled = true;
    bool winStreakHasSoftFactor = false;
    bool isMagicTimeDropsEnabled = true;
    MagicTimePrices magicTimePrices;
};

/// What a level asks of the game around it, and tells it. By itself it answers as if there were no such game.
class ILevelGame : public Base::Instance<ILevelGame> {
public:
    virtual ~ILevelGame() = default;
    virtual const LevelSettings& Settings() const {
        static const LevelSettings SETTINGS;
        return SETTINGS;
    }

    // The player's things
    virtual int BoostCount(int /*boostId*/) const { return 0; }
    virtual void ChangeBoostCount(int /*boostId*/, int /*delta*/) {}
    virtual int CurrentLevelOrder() const { return 0; }
    virtual bool IsTutorialPlaying() const { return false; }

    // What happened
    virtual void AddKilledTile(int /*colorId*/) {}
    virtual void AddKilledBoostTile(int /*mechId*/) {}
    virtual void OnTurnSpend() {}
    virtual void OnLostByShuffle() {}
};

} // namespace Quillmont::Game::M3
