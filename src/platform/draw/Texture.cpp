#include "platform/draw/Texture.h"
#include "base/Error.h"
#include "platform/draw/TextureStore.h"

namespace Quillmont::Platform {
namespace {

bool HidesAll(const Pixels& pixels) {
    if (pixels.channels != 4) return false;
    for (std::size_t i = 3; i < pixels.bytes.size(); i += 4)
        if (pixels.bytes[i] != 255) return false;
    return true;
}

} // namespace

Texture::Texture(std::string name, Pixels pixels, EWrap wrap)
    : Asset(std::move(name)),
      _width(pixels.width),
      _height(pixels.height),
      _wrap(wrap),
      _isOpaque(HidesAll(pixels)),
      _pixels(std::move(pixels)),
      _changedTo(_height) {}

Texture::Texture(std::string name, int width, int height) : Asset(std::move(name)), _width(width), _height(height) {}

Texture::~Texture() { TextureStore::Forget(_handle); }

void Texture::KeepPixels() { _keepsPixels = true; }

void Texture::Change(int x, int y, const Pixels& part) {
    if (_pixels.bytes.empty() || part.channels != _pixels.channels || x < 0 || y < 0 || x + part.width > _width ||
        y + part.height > _height)
        throw Base::Error("part does not fit the texture " + Name());
    _isOpaque = false;
    for (int row = 0; row < part.height; ++row)
        std::memcpy(_pixels.At(x, y + row), part.At(0, row), static_cast<std::size_t>(part.width) * part.channels);
    _changedFrom = _changedFrom == _changedTo ? y : std::min(_changedFrom, y);
    _changedTo = std::max(_changedTo, y + part.height);
}

const std::shared_ptr<Texture>& Texture::White() {
    static const auto white = [] {
        Pixels pixels(4, 4);
        std::fill(pixels.bytes.begin(), pixels.bytes.end(), 255);
        return std::make_shared<Texture>("White", std::move(pixels));
    }();
    return white;
}

} // namespace Quillmont::Platform
