#include "platform/tween/Ease.h"
#include <numbers>

namespace Quillmont::Platform {

namespace {

constexpr float PI = std::numbers::pi_v<float>;

/// The families in the order of the kinds, three directions each.
enum class EFamily { Sine, Quad, Cubic, Back, Elastic, Bounce };

/// A ball that lands on the end and hops three times, lower each time: parabolas side by side.
float Bounced(float t) {
    struct Hop {
        float until, middle, lowest;
    };
    constexpr Hop HOPS[] = {{1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {2.75f, 2.625f, 0.984375f}};
    const float way = t * HOPS[3].until;
    const Hop* hop = HOPS;
    while (hop != HOPS + 3 && way >= hop->until) ++hop;
    return hop->lowest + (way - hop->middle) * (way - hop->middle);
}

/// How each family sets out; the other directions mirror it.
float SetOut(EFamily family, float t, float duration, const Ease& ease) {
    switch (family) {
    case EFamily::Sine:
        return 1 - std::cos(t * PI / 2);
    case EFamily::Quad:
        return t * t;
    case EFamily::Cubic:
        return t * t * t;
    case EFamily::Back:
        return t * t * ((ease.overshoot + 1) * t - ease.overshoot);
    case EFamily::Bounce:
        return 1 - Bounced(1 - t);
    case EFamily::Elastic:
        break;
    }
    if (t <= 0 || t >= 1) return t <= 0 ? 0.f : 1.f;
    const float period = ease.period > 0 ? ease.period / duration : 0.3f;
    // An amplitude below 1 could not reach the end.
    const float amplitude = ease.overshoot > 1 ? ease.overshoot : 1;
    const float lead = std::asin(1 / amplitude) * period / (2 * PI);
    return amplitude * std::exp2(-10 * (1 - t)) * std::sin((lead - (1 - t)) * 2 * PI / period);
}

/// There and back in turn, `count` ways in all.
float Flashes(float t, float count) {
    const float ways = std::max(1.f, std::floor(count));
    const float way = std::min(std::floor(t * ways), ways - 1);
    const float part = t * ways - way;
    return static_cast<int>(way) % 2 == 0 ? part : 1 - part;
}

} // namespace

float Ease::At(float time, float duration) const {
    if (own) return own(time, duration);
    const float t = duration > 0 ? time / duration : 1;
    if (kind == EEase::Linear) return t;
    if (kind == EEase::Flash) return Flashes(t, overshoot);

    const int place = static_cast<int>(kind) - static_cast<int>(EEase::InSine);
    const auto family = static_cast<EFamily>(place / 3);
    switch (place % 3) {
    case 0:
        return SetOut(family, t, duration, *this);
    case 1:
        return 1 - SetOut(family, 1 - t, duration, *this);
    default:
        return t < 0.5f ? SetOut(family, 2 * t, duration, *this) / 2
                        : 1 - SetOut(family, 2 - 2 * t, duration, *this) / 2;
    }
}

} // namespace Quillmont::Platform
