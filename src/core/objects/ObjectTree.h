#pragma once
#include "platform/scene/Component.h"
#include <string>
#include <vector>

namespace Quillmont::Core {

class IObject {
public:
    virtual IObject* Parent() const = 0;
    virtual bool Disposed() const = 0;
    virtual std::string Name() const = 0;
    virtual void Dispose() = 0;

protected:
    ~IObject() = default;
};

/// An object with a parent and children, which are disposed with it. The tree owns nobody; who is destroyed leaves it.
class TreeObject : public IObject {
public:
    TreeObject() = default;
    TreeObject(const TreeObject&) = delete;
    TreeObject& operator=(const TreeObject&) = delete;

    IObject* Parent() const override { return _parent; }
    /// Leaves the old parent. A parent that is no TreeObject is only remembered.
    void SetParent(IObject* parent);
    void AddChild(TreeObject& child);
    void RemoveChild(TreeObject& child);
    bool Disposed() const override { return _disposed; }

protected:
    ~TreeObject();
    void DisposeChildren();
    /// Runs PerformDispose unless that has happened.
    void DisposeSelf();
    virtual void PerformDispose() = 0;

private:
    IObject* _parent = nullptr;
    std::vector<TreeObject*> _children;
    bool _disposed = false;
};

class TObject : public TreeObject {
public:
    std::string Name() const override { return {}; }
    void Dispose() override;

protected:
    explicit TObject(IObject* parent) { SetParent(parent); }
    ~TObject() = default;
};

/// The same for a component: disposing it destroys its scene object, and the end of that object disposes it.
class TMonoObject : public Platform::Component, public TreeObject {
    COMPONENT(TMonoObject)
public:
    std::string Name() const override;
    void Dispose() override;

protected:
    virtual void PerformCreate() = 0;
    virtual void PerformPostCreate() {} ///< before the first frame

    void OnAwake() override { PerformCreate(); }
    void OnStart() override { PerformPostCreate(); }
    void OnDestroyed() override { DisposeSelf(); }
};

} // namespace Quillmont::Core
