/*
 * Runs a local HTTPS game server that answers signed requests properly or misbehaves on demand. A
 * request goes from the routes to Answer, which reads the address, checks the signature and takes
 * a mood; AnswerIn handles the moods without JSON, and Say builds the rest. The constructor sets
 * the routes, binds the port and starts the listening thread, while requests run on pool threads,
 * so the moods and the making of responses each have a lock.
 */
#include "server/GroveServer.h"
#include "base/Text.h"
#include "platform/loop/Time.h"
#include "server/Answers.h"
#include "server/Authority.h"
#include <condition_variable>
#include <httplib.h>
#include <thread>

namespace Quillmont::Server {

using Base::Json;
using httplib::Request;
using httplib::Response;

namespace {

// With 24 silent requests at once, nobody else is answered until one of the waits is over.
constexpr int THREADS = 24; ///< those who are silent keep one
constexpr auto SILENCE = std::chrono::seconds(30);

Json MakeError(int code, const std::string& message) {
    Json error = Json::Object();
    error.Set("code", code);
    error.Set("type", "server");
    error.Set("message", message);
    // Set hands back the value it has stored, so Add fills the array inside error.
    error.Set("stack", Json::Array()).Add("grove-server");
    return error;
}

Answers::Form ReadForm(const std::string& body) {
    Answers::Form form;
    for (const std::string& field : Base::Split(body, '&')) {
        // A field without '=' becomes a name with an empty value, and only the first '=' divides:
        // "a=b=c" gives "a" and "b=c". The second min keeps substr from throwing when nothing
        // follows the name.
        const std::size_t sign = std::min(field.find('='), field.size());
        form[Unescape(std::string_view(field).substr(0, sign))] =
            Unescape(std::string_view(field).substr(std::min(sign + 1, field.size())));
    }
    return form;
}

/// The usual options let a second server share the port: each would hear half of what the game says.
void AllowOneServer(int socket) {
    const int yes = 1; // a port whose last connections are still ending is free
    ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
}

} // namespace

struct GroveServer::Parts {
    // Members are made in the order of their declaration, so authority has to stay above http,
    // which is given its certificate and key files.
    explicit Parts(const Options& options)
        : options(options),
          authority(options.folder),
          answers(options.folder, options.content),
          http(authority.certificateFile.c_str(), authority.keyFile.c_str()) {}

    void Route();
    void Answer(const Request& request, Response& response, const std::string& body);
    void AnswerIn(EMood mood, const Question& question, const std::string& body, const std::string& host,
                  Response& response);
    Json Say(EMood mood, const Question& question, const std::string& body, const std::string& host);
    void Tear(const std::string& text, Response& response) const;
    void BeSilent();
    void SetMood(const Request& request, Response& response);

    Options options;
    Authority authority;
    Answers answers;
    Moods moods;
    httplib::SSLServer http;
    int port = 0;
    std::thread thread;
    std::function<void(const std::string&, bool, EMood)> listener;

    std::mutex mutex; ///< one answer at a time
    // Guards isEnding. It is separate from mutex, so ending the server need not wait for a
    // response that is being made.
    std::mutex sleepMutex;
    std::condition_variable wakeUp;
    bool isEnding = false;
};

void GroveServer::Parts::Route() {
    http.new_task_queue = [] { return new httplib::ThreadPool(THREADS); };
    http.set_socket_options(&AllowOneServer);
    http.set_keep_alive_max_count(1); // an open connection would keep the server from ending
    // Handlers are tried in the order they are added, so this one and the mood route must come
    // before ".*", which would take their requests.
    http.Get("/static/+(.*)", [this](const Request& request, Response& response) {
        const auto bytes = answers.File(request.matches[1]);
        if (bytes) response.set_content(*bytes, "application/octet-stream");
        else response.status = 404;
    });
    http.Get("/mood/([^/]+)/([^/]+)(/(\\d+))?",
             [this](const Request& request, Response& response) { SetMood(request, response); });
    http.Get(".*", [this](const Request& request, Response& response) { Answer(request, response, {}); });
    // With a reader of our own: the usual one takes small forms only.
    http.Post(".*", [this](const Request& request, Response& response, const httplib::ContentReader& read) {
        std::string body;
        read([&body](const char* data, std::size_t size) {
            body.append(data, size);
            return true;
        });
        Answer(request, response, body);
    });
}

void GroveServer::Parts::SetMood(const Request& request, Response& response) {
    try {
        // For "/mood/login/torn/2" the fourth group is "2", without its slash. Without a count it
        // is empty and becomes -1, which lasts until the mood is set again. An unknown mood or a
        // number too big for int throws, and becomes status 400.
        const std::string times = request.matches[4];
        moods.Set(request.matches[1], Moods::Find(request.matches[2].str()), times.empty() ? -1 : std::stoi(times));
        response.set_content("ok\n", "text/plain");
    } catch (const std::exception& error) {
        response.status = 400;
        response.set_content(std::string(error.what()) + "\n", "text/plain");
    }
}

void GroveServer::Parts::Answer(const Request& request, Response& response, const std::string& body) {
    // The raw target is read, not the decoded path: the signature covers parts as they stand in
    // the address, and Question does its own unescaping.
    const auto question = Question::Read(request.target);
    if (!question) {
        response.status = 404;
        return;
    }
    // A badly signed request gets Error4 without calling Take, so it uses up none of the times a
    // mood was asked for.
    const bool isSigned = question->IsSignedWith(options.signingKey);
    const EMood mood = isSigned ? moods.Take(question->method) : EMood::Error4;
    // Called before the answer is made, so a silent request is reported at once and not after its
    // wait.
    if (listener) listener(question->method, isSigned, mood);
    AnswerIn(mood, *question, body, request.get_header_value("Host"), response);
}

void GroveServer::Parts::AnswerIn(EMood mood, const Question& question, const std::string& body,
                                  const std::string& host, Response& response) {
    switch (mood) {
    case EMood::Silent:
        return BeSilent();
    case EMood::Broken:
        response.status = 500;
        return response.set_content("<html>Oh no!</html>", "text/html");
    case EMood::NoJson:
        return response.set_content("<html>Please sign in to the network of this café.</html>", "text/html");
    default:
        break;
    }
    const std::string text = Say(mood, question, body, host).Write();
    if (mood == EMood::Torn) return Tear(text, response);
    // Cut announces the shortened length, so the transfer is whole and just the JSON is not. Of
    // 200 bytes, Cut announces and sends 100, while Torn announces 200 and sends 100.
    response.set_content(mood == EMood::Cut ? text.substr(0, text.size() / 2) : text, "application/json");
}

Json GroveServer::Parts::Say(EMood mood, const Question& question, const std::string& body, const std::string& host) {
    const auto begun = std::chrono::steady_clock::now();
    Json answer = Json::Object();
    if (mood == EMood::Empty) return answer;
    // Both moods give the same reply; how often it comes depends on the times in the wish. The
    // next process is one higher: "7" leads to 8, and a missing pid counts as 0 and leads to 1.
    if (mood == EMood::Redirect || mood == EMood::Loop) {
        Json& redirect = answer.Set("redirect", Json::Object());
        redirect.Set("project", "maplegrove");
        redirect.Set("host", host);
        redirect.Set("pid", Base::ToText(Base::ParseInt(question.pid).value_or(0) + 1));
    }
    if (mood == EMood::Error1) answer.Set("error", MakeError(1, "there is no such player"));
    if (mood == EMood::Error4) answer.Set("error", MakeError(4, "something that is needed is missing or wrong"));
    if (mood == EMood::Error6) answer.Set("error", MakeError(6, "another device has begun a session"));
    // Still empty means neither a redirect nor an error was asked for, so the real response is
    // made. That includes Short and TooOld, which are passed on to answers.
    if (answer.Members().empty()) {
        const std::lock_guard lock(mutex);
        try {
            // If To throws, Set has not been reached, so the reply holds an error and no half-made
            // response.
            answer.Set("response", answers.To(question, ReadForm(body), host, mood));
        } catch (const std::exception& error) {
            answer.Set("error", MakeError(1, error.what()));
        }
    }
    Json& system = answer.Set("system", Json::Object());
    system.Set("host", host);
    system.Set("pid", Base::ParseInt(question.pid).value_or(0));
    system.Set("time", Platform::Time::UtcMilliseconds());
    // In seconds, including the wait for the lock.
    system.Set("generation", std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count());
    system.Set("origin", "");
    return answer;
}

void GroveServer::Parts::Tear(const std::string& text, Response& response) const {
    // The provider runs after the handler has returned, hence its own copy of the text. The full
    // size is announced, the first call writes half, and the second finds offset above 0 and
    // returns false, which ends the connection early.
    response.set_content_provider(text.size(), "application/json",
                                  [text](std::size_t offset, std::size_t, httplib::DataSink& sink) {
                                      if (offset > 0) return false;
                                      sink.write(text.data(), text.size() / 2);
                                      return true;
                                  });
}

void GroveServer::Parts::BeSilent() {
    std::unique_lock lock(sleepMutex);
    // Waiting releases the lock, so many requests can be silent together. The condition also
    // covers an ending that began before the wait did.
    wakeUp.wait_for(lock, SILENCE, [this] { return isEnding; });
}

GroveServer::GroveServer(const Options& options) : _parts(std::make_unique<Parts>(options)) {
    Parts& parts = *_parts;
    parts.Route();
    constexpr const char* ADDRESS = "127.0.0.1"; // nobody else is to find it
    parts.port = options.port;
    // For port 0 the system picks one, and it is stored for Host to name. Binding happens on the
    // caller's thread, so a taken port throws from the constructor before there is a thread to
    // join.
    const bool isBound = options.port == 0 ? (parts.port = parts.http.bind_to_any_port(ADDRESS)) > 0
                                           : parts.http.bind_to_port(ADDRESS, options.port);
    if (!isBound) throw Base::Error(Base::Format("the port {0} is taken", options.port));
    parts.thread = std::thread([&parts] { parts.http.listen_after_bind(); });
}

GroveServer::~GroveServer() {
    {
        // Set under the lock, so that a request about to sleep can't miss the wake-up. Without it,
        // join could wait up to 30 seconds for a silent request. The thread uses Parts by
        // reference and must be joined before that is freed.
        const std::lock_guard lock(_parts->sleepMutex);
        _parts->isEnding = true;
    }
    _parts->wakeUp.notify_all();
    while (!_parts->http.is_running()) std::this_thread::yield(); // it could not be stopped before
    _parts->http.stop();
    _parts->thread.join();
}

std::string GroveServer::Host() const { return "localhost:" + Base::ToText(_parts->port); }
const std::string& GroveServer::AuthorityFile() const { return _parts->authority.authorityFile; }
Moods& GroveServer::GetMoods() { return _parts->moods; }

void GroveServer::SetListener(std::function<void(const std::string&, bool, EMood)> listener) {
    _parts->listener = std::move(listener);
}

} // namespace Quillmont::Server
