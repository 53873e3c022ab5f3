#pragma once
#include "base/Random.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/player/library/QuestLibraries.h"
#include <functional>
#include <map>

namespace Quillmont::Game {

class QuestController;

/// Plays the main story from its beginning to its end, in any order that it allows, and looks whether all of it can be
/// played and every prize comes once.
class StoryWalk {
public:
    /// Sees to it that the player can pay a price.
    using Earn = std::function<void(SimulatedGame& game, const Price& price)>;

    /// With `restarts` the game ends and starts again after each quest. Without `earn` the money for a quest is there.
    StoryWalk(std::uint64_t seed, bool restarts, Earn earn = {});
    ~StoryWalk();

    /// Fails when the story stops early, or gives anything twice or not at all.
    void Run();

    const std::vector<int>& Quests() const { return _quests; } ///< in the order in which they were completed
    /// Everything that the walk has left in the save, in an order of its own.
    std::string EndState() const;

private:
    class Stage;

    void CompleteOneQuest();
    void Pay(const QuestLibItem& quest);
    void CheckPrizes() const;

    Base::Random _random;
    bool _restarts;
    Earn _earn;
    std::shared_ptr<Stage> _stage;
    SimulatedGame _game;
    std::vector<int> _quests;
};

} // namespace Quillmont::Game
