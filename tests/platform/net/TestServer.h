/*
 * Runs a small HTTP server inside the test process, so that client code can be tried against
 * answers a test makes up. The constructor takes a loopback port and starts an accept thread; each
 * accepted connection gets a thread of its own, which reads the request through a TestReader,
 * passes it to the handler and sends back what that returns. Handlers can therefore run side by
 * side, away from the test's thread. The destructor joins them, so a handler that does not return
 * blocks it.
 */
#pragma once
#include <arpa/inet.h>
#include <functional>
#include <netinet/in.h>
#include <stdexcept>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

namespace Quillmont::Platform {

/// Reads from a connection until enough is there; an end or five silent seconds give an empty rest.
class TestReader {
public:
    explicit TestReader(int connection) : _connection(connection) {
        const timeval patience{5, 0};
        ::setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    }
    // Gives fewer than count bytes when the connection ends or stays silent first; what came
    // beyond count is kept for the next call.
    std::string Take(std::size_t count) {
        while (_have.size() < count && Receive()) {
        }
        return Cut(std::min(count, _have.size()));
    }
    // The mark is part of the result. If it does not come, the bytes read so far stay in _have.
    std::string TakeTo(const std::string& mark) {
        std::size_t end;
        while ((end = _have.find(mark)) == std::string::npos)
            if (!Receive()) return {};
        return Cut(end + mark.size());
    }

private:
    bool Receive() {
        char piece[4096];
        const ssize_t got = ::recv(_connection, piece, sizeof piece, 0);
        if (got > 0) _have.append(piece, static_cast<std::size_t>(got));
        return got > 0;
    }
    std::string Cut(std::size_t count) {
        std::string cut = _have.substr(0, count);
        _have.erase(0, count);
        return cut;
    }
    int _connection;
    std::string _have;
};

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

inline TestServer::TestServer(Handler handler) : _handler(std::move(handler)) {
    ::setenv("no_proxy", "127.0.0.1,localhost", 1);
    _socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // The port is left at 0, so the system picks a free one, which getsockname writes back into
    // place.
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    auto* address = reinterpret_cast<sockaddr*>(&place);
    if (::bind(_socket, address, size) != 0 || ::listen(_socket, 64) != 0 ||
        ::getsockname(_socket, address, &size) != 0)
        throw std::runtime_error("no place for a test server");
    _port = ntohs(place.sin_port);
    _address = "http://127.0.0.1:" + std::to_string(_port);
    _thread = std::thread([this] { Accept(); });
}

// The shutdown makes the blocked accept fail, which ends Accept. Only once that thread is joined
// has _connections stopped growing and can be walked.
inline TestServer::~TestServer() {
    ::shutdown(_socket, SHUT_RDWR);
    _thread.join();
    for (std::thread& connection : _connections) connection.join();
    ::close(_socket);
}

inline std::string TestServer::Ok(const std::string& body) {
    return "200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

inline void TestServer::Accept() {
    for (int connection; (connection = ::accept(_socket, nullptr, nullptr)) >= 0;)
        _connections.emplace_back([this, connection] { Serve(connection); });
}

inline void TestServer::Serve(int connection) {
    TestReader reader(connection);
    Request request;
    request.line = reader.TakeTo("\r\n");
    // The blank line behind the headers is two characters long and ends the loop, as does the
    // empty string of a broken connection.
    for (std::string line; (line = reader.TakeTo("\r\n")).size() > 2;) request.headers += line;
    request.wasChunked = request.headers.find("Transfer-Encoding: chunked") != std::string::npos;
    const std::size_t length = request.headers.find("Content-Length: ");
    if (request.wasChunked) {
        // A chunk starts with its size in hexadecimal: "1a" is read as "01a", which is 26. The
        // leading 0 turns a missing line into size 0, which ends the loop, where stoul would throw
        // on an empty string.
        while (const std::size_t size = std::stoul("0" + reader.TakeTo("\r\n"), nullptr, 16)) {
            request.body += reader.Take(size);
            reader.Take(2);
        }
    } else if (length != std::string::npos) {
        // 16 is the length of "Content-Length: "; stoul stops at the line end behind the digits.
        request.body = reader.Take(std::stoul(request.headers.substr(length + 16)));
    }
    const std::string answer = "HTTP/1.1 " + _handler(request);
    for (std::size_t sent = 0; sent < answer.size();) {
        // One send may take only a part of the answer. MSG_NOSIGNAL makes a client that hung up an
        // error here instead of a SIGPIPE.
        const ssize_t now = ::send(connection, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
        if (now <= 0) break;
        sent += static_cast<std::size_t>(now);
    }
    ::shutdown(connection, SHUT_RDWR);
    ::close(connection);
}

} // namespace Quillmont::Platform
