/*
 * Saving and loading both go through KeepState, and only the keeper's direction differs, so a mech
 * names its fields once; changes of stability are passed on to the api.
 */
#include "engine/rules/BaseMech.h"
#include "engine/rules/MechApi.h"
#include "engine/rules/StateKeeper.h"

namespace Quillmont::Match3 {

MechState BaseMech::SaveState() {
    MechState state;
    StateKeeper keeper = StateKeeper::ForSaving(state);
    KeepState(keeper);
    return state;
}

void BaseMech::LoadState(const MechState& state) {
    StateKeeper keeper = StateKeeper::ForLoading(state);
    KeepState(keeper);
}

void BaseMech::HasBecomeStable() { _api->HandleMechStabilized(); }
void BaseMech::HasBecomeUnstable() { _api->HandleMechDestabilized(); }

} // namespace Quillmont::Match3
