/*
 * Turns a picture into one block of bytes and back; both ways must agree that the two sides stand
 * in the last 8 bytes, where Unpack can cut them off without moving a pixel.
 */
#include "platform/assets/PixelBytes.h"
#include "base/Error.h"
#include <cstring>

namespace Quillmont::Platform::PixelBytes {
namespace {

constexpr std::size_t TAIL = 8;
constexpr std::uint32_t LARGEST_SIDE = 16384;

} // namespace

std::vector<std::uint8_t> Pack(const Pixels& pixels) {
    const std::uint32_t sides[] = {static_cast<std::uint32_t>(pixels.width), static_cast<std::uint32_t>(pixels.height)};
    std::vector<std::uint8_t> bytes(pixels.bytes.size() + TAIL);
    std::memcpy(bytes.data(), pixels.bytes.data(), pixels.bytes.size());
    std::memcpy(bytes.data() + pixels.bytes.size(), sides, TAIL);
    return bytes;
}

Pixels Unpack(std::vector<std::uint8_t> bytes) {
    std::uint32_t sides[2] = {};
    // Fewer than 8 bytes leave both sides at 0, which is refused below.
    if (bytes.size() >= TAIL) std::memcpy(sides, bytes.data() + bytes.size() - TAIL, TAIL);
    const auto [width, height] = sides;
    // A picture of 2 by 3 needs 2 * 3 * 4 + 8 = 32 bytes, no more and no less.
    if (width == 0 || height == 0 || width > LARGEST_SIDE || height > LARGEST_SIDE ||
        bytes.size() != std::size_t(width) * height * 4 + TAIL)
        throw Base::Error("no sound picture");
    bytes.resize(bytes.size() - TAIL);
    Pixels pixels;
    pixels.width = static_cast<int>(width);
    pixels.height = static_cast<int>(height);
    pixels.bytes = std::move(bytes);
    return pixels;
}

} // namespace Quillmont::Platform::PixelBytes
