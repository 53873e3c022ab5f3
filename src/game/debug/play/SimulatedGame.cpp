/*
 * Runs a Player on a clock that moves only when told. Two times are kept apart: _now, which the
 * served clock reports, and the device's time, which is _now plus _deviceShift and has to be
 * handed to the platform after each change. The constructor empties the save and sets the clock
 * before Start makes a player.
 */
#include "game/debug/play/SimulatedGame.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/IGameClock.h"
#include "platform/files/Preferences.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/loop/Workers.h"

namespace Quillmont::Game {
namespace {

void RunFrames(int count) {
    for (int i = 0; i < count; ++i) Platform::Loop::RunFrame(0.1f, false);
}

} // namespace

class SimulatedGame::Clock final : public IGameClock {
public:
    Clock(const SimulatedGame& game, bool isServed) : _game(game), _isServed(isServed) {}
    std::int64_t ServerNow() const override {
        if (!_isServed) return Now();
        return isKnown ? _game._now : 0;
    }
    void AskServer(Base::Action<> onAnswer) const override { onAnswer(); }

    bool hasServer = true, isKnown = true;

private:
    const SimulatedGame& _game;
    bool _isServed;
};

SimulatedGame::SimulatedGame(bool isServed) : _clock(std::make_shared<Clock>(*this, isServed)) {
    Save::PlayerStore().RemoveAll();
    IGameClock::Set(_clock);
    SetDeviceClock();
}

SimulatedGame::~SimulatedGame() {
    // The player has to go first, while the clock is still set.
    Kill();
    IGameClock::Set(nullptr);
    Platform::Time::SetUtcMilliseconds(std::nullopt);
}

void SimulatedGame::Start() {
    _clock->isKnown = _clock->hasServer;
    _player = std::make_unique<Player>();
    _player->CreateInitProcess()->Execute();
    _player->CreateFinalizationProcess()->Execute();
    RunFrames(1);
}

void SimulatedGame::End() {
    if (_player) _player->Dispose();
    Kill();
}

void SimulatedGame::Kill() {
    _player.reset();
    // Work under way ends before the preferences are read again, so what it still writes is not
    // missed.
    Platform::Workers::Finish();
    Platform::Preferences::Reload();
}

void SimulatedGame::Pass(std::int64_t seconds) {
    _now += seconds;
    SetDeviceClock();
    RunFrames(1);
}

void SimulatedGame::Settle() { RunFrames(BoostsController::UPDATE_SKIP_FRAME_COUNT + 2); }

void SimulatedGame::ShiftDeviceClock(std::int64_t seconds) {
    _deviceShift += seconds;
    Pass(0);
}

void SimulatedGame::SetServer(bool isThere) {
    _clock->hasServer = isThere;
    // This can only turn true: a server that comes back is known at once, while one that leaves
    // stays known until Start copies hasServer.
    _clock->isKnown |= isThere;
    RunFrames(1);
}

void SimulatedGame::SetDeviceClock() { Platform::Time::SetUtcMilliseconds((_now + _deviceShift) * 1000); }

} // namespace Quillmont::Game
