/*
 * Checks what reaches the logs: masking of secret values, limits on quoted text, emptying of full
 * logs and the format of request and game lines. The first test calls the text functions directly.
 * The others go through a fixture that resets the shared Syslog and adds a sink to Base::Log, so a
 * test can look either at the stored logs or at the last line written.
 */
#include "core/CoreFixture.h"
#include "core/logging/Debug.h"
#include "core/logging/LogText.h"
#include "core/logging/Syslog.h"
#include "platform/net/WebRequest.h"

using namespace Quillmont;
using namespace Quillmont::Core;

// A value is masked only behind a whole secret name, whatever its case, as a query parameter or a
// JSON field. Nested braces, escaped quotes, JSON inside a JSON string, an empty value and a
// string cut off before its closing quote must not let a piece through, while words such as
// "design=3" stay as they are.
TEST(LogText, LeavesOutWhatIsSecret) {
    const std::pair<const char*, const char*> cases[] = {
        {R"(/ping/?format={"serialize":"json"}&sessionId=77&a=b&authvars={"platformId":"1","x":{}}&sig=0aF)",
         R"(/ping/?format={"serialize":"json"}&sessionId=***&a=b&authvars=***&sig=***)"},
        {R"({"accessToken":"a\"b","name":"Mila"})", R"({"accessToken":***,"name":"Mila"})"},
        {R"({"doc":"{\"token\":\"abc\",\"n\":1}","Password" : 12})",
         R"({"doc":"{\"token\":***,\"n\":1}","Password" : ***})"},
        {"the signature sig is design=3 tokens: 4", "the signature sig is design=3 tokens: 4"},
        {"sig=", "sig=***"},
        {R"("sig":"cut)", R"("sig":***)"},
    };
    for (const auto& [text, quoted] : cases) EXPECT_EQ(QuoteForLog(text), quoted);
    EXPECT_EQ(QuoteForLog(std::string(100'000, 'x')).size(), MAX_QUOTED_SIZE + 3);
    std::string letters = "x"; // two bytes each: the limit falls into one of them
    for (std::size_t i = 0; i < MAX_QUOTED_SIZE; ++i) letters += "é";
    // A letter is not split, so the cut moves back by one byte. With a limit of 10, x and four
    // letters make 9 bytes and the fifth would end at 11, so 9 are kept.
    EXPECT_EQ(QuoteForLog(letters), letters.substr(0, MAX_QUOTED_SIZE - 1) + "...");
    std::string log;
    for (int i = 0; i < 20'000; ++i) log += std::to_string(i) + "\n";
    const std::string last = LastLines(log);
    EXPECT_LE(last.size(), MAX_QUOTED_SIZE);
    // The tail starts right after a line break, so it holds whole lines and may be shorter than
    // the limit.
    EXPECT_TRUE(log.ends_with("\n" + last));
}

class LoggingTest : public CoreTest {
protected:
    LoggingTest() {
        Syslog::Reset();
        // The sink captures this, so the destructor has to remove it before the fixture is gone.
        _sink = Base::Log::AddSink([this](const Base::LogEntry& entry) { lines.push_back(entry.text); });
    }
    ~LoggingTest() override { Base::Log::RemoveSink(_sink); }
    static std::vector<std::string> Lines(const std::string& log) {
        std::vector<std::string> all = Base::Split(log, '\n');
        // Each log line ends with a line break, so the split leaves an empty piece at the end.
        all.pop_back();
        return all;
    }
    std::vector<std::string> lines;

private:
    int _sink;
};

TEST_F(LoggingTest, FullLogsAreEmptied) {
    for (int i = 1; i < 1000; ++i) Syslog::LogInfo("line");
    EXPECT_EQ(Lines(Syslog::AppLog()).size(), 999u);
    Syslog::LogWarning("the last straw");
    const auto left = Lines(Syslog::AppLog());
    ASSERT_EQ(left.size(), 2u);
    EXPECT_TRUE(left[0].starts_with("[i] ") && left[0].ends_with("log has been truncated"));
    EXPECT_TRUE(left[1].starts_with("[w] ") && left[1].ends_with("s] the last straw"));
    Syslog::UpdateLogsLimit(1, -5);
    Syslog::LogAppState("playing");
    Syslog::LogAppState("paused");
    // With a limit of 1 the log is emptied again for the new line; under the old limit it would
    // hold four lines by now.
    EXPECT_EQ(Lines(Syslog::AppLog()).size(), 2u);
    EXPECT_TRUE(Syslog::AppLog().ends_with("playing=>paused\n"));
}

TEST_F(LoggingTest, RequestsAreLoggedWithoutTheirSecrets) {
    const auto request = Platform::WebRequest::Get("https://host/ping?sig=12&a=1");
    Syslog::LogRequest(7, request.get());
    Syslog::LogRequest(7, request.get(), {{"doc", "x"}, {"token", "t"}});
    Syslog::LogResponse(7, request.get(), true, false);
    Syslog::LogResponse(7, nullptr, true, false);
    const auto log = Lines(Syslog::RequestsLog());
    // Four calls give three lines, because the response without a request is left out.
    ASSERT_EQ(log.size(), 3u);
    EXPECT_TRUE(log[0].starts_with("[7] [") && log[0].ends_with("] [GET] [https://host/ping?sig=***&a=1]"));
    // Here the secret name and its value sit in separate fields, so the value is masked by looking
    // at the key.
    EXPECT_TRUE(log[1].ends_with(R"( [{"wwwArgs":[{"key":"doc","value":"x"},{"key":"token","value":"***"}]}])"));
    EXPECT_TRUE(log[2].ends_with("] [GET] [error]"));
}

TEST_F(LoggingTest, LinesOfTheGameTellTheTime) {
    Debug::LogFormat("{0} of {1}", 1, 2);
    EXPECT_TRUE(lines.back().starts_with("[") && lines.back().ends_with("s] 1 of 2"));
    Debug::LogGlt("look", {.textColorCode = "red", .bold = true, .extraText = "more"});
    // The colour encloses the bold part, and the extra text gets the colour but not the bold.
    // There is no time in front.
    EXPECT_EQ(
        lines.back(),
        "<color=red><b>#GLT > look</b></color>\n<color=red>- - - - - - - - - -\nmore\n- - - - - - - - - -</color>");
}
