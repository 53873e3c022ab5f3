#include "platform/assets/PixelBytes.h"
#include "base/Error.h"
#include <cstring>

namespace Quillmont::Platform::PixelBytes {
namespace {

constexpr std::size_t HEAD = 8;
constexpr std::uint32_t LARGEST_SIDE = 16384;

} // namespace

std::vector<std::uint8_t> Pack(const Pixels& pixels) {
    const std::uint32_t sides[] = {static_cast<std::uint32_t>(pixels.width), static_cast<std::uint32_t>(pixels.height)};
    std::vector<std::uint8_t> bytes(HEAD + pixels.bytes.size());
    std::memcpy(bytes.data(), sides, HEAD);
    std::memcpy(bytes.data() + HEAD, pixels.bytes.data(), pixels.bytes.size());
    return bytes;
}

Pixels Unpack(std::span<const std::uint8_t> bytes) {
    std::uint32_t sides[2] = {};
    if (bytes.size() >= HEAD) std::memcpy(sides, bytes.data(), HEAD);
    const auto [width, height] = sides;
    if (width == 0 || height == 0 || width > LARGEST_SIDE || height > LARGEST_SIDE ||
        bytes.size() != HEAD + std::size_t(width) * height * 4)
        throw Base::Error("no sound picture");
    Pixels pixels(static_cast<int>(width), static_cast<int>(height));
    std::memcpy(pixels.bytes.data(), bytes.data() + HEAD, pixels.bytes.size());
    return pixels;
}

} // namespace Quillmont::Platform::PixelBytes
