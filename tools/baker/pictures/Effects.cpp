/*
 * Changes drawn pictures in place: blur, fading, shadows, masks and shifts of colour. Pixels hold
 * alpha in the top byte, then red, green and blue already multiplied by it. The shadow effects
 * turn alpha into a Plane of floats, send it through Grow, Moved and BlurPlane, and let Filled
 * colour the outcome. Blur and the shadow effects run through NearShape, which hands them a
 * cut-out around the shape; the others go over the whole picture pixel by pixel.
 */
#include "baker/pictures/Effects.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Bake {

namespace {

using Plane = std::vector<float>; ///< one value a pixel

/// Three box blurs come close to a bell curve and cost the same for every radius.
void BlurLine(const float* from, float* to, int count, int stride, int radius, float share) {
    // Outside the line counts as 0. `from` and `to` must be different memory, because the running
    // sum still reads values behind the one just written.
    const auto at = [&](int i) { return i < 0 || i >= count ? 0.0f : from[static_cast<std::ptrdiff_t>(i) * stride]; };
    // The window is 2 * radius + 1 whole pixels and a share of one more at each end. With radius 1
    // and share 0.5 it is 4 wide: a lone 1 spreads to 0.125, 0.25, 0.25, 0.25, 0.125, which adds
    // up to 1 again.
    const float full = 1 / (static_cast<float>(2 * radius + 1) + 2 * share);
    float sum = 0;
    for (int i = -radius; i <= radius; ++i) sum += at(i);
    for (int i = 0; i < count; ++i) {
        to[static_cast<std::ptrdiff_t>(i) * stride] = (sum + share * (at(i - radius - 1) + at(i + radius + 1))) * full;
        sum += at(i + radius + 1) - at(i - radius);
    }
}

void BlurPlane(Plane& plane, int width, int height, double deviation) {
    if (deviation <= 0) return;
    // A box of width w has the variance (w * w - 1) / 12, and three in a row have (w * w - 1) / 4.
    // Setting that to the squared deviation gives w; `half` is what lies on each side of the
    // middle pixel. For deviation 2, w is 4.12 and half 1.56, so radius is 1 and share 0.56.
    const double half = (std::sqrt(4 * deviation * deviation + 1) - 1) / 2;
    const int radius = static_cast<int>(half);
    const auto share = static_cast<float>(half - radius);
    Plane other(plane.size());
    // Rows go into `other` and columns come back, so each pass ends in `plane`.
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < height; ++y)
            BlurLine(&plane[static_cast<std::size_t>(y) * width], &other[static_cast<std::size_t>(y) * width], width, 1,
                     radius, share);
        for (int x = 0; x < width; ++x) BlurLine(&other[x], &plane[x], height, width, radius, share);
    }
}

Plane AlphaOf(const Picture& picture) {
    Plane plane(picture.Pixels().size());
    std::transform(picture.Pixels().begin(), picture.Pixels().end(), plane.begin(),
                   [](std::uint32_t pixel) { return static_cast<float>(pixel >> 24) / 255; });
    return plane;
}

/// Tells where nothing but one value lies within reach, so that only the band along an edge needs work.
class Blocks {
public:
    // Marks the cells with a pixel unlike `value`, then spreads the marks as far as `reach` can
    // span. Reach 10 takes 2 cells: pixel 7 in cell 0 reaches pixel 17 in cell 2. The exact
    // comparison works because AlphaOf gives exactly 0 and 1 for the bytes 0 and 255.
    Blocks(const Plane& plane, int width, int height, float value, int reach)
        : _columns(width / SIZE + 1), _rows(height / SIZE + 1), _mixed(static_cast<std::size_t>(_columns) * _rows) {
        std::vector<char> own(_mixed.size());
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                if (plane[static_cast<std::size_t>(y) * width + x] != value) own[Index(x / SIZE, y / SIZE)] = 1;
        const int far = reach / SIZE + 1;
        for (int row = 0; row < _rows; ++row)
            for (int column = 0; column < _columns; ++column)
                for (int y = std::max(0, row - far); y <= std::min(_rows - 1, row + far); ++y)
                    for (int x = std::max(0, column - far); x <= std::min(_columns - 1, column + far); ++x)
                        _mixed[Index(column, row)] |= own[Index(x, y)];
    }
    bool IsUniform(int x, int y) const { return !_mixed[Index(x / SIZE, y / SIZE)]; }

private:
    static constexpr int SIZE = 8;
    std::size_t Index(int column, int row) const { return static_cast<std::size_t>(row) * _columns + column; }
    // Declared before _mixed, whose size is computed from both.
    int _columns, _rows;
    std::vector<char> _mixed;
};

/// The shape grown by a round pen; negative widths shrink it.
Plane Grow(const Plane& alpha, int width, int height, double by) {
    if (by == 0) return alpha;
    // Shrinking is growing the outside: the pen runs over 1 - alpha, and the result is turned back
    // at the end.
    const bool shrinks = by < 0;
    const double reach = std::abs(by);
    const int steps = static_cast<int>(std::ceil(reach + 0.5));
    Plane grown(alpha.size());
    std::vector<std::pair<std::ptrdiff_t, float>> pen;
    std::vector<std::pair<int, int>> places;
    for (int y = -steps; y <= steps; ++y)
        for (int x = -steps; x <= steps; ++x) {
            // The pen's rim is soft over one pixel. For reach 2, distance 1 weighs 1, distance 2
            // weighs 0.5 and distance 2.24 about 0.26.
            const double weight = std::clamp(reach + 0.5 - std::sqrt(x * x + y * y), 0.0, 1.0);
            if (weight <= 0) continue;
            pen.emplace_back(static_cast<std::ptrdiff_t>(y) * width + x, static_cast<float>(weight));
            places.emplace_back(x, y);
        }
    const float still = shrinks ? 0.0f : 1.0f; // a pixel of this alpha cannot change
    const Blocks blocks(alpha, width, height, 1 - still, steps);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const std::size_t index = static_cast<std::size_t>(y) * width + x;
            if (alpha[index] == still || blocks.IsUniform(x, y)) {
                grown[index] = alpha[index];
                continue;
            }
            // Away from the border the pen cannot leave the picture. Near it each place is tested,
            // as an offset could otherwise run into the neighbouring row.
            const bool isInner = x >= steps && y >= steps && x < width - steps && y < height - steps;
            float best = 0;
            for (std::size_t i = 0; i < pen.size() && best < 0.999f; ++i) {
                const bool isInside = isInner || (x + places[i].first >= 0 && x + places[i].first < width &&
                                                  y + places[i].second >= 0 && y + places[i].second < height);
                // A negative offset becomes a huge unsigned number, and the sum wraps round to the
                // right index.
                const float there = isInside ? alpha[index + static_cast<std::size_t>(pen[i].first)] : 0;
                best = std::max(best, pen[i].second * (shrinks ? 1 - there : there));
            }
            grown[index] = shrinks ? 1 - best : best;
        }
    return grown;
}

Plane Moved(const Plane& plane, int width, int height, double by_x, double by_y, float outside) {
    if (by_x == 0 && by_y == 0) return plane;
    // Rounding down keeps the fractions from 0 to 1 for negative shifts too: -1.25 gives step -2
    // and part 0.75, so a pixel takes a quarter from two to its right and three quarters from one
    // to its right.
    const int step_x = static_cast<int>(std::floor(by_x)), step_y = static_cast<int>(std::floor(by_y));
    const auto part_x = static_cast<float>(by_x - step_x), part_y = static_cast<float>(by_y - step_y);
    const auto at = [&](int x, int y) {
        return x < 0 || y < 0 || x >= width || y >= height ? outside : plane[static_cast<std::size_t>(y) * width + x];
    };
    Plane moved(plane.size());
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const int u = x - step_x, v = y - step_y;
            moved[static_cast<std::size_t>(y) * width + x] =
                (at(u, v) * (1 - part_x) + at(u - 1, v) * part_x) * (1 - part_y) +
                (at(u, v - 1) * (1 - part_x) + at(u - 1, v - 1) * part_x) * part_y;
        }
    return moved;
}

// The colour's parts must lie in 0 to 1, or they would spill into the next byte. Within that range
// none rounds above alpha: red 1 at alpha 0.5 gives 128 in both bytes.
std::uint32_t Premultiplied(const Colour& colour, float alpha) {
    const float a = std::clamp(alpha * colour.a, 0.0f, 1.0f);
    const auto part = [a](float value) { return static_cast<std::uint32_t>(std::lround(value * a * 255)); };
    return static_cast<std::uint32_t>(std::lround(a * 255)) << 24 | part(colour.r) << 16 | part(colour.g) << 8 |
           part(colour.b);
}

Picture Filled(const Plane& alpha, int width, int height, const Colour& colour) {
    Picture picture(width, height);
    for (std::size_t i = 0; i < alpha.size(); ++i) picture.Pixels()[i] = Premultiplied(colour, alpha[i]);
    return picture;
}

// Alpha is scaled along with the colours, which keeps them multiplied by it. `by` must lie in 0 to
// 1, so that no byte carries into the next.
void Multiply(std::uint32_t& pixel, float by) {
    std::uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8)
        result |= static_cast<std::uint32_t>(std::lround(static_cast<float>((pixel >> shift) & 255) * by)) << shift;
    pixel = result;
}

/// Works on the part of the picture that an effect can reach.
template<class Effect>
void NearShape(Picture& picture, double reach, const Effect& effect) {
    const Picture::Box box = picture.Bounds(0);
    if (box.IsEmpty()) return;
    const int room = static_cast<int>(std::ceil(reach)) + 2;
    const int left = std::max(0, box.left - room), top = std::max(0, box.top - room);
    const int right = std::min(picture.Width(), box.right + room),
              bottom = std::min(picture.Height(), box.bottom + room);
    Picture part(right - left, bottom - top);
    for (int y = top; y < bottom; ++y) std::copy_n(picture.Row(y) + left, right - left, part.Row(y - top));
    // The effect may put another picture in place of `part`, but of the same size, since the rows
    // are copied back to the same rectangle.
    effect(part);
    for (int y = top; y < bottom; ++y) std::copy_n(part.Row(y - top), right - left, picture.Row(y) + left);
}

// The larger shift is enough, as the room is added to each side separately. Each of the three blur
// passes reaches radius + 1 pixels: for blur 2 that makes 6, just 3 * blur, and the 2 pixels
// NearShape adds make up for rounding at other values.
double Reach(const Shadow& shadow) {
    return std::max(std::abs(shadow.x), std::abs(shadow.y)) + std::abs(shadow.grow) + 3 * shadow.blur;
}

void BlurAll(Picture& picture, double radius) {
    const int width = picture.Width(), height = picture.Height();
    Plane planes[4];
    // The colours are blurred while multiplied by alpha, so empty pixels lend no tint to their
    // neighbours.
    for (int part = 0; part < 4; ++part) {
        planes[part].resize(picture.Pixels().size());
        std::transform(picture.Pixels().begin(), picture.Pixels().end(), planes[part].begin(),
                       [part](std::uint32_t pixel) { return static_cast<float>((pixel >> (8 * part)) & 255); });
        BlurPlane(planes[part], width, height, radius);
    }
    for (std::size_t i = 0; i < picture.Pixels().size(); ++i) {
        std::uint32_t pixel = 0;
        for (int part = 0; part < 4; ++part)
            pixel |= static_cast<std::uint32_t>(std::clamp(std::floor(planes[part][i] + 0.5f), 0.0f, 255.0f))
                     << (8 * part);
        const std::uint32_t alpha = pixel >> 24;
        // The running sums can drift, so a colour could round above its alpha. It is cut back: 41
        // at alpha 40 becomes 40.
        for (int shift = 0; shift < 24; shift += 8)
            if (((pixel >> shift) & 255) > alpha) pixel = (pixel & ~(255u << shift)) | alpha << shift;
        picture.Pixels()[i] = pixel;
    }
}

} // namespace

void Blur(Picture& picture, double radius) {
    NearShape(picture, 3 * radius, [&](Picture& part) { BlurAll(part, radius); });
}

void Fade(Picture& picture, double alpha) {
    for (std::uint32_t& pixel : picture.Pixels()) Multiply(pixel, static_cast<float>(alpha));
}

void CastShadow(Picture& whole, const Shadow& shadow) {
    NearShape(whole, Reach(shadow), [&](Picture& picture) {
        const int width = picture.Width(), height = picture.Height();
        Plane plane = Grow(AlphaOf(picture), width, height, shadow.grow);
        plane = Moved(plane, width, height, shadow.x, shadow.y, 0);
        BlurPlane(plane, width, height, shadow.blur);
        Picture under = Filled(plane, width, height, shadow.colour);
        // The shadow becomes the new base, with the picture drawn over it.
        under.DrawOver(picture);
        picture = std::move(under);
    });
}

void CastInward(Picture& whole, const Shadow& shadow) {
    NearShape(whole, Reach(shadow), [&](Picture& picture) {
        const int width = picture.Width(), height = picture.Height();
        const Plane alpha = AlphaOf(picture);
        // A positive `grow` shrinks the shape here, which widens the rim.
        Plane plane = Moved(Grow(alpha, width, height, -shadow.grow), width, height, shadow.x, shadow.y, 0);
        // What the moved shape leaves uncovered becomes the shade: with y = 3 and no blur, the
        // first three rows of a solid rectangle.
        for (float& value : plane) value = 1 - value;
        BlurPlane(plane, width, height, shadow.blur);
        // Holds the shade inside the shape; without it everything around would be filled too.
        for (std::size_t i = 0; i < plane.size(); ++i) plane[i] *= alpha[i];
        picture.DrawOver(Filled(plane, width, height, shadow.colour));
    });
}

void Flatten(Picture& picture, const Colour& colour) {
    for (std::uint32_t& pixel : picture.Pixels()) pixel = Premultiplied(colour, static_cast<float>(pixel >> 24) / 255);
}

// Pixels pair up by index, so both pictures must have the same width and height, here and in
// CutOut.
void KeepInside(Picture& picture, const Picture& mask) {
    for (std::size_t i = 0; i < mask.Pixels().size(); ++i)
        Multiply(picture.Pixels()[i], static_cast<float>(mask.Pixels()[i] >> 24) / 255);
}

void CutOut(Picture& picture, const Picture& mask) {
    for (std::size_t i = 0; i < mask.Pixels().size(); ++i)
        Multiply(picture.Pixels()[i], 1 - static_cast<float>(mask.Pixels()[i] >> 24) / 255);
}

namespace {

float ToLinear(float value) { return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f); }

float ToDisplay(float value) {
    // Clamped first: a changed colour can leave the displayable range, and a negative number has
    // no such power.
    value = std::clamp(value, 0.0f, 1.0f);
    return value <= 0.0031308f ? value * 12.92f : 1.055f * std::pow(value, 1 / 2.4f) - 0.055f;
}

} // namespace

/// Works in a space where equal steps look equal (OKLab), so that a changed hue keeps its lightness.
void ChangeColours(Picture& picture, const Recolour& change) {
    constexpr float DEGREES = 57.29577951f;
    for (std::uint32_t& pixel : picture.Pixels()) {
        const std::uint32_t alpha = pixel >> 24;
        // Also keeps the division by alpha below from meeting 0.
        if (alpha == 0) continue;
        const auto part = [&](int shift) {
            return ToLinear(std::min(1.0f, static_cast<float>((pixel >> shift) & 255) / static_cast<float>(alpha)));
        };
        const float r = part(16), g = part(8), b = part(0);
        const float l = std::cbrt(0.4122214708f * r + 0.5363325363f * g + 0.0514459929f * b);
        const float m = std::cbrt(0.2119034982f * r + 0.6806995451f * g + 0.1073969566f * b);
        const float s = std::cbrt(0.0883024619f * r + 0.2817188376f * g + 0.6299787005f * b);
        float light = 0.2104542553f * l + 0.7936177850f * m - 0.0040720468f * s;
        const float green = 1.9779984951f * l - 2.4285922050f * m + 0.4505937099f * s;
        const float blue = 0.0259040371f * l + 0.7827717662f * m - 0.8086757660f * s;
        float chroma = std::sqrt(green * green + blue * blue);
        float hue = std::atan2(blue, green) * DEGREES;
        if (hue < 0) hue += 360;
        const float from = static_cast<float>(change.fromHue), until = static_cast<float>(change.untilHue);
        // When `from` is above `until`, the range runs through 0: 330 to 30 takes in 350 and 10
        // but not 180. Pixels left out keep their exact bytes.
        if (from <= until ? hue < from || hue > until : hue < from && hue > until) continue;

        // A toHue of 0 or more wins over `hue`. The sum may pass 360, which cos and sin accept.
        hue = change.toHue >= 0 ? static_cast<float>(change.toHue) : hue + static_cast<float>(change.hue);
        chroma *= static_cast<float>(change.chroma);
        // Contrast stretches around lightness 0.6: 0.8 with contrast 1.5 becomes 0.2 * 1.5 + 0.6 =
        // 0.9. `light` comes afterwards and is not stretched.
        light = (light - 0.6f) * static_cast<float>(change.contrast) + 0.6f + static_cast<float>(change.light);
        const float a = chroma * std::cos(hue / DEGREES), c = chroma * std::sin(hue / DEGREES);
        const auto cube = [](float value) { return value * value * value; };
        // The way back, cubes undoing the cube roots. With chroma 0 all three values are equal,
        // which gives grey.
        const float l2 = cube(light + 0.3963377774f * a + 0.2158037573f * c);
        const float m2 = cube(light - 0.1055613458f * a - 0.0638541728f * c);
        const float s2 = cube(light - 0.0894841775f * a - 1.2914855480f * c);
        pixel = Premultiplied({ToDisplay(4.0767416621f * l2 - 3.3077115913f * m2 + 0.2309699292f * s2),
                               ToDisplay(-1.2684380046f * l2 + 2.6097574011f * m2 - 0.3413193965f * s2),
                               ToDisplay(-0.0041960863f * l2 - 0.7034186147f * m2 + 1.7076147010f * s2), 1},
                              static_cast<float>(alpha) / 255);
    }
}

} // namespace Quillmont::Bake
