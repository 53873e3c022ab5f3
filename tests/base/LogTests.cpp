/*
 * Covers four small helpers: log sinks that log themselves, exceptions turned into log entries,
 * the Instance pointer and the Random generator. The log tests switch the console off and listen
 * through a sink. Sinks and the console switch outlive a test, so each test puts them back.
 */
#include "base/Error.h"
#include "base/Instance.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/ScopeGuard.h"
#include <gtest/gtest.h>
#include <set>

using namespace Quillmont::Base;

TEST(Log, SinksMayLogWithoutHearingThemselves) {
    std::string heard;
    const auto echo = [&heard](const char* name) {
        return [&heard, name](const LogEntry& entry) {
            heard += name + entry.text + " ";
            Log::Info(name + entry.text);
        };
    };
    Log::SetConsole(false);
    const int first = Log::AddSink(echo("a")), second = Log::AddSink(echo("b"));
    // Only the first sink is removed here, as the body takes the second one out itself.
    const ScopeGuard leave([&] {
        Log::RemoveSink(first);
        Log::SetConsole(true);
    });
    Log::Info("0");
    // Sink a hears "0" and logs "a0", which only b can hear. The "ba0" that b then logs reaches
    // nobody, as both sinks are busy. After that b hears "0" and the same happens the other way
    // round.
    EXPECT_EQ(heard, "a0 ba0 b0 ab0 ");
    Log::RemoveSink(second);
    heard.clear();
    Log::Info("1");
    EXPECT_EQ(heard, "a1 ");
}

// Inlined, the function would have no frame of its own and its name could be missing from the
// stack.
[[gnu::noinline]] void FailHere() { throw Error("it broke"); }

TEST(Log, ErrorsTellTextOriginAndStack) {
    LogEntry logged;
    Log::SetConsole(false);
    const int sink = Log::AddSink([&](const LogEntry& entry) { logged = entry; });
    try {
        FailHere();
    } catch (const std::exception& error) {
        Log::Exception(error, "the test");
    }
    Log::RemoveSink(sink);
    Log::SetConsole(true);
    EXPECT_EQ(logged.level, ELogLevel::Exception);
    EXPECT_EQ(logged.text, "it broke (the test)");
    EXPECT_NE(logged.stack.find("FailHere"), std::string::npos) << logged.stack;
}

namespace {
struct Player : Instance<Player> {
    virtual ~Player() = default;
    void Dispose() { ReleaseInstance(); }
};
} // namespace

TEST(Instance, FollowsTheObjectThatIsInCharge) {
    EXPECT_THROW(Player::Get(), Error);
    Player first;
    {
        Player second;
        EXPECT_EQ(Player::TryGet(), &second);
        first.Dispose(); // not in charge any more: changes nothing
        EXPECT_EQ(Player::TryGet(), &second);
    }
    EXPECT_EQ(Player::TryGet(), nullptr);
    EXPECT_EQ(TypeName(typeid(LogEntry)), "Quillmont::Base::LogEntry");
}

TEST(Random, StaysInItsLimits) {
    Random random(5), same(5);
    std::set<int> seen;
    for (int i = 0; i < 5000; ++i) {
        // The upper limit is left out for whole numbers: -2 to 3 gives -2 to 2.
        const int n = random.Range(-2, 3);
        ASSERT_EQ(n, same.Range(-2, 3));
        seen.insert(n);
        ASSERT_LT(random.Value(), 1.0f);
        const float f = random.Range(-1.0f, 1.0f);
        ASSERT_TRUE(f >= -1 && f <= 1);
        // Draws what random has drawn above, in the same order, or the two would be out of step in
        // the next round.
        same.Value(), same.Range(-1.0f, 1.0f);
    }
    EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1, 2}));
    EXPECT_EQ(random.Range(4, 4), 4);
    EXPECT_GE(random.Range(INT32_MIN, INT32_MAX), INT32_MIN);
}
