/*
 * Converts between PNG data and pixels in memory, which have alpha multiplied in and rows from the
 * bottom. Both readers share ReadPng and differ only in the largest side they allow. ToPng goes
 * the other way and divides alpha out again. Failures are thrown as errors.
 */
#include "base/Error.h"
#include "platform/draw/OutsidePicture.h"
#include "platform/draw/Texture.h"
#include <png.h>

namespace Quillmont::Platform {
namespace {

constexpr int LARGEST_SIDE = 16384;

std::uint8_t Multiply(int value, int alpha) { return static_cast<std::uint8_t>((value * alpha + 127) / 255); }

/// Rows go from the top in files and from the bottom here: a negative stride turns them on the way.
int StrideOf(const Pixels& pixels) { return -pixels.width * pixels.channels; }

Pixels ReadPng(std::span<const std::uint8_t> png, png_uint_32 mostSide) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    // Frees what libpng holds on every way out, including the throws below.
    const std::unique_ptr<png_image, void (*)(png_image*)> end(&image, png_image_free);
    if (!png_image_begin_read_from_memory(&image, png.data(), png.size()))
        throw Base::Error(std::string("no picture: ") + image.message);
    // The size is known from the header, so an oversized picture is refused before memory for its
    // pixels is taken.
    if (image.width > mostSide || image.height > mostSide) throw Base::Error("a picture larger than it may be");
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels(static_cast<int>(image.width), static_cast<int>(image.height));
    if (!png_image_finish_read(&image, nullptr, pixels.bytes.data(), StrideOf(pixels), nullptr))
        throw Base::Error(std::string("broken picture: ") + image.message);
    // Opaque pixels stay as they are. At alpha 128 a value of 200 becomes 100, and at alpha 0 all
    // colour is lost.
    for (std::size_t i = 0; i < pixels.bytes.size(); i += 4) {
        const int alpha = pixels.bytes[i + 3];
        if (alpha == 255) continue;
        for (std::size_t c = i; c < i + 3; ++c) pixels.bytes[c] = Multiply(pixels.bytes[c], alpha);
    }
    return pixels;
}

} // namespace

Pixels::Pixels(int width, int height, int channels) : width(width), height(height), channels(channels) {
    // Bounds the memory as well: the largest picture with four channels takes 1 GiB.
    if (width < 1 || height < 1 || width > LARGEST_SIDE || height > LARGEST_SIDE)
        throw Base::Error("no size for a picture: " + std::to_string(width) + " x " + std::to_string(height));
    bytes.resize(static_cast<std::size_t>(width) * height * channels);
}

Pixels Pixels::FromPng(std::span<const std::uint8_t> png) { return ReadPng(png, LARGEST_SIDE); }

Pixels ReadOutsidePicture(std::string_view png, int mostSide) {
    // A `mostSide` above LARGEST_SIDE does not raise the limit, since the constructor of Pixels
    // still checks it.
    return ReadPng({reinterpret_cast<const std::uint8_t*>(png.data()), png.size()}, static_cast<png_uint_32>(mostSide));
}

std::vector<std::uint8_t> Pixels::ToPng() const {
    std::vector<std::uint8_t> straight = bytes;
    if (channels == 4)
        for (std::size_t i = 0; i < straight.size(); i += 4) {
            const int alpha = straight[i + 3];
            // Alpha 0 would divide by zero, and 255 changes nothing.
            if (alpha == 0 || alpha == 255) continue;
            for (std::size_t c = i; c < i + 3; ++c)
                straight[c] = static_cast<std::uint8_t>(std::min(255, (straight[c] * 255 + alpha / 2) / alpha));
        }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = channels == 4 ? PNG_FORMAT_RGBA : PNG_FORMAT_GRAY;
    image.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound to allocate by; writing replaces `size` with the bytes really used, and the
    // buffer is cut to that.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::vector<std::uint8_t> png(size);
    if (!png_image_write_to_memory(&image, png.data(), &size, 0, straight.data(), StrideOf(*this), nullptr))
        throw Base::Error(std::string("picture cannot be written: ") + image.message);
    png.resize(size);
    return png;
}

} // namespace Quillmont::Platform
