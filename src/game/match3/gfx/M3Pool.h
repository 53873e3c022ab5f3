#pragma once
#include "game/match3/Names.h"

namespace Quillmont::Game::M3 {

class M3Pool;

/// What a pool lends. Whoever took it gives it back with Release.
class M3Poolable {
public:
    M3Poolable() = default;
    M3Poolable(const M3Poolable&) = delete;
    M3Poolable& operator=(const M3Poolable&) = delete;
    virtual ~M3Poolable() = default;

    /// Throws when it is back already.
    virtual void Release();
    bool IsInPool() const { return _isInPool; }

protected:
    /// Lets go of everything before it is parked.
    virtual void ClearForPool() = 0;
    /// Before it is destroyed, which only its pool does.
    virtual void Dispose() {}

private:
    friend class M3Pool;
    M3Pool* _parentPool = nullptr;
    bool _isInPool = false;
};

/// One that is a scene object.
class M3PoolableGo : public M3Poolable {
public:
    Transform& Display() const { return *_display; }

protected:
    void Dispose() override;
    Ref<Transform> _display;
};

/// Keeps what the views of a level use over and over, the last returned first. It owns all it has ever made.
class M3Pool {
public:
    M3Pool();
    M3Pool(const M3Pool&) = delete;
    M3Pool& operator=(const M3Pool&) = delete;
    virtual ~M3Pool();

    /// Has at least so many ready, so that a level makes nothing while it is played.
    void Populate(int targetInstanceCount);
    int ParkedCount() const { return static_cast<int>(_parked.size()); }
    int UsedCount() const { return static_cast<int>(_all.size() - _parked.size()); }

protected:
    M3Poolable& TakeInstance();
    virtual std::unique_ptr<M3Poolable> CreateNewInstance() = 0;
    virtual void PutInstance(M3Poolable& instance);

private:
    friend class M3Poolable;
    friend class M3Pools;
    M3Poolable& MakeInstance();
    void ReleaseAll();
    void DisposeAll();

    std::vector<std::unique_ptr<M3Poolable>> _all;
    std::vector<M3Poolable*> _parked;
};

/// Plain objects that are made without anything.
template<class T>
class M3PlainPool final : public M3Pool {
public:
    T& GetInstance() { return static_cast<T&>(TakeInstance()); }

private:
    std::unique_ptr<M3Poolable> CreateNewInstance() override { return std::make_unique<T>(); }
};

/// Scene objects. Parked, they lie switched off in the container of all pools.
class M3BaseGoPool : public M3Pool {
protected:
    /// Below `parent`, at its origin, unturned.
    M3PoolableGo& TakeInstance(Transform& parent);
    virtual std::unique_ptr<M3PoolableGo> CreateNewInstance(Transform& parent) = 0;
    void PutInstance(M3Poolable& instance) override;

private:
    std::unique_ptr<M3Poolable> CreateNewInstance() final;
    Transform* _targetParent = nullptr; ///< while an instance is taken
};

template<class T>
class M3GoPool : public M3BaseGoPool {
public:
    T& GetInstance(Transform& parent) { return static_cast<T&>(TakeInstance(parent)); }
};

/// All pools of a screen, and the place where their scene objects are parked.
class M3Pools final : public Base::Instance<M3Pools> {
public:
    explicit M3Pools(Transform& container) : _container(container) {}

    Transform& Container() const { return *_container; }
    void ReleaseAllInstancesOfAllPools();
    void DisposeAllInstancesOfAllPools();
    /// Of all pools: what is lent at the moment.
    int UsedCount() const;

private:
    friend class M3Pool;
    Ref<Transform> _container;
    std::vector<M3Pool*> _pools;
};

} // namespace Quillmont::Game::M3
