/*
 * Cuts a finished mesh down to the part that a fill shows and adds that to another mesh. The way
 * picks the half spaces: a straight edge across `place`, or a hand turning about its middle. Each
 * triangle is clipped against them on its own.
 */
#include "platform/ui/FillShape.h"
#include "platform/draw/Polygon.h"

namespace Quillmont::Platform {
namespace {

/// What lies in the direction of `normal` from a point.
HalfSpace Beyond(Vec2 point, Vec2 normal) { return {normal, -Dot(normal, point)}; }

void AddPart(Mesh& mesh, const Mesh& whole, std::initializer_list<HalfSpace> sides) {
    const std::span<const std::uint16_t> indices = whole.Indices();
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        Polygon polygon(whole.Vertices(), indices.subspan(i).first<3>());
        for (const HalfSpace& side : sides) polygon = polygon.Before(side);
        if (!polygon.IsEmpty()) mesh.AddPolygon(polygon.Corners());
    }
}

// A wedge of more than half a turn is not convex, so no single set of half spaces bounds it: the
// first half is then added whole and the rest separately. With `part` 0.75 clockwise that is the
// right half and the lower left quarter.
void AddTurned(Mesh& mesh, const Mesh& whole, Vec2 middle, float part, float side) {
    constexpr float FULL_TURN = 6.28318531f;
    const float angle = part * FULL_TURN;
    const HalfSpace beforeHand = Beyond(middle, {-side * std::cos(angle), std::sin(angle)});
    const HalfSpace firstHalf = Beyond(middle, {side, 0}), secondHalf = Beyond(middle, {-side, 0});
    if (part <= 0.5f) return AddPart(mesh, whole, {firstHalf, beforeHand});
    AddPart(mesh, whole, {firstHalf});
    AddPart(mesh, whole, {secondHalf, beforeHand});
}

} // namespace

void AddFilled(Mesh& mesh, const Mesh& whole, Rect place, EFill way, float part) {
    if (part <= 0) return;
    // For a width of 200 from x = 10 and a part of 0.25, Right keeps up to 60 and Left from 160.
    const Vec2 low{place.x, place.y}, high{place.XMax(), place.YMax()}, filled = place.Size() * part;
    switch (way) {
    case EFill::Right:
        return AddPart(mesh, whole, {Beyond(low + filled, {-1, 0})});
    case EFill::Left:
        return AddPart(mesh, whole, {Beyond(high - filled, {1, 0})});
    case EFill::Up:
        return AddPart(mesh, whole, {Beyond(low + filled, {0, -1})});
    case EFill::Down:
        return AddPart(mesh, whole, {Beyond(high - filled, {0, 1})});
    case EFill::Clockwise:
        return AddTurned(mesh, whole, place.Center(), part, 1);
    case EFill::CounterClockwise:
        return AddTurned(mesh, whole, place.Center(), part, -1);
    }
}

} // namespace Quillmont::Platform
