/*
 * Resolves the masks of a draw pass into clip shapes and, for picture masks, into channels of
 * shared textures. A mask is prepared after its parent, whose limits it takes over. Picture shapes
 * are drawn through a temporary brush that records them on sheets, and SubmitShapes later draws
 * these sheets into their textures by depth.
 */
#include "platform/device/Screen.h"
#include "platform/draw/DrawPass.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

/// Masks are made ready when the first thing they cut is drawn.
DrawPass::SeenMask& DrawPass::Prepare(int mask) {
    const auto index = static_cast<std::size_t>(mask);
    SeenMask& seen = _masks[index];
    if (seen.isReady) return seen;
    // Marked before the work, so a nested request for the same mask returns at once. `seen` is
    // held across the recursion, so `_masks` must not grow meanwhile.
    seen.isReady = true;
    const DrawMask& drawn = _tree->Masks()[index];
    if (drawn.parent >= 0) {
        // One picture channel is enough for nested pictures: the shape of the inner one is itself
        // drawn cut by its parent. A picture mask replaces the inherited values below.
        const SeenMask& parent = Prepare(drawn.parent);
        seen.inside = parent.inside;
        seen.picture = parent.picture;
    }
    const SceneObject& owner = drawn.mask->Owner();
    if (drawn.mask->shape == Mask::EShape::Picture) {
        seen.picture = mask;
        PreparePicture(mask, seen);
    } else if (const UiRect* rect = owner.TryRect()) {
        const Matrix& place = rect->ToWorld();
        // The edges of a turned one would be jagged: they fade over a pixel.
        const bool isTurned = place.x.y != 0 && place.x.x != 0;
        // An x axis with only an x part or only a y part is upright and keeps its hard edge. When
        // both are non-zero the length is too, so the division holds.
        const float least = isTurned ? Painter(*this).PixelSize() / place.x.Length() : 0;
        const Vec2 softness = drawn.mask->softness;
        seen.clip = ClipShape::FromRect(rect->LocalRect(), _toClip * place,
                                        {std::max(softness.x, least), std::max(softness.y, least)});
        seen.isEmpty = rect->Size().x <= 0 || rect->Size().y <= 0;
    } else {
        // Neither picture nor rectangle: the whole view, narrowed only by the parent.
        seen.clip = ClipShape::FromBounds(Bounds::View());
    }
    Confine(seen, drawn.parent);
    return seen;
}

/// Two upright rectangles are one; others count one after the other.
void DrawPass::Confine(SeenMask& seen, int parent) {
    if (parent < 0 || seen.isEmpty) return;
    const SeenMask& outer = _masks[static_cast<std::size_t>(parent)];
    // An own clip that cannot be merged stays as it is and links to the parent through
    // `outerClip`. An empty parent makes this one empty as well.
    if (outer.isEmpty || !seen.clip.IsPlain() || !outer.clip.IsPlain()) {
        seen.isEmpty = outer.isEmpty;
        seen.outerClip = parent;
        return;
    }
    // Spans of 0 to 0.5 and 0.25 to 1 leave 0.25 to 0.5; spans that do not overlap leave the mask
    // empty.
    const Bounds shared = seen.clip.GetBounds().Shared(outer.clip.GetBounds());
    seen.isEmpty = shared.IsEmpty();
    seen.clip = ClipShape::FromBounds(shared);
    // The parent's bounds are already in the merged clip, so the chain skips the parent and goes
    // on with what lies around it.
    seen.outerClip = outer.outerClip;
}

// Runs the shape twice: first only to measure its extent, then to record it in a channel chosen by
// that extent. An empty shape takes no channel.
void DrawPass::PreparePicture(int mask, SeenMask& seen) {
    Bounds extent;
    DrawShape(mask, {.extent = &extent});
    seen.isEmpty = extent.IsEmpty();
    if (seen.isEmpty) return;
    // A channel may hold several shapes side by side, so the clip to the extent keeps the
    // neighbours out.
    seen.clip = ClipShape::FromBounds(extent);
    const auto [sheet, channel] = TakeChannel(mask, extent);
    DrawShape(mask, {.output = &sheet->shapes, .shapeChannel = channel});
    seen.inside = {sheet->texture.get(), channel};
}

/// All that lies around a picture mask, within the masks around that.
const MaskChannel& DrawPass::OutsideOf(int picture) {
    SeenMask& seen = _masks[static_cast<std::size_t>(picture)];
    if (seen.outside) return *seen.outside;
    const int parent = _tree->Masks()[static_cast<std::size_t>(picture)].parent;
    // Asks for the whole view, since the fill below covers all of it and would overwrite any other
    // shape in the channel.
    const auto [sheet, channel] = TakeChannel(picture, Bounds::View());
    DrawState all;
    all.texture = Texture::White().get();
    all.shapeChannel = channel;
    // Read without preparing the parent here, so the picture must have gone through Prepare
    // before.
    if (parent >= 0) all.mask = _masks[static_cast<std::size_t>(parent)].inside;
    // Fills clip space from -1 to 1 on both axes. The shape is then taken out of this fill, so the
    // order matters.
    sheet->shapes.AddQuad(all, {-1, -1, 2, 2});
    DrawShape(picture, {.output = &sheet->shapes, .shapeChannel = channel, .isHole = true});
    seen.outside = MaskChannel{sheet->texture.get(), channel};
    return *seen.outside;
}

void DrawPass::DrawShape(int mask, Brush brush) {
    const DrawMask& drawn = _tree->Masks()[static_cast<std::size_t>(mask)];
    if (!drawn.shape) return;
    const Brush outer = _brush;
    // The vertices of whoever is being drawn must survive.
    std::vector<Vertex> vertices;
    vertices.swap(_vertices);
    brush.renderer = drawn.shape;
    // The parent, not the mask itself: a shape is cut by what lies around it, never by its own
    // channel.
    brush.mask = drawn.parent;
    _brush = brush;
    Call(*drawn.shape);
    _brush = outer;
    _vertices.swap(vertices);
}

// Counts the picture masks above this one, without itself. A picture within a rectangle within a
// picture has depth 1, as rectangles need no texture.
int DrawPass::DepthOf(int mask) const {
    int depth = 0;
    for (int at = _tree->Masks()[static_cast<std::size_t>(mask)].parent; at >= 0;
         at = _tree->Masks()[static_cast<std::size_t>(at)].parent)
        if (_tree->Masks()[static_cast<std::size_t>(at)].mask->shape == Mask::EShape::Picture) ++depth;
    return depth;
}

// Takes the first channel of this depth where the bounds touch nothing already there, or opens a
// new sheet. Depths are kept apart because a shape may read the texture of an outer mask, and
// OpenGL cannot soundly read a texture while drawing into it.
std::pair<DrawPass::Sheet*, int> DrawPass::TakeChannel(int mask, const Bounds& bounds) {
    const int depth = DepthOf(mask);
    for (const auto& sheet : _sheets) {
        if (sheet->depth != depth) continue;
        for (std::size_t channel = 0; channel < sheet->taken.size(); ++channel) {
            auto& taken = sheet->taken[channel];
            if (std::any_of(taken.begin(), taken.end(), [&](const Bounds& o) { return o.Touches(bounds); })) continue;
            taken.push_back(bounds);
            return {sheet.get(), static_cast<int>(channel)};
        }
    }
    // Sheets are held by pointer, so those handed out earlier stay valid when the list grows.
    Sheet& sheet = *_sheets.emplace_back(std::make_unique<Sheet>());
    sheet.texture = std::make_shared<RenderTexture>("Masks", 1, 1);
    sheet.depth = depth;
    sheet.taken[0].push_back(bounds);
    return {&sheet, 0};
}

/// Outer masks first: the shapes of inner ones are cut by them.
void DrawPass::SubmitShapes(const Rect& area) {
    const RenderTexture* target = _camera->Target().get();
    const Vec2 size = target ? target->Size() : Screen::Size();
    std::size_t left = 0;
    // Counting the sheets still to draw ends the loop below without knowing the greatest depth,
    // and lets it pass depths that have none.
    for (const auto& sheet : _sheets) left += !sheet->shapes.IsEmpty();
    for (int depth = 0; left > 0; ++depth)
        for (const auto& sheet : _sheets) {
            if (sheet->depth != depth || sheet->shapes.IsEmpty()) continue;
            const Vec2 old = sheet->texture->Size();
            // Textures only grow: 800 x 600 followed by 600 x 800 gives 800 x 800.
            if (old.x < size.x || old.y < size.y)
                sheet->texture->Resize(std::max(old.x, size.x), std::max(old.y, size.y));
            GraphicsDevice::BeginPass(sheet->texture.get(), area, Color{0, 0, 0, 0});
            sheet->shapes.Submit();
            GraphicsDevice::EndPass();
            --left;
        }
}

} // namespace Quillmont::Platform
