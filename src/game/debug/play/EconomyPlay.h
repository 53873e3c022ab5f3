#pragma once
#include "base/Random.h"
#include "game/debug/play/SimulatedGame.h"
#include <span>

namespace Quillmont::Game {

/// Plays what a player earns and spends, by a script or at random, and looks after each step whether the accounts are
/// right. Rewards fly to their counters in parts, which land late and in any order.
class EconomyPlay {
public:
    /// Every third seed has no server, as in the game that is shipped.
    explicit EconomyPlay(std::uint64_t seed);
    ~EconomyPlay();

    struct Step {
        std::string_view name, arguments, help;
        void (EconomyPlay::*play)(std::span<const int> numbers);
        int argumentCount, randomFrom, randomTo; ///< what a random step takes
        int chance;
    };
    static std::span<const Step> Steps();

    /// One line: the name of a step and its numbers. Fails for a line that is none, and when an account is wrong.
    void Play(std::string_view line);
    void PlayRandomStep();

    std::int64_t Day() const; ///< from 1
    std::string Wallet() const;

private:
    class Stage;

    void Win(std::span<const int>);
    void Lose(std::span<const int>);
    void Earn(std::span<const int> currencyAndCount);
    void Pay(std::span<const int> currencyAndCount);
    void GetLives(std::span<const int> count);
    void GetInfiniteLives(std::span<const int> minutes);
    void GetBoost(std::span<const int> idAndCount);
    void GetUnlimitedBoost(std::span<const int> idAndMinutes);
    void Wait(std::span<const int> minutes);
    void ShiftClock(std::span<const int> minutes);
    void SetServer(std::span<const int> isThere);
    void Land(std::span<const int>);
    void Restart(std::span<const int>);
    void Kill(std::span<const int>);

    void PlayStep(const Step& step, std::span<const int> numbers);
    bool StartLevel();
    void Check() const;

    Base::Random _random;
    std::shared_ptr<Stage> _stage;
    SimulatedGame _game;
    std::int64_t _firstDay;
};

} // namespace Quillmont::Game
