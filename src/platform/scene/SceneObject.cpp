/*
 * Keeps the tree of objects and their switches. Children hang in the parent's Transform and roots
 * in a scene's list; Enter and Leave change these places without touching the active state.
 * RefreshActive works out that state and hands a difference to SceneRunner, which runs the
 * callbacks. Components come in through Attach, and Add also wakes them when the object is active.
 */
#include "platform/scene/SceneObject.h"
#include "platform/scene/LayoutMarks.h"
#include "platform/scene/Scene.h"
#include "platform/scene/SceneRunner.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

template<class T>
int PlaceOf(const std::vector<T*>& list, const T* item) {
    // Answers the size of the list when the item is not in it.
    return static_cast<int>(std::find(list.begin(), list.end(), item) - list.begin());
}

template<class T>
bool MoveTo(std::vector<T*>& list, const T* item, int index) {
    // The item must be in the list, or the rotation would run past its end. Moving A to 2 in A B C
    // D gives from 0 and to 2, so the first three rotate by one into B C A D. An index of 9 is
    // clamped to 3.
    const int from = PlaceOf<T>(list, item);
    const int to = std::clamp(index, 0, static_cast<int>(list.size()) - 1);
    const auto first = list.begin();
    if (from < to) std::rotate(first + from, first + from + 1, first + to + 1);
    else if (to < from) std::rotate(first + to, first + from, first + from + 1);
    return from != to;
}

} // namespace

SceneObject::SceneObject(std::string name, EKind kind) : _name(std::move(name)) {
    if (kind == EKind::Ui) {
        auto rect = std::make_unique<UiRect>();
        _rect = rect.get();
        _ownTransform = std::move(rect);
    } else {
        _ownTransform = std::make_unique<Transform>();
    }
    _transform = _ownTransform.get();
    _transform->_owner = this;
}

SceneObject::~SceneObject() {
    // Frees the whole tree below, since each child does the same for its own children. This
    // happens while this object's components and transform still stand, as members go after the
    // body.
    for (Transform* child : _transform->_children) delete &child->Owner();
}

SceneObject& SceneObject::Create(std::string name, Transform* parent) {
    return Create(std::move(name), parent, parent && parent->Owner().TryRect() ? EKind::Ui : EKind::Plain);
}

SceneObject& SceneObject::Create(std::string name, Transform* parent, EKind kind) {
    if (parent && parent->Owner()._destroyed) throw Base::Error("object is being destroyed: " + parent->Owner()._name);
    auto* made = new SceneObject(std::move(name), kind);
    made->Enter(parent, nullptr);
    // The object has its place before OnParentSet and RefreshActive run, because the latter reads
    // the parent or scene to decide whether it is active.
    made->_transform->OnParentSet();
    made->RefreshActive();
    return *made;
}

UiRect& SceneObject::GetRect() const {
    if (!_rect) throw Base::Error("no UI object: " + _name);
    return *_rect;
}

void SceneObject::Enter(Transform* parent, Scene* scene) {
    _transform->_parent = parent;
    if (parent) {
        parent->_children.push_back(_transform);
        return;
    }
    _scene = scene ? scene : &Scenes::Active();
    _scene->_roots.push_back(this);
}

void SceneObject::TellLayoutAbove() const {
    if (const Transform* parent = _transform->_parent; parent && parent->Owner()._hasLayout)
        LayoutMarks::ChildrenChanged(parent->Owner());
}

void SceneObject::Leave() {
    // Must come before the parent is cleared below, as it finds the layout through that parent.
    TellLayoutAbove();
    if (Transform* parent = _transform->_parent) std::erase(parent->_children, _transform);
    else if (_scene) std::erase(_scene->_roots, this);
    _transform->_parent = nullptr;
    _scene = nullptr;
}

Scene* SceneObject::HomeScene() const {
    const Transform* root = _transform;
    while (root->_parent) root = root->_parent;
    return root->Owner()._scene;
}

int SceneObject::PlaceAmongSiblings() const {
    if (const Transform* parent = _transform->_parent) return PlaceOf<Transform>(parent->_children, _transform);
    return _scene ? PlaceOf<SceneObject>(_scene->_roots, this) : 0;
}

void SceneObject::SetPlaceAmongSiblings(int index) {
    if (Transform* parent = _transform->_parent) {
        // The layout above hears of it only when the place really changed.
        if (MoveTo<Transform>(parent->_children, _transform, index)) TellLayoutAbove();
    } else if (_scene) MoveTo<SceneObject>(_scene->_roots, this, index);
}

void SceneObject::SetActive(bool active) {
    if (_destroyed || active == _active) return;
    _active = active;
    RefreshActive();
}

void SceneObject::RefreshActive() {
    const Transform* parent = _transform->_parent;
    // A root without a scene, as in a template, counts as inactive. Switching on a child below an
    // inactive parent sets _active, but the result stays false and nothing is called.
    const bool active = _active && !_destroyed && (parent ? parent->Owner()._activeInHierarchy : _scene != nullptr);
    if (active == _activeInHierarchy) return;
    SceneRunner::SwitchTree(*this, active);
    // Told after the callbacks, and through the parent the object has by then.
    TellLayoutAbove();
}

void SceneObject::SetRenderLayer(int layer, bool withChildren) {
    _renderLayer = layer;
    if (!withChildren) return;
    // The default for withChildren carries the layer down to every depth.
    for (Transform* child : _transform->_children) child->Owner().SetRenderLayer(layer);
}

Component& SceneObject::Attach(std::unique_ptr<Component> component) {
    component->_owner = this;
    _drawRoles |= component->_drawRole;
    _hasLayout = _hasLayout || component->_isLayout;
    _components.push_back(std::move(component));
    return *_components.back();
}

Component& SceneObject::Add(const ComponentType& type) {
    if (_destroyed) throw Base::Error("object is being destroyed: " + _name);
    Component& added = Attach(type.Create());
    // OnAwake comes before OnEnabled. On an inactive object both calls do nothing, and SwitchTree
    // makes up for them later. The returned reference holds even if a callback destroys the
    // component, as its memory waits for FreeDestroyed.
    SceneRunner::Wake(added);
    SceneRunner::Settle(added);
    return added;
}

void SceneObject::Destroy() { SceneRunner::Destroy(*this); }

void SceneObject::DestroyChildren() {
    // A copy, because each Destroy takes the child out of the list being walked.
    const std::vector<Transform*> children = _transform->_children;
    for (Transform* child : children) child->Owner().Destroy();
}

// Tries every child of a matching name: for "A/B" with two children named A, the second is
// searched when the first has no B.
SceneObject* SceneObject::FindChild(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (const Transform* child : _transform->_children) {
        if (child->Owner()._name != name) continue;
        if (slash == std::string_view::npos) return &child->Owner();
        if (SceneObject* found = child->Owner().FindChild(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

// A child is compared before its own descendants, and those before its next sibling, so a deep
// match under the first child wins over the second child itself.
SceneObject* SceneObject::FindDescendant(std::string_view name) const {
    for (const Transform* child : _transform->_children) {
        if (child->Owner()._name == name) return &child->Owner();
        if (SceneObject* found = child->Owner().FindDescendant(name)) return found;
    }
    return nullptr;
}

} // namespace Quillmont::Platform
