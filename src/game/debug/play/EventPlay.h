#pragma once
#include "base/Random.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/debug/play/UnsteadyBundles.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/LibrariesData.h"
#include <array>
#include <set>

namespace Quillmont::Game {

/// Plays random events of every kind: levels are won, prizes drawn, boxes opened, stickers pasted, and meanwhile the
/// game restarts, clocks jump, the network fails and the library moves the ends of seasons. After each step it looks
/// whether events keep their times, and whether the player has each reward exactly once. All rewards are soft money, so
/// the wallet tells.
class EventPlay {
public:
    explicit EventPlay(std::uint64_t seed); ///< every third seed has no server
    ~EventPlay();

    void PlayDay(); ///< fails when something is wrong
    /// What began and ended since the last call, one in a line.
    std::string TakeNews() { return std::exchange(_news, {}); }
    std::string Report() const;

private:
    static constexpr std::size_t KINDS = 6;
    class World;
    /// What is known of a kind from the last look.
    struct Book {
        int item = 0, firstBegin = 0, begin = 0;
        bool isOn = false, isFinished = false;
        int times = 0; ///< it has begun
    };

    void PlayStep();
    void WinLevel();
    void PlayMysteryCase();
    void BeginRun(MysteryCaseEventController& cases);
    void BreakOffRun();
    void PasteSticker();
    void DrawPrizes();
    void BuyDecor();
    void Restart();
    void PlayBeforeTheServerAnswers();
    void ShiftClock();
    void MoveAnEnd();

    void Look();
    void LookAtAccounts(std::string_view after);
    void LookAtTimes(const BaseEventController& event, Book& book);
    void LookAtChests();
    void LookAtFreeRun();
    void Tell(const std::string& news);
    void Earn(const Drops& drops);

    bool _isServed;
    Base::Random _random;
    SimulatedGame _game;
    std::shared_ptr<LibrariesData> _library;
    std::shared_ptr<World> _world;
    std::shared_ptr<UnsteadyBundles> _bundles;
    std::array<Book, KINDS> _books;
    std::set<int> _prizes;            ///< drawn in the present time of the gacha
    int _decorEvent = 0, _chests = 0; ///< that have opened in it
    std::int64_t _clockSetBack = 0;   ///< when, if that was the last that happened to it
    std::int64_t _nextFreeRun = 0;    ///< not before, as long as the boxes began then:
    int _casesBegan = 0;
    int _earned = 0, _rewards = 0, _restarts = 0;
    std::string _news;
};

} // namespace Quillmont::Game
