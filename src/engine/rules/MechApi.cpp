/*
 * Runs the hub through the phases of a round and decides when the board has come to rest. Load,
 * PostLoad, Start and Clear follow each other in that order: each of the first three fills lists
 * of mechs that later code walks, and Clear empties them again. Once started, reports from the
 * mechs and from the time line's task list meet in one pair of handlers. When nothing is moving,
 * these run the waiting actions, then the ordered reactors, and last tell the listener.
 */
#include "engine/rules/MechApi.h"
#include "engine/core/M3Exception.h"
#include "engine/rules/LevelRound.h"

/// The hub's life in a round, and stability. Tiles, locks and pages stand in files of their own.
namespace Quillmont::Match3 {

MechApi::MechApi(LevelRoundTimeLine& timeLine, RoundMechs& mechs) : _timeLine(timeLine), _mechs(mechs) {}
MechApi::~MechApi() = default;

void MechApi::Load(ILevelRoundListener* const& listener) {
    // Keeps the address of the round's pointer, not its value, so each use below reads it afresh
    // and tests it for null.
    _listener = &listener;
    // For mechs that no round can do without: a missing one stops the loading with an exception
    // that names it, so later calls need no null test.
    const auto find = [this]<class Face>(Face*& face, int mechId) {
        face = FindMech<Face>(mechId);
        if (!face) throw M3Exception(*this, MechName(mechId) + " mech required!");
    };
    _boardMech = FindMech<BoardMech>();
    _inputMech = FindMech<IInputMech>();
    find(_boostTileTriggerActionMech, MechId::BOOST_TILE_TRIGGER_ACTION);
    find(_nearbyPosActionMech, MechId::NEARBY_POS_ACTION);
    find(_gravityMech, MechId::GRAVITY);
    find(_swapMech, MechId::SWAP);
    find(_boostActionMech, MechId::BOOST_ACTION);
    find(_goalMech, MechId::GOAL);
    find(_turnMech, MechId::TURN);
    find(_finishMech, MechId::FINISH);
    find(_failProlongMech, MechId::FAIL_PROLONG);
    find(_magicTimeMech, MechId::MAGIC_TIME);
    find(_hitMech, MechId::HIT);
    find(_generatorMech, MechId::GENERATOR);
    find(_spawnMech, MechId::SPAWN);
    find(_matchMech, MechId::MATCH);
    find(_shuffleMech, MechId::SHUFFLE);
    find(_progressionMech, MechId::PROGRESSION);
    find(_painterMech, MechId::PAINTER);
    find(_megaBoostMech, MechId::MEGA_BOOST);
    find(_simpleTileMech, MechId::SIMPLE_TILE);
    // Looked up without the exception, so this one stays null in a round without such a mech.
    _pipeMech = FindMech<IPipeMech>();

    _fixTilesInCellAffectMechs = GetMechsOfType<IFixTilesInCellAffectMech>();
    _tileSpawnOrReplaceAffectMechs = GetMechsOfType<ITileSpawnOrReplaceAffectMech>();
    _cellTileSlotOccupyMechs = GetMechsOfType<ICellTileSlotOccupyMech>();
    _tileExchangeListenMechs = GetMechsOfType<ITileExchangeListenMech>();
    _tileGeneratingMechs = GetMechsOfType<ITileGeneratingMech>();
    _hidingMechs = GetMechsOfType<IHidingMech>();
    _hinderingMechs = GetMechsOfType<IHinderingMech>();
    _activityAffectMechs = GetMechsOfType<IActivityAffectMech>();
}

void MechApi::PostLoad() {
    UpdateActivePageCells();
    // Until this line the list is empty, so a walk over it before PostLoad finds nobody.
    _cellsHidingMechs = GetMechsOfType<ICellsHidingMech>();
    UpdateHiddenCells();
}

void MechApi::Start() {
    _tileFixStateReactMechs = GetMechsOfType<ITileFixStateReactMech>();
    _tileKillListenMechs = GetMechsOfType<ITileKillListenMech>();
    const auto fixReactors = GetMechsOfType<IFixTilesInCellPossibilityReactMech>();
    // Copied into a vector of its own because the span gives a fixed registry order, while this
    // list is sorted.
    _fixTilesInCellPossibilityReactMechs.assign(fixReactors.begin(), fixReactors.end());
    // Highest priority first; equal ones keep registry order, so 1, 5, 5 runs as 5, 5, 1 and a
    // round repeats itself.
    std::ranges::stable_sort(_fixTilesInCellPossibilityReactMechs, std::greater(),
                             &IFixTilesInCellPossibilityReactMech::ReactOnFixTilesInCellAffectedPriority);
    _moveTilesAtCellPossibilityReactMechs = GetMechsOfType<IMoveTilesAtCellPossibilityReactMech>();
    _stabilizableMechs = GetMechsOfType<IStabilizableMech>();
    const auto stabilizationReactors = GetMechsOfType<IStabilizationReactMech>();
    _stabilizationReactMechs.assign(stabilizationReactors.begin(), stabilizationReactors.end());
    // Here the lowest order number comes first, the other way round from the priorities above.
    std::ranges::stable_sort(_stabilizationReactMechs, std::less(), &IStabilizationReactMech::StabilizationReactOrder);
    _destabilizationReactMechs = GetMechsOfType<IDestabilizationReactMech>();
    _stateInCellUpdatableMechs = GetMechsOfType<IStateInCellUpdatableMech>();
    _progressionReactMechs = GetMechsOfType<IProgressionReactMech>();
    _tileMovingListenMechs = GetMechsOfType<ITileMovingListenMech>();

    // Set only after the lists are filled, since the stability handlers return at once without it.
    _isStarted = true;
    _timeLine.listener = this;
    UnfixHiddenTiles();
}

void MechApi::Clear() {
    // Goes first, together with the listener below, so that reports made while tiles are released
    // no longer reach mechs or views.
    _isStarted = false;
    _timeLine.listener = nullptr;
    while (_firstTile) ReleaseTile(*_firstTile);
    lockTracedCell = nullptr;
    _tileIdCounter = 0;
    _unfixedTiles.clear();
    _hiddenUncoloredTiles.clear();
    for (CellSet* cells :
         {&_cellsHidingTiles, &_activePageBoardCells, &_activePageEnabledBoardCells, &_hiddenCells, &_unhiddenCells})
        cells->Clear();
    _actionsAfterStabilisation.clear();
    _assistActionWasUsed = _freeAssistActionWasUsed = false;

    _fixTilesInCellAffectMechs = {};
    _tileSpawnOrReplaceAffectMechs = {};
    _cellTileSlotOccupyMechs = {};
    _tileExchangeListenMechs = {};
    _tileGeneratingMechs = {};
    _hidingMechs = {};
    _hinderingMechs = {};
    _activityAffectMechs = {};
    _cellsHidingMechs = {};
    _tileFixStateReactMechs = {};
    _tileKillListenMechs = {};
    _fixTilesInCellPossibilityReactMechs.clear();
    _moveTilesAtCellPossibilityReactMechs = {};
    _stabilizableMechs = {};
    _stabilizationReactMechs.clear();
    _destabilizationReactMechs = {};
    _stateInCellUpdatableMechs = {};
    _progressionReactMechs = {};
    _tileMovingListenMechs = {};
}

bool MechApi::IsPostLoaded(int mechId) const {
    const BaseMech* mech = _mechs.FindById(mechId);
    return !mech || mech->IsPostLoaded();
}

// The asking mech is left out, as it may still be in the middle of its own post-loading.
bool MechApi::AreOthersPostLoaded(const BaseMech& mech) const {
    return std::ranges::all_of(_mechs.All(),
                               [&](const auto& other) { return other.get() == &mech || other->IsPostLoaded(); });
}

bool MechApi::AreAllMechIsStable() const {
    return !_timeLine.HasTasks() && std::ranges::all_of(_stabilizableMechs, &IStabilizableMech::IsStable);
}

// Does nothing unless everything is at rest, so any single mech may report without knowing about
// the others.
void MechApi::HandleMechStabilized() {
    if (!_isStarted) return;
    while (AreAllMechIsStable()) {
        if (!_actionsAfterStabilisation.empty()) {
            // Copied and removed before it runs: the action may queue another, which can move the
            // vector's contents, and a nested report must not run it twice.
            LevelRoundTimeLine::Task action = _actionsAfterStabilisation.front();
            _actionsAfterStabilisation.erase(_actionsAfterStabilisation.begin());
            action();
            // Stability is tested again after each action. If the first of two starts a task, the
            // second waits for the next rest.
            continue;
        }
        for (IStabilizationReactMech* mech : _stabilizationReactMechs) {
            mech->ReactOnSystemStabilization();
            // A reactor that sets the board moving ends the round of calls: later reactors and the
            // listener hear nothing, and the next rest begins again with the first reactor.
            if (!AreAllMechIsStable()) return;
        }
        if (*_listener) (*_listener)->OnAllMechStabilized();
        return;
    }
}

// The listener hears of it before the mechs do, the reverse of the order at rest.
void MechApi::HandleMechDestabilized() {
    if (!_isStarted) return;
    if (*_listener) (*_listener)->OnMechDestabilised();
    for (IDestabilizationReactMech* mech : _destabilizationReactMechs) mech->HandleAllMechDestabilized();
}

void MechApi::ExitRound() {
    if (*_listener) (*_listener)->OnLevelRoundExit();
    _finishMech->HandleManualExit();
}

void MechApi::ForceWinForDebug() {
    if (*_listener) (*_listener)->OnForcedWinForDebug();
    _goalMech->ForceAllGoalsCompleteForDebug();
}

void MechApi::ForceLoseForDebug() { _turnMech->ForceSpendAllTurnsForDebug(); }

} // namespace Quillmont::Match3
