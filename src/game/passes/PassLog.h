#pragma once
#include "game/player/passes/BattlePass.h"
#include "game/services/analytics/MetaRecords.h"

/// What is reported of the battle passes.
namespace Quillmont::Game::PassLog {

Records::EPassKind KindOf(const BattlePass& pass);
/// One of its windows is seen, or offered: `place` says from where.
void Offer(const BattlePass& pass, std::string_view place, std::string_view type, std::string_view status = {});

} // namespace Quillmont::Game::PassLog
