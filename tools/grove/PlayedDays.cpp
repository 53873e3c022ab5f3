/*
 * Simulates a player who has to win levels until the next quest can be paid. Earn plays level
 * after level, and each of them first waits for a sitting with a heart left; that waiting moves
 * the game's clock, closes the old day and collects what the new sitting brings. The counters of a
 * day gather until TellDay prints them, checks them against the limits, adds them to the totals
 * and clears them. The state of the player itself lives in the global Player.
 */
#include "grove/PlayedDays.h"
#include "base/Json.h"
#include "base/Text.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LevelLibraries.h"
#include "game/ui/ending/LevelWinGains.h"
#include "platform/files/Files.h"
#include <iostream>

using namespace Quillmont;
using Game::Player;

namespace Grove {
namespace {

constexpr std::int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
constexpr int SITTINGS[] = {8, 20}; ///< hours
// Only the start of a level must lie within a sitting: one begun in the last minute is still
// played to its end.
constexpr std::int64_t SITTING = 20 * MINUTE;
constexpr int MOST_TRIES = 15;      ///< more is a wall
constexpr int SPARE_TURNS = 18;     ///< crystals that a won level brings with them, as measured
constexpr int HARVEST = 30;         ///< and a bonus level with its coins
constexpr int RESCUED = 60;         ///< of a hundred lost rounds, with five more turns
constexpr int MOST_MONEY = 800;     ///< soft money that lies about unused, twenty levels of it
constexpr int MOST_CRYSTALS = 1000; ///< five rescues and more

/// How many of a hundred rounds are won, as measured.
int WinPercent(const Game::LevelLibItem& level) {
    const Base::Json file = Base::Json::Parse(Platform::Files::Read("content/levels/" + level.file));
    // Taken as zero percent, a level without the number would look like a wall.
    if (!file.Has("winPercent")) throw Base::Error(level.file + " was never measured: m3 tune --measure");
    return static_cast<int>(file["winPercent"].AsInt());
}

// Gives the first sitting strictly after `now`: 08:00 at seven, 20:00 at eight sharp, and 08:00 of
// the next day from 20:00 on. The hours in SITTINGS must therefore rise.
std::int64_t NextSitting(std::int64_t now) {
    const std::int64_t day = now / DAY * DAY;
    for (const int hour : SITTINGS)
        if (day + hour * HOUR > now) return day + hour * HOUR;
    return day + DAY + SITTINGS[0] * HOUR;
}

} // namespace

void PlayedDays::Earn(Game::SimulatedGame& game, const Game::Price& price) {
    while (!Player::Get().Price->CheckCanPayPrice(price)) PlayLevel(game);
    constexpr std::int64_t STORY = 3 * MINUTE; ///< what a quest has to tell
    // Passes even when the price could be paid at once, and uses up time of the sitting. The price
    // is only checked here, not paid.
    game.Pass(STORY);
    ++_quests;
}

// The level is looked up once, before the round, because the gains and the message about a wall
// both need the one that was played, whatever FinishLevel does to the current level.
void PlayedDays::PlayLevel(Game::SimulatedGame& game) {
    WaitForTime(game);
    const Player& player = Player::Get();
    const Game::LevelLibItem* level = player.Levels->CurrentUsualLevel();
    if (!level) throw Base::Error("the levels are at their end before the story is");
    player.Levels->SetPlayingLevel({});
    player.WinStreak->StartPlayLevel();
    player.Lives->ReserveLife();
    game.Pass(_random.Range(120, 240));
    player.WinStreak->OnTurnSpend();
    ++_tries;
    // The rescue is paid and rolled only after a lost first roll, and its price is gone even if it
    // does not help. At 40 percent, with crystals at hand, about 40 + 60 * 0.6 = 76 of a hundred
    // rounds are won.
    const bool isWon = _random.Range(0, 100) < WinPercent(*level) || (PayRescue() && _random.Range(0, 100) < RESCUED);
    player.Lives->UnreserveLife(isWon);
    if (isWon) Win(*level);
    player.Levels->FinishLevel(isWon);
    if (!isWon) player.WinStreak->LevelLose();
    ++(isWon ? _won : _lost);
    // Win has set the tries back to 0, so this can only follow a loss, the sixteenth in a row on
    // one level.
    if (_tries > MOST_TRIES) throw Base::Error(Base::Format("level {0} is a wall", level->order));
}

/// Crystals go where they help most.
bool PlayedDays::PayRescue() {
    const Game::Price price = Game::MarketLibrary::Get().GetItem(Game::MarketLibrary::ID_EXTRA_MOVES)->Price();
    if (!Player::Get().Price->CheckCanPayPrice(price)) return false;
    Player::Get().Price->PayInstantPrice(price);
    ++_rescues;
    return true;
}

void PlayedDays::Win(const Game::LevelLibItem& level) {
    const Player& player = Player::Get();
    const auto gains = Game::LevelWinGains::Of(level, SPARE_TURNS, HARVEST);
    player.WinStreak->LevelWin();
    gains.Credit();
    _seasons.OnLevelWon(level);
    // Adds the factor less one, as the plain amount counts once already: a factor of 3 and 20 soft
    // would bring 40 more.
    if (player.WinStreak->NeedAddFactorDrop())
        player.Money->ChangeMoneyDatas(Game::CurrencyLibrary::SOFT_ID,
                                       (Game::WinStreakController::FactorDropValue - 1) * gains.soft);
    // The winning try is included, and of two equally hard levels the earlier one stays.
    if (_tries > _mostTries) {
        _mostTries = _tries;
        _hardestLevel = static_cast<unsigned>(level.order);
    }
    _tries = 0;
}

void PlayedDays::TakeDailyPresent() {
    const Player& player = Player::Get();
    if (!player.DailyBonus->IsAvailableTakeBonus()) return;
    // Read before the pickup, so that what is given is the present that was on offer.
    const Game::Drops present = player.DailyBonus->CurrentDailyDrops();
    player.DailyBonus->PickupBonus(false);
    player.Drop->ApplyInstantDrop(present);
}

void PlayedDays::WaitForTime(Game::SimulatedGame& game) {
    // Happens on the first call alone, while no day is set yet; the exchange leaves 0 behind.
    if (_day == 0) game.Pass(std::exchange(_dayOfYear, 0) * DAY);
    const auto hasHeart = [] { return Player::Get().Lives->IsInfinite() || Player::Get().Lives->HasEnough(1); };
    // The first call always gets in, as _sittingEnd is still 0. Without a heart the rest of the
    // sitting is given up, and the loop goes from sitting to sitting until there is one.
    while (game.Now() >= _sittingEnd || !hasHeart()) {
        // Counts only a sitting cut short, not one that ran out of time.
        if (game.Now() < _sittingEnd) ++_heartless;
        const std::int64_t next = NextSitting(game.Now());
        // The old day is told before the clock moves, so its line shows the money and hearts that
        // it ended with.
        if (_day != 0 && next / DAY != _day) TellDay();
        if (_firstDay == 0) _firstDay = next / DAY;
        _day = next / DAY;
        game.Pass(next - game.Now());
        // The clock has moved already, so the present and the events are asked about at the new
        // time.
        game.Settle();
        TakeDailyPresent();
        _seasons.OnSitting();
        _sittingEnd = next + SITTING;
    }
}

void PlayedDays::TellDay() {
    const Player& player = Player::Get();
    const int soft = player.Money->GetSoftCount();
    const int hard = player.Money->GetCurrencyCount(Game::CurrencyLibrary::HARD_ID);
    std::cout << Base::Format("day {0}: level {1}, {2} won, {3} lost, {4} quests, {5} rescues, {6} times out of "
                              "hearts; soft {7}, hard {8}, hearts {9}; {10}\n",
                              static_cast<int>(_day - _firstDay + 1), player.Levels->CurrentLevelOrder(), _won, _lost,
                              _quests, _rescues, _heartless, soft, hard, player.Lives->Count(), Seasons::Tell());
    // The line is out before the checks, so the numbers of a day that fails can still be read. A
    // day with quests alone counts as progress.
    if (_won + _quests == 0) throw Base::Error("a day without progress");
    if (soft > MOST_MONEY) throw Base::Error("there is more money than the story takes");
    if (hard > MOST_CRYSTALS) throw Base::Error("there are more crystals than anybody needs");
    _allWon += _won;
    _allLost += _lost;
    // _tries is left out on purpose of the count: a level lost today goes on counting tomorrow.
    _won = _lost = _quests = _rescues = _heartless = 0;
}

// TellDay comes first because it adds the last day to the totals, and its checks hold for that
// day, too.
void PlayedDays::Finish() {
    TellDay();
    std::cout << Base::Format("the story took {0} days, {1} levels and {2} lost tries; the hardest was level {3}, "
                              "won at try {4}\n",
                              static_cast<int>(_day - _firstDay + 1), _allWon, _allLost, _hardestLevel, _mostTries);
}

} // namespace Grove
