#pragma once
#include <cstdint>
#include <functional>

namespace Quillmont::Platform {

enum class EEase : std::uint8_t {
    Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InBack, OutBack,
    InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce, Flash,
};

/// An easing as a plain function. `overshoot` is the overshoot of back eases, the amplitude of elastic ones and the
/// number of flashes; `period` belongs to elastic ones: the seconds of one swing, 0 for three tenths of the way.
struct Ease {
    EEase kind = EEase::OutQuad;
    float overshoot = 1.70158f;
    float period = 0;
    std::function<float(float time, float duration)> own; ///< takes the place of `kind` when set

    Ease() = default;
    Ease(EEase kind) : kind(kind) {}
    Ease(EEase kind, float overshoot, float period = 0) : kind(kind), overshoot(overshoot), period(period) {}
    Ease(std::function<float(float time, float duration)> own) : own(std::move(own)) {}

    /// The eased share of the way at a time; 0 and 1 are the ends, some eases leave that range. Times are not cut:
    /// past the duration the curve goes on. An even number of flashes ends where it began.
    float At(float time, float duration) const;
    float At(float share) const { return At(share, 1); }
};

} // namespace Quillmont::Platform
