/*
 * Tries web requests, reachability and datagrams against real sockets on the loopback interface.
 * Most tests start a TestServer whose handler notes what arrived and makes up the answer, then
 * send a request with Finish, which runs frames until the request is done, and compare both ends.
 * The handler runs on a server thread while the test's own thread runs the frames. Variables a
 * handler captures are declared before the server, so that they outlive its threads.
 */
#include "platform/SceneFixture.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/net/Reachability.h"
#include "platform/net/TestServer.h"
#include "platform/net/UdpSender.h"
#include "platform/net/WebRequest.h"
#include <arpa/inet.h>
#include <atomic>
#include <chrono>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Quillmont;
using namespace Quillmont::Platform;

class WebRequestTest : public SceneTest {
protected:
    using RequestRef = std::shared_ptr<WebRequest>;

    // For requests that need frames to get done; a request for a local file is already done when
    // Send returns.
    void Finish(const RequestRef& request) {
        request->Send();
        Wait([&] { return request->IsDone(); });
    }
    // Runs frames while it waits, so that whatever the loop has to deliver can arrive. The ASSERT
    // leaves only this function: after ten seconds the calling test goes on and fails in its own
    // checks too.
    void Wait(const std::function<bool()>& condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!condition()) {
            ASSERT_LT(std::chrono::steady_clock::now(), end) << "nothing came";
            Frames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    TemporaryFolder folder;
};

TEST_F(WebRequestTest, TheAddressGoesOutAsItIs) {
    TestServer::Request seen;
    TestServer server([&](const TestServer::Request& request) {
        seen = request;
        return "200 OK\r\nX-Test: yes\r\nContent-Length: 5\r\n\r\nhello";
    });
    // Braces, quotes and the plus sign must reach the server unescaped; the request line is
    // compared character by character below.
    const std::string path =
        R"(/maplegrove-and/ping/?format={"serialize":"json"}&a=b+c&origin=&authvars={"locale":"en"}&sig=1)";
    const RequestRef request = WebRequest::Get(server.Address() + path);
    request->SetHeader("X-Own", "1");
    // A line break in the value would start a second header, so it has to be refused. The value
    // set before stays in force, as the check for "X-Own: 1" shows.
    EXPECT_THROW(request->SetHeader("X-Own", "1\r\nX-Other: 2"), Base::Error);
    Finish(request);
    EXPECT_EQ(seen.line, "GET " + path + " HTTP/1.1\r\n");
    EXPECT_NE(seen.headers.find("X-Own: 1\r\n"), std::string::npos);
    EXPECT_EQ(request->Result(), WebRequest::EResult::Success);
    EXPECT_EQ(request->Body(), "hello");
    EXPECT_EQ(request->ResponseHeader("x-test"), "yes");
    // Just the five bytes of "hello" count, not the headers.
    EXPECT_EQ(request->ReceivedBytes(), 5u);
}

TEST_F(WebRequestTest, FormsTravelEncoded) {
    TestServer::Request seen;
    TestServer server([&](const TestServer::Request& request) {
        seen = request;
        return TestServer::Ok("");
    });
    WebForm form;
    // In the encoded body the space becomes "+", and "ö" becomes its two UTF-8 bytes, %C3%B6. "&"
    // and "=" turn into %26 and %3D, since bare ones would split the field.
    form.AddField("doc", "{\"a b\":\"ö&=\"}");
    form.AddField("type", "Error");
    // The body has to be the same either way; chunking changes only how it travels, and TestServer
    // puts the chunks together again.
    for (const bool chunked : {false, true}) {
        const RequestRef request = WebRequest::Post(server.Address() + "/log", form);
        request->SetChunked(chunked);
        Finish(request);
        EXPECT_EQ(request->Result(), WebRequest::EResult::Success);
        EXPECT_EQ(seen.line, "POST /log HTTP/1.1\r\n");
        EXPECT_EQ(seen.wasChunked, chunked);
        EXPECT_EQ(seen.body, "doc=%7B%22a+b%22%3A%22%C3%B6%26%3D%22%7D&type=Error");
        EXPECT_NE(seen.headers.find("Content-Type: application/x-www-form-urlencoded\r\n"), std::string::npos);
    }
    // Binary data turns the form into one of several parts, each with its own headers. The length
    // 3 is given because the text starts with a null byte, which would otherwise end it. The quote
    // in the file name must arrive as %22, or it would close the name early.
    form.AddBinaryData("shot", std::string("\0\r\n", 3), "a\"b.png", "image/png");
    Finish(WebRequest::Post(server.Address(), form));
    EXPECT_NE(seen.body.find("name=\"shot\"; filename=\"a%22b.png\"\r\nContent-Type: image/png\r\n\r\n" +
                             std::string("\0\r\n", 3) + "\r\n--"),
              std::string::npos);
    Finish(WebRequest::Put(server.Address(), "raw"));
    // The first four characters of the line are "PUT ", so method and body are checked in one go.
    EXPECT_EQ(seen.line.substr(0, 4) + seen.body, "PUT raw");
}

TEST_F(WebRequestTest, ASentFormMayBeAnsweredElsewhere) {
    std::vector<std::string> seen;
    TestServer server([&](const TestServer::Request& request) -> std::string {
        // Notes method and path, then the word "chunked" if it applies, then the body. A GET
        // without a body therefore leaves a space at the end: "GET /done ".
        seen.push_back(request.line.substr(0, request.line.find(" HTTP")) + (request.wasChunked ? " chunked " : " ") +
                       request.body);
        // A 303 is followed by a GET without the form, while a 307 repeats the method, the body
        // and its chunking. The answers carry no length, so the closing of the connection ends
        // them.
        if (request.line.find("/post") != std::string::npos) return "303 See Other\r\nLocation: /done\r\n\r\n";
        if (request.line.find("/moved") != std::string::npos) return "307 Temporary Redirect\r\nLocation: /new\r\n\r\n";
        return TestServer::Ok("done");
    });
    WebForm form;
    form.AddField("a", "1");
    for (const char* path : {"/post", "/moved"}) {
        const RequestRef request = WebRequest::Post(server.Address() + path, form);
        request->SetChunked(true);
        Finish(request);
        EXPECT_EQ(request->Body(), "done") << request->Fault();
    }
    EXPECT_EQ(seen, (std::vector<std::string>{"POST /post chunked a=1", "GET /done ", "POST /moved chunked a=1",
                                              "POST /new chunked a=1"}));
}

TEST_F(WebRequestTest, StatusAndNetworkErrorsAreToldApart) {
    TestServer server([&](const TestServer::Request& request) -> std::string {
        if (request.line.find("/gone") != std::string::npos) return "404 Not Found\r\nContent-Length: 4\r\n\r\nwhy?";
        if (request.line.find("/slow") != std::string::npos)
            std::this_thread::sleep_for(std::chrono::milliseconds(1500));
        // Promises 100 bytes and sends five before the connection closes.
        if (request.line.find("/cut") != std::string::npos) return "200 OK\r\nContent-Length: 100\r\n\r\nshort";
        return "302 Found\r\nLocation: /gone\r\nContent-Length: 0\r\n\r\n";
    });
    // "/moved" gets the 302 at the end of the handler and is led on to "/gone", so both paths end
    // with the same status and body.
    for (const char* path : {"/gone", "/moved"}) {
        const RequestRef request = WebRequest::Get(server.Address() + path);
        Finish(request);
        EXPECT_TRUE(request->IsHttpError());
        EXPECT_EQ(request->Status(), 404);
        EXPECT_EQ(request->Fault(), "HTTP/1.1 404 Not Found");
        EXPECT_EQ(request->Body(), "why?");
    }
    const RequestRef slow = WebRequest::Get(server.Address() + "/slow");
    // The server answers after 1.5 seconds, which is within 1.9. The network error expected below
    // thus needs a limit that strikes earlier, as it does when the fraction is dropped and 1
    // second is left.
    slow->SetTimeout(1.9f);
    // A timeout, a broken transfer, a refused connection, a foreign scheme and no address at all
    // count as the same kind of error, each with a text in Fault.
    for (const RequestRef& request :
         {slow, WebRequest::Get(server.Address() + "/cut"), WebRequest::Get("http://127.0.0.1:1/"),
          WebRequest::Get("gopher://127.0.0.1/"), WebRequest::Get("")}) {
        Finish(request);
        EXPECT_TRUE(request->IsNetworkError()) << request->Address();
        EXPECT_NE(request->Fault(), "");
    }
}

TEST_F(WebRequestTest, ASilentServerHoldsNobody) {
    std::atomic<bool> isOver = false;
    TestServer server([&](const TestServer::Request&) {
        while (!isOver) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return TestServer::Ok("late");
    });
    const RequestRef request = WebRequest::Get(server.Address());
    request->SetPatience(1);
    Finish(request);
    EXPECT_TRUE(request->IsNetworkError());
    // Has to come before the server goes out of scope, since its destructor waits for the handler,
    // which loops until this is set.
    isOver = true;
}

TEST_F(WebRequestTest, NobodyFillsTheMemory) {
    // The first answer announces too much but sends nine bytes, so it must be refused by its
    // header. The second has no length and sends 67'108'865 bytes, one more than 64 MiB, so it
    // must be stopped while it comes in.
    std::string length = "Content-Length: 99999999\r\n";
    TestServer server([&](const TestServer::Request&) {
        return "200 OK\r\n" + length + "\r\n" + std::string(length.empty() ? 67'108'865 : 9, 'm');
    });
    for (int i = 0; i < 2; ++i) {
        const RequestRef request = WebRequest::Get(server.Address());
        Finish(request);
        EXPECT_EQ(request->Fault(), "the answer is too large");
        length.clear();
    }
}

TEST_F(WebRequestTest, FilesAppearWhenTheyAreWhole) {
    const std::string body(300'000, 'm');
    TestServer server([&](const TestServer::Request& request) {
        if (request.line.find("/cut") != std::string::npos) return "200 OK\r\nContent-Length: 999999\r\n\r\n" + body;
        // The lambda names no return type, so each return has to be a std::string; a bare literal
        // would not compile beside the others.
        if (request.line.find("/bad") != std::string::npos) return std::string("500 Oh\r\nContent-Length: 2\r\n\r\nno");
        return TestServer::Ok(request.line.find("/empty") != std::string::npos ? "" : body);
    });
    for (const std::string name : {"good", "empty", "cut", "bad"}) {
        const RequestRef request = WebRequest::Get(server.Address() + "/" + name);
        request->SetTargetFile(folder.Path() + "/bundles/" + name);
        Finish(request);
    }
    // Neither the broken transfer nor the error status may leave a file, not even a partial one.
    // An empty answer still makes an empty file.
    EXPECT_EQ(Files::List(folder.Path() + "/bundles"), (std::vector<std::string>{"empty", "good"}));
    // Compared inside EXPECT_TRUE, so that a failure does not print 300,000 characters.
    EXPECT_TRUE(Files::Read(folder.Path() + "/bundles/good") == body);
}

TEST_F(WebRequestTest, ManyRunAtOnceAndAbortedOnesStaySilent) {
    constexpr int COUNT = 24;
    std::atomic<int> inside = 0, most = 0;
    std::atomic<bool> open = false;
    TestServer server([&](const TestServer::Request&) {
        most = std::max<int>(most, ++inside);
        while (!open) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return TestServer::Ok("x");
    });
    int ended = 0;
    // Weak, so that the test does not keep the requests alive: each one has to hold on by itself
    // while it runs and be gone once it was aborted.
    std::vector<std::weak_ptr<WebRequest>> aborted;
    for (int i = 0; i < COUNT; ++i) {
        const RequestRef request = WebRequest::Get(server.Address());
        request->WhenDone([&ended] { ++ended; });
        request->Send();
        // Takes every third request, so 8 of the 24 are aborted and 16 calls of WhenDone remain.
        if (i % 3 == 0) aborted.push_back(request);
    }
    // No handler returns before open is set, so inside reaches 24 only if all connections are
    // served at the same time.
    Wait([&] { return inside == COUNT; });
    EXPECT_EQ(most, COUNT);
    for (const auto& request : aborted) request.lock()->Abort();
    open = true;
    Wait([&] { return ended == COUNT - static_cast<int>(aborted.size()); });
    // Gives a late call from an aborted request the chance to show up before the count is checked
    // again.
    Frames(5);
    EXPECT_EQ(ended, COUNT - static_cast<int>(aborted.size()));
    for (const auto& request : aborted) EXPECT_TRUE(request.expired());
}

TEST_F(WebRequestTest, OwnFilesAreReadInsideTheCallAndNoOthers) {
    Files::Write(folder.Path() + "/list.txt", "shipped");
    for (const std::string scheme : {"", "file://"}) {
        const RequestRef request = WebRequest::Get(scheme + folder.Path() + "/list.txt");
        bool done = false;
        request->WhenDone([&] { done = true; });
        request->Send();
        // No frame has run since Send, so the callback must have come from within it.
        EXPECT_TRUE(done);
        EXPECT_EQ(request->Body(), "shipped");
    }
    const RequestRef copy = WebRequest::Get(folder.Path() + "/list.txt");
    copy->SetTargetFile(folder.Path() + "/copies/list.txt");
    copy->Send();
    EXPECT_EQ(Files::Read(folder.Path() + "/copies/list.txt"), "shipped");
    // One path lies outside the test's folder, the other names no file. Both end as network
    // errors, although no network is involved.
    for (const std::string& path : {std::string("/etc/hostname"), folder.Path() + "/missing"}) {
        const RequestRef request = WebRequest::Get(path);
        request->Send();
        EXPECT_TRUE(request->IsNetworkError()) << path;
    }
}

TEST_F(WebRequestTest, CertificatesAreVerified) {
    const std::string key = folder.Path() + "/key.pem", certificate = folder.Path() + "/cert.pem";
    const std::string make = "openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=localhost -addext "
                             "subjectAltName=DNS:localhost,IP:127.0.0.1 -keyout " +
                             key + " -out " + certificate + " 2>/dev/null";
    ASSERT_EQ(std::system(make.c_str()), 0);
    int port = 0;
    {
        // The temporary server is destroyed at the end of the statement, which frees its port for
        // openssl.
        port = TestServer([](const auto&) { return std::string(); }).Port();
    } // a free one
    // The child becomes the openssl server. If that fails, _exit ends it at once, so that it does
    // not run the remaining tests as a second copy.
    const pid_t server = ::fork();
    if (server == 0) {
        ::execlp("openssl", "openssl", "s_server", "-quiet", "-www", "-key", key.c_str(), "-cert", certificate.c_str(),
                 "-accept", ("127.0.0.1:" + std::to_string(port)).c_str(), nullptr);
        ::_exit(1);
    }
    const std::string address = "https://127.0.0.1:" + std::to_string(port) + "/";
    RequestRef request;
    for (int i = 0; i < 100; ++i) { // until it listens
        request = WebRequest::Get(address);
        Finish(request);
        // A fault about connecting means that the server is not up yet. Any other outcome ends the
        // loop and is what the checks below look at.
        if (request->Fault().find("connect") == std::string::npos) break;
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    EXPECT_TRUE(request->IsNetworkError());
    EXPECT_NE(request->Fault().find("certificate"), std::string::npos) << request->Fault();
    // Set for the class and not for one request, so it holds for the next Get. With the
    // certificate as authority, the same address must now succeed.
    WebRequest::SetAuthority(certificate);
    request = WebRequest::Get(address);
    Finish(request);
    EXPECT_EQ(request->Result(), WebRequest::EResult::Success) << request->Fault();
    WebRequest::SetAuthority("");
    ::kill(server, SIGTERM);
    ::waitpid(server, nullptr, 0);
}

TEST_F(WebRequestTest, ReachabilityCanBeForced) {
    std::vector<EReachability> heard;
    const auto listening = Reachability::OnChanged().Subscribe([&](EReachability kind) { heard.push_back(kind); });
    for (const EReachability kind : {EReachability::Cellular, EReachability::None, EReachability::Local}) {
        Reachability::SetForced(kind);
        // The change has to be noticed by the frame itself, before IsAvailable is called.
        Frames(1); // nobody asks
        EXPECT_EQ(Reachability::IsAvailable(), kind != EReachability::None);
    }
    EXPECT_EQ(heard, (std::vector{EReachability::Cellular, EReachability::None, EReachability::Local}));
    Reachability::SetForced(std::nullopt);
}

TEST_F(WebRequestTest, DatagramsReachTheirListener) {
    const int listener = ::socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    // Bound to port 0, so the system picks one. As the socket is bound before anything is sent,
    // the datagram waits in its queue until recv.
    ASSERT_EQ(::bind(listener, reinterpret_cast<sockaddr*>(&place), size), 0);
    ::getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
    UdpSender sender("127.0.0.1", ntohs(place.sin_port));
    sender.Send("a line of the log");
    char text[64];
    EXPECT_EQ(std::string(text, static_cast<std::size_t>(::recv(listener, text, sizeof text, 0))), "a line of the log");
    ::close(listener);
    // The ending ".invalid" is reserved and does not resolve, so the constructor itself must
    // throw.
    EXPECT_THROW(UdpSender("no.such.host.invalid", 1), Base::Error);
}
