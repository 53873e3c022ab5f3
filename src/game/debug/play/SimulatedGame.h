#pragma once
#include "game/player/Player.h"
#include <cstdint>

namespace Quillmont::Game {

/// The game as its player's affairs see it, without pictures: it starts, ends and is killed, and time passes as told.
/// It begins with a player who is new. The scheduler runs, the libraries are loaded, and the data folder may be
/// written.
class SimulatedGame {
public:
    /// Without any server the device's clock takes its place, as in the game that is shipped.
    explicit SimulatedGame(bool isServed = true);
    ~SimulatedGame();

    void Start();
    void End();  ///< as players do it
    void Kill(); ///< what was not written is lost
    void Restart() {
        End();
        Start();
    }

    void Pass(std::int64_t seconds);
    /// Long enough for everything to notice what time it is.
    void Settle();
    std::int64_t Now() const { return _now; }
    /// Sets the device's clock, and no other.
    void ShiftDeviceClock(std::int64_t seconds);
    /// While it is away, the server's time is unknown after the next start.
    void SetServer(bool isThere);

private:
    class Clock;
    void SetDeviceClock();

    std::int64_t _now = 1'767'225'600; ///< a midnight
    std::int64_t _deviceShift = 0;
    std::shared_ptr<Clock> _clock;
    std::unique_ptr<Player> _player;
};

} // namespace Quillmont::Game
