#include "core/objects/ObjectTree.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Core {

TreeObject::~TreeObject() {
    SetParent(nullptr);
    for (TreeObject* child : _children) child->_parent = nullptr;
}

void TreeObject::SetParent(IObject* parent) {
    if (auto* old = dynamic_cast<TreeObject*>(_parent)) old->RemoveChild(*this);
    if (auto* next = dynamic_cast<TreeObject*>(parent)) next->AddChild(*this);
    _parent = parent;
}

void TreeObject::AddChild(TreeObject& child) {
    if (std::ranges::find(_children, &child) == _children.end()) _children.push_back(&child);
}

void TreeObject::RemoveChild(TreeObject& child) { std::erase(_children, &child); }

void TreeObject::DisposeChildren() {
    // One child's end may take others with it.
    for (TreeObject* child : std::vector(_children))
        if (std::ranges::find(_children, child) != _children.end()) child->Dispose();
}

void TreeObject::DisposeSelf() {
    if (_disposed) return;
    PerformDispose();
    _disposed = true;
}

void TObject::Dispose() {
    if (Disposed()) return;
    DisposeChildren();
    DisposeSelf();
}

DECLARE_COMPONENT(TMonoObject, Component) {}

std::string TMonoObject::Name() const { return Owner().Name(); }

void TMonoObject::Dispose() {
    DisposeChildren();
    Owner().Destroy();
}

} // namespace Quillmont::Core
