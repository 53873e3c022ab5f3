/*
 * Writes SVG elements for shapes that are computed instead of drawn by hand. AreaShape builds one
 * path for a single quadrant or a missing one and mirrors it for the rest, with plain rectangles
 * for straight edges. CrackShape grows jagged slivers from the middle, taking every random choice
 * from one Dice, so the order of its calls shapes the drawing. Both return text only and pass
 * `style` on unchanged.
 */
#include "baker/pictures/Shapes.h"
#include "base/Text.h"
#include <bit>
#include <cmath>

namespace Quillmont::Bake {

using Base::Format;
using Base::Json;

namespace {

/// Shapes reach this far from the node, well past their canvas, so that soft edges meet without a seam.
constexpr int FAR = 400;

// Bits that add up to the code of an area, so All - code is what is missing.
enum ECorner { UpLeft = 1, UpRight = 2, DownLeft = 4, DownRight = 8, All = 15 };

// `path` must be written for the down-right quadrant; left corners mirror x and upper ones mirror
// y.
std::string Mirrored(int corner, const std::string& path, const std::string& style) {
    return Format("<path transform='scale({0},{1})' d='{2}' {3}/>", corner == UpLeft || corner == DownLeft ? -1 : 1,
                  corner == UpLeft || corner == UpRight ? -1 : 1, path, style);
}

/// A small generator of its own: drawings must not change with a library.
class Dice {
public:
    explicit Dice(std::uint32_t seed) : _state(seed * 2654435761u + 12345u) {}
    double Between(double from, double to) {
        // Relies on unsigned overflow to wrap. The low 8 bits are dropped, as they vary least in
        // such a generator; the other 24 divided by 2^24 stay below 1, so `to` itself is not
        // reached by the fraction. Each call moves the state on, and one call more or less changes
        // all numbers after it.
        _state = _state * 1664525u + 1013904223u;
        return from + (to - from) * (_state >> 8) / 16777216.0;
    }

private:
    std::uint32_t _state;
};

} // namespace

std::string AreaShape(const Json& how) {
    const int code = static_cast<int>(how["code"].AsInt());
    const double radius = how["radius"].AsDouble(), hollow = how["hollow"].AsDouble(radius),
                 grow = how["grow"].AsDouble();
    const std::string style = how["style"].AsText();
    if (code < 1 || code > All) throw Base::Error("an area's code goes from 1 to 15");

    // Seen from the quadrant down-right; the others are its mirror images.
    const std::string corner = Format("M{0} {0}V{1}H{2}A{3} {3} 0 0 0 {1} {2}V{0}Z", FAR, -grow, radius - grow, radius);
    switch (std::popcount(static_cast<unsigned>(code))) {
    case 1:
        return Mirrored(code, corner, style);
    case 3: {
        // All but one quadrant: the edge runs around the missing one.
        const int missing = All - code, opposite = missing == UpLeft || missing == DownRight
                                                       ? UpLeft + DownRight - missing
                                                       : UpRight + DownLeft - missing;
        return Mirrored(
            opposite,
            Format("M{0} {0}H-{0}V{1}H{2}A{3} {3} 0 0 0 {1} {2}V-{0}H{0}Z", FAR, -grow, -grow - hollow, hollow), style);
    }
    case 4:
        return Format("<rect x='-{0}' y='-{0}' width='{1}' height='{1}' {2}/>", FAR, 2 * FAR, style);
    default:
        break;
    }
    // Diagonal cells touch only at the node, so they are two separate corners. What remains after
    // them is a row or a column with one straight edge.
    if (code == UpLeft + DownRight) return Mirrored(UpLeft, corner, style) + Mirrored(DownRight, corner, style);
    if (code == UpRight + DownLeft) return Mirrored(UpRight, corner, style) + Mirrored(DownLeft, corner, style);
    const bool isUp = code == UpLeft + UpRight, isLeft = code == UpLeft + DownLeft;
    const bool isRow = isUp || code == DownLeft + DownRight;
    // Code 12, the lower row, with grow 6 gives x -400, y -6, width 800 and height 406: only the
    // side facing the other cells moves.
    return Format("<rect x='{0}' y='{1}' width='{2}' height='{3}' {4}/>", isRow || isLeft ? -FAR : -grow,
                  isRow && !isUp ? -grow : -FAR, isRow ? 2 * FAR : FAR + grow, isRow ? FAR + grow : 2 * FAR, style);
}

std::string CrackShape(const Json& how) {
    Dice dice(static_cast<std::uint32_t>(how["seed"].AsInt(1)));
    const int count = static_cast<int>(how["count"].AsInt(4));
    const double reach = how["reach"].AsDouble(40), width = how["width"].AsDouble(3);
    const double first = dice.Between(0, 360);
    std::string shapes;
    const auto crack = [&](auto&& self, double x, double y, double angle, double length, double wide) -> void {
        // A tapering sliver that changes its mind every few steps.
        std::string there = Format("M{0:0.##} {1:0.##}", x, y), back;
        const int steps = 4;
        for (int i = 1; i <= steps; ++i) {
            // Each step strays up to 38 degrees from the crack's main direction, not from the step
            // before, so it cannot curl back.
            const double turned = (angle + dice.Between(-38, 38)) * 3.14159265 / 180;
            x += std::cos(turned) * length / steps;
            y += std::sin(turned) * length / steps;
            const double half = wide / 2 * (1 - static_cast<double>(i) / steps);
            there += Format("L{0:0.##} {1:0.##}", x - std::sin(turned) * half, y + std::cos(turned) * half);
            // Put in front, so that `back` leads from the tip to the start and closes the outline.
            // Half the width shrinks from 1.125 over 0.75 and 0.375 to 0 for a width of 3.
            back = Format("L{0:0.##} {1:0.##}", x + std::sin(turned) * half, y - std::cos(turned) * half) + back;
            // Halfway along, a crack sends out one branch. Its width is 0.55 of the whole, below
            // the limit of 0.6, so branches do not branch again and the recursion ends.
            if (i == 2 && wide > width * 0.6)
                self(self, x, y, angle + (dice.Between(0, 1) < 0.5 ? -50 : 50), length * 0.45, wide * 0.55);
        }
        shapes += "<path d='" + there + back + "Z' " + how["style"].AsText() + "/>";
    };
    for (int i = 0; i < count; ++i)
        crack(crack, 0, 0, first + (i + dice.Between(-0.2, 0.2)) * 360 / count, reach * dice.Between(0.7, 1), width);
    return shapes;
}

} // namespace Quillmont::Bake
