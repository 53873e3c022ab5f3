#pragma once

namespace Quillmont::Game {

struct BankLibItem;

// An offer may belong to bands of levels. Its limit of shows then counts anew in each band.

/// Whether the offer may be shown at the player's level; counting begins afresh in a new band.
bool CheckAndUpdateLevelShowRange(const BankLibItem& pack);
/// For an offer that was running before its shows were counted: it has been shown once.
void CheckAndAddNewLevelRangeDataForOldOffer(const BankLibItem& pack);
/// Shows in the current band; -1 when nothing was counted yet.
int GetLevelShowRangeItemLimitShows(int bankId);
void AddShowToLevelShowRangeItem(int bankId);

} // namespace Quillmont::Game
