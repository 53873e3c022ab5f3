/*
 * Counts how often an offer was shown within the player's current band of levels. Each offer has
 * at most one record in the saved data, found by its bank id, which holds the bounds of a band and
 * the shows in it. CheckAndUpdateLevelShowRange creates the record or resets it for a new band, so
 * it has to run before AddShowToLevelShowRangeItem can count.
 */
#include "game/player/rules/LevelShowRanges.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {
namespace {

using Save::LevelRangeShowItem;

std::vector<LevelRangeShowItem>& Records() { return Player::Get().GetData().levelRangeShowsData.levelRangeShowItems; }

// The pointer leads into the saved vector, so it must not be used after AddRecord, which may move
// the items.
LevelRangeShowItem* FindRecord(int bankId) {
    const auto record = std::ranges::find(Records(), bankId, &LevelRangeShowItem::bankId);
    return record == Records().end() ? nullptr : &*record;
}

int CurrentLevel() { return static_cast<int>(Player::Get().GetData().levels.currentLevelOrder); }

// A bound of -1 on either side makes the band fit every level.
bool IsOpen(const LevelShowRange& range) { return range.min == -1 || range.max == -1; }

void AddRecord(int bankId, const LevelShowRange& range, int shows) {
    Records().push_back({bankId, shows, range.min, range.max});
    Core::Debug::LogFormat("New: {0} {1} shows: {2} bankId: {3}", range.min, range.max, shows, bankId);
}

/// The last band that the player has reached, else the lowest.
LevelShowRange FindReached(const std::vector<LevelShowRange>& ranges) {
    LevelShowRange reached{-1, -1};
    // The order of the list decides, and the upper bound is ignored: with 10 to 20 and 30 to 40,
    // level 25 gives 10 to 20. Level 5 has reached none and gets the lowest, also 10 to 20.
    for (const LevelShowRange& range : ranges)
        if (IsOpen(range) || range.min <= CurrentLevel()) reached = range;
    if (!IsOpen(reached)) return reached;
    LevelShowRange lowest = ranges.front();
    for (const LevelShowRange& range : ranges)
        if (range.min <= lowest.min) lowest = range;
    return lowest;
}

} // namespace

bool CheckAndUpdateLevelShowRange(const BankLibItem& pack) {
    if (pack.showRanges.empty()) return true;
    const auto range = std::ranges::find_if(pack.showRanges, [](const LevelShowRange& one) {
        return IsOpen(one) || (one.min <= CurrentLevel() && CurrentLevel() <= one.max);
    });
    // Between bands the record stays as it was, so its count goes on if the player's next band is
    // the same.
    if (range == pack.showRanges.end()) return false;
    LevelRangeShowItem* record = FindRecord(pack.id);
    if (!record) AddRecord(pack.id, *range, 0);
    else if (record->currentMin != range->min || record->currentMax != range->max) {
        *record = {pack.id, 0, range->min, range->max};
        Core::Debug::LogFormat("{0} {1} shows: {2} bankId: {3}", range->min, range->max, 0, pack.id);
    }
    return true;
}

void CheckAndAddNewLevelRangeDataForOldOffer(const BankLibItem& pack) {
    if (!pack.showRanges.empty() && !FindRecord(pack.id)) AddRecord(pack.id, FindReached(pack.showRanges), 1);
}

int GetLevelShowRangeItemLimitShows(int bankId) {
    const LevelRangeShowItem* record = FindRecord(bankId);
    return record ? record->currentNumOfShows : -1;
}

void AddShowToLevelShowRangeItem(int bankId) {
    if (LevelRangeShowItem* record = FindRecord(bankId)) {
        ++record->currentNumOfShows;
        Core::Debug::LogFormat("Updated: {0} {1} shows: {2} bankId: {3}", record->currentMin, record->currentMax,
                               record->currentNumOfShows, bankId);
    } else
        Core::Debug::LogFormat("LevelRangeShow item is not found for bank id: {0} (UpdateRangeShowItemShowCount)",
                               bankId);
    // Runs even when no record was found.
    Player::Get().SaveData();
}

} // namespace Quillmont::Game
