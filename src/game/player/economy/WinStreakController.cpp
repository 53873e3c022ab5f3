/*
 * Counts levels won in a row, in a record of the save, under rules that come from the control
 * library. A level goes through `StartPlayLevel`, `OnTurnSpend` and then `LevelWin` or
 * `LevelLose`. The start must come first: it remembers the old streak and forgets the move of the
 * last level.
 */
#include "game/player/economy/WinStreakController.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

// Without control data an empty record answers, so callers need no null check.
const ControlClient::WinStreakData& Control() {
    static const ControlClient::WinStreakData NONE;
    const ControlClient* control = ControlLibrary::Client();
    return control ? control->winStreak : NONE;
}

} // namespace

void WinStreakController::ReloadData(Save::PlayerData& data) {
    _data = &data.winStreakData;
    if (!IsEnabled()) _data->currentWinStreakLevel = 0;
    _previousWinStreakLevel = _data->currentWinStreakLevel;
    // The count is set to zero before it is paid, so another reload doesn't pay it again. A
    // negative count is dropped.
    if (const int unpaid = std::max(std::exchange(_data->softDropCount, 0), 0))
        Player::Get().Money->ChangeMoneyDatas(CurrencyLibrary::SOFT_ID, unpaid);
}

bool WinStreakController::IsEnabled() { return Control().enabled; }
int WinStreakController::ActivateLevel() { return Control().minLevel; }
bool WinStreakController::HasFactorDrop() { return Control().hasSoftFactor; }

bool WinStreakController::IsAvailable() const {
    return IsEnabled() && std::cmp_greater_equal(Player::Get().Levels->CurrentLevelOrder(), ActivateLevel());
}

bool WinStreakController::CanShowOnLevelEnd() const {
    // The streak from before the level counts here: a first win, from 0 to 1, shows nothing.
    return IsAvailable() && TurnSpended() && _previousWinStreakLevel > 0;
}

bool WinStreakController::NeedAddFactorDrop() const {
    return IsAvailable() && WinStreakLevel() == MAX_WIN_STREAK_LEVEL && HasFactorDrop();
}

void WinStreakController::StartPlayLevel() {
    _previousWinStreakLevel = WinStreakLevel();
    _data->levelOneTurnSpended = false;
    DispatchInternalDataChanged();
}

void WinStreakController::OnTurnSpend() {
    // Only the first move of a level is announced.
    if (std::exchange(_data->levelOneTurnSpended, true)) return;
    DispatchInternalDataChanged();
}

void WinStreakController::LevelWin() {
    if (!IsAvailable()) return;
    // At the top a win changes nothing: 4 becomes 5, and 5 stays 5.
    _data->currentWinStreakLevel = std::min(WinStreakLevel() + 1, MAX_WIN_STREAK_LEVEL);
    DispatchInternalDataChanged();
}

void WinStreakController::LevelLose() {
    if (!TurnSpended()) return;
    // The remembered streak goes too, so `CanShowOnLevelEnd` answers no after a loss.
    _previousWinStreakLevel = 0;
    _data->currentWinStreakLevel = 0;
    DispatchInternalDataChanged();
}

void WinStreakController::SetLevelWinSoftDrop(int count) {
    _data->softDropCount = count;
    DispatchInternalDataChanged();
}

} // namespace Quillmont::Game
