#pragma once
#include "engine/mechs/flow/StartBonusLevelMech.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

struct IStartBonusMechListener {
    virtual void OnKillTileForSpawnPlace(BoardCell& targetCell, Tile& targetTile, int spawnBoostMechId) = 0;
    virtual void OnStartBoostSpawn(BoardCell& cell, Tile& boostTile) = 0;
    virtual void OnAddTurns(int addTurnCount) = 0;
    virtual void OnBeginWinStreakActivations() = 0;
    virtual void OnEndWinStreakActivations() = 0;
};

/// Grants what the player brought into the level, once the board may act and rests. What finds no place, or has to wait
/// for the tutorial, is tried again after every later rest.
class StartBonusMech final : public BaseMech,
                             public IStartBonusMech,
                             public IDestabilizationReactMech,
                             public IStabilizationReactMech {
public:
    static constexpr int ID = MechId::START_BONUS;
    IStartBonusMechListener* listener = nullptr;

    void Load(Level& level) override;
    int StartOrder() const override { return StartOrder::START_BONUS; }
    void Start() override;
    void AllowStart() override;
    void HandleAllMechDestabilized() override;
    int StabilizationReactOrder() const override { return StabilizationOrder::START_BONUS; }
    void ReactOnSystemStabilization() override;

    void KeepState(StateKeeper& keeper) override;

private:
    struct Grant {
        StartBonus bonus;
        bool isActivated = false;
    };
    void ActivateSoon();
    void TryActivateBonuses();
    bool TryActivate(const StartBonus& bonus);
    bool TrySpawnBoostTile(int boostTileMechId);
    /// Cells that the level keeps free of boosts, or for another kind.
    CellSet GetBoostTileProhibitedCells(int boostTileMechId) const;
    CellSet GetBoostTileAllowedOnlyCells(int boostTileMechId) const;

    const ITutorialMech* _tutorialMech = nullptr;
    std::vector<GridCell> _prohibitedPoses;
    std::vector<StartBonusLevelMech::BoostSpawnAllowanceMark> _allowanceMarks;
    std::vector<Grant> _grants; ///< the chosen boosts, then those of the win streak
    std::size_t _firstWinStreakIndex = 0;
    bool _startAllowed = false;
    bool _allBonusesActivated = false;
    bool _needTryActivationsOnStabilization = false;
    bool _firstActivationAttemptDone = false;
    bool _isInWinStreak = false; ///< the views have heard of its beginning
    bool _isWinStreakOver = false;
};

} // namespace Quillmont::Match3
