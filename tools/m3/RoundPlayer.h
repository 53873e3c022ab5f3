#pragma once
#include "base/Random.h"
#include "engine/mechs/StandardListeners.h"
#include "engine/mechs/moves/TurnSearcher.h"
#include "engine/players/Planner.h"

namespace Quillmont::Match3 {
class TutorialMech;
}

namespace Quillmont::M3Tool {

/// Careful players wait until the board rests before they move. Hasty ones touch it all the time, use boosts, skip the
/// bonus phase, and some leave. Thoughtful ones are careful and choose their moves.
enum class EPlayStyle : std::uint8_t { Careful, Hasty, Thoughtful };

/// Plays a round as somebody would who moves at random, or thinks, and remembers what it looked like whenever it came
/// to rest.
class RoundPlayer final : private Match3::ILevelRoundListener {
public:
    /// The round is loaded already, and outlives the player.
    RoundPlayer(Match3::LevelRound& round, std::uint64_t seed, EPlayStyle style = EPlayStyle::Careful);
    ~RoundPlayer();

    Match3::StandardListeners listeners;

    /// Goes on until nothing moves; throws when the round finds no rest within ten minutes of its own time.
    void RunToRest();
    /// Goes on until a replay that is played back is at its end, and nothing moves.
    void RunToEndOfPlayback();
    /// For a resting round: a turn, or what the tutorial asks for. False when the round is over; throws when it is not,
    /// and leaves nothing to do.
    bool TryMakeMove();
    /// Leaves the level.
    void Exit() { _round.TryTriggerInputAction({.id = Match3::InputActionId::EXIT}); }
    bool IsOver() const { return listeners.FinishReason().has_value(); }

    int MoveCount() const { return _round.Api().TurnMech().TurnsCountBalance().CurrentCount(); }
    /// Of all rests so far: equal for two rounds that went the same way.
    std::uint64_t Digest() const { return _digest; }
    std::string ResultText() const;
    /// Result, goals, moves, digest and replay, a line each.
    std::string Report() const;

private:
    void OnAllMechStabilized() override;
    void TouchSomething();
    Match3::InputAction ChooseTouch();
    std::size_t ChooseTurn(std::vector<Match3::TurnSearcher::TurnInfo>& turns);
    void FollowTutorial(const Match3::TutorialMech& tutorial);

    Match3::LevelRound& _round;
    Base::Random _random;
    EPlayStyle _style;
    int _stepsToTouch = 30; ///< for hasty players; some are much worse than others
    int _boostChance = 60;  ///< of 1000 touches
    Match3::TurnSearcher _turnSearcher;
    std::uint64_t _digest = 0;
};

} // namespace Quillmont::M3Tool
