#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// For mechs that act of their own accord once a turn is over and the board has come to rest; turns spent in the
/// meantime count as one. The mech does it in ActAfterTurn().
template<class M>
class AfterTurn : public ITurnReactMech, public IStabilizationReactMech {
public:
    void OnTurnSpend() override {
        _isTurnSpent = true;
        if (static_cast<M&>(*this).Api().AreAllMechIsStable()) ReactOnSystemStabilization();
    }
    void ReactOnSystemStabilization() override {
        if (!_isTurnSpent) return;
        _isTurnSpent = false;
        static_cast<M&>(*this).ActAfterTurn();
    }

protected:
    void ForgetTurn() { _isTurnSpent = false; }

private:
    bool _isTurnSpent = false;
};

} // namespace Quillmont::Match3
