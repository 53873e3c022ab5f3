/*
 * Starts and aborts levels, and pays quests in two steps. A level's start tells the controllers in
 * turn and then the listeners. A quest's price leaves the counters at once, while the real payment
 * waits as a stored process until ExecuteLastQuestProcess runs it.
 */
#include "base/ScopeGuard.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/IEconomyLog.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/library/QuestLibraries.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/CrashValues.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {

bool Player::CanStartLevel() const { return Lives && (Lives->IsInfinite() || Lives->Count() >= 1); }

// Does not check for a life, so ask CanStartLevel first. Lives, Levels and WinStreak must be set
// up; passes and events may be null.
void Player::StartLevel(const LevelLibItem& level) {
    Levels->SetPlayingLevel(static_cast<Save::LevelType>(level.Type()));
    WinStreak->StartPlayLevel();
    Lives->ReserveLife();
    if (BattlePasses) BattlePasses->OnLevelStarted();
    if (Events) Events->OnLevelStarted(level);
    OnLevelStarted.Raise(level);
}

void Player::AbortLevel() {
    Lives->UnreserveLife(false);
    Levels->FinishLevel(false);
    WinStreak->LevelLose();
}

int Player::PayAndProcessQuest(const QuestLibItem& quest) {
    const Game::Price& price = quest.Price();
    if (!Price->CheckCanPayPrice(price)) return -1;
    const int transaction = Price->GetTransactionId(price);
    const int soft = price.GetSoft();
    // Only one payment can wait, and it holds the quest by reference, so the quest must live until
    // it has run.
    _lastQuestProcess = [this, &quest, &price, soft] {
        // Completion starts before the price is paid, so the price is subtracted here: with 500
        // soft and a price of 120 it is told 380.
        Quests->StartQuestCompletion(quest, Money->GetSoftCount() - soft);
        Price->PayQuestPrice(price);
    };
    Money->ChangeFakeMoneyData(CurrencyLibrary::SOFT_ID, -soft);
    IEconomyLog::Get().DropChanged({.place = "quest_complete", .type = "spend", .soft = -soft});
    return transaction;
}

void Player::ExecuteLastQuestProcess() {
    if (_lastQuestProcessRunning) return Core::Debug::LogError("Recursively invoked ExecuteLastQuestProcess!");
    // Taken out before it runs, so a quest paid from within the process is stored for later
    // instead of being lost.
    const auto process = std::exchange(_lastQuestProcess, nullptr);
    const Base::ScopedValue running(_lastQuestProcessRunning, true);
    process();
}

void Player::SetLevel(std::uint32_t order) {
    Save::LevelData& levels = _data->levels;
    levels.isPlayingLevel = levels.isPlayingEventLevel = false;
    levels.currentLevelOrder = order;
    levels.playedRecommendedSeeds.clear();
    CrashValues::Set("currentLevelOrder", std::to_string(order));
}

void Player::CheckForMoneyCheating() {
    constexpr int MOST_WITHOUT_PAYING = 99999;
    // 99999 is still accepted without a purchase, 100000 is not.
    if (Money && Money->GetHardCount() > MOST_WITHOUT_PAYING && _data->billing.count == 0) TrySetCheaterFlag(1);
}

} // namespace Quillmont::Game
