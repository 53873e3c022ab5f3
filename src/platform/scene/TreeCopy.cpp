/*
 * Copies trees of objects in two passes. CopyNode first makes the objects, transforms and
 * components from the top down and notes in one map which copy stands for which original.
 * CopyFields runs when that map is complete, so a field may point to something that is copied
 * later than its own component.
 */
#include "platform/scene/TreeCopy.h"

namespace Quillmont::Platform {

std::unique_ptr<SceneObject> TreeCopy::Of(const SceneObject& original) {
    CloneMap map;
    std::vector<Pair> pairs;
    auto copy = CopyNode(original, map, pairs);
    CopyFields(pairs, map);
    return copy;
}

std::vector<std::unique_ptr<SceneObject>> TreeCopy::Of(const std::vector<std::unique_ptr<SceneObject>>& roots) {
    CloneMap map;
    std::vector<Pair> pairs;
    std::vector<std::unique_ptr<SceneObject>> copies;
    for (const auto& root : roots) copies.push_back(CopyNode(*root, map, pairs));
    CopyFields(pairs, map);
    return copies;
}

std::unique_ptr<SceneObject> TreeCopy::CopyNode(const SceneObject& from, CloneMap& map, std::vector<Pair>& pairs) {
    // The kind follows the original's rect, because the placement below is written through the
    // copy's own `_rect`.
    const auto kind = from._rect ? SceneObject::EKind::Ui : SceneObject::EKind::Plain;
    auto copy = std::unique_ptr<SceneObject>(new SceneObject(from._name, kind));
    copy->_active = from._active;
    copy->_renderLayer = from._renderLayer;
    if (from._rect) copy->_rect->CopyPlacement(*from._rect);
    else copy->_transform->CopyPlacement(*from._transform);
    map.Add(from, *copy);
    map.Add(*from._transform, *copy->_transform);

    copy->_components.reserve(from._components.size());
    for (const auto& component : from._components) {
        Component& made = copy->Attach(component->Type().Create());
        made._enabled = component->_enabled;
        map.Add(*component, made);
        pairs.emplace_back(component.get(), &made);
    }
    copy->_transform->_children.reserve(from._transform->_children.size());
    for (const Transform* child : from._transform->_children) {
        // The child leaves its unique_ptr here and hangs in the tree by the two links set next.
        SceneObject* below = CopyNode(child->Owner(), map, pairs).release();
        below->_transform->_parent = copy->_transform;
        copy->_transform->_children.push_back(below->_transform);
    }
    return copy;
}

void TreeCopy::CopyFields(const std::vector<Pair>& pairs, const CloneMap& map) {
    // Climbs from the component's own type through its parents, so that inherited fields are
    // cloned too.
    for (const auto& [from, to] : pairs)
        for (const ComponentType* type = &from->Type(); type; type = type->Parent())
            for (const ComponentType::Field& field : type->Fields()) field.clone(*from, *to, map);
}

} // namespace Quillmont::Platform
