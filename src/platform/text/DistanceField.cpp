/*
 * Measures for each pixel of a twice finer grid how far it is from the shape and how far from the
 * ground around it. MakeDistanceField seeds two grids with squared distances, Envelope spreads
 * each of them in place, and the difference of their roots is averaged down to field pixels. That
 * difference is positive inside the shape and negative outside, and the last step maps it to one
 * byte.
 */
#include "platform/text/DistanceField.h"

namespace Quillmont::Platform {
namespace {

constexpr int FINER = 2; ///< shape pixels for one of the field
// Large but finite: the difference of two infinities would be no number, and the comparisons in
// Run would fail.
constexpr float FAR = 1e10f;

/// Squared distances to the nearest of many sources, each with a distance of its own to begin with: the lower envelope
/// of parabolas, first along columns, then along rows.
class Envelope {
public:
    Envelope(int width, int height) : _width(width), _height(height) {
        const auto most = static_cast<std::size_t>(std::max(width, height)) + 1;
        _line.resize(most);
        _bounds.resize(most + 1);
        _places.resize(most);
    }
    void Apply(std::vector<float>& grid) {
        // Squared distances along x and y add up, so rows can go on from what the columns left. A
        // column steps by a whole row's width.
        for (int x = 0; x < _width; ++x) Run(&grid[static_cast<std::size_t>(x)], _height, _width);
        for (int y = 0; y < _height; ++y) Run(&grid[static_cast<std::size_t>(y) * _width], _width, 1);
    }

private:
    void Run(float* values, int count, int stride) {
        // Results overwrite `values`, so the parabolas are read from a copy.
        for (int i = 0; i < count; ++i) _line[static_cast<std::size_t>(i)] = values[i * stride];
        const auto height = [this](int place) {
            return _line[static_cast<std::size_t>(place)] + static_cast<float>(place * place);
        };
        int last = 0;
        _places[0] = 0;
        _bounds[0] = -FAR;
        _bounds[1] = FAR;
        for (int i = 1; i < count; ++i) {
            float meet = 0;
            // Drops parabolas that the new one hides, then finds where it takes over. With value 0
            // at places 0 and 4 they meet at (16 - 0) / 8 = 2, halfway.
            while (true) {
                const int before = _places[static_cast<std::size_t>(last)];
                meet = (height(i) - height(before)) / static_cast<float>(2 * (i - before));
                if (meet > _bounds[static_cast<std::size_t>(last)] || last == 0) break;
                --last;
            }
            // This can hold just for the first parabola; `last` then goes to -1 and back to 0, so
            // the new one replaces it.
            if (meet <= _bounds[static_cast<std::size_t>(last)]) --last;
            ++last;
            _places[static_cast<std::size_t>(last)] = i;
            _bounds[static_cast<std::size_t>(last)] = meet;
            _bounds[static_cast<std::size_t>(last) + 1] = FAR;
        }
        // `at` never goes back, as the bounds rise; the last bound is FAR and ends the search.
        for (int i = 0, at = 0; i < count; ++i) {
            while (_bounds[static_cast<std::size_t>(at) + 1] < static_cast<float>(i)) ++at;
            const int place = _places[static_cast<std::size_t>(at)];
            values[i * stride] = _line[static_cast<std::size_t>(place)] + static_cast<float>((i - place) * (i - place));
        }
    }

    int _width, _height;
    std::vector<float> _line, _bounds;
    std::vector<int> _places;
};

float Squared(float value) { return value * value; }

} // namespace

Pixels MakeDistanceField(const Pixels& shape, int spread) {
    Pixels field((shape.width + FINER - 1) / FINER + 2 * spread, (shape.height + FINER - 1) / FINER + 2 * spread, 1);
    const int width = field.width * FINER, height = field.height * FINER, margin = spread * FINER;
    // How far each pixel is from the shape and from what is around it; those at the edge know a part of it.
    std::vector<float> toShape(static_cast<std::size_t>(width) * height, FAR), toGround(toShape.size(), 0);
    for (int y = 0; y < shape.height; ++y)
        for (int x = 0; x < shape.width; ++x) {
            const float covered = static_cast<float>(*shape.At(x, y)) / 255;
            if (covered == 0) continue;
            const std::size_t at = static_cast<std::size_t>(y + margin) * width + (x + margin);
            // A partly covered pixel holds a piece of the edge: 0.25 covered lies 0.25 outside the
            // shape, 0.75 lies 0.25 inside the ground's edge, and 0.5 is on the edge for both.
            toShape[at] = Squared(std::max(0.f, 0.5f - covered));
            toGround[at] = covered == 1 ? FAR : Squared(std::max(0.f, covered - 0.5f));
        }
    Envelope envelope(width, height);
    envelope.Apply(toShape);
    envelope.Apply(toGround);

    for (int y = 0; y < field.height; ++y)
        for (int x = 0; x < field.width; ++x) {
            float inside = 0;
            for (int part = 0; part < FINER * FINER; ++part) {
                const std::size_t at =
                    static_cast<std::size_t>(y * FINER + part / FINER) * width + (x * FINER + part % FINER);
                inside += std::sqrt(toGround[at]) - std::sqrt(toShape[at]);
            }
            // Four parts make the mean, and one more FINER turns shape pixels into field pixels: 8
            // in all.
            inside /= FINER * FINER * FINER;
            // With a spread of 8, a pixel 4 inside gets 0.5 + 4 / 16 = 0.75, stored as 191. The
            // spread must be above zero.
            const float share = 0.5f + inside / static_cast<float>(2 * spread);
            *field.At(x, y) = static_cast<std::uint8_t>(std::clamp(share, 0.f, 1.f) * 255 + 0.5f);
        }
    return field;
}

} // namespace Quillmont::Platform
