/*
 * Keeps one set of clocks that moves only in Advance, so whatever runs between two calls sees the
 * same step, time and frame. RealNow reads the machine's steady clock instead, and UtcMilliseconds
 * the system clock unless a time was set.
 */
#include "platform/loop/Time.h"
#include "platform/loop/Clock.h"
#include <chrono>
#include <ctime>

namespace Quillmont::Platform::Time {
namespace {

struct Clocks {
    float step = 0, unscaledStep = 0, scale = 1;
    double now = 0, unscaledNow = 0;
    std::int64_t frame = 0;
    std::optional<std::int64_t> utc;
};
Clocks clocks;

} // namespace

float Step() { return clocks.step; }
float UnscaledStep() { return clocks.unscaledStep; }
double Now() { return clocks.now; }
double UnscaledNow() { return clocks.unscaledNow; }
std::int64_t Frame() { return clocks.frame; }
float Scale() { return clocks.scale; }
// Negative and NaN scales become 0, so scaled time can't run backwards.
void SetScale(float scale) { clocks.scale = scale > 0 ? scale : 0; }

double RealNow() {
    using Steady = std::chrono::steady_clock;
    // Fixed by the first call, from which the seconds count.
    static const Steady::time_point start = Steady::now();
    return std::chrono::duration<double>(Steady::now() - start).count();
}

void SetUtcMilliseconds(std::optional<std::int64_t> now) { clocks.utc = now; }

std::int64_t UtcMilliseconds() {
    if (clocks.utc) return *clocks.utc;
    const auto since = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(since).count();
}

int UtcOffsetSeconds(std::int64_t utcMilliseconds) {
    const std::time_t seconds = utcMilliseconds / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    return static_cast<int>(local.tm_gmtoff);
}

void Advance(float seconds) {
    clocks.unscaledStep = seconds > 0 ? seconds : 0;
    // With a scale of 0.5, an advance of 0.02 adds 0.01 to `now` and 0.02 to `unscaledNow`.
    clocks.step = clocks.unscaledStep * clocks.scale;
    clocks.now += clocks.step;
    clocks.unscaledNow += clocks.unscaledStep;
    ++clocks.frame;
}

// Also puts the scale back to 1 and drops a set UTC time; RealNow runs on.
void Reset() { clocks = {}; }

} // namespace Quillmont::Platform::Time
