/*
 * Draws pictures onto a texture in a single pass that first clears it to the background. Pictures
 * without a loaded texture are skipped.
 */
#include "platform/draw/Batches.h"

namespace Quillmont::Platform {

void DrawInto(const RenderTexture& target, Vec2 space, Color background, std::span<const PlacedTexture> pictures) {
    if (!GraphicsDevice::IsRunning() || target.IsReleased()) return;
    Batches batches;
    for (const PlacedTexture& picture : pictures) {
        if (!picture.texture || picture.texture->IsUnloaded()) continue;
        DrawState state;
        state.texture = picture.texture.get();
        state.isHole = picture.cuts;
        const Rect& place = picture.place;
        // Maps 0 to `space` onto -1 to 1: in a space 200 wide, x 50 and width 100 become -0.5 and
        // 1.
        batches.AddQuad(state, {place.x / space.x * 2 - 1, place.y / space.y * 2 - 1, place.width / space.x * 2,
                                place.height / space.y * 2});
    }
    GraphicsDevice::BeginPass(&target, {0, 0, target.Size().x, target.Size().y}, background);
    batches.Submit();
    GraphicsDevice::EndPass();
}

} // namespace Quillmont::Platform
