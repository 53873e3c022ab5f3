#pragma once
#include "platform/draw/Canvas.h"
#include "platform/draw/SortingGroup.h"

namespace Quillmont::Platform {

/// One thing in the drawing order: a renderer, or a closed scope of others.
struct DrawEntry {
    Renderer* renderer = nullptr;
    int scope = 0; ///< that lies here, when there is no renderer
    const Canvas* canvas = nullptr;
    int mask = -1;
    float alpha = 1;

    /// Whether a camera looks at it, by its layer, its canvas and its distance. Both other values are the camera's own.
    bool IsBefore(const Camera& camera, Vec3 forward, float depth) const;
};

struct DrawMask {
    const Mask* mask = nullptr;
    Renderer* shape = nullptr; ///< of picture masks
    int parent = -1;
};

/// What the scenes show, in drawing order. It is read from the hierarchy once a frame; all cameras use it.
class DrawTree {
public:
    void Collect();
    /// Brings everything in order for cameras that look along `forward`.
    void Sort(Vec3 forward);
    template<class Visit>
    void Walk(Visit&& visit) const {
        WalkScope(0, visit);
    }
    const std::vector<DrawMask>& Masks() const { return _masks; }

private:
    /// What holds for everything below an object.
    struct Context {
        int scope = 0;
        int outerScope = 0; ///< around the outermost canvas
        const Canvas* canvas = nullptr;
        int mask = -1;
        float alpha = 1;
    };
    struct Key {
        std::uint64_t order, place; ///< the latter ends in the number of the entry
        bool operator<(const Key& o) const { return order != o.order ? order < o.order : place < o.place; }
    };
    struct Rank {
        int scope, layer, order;
        const Transform* place; ///< for the depth; null where only the hierarchy counts
    };

    void Visit(const SceneObject& object, Context context);
    void Enter(const SceneObject& object, Context& context);
    void OpenScope(Context& context, int inScope, int layer, int order, const Transform& place, const Canvas* canvas);
    void EnterCanvas(const Canvas& canvas, const Transform& place, Context& context);
    void Add(const DrawEntry& entry, const Rank& rank);

    template<class Visit>
    void WalkScope(int scope, Visit& visit) const {
        const auto index = static_cast<std::size_t>(scope);
        for (std::uint32_t i = _starts[index]; i < _starts[index + 1]; ++i) {
            const DrawEntry& entry = _entries[static_cast<std::uint32_t>(_keys[i].place)];
            if (entry.renderer) visit(entry);
            else WalkScope(entry.scope, visit);
        }
    }

    std::vector<DrawEntry> _entries;
    std::vector<Rank> _ranks;
    std::vector<DrawMask> _masks;
    std::vector<Key> _keys;
    std::vector<std::uint32_t> _starts; ///< of each scope among the keys
    int _scopes = 1;
    std::optional<Vec3> _sortedFor;
};

} // namespace Quillmont::Platform
