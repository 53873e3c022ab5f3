#pragma once
#include "base/Random.h"
#include "game/debug/play/SimulatedGame.h"
#include "grove/Seasons.h"

namespace Quillmont::Game {
struct Price;
struct LevelLibItem;
} // namespace Quillmont::Game

namespace Grove {

/// The days of a player who takes part in everything, and never spends real money but for battle passes, if at all:
/// twice a day there are twenty minutes to play, or less when the hearts run out. Levels are won as often as their
/// files say.
class PlayedDays {
public:
    /// The first day lies `dayOfYear` days after the first of January.
    PlayedDays(std::uint64_t seed, bool buysPasses, int dayOfYear)
        : _random(seed), _seasons(seed, buysPasses), _dayOfYear(dayOfYear) {}

    /// Plays until the price can be paid. Fails when a day brings nothing, a level does not let the player pass, or
    /// money piles up.
    void Earn(Quillmont::Game::SimulatedGame& game, const Quillmont::Game::Price& price);
    /// Tells of the last day and of all together.
    void Finish();

private:
    void PlayLevel(Quillmont::Game::SimulatedGame& game);
    bool PayRescue();
    void Win(const Quillmont::Game::LevelLibItem& level);
    static void TakeDailyPresent();
    void WaitForTime(Quillmont::Game::SimulatedGame& game);
    void TellDay();

    Quillmont::Base::Random _random;
    Seasons _seasons;
    int _dayOfYear;
    std::int64_t _day = 0, _firstDay = 0, _sittingEnd = 0;              ///< by the game's clock
    int _won = 0, _lost = 0, _quests = 0, _rescues = 0, _heartless = 0; ///< today
    int _allWon = 0, _allLost = 0, _tries = 0, _mostTries = 0;
    unsigned _hardestLevel = 0;
};

} // namespace Grove
