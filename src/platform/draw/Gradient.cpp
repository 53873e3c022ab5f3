/*
 * Evaluates and stores colours along a way, with colour and alpha looked up separately.
 */
#include "platform/draw/Gradient.h"
#include "platform/math/Keys.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

void Gradient::ColorKey::Fields(RecordFields& fields) { fields("at", at)("color", color); }
void Gradient::AlphaKey::Fields(RecordFields& fields) { fields("at", at)("alpha", alpha); }
void Gradient::Fields(RecordFields& fields) { fields("colors", colors)("alphas", alphas); }

// Without keys the fallbacks apply. The alphas multiply: a colour with alpha 0.5 where the alpha
// keys give 0.5 ends at 0.25.
Color Gradient::At(float place) const {
    const float alpha = ValueAt(alphas, place, &AlphaKey::at, &AlphaKey::alpha, 1.f);
    const Color color = ValueAt(colors, place, &ColorKey::at, &ColorKey::color, Color());
    return color.WithAlpha(color.a * alpha);
}

void Gradient::SetAllColors(Color color) {
    for (ColorKey& key : colors) key.color = color;
}

} // namespace Quillmont::Platform
