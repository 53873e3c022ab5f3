/*
 * Keeps parent and child links in step and disposes a tree from the bottom up. A TObject runs its
 * own part directly, while a TMonoObject destroys its owner and runs its part from OnDestroyed.
 */
#include "core/util/ObjectTree.h"
#include "platform/scene/SceneObject.h"
#include <algorithm>

namespace Quillmont::Core {

IObject::~IObject() {
    SetParent(nullptr);
    // Clears the link directly, as SetParent would erase from the list being walked.
    for (IObject* child : _children) child->_parent = nullptr;
}

void IObject::SetParent(IObject* parent) {
    if (_parent == parent) return;
    if (_parent) std::erase(_parent->_children, this);
    _parent = parent;
    if (_parent) _parent->_children.push_back(this);
}

/// Any of them may take others with it.
void IObject::DisposeChildren() {
    // Walks a copy, because disposing one child can remove or delete its siblings; the search
    // compares pointers only, so a deleted child isn't touched.
    for (IObject* child : std::vector(_children))
        if (std::ranges::find(_children, child) != _children.end()) child->Dispose();
}

void IObject::DisposeSelf() {
    // The flag is set before the call, so disposing again from within PerformDispose does nothing.
    if (!std::exchange(_disposed, true)) PerformDispose();
}

void TObject::Dispose() {
    if (Disposed()) return;
    DisposeChildren();
    DisposeSelf();
}

DECLARE_COMPONENT(TMonoObject, Component) {}

std::string TMonoObject::Name() const { return std::string(Owner().Name()); }

void TMonoObject::Dispose() {
    DisposeChildren();
    Owner().Destroy();
}

} // namespace Quillmont::Core
