/*
 * Builds the programs that the graphics card runs from the short paint bodies of the shaders. The
 * fragment source is put together from a header, a line for each variant bit, the uniforms of the
 * shader's properties and a common frame around the body. Programs are linked on first request and
 * kept in a table by shader and variant, so a current graphics context is needed whenever one is
 * asked for.
 */
#include "platform/draw/ShaderPrograms.h"
#include "base/Error.h"
#include "platform/draw/GraphicsDevice.h"
#include <GLES3/gl3.h>

namespace Quillmont::Platform {
namespace {

/// The colour comes first: the fast ways of the software renderer take it from there.
constexpr const char* VERTEX_SHADER = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec2 rim;
out COLOR_PRECISION vec4 color;
out highp vec2 uv;
out COLOR_PRECISION vec2 edge;
void main() {
    gl_Position = vec4(position.xy / VIEWS_ACROSS, 0.0, position.z);
    uv = place;
    color = tint;
    edge = rim;
}
)";

// Ends inside the open body of `Paint`; the shader's own text follows, and the next piece begins
// with the closing brace.
constexpr const char* FRAGMENT_START = R"(
in COLOR_PRECISION vec4 color;
in highp vec2 uv;
in COLOR_PRECISION vec2 edge;
uniform sampler2D sheet;
out vec4 result;
vec4 Paint(vec4 picture, vec4 color) {
)";

// The mask is read at the pixel's own place in the target, without scaling, so its texture has to
// match the target pixel for pixel. The bias of -0.5 picks a sharper mip level. The shape step
// comes last, so that it spreads the opacity left after masking.
constexpr const char* FRAGMENT_END = R"(
}
#ifdef MASKED
uniform sampler2D shape;
uniform vec4 channel;
#endif
void main() {
#ifdef REDUCED
    result = Paint(texture(sheet, uv, -0.5), color);
#else
    result = Paint(texture(sheet, uv), color);
#endif
#ifdef MASKED
    result *= dot(texelFetch(shape, ivec2(gl_FragCoord.xy), 0), channel);
#endif
#ifdef SHAPE
    result = vec4(max(result.a, 0.0)); // without max, fast ways of the software renderer lose the channel
#endif
}
)";

// The card's message goes into the error, cut to what fits into 4096 bytes.
unsigned Compile(GLenum kind, const std::string& source, const char* name) {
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

/// Phones save work with half the precision; the software renderer takes its fast ways only without it.
std::string Header() {
    return std::string("#version 300 es\n#define COLOR_PRECISION ") +
           (GraphicsDevice::IsSoftware() ? "highp\n" : "mediump\n");
}

std::string SourceOf(const Shader& shader, int variant) {
    // Picked by the index of the value's alternative, so the order must follow that of
    // `MaterialValues::Value`.
    constexpr const char* TYPES[] = {"float", "vec4", "sampler2D"};
    constexpr std::pair<int, const char*> VARIANTS[] = {{ShaderProgram::MASKED, "#define MASKED\n"},
                                                        {ShaderProgram::SHAPE, "#define SHAPE\n"},
                                                        {ShaderProgram::REDUCED, "#define REDUCED\n"}};
    std::string source = Header() + "precision COLOR_PRECISION float;\nprecision COLOR_PRECISION sampler2D;\n";
    // Variant 5 is 1 + 4 and so defines MASKED and REDUCED. The `#version` line must stay in front
    // of all this, as GLSL ES demands.
    for (const auto& [bit, line] : VARIANTS)
        if (variant & bit) source += line;
    for (const auto& [name, preset] : shader.defaults.All())
        source += std::string("uniform ") + TYPES[preset.index()] + " " + name + ";\n";
    return source + FRAGMENT_START + shader.paint + FRAGMENT_END;
}

ShaderProgram Link(const Shader& shader, int variant) {
    // Compiled once and shared by all programs. The ".0" is needed because GLSL ES does not turn
    // integers into floats by itself.
    static const unsigned vertexShader = Compile(
        GL_VERTEX_SHADER,
        Header() + "#define VIEWS_ACROSS " + std::to_string(ShaderProgram::ViewsAcross()) + ".0\n" + VERTEX_SHADER,
        "of vertices");
    const unsigned fragmentShader = Compile(GL_FRAGMENT_SHADER, SourceOf(shader, variant), shader.name);
    ShaderProgram program;
    program.handle = glCreateProgram();
    glAttachShader(program.handle, vertexShader);
    glAttachShader(program.handle, fragmentShader);
    glLinkProgram(program.handle);
    // Only marks it: the card keeps the shader for as long as it is attached to the program.
    glDeleteShader(fragmentShader);
    GLint fine = 0;
    glGetProgramiv(program.handle, GL_LINK_STATUS, &fine);
    if (!fine) throw Base::Error(std::string("shader does not link: ") + shader.name);

    // `glUniform1i` writes to the program in use, so this has to come first.
    glUseProgram(program.handle);
    if (variant & ShaderProgram::MASKED) {
        program.channel = glGetUniformLocation(program.handle, "channel");
        glUniform1i(glGetUniformLocation(program.handle, "shape"), ShaderProgram::MASK_UNIT);
    }
    // Unit 0 is what samplers start with, so `sheet` needs no call. Material textures count up
    // from 1 and must stop below the mask's unit, which leaves room for six; the five of "Figure"
    // take 1 to 5.
    int unit = 1;
    for (const auto& [name, preset] : shader.defaults.All()) {
        const GLint place = glGetUniformLocation(program.handle, name.c_str());
        if (place < 0) continue; // text bakes it into its vertices
        const bool isTexture = preset.index() == 2;
        program.properties.push_back({name, preset, place, isTexture ? unit : 0});
        if (isTexture) glUniform1i(place, unit++);
    }
    return program;
}

} // namespace

int ShaderProgram::ViewsAcross() { return GraphicsDevice::IsSoftware() ? 3 : 1; }

// `shader` is an index into `Shaders::All()` and `variant` lies from 0 to 7; neither is checked.
// The table never changes its size, so the references handed out stay valid.
const ShaderProgram& ShaderProgram::Get(int shader, int variant) {
    static auto* programs = new std::vector<std::array<ShaderProgram, VARIANTS>>(Shaders::All().size());
    const auto index = static_cast<std::size_t>(shader);
    ShaderProgram& program = (*programs)[index][static_cast<std::size_t>(variant)];
    // A handle of 0 means not linked yet. When linking throws, the entry stays that way and the
    // next call tries again.
    if (!program.handle) program = Link(Shaders::All()[index], variant);
    return program;
}

} // namespace Quillmont::Platform
