#include "platform/net/Reachability.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Phases.h"
#include "platform/loop/Time.h"
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
#include <string_view>

namespace Quillmont::Platform {
namespace {

constexpr double SECONDS_BETWEEN_LOOKS = 1;

struct State {
    EReachability kind = EReachability::None;
    double lookedAt = -SECONDS_BETWEEN_LOOKS;
    std::optional<EReachability> forced;
    Base::Event<EReachability> onChanged;
};

State& Shared() {
    static auto* state = new State;
    return *state;
}

/// Mobile modems, by the names that Linux gives their interfaces.
bool IsCellular(std::string_view name) {
    return name.starts_with("wwan") || name.starts_with("ppp") || name.starts_with("rmnet");
}

/// An address that reaches further than the next machine.
bool IsForOthers(const sockaddr& address) {
    if (address.sa_family == AF_INET) return true;
    return address.sa_family == AF_INET6 &&
           !IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6&>(address).sin6_addr);
}

/// Of the interfaces that are up and have an address for others; a local network wins over a modem.
EReachability Look() {
    EReachability best = EReachability::None;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return best;
    for (const ifaddrs* at = all; at; at = at->ifa_next) {
        constexpr unsigned UP = IFF_UP | IFF_RUNNING;
        if (!at->ifa_addr || !IsForOthers(*at->ifa_addr) || (at->ifa_flags & (UP | IFF_LOOPBACK)) != UP) continue;
        best = std::max(best, IsCellular(at->ifa_name) ? EReachability::Cellular : EReachability::Local);
    }
    freeifaddrs(all);
    return best;
}

} // namespace

EReachability Reachability::Kind() {
    State& state = Shared();
    const double now = Time::RealNow();
    if (now - state.lookedAt < SECONDS_BETWEEN_LOOKS) return state.kind;
    state.lookedAt = now;
    const EReachability kind = state.forced ? *state.forced : Look();
    if (std::exchange(state.kind, kind) != kind) // whoever merely asked does not suffer for a listener
        Loop::Guard("connection", [&] { state.onChanged.Raise(kind); });
    return state.kind;
}

void Reachability::SetForced(std::optional<EReachability> kind) {
    Shared().forced = kind;
    Shared().lookedAt = -SECONDS_BETWEEN_LOOKS;
}

Base::Event<EReachability>& Reachability::OnChanged() { return Shared().onChanged; }

void Phases::WatchConnection() {
    if (!Shared().onChanged.IsEmpty()) Reachability::Kind();
}

} // namespace Quillmont::Platform
