#pragma once
#include "base/Callback.h"
#include "base/Door.h"
#include <cstdint>

namespace Quillmont::Game {

/// The clocks that a player's affairs follow, in seconds since 1970.
class IGameClock : public Base::Door<IGameClock> {
public:
    virtual ~IGameClock() = default;

    /// The device's, as testers have shifted it.
    virtual std::int64_t Now() const;
    /// The server's, as estimated; 0 until it has answered. Where there is no server the device's takes its place.
    virtual std::int64_t ServerNow() const { return Now(); }
    /// Asks the server for its time. Answers once, whether that is known now or not.
    virtual void AskServer(Base::Action<> onAnswer) const { onAnswer(); }

    /// The server's time, and the device's until the server has answered.
    std::int64_t ServerOrDeviceNow() const;
};

} // namespace Quillmont::Game
