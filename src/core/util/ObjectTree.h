#pragma once
#include "platform/scene/Component.h"
#include <string>
#include <vector>

namespace Quillmont::Core {

/// An object in a tree: disposing it disposes all below it first. The tree owns nobody; who is destroyed leaves it.
class IObject {
public:
    IObject() = default;
    IObject(const IObject&) = delete;
    IObject& operator=(const IObject&) = delete;
    virtual ~IObject();

    IObject* Parent() const { return _parent; }
    /// Leaves the old parent first.
    void SetParent(IObject* parent);
    bool Disposed() const { return _disposed; }
    virtual std::string Name() const { return {}; }
    virtual void Dispose() = 0;

protected:
    virtual void PerformDispose() = 0;
    void DisposeChildren();
    /// The object's own part, once.
    void DisposeSelf();

private:
    IObject* _parent = nullptr;
    std::vector<IObject*> _children;
    bool _disposed = false;
};

class TObject : public IObject {
public:
    explicit TObject(IObject* parent = nullptr) { SetParent(parent); }
    void Dispose() override;
};

/// One that lives as long as its scene object: disposing it destroys that.
class TMonoObject : public Platform::Component, public IObject {
    COMPONENT(TMonoObject)
public:
    std::string Name() const override;
    void Dispose() override;

protected:
    virtual void PerformCreate() {}
    virtual void PerformPostCreate() {} ///< before its first frame
    void PerformDispose() override {}

    void OnAwake() final { PerformCreate(); }
    void OnStart() final { PerformPostCreate(); }
    void OnDestroyed() final { DisposeSelf(); }
};

} // namespace Quillmont::Core
