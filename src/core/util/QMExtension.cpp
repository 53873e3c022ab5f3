/*
 * Holds the helpers that need no template: number text, interpolation, UI geometry, tweens, sounds
 * and weighted choice. Both interpolations end in OnLine and judge an upright line by the x values
 * before any power. GetRandomIndexByWeight also serves the header's choice of a weighted element.
 */
#include "core/util/QMExtension.h"
#include "base/Log.h"
#include "base/Text.h"
#include <cmath>
#include <limits>
#include <numeric>

namespace Quillmont::Core::QMExtension {
namespace {

constexpr float TOO_CLOSE = 0.001f;

/// The line through (x1, y1) and (x2, y2); `isUpright` when the points have the same x before any power.
float OnLine(bool isUpright, double x1, float y1, double x2, float y2, double x) {
    // Points that nearly coincide still give a value; with differing heights there is no single
    // answer.
    if (isUpright) return std::abs(y1 - y2) <= TOO_CLOSE ? y1 : std::numeric_limits<float>::quiet_NaN();
    // For (0, 0) and (10, 100), x = 2.5 gives 25. An x outside the two points is extrapolated, not
    // clamped.
    return static_cast<float>(y1 + (y1 - y2) * (x - x1) / (x1 - x2));
}

} // namespace

std::string ToString(float value, std::string_view format, bool truncateZeroesAtEnd) {
    std::string text = Base::Format("{0:" + std::string(format) + "}", value);
    // Without a point the zeros are part of the number: "100" must not become "1".
    if (!truncateZeroesAtEnd || text.find('.') == std::string::npos) return text;
    text.resize(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text;
}

Vec3 Round(Vec3 value) { return {std::nearbyint(value.x), std::nearbyint(value.y), std::nearbyint(value.z)}; }

// The larger ratio covers both sides: 100 by 50 into 200 by 200 gives 4, not 2.
float ScaleDiff(Vec2 input, Vec2 bounds) { return std::max(bounds.x / input.x, bounds.y / input.y); }

float LinearInterp(float x1, float y1, float x2, float y2, float x) {
    return OnLine(std::abs(x1 - x2) <= TOO_CLOSE, x1, y1, x2, y2, x);
}

// With power 2, points (1, 0) and (3, 80) and x = 2, the line runs from 1 to 9 and is read at 4,
// giving 30.
float NonlinearInterp(float x1, float y1, float x2, float y2, float power, float x) {
    const auto raised = [power](double base) { return static_cast<float>(std::pow(base, power)); };
    return OnLine(std::abs(x1 - x2) <= TOO_CLOSE, raised(x1), y1, raised(x2), y2, raised(x));
}

Vec2 UIToCanvasPosition(const UiRect& canvas, const UiRect& element, Vec2 pivot, Vec2 anchor) {
    const Vec2 position = canvas.ToLocalPoint(element.Position()).XY();
    const Vec2 middle{0.5f, 0.5f};
    // Shifts the origin from the canvas middle to the anchor, then the point from the element's
    // middle to its pivot. On a canvas 1000 wide, an anchor x of 0 adds 500; for an element 100
    // wide, a pivot x of 0 takes off 50.
    return position + (middle - anchor) * canvas.Size() + (pivot - middle) * element.Size();
}

Rect WorldRect(const UiRect& element) {
    const auto corners = element.WorldCorners();
    const Vec3 size = corners[2] - corners[0];
    return {corners[0].x, corners[0].y, size.x, size.y};
}

void KillWithCallbacks(Platform::Tween tween) {
    if (!tween.IsActive() || tween.IsComplete()) return;
    // Must come before Kill, so that the callbacks run while the tween is still alive.
    tween.Complete();
    tween.Kill();
}

void PlaySFX(Platform::AudioSource& source, const std::shared_ptr<Platform::AudioClip>& clip, float volume) {
    if (clip) source.PlayOneShot(clip, volume);
}

void PlaySFX(Platform::AudioSource& source) { PlaySFX(source, source.GetClip()); }

void PlayMusic(Platform::AudioSource& source, std::shared_ptr<Platform::AudioClip> clip) {
    source.SetClip(std::move(clip));
    source.Play();
}

// Walks the weights from the largest down until their sum reaches the random number. Weights 1, 3,
// 2 are visited as indexes 1, 2, 0; a random 4 passes 3 and stops at 5, giving index 2.
int GetRandomIndexByWeight(const std::vector<float>& weights) {
    if (weights.empty()) return -1;
    std::vector<int> order(weights.size());
    std::iota(order.begin(), order.end(), 0);
    const auto weight = [&](int index) { return weights[static_cast<std::size_t>(index)]; };
    std::ranges::stable_sort(order, std::ranges::greater(), weight);
    const float total = std::accumulate(weights.begin(), weights.end(), 0.0f);
    const float random = Base::Random::Shared().Range(0.0f, total);
    Base::Log::Info(Base::Format("Weight random: total weight = {0}, random = {1}", total, random));
    float sum = 0;
    for (const int index : order)
        if ((sum += weight(index)) >= random) return index;
    return -1;
}

} // namespace Quillmont::Core::QMExtension
