#pragma once
#include <cmath>
#include <cstdint>
#include <limits>

/// The engine's arithmetic. Roots and angles are rounded to 4 decimal places, so that the last bits of a platform's
/// maths library never reach a round.
namespace Quillmont::Match3Core::M3Math {

inline constexpr float SQRT_2 = 1.4142f; ///< as Sqrt(2) gives it
inline constexpr float PI = 3.1416f;

template<class T>
constexpr T Abs(T x) {
    return x >= 0 ? x : -x;
}
template<class T>
constexpr T Max(T a, T b) {
    return a >= b ? a : b;
}
template<class T>
constexpr T Min(T a, T b) {
    return a <= b ? a : b;
}
template<class T>
constexpr bool IsInRange(T value, T minValue, T maxValue) {
    return minValue <= value && value <= maxValue;
}
template<class T>
constexpr T Clamp(T value, T minValue, T maxValue) {
    return value < minValue ? minValue : value > maxValue ? maxValue : value;
}

/// Toward zero. What no int can hold gives the smallest one, on every processor.
constexpr int ToInt(double value) {
    return value > -2147483649.0 && value < 2147483648.0 ? static_cast<int>(value) : std::numeric_limits<int>::min();
}

/// To the nearest integer, exact ties to the even one.
constexpr int RoundToEven(double value) {
    if (!(value > -2147483649.0 && value < 2147483648.0)) return std::numeric_limits<int>::min();
    const auto whole = static_cast<std::int64_t>(value);
    const double fraction = value - static_cast<double>(whole);
    if (fraction == 0.5) return static_cast<int>(whole + (whole & 1));
    if (fraction == -0.5) return static_cast<int>(whole - (whole & 1));
    return ToInt(value >= 0 ? value + 0.5 : value - 0.5);
}

constexpr int Round(float value) { return RoundToEven(value); }
inline int Ceil(float value) { return ToInt(std::ceil(value)); }
inline int Floor(float value) { return ToInt(std::floor(value)); }
inline int Pow(int x, int y) { return RoundToEven(std::pow(static_cast<double>(x), static_cast<double>(y))); }

/// Rounded to 4 decimal places; magnitudes below 214748.3647 only.
constexpr float TruncateFloat(double value) { return static_cast<float>(RoundToEven(value * 10000.0)) / 10000.0f; }

inline float Sqrt(float x) { return TruncateFloat(std::sqrt(static_cast<double>(x))); }
inline float Sin(float x) { return TruncateFloat(std::sin(static_cast<double>(x))); }
inline float Cos(float x) { return TruncateFloat(std::cos(static_cast<double>(x))); }
inline float Tan(float x) { return TruncateFloat(std::tan(static_cast<double>(x))); }
inline float Asin(float x) { return TruncateFloat(std::asin(static_cast<double>(x))); }
inline float Acos(float x) { return TruncateFloat(std::acos(static_cast<double>(x))); }
inline float Atan(float x) { return TruncateFloat(std::atan(static_cast<double>(x))); }
inline float Atan2(float dy, float dx) {
    return TruncateFloat(std::atan2(static_cast<double>(dy), static_cast<double>(dx)));
}
inline float Dist(float d1, float d2) { return Sqrt(d1 * d1 + d2 * d2); }

} // namespace Quillmont::Match3Core::M3Math
