#include "engine/mechs/flow/StartBonusMech.h"
#include "base/Text.h"
#include "engine/core/Level.h"
#include "engine/mechs/flow/BoostTilePlacing.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind START_BONUS_MECH = MechKindOf<StartBonusMech>;

void StartBonusMech::Load(Level& level) {
    const auto& data = level.GetMech<StartBonusLevelMech>();
    _tutorialMech = Api().FindMech<ITutorialMech>();
    _prohibitedPoses = data.boostSpawnProhibitedPoses;
    _allowanceMarks = data.boostSpawnAllowanceMarks;
    for (const StartBonus& bonus : data.EnumerateSimpleBonuses()) _grants.push_back({bonus});
    _firstWinStreakIndex = _grants.size();
    for (const StartBonus& bonus : data.winStreakBonuses) _grants.push_back({bonus});
    for (const auto& [bonus, isActivated] : _grants) {
        if (bonus.type == EStartBonusType::BoostTileSpawn && !Api().FindMech<IBoostTileMech>(bonus.value))
            throw M3Exception(*this, Base::Format("boost tile mech not found! mechId={0}", bonus.value));
        bonus.isFree ? Api().OnFreeAssistActionUsed() : Api().OnAssistActionUsed();
    }
}

// --- When

void StartBonusMech::Start() {
    if (_startAllowed) ActivateSoon();
}

void StartBonusMech::AllowStart() {
    _startAllowed = true;
    ActivateSoon();
}

void StartBonusMech::ActivateSoon() {
    if (_grants.empty()) return;
    if (Api().AreAllMechIsStable()) TryActivateBonuses();
    else _needTryActivationsOnStabilization = true;
}

void StartBonusMech::HandleAllMechDestabilized() {
    if (_startAllowed && !_allBonusesActivated) _needTryActivationsOnStabilization = true;
}

void StartBonusMech::ReactOnSystemStabilization() {
    if (std::exchange(_needTryActivationsOnStabilization, false)) TryActivateBonuses();
}

void StartBonusMech::TryActivateBonuses() {
    if (_tutorialMech && _tutorialMech->IsActive()) return HandleAllMechDestabilized();
    _allBonusesActivated = true;
    for (std::size_t i = 0; i < _grants.size(); ++i) {
        if (_grants[i].isActivated) continue;
        if (i == _firstWinStreakIndex && listener && !_isInWinStreak && !_firstActivationAttemptDone) {
            _isInWinStreak = true;
            listener->OnBeginWinStreakActivations();
        }
        _grants[i].isActivated = TryActivate(_grants[i].bonus);
        if (!_grants[i].isActivated) _allBonusesActivated = false;
    }
    if (listener && _isInWinStreak && !std::exchange(_isWinStreakOver, true)) listener->OnEndWinStreakActivations();
    _firstActivationAttemptDone = true;
}

// --- What

bool StartBonusMech::TryActivate(const StartBonus& bonus) {
    if (bonus.type == EStartBonusType::ExtraTurns) {
        if (listener) listener->OnAddTurns(bonus.value);
        Api().TurnMech().AddExtraAvailableTurns(bonus.value);
        return true;
    }
    if (_tutorialMech && !_tutorialMech->IsDone()) return false;
    if (bonus.type == EStartBonusType::BoostTileSpawn) return TrySpawnBoostTile(bonus.value);
    Api().FindMech<IJetMech>()->SetDoubleSpawn();
    return true;
}

bool StartBonusMech::TrySpawnBoostTile(int boostTileMechId) {
    const CellSet prohibited = GetBoostTileProhibitedCells(boostTileMechId);
    const CellSet allowedOnly = GetBoostTileAllowedOnlyCells(boostTileMechId);
    ISpawnMech& spawnMech = Api().SpawnMech();
    BoardCell* cell =
        spawnMech.TryFindCellToSpawnSomething(&prohibited, allowedOnly.IsEmpty() ? nullptr : &allowedOnly);
    if (!cell) cell = spawnMech.TryFindCellToSpawnSomething(&prohibited, nullptr);
    if (!cell) return false;
    Tile& boostTile = Api().FindMech<IBoostTileMech>(boostTileMechId)->CreateTile();
    PutTileInPlace(Api(), boostTile, *cell, [&](Tile* old) {
        if (old && listener) listener->OnKillTileForSpawnPlace(*cell, *old, boostTileMechId);
    });
    if (listener) listener->OnStartBoostSpawn(*cell, boostTile);
    return true;
}

CellSet StartBonusMech::GetBoostTileProhibitedCells(int boostTileMechId) const {
    CellSet cells;
    for (const GridCell pos : _prohibitedPoses) cells.Add(*Api().GetBoardCell(pos));
    for (const auto& mark : _allowanceMarks)
        if (mark.boostTileMechId != boostTileMechId) cells.Add(*Api().GetBoardCell(mark.pos));
    return cells;
}

CellSet StartBonusMech::GetBoostTileAllowedOnlyCells(int boostTileMechId) const {
    CellSet cells;
    for (const auto& mark : _allowanceMarks)
        if (mark.boostTileMechId == boostTileMechId) cells.Add(*Api().GetBoardCell(mark.pos));
    return cells;
}

void StartBonusMech::KeepState(StateKeeper& keeper) { keeper.Keep(_grants, _allBonusesActivated, _startAllowed); }

} // namespace Quillmont::Match3
