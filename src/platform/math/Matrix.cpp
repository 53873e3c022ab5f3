#include "platform/math/Matrix.h"
#include <numbers>

namespace Quillmont::Platform {
namespace {

constexpr double DEGREE = std::numbers::pi / 180;

struct Turn {
    float sine, cosine;
};

/// Quarter turns are exact, so that what was turned there and back lies where it did.
Turn TurnBy(float degrees) {
    if (degrees == 0) return {0, 1};
    if (degrees == 90) return {1, 0};
    if (degrees == 180) return {0, -1};
    if (degrees == 270) return {-1, 0};
    return {static_cast<float>(std::sin(degrees * DEGREE)), static_cast<float>(std::cos(degrees * DEGREE))};
}

float Degrees(float sine, float cosine) { return static_cast<float>(std::atan2(sine, cosine) / DEGREE); }

} // namespace

float NormalizeAngle(float degrees) {
    float turned = std::fmod(degrees, 360.0f);
    if (turned < 0) turned += 360;
    return turned >= 360 || turned == 0 ? 0 : turned; // a tiny negative angle rounds up to 360; -0 becomes 0
}

Matrix Matrix::FromAngles(Vec3 angles) {
    const auto [sx, cx] = TurnBy(angles.x);
    const auto [sy, cy] = TurnBy(angles.y);
    const auto [sz, cz] = TurnBy(angles.z);
    if (angles.x == 0 && angles.y == 0) return {{cz, sz, 0}, {-sz, cz, 0}, {0, 0, 1}, {}};
    return {{cz * cy + sz * sx * sy, sz * cx, -cz * sy + sz * sx * cy},
            {-sz * cy + cz * sx * sy, cz * cx, sz * sy + cz * sx * cy},
            {cx * sy, -sx, cx * cy},
            {}};
}

Matrix Matrix::FromPlacement(Vec3 position, Vec3 angles, Vec3 scale) {
    const Matrix turn = FromAngles(angles);
    return {turn.x * scale.x, turn.y * scale.y, turn.z * scale.z, position};
}

Vec3 Matrix::ToAngles() const {
    const float sx = -z.y;
    if (std::abs(sx) > 0.99999f) // looking straight up or down: the turns about z and y are one
        return {sx > 0 ? 90.0f : 270.0f, NormalizeAngle(Degrees(-x.z, x.x)), 0};
    return {NormalizeAngle(static_cast<float>(std::asin(sx) / DEGREE)), NormalizeAngle(Degrees(z.x, z.z)),
            NormalizeAngle(Degrees(x.y, y.y))};
}

} // namespace Quillmont::Platform
