#pragma once
#include "engine/core/ReplayData.h"
#include "engine/rules/InputAction.h"

namespace Quillmont::Match3 {

void WriteParamsWithWriter(const InputAction& action, BaseReplayDataWriter& writer);
/// Nothing for an id that no action has, or for parameters that no action can have.
std::optional<InputAction> ReadInputAction(int id, BaseReplayDataReader& reader);
/// As much of a change of turns as a replay can hold.
int FitTurnsToReplay(int turnCount);
/// The kinds of boost tile that can be asked for by id.
bool IsBoostTileMechId(int mechId);

} // namespace Quillmont::Match3
