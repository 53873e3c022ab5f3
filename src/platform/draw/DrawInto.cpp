#include "platform/draw/Batches.h"

namespace Quillmont::Platform {

void DrawInto(const RenderTexture& target, Vec2 space, Color background, std::span<const PlacedTexture> pictures) {
    if (!GraphicsDevice::IsRunning() || target.IsReleased()) return;
    Batches batches;
    for (const PlacedTexture& picture : pictures) {
        if (!picture.texture || picture.texture->IsUnloaded()) continue;
        const Rect& place = picture.place;
        const auto corner = [&](float u, float v) {
            const Vec2 at{place.x + place.width * u, place.y + place.height * v};
            return Vertex{{at.x / space.x * 2 - 1, at.y / space.y * 2 - 1, 1}, {u, v}};
        };
        const std::array corners{corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)};
        constexpr std::array<std::uint16_t, 6> QUAD{0, 1, 2, 0, 2, 3};
        DrawState state;
        state.texture = picture.texture.get();
        state.isHole = picture.cuts;
        Bounds bounds;
        for (const Vertex& vertex : corners) bounds.Include(vertex.position.XY());
        batches.Add(state, corners, QUAD, bounds);
    }
    GraphicsDevice::BeginPass(&target, {0, 0, target.Size().x, target.Size().y}, background);
    batches.Submit();
    GraphicsDevice::EndPass();
}

} // namespace Quillmont::Platform
