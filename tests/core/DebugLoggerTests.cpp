/*
 * Follows logged errors through DebugLogger to a small local server, and into Preferences when
 * they are kept for a later run. TestGame supplies the player's data and posts each report; its
 * callback tells the logger whether the report arrived. The server's handler stores the requests
 * behind a mutex, where Received() picks them up. Sending needs real time and the scheduler needs
 * frames, so FramesFor() supplies both.
 */
#include "core/CoreFixture.h"
#include "core/logging/Debug.h"
#include "core/logging/DebugLogger.h"
#include "core/logging/Syslog.h"
#include "platform/device/Device.h"
#include "platform/files/Preferences.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/net/Reachability.h"
#include "platform/net/TestServer.h"
#include "platform/net/WebRequest.h"
#include <mutex>

using namespace Quillmont;
using namespace Quillmont::Core;
using namespace Quillmont::Platform;

namespace {

/// A game whose reports go to an address.
struct TestGame final : IErrorReportGame {
    void FillForm(LogForm& form) const override { form.uid = "player-1"; }
    std::string InternalId() const override { return "iid-1"; }
    std::string GameVersion() const override { return version; }
    void SendLog(const std::string& index, const std::string& type, const std::string& document,
                 Base::Action<bool> onDone) override {
        // Fails before a request exists, so onDone is never called.
        if (breaks) throw Base::Error("no way out");
        WebForm form;
        form.AddField("doc", document);
        const auto request = WebRequest::Post(address + "/log?index=" + index + "&type=" + type, form);
        // The callback belongs to the request, so it holds a plain pointer; a shared one would
        // make the request own itself. Any result but Success is reported as false.
        request->WhenDone([raw = request.get(), onDone] { onDone(raw->Result() == WebRequest::EResult::Success); });
        request->Send();
    }
    std::string address, version = "1.2.3";
    bool breaks = false;
};

// Undoes the encoding of a form body: %5B becomes "[" and "+" a space. Two hex digits are expected
// after each percent sign, and the loop skips them.
std::string Unescape(const std::string& text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%') plain += static_cast<char>(std::stoi(text.substr(i + 1, 2), nullptr, 16)), i += 2;
        else plain += text[i] == '+' ? ' ' : text[i];
    }
    return plain;
}

} // namespace

class DebugLoggerTest : public CoreTest {
protected:
    DebugLoggerTest() {
        Syslog::Reset();
        Reachability::SetForced(EReachability::Local);
        game->address = server.Address();
        // The game is set before the logger is created, so the logger never runs without one.
        DebugLogger::SetGame(game);
        logger = SceneObject::Create("DebugLogger").Add<DebugLogger>();
    }
    ~DebugLoggerTest() override {
        DebugLogger::SetGame(nullptr);
        Reachability::SetForced(std::nullopt);
        // The tests log errors on purpose; taking the faults here drops them.
        TakeFaults();
    }

    std::vector<TestServer::Request> Received() {
        // Returns a copy made under the lock, so the test can read it while the server goes on
        // receiving.
        const std::lock_guard lock(mutex);
        return received;
    }
    /// Plays until so many reports have come, and a little longer to see whether there are more.
    void WaitFor(std::size_t count) {
        // Gives up after 200 rounds of 50 ms, about ten seconds, so a missing report fails the
        // test instead of hanging it.
        for (int i = 0; i < 200 && Received().size() < count; ++i) FramesFor(50);
        FramesFor(100);
    }
    void FramesFor(int milliseconds) {
        for (int i = 0; i < milliseconds; i += 5) {
            // Game time runs 50 times as fast as the clock: 100 ms are 20 frames, or 5 seconds for
            // the scheduler.
            Frames(1, 0.25f);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }

    std::mutex mutex;
    std::vector<TestServer::Request> received;
    std::string answer = TestServer::Ok("");
    // Declared after the mutex, the list and the answer because its handler uses them: members are
    // destroyed in reverse order, so the server goes first.
    TestServer server{[this](const TestServer::Request& request) {
        const std::lock_guard lock(mutex);
        received.push_back(request);
        return answer;
    }};
    TemporaryFolder folder;
    std::shared_ptr<TestGame> game = std::make_shared<TestGame>();
    Ref<DebugLogger> logger;
};

TEST_F(DebugLoggerTest, AnErrorReachesTheServerOnceWithAllItsFields) {
    Syslog::LogInfo("window opened");
    Base::Log::Info("a line with sig=12 in it");
    // The same error three times must give one report. With the exception below that makes two.
    for (int i = 0; i < 3; ++i) Debug::LogError("[UI] the roof is on fire");
    Base::Log::Exception(Base::Error("and the cellar"));
    logger->ActivateAutoSync(1);
    WaitFor(2);
    const auto requests = Received();
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_EQ(requests[0].line, "POST /log?index=maplegrove&type=Error HTTP/1.1\r\n");
    EXPECT_EQ(requests[1].line, "POST /log?index=maplegrove&type=Exception HTTP/1.1\r\n");
    // The decoded body starts with "doc=", the name of the form field; the JSON follows after
    // these four characters.
    const Base::Json document = Base::Json::Parse(Unescape(requests[0].body).substr(4));
    const Base::Json& mobile = document["mobile"];
    const Base::Json& error = mobile["error"];
    EXPECT_EQ(error["message"].AsText(), "[UI] the roof is on fire");
    EXPECT_NE(error["stack_trace"].AsText(), "");
    // The value after "sig=" is masked before the log leaves the device.
    EXPECT_EQ(error["log"].AsText(), "a line with sig=*** in it\n");
    EXPECT_EQ(error["build_version"].AsText(), "1.2.3");
    EXPECT_EQ(error["current_scene"].AsText() + error["scene"].AsText(), "nullunknown");
    EXPECT_GT(error["capabilities"]["cpu_count"].AsInt(), 0);
    EXPECT_GT(error["used_memory"].AsInt(), 0);
    EXPECT_EQ(mobile["iid"].AsText() + mobile["build_type"].AsText(), "iid-1release");
    EXPECT_NE(mobile["syslog"].AsText().find("window opened"), std::string::npos);
    EXPECT_EQ(document["user"].Write(), R"({"platform":"n/a","social_id":"none","uid":"player-1"})");
    std::string keys;
    for (const auto& [key, value] : mobile.Members()) keys += key + " ";
    // The order of the keys is checked too, not just their presence.
    EXPECT_EQ(keys, "iid build_type build_lib buildStamp build_asset_variant error syslog requestLog server ");
}

TEST_F(DebugLoggerTest, WhatTheServerRefusesIsSentAgain) {
    // With status 500 the callback gets false, so the report has to stay in the queue and be sent
    // again.
    answer = "500 Oh\r\nContent-Length: 0\r\n\r\n";
    Base::Log::Error("again");
    logger->ActivateAutoSync(1);
    WaitFor(2);
    EXPECT_GT(Received().size(), 1u);
    logger->DeactivateAutoSync();
    FramesFor(50);
    const std::size_t before = Received().size();
    FramesFor(100);
    EXPECT_LE(Received().size(), before + 1); // one may have been on its way
}

TEST_F(DebugLoggerTest, AReportThatCantBeSentIsAnErrorOnce) {
    game->breaks = true;
    Base::Log::Error("first");
    logger->ActivateAutoSync(1);
    FramesFor(100);
    EXPECT_EQ(Received().size(), 0u);
    game->breaks = false;
    WaitFor(2);
    // The test logged one error itself. The second report comes from the failed sending, which
    // must not add a new error with each try.
    EXPECT_EQ(Received().size(), 2u);
}

TEST_F(DebugLoggerTest, UnsentErrorsSurviveTheRunOfTheirVersion) {
    for (int i = 0; i < 60; ++i) Base::Log::Error("error " + std::to_string(i));
    Base::Log::Error("");
    // 50 messages, each ending in a line break, split into 51 pieces with an empty one at the end.
    EXPECT_EQ(Base::Split(logger->ErrorMessagesBuiltString(), '\n').size(), 51u);
    logger->SaveErrors();
    const std::string stored = Preferences::GetText(DebugLogger::LOG_FILE_NAME);
    // Of 60 errors the last 50 remain, so the oldest is number 10. Had the empty message counted,
    // it would be number 11.
    EXPECT_TRUE(stored.starts_with(R"({"messageList":[{"errorMessage":"error 10","stackTrace":")"))
        << stored.substr(0, 99);
    // The old logger has to go first, since a second one does not survive beside it.
    logger->Owner().Destroy();

    logger = SceneObject::Create("DebugLogger").Add<DebugLogger>();
    logger->LoadErrors();
    // Loading takes the stored errors out, so a later run can't load them twice.
    EXPECT_FALSE(Preferences::Has(DebugLogger::LOG_FILE_NAME));
    logger->ActivateAutoSync(1);
    WaitFor(1);
    ASSERT_FALSE(Received().empty());
    EXPECT_NE(Unescape(Received()[0].body).find("\"error 10\""), std::string::npos);

    Preferences::SetText(DebugLogger::LOG_FILE_NAME, stored);
    // The same stored text under another game version: it is removed from Preferences all the
    // same.
    game->version = "1.2.4";
    logger->LoadErrors();
    EXPECT_FALSE(Preferences::Has(DebugLogger::LOG_FILE_NAME));
}

TEST_F(DebugLoggerTest, DevelopersKeepTheirErrorsAndThereIsOneLogger) {
    auto& second = SceneObject::Create("Second").Add<DebugLogger>();
    // The second logger is destroyed as soon as it is added, and Instance() stays with the first.
    EXPECT_FALSE(Ref(second));
    EXPECT_EQ(DebugLogger::Instance(), logger.TryGet());
    Device::SetDevelopmentBuild(true);
    // join() makes sure that the line is logged before the next frame, after which the logger must
    // list it.
    std::thread([] { Base::Log::Error("from a worker"); }).join();
    Frames(1);
    EXPECT_EQ(logger->ErrorMessagesBuiltString(), "from a worker\n");
    logger->ActivateAutoSync(1);
    logger->SaveErrors();
    // In a development build neither sending nor saving takes place, though both were asked for.
    FramesFor(50);
    EXPECT_EQ(Received().size(), 0u);
    EXPECT_FALSE(Preferences::Has(DebugLogger::LOG_FILE_NAME));
    // The switch is static and would otherwise stay on for the tests that follow.
    Device::SetDevelopmentBuild(false);
}
