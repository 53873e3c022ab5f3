#pragma once
#include "platform/scene/Component.h"
#include "platform/scene/Transform.h"
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Platform {

class Scene;

/// A named thing in a scene: a transform, an active switch and components. The scene owns it; everybody else holds a
/// Ref. `Destroy` acts at once (callbacks, references, hierarchy, layout, lookups); the memory goes at frame end.
class SceneObject final : public Referable {
public:
    enum class EKind { Plain, Ui };

    /// In the running scene, or below `parent`. A child of a UI object is a UI object unless asked otherwise.
    static SceneObject& Create(std::string name, Transform* parent = nullptr);
    static SceneObject& Create(std::string name, Transform* parent, EKind kind);
    ~SceneObject() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }

    Transform& GetTransform() const { return *_transform; }
    UiRect* TryRect() const { return _rect; }
    UiRect& GetRect() const; ///< throws when it is no UI object

    bool IsActive() const { return _active; } ///< its own switch
    bool IsActiveInHierarchy() const { return _activeInHierarchy; }
    void SetActive(bool active);
    /// Counts how often it stopped being active, for what starts afresh after that.
    std::uint32_t TimesSwitchedOff() const { return _timesSwitchedOff; }

    /// Which cameras see it.
    int RenderLayer() const { return _renderLayer; }
    void SetRenderLayer(int layer, bool withChildren = true);

    /// At once: callbacks run, references are false, the object is gone from hierarchy, layout and lookups. The memory
    /// stands until the end of the frame, so that an object may destroy itself.
    void Destroy();
    void DestroyChildren();
    bool IsDestroyed() const { return _destroyed; }

    /// Wakes inside the call when the object is active.
    template<class C>
    C& Add() {
        return static_cast<C&>(Add(C::StaticType()));
    }
    Component& Add(const ComponentType& type);

    /// By class, base class or interface; the first in component order, null when there is none.
    template<class C>
    C* Find() const {
        if constexpr (std::is_same_v<C, Transform>) {
            return _transform;
        } else if constexpr (std::is_same_v<C, UiRect>) {
            return _rect;
        } else {
            for (const auto& component : _components)
                if (C* found = dynamic_cast<C*>(component.get())) return found;
            return nullptr;
        }
    }
    template<class C>
    C& Get() const {
        if (C* found = Find<C>()) return *found;
        throw Base::Error("no such component on " + _name);
    }
    template<class C>
    C& GetOrAdd() {
        if (C* found = Find<C>()) return *found;
        return Add<C>();
    }
    /// The first among the direct children, switched on or off.
    template<class C>
    C* FindInDirectChildren() const {
        for (const Transform* child : _transform->Children())
            if (C* found = child->Owner().Find<C>()) return found;
        return nullptr;
    }
    /// Depth first, this object included.
    template<class C>
    C* FindInChildren(bool alsoInactive = false) const {
        C* found = nullptr;
        Walk(alsoInactive, [&found](const SceneObject& o) { return (found = o.Find<C>()) != nullptr; });
        return found;
    }
    template<class C>
    std::vector<C*> FindAllInChildren(bool alsoInactive = false) const {
        std::vector<C*> all;
        Walk(alsoInactive, [&all](const SceneObject& o) {
            for (const auto& component : o._components)
                if (C* found = dynamic_cast<C*>(component.get())) all.push_back(found);
            return false;
        });
        return all;
    }
    /// From the parent upwards; `withSelf` starts here.
    template<class C>
    C* FindInParents(bool withSelf = false) const {
        for (const Transform* at = withSelf ? _transform : _transform->Parent(); at; at = at->Parent())
            if (C* found = at->Owner().Find<C>()) return found;
        return nullptr;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }
    bool HasLayout() const { return _hasLayout; } ///< whether any component places or sizes rectangles

    /// A direct child, switched on or off, by its name; "A/B" goes down. Null when there is none.
    SceneObject* FindChild(std::string_view path) const;
    /// At any depth, depth first.
    SceneObject* FindDescendant(std::string_view name) const;

    /// Visits this object and those below, depth first, until `visit` answers true.
    template<class Visit>
    bool Walk(bool alsoInactive, Visit&& visit) const {
        if (!alsoInactive && !_activeInHierarchy) return false;
        if (visit(*this)) return true;
        for (const Transform* child : _transform->Children())
            if (child->Owner().Walk(alsoInactive, visit)) return true;
        return false;
    }

private:
    friend class Component;
    friend class Transform;
    friend class SceneRunner;
    friend class RoutineRunner;
    friend class Scenes;
    friend class Template;
    friend class TemplateBuilder;
    friend class TreeCopy;
    friend class DrawTree;

    SceneObject(std::string name, EKind kind);
    Component& Attach(std::unique_ptr<Component> component); ///< without waking it
    void Enter(Transform* parent, Scene* scene);             ///< at the end of its list, without any callback
    void Leave();
    Scene* HomeScene() const; ///< that of its root; null in a template
    int PlaceAmongSiblings() const;
    void SetPlaceAmongSiblings(int index);
    void TellLayoutAbove() const; ///< that it has another child, or another order of them
    void RefreshActive();         ///< after its own switch or whatever is above it changed

    std::string _name;
    std::vector<std::unique_ptr<Component>> _components; ///< without the transform
    std::unique_ptr<Transform> _ownTransform;
    Transform* _transform = nullptr;
    UiRect* _rect = nullptr;
    Scene* _scene = nullptr; ///< of roots only
    int _renderLayer = 0;
    std::uint8_t _drawRoles = 0; ///< of its components, so that drawing passes by all others
    bool _hasLayout = false;
    int _routines = 0;
    std::uint32_t _timesSwitchedOff = 0;
    bool _active = true;
    bool _activeInHierarchy = false;
    bool _destroyed = false;
};

} // namespace Quillmont::Platform
