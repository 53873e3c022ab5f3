/*
 * Keeps one current clock and one current economy log for the whole process, each in a holder of
 * its own type that is made at first use. So Get has a default to answer with even when Set was
 * not called before.
 */
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/economy/IEconomyLog.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {
namespace {

template<class T>
std::shared_ptr<const T>& Current() {
    static std::shared_ptr<const T> current = std::make_shared<T>();
    return current;
}

template<class T>
void Replace(std::shared_ptr<const T> other) {
    // Null brings the default back, so that Get can dereference without a check.
    Current<T>() = other ? std::move(other) : std::make_shared<T>();
}

} // namespace

std::int64_t IGameClock::Now() const {
    Player* player = Player::TryGet();
    return Core::TimeUtil::GetTimestamp() + (player ? player->GetData().timeHack : 0);
}

std::int64_t IGameClock::ServerOrDeviceNow() const {
    const std::int64_t server = ServerNow();
    return server ? server : Now();
}

const IGameClock& IGameClock::Get() { return *Current<IGameClock>(); }
void IGameClock::Set(std::shared_ptr<const IGameClock> clock) { Replace(std::move(clock)); }
const IEconomyLog& IEconomyLog::Get() { return *Current<IEconomyLog>(); }
void IEconomyLog::Set(std::shared_ptr<const IEconomyLog> log) { Replace(std::move(log)); }

} // namespace Quillmont::Game
