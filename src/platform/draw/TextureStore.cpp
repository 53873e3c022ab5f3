#include "platform/draw/TextureStore.h"
#include "base/Error.h"
#include "platform/draw/GraphicsDevice.h"
#include <GLES3/gl3.h>
#include <cstring>
#include <mutex>

namespace Quillmont::Platform {

struct RenderTexture::Buffers {
    GLuint frame = 0;
    GLuint smoothFrame = 0, smoothColor = 0; ///< with several samples a pixel; `frame` receives the result
    int width = 0, height = 0;
};

namespace {

/// Pictures keep two pixels of their edge around them in an atlas: enough for two steps of scaling down.
constexpr int SMALLEST_LEVEL = 2;
constexpr GLenum BGRA = 0x80e1;

struct Forgotten {
    std::mutex mutex;
    std::vector<unsigned> textures;
};
Forgotten& Bin() {
    static auto* bin = new Forgotten; // textures may end after everything else
    return *bin;
}

std::unordered_map<unsigned, TextureStore::Held>& HeldTextures() {
    static auto* held = new std::unordered_map<unsigned, TextureStore::Held>;
    return *held;
}

const std::shared_ptr<Texture>& Nothing() {
    static const auto* nothing = new std::shared_ptr(std::make_shared<Texture>("Nothing", Pixels(1, 1)));
    return *nothing;
}

/// The software renderer is several times faster with its own order of channels.
GLenum ColorFormat() { return GraphicsDevice::IsSoftware() ? BGRA : GLenum{GL_RGBA}; }

/// Red and blue change places on the way, a few rows at a time: a copy of the whole would cost more than the work.
void WriteReordered(std::span<const std::uint8_t> bytes, int level, int width, int from, int height) {
    constexpr std::size_t PIECE = 256 << 10;
    const std::size_t row = static_cast<std::size_t>(width) * 4;
    const int rows = static_cast<int>(std::max<std::size_t>(1, PIECE / row));
    std::vector<std::uint8_t> piece;
    for (int y = 0; y < height; y += rows) {
        const int count = std::min(rows, height - y);
        const auto part = bytes.subspan(row * y, row * count);
        piece.assign(part.begin(), part.end());
        for (std::size_t i = 0; i < piece.size(); i += 4) std::swap(piece[i], piece[i + 2]);
        glTexSubImage2D(GL_TEXTURE_2D, level, 0, from + y, width, count, BGRA, GL_UNSIGNED_BYTE, piece.data());
    }
}

void WriteNew(const Pixels& pixels, int level) {
    const GLenum format = pixels.channels == 4 ? ColorFormat() : GLenum{GL_RED};
    const bool isReordered = format == BGRA;
    glTexImage2D(GL_TEXTURE_2D, level, pixels.channels == 4 ? GL_RGBA : GL_R8, pixels.width, pixels.height, 0, format,
                 GL_UNSIGNED_BYTE, isReordered ? nullptr : pixels.bytes.data());
    if (isReordered) WriteReordered(pixels.bytes, level, pixels.width, 0, pixels.height);
}

void Copy(GLuint from, GLuint to, int width, int height) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

} // namespace

unsigned TextureStore::Get(const Texture& texture) {
    if (texture._handle && texture._changedFrom == texture._changedTo) return texture._handle;
    if (texture._pixels.bytes.empty()) return Get(*Nothing()); // a render texture that nobody has drawn into
    Fill(texture);
    texture._changedFrom = texture._changedTo = 0;
    if (!texture._keepsPixels) texture._pixels = {};
    return texture._handle;
}

Pixels TextureStore::TakeNew(const Texture& texture) {
    if (texture._handle) return {};
    return std::exchange(texture._pixels, {});
}

void TextureStore::Renew(const Texture& texture, Pixels pixels) {
    Forget(std::exchange(texture._handle, 0));
    texture._pixels = std::move(pixels);
    texture._changedFrom = 0;
    texture._changedTo = texture._pixels.height;
}

/// The software renderer would take several times as long, and compile a program first.
Pixels TextureStore::Halve(const Pixels& whole) {
    constexpr std::uint32_t PAIR = 0x00ff00ff, HALF = 0x00020002; // two channels are added up at once
    Pixels half(std::max(1, whole.width / 2), std::max(1, whole.height / 2));
    const std::size_t right = whole.width > 1 ? 4 : 0, up = whole.height > 1 ? std::size_t(whole.width) * 4 : 0;
    for (int y = 0; y < half.height; ++y) {
        const std::uint8_t* from = whole.At(0, 2 * y);
        std::uint8_t* to = half.At(0, y);
        for (int x = 0; x < half.width; ++x, from += 8, to += 4) {
            std::uint32_t even = HALF, odd = HALF;
            for (const std::size_t next : {std::size_t(0), right, up, up + right}) {
                std::uint32_t pixel;
                std::memcpy(&pixel, from + next, sizeof pixel);
                even += pixel & PAIR;
                odd += pixel >> 8 & PAIR;
            }
            const std::uint32_t mean = (even >> 2 & PAIR) | (odd >> 2 & PAIR) << 8;
            std::memcpy(to, &mean, sizeof mean);
        }
    }
    return half;
}

void TextureStore::Fill(const Texture& texture) {
    const Pixels& pixels = texture._pixels;
    const bool hasColors = pixels.channels == 4;
    const bool hasSmaller = hasColors && !texture._keepsPixels; // making them anew with each change would take long
    if (texture._handle) return FillChanged(texture);
    glGenTextures(1, &texture._handle);
    const std::size_t plain = pixels.bytes.size(), smaller = hasSmaller ? plain / 4 + plain / 16 : 0;
    HeldTextures()[texture._handle] = {texture.Name(), plain + smaller};
    glBindTexture(GL_TEXTURE_2D, texture._handle);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, hasSmaller ? SMALLEST_LEVEL : 0);
    WriteNew(pixels, 0);
    if (!hasSmaller) return;
    Pixels halved;
    for (int level = 1; level <= SMALLEST_LEVEL; ++level) {
        halved = Halve(level == 1 ? pixels : halved);
        WriteNew(halved, level);
    }
}

void TextureStore::FillChanged(const Texture& texture) {
    const Pixels& pixels = texture._pixels;
    const int from = texture._changedFrom, height = texture._changedTo - from;
    const std::size_t row = static_cast<std::size_t>(pixels.width) * pixels.channels;
    const std::span<const std::uint8_t> bytes(pixels.At(0, from), row * height);
    const GLenum format = pixels.channels == 4 ? ColorFormat() : GLenum{GL_RED};
    glBindTexture(GL_TEXTURE_2D, texture._handle);
    if (format == BGRA) WriteReordered(bytes, 0, pixels.width, from, height);
    else glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, pixels.width, height, format, GL_UNSIGNED_BYTE, bytes.data());
}

unsigned TextureStore::GetFrame(const RenderTexture& target) {
    const bool isReady =
        target._buffers && target._buffers->width == target.Width() && target._buffers->height == target.Height();
    if (!isReady) Create(target);
    return target._buffers->smoothFrame ? target._buffers->smoothFrame : target._buffers->frame;
}

void TextureStore::Create(const RenderTexture& target) {
    target.Free();
    target._buffers = std::make_unique<RenderTexture::Buffers>();
    RenderTexture::Buffers& buffers = *target._buffers;
    buffers.width = target.Width();
    buffers.height = target.Height();

    glGenTextures(1, &target._handle);
    glBindTexture(GL_TEXTURE_2D, target._handle);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, buffers.width, buffers.height, 0, ColorFormat(), GL_UNSIGNED_BYTE, nullptr);
    glGenFramebuffers(1, &buffers.frame);
    glBindFramebuffer(GL_FRAMEBUFFER, buffers.frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target._handle, 0);
    if (target.Samples() > 1) {
        glGenFramebuffers(1, &buffers.smoothFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, buffers.smoothFrame);
        glGenRenderbuffers(1, &buffers.smoothColor);
        glBindRenderbuffer(GL_RENDERBUFFER, buffers.smoothColor);
        GLint most = 1;
        glGetIntegerv(GL_MAX_SAMPLES, &most);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, std::min(target.Samples(), most), GL_RGBA8, buffers.width,
                                         buffers.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, buffers.smoothColor);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw Base::Error("cannot draw into the texture " + target.Name());
}

void TextureStore::Resolve(const RenderTexture& target) {
    const RenderTexture::Buffers& buffers = *target._buffers;
    if (buffers.smoothFrame) Copy(buffers.smoothFrame, buffers.frame, buffers.width, buffers.height);
}

void TextureStore::CopyToWindow(const RenderTexture& source) {
    const RenderTexture::Buffers* buffers = source._buffers.get();
    if (buffers) Copy(buffers->frame, 0, buffers->width, buffers->height);
}

void TextureStore::Forget(unsigned texture) {
    if (texture == 0) return;
    const std::lock_guard lock(Bin().mutex);
    Bin().textures.push_back(texture);
}

void TextureStore::FreeForgotten() {
    const std::lock_guard lock(Bin().mutex);
    if (Bin().textures.empty()) return;
    glDeleteTextures(static_cast<GLsizei>(Bin().textures.size()), Bin().textures.data());
    for (const unsigned texture : Bin().textures) HeldTextures().erase(texture);
    Bin().textures.clear();
}

std::vector<TextureStore::Held> TextureStore::List() {
    std::vector<Held> list;
    for (const auto& [texture, held] : HeldTextures()) list.push_back(held);
    std::ranges::sort(list, std::greater(), &Held::bytes);
    return list;
}

std::shared_ptr<RenderTexture> RenderTexture::Parse(const std::string& name, const Base::Json& text, IAssetSource&) {
    const Base::Json& size = text["size"];
    if (size.Items().size() != 2) throw Base::Error("render texture " + name + " needs a size");
    return std::make_shared<RenderTexture>(name, static_cast<float>(size[0].AsDouble()),
                                           static_cast<float>(size[1].AsDouble()),
                                           static_cast<int>(text["samples"].AsInt(1)));
}

RenderTexture::RenderTexture(std::string name, float width, float height, int samples)
    : Texture(std::move(name), 1, 1), _samples(samples) {
    Resize(width, height);
}

RenderTexture::~RenderTexture() { Free(); }

void RenderTexture::Resize(float width, float height) {
    _width = std::max(1, static_cast<int>(width));
    _height = std::max(1, static_cast<int>(height));
    _released = false;
}

void RenderTexture::Release() {
    Free();
    _released = true;
}

void RenderTexture::Free() const {
    TextureStore::Forget(std::exchange(_handle, 0));
    const std::unique_ptr<Buffers> buffers = std::move(_buffers);
    if (!buffers || !GraphicsDevice::IsRunning()) return;
    for (const GLuint frame : {buffers->frame, buffers->smoothFrame}) glDeleteFramebuffers(1, &frame);
    glDeleteRenderbuffers(1, &buffers->smoothColor);
}

Pixels RenderTexture::Read() const {
    Pixels pixels(_width, _height);
    if (!_buffers || !_buffers->frame) return pixels;
    glBindFramebuffer(GL_FRAMEBUFFER, _buffers->frame);
    glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.bytes.data());
    return pixels;
}

} // namespace Quillmont::Platform
