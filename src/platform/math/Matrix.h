#pragma once
#include "platform/math/Vector.h"

namespace Quillmont::Platform {

/// An affine map of space: three columns for the axes and one for the origin.
struct Matrix {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    Vec3 Direction(Vec3 d) const { return x * d.x + y * d.y + z * d.z; }
    Vec3 Point(Vec3 p) const { return Direction(p) + origin; }
    /// This map after `first`.
    Matrix operator*(const Matrix& first) const {
        return {Direction(first.x), Direction(first.y), Direction(first.z), Point(first.origin)};
    }
    /// Of a rotation: the way back.
    Vec3 DirectionBack(Vec3 d) const { return {Dot(x, d), Dot(y, d), Dot(z, d)}; }
    bool operator==(const Matrix&) const = default;

    /// Angles in degrees, counter-clockwise, applied z, then x, then y.
    static Matrix FromAngles(Vec3 angles);
    static Matrix FromPlacement(Vec3 position, Vec3 angles, Vec3 scale);
    /// The angles that make this rotation, each in [0, 360).
    Vec3 ToAngles() const;
};

/// In [0, 360).
float NormalizeAngle(float degrees);

} // namespace Quillmont::Platform
