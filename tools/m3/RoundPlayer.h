#pragma once
#include "base/Random.h"
#include "engine/mechs/StandardListeners.h"

namespace Quillmont::M3Tool {

/// Plays a round as somebody would who moves at random, and remembers what it looked like whenever it came to rest.
class RoundPlayer final : private Match3::ILevelRoundListener {
public:
    /// The round is loaded already, and outlives the player.
    RoundPlayer(Match3::LevelRound& round, std::uint64_t seed);
    ~RoundPlayer();

    /// Goes on until nothing moves; throws when the round finds no rest within ten minutes of its own time. A hasty
    /// player swaps and taps at random meanwhile, for a minute at most, sometimes pays to go on, and skips the bonus.
    void RunToRest(bool isHasty = false);
    /// Goes on until a replay that is played back is at its end, and nothing moves.
    void RunToEndOfPlayback();
    /// False when the round is over or leaves no move.
    bool TryMakeRandomMove();
    /// Hammer, maul, glove or mega boost, somewhere; now and then leaves the level. The round may refuse it.
    void TryUseSomeBoost();
    bool IsOver() const { return _listeners.FinishReason().has_value(); }
    int FinishCount() const { return _listeners.FinishCount(); }

    int MoveCount() const { return _moveCount; }
    /// Of all rests so far: equal for two rounds that went the same way.
    std::uint64_t Digest() const { return _digest; }
    std::string ResultText() const;
    /// Result, goals, moves, digest and replay, a line each.
    std::string Report() const;

private:
    void OnAllMechStabilized() override;
    void TouchSomething();
    void AnswerTheViews(bool isHasty);
    Match3::GridCell ChooseCell();

    Match3::LevelRound& _round;
    Match3::StandardListeners _listeners;
    Base::Random _random;
    std::uint64_t _digest = 0;
    int _moveCount = 0;
};

} // namespace Quillmont::M3Tool
