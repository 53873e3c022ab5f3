/*
 * Turns the collected scenes into batches of triangles, one camera at a time. The tree is
 * collected before the cameras run; each run sorts it for its own direction, walks it and calls
 * the renderers it can see with a painter. Their meshes come back through Emit, which moves them
 * to clip space, picks texture and material, cuts them by masks and adds them to the output of the
 * current brush. Tree, pass and buffers are shared between runs, so a run starts by resetting what
 * the last one left.
 */
#include "platform/draw/DrawPass.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/draw/Shaders.h"
#include "platform/draw/StoredTexture.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Phases.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {
namespace {

/// Kept from frame to frame, with the memory they have grown to.
struct Kept {
    DrawTree tree;
    DrawPass pass;
};
Kept& Shared() {
    static auto* kept = new Kept;
    return *kept;
}

// An area ratio, hence the square: 1.4 texels for a pixel along each side make 1.96.
constexpr float REDUCED = 1.4f * 1.4f; ///< pixels of a texture for one of the screen, when it's clearly more than one

// Cameras that draw into a texture of their own do not count, and without others the answer is 1.
int SamplesOfScreen() {
    int most = 1;
    for (const Camera* camera : Camera::All())
        if (!camera->Target()) most = std::max(most, camera->settings.samples);
    return most;
}

} // namespace

void Phases::Draw() { DrawPass::DrawAll(); }

void DrawPass::DrawAll() {
    if (!GraphicsDevice::IsRunning()) return;
    GraphicsDevice::BeginFrame(SamplesOfScreen());
    auto& [tree, pass] = Shared();
    tree.Collect();
    for (const Camera* camera : Camera::All()) pass.Run(*camera, tree);
    GraphicsDevice::EndFrame();
}

// Collects anew, as the hierarchy may have changed since the last frame. It must not be called
// from within a renderer's Draw, because it would refill the tree that is being walked.
void DrawPass::DrawOne(const Camera& camera) {
    if (!GraphicsDevice::IsRunning()) return;
    auto& [tree, pass] = Shared();
    tree.Collect();
    pass.Run(camera, tree);
}

void DrawPass::Run(const Camera& camera, DrawTree& tree) {
    const RenderTexture* target = camera.Target().get();
    const Rect area = camera.PixelRect();
    // Leaves before any pass begins, so that nothing is cleared either.
    if ((target && target->IsReleased()) || area.width < 1 || area.height < 1) return;

    _camera = &camera;
    _tree = &tree;
    _toClip = camera.ToClip();
    _isFlat = camera.settings.fieldOfView <= 0;
    _forward = camera.GetTransform().Forward();
    // IsBefore subtracts this from the same product for an object, which gives the distance ahead
    // of the camera.
    _cameraDepth = Dot(_forward, camera.GetTransform().Position());
    // Pixels in one square unit of clip space: an area of 800 by 600 gives 480000 / 4 = 120000.
    _pixelArea = area.width * area.height / 4; // clip space goes from -1 to 1
    _colors.Clear();
    // Masks depend on the camera, so every one starts as not ready; the count must match the
    // tree's, whose numbers index both lists.
    _masks.assign(tree.Masks().size(), {});
    // The sheets themselves stay for the next run; only the shapes and the places taken in them
    // are forgotten.
    for (const auto& sheet : _sheets) {
        sheet->shapes.Clear();
        for (auto& taken : sheet->taken) taken.clear();
    }

    // Walk reads the keys and starts that Sort fills, so it has to come first.
    tree.Sort(_forward);
    tree.Walk([this](const DrawEntry& entry) {
        if (Sees(entry)) Draw(entry);
    });

    // The shapes were gathered during the walk, and the colours drawn below may read them; they
    // must be submitted between the two.
    SubmitShapes(area);
    // A camera that does not clear passes no colour, and so draws over what is already there.
    GraphicsDevice::BeginPass(target, area,
                              camera.settings.clears ? std::optional(camera.settings.clearColor) : std::nullopt);
    _colors.Submit();
    GraphicsDevice::EndPass();
}

// Alpha 0 also stands for the shape of a mask that does not show its picture; such an entry ends
// here.
bool DrawPass::Sees(const DrawEntry& entry) const {
    return entry.alpha > 0 && entry.IsBefore(*_camera, _forward, _cameraDepth);
}

void DrawPass::Draw(const DrawEntry& entry) {
    Color color = entry.renderer->GetColor();
    if (color.a <= 0) return;
    // Such a renderer gets white, so that its colour is not multiplied in twice; alpha still
    // counts.
    if (entry.renderer->_colorsItself) color = {1, 1, 1, color.a};
    // The fields left out keep their defaults: no extent, no shape channel, no hole, which means
    // plain colours.
    _brush = {entry.renderer, color.WithAlpha(color.a * entry.alpha), entry.mask, &_colors};
    // Has to happen before the renderer draws, since TakeMask, CutByMasks and CanSee read the
    // prepared entry.
    if (entry.mask >= 0) Prepare(entry.mask);
    Call(*entry.renderer);
}

// A renderer that throws is logged by its owner's name and the walk goes on with the next. Meshes
// it had emitted before that stay in the batches.
void DrawPass::Call(Renderer& renderer) {
    Painter painter(*this);
    try {
        renderer.Draw(painter);
    } catch (...) {
        Loop::LogFault("drawing " + renderer.Owner().Name());
    }
}

/// Fills `_vertices`; the answer is empty when nothing of it lies in the view.
Bounds DrawPass::ToClipSpace(const Mesh& mesh, const Matrix& place, PackedColor tint) {
    const std::vector<Vertex>& source = mesh.Vertices();
    // `place` applies first, then the camera.
    const Matrix toClip = _toClip * place;
    const bool isTinted = tint != PackedColor();
    Bounds bounds;
    _vertices.resize(source.size());
    for (std::size_t i = 0; i < source.size(); ++i) {
        Vertex& vertex = _vertices[i];
        vertex = source[i];
        vertex.position = toClip.Point(vertex.position);
        if (isTinted) vertex.color = vertex.color * tint;
        // Without perspective there is nothing to divide by. With it, one vertex at or behind the
        // camera makes the box larger than the view, because dividing by its z would give a wrong
        // place; the cut at the end brings it back to the whole view.
        if (_isFlat) bounds.Include(vertex.position.XY());
        else if (vertex.position.z > 0) bounds.Include(vertex.position.XY() / vertex.position.z);
        else bounds = {-2, -2, 2, 2}; // reaches behind the camera
    }
    return bounds.Shared(Bounds::View());
}

// The way of every mesh a painter draws. Cheap reasons to stop come first, then the steps that
// build on each other in `_vertices`: placing, choosing the texture, cutting, adding.
void DrawPass::Emit(const Mesh& mesh, const Matrix& place, const Texture* texture, PackedColor tint,
                    const Material* material) {
    if (mesh.IsEmpty() || (texture && texture->IsUnloaded())) return;
    const PackedColor color = _brush.tint * tint;
    if (color == PackedColor(Color{0, 0, 0, 0})) return;
    Bounds bounds = ToClipSpace(mesh, place, color);
    if (bounds.IsEmpty()) return;
    // Measuring needs only the box, already cut to the view; it ends before masks and batches are
    // touched.
    if (_brush.extent) {
        _brush.extent->Include({bounds.left, bounds.bottom});
        _brush.extent->Include({bounds.right, bounds.top});
        return;
    }

    // Needs the uv as the mesh gave them, so it must run before Choose, which may move them into a
    // sheet.
    std::span<const std::uint16_t> indices = mesh.Indices();
    const float reduction = texture ? ReductionOf(*texture, indices) : 1;
    const Texture* shown = texture ? Choose(*texture, reduction) : nullptr;
    DrawState state = StateFor(shown, material);
    std::span<const Vertex> vertices = _vertices;
    // Only when no smaller copy was chosen: then the texture itself is sampled with its reduced
    // levels. Text is left out.
    state.isReduced = shown == texture && state.shader != Shaders::TEXT && reduction > REDUCED;
    // TakeMask also fills `state.mask`, which the test for opaque below depends on.
    if (!CutByMasks(TakeMask(state), vertices, indices, bounds)) return;
    // Opaque triangles are drawn without blending, so one vertex with alpha below 255 or any mask
    // texture rules it out. StateFor has replaced a null texture by now.
    state.isOpaque = state.shader == Shaders::SPRITE && state.texture->IsOpaque() && state.shapeChannel < 0 &&
                     !state.mask.texture &&
                     std::all_of(vertices.begin(), vertices.end(), [](const Vertex& v) { return v.color.a == 255; });
    _brush.output->Add(state, vertices, indices, bounds);
}

/// What shows outside a picture mask is cut by those around that one. The answer is the first that cuts, -1 for none.
int DrawPass::TakeMask(DrawState& state) {
    const int mask = _brush.mask;
    if (mask < 0) return mask;
    const int picture = _masks[static_cast<std::size_t>(mask)].picture;
    // The usual case: the content shows inside its mask, and cutting starts with that mask itself.
    if (picture < 0 || !IsCutOut(state)) {
        state.mask = _masks[static_cast<std::size_t>(mask)].inside;
        return mask;
    }
    // A rectangle mask 5 in picture mask 3, whose parent is 1: content of 5 that is cut out takes
    // the outside of 3 and is cut from 1 upwards, so neither 5 nor 3 clips it.
    state.mask = OutsideOf(picture);
    return _tree->Masks()[static_cast<std::size_t>(picture)].parent;
}

/// Cuts away what the clip and those around it hide; false when nothing is left.
bool DrawPass::CutByMasks(int clip, std::span<const Vertex>& vertices, std::span<const std::uint16_t>& indices,
                          Bounds& bounds) {
    // `turn` changes after each cut because the spans then point into the mesh just written. The
    // first cut fills `_clipped[0]`, the second reads it and fills `_clipped[1]`, the third goes
    // back to 0; one mesh alone would be overwritten while it is read.
    for (std::size_t turn = 0; clip >= 0; clip = _masks[static_cast<std::size_t>(clip)].outerClip) {
        const SeenMask& seen = _masks[static_cast<std::size_t>(clip)];
        if (seen.isEmpty || !seen.clip.GetBounds().Touches(bounds)) return false;
        // An unturned rectangle around the whole box cannot cut anything, so the triangles need
        // not be looked at.
        if (seen.clip.IsPlain() && seen.clip.GetBounds().Holds(bounds)) continue;
        Mesh& left = _clipped[turn];
        switch (seen.clip.Apply(vertices, indices, left)) {
        case ClipShape::EOutcome::Outside:
            return false;
        case ClipShape::EOutcome::Whole:
            break;
        case ClipShape::EOutcome::Cut:
            vertices = left.Vertices();
            indices = left.Indices();
            // The smaller box lets the masks further out be skipped or ruled out sooner.
            bounds = bounds.Shared(seen.clip.GetBounds());
            turn = 1 - turn;
        }
    }
    return true;
}

/// Asks the first triangle how many pixels of the texture a pixel of the screen takes.
float DrawPass::ReductionOf(const Texture& texture, std::span<const std::uint16_t> indices) const {
    const Vertex &a = _vertices[indices[0]], &b = _vertices[indices[1]], &c = _vertices[indices[2]];
    const auto area = [](Vec2 to, Vec2 across) { return std::abs(to.x * across.y - to.y * across.x); };
    const auto at = [](const Vertex& v) { return v.position.XY() / v.position.z; };
    // Both products are twice a triangle's area, which cancels out in the ratio. A right triangle
    // one clip unit wide and high covers 120000 here at 800 by 600; if its uv span a whole texture
    // of 1200 by 1600, that is 1920000 / 120000 = 16.
    const float pixels = area(at(b) - at(a), at(c) - at(a)) * _pixelArea;
    const float texels = area(b.uv - a.uv, c.uv - a.uv) * texture.Size().x * texture.Size().y;
    // A triangle without area on the screen would divide by zero and counts as not reduced.
    return pixels > 0 ? texels / pixels : 1;
}

/// The texture, or the one in which a small copy of it lies: then `_vertices` go there.
const Texture* DrawPass::Choose(const Texture& texture, float reduction) {
    const StoredTexture* stored = StoredTexture::From(&texture);
    if (!stored) return &texture;
    // Each halving quarters the texels, so the steps lie at 4, 16 and 64: a reduction of 16 asks
    // for two halvings, if that many are allowed.
    int halvings = 0;
    while (halvings < StoredTexture::MOST_HALVINGS && reduction >= static_cast<float>(4 << (2 * halvings))) ++halvings;
    const auto copy = stored->Show(halvings);
    if (!copy) return &texture;
    // Squeezes the uv into the copy's rectangle: with x 0.25 and width 0.5, u 1 becomes 0.75.
    for (Vertex& vertex : _vertices)
        vertex.uv = {copy->uv.x + vertex.uv.x * copy->uv.width, copy->uv.y + vertex.uv.y * copy->uv.height};
    return copy->sheet;
}

DrawState DrawPass::StateFor(const Texture* texture, const Material* material) {
    // White leaves the vertex colours as they are, and later code can rely on a texture being
    // there.
    if (!texture) texture = Texture::White().get();
    if (!material) material = _brush.renderer->GetMaterial().get();
    const MaterialValues& overrides = _brush.renderer->Overrides();
    DrawState state;
    state.texture = texture;
    if (material && !material->IsUnloaded()) {
        state.shader = material->Shader();
        // Null stands for no values of its own; whoever looks up a property passes over it.
        state.values = material->IsEmpty() ? nullptr : material;
    }
    state.overrides = overrides.IsEmpty() ? nullptr : &overrides;
    state.shapeChannel = _brush.shapeChannel;
    state.isHole = _brush.isHole;
    return state;
}

bool DrawPass::IsCutOut(const DrawState& state) const {
    constexpr int NOT_EQUAL = 6;
    // The first set that has the property decides: an override of 3 wins over a material's 6, and
    // the answer is false.
    for (const MaterialValues* values : {state.overrides, state.values})
        if (values && values->Has("_StencilComp")) return values->GetInt("_StencilComp") == NOT_EQUAL;
    return false;
}

const Camera& Painter::GetCamera() const { return *_pass->_camera; }

// Takes Size as half the height of the view: size 5 on 1000 pixels gives 0.01 units a pixel.
float Painter::PixelSize() const { return 2 * GetCamera().Size() / GetCamera().PixelRect().height; }

void Painter::Draw(const Mesh& mesh, const Matrix& place, const Texture* texture, PackedColor tint,
                   const Material* material) {
    _pass->Emit(mesh, place, texture, tint, material);
}

// May say yes too often, since it tests only the box around the corners, and a corner at or behind
// the camera counts as seen.
bool Painter::CanSee(Rect local, const Matrix& place) const {
    const Matrix toClip = _pass->_toClip * place;
    Bounds bounds;
    for (const Vec2 corner : {Vec2{local.x, local.y}, Vec2{local.XMax(), local.y}, Vec2{local.x, local.YMax()},
                              Vec2{local.XMax(), local.YMax()}}) {
        const Vec3 at = toClip.Point(corner);
        if (at.z <= 0) return true;
        bounds.Include(at.XY() / at.z);
    }
    // Masks are ignored while measuring, as in Emit, and below picture masks, where a cut-out
    // renderer may show outside.
    if (_pass->_brush.mask >= 0 && !_pass->_brush.extent) {
        const auto& seen = _pass->_masks[static_cast<std::size_t>(_pass->_brush.mask)];
        if (!seen.isEmpty && seen.picture < 0 && !seen.clip.GetBounds().Touches(bounds)) return false;
    }
    return bounds.Touches(Bounds::View());
}

} // namespace Quillmont::Platform
