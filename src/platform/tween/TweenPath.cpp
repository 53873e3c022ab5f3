/*
 * Walks a line through points at even speed. The constructor checks the points and leaves room for
 * the start; Begin fills that in and measures the line in small steps, so it has to come before At
 * or AngleAt. At turns a share of the measured length into a step and a place within it, and
 * OnSegment computes the point there.
 */
#include "platform/tween/TweenPath.h"
#include "base/Error.h"
#include <numbers>

namespace Quillmont::Platform {

namespace {

bool IsSamePlace(Vec3 a, Vec3 b) { return (a - b).Length() < 1e-5f; }

} // namespace

TweenPath::TweenPath(std::span<const Vec3> points, const PathOptions& options) : _options(options) {
    if (points.empty()) throw Base::Error("a path needs points!");
    if (options.kind == EPathKind::CubicBezier && points.size() % 3 != 0)
        throw Base::Error("a Bezier path needs its points in threes: end, control 1, control 2!");
    // At least one step per segment, or Begin would measure nothing and At would divide by zero.
    _options.resolution = std::max(options.resolution, 1);
    _points.reserve(points.size() + 1);
    _points.emplace_back();
    _points.insert(_points.end(), points.begin(), points.end());
}

int TweenPath::SegmentCount() const {
    const int given = static_cast<int>(_points.size()) - 1;
    return _options.kind == EPathKind::CubicBezier ? given / 3 : given;
}

void TweenPath::Begin(Vec3 start) {
    _points[0] = start;
    // A point given twice would bend the curve into a hook.
    if (_options.kind != EPathKind::CubicBezier)
        _points.erase(std::unique(_points.begin(), _points.end(), IsSamePlace), _points.end());
    // All points lay on the start: one segment of no length remains, and At answers with its end.
    if (_points.size() == 1) _points.push_back(start);
    const int steps = _options.kind == EPathKind::Linear ? 1 : _options.resolution;
    _lengths.reserve(static_cast<std::size_t>(SegmentCount() * steps + 1));
    _lengths.assign(1, 0.f);
    Vec3 last = start;
    for (int segment = 0; segment < SegmentCount(); ++segment)
        for (int step = 1; step <= steps; ++step) {
            // Step s of segment n lands at index n * steps + s: with 10 steps, entry 13 closes
            // step 3 of segment 1, and At gets back there with (13 - 1) / 10 and % 10.
            const Vec3 point = OnSegment(segment, static_cast<float>(step) / static_cast<float>(steps));
            _lengths.push_back(_lengths.back() + (point - last).Length());
            last = point;
        }
}

Vec3 TweenPath::OnSegment(int segment, float t) const {
    const float u = 1 - t;
    if (_options.kind == EPathKind::CubicBezier) {
        const Vec3 from = _points[segment * 3], to = _points[segment * 3 + 1];
        const Vec3 lead = _points[segment * 3 + 2], trail = _points[segment * 3 + 3];
        return from * (u * u * u) + lead * (3 * u * u * t) + trail * (3 * u * t * t) + to * (t * t * t);
    }
    const Vec3 from = _points[segment], to = _points[segment + 1];
    if (_options.kind == EPathKind::Linear) return from * u + to * t;

    // Before the first and after the last point the line goes on as its neighbour did.
    const Vec3 before = segment > 0 ? _points[segment - 1] : from * 2 - to;
    const Vec3 after = segment + 2 < static_cast<int>(_points.size()) ? _points[segment + 2] : to * 2 - from;
    const Vec3 leave = (to - before) * 0.5f, arrive = (after - from) * 0.5f;
    return from * (u * u * (1 + 2 * t)) + leave * (u * u * t) + to * (t * t * (3 - 2 * t)) - arrive * (t * t * u);
}

Vec3 TweenPath::At(float share) const {
    const float length = _lengths.back();
    if (length <= 0) return OnSegment(SegmentCount() - 1, 1);
    const float way = share * length;
    // The measured step that holds this place; the outer ones stretch beyond the ends.
    const auto above = std::upper_bound(_lengths.begin() + 1, _lengths.end() - 1, way);
    // The search leaves out the first and the last entry, so step stays between 1 and the last
    // index. With lengths 0, 4, 10 and share 0.7, way is 7, step 2 and part 0.5.
    auto step = static_cast<int>(above - _lengths.begin());
    while (step > 1 && _lengths[step] <= _lengths[step - 1]) --step;
    const float part =
        _lengths[step] > _lengths[step - 1] ? (way - _lengths[step - 1]) / (_lengths[step] - _lengths[step - 1]) : 0;
    const int steps = _options.kind == EPathKind::Linear ? 1 : _options.resolution;
    return OnSegment((step - 1) / steps, (static_cast<float>((step - 1) % steps) + part) / static_cast<float>(steps));
}

float TweenPath::AngleAt(float share) const {
    // Near the end the window slides back instead of shrinking: with a look ahead of 0.01, share
    // 0.995 compares 1 and 0.99.
    const float ahead = std::min(1.f, share + std::max(_options.lookAhead, 1e-4f));
    const Vec3 way = At(ahead) - At(ahead - std::max(_options.lookAhead, 1e-4f));
    return std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> + _options.angleOffset;
}

} // namespace Quillmont::Platform
