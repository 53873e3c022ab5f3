/*
 * Gathers a frame rate from the running frames, averages it every half second into a map keyed by
 * timestamp, and sums up the recent entries on request. OnFrame fills the accumulators and
 * TakeSample empties them into _fps, from which GetFrameChecks reads.
 */
#include "ui/framework/overlays/FPSChecker.h"
#include "platform/loop/Time.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(FPSChecker, Component) {}

void FPSChecker::OnEnabled() {
    WantFrames(true);
    StartRoutine(Sample(*this));
}

/// A frame in which time stands still says nothing.
void FPSChecker::OnFrame() {
    if (Time::Step() <= 0) return;
    _accum += Time::Scale() / Time::Step();
    ++_frames;
}

Routine FPSChecker::Sample(FPSChecker& checker) {
    while (true) {
        checker.TakeSample();
        co_await Wait{0.5f};
    }
}

void FPSChecker::TakeSample() {
    const auto frames = static_cast<float>(std::exchange(_frames, 0));
    const float sum = std::exchange(_accum, 0.0f);
    // No frame was counted since the last sample: nothing to store, and no division by zero.
    if (frames == 0) return;
    const std::int64_t now = IUiGame::Get().Timestamp();
    // Rounded to one decimal: 58.34 becomes 58.3. A second sample with the same timestamp replaces
    // the first.
    _fps[now] = std::nearbyint(static_cast<double>(sum / frames) * 10) / 10;
    std::erase_if(_fps, [&](const auto& sample) { return now - sample.first > _maxTime; });
}

void FPSChecker::SetLogTime(int seconds) {
    if (seconds <= 0) return;
    // Samples are kept twice as long as they count: with 5 seconds asked for, 10 are kept.
    _maxTime = 2 * seconds;
    _logTime = seconds;
}

FrameResults FPSChecker::GetFrameChecks() const {
    constexpr double LOW = 30;
    const std::int64_t now = IUiGame::Get().Timestamp();
    double sum = 0, least = 0;
    int count = 0, drops = 0;
    bool wasLow = false;
    for (const auto& [second, fps] : _fps) {
        if (now - second > _logTime) continue;
        least = count == 0 ? fps : std::min(least, fps);
        sum += fps;
        ++count;
        // Counts falls below LOW, not low samples: 40, 25, 20, 35, 28 gives 2.
        drops += fps < LOW && !wasLow;
        wasLow = fps < LOW;
    }
    if (count == 0) return {};
    return {static_cast<std::uint32_t>(sum / count), static_cast<std::uint32_t>(least),
            static_cast<std::uint32_t>(drops)};
}

} // namespace Quillmont::Ui
