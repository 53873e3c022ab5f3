#pragma once
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace Quillmont::Platform {

/// A small HTTP server on the loopback interface. Each connection has a thread, one request and an end.
class TestServer {
public:
    struct Request {
        std::string line; ///< "GET /path HTTP/1.1"
        std::string headers, body;
        bool wasChunked = false;
    };
    /// Answers with everything behind "HTTP/1.1 ", such as "200 OK\r\n\r\nbody".
    using Handler = std::function<std::string(const Request&)>;

    explicit TestServer(Handler handler);
    TestServer(const TestServer&) = delete;
    TestServer& operator=(const TestServer&) = delete;
    ~TestServer();

    /// "http://127.0.0.1:PORT"
    const std::string& Address() const { return _address; }
    int Port() const { return _port; }
    static std::string Ok(const std::string& body);

private:
    void Accept();
    void Serve(int connection);

    Handler _handler;
    int _socket = -1, _port = 0;
    std::string _address;
    std::vector<std::thread> _connections;
    std::thread _thread;
};

} // namespace Quillmont::Platform
