#include "platform/draw/Shaders.h"
#include "base/Text.h"

namespace Quillmont::Platform::Shaders {
namespace {

MaterialValues Defaults(std::initializer_list<std::pair<const char*, MaterialValues::Value>> values) {
    MaterialValues defaults;
    for (const auto& [name, value] : values) defaults.Set(name, value);
    return defaults;
}

const std::shared_ptr<const Texture> NO_TEXTURE; ///< draws white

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
        // The background once more, where the renderer's own picture is: hides what passes behind it, such as tiles
        // beyond the page. The picture fills a texture of its own, so that both lie alike.
        {"BackgroundMask", R"(
            vec2 place = uv * vec2(_ScaleFactorX, _ScaleFactorY) + vec2(_xOffset, _yOffset);
            vec2 wave = _Distortion * sin(place.yx * 40.0);
            return texture(_BackTex, place + wave) * picture.a * color;)",
         Defaults({{"_BackTex", NO_TEXTURE},
                   {"_ScaleFactorX", 1.f},
                   {"_ScaleFactorY", 1.f},
                   {"_xOffset", 0.f},
                   {"_yOffset", 0.f},
                   {"_Distortion", 0.f}})},
        // Things in rooms, which glow while they are chosen.
        {"Decor", R"(
            vec4 plain = picture * color * vec4(_Color.rgb * _Color.a, _Color.a);
            return vec4(min(plain.rgb * _Emission, plain.a), plain.a);)",
         Defaults({{"_Color", Color{1, 1, 1, 1}}, {"_Emission", 1.f}})},
        // People: make-up lies over the face, each piece as strong as its alpha; all of it flashes white.
        {"Figure", R"(
            vec4 skin = picture * color * vec4(_Color.rgb * _Color.a, _Color.a);
            vec4 piece = texture(_LipsTex, uv) * _LipsAlpha;
            vec3 face = skin.rgb * (1.0 - piece.a) + piece.rgb * skin.a;
            piece = texture(_LCheekTex, uv) * _LCheekTexAlpha;
            face = face * (1.0 - piece.a) + piece.rgb * skin.a;
            piece = texture(_RCheekTex, uv) * _RCheekTexAlpha;
            face = face * (1.0 - piece.a) + piece.rgb * skin.a;
            piece = texture(_LEyeTex, uv) * _LEyeTexAlpha;
            face = face * (1.0 - piece.a) + piece.rgb * skin.a;
            piece = texture(_REyeTex, uv) * _REyeTexAlpha;
            face = face * (1.0 - piece.a) + piece.rgb * skin.a;
            return vec4(mix(face, vec3(skin.a), _LerpAmmount), skin.a);)",
         Defaults({{"_Color", Color{1, 1, 1, 1}},
                   {"_LerpAmmount", 0.f},
                   {"_LipsTex", NO_TEXTURE},
                   {"_LipsAlpha", 0.f},
                   {"_LCheekTex", NO_TEXTURE},
                   {"_LCheekTexAlpha", 0.f},
                   {"_RCheekTex", NO_TEXTURE},
                   {"_RCheekTexAlpha", 0.f},
                   {"_LEyeTex", NO_TEXTURE},
                   {"_LEyeTexAlpha", 0.f},
                   {"_REyeTex", NO_TEXTURE},
                   {"_REyeTexAlpha", 0.f}})},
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
