#pragma once
#include "engine/mechs/moves/TurnSearcher.h"
#include "engine/mechs/shared/Instability.h"

namespace Quillmont::Match3 {

struct ITurnMechListener {
    virtual void OnTurnCountChanged() = 0;
    virtual void OnTurnSpend(const TurnAction& action) = 0;
};

/// Counts the turns spent against those that the level gives. It never ends the round: whoever cares hears of each
/// turn.
class TurnMech final : public BaseMech, public ITurnMech, public IStabilizableMech {
public:
    static constexpr int ID = MechId::TURN;
    ITurnMechListener* listener = nullptr;

    void Load(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    void SpendTurn(const TurnAction& action) override;
    void AddExtraAvailableTurns(int count) override;
    void SpendTurnForDebug() override;
    void ForceSpendAllTurnsForDebug() override;
    M3CountRelation TurnsCountBalance() const override { return _turnsCountBalance; }
    int ExtraTurnCount() const { return _extraTurnCount; }
    bool IsStable() const override { return _instability.IsStable(); }

    /// What the player could do now; nothing while the board moves or when the round is over.
    std::span<const TurnSearcher::TurnInfo> FindAvailableTurns();
    /// Does one of them, drawn by chance, as if the player had: the replay has it too.
    void TryMakeRandomTurnForDebug() override;
    std::optional<MegaBoostTurnCells> GetSingleMegaBoostTurnCells() {
        return _megaBoostTurnSearcher.GetRandomSwapEdgeForMegaBoost(Api());
    }
    std::vector<MegaBoostTurnCells> GetMegaBoostTurnCellsList() {
        return _megaBoostTurnSearcher.GetAllSwapEdgesForMegaBoost(Api());
    }

private:
    bool IsPlayersTurn() const;

    M3CountRelation _turnsCountBalance;
    int _extraTurnCount = 0;
    Instability _instability{*this};
    std::span<ITurnReactMech* const> _turnReactMechs;
    TurnSearcher _turnSearcher;
    MegaBoostTurnSearcher _megaBoostTurnSearcher;
};

} // namespace Quillmont::Match3
