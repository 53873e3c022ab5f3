/*
 * Checks the conversion between timestamps, dates and countdown texts, the rules that depend on
 * the local time zone, and the connection check. The zone and the forced reachability belong to
 * the whole process, so both are put back after use.
 */
#include "core/util/InternetChecker.h"
#include "core/util/TimeUtil.h"
#include "platform/net/Reachability.h"
#include <cstdlib>
#include <ctime>
#include <gtest/gtest.h>

using namespace Quillmont;
using namespace Quillmont::Core;

class TimeUtilTest : public testing::Test {
protected:
    // The C library reads TZ again on tzset, so both calls are needed for the change to take
    // effect.
    static void SetZone(const char* zone) {
        ::setenv("TZ", zone, 1);
        ::tzset();
    }
    ~TimeUtilTest() override { SetZone("UTC"); }
};

TEST_F(TimeUtilTest, StampsAndDates) {
    EXPECT_EQ(TimeUtil::GetTimestamp(TimeUtil::UNIX_EPOCH), 0);
    EXPECT_EQ(TimeUtil::GetTimestamp({1970, 1, 2}), TimeUtil::dayInSec);
    EXPECT_EQ(TimeUtil::GetTimestampInMilliseconds({1970, 1, 1, 0, 0, 1, 500}), 1500);
    // Beyond the range of a signed 32-bit number.
    EXPECT_EQ(TimeUtil::GetTimestamp({2100, 1, 1}), 4102444800);
    // Times before the epoch round down: -1 is the last millisecond of 1969, not the first of
    // 1970.
    EXPECT_EQ(DateTime::FromMilliseconds(-1), (DateTime{1969, 12, 31, 23, 59, 59, 999}));
    EXPECT_EQ(TimeUtil::GetDateTimeFormat(951782400, false, "{2}.{1}.{0} {3}:{4}:{5}"), "29.02.2000 00:00:00");
    EXPECT_EQ(TimeUtil::GetDateFormat(951782400'000, true), "2000-02-29");
}

TEST_F(TimeUtilTest, DaysAreThoseOfTheLocalCalendar) {
    SetZone("Europe/Berlin"); // midnight of 2 March 2024 is 23:00 UTC
    const std::int64_t midnight = TimeUtil::GetTimestamp({2024, 3, 1, 23});
    // Both moments lie on 1 March in UTC, so only a comparison in local days tells them apart.
    EXPECT_FALSE(TimeUtil::IsSameDay(midnight - 1, midnight));
    EXPECT_TRUE(TimeUtil::IsSameDay(midnight + 1, midnight + TimeUtil::dayInSec - 1));
    EXPECT_EQ(TimeUtil::TimestampToDateTime(static_cast<double>(midnight)), (DateTime{2024, 3, 2}));
    SetZone("Asia/Kolkata");
    // The clock is read twice and may pass a second in between.
    EXPECT_NEAR(static_cast<double>(TimeUtil::GetLocalTimestamp() - TimeUtil::GetTimestamp()), 5.5 * 3600, 1);
}

TEST_F(TimeUtilTest, Countdowns) {
    EXPECT_EQ(TimeUtil::SecondsToTime(3725, false, true, true, true), "01:02:05");
    // Hours that are switched off are left out, not added to the minutes: 3725 is 1 h, 2 min and 5
    // s, and gives 02:05.
    EXPECT_EQ(TimeUtil::SecondsToTime(3725, false, false, true, true), "02:05");
    EXPECT_EQ(TimeUtil::SecondsToTime(90061, true, true, true, true), "01:01:01:01");
    EXPECT_EQ(TimeUtil::SecondsToTime(123 * 86400, true, false, false, false), "123");
    const TimeUtil::Time labels{"s", "m", "h", "d"};
    // The last number limits the parts, so the 5 seconds are dropped. With 0, as below, the
    // largest part still appears.
    EXPECT_EQ(TimeUtil::GetShortTimeInHoursAndMin(labels, 3725, false, 2), "1h2m");
    EXPECT_EQ(TimeUtil::GetShortTimeInHoursAndMin(labels, 86400 + 5, false, 0), "1d");
    EXPECT_EQ(TimeUtil::GetShortTimeInHoursAndMin(labels, 0, false, 4), "");
    EXPECT_EQ(TimeUtil::GetShortTimeInHoursAndMin(labels, 0, true, 4), "0d0h0m0s");
}

TEST_F(TimeUtilTest, NightsAreSlept) {
    SetZone("Asia/Kolkata"); // half an hour off the others
    const std::int64_t now = TimeUtil::GetTimestamp();
    // Taking off the seconds since the last local midnight and adding a day gives the next one.
    // All cases are counted from there, so their delays are positive.
    const std::int64_t midnight = now - TimeUtil::GetLocalTimestamp() % TimeUtil::dayInSec + TimeUtil::dayInSec;
    // Times from 11:00 to 21:59 stay as they are. Later ones move to 11:00 of the next day, which
    // is 24 + 11 = 35 hours, and earlier ones to 11:00 of the same day.
    const std::pair<int, int> cases[] = {// minutes of the day: wanted, given
                                         {15 * 60 + 40, 15 * 60 + 40}, {21 * 60 + 59, 21 * 60 + 59}, {11 * 60, 11 * 60},
                                         {23 * 60 + 10, 35 * 60},      {22 * 60 + 15, 35 * 60},      {3 * 60, 11 * 60},
                                         {10 * 60 + 59, 11 * 60}};
    for (const auto& [wanted, given] : cases) {
        std::int64_t delay = midnight + wanted * 60 - now;
        // Changes the delay in place. It counts from now, so now is added again before the
        // comparison.
        TimeUtil::MissNightTime(delay);
        EXPECT_NEAR(static_cast<double>(now + delay - midnight) / 60, given, 0.1) << wanted;
    }
}

TEST(InternetChecker, BothMustAgree) {
    Platform::Reachability::SetForced(Platform::EReachability::Local);
    EXPECT_TRUE(InternetChecker::IsConnectionAvailable());
    // The platform still reports a network here, so the debug switch alone must be enough to say
    // no. Below it is the other way round.
    InternetChecker::ToggleDebugInternetConnection();
    EXPECT_FALSE(InternetChecker::IsConnectionAvailable());
    InternetChecker::SetDebugInternetIsOn(true);
    Platform::Reachability::SetForced(Platform::EReachability::None);
    EXPECT_FALSE(InternetChecker::IsConnectionAvailable());
    // Lifts the forced value, which would otherwise reach later tests.
    Platform::Reachability::SetForced(std::nullopt);
}
