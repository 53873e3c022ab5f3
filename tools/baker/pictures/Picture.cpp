/*
 * Holds the pixel work under the painter: reading colours, laying one picture over another,
 * finding what is visible, and writing PNG. Pixels stay premultiplied from drawing to mixing, and
 * only EncodePng divides the colours by alpha again. Parse gives colours that are not
 * premultiplied, so they cannot be mixed with pixels as they are.
 */
#include "baker/pictures/Picture.h"
#include "base/Error.h"
#include <algorithm>
#include <cstring>
#include <png.h>

namespace Quillmont::Bake {

namespace {

// value * by / 255, rounded to nearest without a division, for factors up to 255. For 200 and 255
// the product is 51128, and (51128 + 199) >> 8 is 200 again, so full alpha changes nothing.
std::uint32_t Scale(std::uint32_t value, std::uint32_t by) {
    const std::uint32_t product = value * by + 128;
    return (product + (product >> 8)) >> 8;
}

} // namespace

// The length decides the form, and all digits are checked first, so stoi cannot fail below. In the
// short form each digit is doubled: "#f80" reads as ff, 88, 00.
Colour Colour::Parse(const std::string& text) {
    const bool isShort = text.size() == 4;
    if (text.empty() || text[0] != '#' || (!isShort && text.size() != 7 && text.size() != 9) ||
        text.find_first_not_of("0123456789abcdefABCDEF", 1) != std::string::npos)
        throw Base::Error("not a colour: \"" + text + "\"");
    const auto part = [&](std::size_t index) {
        if (isShort) return static_cast<float>(std::stoi(std::string(2, text[1 + index]), nullptr, 16)) / 255;
        return static_cast<float>(std::stoi(text.substr(1 + 2 * index, 2), nullptr, 16)) / 255;
    };
    return {part(0), part(1), part(2), text.size() == 9 ? part(3) : 1.0f};
}

void Picture::DrawOver(const Picture& top, int x, int y) {
    // Only the overlap is visited: with y = -3 the loop starts at row 3 of `top`, which falls on
    // row 0 here.
    for (int row = std::max(0, -y); row < top._height && row + y < _height; ++row) {
        const std::uint32_t* from = top.Row(row);
        std::uint32_t* to = Row(row + y);
        for (int column = std::max(0, -x); column < top._width && column + x < _width; ++column) {
            const std::uint32_t over = from[column], alpha = over >> 24;
            if (alpha == 0) continue;
            std::uint32_t& under = to[column + x];
            if (alpha == 255 || under == 0) {
                under = over;
                continue;
            }
            std::uint32_t mixed = 0;
            // Alpha is mixed by the same formula as the colours, which works because both are
            // premultiplied. The limit of 255 keeps a sum that comes out too high from running
            // into the next channel.
            for (int shift = 0; shift < 32; shift += 8)
                mixed |= std::min(255u, ((over >> shift) & 255) + Scale((under >> shift) & 255, 255 - alpha)) << shift;
            under = mixed;
        }
    }
}

Picture::Box Picture::Bounds(int threshold) const {
    // Starts inside out, so a picture without visible pixels leaves right at 0 and the box counts
    // as empty. Right and bottom lie one past the last pixel, and an alpha equal to the threshold
    // does not count.
    Box box{_width, _height, 0, 0};
    for (int y = 0; y < _height; ++y) {
        const std::uint32_t* row = Row(y);
        for (int x = 0; x < _width; ++x) {
            if (static_cast<int>(row[x] >> 24) <= threshold) continue;
            box.left = std::min(box.left, x);
            box.right = std::max(box.right, x + 1);
            box.top = std::min(box.top, y);
            box.bottom = std::max(box.bottom, y + 1);
        }
    }
    return box;
}

std::string EncodePng(const Picture& picture) {
    constexpr int COMPRESSION = 3;
    std::string bytes;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_set_write_fn(
        png, &bytes,
        [](png_structp writer, png_bytep data, std::size_t size) {
            static_cast<std::string*>(png_get_io_ptr(writer))->append(reinterpret_cast<const char*>(data), size);
        },
        nullptr);
    png_set_IHDR(png, info, static_cast<png_uint_32>(picture.Width()), static_cast<png_uint_32>(picture.Height()), 8,
                 PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_compression_level(png, COMPRESSION);
    png_set_filter(png, 0, PNG_ALL_FILTERS);
    png_write_info(png, info);
    std::vector<std::uint8_t> line(static_cast<std::size_t>(picture.Width()) * 4);
    for (int y = 0; y < picture.Height(); ++y) {
        const std::uint32_t* row = picture.Row(y);
        for (int x = 0; x < picture.Width(); ++x) {
            const std::uint32_t pixel = row[x], alpha = pixel >> 24;
            for (int part = 0; part < 3; ++part) {
                const std::uint32_t value = (pixel >> (16 - 8 * part)) & 255;
                // Undoes the premultiplication with rounding: a value of 64 at alpha 128 gives
                // (16320 + 64) / 128 = 128. Alpha 0 has no colour to recover and would divide by
                // zero; a value above its alpha is held at 255.
                line[static_cast<std::size_t>(x) * 4 + part] =
                    static_cast<std::uint8_t>(alpha == 0 ? 0 : std::min(255u, (value * 255 + alpha / 2) / alpha));
            }
            line[static_cast<std::size_t>(x) * 4 + 3] = static_cast<std::uint8_t>(alpha);
        }
        png_write_row(png, line.data());
    }
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return bytes;
}

} // namespace Quillmont::Bake
