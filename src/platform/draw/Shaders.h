#pragma once
#include "platform/draw/Material.h"
#include <span>

namespace Quillmont::Platform {

/// The shaders that materials name. Every one takes the picture of its renderer and the colour of the vertices. Every
/// material may also set `_StencilComp` to 6: what it draws then shows only outside the picture mask it lies in.
struct Shader {
    const char* name;
    /// The body of `vec4 Paint(vec4 picture, vec4 color)`, all with alpha multiplied in.
    const char* paint;
    /// The properties with their defaults; uniforms of the same name.
    MaterialValues defaults;
};

namespace Shaders {
constexpr int SPRITE = 0;
constexpr int TEXT = 1;

std::span<const Shader> All();
int Find(std::string_view name); ///< -1 when there is none
} // namespace Shaders

} // namespace Quillmont::Platform
