#pragma once
#include "base/Random.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/debug/play/UnsteadyBundles.h"
#include "game/player/library/LibrariesData.h"
#include <map>
#include <set>

namespace Quillmont::Game {

class BattlePass;

/// Plays random battle passes: levels are won and lost, rewards taken, passes bought, and meanwhile the game restarts,
/// the network fails, bundles do not come and clocks are set wrong. After each step it looks whether the player has, or
/// is owed, each reward exactly once: as money, as a thing, or as what a thing is worth that the player has already.
class PassPlay {
public:
    explicit PassPlay(std::uint64_t seed);
    ~PassPlay();

    void PlayDay(); ///< fails when an account is wrong
    std::string Report() const;

private:
    class World;
    /// What the player did, kept apart from what the pass remembers.
    struct Book {
        int stage = 0, tickets = 0, prizes = 0;
        bool isPurchased = false, isOver = false;
        std::set<std::pair<int, bool>> taken; ///< step, and whether it was the free reward
    };

    static std::shared_ptr<LibrariesData> RandomLibrary(Base::Random& random);
    void PlayStep(BattlePass& pass);
    void WinLevel();
    void TakeReward(BattlePass& pass);
    void TakeBigPrize(BattlePass& pass);
    void Restart();
    void SetClockWrong();
    void HandOutPending();

    void Look(); ///< fails when something is wrong
    void LookAt(BattlePass& pass);
    int Owed(const BattlePassLibItem& item, const Book& book) const;

    const bool _isServed; ///< not every third seed, as in the game that is shipped
    Base::Random _random;
    std::shared_ptr<LibrariesData> _library;
    std::shared_ptr<World> _world;
    std::shared_ptr<UnsteadyBundles> _bundles;
    SimulatedGame _game;
    std::map<int, Book> _books; ///< by the pass
    int _earned = 0;            ///< taken or owed
    int _taken = 0, _bigPrizes = 0, _restarts = 0, _finished = 0;
};

} // namespace Quillmont::Game
