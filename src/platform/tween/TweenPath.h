#pragma once
#include "platform/tween/Tween.h"
#include <vector>

namespace Quillmont::Platform {

/// A line through points that is walked at even speed.
class TweenPath {
public:
    TweenPath(std::span<const Vec3> points, const PathOptions& options);

    const PathOptions& Options() const { return _options; }
    /// Sets the point where the line begins and measures it.
    void Begin(Vec3 start);
    /// At a share of the length; what lies beyond the ends goes on straight.
    Vec3 At(float share) const;
    /// The angle of the way ahead, in degrees.
    float AngleAt(float share) const;

private:
    int SegmentCount() const;
    Vec3 OnSegment(int segment, float t) const;

    PathOptions _options;
    std::vector<Vec3> _points;   ///< the first is the start
    std::vector<float> _lengths; ///< up to each measured step
};

} // namespace Quillmont::Platform
