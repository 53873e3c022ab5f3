#pragma once
#include <cstdint>
#include <optional>

namespace Quillmont::Platform::Time {

/// One step for the whole frame. `Step` follows the time scale, `UnscaledStep` does not.
float Step();
float UnscaledStep();
/// Since the start, without pauses of the application; scaled and unscaled.
double Now();
double UnscaledNow();
/// Since the start by the machine's steady clock, also inside a frame.
double RealNow();
std::int64_t Frame();

float Scale();
void SetScale(float scale); ///< 0 freezes all that is scaled

/// The device's clock.
std::int64_t UtcMilliseconds();
/// Takes its place until it is set to none: for tests, and for whoever plays faster than time passes.
void SetUtcMilliseconds(std::optional<std::int64_t> now);
/// Of local time at that moment.
int UtcOffsetSeconds(std::int64_t utcMilliseconds);

} // namespace Quillmont::Platform::Time
