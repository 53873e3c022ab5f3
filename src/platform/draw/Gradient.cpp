#include "platform/draw/Gradient.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {
namespace {

template<class Key, class Value>
Value Between(const std::vector<Key>& keys, float place, Value Key::*value, Value none) {
    if (keys.empty()) return none;
    std::size_t next = 0;
    while (next < keys.size() && keys[next].at <= place) ++next;
    if (next == 0) return keys.front().*value;
    if (next == keys.size()) return keys.back().*value;
    const Key &from = keys[next - 1], &to = keys[next];
    return Lerp(from.*value, to.*value, (place - from.at) / (to.at - from.at));
}

} // namespace

void Gradient::ColorKey::Fields(RecordFields& fields) { fields("at", at)("color", color); }
void Gradient::AlphaKey::Fields(RecordFields& fields) { fields("at", at)("alpha", alpha); }
void Gradient::Fields(RecordFields& fields) { fields("colors", colors)("alphas", alphas); }

Color Gradient::At(float place) const {
    const float alpha = Between(alphas, place, &AlphaKey::alpha, 1.f);
    const Color color = Between(colors, place, &ColorKey::color, Color());
    return color.WithAlpha(color.a * alpha);
}

void Gradient::SetAllColors(Color color) {
    for (ColorKey& key : colors) key.color = color;
}

} // namespace Quillmont::Platform
