#pragma once
#include "platform/assets/Asset.h"
#include "platform/math/Color.h"
#include "platform/math/Vector.h"
#include <cstdint>
#include <span>
#include <vector>

namespace Quillmont::Platform {

/// A picture in memory: rows from the bottom, as all coordinates grow. Four bytes a pixel (red, green, blue, alpha,
/// with alpha multiplied in), or one.
struct Pixels {
    int width = 0, height = 0, channels = 4;
    std::vector<std::uint8_t> bytes;

    Pixels() = default;
    /// Empty: transparent black. Throws when a side is below 1 or beyond what graphics cards take.
    Pixels(int width, int height, int channels = 4);
    std::uint8_t* At(int x, int y) { return &bytes[Place(x, y)]; }
    const std::uint8_t* At(int x, int y) const { return &bytes[Place(x, y)]; }

    /// Throws when the bytes are no sound PNG. Safe on any thread.
    static Pixels FromPng(std::span<const std::uint8_t> png);
    std::vector<std::uint8_t> ToPng() const;

private:
    std::size_t Place(int x, int y) const { return (static_cast<std::size_t>(y) * width + x) * channels; }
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

    bool Repeats() const { return _wrap == EWrap::Repeat; }
    bool IsOpaque() const { return _isOpaque; } ///< hides whatever lies below it

    /// Keeps the pixels in memory, for textures whose parts change.
    void KeepPixels();
    /// Writes a part; `x` and `y` are its lower left corner. Only for textures that keep their pixels.
    void Change(int x, int y, const Pixels& part);

    /// A plain white one, for what is drawn without a picture.
    static const std::shared_ptr<Texture>& White();

protected:
    friend class TextureStore;
    Texture(std::string name, int width, int height);

    int _width = 0, _height = 0;
    mutable unsigned _handle = 0;

private:
    EWrap _wrap = EWrap::Clamp;
    bool _isOpaque = false;
    mutable Pixels _pixels; ///< what the graphics card has not got yet; kept when parts of it change
    mutable int _changedFrom = 0, _changedTo = 0; ///< rows
    bool _keepsPixels = false;
};

} // namespace Quillmont::Platform
