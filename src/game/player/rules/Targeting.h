#pragma once
#include "base/Event.h"
#include "base/Instance.h"
#include "game/player/library/ResponseTargeting.h"
#include <unordered_map>

namespace Quillmont::Game {

class Player;
namespace Save {
struct PlayerData;
}

/// What rules ask of the battle passes. Without anybody who answers, none is running.
class IRunningPasses : public Base::Instance<IRunningPasses> {
public:
    struct Pass {
        int id = 0;
        int timeLeft = 0; ///< seconds
        int stage = 0;
    };
    virtual ~IRunningPasses() = default;
    virtual std::vector<Pass> RunningPasses() const = 0; ///< the short one first
};

/// Decides whether the player is among those that something is meant for. `Player::CheckTargeting` asks it.
class Targeting final : public Base::Trackable {
public:
    explicit Targeting(Player& player);

    /// The answer for a list of rules holds until the save is written next. Fails when a rule names what is not in the
    /// library; whoever asks again is told that the player does not match.
    bool Check(const TargetingRules& rules);
    /// Whether the player has none of the things that rules want to be missing. Asks anew each time, and nothing else.
    static bool LacksNamedThings(const TargetingRules& rules, const Save::PlayerData& save);

private:
    bool MatchesAll(const TargetingRules& rules);
    bool Matches(const TargetingData& data);
    bool MatchesVersion(const TargetingAppVersion& bounds);

    Player& _player;
    std::unordered_map<std::uint64_t, bool> _results; ///< by the number of the rules
    std::optional<bool> _versionResult;               ///< of the first comparison; it holds for all others
};

} // namespace Quillmont::Game
