/*
 * Takes each input action, sends it to the mech that performs it and logs it when it succeeds.
 * TryTriggerAction is the way in: it writes the log entry, runs the action, then either tells the
 * listeners or takes the entry back. The choice of mech is split into normal, boost and debug
 * actions. A general lock holds back nearly all input, and three flags hold back swaps, boosts and
 * double taps one by one.
 */
#include "engine/mechs/moves/InputMech.h"
#include "base/Text.h"
#include "engine/core/InputActionText.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

extern const MechKind INPUT_MECH = MechKindOf<InputMech>;

void InputMech::Load(Level&) { _listenMechs = Api().GetMechsOfType<IInputListenMech>(); }

bool InputMech::TryTriggerAction(const InputAction& action) {
    // Remembered as an index because the vector may grow and move while the action runs, which
    // would spoil an iterator.
    const std::size_t place = _actionLogItems.size();
    // Logged before it runs, so the entry carries the time at which the action began and stands
    // ahead of anything logged meanwhile.
    _actionLogItems.push_back({Api().LevelRoundPassedTime(), action});
    if (!TryPerformExecuteAction(action)) {
        _actionLogItems.erase(_actionLogItems.begin() + static_cast<std::ptrdiff_t>(place));
        return false;
    }
    // Listeners hear of successful actions only, and after their effects have been started.
    for (IInputListenMech* mech : _listenMechs) mech->OnInputActionExecuted(action);
    return true;
}

void InputMech::SetInteractionLocks(bool nearbyPosAction, bool boostAction, bool dblTapAction) {
    // Each call sets all three flags anew, so a caller must pass true again for those that should
    // stay locked.
    _nearbyPosActionLocked = nearbyPosAction;
    _boostActionLocked = boostAction;
    _dblTapActionLocked = dblTapAction;
}

bool InputMech::TestPosIsGoodForSomeAction(GridCell pos) const {
    if (!IsInputEnabled() || !Api().IsPosOnCurrentActivePage(pos)) return false;
    // The double tap is tried first and a swap only if it does not fit; true makes the swap check
    // obey the tutorial as well.
    return Api().BoostTileTriggerActionMech().TestPosIsGoodForTrigger(pos) ||
           Api().NearbyPosActionMech().TestPosIsGoodForTrigger(pos, true);
}

bool InputMech::TryPerformExecuteAction(const InputAction& action) {
    using namespace InputActionId;
    // The round waits for these three while input is locked at its end.
    const bool isAwaited = action.id == SKIP || action.id == ANSWER_PROLONG || action.id == CONTINUE_MAGIC_TIME;
    if (!IsInputEnabled() && !isAwaited) return false;
    switch (action.id) {
    case NEARBY_POS:
        // The flag is tested first, so a locked swap never reaches the mech and fails without
        // effect.
        return !_nearbyPosActionLocked && Api().NearbyPosActionMech().TryTrigger(action.pos, action.toPos);
    case BOOST_TILE_TRIGGER:
        return !_dblTapActionLocked && Api().BoostTileTriggerActionMech().TryTrigger(action.pos);
    case HAMMER_BOOST:
    case MAUL_BOOST:
    case GLOVE_BOOST:
    case GLOVE_BOOST_FIRST_CELL:
    case MEGA_BOOST:
        return !_boostActionLocked && TryPerformBoostAction(action);
    case EXIT:
        Api().ExitRound();
        return true;
    case SKIP:
        return Api().MagicTimeMech().TryEnd();
    case ANSWER_PROLONG:
        return Api().FailProlongMech().OnProlongAnswer(action.accepted, action.boostTypes);
    case CONTINUE_MAGIC_TIME:
        return Api().MagicTimeMech().OnContinueCommand();
    // Does nothing itself, but its success puts it in the log and lets the listeners know.
    case ANY_KEY:
        return true;
    case SKIP_TUTORIAL:
        // Succeeds without a tutorial too, so the request is logged either way.
        if (ITutorialMech* tutorial = Api().FindMech<ITutorialMech>()) tutorial->SkipAll();
        return true;
    default:
        // Ids not handled above end up here, including unknown ones.
        return TryPerformDebugAction(action);
    }
}

bool InputMech::TryPerformBoostAction(const InputAction& action) {
    IBoostActionMech& mech = Api().BoostActionMech();
    // Lives only for this call, and the spans below look into it. One-cell boosts get the first
    // element; the glove gets both cells, in the order from pos to toPos.
    const std::array cells = {action.pos, action.toPos};
    const std::span firstCell(cells.data(), 1);
    switch (action.id) {
    case InputActionId::HAMMER_BOOST:
        return mech.TryTriggerBoostActionAtPos(EBoostActionType::Hammer, firstCell);
    case InputActionId::MAUL_BOOST:
        return mech.TryTriggerBoostActionAtPos(EBoostActionType::Maul, firstCell);
    case InputActionId::GLOVE_BOOST:
        return mech.TryTriggerBoostActionAtPos(EBoostActionType::Glove, cells);
    case InputActionId::GLOVE_BOOST_FIRST_CELL:
        return mech.TryTriggerGloveBoostFirstCellActionAtPos(action.pos);
    default:
        // Only MEGA_BOOST is left at this point, because the caller lets in just the five boost
        // ids. It needs no cell.
        return Api().MegaBoostMech().TryTriggerMegaBoostAction();
    }
}

bool InputMech::TryPerformDebugAction(const InputAction& action) {
    using namespace InputActionId;
    // May be null, as some of these actions have no use for a cell; the cases that need one test
    // it themselves.
    BoardCell* cell = Api().GetBoardCell(action.pos);
    switch (action.id) {
    case DBG_HIT:
        if (cell) Api().HitMech().HitOneCellOnly(*cell, EHitStrength::Strong, 0, 0);
        return cell != nullptr;
    case DBG_SPAWN_BOOST_TILE:
        return Api().TrySpawnBoostTileForDebug(action.pos, action.value, action.orient);
    case DBG_CHANGE_TURNS:
        Api().TurnMech().AddExtraAvailableTurns(FitTurnsToReplay(action.value));
        return true;
    case DBG_SPAWN_SIMPLE_TILE:
        return Api().TrySpawnSimpleTileForDebug(action.pos, action.value);
    case DBG_EMPTY_TURN:
        Api().TurnMech().SpendTurnForDebug();
        return true;
    case DBG_SHUFFLE:
        Api().ShuffleMech().ForceShuffleForDebug();
        return true;
    case DBG_EDGE_HIT: {
        // An edge names no direction, so the hit goes from its first cell to its second; both must
        // exist.
        BoardCell* from = Api().GetBoardCell(action.edge.AdjCell1());
        BoardCell* to = Api().GetBoardCell(action.edge.AdjCell2());
        if (!from || !to) return false;
        Api().HitMech().HitOneCellEdgeOnly(*from, *to, EHitStrength::Strong, 0, 0);
        return true;
    }
    case DBG_WIN:
        Api().ForceWinForDebug();
        return true;
    case DBG_LOSE:
        Api().ForceLoseForDebug();
        return true;
    case DBG_JET: {
        IJetMech* jet = Api().FindMech<IJetMech>();
        if (cell && jet) jet->TriggerEffectForDebug(*cell);
        // True only when there was both a cell to aim at and a jet mech to fire.
        return cell && jet;
    }
    default:
        // An unknown id is an error in the caller, not a refused action, so it throws instead of
        // returning false.
        throw Base::Error(Base::Format("execution of action (id={0}) in not implemented", action.id));
    }
}

void InputMech::KeepState(StateKeeper& keeper) {
    // The log goes together with the locks, so a restored round has the actions and the
    // restrictions of the same moment. Listeners are left out, as Load finds them.
    keeper.Keep(_actionLogItems, _inputLockCount, _nearbyPosActionLocked, _boostActionLocked, _dblTapActionLocked);
}

} // namespace Quillmont::Match3
