/*
 * Arithmetic for displacements on the grid, in whole cells or in fractions of them. Both types
 * derive from one template that takes the derived type as a parameter, so sums, negation and
 * projection come back as that type. Whole-cell vectors turn into fractional ones implicitly but
 * go back only by an explicit cast, so a mixed sum is computed in floats. Each type names the
 * other, so the conversion to whole cells gets its body after both definitions.
 */
#pragma once
#include "engine/core/GridDir.h"
#include "engine/core/M3Math.h"

namespace Quillmont::Match3Core {

/// What a displacement of whole cells and one of fractions have in common.
template<class Vector, class Number>
struct GridVectorBase {
    Number deltaRow = 0;
    Number deltaCol = 0;

    constexpr Number ManhattanMagnitude() const { return M3Math::Abs(deltaRow) + M3Math::Abs(deltaCol); }
    float EuclideanMagnitude() const {
        return M3Math::Dist(static_cast<float>(deltaRow), static_cast<float>(deltaCol));
    }
    constexpr Number ChessboardMagnitude() const { return M3Math::Max(M3Math::Abs(deltaRow), M3Math::Abs(deltaCol)); }
    // One component must be zero and the other not: (0, 4) is HOR and (2, 0) is VER, while (0, 0)
    // and (2, 3) give NONE.
    constexpr GridOrient Orient() const {
        if ((deltaRow == 0) == (deltaCol == 0)) return GridOrient::NONE;
        return deltaRow == 0 ? GridOrient::HOR : GridOrient::VER;
    }
    /// The longer component alone; the columns' on a tie.
    constexpr Vector MaxProjectionVector() const {
        // The comparison is strict: (-4, 3) gives (-4, 0), but (3, -3) gives (0, -3).
        return M3Math::Abs(deltaRow) > M3Math::Abs(deltaCol) ? Vector{deltaRow, 0} : Vector{0, deltaCol};
    }
    /// Up or down whenever there is any way to go there.
    constexpr GridDir MainDir() const {
        // Rows win whatever the lengths: (-1, 5) goes by the signs (-1, 0). The zero vector passes
        // (0, 0) on to FromSigns.
        return deltaRow != 0 ? GridDir::FromSigns(deltaRow > 0 ? 1 : -1, 0)
                             : GridDir::FromSigns(0, (deltaCol > 0) - (deltaCol < 0));
    }

    friend constexpr bool operator==(const Vector& a, const Vector& b) {
        return a.deltaRow == b.deltaRow && a.deltaCol == b.deltaCol;
    }
    friend constexpr Vector operator+(Vector a, Vector b) { return {a.deltaRow + b.deltaRow, a.deltaCol + b.deltaCol}; }
    friend constexpr Vector operator-(Vector a, Vector b) { return {a.deltaRow - b.deltaRow, a.deltaCol - b.deltaCol}; }
    friend constexpr Vector operator-(Vector a) { return {-a.deltaRow, -a.deltaCol}; }
};

struct GridVectorF : GridVectorBase<GridVectorF, float> {
    // Defined after the class, since a constexpr object of this type needs the type to be
    // complete.
    static const GridVectorF ZERO;

    constexpr GridVectorF() = default;
    constexpr GridVectorF(float row, float col) : GridVectorBase{row, col} {}
    explicit constexpr operator GridVector() const; ///< toward zero

    friend constexpr GridVectorF operator*(GridVectorF a, float m) { return {a.deltaRow * m, a.deltaCol * m}; }
    friend constexpr GridVectorF operator*(float m, GridVectorF a) { return a * m; }
    friend constexpr GridVectorF operator/(GridVectorF a, float m) { return {a.deltaRow / m, a.deltaCol / m}; }
    std::string Text() const;
};
inline constexpr GridVectorF GridVectorF::ZERO{};

struct GridVector : GridVectorBase<GridVector, int> {
    static const GridVector ZERO;

    constexpr GridVector() = default;
    constexpr GridVector(int row, int col) : GridVectorBase{row, col} {}
    constexpr operator GridVectorF() const { return {static_cast<float>(deltaRow), static_cast<float>(deltaCol)}; }

    friend constexpr GridVector operator*(GridVector a, int m) { return {a.deltaRow * m, a.deltaCol * m}; }
    friend constexpr GridVector operator*(int m, GridVector a) { return a * m; }
    // A float factor keeps the fractions: (3, 5) * 0.5f is (1.5, 2.5).
    friend constexpr GridVectorF operator*(GridVector a, float m) { return GridVectorF(a) * m; }
    friend constexpr GridVectorF operator*(float m, GridVector a) { return GridVectorF(a) * m; }
    /// Toward zero; a divisor of 0 gives the zero vector.
    friend constexpr GridVector operator/(GridVector a, int d) {
        if (d == 0) return {};
        // Widened because the lowest int divided by -1 does not fit an int. (-7, 7) / 2 gives (-3,
        // 3).
        return {static_cast<int>(std::int64_t{a.deltaRow} / d), static_cast<int>(std::int64_t{a.deltaCol} / d)};
    }
    friend constexpr GridVectorF operator/(GridVector a, float d) { return GridVectorF(a) / d; }
    std::string Text() const;
};
inline constexpr GridVector GridVector::ZERO{};

constexpr GridVectorF::operator GridVector() const { return {M3Math::ToInt(deltaRow), M3Math::ToInt(deltaCol)}; }

constexpr GridVector GridDir::Vector() const { return {DeltaRow(), DeltaCol()}; }

} // namespace Quillmont::Match3Core
