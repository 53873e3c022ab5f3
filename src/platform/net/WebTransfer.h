#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Quillmont::Platform {

/// What a web request and the network thread share.
struct WebTransfer {
    // Set before it starts.
    std::string method, address, upload, targetFile, authority;
    std::vector<std::string> headers;
    long timeout = 0, patience = 20; ///< seconds
    bool chunked = false;

    std::atomic<std::uint64_t> received = 0, expected = 0;
    std::atomic<bool> aborted = false, arrived = false;

    // Belongs to the network thread until `done` was called.
    std::string fault; ///< of the network; empty when there was an answer
    int status = 0;
    std::string statusLine, body;
    std::vector<std::pair<std::string, std::string>> responseHeaders;

    /// Starts it on the network thread, which calls `done` there unless the transfer was aborted.
    static void Start(std::shared_ptr<WebTransfer> transfer, std::function<void()> done);
    /// Makes the network thread look at aborted ones.
    static void Wake();
};

} // namespace Quillmont::Platform
