#pragma once
#include "base/Error.h"
#include <string>
#include <string_view>

namespace Quillmont::Platform {

/// Sends texts to one listener, which may be the broadcast address of the local network. Nothing tells whether they
/// arrive.
class UdpSender {
public:
    UdpSender(const std::string& host, int port); ///< throws when the host has no address
    UdpSender(const UdpSender&) = delete;
    UdpSender& operator=(const UdpSender&) = delete;
    ~UdpSender();

    void Send(std::string_view datagram);

    /// The device's own address, as its name leads to it; empty when it leads nowhere.
    static std::string LocalAddress();

private:
    int _socket = -1;
};

} // namespace Quillmont::Platform
