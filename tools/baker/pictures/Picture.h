#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Quillmont::Bake {

struct Colour {
    float r = 0, g = 0, b = 0, a = 1; ///< 0 to 1, not premultiplied

    /// "#rgb", "#rrggbb" or "#rrggbbaa"; throws for anything else.
    static Colour Parse(const std::string& text);
};

/// Premultiplied 0xAARRGGBB pixels, the top row first.
class Picture {
public:
    Picture() = default;
    Picture(int width, int height)
        : _width(width), _height(height), _pixels(static_cast<std::size_t>(width) * height) {}

    int Width() const { return _width; }
    int Height() const { return _height; }
    std::uint32_t* Row(int y) { return _pixels.data() + static_cast<std::size_t>(y) * _width; }
    const std::uint32_t* Row(int y) const { return _pixels.data() + static_cast<std::size_t>(y) * _width; }
    std::vector<std::uint32_t>& Pixels() { return _pixels; }
    const std::vector<std::uint32_t>& Pixels() const { return _pixels; }

    void DrawOver(const Picture& top, int x = 0, int y = 0);
    /// Of the pixels that are more than faintly visible.
    struct Box {
        int left = 0, top = 0, right = 0, bottom = 0;
        bool IsEmpty() const { return right <= left || bottom <= top; }
    };
    Box Bounds(int threshold = 24) const;

private:
    int _width = 0, _height = 0;
    std::vector<std::uint32_t> _pixels;
};

/// PNG keeps colours apart from alpha: they are divided by it here.
std::string EncodePng(const Picture& picture);

} // namespace Quillmont::Bake
