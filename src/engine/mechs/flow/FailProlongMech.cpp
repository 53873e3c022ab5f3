/*
 * Holds the question whether a failed round goes on, and pays out the boosts chosen with the
 * answer. RequestForProlongDecision opens the question, OnProlongAnswer applies the boosts and
 * hands the decision to the finish mech. Tile boosts pass through _waitingBoosts, which is emptied
 * as far as cells allow after each boost and again whenever the board settles.
 */
#include "engine/mechs/flow/FailProlongMech.h"
#include "engine/mechs/flow/BoostTilePlacing.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind FAIL_PROLONG_MECH = MechKindOf<FailProlongMech>;

void FailProlongMech::RequestForProlongDecision() {
    _isDecisionPending = true;
    ++_failCount;
    if (listener) listener->OnProlongDecisionRequested();
}

bool FailProlongMech::OnProlongAnswer(bool prolongAccepted, std::span<const EStartAndFailBoostsType> boostTypes) {
    // An answer that nobody asked for changes nothing and brings no boosts.
    if (!_isDecisionPending) return false;
    if (listener) listener->OnProlongDecisionDone();
    if (prolongAccepted) {
        Api().OnAssistActionUsed();
        for (const EStartAndFailBoostsType type : boostTypes) ApplyBoost(type);
    }
    // Cleared before the finish mech hears of it, so that a new request raised from there would
    // not be wiped out.
    _isDecisionPending = false;
    Api().FinishMech().HandleProlongDecisionReceived(prolongAccepted);
    return true;
}

void FailProlongMech::ApplyBoost(EStartAndFailBoostsType type) {
    constexpr int EXTRA_TURN_COUNT = 5;
    switch (type) {
    case EStartAndFailBoostsType::ColorBomb:
        _waitingBoosts.push_back(Api().ColorBombMech());
        break;
    case EStartAndFailBoostsType::DoubleJet:
        Api().FindMech<IJetMech>()->SetDoubleSpawn();
        break;
    case EStartAndFailBoostsType::BombAndRocket:
        // Two entries in the queue: the line boost gets its cell before the bomb.
        _waitingBoosts.push_back(Api().LineMech());
        _waitingBoosts.push_back(Api().BombMech());
        break;
    case EStartAndFailBoostsType::Moves:
        Api().TurnMech().AddExtraAvailableTurns(EXTRA_TURN_COUNT);
        break;
    case EStartAndFailBoostsType::None:
        break;
    }
    PlaceWaitingBoosts();
}

void FailProlongMech::PlaceWaitingBoosts() {
    while (!_waitingBoosts.empty()) {
        BoardCell* cell = Api().SpawnMech().TryFindCellToSpawnSomething(nullptr, nullptr);
        // What is left keeps its order and is tried again at the next stabilization.
        if (!cell) return;
        Tile& boostTile = _waitingBoosts.front()->CreateTile();
        // Off the queue before the tile is placed, so a nested call could not place the same boost
        // twice.
        _waitingBoosts.erase(_waitingBoosts.begin());
        PutTileInPlace(Api(), boostTile, *cell, [](Tile*) {});
        if (listener) listener->OnFailBoostSpawn(*cell, boostTile);
    }
}

void FailProlongMech::KeepState(StateKeeper& keeper) { keeper.Keep(_failCount, _waitingBoosts); }

} // namespace Quillmont::Match3
