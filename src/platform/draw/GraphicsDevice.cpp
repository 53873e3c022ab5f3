#include "platform/draw/GraphicsDevice.h"
#include "base/Error.h"
#include "platform/device/Screen.h"
#include "platform/draw/Shaders.h"
#include <GLES3/gl3.h>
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

constexpr const char* VERTEX_SHADER = R"(#version 300 es
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec2 rim;
out highp vec2 uv;
out mediump vec4 color;
out mediump vec2 edge;
void main() {
    gl_Position = vec4(position.xy, 0.0, position.z);
    uv = place;
    color = tint;
    edge = rim;
}
)";

constexpr const char* FRAGMENT_SHADER = R"(
in highp vec2 uv;
in mediump vec4 color;
in mediump vec2 edge;
uniform sampler2D sheet;
out vec4 result;
vec4 Paint(vec4 picture, vec4 color) {
)";

constexpr const char* FRAGMENT_END = R"(
}
#ifdef MASKED
uniform sampler2D shape;
uniform vec4 channel;
#endif
void main() {
    result = Paint(texture(sheet, uv, -0.5), color);
#ifdef MASKED
    result *= dot(texelFetch(shape, ivec2(gl_FragCoord.xy), 0), channel);
#endif
#ifdef SHAPE
    result = vec4(result.a);
#endif
}
)";

/// Of the mask's shape; lower ones are the picture and what the material names.
constexpr int SHAPE_UNIT = 7;

/// Each shader in up to four ways.
enum EVariant { MASKED = 1, SHAPE = 2, VARIANTS = 4 };

struct Program {
    struct Property {
        std::string name;
        MaterialValues::Value preset;
        GLint place;
        int unit; ///< of textures
    };
    GLuint handle = 0;
    GLint channel = -1;
    std::vector<Property> properties;
};

struct Device {
    bool running = false;
    std::shared_ptr<RenderTexture> screen; ///< when there is no window to see
    GLuint vertexShader = 0;
    std::vector<std::array<Program, VARIANTS>> programs; ///< linked when first used
    GLuint vertexArray = 0, vertices = 0, indices = 0;
    GraphicsDevice::Figures figures;

    const RenderTexture* target = nullptr;
    GLuint usedProgram = 0;
    const Texture* usedTexture = nullptr;
    int shapeChannel = -1;
    bool isHole = false;

    std::mutex mutex;
    std::vector<unsigned> forgotten;
};

Device& Shared() {
    static auto* device = new Device; // textures may end after everything else
    return *device;
}

GLuint Compile(GLenum kind, const std::string& source, const char* name) {
    const GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    std::string log(4096, '\0');
    GLsizei length = 0;
    glGetShaderInfoLog(shader, static_cast<GLsizei>(log.size()), &length, log.data());
    log.resize(static_cast<std::size_t>(length));
    throw Base::Error(std::string("shader ") + name + " does not compile: " + log);
}

const char* TypeOf(const MaterialValues::Value& value) {
    constexpr const char* TYPES[] = {"float", "vec4", "sampler2D"};
    return TYPES[value.index()];
}

Program Link(const Shader& shader, int variant) {
    std::string source = "#version 300 es\nprecision mediump float;\n";
    if (variant & MASKED) source += "#define MASKED\n";
    if (variant & SHAPE) source += "#define SHAPE\n";
    for (const auto& [name, preset] : shader.defaults.All())
        source += std::string("uniform ") + TypeOf(preset) + " " + name + ";\n";
    source += FRAGMENT_SHADER;
    source += shader.paint;
    source += FRAGMENT_END;

    Program program;
    program.handle = glCreateProgram();
    const GLuint fragmentShader = Compile(GL_FRAGMENT_SHADER, source, shader.name);
    glAttachShader(program.handle, Shared().vertexShader);
    glAttachShader(program.handle, fragmentShader);
    glLinkProgram(program.handle);
    glDeleteShader(fragmentShader);
    GLint fine = 0;
    glGetProgramiv(program.handle, GL_LINK_STATUS, &fine);
    if (!fine) throw Base::Error(std::string("shader does not link: ") + shader.name);

    glUseProgram(program.handle);
    if (variant & MASKED) {
        program.channel = glGetUniformLocation(program.handle, "channel");
        glUniform1i(glGetUniformLocation(program.handle, "shape"), SHAPE_UNIT);
    }
    int unit = 1;
    for (const auto& [name, preset] : shader.defaults.All()) {
        const GLint place = glGetUniformLocation(program.handle, name.c_str());
        if (place < 0) continue; // what text bakes into its vertices
        const bool isTexture = preset.index() == 2;
        program.properties.push_back({name, preset, place, isTexture ? unit : 0});
        if (isTexture) glUniform1i(place, unit++);
    }
    return program;
}

const Program& ProgramFor(int shader, int variant) {
    const auto index = static_cast<std::size_t>(shader);
    Program& program = Shared().programs[index][static_cast<std::size_t>(variant)];
    if (!program.handle) program = Link(Shaders::All()[index], variant);
    return program;
}

void DescribeVertices() {
    constexpr GLsizei SIZE = sizeof(Vertex);
    const auto at = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    for (GLuint i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, SIZE, at(offsetof(Vertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, SIZE, at(offsetof(Vertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, SIZE, at(offsetof(Vertex, color)));
    glVertexAttribPointer(3, 2, GL_UNSIGNED_SHORT, GL_TRUE, SIZE, at(offsetof(Vertex, edge)));
}

const std::shared_ptr<Texture>& Nothing() {
    static const auto* nothing = new std::shared_ptr(std::make_shared<Texture>("Nothing", Pixels(1, 1)));
    return *nothing;
}

GLuint FrameOf(const RenderTexture::Buffers& buffers) {
    return buffers.smoothFrame ? buffers.smoothFrame : buffers.frame;
}

/// Colours, or opacity into one channel.
void SetOutput(int shapeChannel, bool isHole) {
    Device& device = Shared();
    if (device.shapeChannel != shapeChannel) {
        device.shapeChannel = shapeChannel;
        const auto writes = [shapeChannel](int channel) -> GLboolean {
            return shapeChannel < 0 || shapeChannel == channel;
        };
        glColorMask(writes(0), writes(1), writes(2), writes(3));
    }
    if (device.isHole != isHole) {
        device.isHole = isHole;
        glBlendFunc(isHole ? GL_ZERO : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
}

} // namespace

void GraphicsDevice::Start(bool offscreen) {
    Device& device = Shared();
    if (device.running) return;
    if (offscreen) device.screen = std::make_shared<RenderTexture>("Screen", 1, 1);
    device.vertexShader = Compile(GL_VERTEX_SHADER, VERTEX_SHADER, "of vertices");
    device.programs.resize(Shaders::All().size());
    ProgramFor(Shaders::SPRITE, 0);
    ProgramFor(Shaders::TEXT, 0);

    glGenVertexArrays(1, &device.vertexArray);
    glBindVertexArray(device.vertexArray);
    glGenBuffers(1, &device.vertices);
    glGenBuffers(1, &device.indices);
    glBindBuffer(GL_ARRAY_BUFFER, device.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, device.indices);
    DescribeVertices();

    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_DEPTH_TEST);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    device.running = true;
}

bool GraphicsDevice::IsRunning() { return Shared().running; }

GraphicsDevice::Card GraphicsDevice::GetCard() {
    if (!IsRunning()) return {};
    const auto text = [](GLenum name) { return std::string(reinterpret_cast<const char*>(glGetString(name))); };
    Card card{text(GL_RENDERER), text(GL_VERSION)};
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &card.maxTextureSize);
    for (const char c : text(GL_SHADING_LANGUAGE_VERSION))
        if (c >= '0' && c <= '9' && card.shaderLevel < 100) card.shaderLevel = card.shaderLevel * 10 + (c - '0');
    return card;
}

Pixels GraphicsDevice::ReadScreen() {
    Device& device = Shared();
    if (device.screen) return device.screen->Read();
    Pixels pixels(static_cast<int>(Screen::Size().x), static_cast<int>(Screen::Size().y));
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.bytes.data());
    return pixels;
}

const GraphicsDevice::Figures& GraphicsDevice::LastFrame() { return Shared().figures; }

void GraphicsDevice::BeginFrame() {
    Device& device = Shared();
    device.figures = {};
    if (device.screen && device.screen->Size() != Screen::Size())
        device.screen->Resize(Screen::Size().x, Screen::Size().y);
    const std::lock_guard lock(device.mutex);
    if (device.forgotten.empty()) return;
    glDeleteTextures(static_cast<GLsizei>(device.forgotten.size()), device.forgotten.data());
    device.forgotten.clear();
}

void GraphicsDevice::EndFrame() {
    if (Shared().screen) glFinish(); // so that the driver measures all of the work
}

void GraphicsDevice::Forget(unsigned texture) {
    if (texture == 0) return;
    const std::lock_guard lock(Shared().mutex);
    Shared().forgotten.push_back(texture);
}

unsigned GraphicsDevice::Upload(const Texture& texture) {
    if (texture._handle && texture._changedFrom == texture._changedTo) return texture._handle;
    const Pixels& pixels = texture._pixels;
    if (pixels.bytes.empty()) return Upload(*Nothing()); // a render texture that nobody has drawn into
    const bool hasColors = pixels.channels == 4;
    const GLenum format = hasColors ? GL_RGBA : GL_RED;
    const bool isNew = !texture._handle;
    if (isNew) glGenTextures(1, &texture._handle);
    glBindTexture(GL_TEXTURE_2D, texture._handle);
    Shared().usedTexture = nullptr;
    if (isNew) {
        const GLint wrap = texture._wrap == Texture::EWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasColors ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, hasColors ? SMALLEST_LEVEL : 0);
        glTexImage2D(GL_TEXTURE_2D, 0, hasColors ? GL_RGBA8 : GL_R8, pixels.width, pixels.height, 0, format,
                     GL_UNSIGNED_BYTE, pixels.bytes.data());
    } else {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, texture._changedFrom, pixels.width,
                        texture._changedTo - texture._changedFrom, format, GL_UNSIGNED_BYTE,
                        pixels.At(0, texture._changedFrom));
    }
    if (hasColors) glGenerateMipmap(GL_TEXTURE_2D);
    texture._changedFrom = texture._changedTo = 0;
    if (!texture._keepsPixels) texture._pixels = {};
    return texture._handle;
}

void GraphicsDevice::Prepare(const RenderTexture& target) {
    if (!target._buffers) target._buffers = std::make_unique<RenderTexture::Buffers>();
    RenderTexture::Buffers& made = *target._buffers;
    if (made.width == target.Width() && made.height == target.Height()) return;
    target.Free();
    target._buffers = std::make_unique<RenderTexture::Buffers>();
    RenderTexture::Buffers& buffers = *target._buffers;
    buffers.width = target.Width();
    buffers.height = target.Height();

    glGenTextures(1, &target._handle);
    glBindTexture(GL_TEXTURE_2D, target._handle);
    Shared().usedTexture = nullptr;
    for (const auto& [name, value] : {std::pair(GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE),
                                      {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE},
                                      {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
                                      {GL_TEXTURE_MIN_FILTER, GL_LINEAR}})
        glTexParameteri(GL_TEXTURE_2D, name, value);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, buffers.width, buffers.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glGenFramebuffers(1, &buffers.frame);
    glBindFramebuffer(GL_FRAMEBUFFER, buffers.frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target._handle, 0);

    if (target.Samples() > 1) {
        glGenFramebuffers(1, &buffers.smoothFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, buffers.smoothFrame);
        glGenRenderbuffers(1, &buffers.smoothColor);
        glBindRenderbuffer(GL_RENDERBUFFER, buffers.smoothColor);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, target.Samples(), GL_RGBA8, buffers.width, buffers.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, buffers.smoothColor);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw Base::Error("cannot draw into the texture " + target.Name());
}

void GraphicsDevice::BeginPass(const RenderTexture* target, Rect area, std::optional<Color> clear) {
    Device& device = Shared();
    if (!target) target = device.screen.get();
    device.target = target;
    device.usedTexture = nullptr;
    device.usedProgram = 0;
    SetOutput(-1, false);
    if (target) Prepare(*target);
    glBindFramebuffer(GL_FRAMEBUFFER, target ? FrameOf(*target->_buffers) : 0);

    const auto x = static_cast<GLint>(std::lround(area.x)), y = static_cast<GLint>(std::lround(area.y));
    const auto width = static_cast<GLint>(std::lround(area.XMax())) - x;
    const auto height = static_cast<GLint>(std::lround(area.YMax())) - y;
    glViewport(x, y, width, height);
    glScissor(x, y, width, height);
    if (clear) {
        glEnable(GL_SCISSOR_TEST);
        glClearColor(clear->r * clear->a, clear->g * clear->a, clear->b * clear->a, clear->a);
        glClear(GL_COLOR_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
    }
    ++device.figures.passes;
}

void GraphicsDevice::EndPass() {
    const RenderTexture* target = Shared().target;
    if (!target || !target->_buffers->smoothFrame) return;
    const RenderTexture::Buffers& buffers = *target->_buffers;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, buffers.smoothFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, buffers.frame);
    glBlitFramebuffer(0, 0, buffers.width, buffers.height, 0, 0, buffers.width, buffers.height, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
}

void GraphicsDevice::SetTriangles(std::span<const Vertex> vertices, std::span<const std::uint32_t> indices) {
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size_bytes()), indices.data(),
                 GL_STREAM_DRAW);
}

namespace {

void BindTo(int unit, GLuint texture) {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, texture);
    glActiveTexture(GL_TEXTURE0);
}

struct UniformWriter {
    const Program::Property& property;
    void operator()(float value) const { glUniform1f(property.place, value); }
    void operator()(Color value) const { glUniform4f(property.place, value.r, value.g, value.b, value.a); }
    void operator()(const std::shared_ptr<const Texture>&) const {}
};

const MaterialValues::Value& Choose(const Program::Property& property, const DrawState& state) {
    for (const MaterialValues* values : {state.overrides, state.values}) {
        const MaterialValues::Value* found = values ? values->Find(property.name) : nullptr;
        if (found && found->index() == property.preset.index()) return *found;
    }
    return property.preset;
}

} // namespace

void GraphicsDevice::Draw(const DrawState& state, std::size_t firstIndex, std::size_t count) {
    Device& device = Shared();
    SetOutput(state.shapeChannel, state.isHole);
    const Program& program =
        ProgramFor(state.shader, (state.mask.texture ? MASKED : 0) | (state.shapeChannel >= 0 ? SHAPE : 0));
    if (device.usedProgram != program.handle) glUseProgram(device.usedProgram = program.handle);
    if (state.mask.texture) {
        const auto pick = [&state](int channel) { return state.mask.channel == channel ? 1.f : 0.f; };
        glUniform4f(program.channel, pick(0), pick(1), pick(2), pick(3));
        BindTo(SHAPE_UNIT, Upload(*state.mask.texture));
    }
    for (const Program::Property& property : program.properties) {
        const MaterialValues::Value& value = Choose(property, state);
        if (property.unit > 0) {
            const auto& texture = std::get<std::shared_ptr<const Texture>>(value);
            BindTo(property.unit, Upload(texture ? *texture : *Texture::White()));
        } else {
            std::visit(UniformWriter{property}, value);
        }
    }
    if (device.usedTexture != state.texture) {
        glBindTexture(GL_TEXTURE_2D, Upload(*state.texture));
        device.usedTexture = state.texture;
    }
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * sizeof(std::uint32_t)));
    ++device.figures.drawCalls;
    device.figures.triangles += static_cast<int>(count / 3);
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
    GraphicsDevice::Forget(std::exchange(_handle, 0));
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
