/*
 * Talks to OpenGL ES for the rest of the drawing code. Start sets up one vertex array, two buffers
 * and the samplers, and leaves them bound or ready for good. A frame then runs from BeginFrame to
 * EndFrame with passes in between; within a pass, SetTriangles uploads the data and Draw takes
 * ranges of its indices. One shared Device remembers the target of the pass and the output last
 * set, so that OpenGL is told only of changes there. Colours are blended as already multiplied by
 * their alpha.
 */
#include "platform/draw/GraphicsDevice.h"
#include "platform/device/Screen.h"
#include "platform/draw/ShaderPrograms.h"
#include "platform/draw/StoredTexture.h"
#include "platform/draw/TextureStore.h"
#include <GLES3/gl3.h>

namespace Quillmont::Platform {
namespace {

struct Device {
    bool running = false, offscreen = false;
    std::shared_ptr<RenderTexture> screen; ///< when there is no window to see, or its edges are smoothed
    GLuint vertexArray = 0, vertices = 0, indices = 0;
    std::array<GLuint, 4> samplers{}; ///< see SamplerFor
    GraphicsDevice::Figures figures;

    // Of the pass begun last; EndPass resolves it. Null means the window itself.
    const RenderTexture* target = nullptr;
    // These two mirror the colour mask and the blending in OpenGL. Their first values match its
    // initial mask and what Start sets; changing either state elsewhere would make SetOutput skip
    // needed calls.
    int shapeChannel = -1;
    bool isHole = false;
};

Device& Shared() {
    static auto* device = new Device;
    return *device;
}

// The offsets refer to the buffer bound to GL_ARRAY_BUFFER at this moment. Colour bytes arrive in
// the shader as 0 to 1, with 255 as 1, and so do the edges, with 65535 as 1.
void DescribeVertices() {
    constexpr GLsizei SIZE = sizeof(Vertex);
    const auto at = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    for (GLuint i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, SIZE, at(offsetof(Vertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, SIZE, at(offsetof(Vertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, SIZE, at(offsetof(Vertex, color)));
    glVertexAttribPointer(3, 2, GL_UNSIGNED_SHORT, GL_TRUE, SIZE, at(offsetof(Vertex, edge)));
}

// Gives 0 to 3, one place for each pair of answers: repeating and reduced is 1 + 2 = 3.
constexpr std::size_t SamplerFor(bool repeats, bool isReduced) { return (repeats ? 1u : 0u) + (isReduced ? 2u : 0u); }

void MakeSamplers(std::array<GLuint, 4>& samplers) {
    glGenSamplers(static_cast<GLsizei>(samplers.size()), samplers.data());
    for (const bool repeats : {false, true})
        for (const bool isReduced : {false, true}) {
            const GLuint sampler = samplers[SamplerFor(repeats, isReduced)];
            const GLint wrap = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
            glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, wrap);
            glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, wrap);
            glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
            // Reduced sampling takes the nearest of the smaller levels; the others read the full
            // size alone.
            glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, isReduced ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
        }
}

/// Colours, or opacity into one channel.
void SetOutput(int shapeChannel, bool isHole) {
    Device& device = Shared();
    if (device.shapeChannel != shapeChannel) {
        device.shapeChannel = shapeChannel;
        const auto writes = [shapeChannel](int channel) -> GLboolean {
            return shapeChannel < 0 || shapeChannel == channel;
        };
        // Channel 2 leaves only blue writable; -1 opens all four.
        glColorMask(writes(0), writes(1), writes(2), writes(3));
    }
    if (device.isHole != isHole) {
        device.isHole = isHole;
        // A hole adds nothing and only takes away: opacity 0.25 over a value of 1 leaves 0.75.
        glBlendFunc(isHole ? GL_ZERO : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
}

void Bind(int unit, const Texture& texture, bool isReduced) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, TextureStore::Get(texture));
    // A sampler overrides the texture's own settings, so one texture can be drawn reduced and not
    // reduced in the same frame.
    glBindSampler(static_cast<GLuint>(unit), Shared().samplers[SamplerFor(texture.Repeats(), isReduced)]);
}

struct UniformWriter {
    const ShaderProgram::Property& property;
    void operator()(float value) const { glUniform1f(property.place, value); }
    void operator()(Color value) const { glUniform4f(property.place, value.r, value.g, value.b, value.a); }
    void operator()(const std::shared_ptr<const Texture>& texture) const {
        // A texture property without a texture still needs something bound to its unit, or it
        // would read what an earlier draw left there.
        Bind(property.unit, texture ? *texture : *Texture::White(), false);
    }
};

// Overrides come before the material's values, and the shader's preset is last. A value of another
// type than the preset is passed over, so that UniformWriter sends the type the shader declared.
const MaterialValues::Value& Choose(const ShaderProgram::Property& property, const DrawState& state) {
    for (const MaterialValues* values : {state.overrides, state.values}) {
        const MaterialValues::Value* found = values ? values->Find(property.name) : nullptr;
        if (found && found->index() == property.preset.index()) return *found;
    }
    return property.preset;
}

} // namespace

void GraphicsDevice::Start(bool offscreen) {
    Device& device = Shared();
    if (device.running) return;
    device.running = true;
    device.offscreen = offscreen;
    ShaderProgram::Get(Shaders::SPRITE, 0);
    ShaderProgram::Get(Shaders::TEXT, 0);

    glGenVertexArrays(1, &device.vertexArray);
    // Must be bound before the index buffer, because the vertex array records that binding. The
    // vertex buffer in turn must be bound before DescribeVertices.
    glBindVertexArray(device.vertexArray);
    glGenBuffers(1, &device.vertices);
    glGenBuffers(1, &device.indices);
    glBindBuffer(GL_ARRAY_BUFFER, device.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, device.indices);
    DescribeVertices();
    MakeSamplers(device.samplers);

    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_DEPTH_TEST);
    // Rows lie without gaps: at the default of 4, a row of 5 bytes would be taken for 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

bool GraphicsDevice::IsRunning() { return Shared().running; }

// Kept from the first call, which therefore has to come after Start. Draw asks each time, and
// GetCard goes through all extensions.
bool GraphicsDevice::IsSoftware() {
    static const bool isSoftware = GetCard().name.find("llvmpipe") != std::string::npos;
    return isSoftware;
}

GraphicsDevice::Card GraphicsDevice::GetCard() {
    // Without a context glGetString has nothing to give.
    if (!IsRunning()) return {};
    const auto text = [](GLenum name) { return std::string(reinterpret_cast<const char*>(glGetString(name))); };
    Card card{text(GL_RENDERER), text(GL_VERSION)};
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &card.maxTextureSize);
    // Collects digits until there are three: 3.20 grows from 3 to 32 to 320, and what follows is
    // ignored.
    for (const char c : text(GL_SHADING_LANGUAGE_VERSION))
        if (c >= '0' && c <= '9' && card.shaderLevel < 100) card.shaderLevel = card.shaderLevel * 10 + (c - '0');
    constexpr std::string_view PACKED = "_texture_compression_";
    card.textureFormats = {"etc2"}; // all of these cards can
    GLint count = 0;
    glGetIntegerv(GL_NUM_EXTENSIONS, &count);
    for (GLint i = 0; i < count; ++i) {
        const std::string_view name =
            reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, static_cast<GLuint>(i)));
        // Keeps what follows the marker: GL_KHR_texture_compression_astc_ldr gives astc_ldr.
        if (const std::size_t at = name.find(PACKED); at != std::string_view::npos)
            card.textureFormats.emplace_back(name.substr(at + PACKED.size()));
    }
    return card;
}

// Offscreen, before a first frame, there is no texture yet and the answer is a single pixel. With
// a window, smoothed content is there only once EndFrame has copied it.
Pixels GraphicsDevice::ReadScreen() {
    if (Shared().offscreen) return Shared().screen ? Shared().screen->Read() : Pixels(1, 1);
    Pixels pixels(static_cast<int>(Screen::Size().x), static_cast<int>(Screen::Size().y));
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.bytes.data());
    return pixels;
}

const GraphicsDevice::Figures& GraphicsDevice::LastFrame() { return Shared().figures; }

void GraphicsDevice::BeginFrame(int samples) {
    Device& device = Shared();
    device.figures = {};
    const Vec2 size = Screen::Size();
    // Drawing goes straight to the window when nothing needs smoothing. Otherwise a new sample
    // count takes a new texture, while a new size alone resizes the one at hand.
    if (!device.offscreen && samples <= 1) device.screen = nullptr;
    else if (!device.screen || device.screen->Samples() != samples)
        device.screen = std::make_shared<RenderTexture>("Screen", size.x, size.y, samples);
    else if (device.screen->Size() != size) device.screen->Resize(size.x, size.y);
    StoredTexture::Review();
    TextureStore::FreeForgotten();
}

void GraphicsDevice::EndFrame() {
    const Device& device = Shared();
    if (device.offscreen) glFinish(); // so that the driver measures all of the work
    else if (device.screen) TextureStore::CopyToWindow(*device.screen);
}

void GraphicsDevice::BeginPass(const RenderTexture* target, Rect area, std::optional<Color> clear) {
    Device& device = Shared();
    if (!target) target = device.screen.get();
    device.target = target;
    // Has to precede glClear, which obeys the colour mask: after a mask shape only one channel
    // would be cleared.
    SetOutput(-1, false);
    glBindFramebuffer(GL_FRAMEBUFFER, target ? TextureStore::GetFrame(*target) : 0);

    // Rounds the edges, not the size, so that neighbours meet: from 10.4 with width 10.4 the area
    // covers 10 to 21, and one that begins at 20.8 starts at 21.
    const auto x = static_cast<GLint>(std::lround(area.x)), y = static_cast<GLint>(std::lround(area.y));
    const auto width = static_cast<GLint>(std::lround(area.XMax())) - x;
    const auto height = static_cast<GLint>(std::lround(area.YMax())) - y;
    // With three views across, the margin is 1: the viewport starts one width further left and is
    // three wide. The scissor keeps drawing and clearing to the area in the middle.
    const GLint margin = ShaderProgram::ViewsAcross() / 2;
    glViewport(x - margin * width, y - margin * height, (2 * margin + 1) * width, (2 * margin + 1) * height);
    glScissor(x, y, width, height);
    glEnable(GL_SCISSOR_TEST);
    if (clear) {
        // Multiplied by alpha like everything that is blended here: red 1 at alpha 0.5 is stored
        // as 0.5.
        glClearColor(clear->r * clear->a, clear->g * clear->a, clear->b * clear->a, clear->a);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    ++device.figures.passes;
}

void GraphicsDevice::EndPass() {
    glDisable(GL_SCISSOR_TEST);
    if (const RenderTexture* target = Shared().target) TextureStore::Resolve(*target);
}

// Replaces the content of both buffers bound in Start, so the draws for one set must be done
// before the next arrives.
void GraphicsDevice::SetTriangles(std::span<const Vertex> vertices, std::span<const std::uint32_t> indices) {
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size_bytes()), indices.data(),
                 GL_STREAM_DRAW);
}

void GraphicsDevice::Draw(const DrawState& state, std::size_t firstIndex, std::size_t count) {
    SetOutput(state.shapeChannel, state.isHole);
    // Every other draw counts on blending being enabled, hence the counterpart at the end.
    if (state.isOpaque) glDisable(GL_BLEND);
    const int variant = (state.mask.texture ? ShaderProgram::MASKED : 0) |
                        (state.shapeChannel >= 0 ? ShaderProgram::SHAPE : 0) |
                        (state.isReduced ? ShaderProgram::REDUCED : 0);
    const ShaderProgram& program = ShaderProgram::Get(state.shader, variant);
    // Uniforms go to the program in use, so it must be set before any of them is written.
    glUseProgram(program.handle);
    if (state.mask.texture) {
        // Turns the channel number into a vector: 2 becomes (0, 0, 1, 0).
        const auto pick = [&state](int channel) { return state.mask.channel == channel ? 1.f : 0.f; };
        glUniform4f(program.channel, pick(0), pick(1), pick(2), pick(3));
        Bind(ShaderProgram::MASK_UNIT, *state.mask.texture, false);
    }
    for (const ShaderProgram::Property& property : program.properties)
        std::visit(UniformWriter{property}, Choose(property, state));
    Bind(0, *state.texture, state.isReduced);
    // The software renderer takes 1023 corners at a time; a rectangle is one to it while its triangles stay together.
    const std::size_t most = IsSoftware() ? 1020 : count;
    // 1020 is a multiple of 6, so no rectangle is split: 2400 indices go as 1020, 1020 and 360.
    // Elsewhere a single round takes them all.
    for (std::size_t done = 0; done < count; done += most)
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(std::min(most, count - done)), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>((firstIndex + done) * sizeof(std::uint32_t)));
    if (state.isOpaque) glEnable(GL_BLEND);
    Figures& figures = Shared().figures;
    // Counts once, even when the loop above split the work.
    ++figures.drawCalls;
    figures.triangles += static_cast<int>(count / 3);
}

} // namespace Quillmont::Platform
