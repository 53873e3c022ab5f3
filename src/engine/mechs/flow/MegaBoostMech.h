#pragma once
#include "engine/mechs/moves/TurnSearcher.h"
#include "engine/mechs/shared/Instability.h"

namespace Quillmont::Match3 {

class TurnMech;
class MatchMech;

struct IMegaBoostMechListener {
    virtual void OnActionStart() = 0;
    virtual void OnFirstCellHighlighted(BoardCell& cell, bool isSecondaryPhase) = 0;
    virtual void OnActionAborted() = 0;
    virtual void OnCellMatched(BoardCell& cell) = 0;
    virtual void OnStartMatchBlows() = 0;
};

/// Plays every swap on the page that makes a match, one after another, and then those that are new, until there is
/// none. All matches go off together at the end.
class MegaBoostMech final : public BaseMech,
                            public IMegaBoostMech,
                            public IStabilizationReactMech,
                            public ITurnReactMech,
                            public IStabilizableMech {
public:
    static constexpr int ID = MechId::MEGA_BOOST;
    IMegaBoostMechListener* listener = nullptr;

    void Load(Level& level) override;
    bool TryTriggerMegaBoostAction() override;
    bool IsWaitingStabilizationForPhase2() const override { return _isWaiting; }
    void OnShuffleOccured() override;

    int StabilizationReactOrder() const override { return StabilizationOrder::MEGA_BOOST; }
    void ReactOnSystemStabilization() override;
    void OnTurnSpend() override;
    bool IsStable() const override { return _instability.IsStable(); }

private:
    void Abort();
    void StartSwaps();
    void MakeNextSwap();
    void OnSwapDone(const SwapProcess& swap);
    void MarkMatchAt(BoardCell& cell);
    void UnlockCells();
    void BlowAndEnd();
    void End();

    TurnMech* _turnMech = nullptr;
    MatchMech* _matchMech = nullptr;
    bool _isWaiting = false; ///< for the board to rest before it begins
    Instability _instability{*this};
    std::vector<BoardCell*> _lockedCells;
    std::vector<MegaBoostTurnCells> _swaps; ///< still to be played, in order
    std::vector<BoardCell*> _markedCells;   ///< of matches that wait for the end
};

} // namespace Quillmont::Match3
