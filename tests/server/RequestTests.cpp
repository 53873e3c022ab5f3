/*
 * Sends requests through a RequestController to a local server whose moods decide how it answers,
 * and checks results, order, signatures and addresses. Send counts the results of a request and
 * keeps the last one, while order lists the methods as they are answered. TakeHeard tells the
 * other side, what reached the server and whether it was signed well. Nothing moves without
 * frames, so tests send first and then Wait. Some tests put another line in place of the
 * fixture's, and Send always uses the current one.
 */
#include "core/server/CoreRequests.h"
#include "server/ServerFixture.h"
#include <deque>
#include <random>

namespace Quillmont::Game {
namespace {

using Core::Request;
using Core::RequestController;
using Core::RequestErrorCode;
using Core::RequestResult;
using Core::StatResponse;

class RequestTest : public ServerTest {
protected:
    // Disposes whichever line the test ended with, since some tests replace it.
    ~RequestTest() override { line->Dispose(); }

    struct Heard {
        // Tells no answer from one and from a wrongly repeated one; last means nothing while this
        // is 0.
        int count = 0;
        RequestResult<StatResponse> last;
    };
    /// Keeps what the request is answered with.
    std::shared_ptr<Heard> Send(const std::string& method, RequestController::SendOptions options = {}) {
        // Shared by the caller and the handler, so an answer that comes after the caller has let
        // go still has a place to be written.
        auto heard = std::make_shared<Heard>();
        line->Send<StatResponse>(Request(method), std::move(options))
            ->Handle([this, heard, method](const RequestResult<StatResponse>& result) {
                ++heard->count;
                heard->last = result;
                order += method + " ";
            });
        return heard;
    }

    // The server belongs to the base class and is built first, so its host is already known here.
    std::shared_ptr<RequestController> line =
        std::make_shared<RequestController>("maplegrove", Key(), "player-1", "and", server.Host());
    std::string order;
};

/// Whatever the server does, one result comes, and the next request gets its turn.
TEST_F(RequestTest, EveryMoodOfTheServerEndsInOneResult) {
    struct Case {
        EMood mood;
        int times;
        const char* code; ///< none for a success
    };
    constexpr int ALWAYS = -1;
    // The Silent case shortens the timeout; this puts the long one back when OnSystemGet fires.
    line->OnSystemGet.Add([](const auto&) { Core::RequestSettings::timeout = PATIENCE; });
    for (const auto& [mood, times, code] : {
             // An empty code stands for success. A single redirect is followed and succeeds, but
             // endless ones end as a network error.
             Case{EMood::Good, ALWAYS, ""},
             Case{EMood::Redirect, 1, ""},
             Case{EMood::Loop, ALWAYS, RequestErrorCode::NETWORK_ERROR_CODE},
             Case{EMood::Error1, ALWAYS, "1"},
             Case{EMood::Error6, ALWAYS, "6"},
             Case{EMood::NoJson, ALWAYS, RequestErrorCode::PARSE_ERROR_CODE},
             Case{EMood::Cut, ALWAYS, RequestErrorCode::PARSE_ERROR_CODE},
             Case{EMood::Torn, ALWAYS, RequestErrorCode::NETWORK_ERROR_CODE},
             Case{EMood::Broken, ALWAYS, RequestErrorCode::HTTP_ERROR_CODE},
             Case{EMood::Silent, ALWAYS, RequestErrorCode::NETWORK_ERROR_CODE},
             Case{EMood::Empty, ALWAYS, ""},
             Case{EMood::Short, ALWAYS, ""},
             Case{EMood::TooOld, ALWAYS, ""},
         }) {
        SCOPED_TRACE(static_cast<int>(mood));
        server.GetMoods().Set("ping", mood, times);
        // With PATIENCE this case alone would take a minute before giving up.
        if (mood == EMood::Silent) Core::RequestSettings::timeout = HURRY;
        bool isSessionOver = false;
        const auto first = Send("ping", {.onServerError = [&] { isSessionOver = true; }});
        // The mood is set for "ping" only, so a success here shows that the line is free again
        // after whatever happened to the first request.
        const auto next = Send("log");
        ASSERT_TRUE(Wait([&] { return next->count > 0; }));
        // Leaves time for a wrong second result to show itself before the counts are compared.
        Frames(5);
        EXPECT_EQ(first->count, 1);
        EXPECT_EQ(first->last.error.Code, code);
        EXPECT_EQ(first->last.isSuccess, std::string_view(code).empty());
        EXPECT_EQ(next->count, 1);
        EXPECT_TRUE(next->last.isSuccess);
        // Of all the moods tried, only Error6 calls onServerError; Error1 also comes with a code
        // from the server but does not.
        EXPECT_EQ(isSessionOver, mood == EMood::Error6);
        TakeFaults();
    }
}

TEST_F(RequestTest, AStartWaitsForASilentServerOnce) {
    using enum Core::RequestSettings::EPatience;
    Core::RequestSettings::patience = Once;
    Core::RequestSettings::timeout = HURRY;
    // Only one request meets the silence, yet all three end in a network error: after the first
    // wait in vain the others are not sent at all.
    server.GetMoods().Set("*", EMood::Silent, 1);
    const auto first = Send("ping"), next = Send("log");
    ASSERT_TRUE(Wait([&] { return next->count > 0; }));
    const auto third = Send("ping");
    // No frame has run since the request was sent, so the answer came during Send itself.
    EXPECT_EQ(third->count, 1) << "it is answered at once";
    for (const auto& request : {first, next, third})
        EXPECT_EQ(request->last.error.Code, RequestErrorCode::NETWORK_ERROR_CODE);
    const std::vector<std::string> heard = TakeHeard();
    EXPECT_TRUE(heard.empty() || heard == std::vector<std::string>{"ping"}) << "a busy server may not even hear it";
    // The setting is static and would carry over into later tests; the fixture puts back the
    // timeout but not this.
    Core::RequestSettings::patience = Usual;
    TakeFaults();
}

TEST_F(RequestTest, AfterAFatalErrorOnlyReportsAreSent) {
    std::vector<int> shown;
    const auto listening = RequestController::OnGetFatalError().Subscribe([&](int code) { shown.push_back(code); });
    server.GetMoods().Set("ping", EMood::Error4, 1);
    // The second request is already in the queue when the fatal error arrives, and it is still
    // sent and answered.
    const auto fatal = Send("ping"), waited = Send("ping");
    ASSERT_TRUE(Wait([&] { return waited->count > 0; }));
    EXPECT_EQ(shown, std::vector{4});
    EXPECT_EQ(fatal->last.error.Code, "4");
    EXPECT_TRUE(waited->last.isSuccess);

    const auto stopped = Send("ping");
    bool isReported = false;
    Core::LogRequest::Send("maplegrove", "Error", "{}", nullptr)
        ->Handle([&](const RequestResult<StatResponse>& result) { isReported = result.isSuccess; });
    // The report goes out after the stopped request, so once it has been answered the other has
    // had its chance, and its count of 0 means something.
    ASSERT_TRUE(Wait([&] { return isReported; }));
    EXPECT_EQ(stopped->count, 0);
    TakeFaults();
}

TEST_F(RequestTest, OneAfterAnotherInTheirOrder) {
    const auto first = line->Send<StatResponse>(Request("ping"), {});
    // A request made from within an answer joins the end of the queue, behind those that already
    // wait.
    first->Handle([this](const auto&) { Send("log"); }); // the line is still busy with the first
    // A handler that throws must neither silence the others nor hold up the queue.
    first->Handle([](const auto&) { throw Base::Error("whoever hears it may fail"); });
    const auto second = Send("stat.send");
    // Overtakes what waits but not what runs: "ping" is already on its way, so the server hears it
    // first.
    const auto urgent = Send("takeRewards", {.isHighPriority = true});
    const auto aborted = line->Send<StatResponse>(Request("sync.getData"), {});
    aborted->Abort();
    ASSERT_TRUE(Wait([&] { return order.ends_with("log "); }));
    // "ping" is missing because it was sent without the fixture's Send, which is what writes the
    // order. The aborted request shows up on neither side.
    EXPECT_EQ(order, "takeRewards stat.send log ");
    EXPECT_EQ(TakeHeard(), (std::vector<std::string>{"ping", "takeRewards", "stat.send", "log"}));

    line->Init(nullptr);
    order.clear();
    Send("ping"), Send("log"), Send("takeRewards", {.isHighPriority = true});
    // The three names with their spaces make 5 + 4 + 12 = 21 characters, so more than 20 means
    // that all are answered. After Init they are answered in the order they were sent, whatever
    // their priority.
    ASSERT_TRUE(Wait([&] { return order.size() > 20; }));
    EXPECT_EQ(order, "ping log takeRewards ");
    TakeFaults();
}

TEST_F(RequestTest, ADisposedLineStillAnswers) {
    const auto running = Send("ping"), waiting = Send("log");
    line->Dispose();
    // The test lets go of the old line while two of its requests are still open; both must succeed
    // nevertheless.
    line = std::make_shared<RequestController>("maplegrove", Key(), "player-1", "and", server.Host());
    ASSERT_TRUE(Wait([&] { return waiting->count > 0; }));
    EXPECT_TRUE(running->last.isSuccess && waiting->last.isSuccess);
}

/// The server works the signature out by itself.
TEST_F(RequestTest, WhateverIsAskedIsSignedWell) {
    // The fixed seed makes each run ask the same things, so a failure can be repeated.
    std::mt19937 random(7);
    // Signs with a meaning in addresses or JSON, letters of several bytes, a line break, and
    // "%22", which looks escaped already and must not be unescaped on the way.
    const std::string letters[] = {"a", "Z", "9", " ", "+", "%", "&", "=", "?", "/", "\"", "{", "ö", "日", "%22", "\n"};
    // Length counts entries of letters, not bytes, as "%22" alone adds three; 0 gives an empty
    // value, which must be signed well too.
    const auto word = [&](std::size_t length) {
        std::string text;
        while (length-- > 0) text += letters[random() % std::size(letters)];
        return text;
    };
    int answers = 0;
    for (int i = 0; i < 40; ++i) {
        Request request("ping");
        for (const char* name : {"fitAb", "sessionId", "a", "zoo", "authvarsToo"})
            if (random() % 2) request.AddArgument(name, word(random() % 12));
        if (random() % 2) request.AddWWWArgument("doc", word(20'000));
        line->Send<StatResponse>(std::move(request), {})->Handle([&](const auto& result) {
            // Adds one for a success only, so the wait below ends only when all 40 have succeeded.
            answers += result.isSuccess;
        });
    }
    ASSERT_TRUE(Wait([&] { return answers == 40; }));
    // A badly signed request would be listed as "ping!".
    EXPECT_EQ(TakeHeard(), std::vector<std::string>(40, "ping"));
    Request twice("ping");
    twice.AddArgument("a", "1");
    // A name can be given once; a second value is refused instead of replacing the first.
    EXPECT_THROW(twice.AddArgument("a", "2"), Base::Error);
}

TEST_F(RequestTest, AddressesFollowTheSession) {
    const auto auth = std::make_shared<Core::AuthData>("maplegrove", "key", "123", "and", "");
    auth->locale = "en";
    Core::RequestUrlBuilder builder(auth);
    const auto url = [&] {
        const std::string all = builder.BuildURL(Request("ping"));
        // Cuts off the arguments, so that only host and path are compared.
        return all.substr(0, all.find("format="));
    };
    const std::string domain = Core::ConfigurationData::Instance().Server().ApiDomain();
    EXPECT_EQ(url(), "https://maplegrove." + domain + "/maplegrove-and/ping/?");
    EXPECT_TRUE(auth->Redirect("", "host:1"));
    EXPECT_EQ(url(), "https://host:1/maplegrove-and/ping?");
    // The session becomes a part of the path, between the game and the method.
    builder.HandleRedirect("7", "host:1");
    EXPECT_EQ(url(), "https://host:1/maplegrove-and/7/ping?");
    // False because neither the session nor the host is new.
    EXPECT_FALSE(auth->Redirect("7", "host:1"));
    // The signature is the one expected further down for a request without arguments, so neither
    // the host nor the session in the path takes part in it.
    EXPECT_TRUE(
        builder.BuildURL(Request("ping"))
            .ends_with(
                R"(format={"serialize":"json"}&origin=&authvars={"platformId":"123","locale":"en"}&sig=5d8e8419d3987c54ed2ac99bbf0975cc)"));
}

/// Requests from anywhere, also from answers; some are given up, and the server does whatever it likes.
TEST_F(RequestTest, AnyMixIsAnsweredOnceEach) {
    // Silent is left out, as it would hold the line for the whole of PATIENCE.
    constexpr EMood MOODS[] = {EMood::Good,   EMood::Redirect, EMood::Loop, EMood::Error1, EMood::Error6,
                               EMood::NoJson, EMood::Cut,      EMood::Torn, EMood::Broken, EMood::Empty};
    std::mt19937 random(11);
    struct Asked {
        std::shared_ptr<Core::RequestSendProcess<StatResponse>> process;
        int answers = 0;
        bool isGivenUp = false;
    };
    // Handlers keep references to their entries while new ones are added, even from within an
    // answer. A deque leaves its elements in place when it grows at the end; a vector would move
    // them.
    std::deque<Asked> all;
    const std::function<void()> ask = [&] {
        Asked& asked = all.emplace_back();
        // The mood belongs to the method, not to this request, so it also changes what earlier
        // ones still waiting will meet.
        server.GetMoods().Set("ping", MOODS[random() % std::size(MOODS)], 1 + static_cast<int>(random() % 3));
        asked.process = line->Send<StatResponse>(Request("ping"), {.isHighPriority = random() % 3 == 0});
        asked.process->Handle([&](const auto&) {
            ++asked.answers;
            if (random() % 3 == 0) ask();
        });
    };
    const auto isOver = [](const Asked& asked) { return asked.answers > 0 || asked.isGivenUp; };
    ask();
    for (int step = 0; step < 80; ++step) {
        if (random() % 2) ask();
        Frames(static_cast<int>(random() % 8), 0.001f);
        Asked& one = all[random() % all.size()];
        // Gives up about one in six of the picked requests, and only those still open, so an abort
        // never follows an answer.
        if (random() % 6 || isOver(one)) continue;
        one.isGivenUp = true;
        one.process->Abort();
    }
    // Requests made by answers join the same list and are waited for too. An answer asks again one
    // time in three, so the chain dies out.
    ASSERT_TRUE(Wait([&] { return std::ranges::all_of(all, isOver); }));
    Frames(5);
    // Whoever was given up must hear nothing at all, not even an error.
    for (const Asked& asked : all) EXPECT_EQ(asked.answers, asked.isGivenUp ? 0 : 1);
    TakeFaults();
}

/// Two that shared a port would each hear half of what the game says.
TEST_F(RequestTest, ASecondServerFindsThePortTaken) {
    const int port = std::stoi(server.Host().substr(server.Host().rfind(':') + 1));
    // The second server gets a folder of its own, so that it is the port they compete for.
    EXPECT_THROW(Server::GroveServer({folder.Path() + "/second", MAPLE_BINARY_DIR "/content", Key(), port}),
                 Base::Error);
}

/// Each digest is the one that md5sum makes of the text above it.
TEST_F(RequestTest, SignaturesAreThoseOfTheirTexts) {
    const auto auth = std::make_shared<Core::AuthData>("maplegrove", "key", "123", "and", "");
    auth->locale = "en";
    const Core::RequestUrlBuilder builder(auth);
    struct Case {
        Request::Arguments arguments;
        const char* signature;
    };
    // The texts show the order: arguments follow authvars, and format moves behind them once fitAb
    // is present. Values are signed as they are, with spaces and letters unescaped.
    for (const auto& [arguments, signature] : {
             // &authvars={"platformId":"123","locale":"en"}&format={"serialize":"json"}&key
             Case{{}, "5d8e8419d3987c54ed2ac99bbf0975cc"},
             // authvars={"platformId":"123","locale":"en"}&format={"serialize":"json"}&sessionId=7&key
             Case{{{"sessionId", "7"}}, "17b7f4f628115944c897d5810d01e362"},
             // authvars={"platformId":"123","locale":"en"}&fitAb=[3,12]&sessionId=7&format={"serialize":"json"}&key
             Case{{{"fitAb", "[3,12]"}, {"sessionId", "7"}}, "82f0a32eb8d407f4d394cc0d0d31f79b"},
             // authvars={"platformId":"123","locale":"en"}&format={"serialize":"json"}&name=two words+ö&key
             Case{{{"name", "two words+ö"}}, "3e42a1c41ea766b088a5338db1fb1979"},
         }) {
        Request request("ping");
        for (const auto& [key, value] : arguments) request.AddArgument(key, value);
        // Every case carries this form field, so if it were signed none of the digests would
        // match.
        request.AddWWWArgument("doc", "the form is not signed");
        EXPECT_EQ(builder.GetSignature(request), signature);
    }
}

/// Lets requests go when the test says so.
class HoldingLine final : public RequestController {
public:
    using RequestController::RequestController;
    std::vector<Base::Action<>> held;

private:
    // Keeps the callback instead of waiting for anything, so the line stays before sending until
    // the test calls it.
    void PerformSend(const Request&, Base::Action<> onDone) override { held.push_back(std::move(onDone)); }
};

TEST_F(RequestTest, WhatWasGivenUpInTimeIsNeverSent) {
    const auto holding = std::make_shared<HoldingLine>("maplegrove", Key(), "player-1", "and", server.Host());
    // Send and the destructor work on the fixture's line, so it has to be this one.
    line = holding;
    holding->Send<StatResponse>(Request("log"), {})->Abort();
    const auto next = Send("ping");
    // The list is moved out first, so a call that makes the line hold something new cannot upset
    // the loop.
    for (const Base::Action<>& letGo : std::exchange(holding->held, {})) letGo();
    ASSERT_TRUE(Wait([&] { return next->count == 1; }));
    EXPECT_EQ(TakeHeard(), std::vector<std::string>{"ping"});
}

} // namespace
} // namespace Quillmont::Game
