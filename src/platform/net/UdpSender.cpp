/*
 * Sends datagrams over IPv4 through a socket that the constructor connects to one address, so Send
 * needs no target. LocalAddress uses the same lookup on the machine's own name.
 */
#include "platform/net/UdpSender.h"
#include "base/Text.h"
#include <memory>
#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace Quillmont::Platform {

namespace {

using Address = std::unique_ptr<addrinfo, void (*)(addrinfo*)>;

/// Throws when there is none.
Address Find(const std::string& host, int port) {
    // Zeroed because getaddrinfo wants the unused hints to be 0.
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_DGRAM;
    if (const int fault = getaddrinfo(host.c_str(), Base::ToText(port).c_str(), &wanted, &found))
        throw Base::Error("no address for " + host + ": " + gai_strerror(fault));
    return Address(found, freeaddrinfo);
}

} // namespace

std::string UdpSender::LocalAddress() {
    char name[256] = {}, text[INET_ADDRSTRLEN] = {};
    // One byte less than the array keeps a final zero even if a long name is cut.
    if (::gethostname(name, sizeof name - 1) != 0) return {};
    try {
        const Address address = Find(name, 0);
        ::getnameinfo(address->ai_addr, address->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    } catch (const Base::Error&) {
        return {};
    }
    return text;
}

UdpSender::UdpSender(const std::string& host, int port) {
    const Address address = Find(host, port);
    _socket = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    // Broadcast must be allowed before connecting, or a broadcast address is refused.
    if (_socket < 0 || ::setsockopt(_socket, SOL_SOCKET, SO_BROADCAST, &on, sizeof on) != 0 ||
        ::connect(_socket, address->ai_addr, address->ai_addrlen) != 0) {
        // The destructor doesn't run when the constructor throws, so the socket is closed here.
        if (_socket >= 0) ::close(_socket);
        throw Base::Error("can't send to " + host);
    }
}

UdpSender::~UdpSender() { ::close(_socket); }

// One call is one datagram. The result is dropped, so a text too long for a datagram is lost
// silently.
void UdpSender::Send(std::string_view datagram) {
    (void)!::send(_socket, datagram.data(), datagram.size(), MSG_NOSIGNAL);
}

} // namespace Quillmont::Platform
