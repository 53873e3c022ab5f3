#include "platform/draw/Shaders.h"
#include "base/Text.h"

namespace Quillmont::Platform::Shaders {
namespace {

MaterialValues Defaults(std::initializer_list<std::pair<const char*, MaterialValues::Value>> values) {
    MaterialValues defaults;
    for (const auto& [name, value] : values) defaults.Set(name, value);
    return defaults;
}

std::vector<Shader> MakeAll() {
    return {
        {"Sprite", "return picture * color;", {}},
        // The picture is a distance field that reaches eight pixels to both sides of a letter's edge, at 0.5. The
        // vertex says where to cut and how softly.
        {"Text", R"(
            vec2 perPixel = fwidth(uv) * vec2(textureSize(sheet, 0));
            float smoothing = max(0.7 * max(perPixel.x, perPixel.y) / 16.0, 0.0005) + edge.y;
            return color * smoothstep(edge.x - smoothing, edge.x + smoothing, picture.r);)",
         Defaults({{"_OutlineColor", Color{0, 0, 0, 1}},
                   {"_OutlineWidth", 0.f},
                   {"_ShadowColor", Color{0, 0, 0, 0}},
                   {"_ShadowX", 0.f},
                   {"_ShadowY", 0.f},
                   {"_ShadowWidth", 0.f},
                   {"_ShadowSoftness", 0.f}})},
        // The colour everywhere but where the picture is.
        {"Holes", "return color * (1.0 - picture.a);", {}},
        {"Custom/UI/Grayscale", R"(
            vec4 plain = picture * color;
            return vec4(mix(plain.rgb, vec3(dot(plain.rgb, vec3(0.299, 0.587, 0.114))), _EffectAmount), plain.a);)",
         Defaults({{"_EffectAmount", 1.f}})},
    };
}

} // namespace

std::span<const Shader> All() {
    static const auto* all = new std::vector<Shader>(MakeAll());
    return *all;
}

int Find(std::string_view name) {
    const auto all = All();
    for (std::size_t i = 0; i < all.size(); ++i)
        if (Base::EqualsIgnoreCase(all[i].name, name)) return static_cast<int>(i);
    return -1;
}

} // namespace Quillmont::Platform::Shaders
