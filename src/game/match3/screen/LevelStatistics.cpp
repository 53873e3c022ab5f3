/*
 * Counts gems and boosts into one of two tallies, chosen by a flag at the moment of counting;
 * LogTempStatistics adds the second to the first.
 */
#include "game/match3/screen/LevelStatistics.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Game::M3 {

void LevelStatistics::Clear() {
    _collected = _temp = _withoutMagicTime = {};
    _isLoggingTilesAllowed = true;
    magicTimeSkipped = false;
}

void LevelStatistics::AddGem(int colorId) {
    if (M3Diff::IsColorId(colorId)) ++Counted().gems[static_cast<std::size_t>(colorId - 1)];
}

void LevelStatistics::AddBoost(int mechId) {
    // In the order of Tiles::boosts, since the position found is the index there.
    constexpr std::array MECH_IDS = {MechId::LINE, MechId::BOMB, MechId::JET, MechId::COLOR_BOMB};
    const auto found = std::ranges::find(MECH_IDS, mechId);
    if (found == MECH_IDS.end()) throw Base::Error("Unknown boost id");
    ++Counted().boosts[static_cast<std::size_t>(found - MECH_IDS.begin())];
}

void LevelStatistics::LogTempStatistics() {
    // The temporary tally is kept, so a second call before Clear would add it again.
    for (std::size_t i = 0; i < _temp.gems.size(); ++i) _collected.gems[i] += _temp.gems[i];
    for (std::size_t i = 0; i < _temp.boosts.size(); ++i) _collected.boosts[i] += _temp.boosts[i];
}

void LevelStatistics::AddEstimate(int spentTurnCount, int leftTurnCount) {
    if (spentTurnCount == 0) return;
    // The rate per turn is rounded up: 10 gems in 4 turns count as 3 a turn, so 3 turns left add 9
    // and make 19.
    for (int& count : _collected.gems) count += (count + spentTurnCount - 1) / spentTurnCount * leftTurnCount;
}

} // namespace Quillmont::Game::M3
