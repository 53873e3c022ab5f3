/*
 * Small float types for points, directions and rectangles, passed by value and combined component
 * by component. A Vec2 turns into a Vec3 implicitly, and XY goes back by dropping z.
 */
#pragma once
#include <cmath>

namespace Quillmont::Platform {

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    // By component, not a dot product: (2, 3) * (4, 5) is (8, 15).
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    // Exact, without tolerance: results that differ by rounding are unequal, and NaN equals
    // nothing.
    constexpr bool operator==(const Vec2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    // Has to be spelled out, since the constructors below suppress the implicit one.
    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Not explicit, so a Vec2 can stand where a Vec3 is wanted, at z = 0 unless given.
    constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

    constexpr Vec2 XY() const { return {x, y}; }
    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec3&) const = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
// The order matters: (1, 0, 0) with (0, 1, 0) gives (0, 0, 1), and swapped it gives (0, 0, -1).
constexpr Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

// `t` is not clamped: from 10 to 20, 0.5 gives 15 and 1.5 gives 25. Works for any type with +, -
// and multiplication by a float.
template<class V>
constexpr V Lerp(V from, V to, float t) {
    return from + (to - from) * t;
}

/// Position is the corner at the lower left.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float XMax() const { return x + width; }
    constexpr float YMax() const { return y + height; }
    constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vec2 Size() const { return {width, height}; }
    // The left and lower edges belong to it, the right and upper ones don't. With x = 0 and width
    // = 10, 0 is inside and 10 is not, so neighbours share no point and an empty rectangle
    // contains none.
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < XMax() && p.y >= y && p.y < YMax(); }
    constexpr bool operator==(const Rect&) const = default;
};

} // namespace Quillmont::Platform
