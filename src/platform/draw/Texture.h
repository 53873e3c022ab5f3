#pragma once
#include "platform/assets/Asset.h"
#include "platform/math/Color.h"
#include "platform/math/Vector.h"
#include <cstdint>
#include <span>
#include <vector>

namespace Quillmont::Platform {

/// A picture in memory: rows from the top, four bytes a pixel (red, green, blue, alpha), alpha multiplied in.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> bytes;

    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), bytes(static_cast<std::size_t>(width) * height * 4) {}
    std::uint8_t* At(int x, int y) { return &bytes[(static_cast<std::size_t>(y) * width + x) * 4]; }
    const std::uint8_t* At(int x, int y) const { return &bytes[(static_cast<std::size_t>(y) * width + x) * 4]; }

    /// Throws when the bytes are no sound PNG. Safe on any thread.
    static Pixels FromPng(std::span<const std::uint8_t> png);
    std::vector<std::uint8_t> ToPng() const;
};

/// A picture that can be drawn. It goes to the graphics card when it is first seen, so that it can be made and asked
/// without a display and on any thread.
class Texture : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Texture;
    enum class EWrap { Clamp, Repeat };

    explicit Texture(std::string name, Pixels pixels, EWrap wrap = EWrap::Clamp);
    ~Texture() override;

    int Width() const { return _width; }
    int Height() const { return _height; }
    Vec2 Size() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }

    void SetPixels(Pixels pixels); ///< may have another size

    /// A plain white one, for what is drawn without a picture.
    static const std::shared_ptr<Texture>& White();

protected:
    friend class GraphicsDevice;
    Texture(std::string name, int width, int height);

    int _width = 0, _height = 0;
    EWrap _wrap = EWrap::Clamp;
    mutable Pixels _pixels; ///< until the graphics card has them
    mutable unsigned _handle = 0;
};

} // namespace Quillmont::Platform
