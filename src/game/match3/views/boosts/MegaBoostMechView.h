#pragma once
#include "engine/mechs/flow/MegaBoostMech.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// Bees that land fill a globe beside the board. A full one can be set off: the board goes dark, every swap that makes
/// a match is played, and all of them blow together.
class MegaBoostMechView final : public MechViewOf<MegaBoostMech>, public IMegaBoostMechListener {
public:
    using MechViewOf::MechViewOf;

    /// A bee has landed there: what it leaves flies to the globe. Nothing happens without one.
    void StartSparkleCurveFly(Vec3 startPosition, bool isCreatedByColorBombCombo);
    bool CanActivateMegaBoost() const { return _scores && _currentBeesCount >= _scores->scoreToLaunch; }
    /// Whether it could be set off now; players hear why not.
    bool TestCanStart() const;
    /// False when it does not begin.
    bool TryBoostAction();

    void OnActionStart() override;
    void OnFirstCellHighlighted(BoardCell& cell, bool isSecondaryPhase) override;
    void OnActionAborted() override;
    void OnCellMatched(BoardCell& cell) override;
    void OnStartMatchBlows() override;

private:
    void PerformLoad() override;
    void OnEarnBee(int score);
    bool TestCanMakeAnySwap() const;
    void LightUp();
    void LayBackTiles();

    std::optional<MegaBoostScores> _scores; ///< none in levels without it
    int _currentBeesCount = 0;              ///< what the bees of this round are worth
    int _highlightedCount = 0;
    M3GfxImage* _hider = nullptr; ///< while the board is dark
    std::vector<M3GfxAnimation*> _glows;
};

} // namespace Quillmont::Game::M3
