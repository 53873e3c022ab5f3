#include "platform/net/Reachability.h"
#include "platform/loop/Phases.h"
#include "platform/loop/Time.h"
#include <arpa/inet.h>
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

struct Connection {
    EReachability kind = EReachability::None;
    std::string address;
};

/// The first interface that is up and has an address for others; a local network wins over a modem.
Connection Look() {
    Connection best;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return best;
    for (const ifaddrs* at = all; at; at = at->ifa_next) {
        constexpr unsigned UP = IFF_UP | IFF_RUNNING;
        if (!at->ifa_addr || at->ifa_addr->sa_family != AF_INET || (at->ifa_flags & (UP | IFF_LOOPBACK)) != UP)
            continue;
        const EReachability kind = IsCellular(at->ifa_name) ? EReachability::Cellular : EReachability::Local;
        if (best.kind >= kind) continue;
        char text[INET_ADDRSTRLEN] = "";
        inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(at->ifa_addr)->sin_addr, text, sizeof text);
        best = {kind, text};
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
    const EReachability kind = state.forced ? *state.forced : Look().kind;
    if (std::exchange(state.kind, kind) != kind) state.onChanged.Raise(kind);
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

std::string Reachability::OwnAddress() { return Look().address; }

} // namespace Quillmont::Platform
