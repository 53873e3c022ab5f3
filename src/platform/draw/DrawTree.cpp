/*
 * Flattens the hierarchy into a list of entries and puts them in drawing order. Collect goes
 * through the scenes from the roots down, handing each object a context with the scope, canvas,
 * mask and alpha that hold there. Canvases and sorting groups open scopes: a scope is one entry
 * among its neighbours and sorts its own content apart. Sort then builds a key for each entry, for
 * one viewing direction, and Walk follows the sorted keys from scope 0 inwards.
 */
#include "platform/draw/DrawTree.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Platform {
namespace {

// Flips the sign bit, so that unsigned comparison keeps the signed order: -1 becomes 0x7FFFFFFF, 0
// becomes 0x80000000.
std::uint64_t Ascending(int value) { return static_cast<std::uint32_t>(value) ^ 0x80000000u; }

/// Far first, in thousandths, so that rounding errors of the placement do not change the order.
std::uint64_t FarFirst(float depth) {
    // Just below the largest int, so that the cast cannot overflow. Depth 2.5 gives -2500 and
    // comes before depth 1.5 with -1500.
    constexpr float MOST = 2e9f;
    return Ascending(static_cast<int>(std::clamp(-depth * 1000, -MOST, MOST)));
}

} // namespace

// Needs an entry with a renderer; Walk passes on no others.
bool DrawEntry::IsBefore(const Camera& camera, Vec3 forward, float depth) const {
    const SceneObject& owner = renderer->Owner();
    const Camera* own = canvas ? canvas->GetCamera() : nullptr;
    const bool belongsToIt = own && owner.RenderLayer() == canvas->Owner().RenderLayer();
    // Content in the layer of a canvas that has a camera is seen by that camera alone, whatever
    // its layers say. All else goes by the bit of its layer.
    if (belongsToIt ? own != &camera : !(camera.settings.layers >> owner.RenderLayer() & 1)) return false;
    const Vec3 at = owner.GetTransform().Position();
    const float distance = Dot(at, forward) - depth;
    return distance >= camera.settings.near && distance <= camera.settings.far;
}

void DrawTree::Collect() {
    _entries.clear();
    _ranks.clear();
    _masks.clear();
    // Scope 0 is the outermost and always exists; new ones are numbered from 1.
    _scopes = 1;
    // Otherwise Sort would return early for the same direction and leave keys that point to the
    // old entries.
    _sortedFor.reset();
    for (const auto& scene : Scenes::All())
        for (const SceneObject* root : scene->Roots())
            if (root->IsActiveInHierarchy()) Visit(*root, {});
}

// The context comes by value: what Enter changes holds for this object and those below it, not for
// its siblings.
void DrawTree::Visit(const SceneObject& object, Context context) {
    if (object._drawRoles & ~DrawPart::RENDERER) Enter(object, context);
    if (object._drawRoles & DrawPart::RENDERER)
        for (const auto& component : object._components) {
            if (component->_drawRole != DrawPart::RENDERER || !component->IsEnabled()) continue;
            auto& renderer = static_cast<Renderer&>(*component);
            int mask = context.mask;
            float alpha = context.alpha;
            // The picture that forms a mask cannot be masked by itself, so it goes by the mask
            // around it.
            if (mask >= 0 && _masks[static_cast<std::size_t>(mask)].shape == &renderer) {
                const DrawMask& own = _masks[static_cast<std::size_t>(mask)];
                if (!own.mask->showsPicture) alpha = 0; // it can still be touched
                mask = own.parent;
            }
            // Within a canvas there is no place and thus no depth: at equal rank the order of this
            // visit decides, parents before children.
            Add({&renderer, 0, context.canvas, mask, alpha}, {context.scope, renderer.SortingLayer(), renderer.Order(),
                                                              context.canvas ? nullptr : &object.GetTransform()});
        }
    for (const Transform* child : object.GetTransform().Children())
        if (child->Owner()._activeInHierarchy) Visit(child->Owner(), context);
}

void DrawTree::Enter(const SceneObject& object, Context& context) {
    Renderer* firstRenderer = nullptr;
    const Mask* mask = nullptr;
    for (const auto& component : object._components) {
        if (component->_drawRole == 0 || !component->IsEnabled()) continue;
        switch (component->_drawRole) {
        case DrawPart::RENDERER:
            if (!firstRenderer) firstRenderer = static_cast<Renderer*>(component.get());
            break;
        case DrawPart::SORTING_GROUP: {
            if (context.canvas) break;
            const auto& group = static_cast<const SortingGroup&>(*component);
            OpenScope(context, context.scope, group.SortingLayer(), group.Order(), object.GetTransform(), nullptr);
            break;
        }
        case DrawPart::CANVAS:
            EnterCanvas(static_cast<const Canvas&>(*component), object.GetTransform(), context);
            break;
        case DrawPart::CANVAS_GROUP: {
            const auto& group = static_cast<const CanvasGroup&>(*component);
            // Groups multiply: 0.5 inside 0.5 gives 0.25, unless the inner one ignores its
            // parents.
            context.alpha = group.ignoresParents ? group.alpha : context.alpha * group.alpha;
            break;
        }
        default:
            mask = static_cast<const Mask*>(component.get());
        }
    }
    if (!mask) return;
    const bool isPicture = mask->shape == Mask::EShape::Picture;
    // Waits until all components are seen, since the renderer that gives the shape may come after
    // the mask, and a canvas may have reset the parent to -1. With several masks enabled, the last
    // one counts.
    _masks.push_back({mask, isPicture ? firstRenderer : nullptr, context.mask});
    context.mask = static_cast<int>(_masks.size()) - 1;
}

// An outermost canvas always opens a scope. One inside another does so only with an order of its
// own; it then lies beside the outermost canvas, not within it, and leaves the masks around it
// behind.
void DrawTree::EnterCanvas(const Canvas& canvas, const Transform& place, Context& context) {
    if (!context.canvas) {
        context.outerScope = context.scope;
    } else if (canvas.HasOwnOrder()) {
        context.mask = -1;
    } else {
        return;
    }
    // A nested canvas without a camera goes by the one around it.
    const Canvas* seenBy = canvas.GetCamera() || !context.canvas ? &canvas : context.canvas;
    OpenScope(context, context.outerScope, canvas.SortingLayer(), canvas.Order(), place, seenBy);
}

void DrawTree::OpenScope(Context& context, int inScope, int layer, int order, const Transform& place,
                         const Canvas* canvas) {
    // The entry stands for the whole scope in the one around it, so its number must be that of the
    // scope opened next.
    Add({nullptr, _scopes, canvas, -1, 1}, {inScope, layer, order, &place});
    context.scope = _scopes++;
    context.canvas = canvas;
}

// Both lists grow together; Sort finds the rank of an entry by the same number.
void DrawTree::Add(const DrawEntry& entry, const Rank& rank) {
    _entries.push_back(entry);
    _ranks.push_back(rank);
}

void DrawTree::Sort(Vec3 forward) {
    // Cameras with the same direction share one order, since their position shifts all depths
    // alike.
    if (_sortedFor == forward) return;
    _sortedFor = forward;
    _keys.resize(_entries.size());
    _starts.assign(static_cast<std::size_t>(_scopes) + 1, 0);
    for (std::uint32_t i = 0; i < _keys.size(); ++i) {
        const Rank& rank = _ranks[i];
        // Counts one slot further on, so that the sums below become starts: 3 entries in scope 0
        // and 2 in scope 1 give 0, 3, 2 and then 0, 3, 5. Scope 1 has the keys 3 and 4.
        ++_starts[static_cast<std::size_t>(rank.scope) + 1];
        Key& key = _keys[i];
        // The scope fills the top 16 bits, the layer the next 16 and the order the lower 32, so
        // comparing one number compares all three in turn.
        key.order = static_cast<std::uint64_t>(rank.scope) << 48;
        key.place = i;
        if (!rank.place) continue;
        // Brings the layer to 16 bits in ascending order: -1 becomes 0x7FFF, 0 becomes 0x8000, 1
        // becomes 0x8001.
        const std::uint64_t layer = Ascending(rank.layer << 16) >> 16;
        key.order |= layer << 32 | Ascending(rank.order);
        const Vec3 at = rank.place->ToWorld().origin;
        // The entry number stays in the lower half: it settles equal depths by the hierarchy and
        // leads WalkScope back to the entry.
        key.place |= FarFirst(Dot(at, forward)) << 32;
    }
    for (std::size_t i = 1; i < _starts.size(); ++i) _starts[i] += _starts[i - 1];
    std::sort(_keys.begin(), _keys.end());
}

} // namespace Quillmont::Platform
