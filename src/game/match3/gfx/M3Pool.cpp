/*
 * Lends objects and takes them back, making new ones when none is parked. `_all` owns the
 * instances, `_parked` points to the free ones, and `_isInPool` has to agree with `_parked`. Scene
 * objects also move between the borrower's parent and the shared container. Pools enter themselves
 * in M3Pools, which must therefore exist before the first pool.
 */
#include "game/match3/gfx/M3Pool.h"
#include "base/Error.h"
#include "base/ScopeGuard.h"
#include "base/Text.h"

namespace Quillmont::Game::M3 {

void M3Poolable::Release() {
    if (_parentPool) _parentPool->PutInstance(*this);
}

void M3PoolableGo::Dispose() {
    if (_display) _display->Owner().Destroy();
}

M3Pool::M3Pool() { M3Pools::Get()._pools.push_back(this); }

M3Pool::~M3Pool() {
    // M3Pools may be gone before the pool, so its absence is allowed here.
    if (M3Pools* pools = M3Pools::TryGet()) std::erase(pools->_pools, this);
}

M3Poolable& M3Pool::MakeInstance() {
    _all.push_back(CreateNewInstance());
    _all.back()->_parentPool = this;
    return *_all.back();
}

M3Poolable& M3Pool::TakeInstance() {
    if (_parked.empty()) return MakeInstance();
    M3Poolable& instance = *_parked.back();
    _parked.pop_back();
    instance._isInPool = false;
    return instance;
}

void M3Pool::PutInstance(M3Poolable& instance) {
    // Parked twice, one instance could be lent to two borrowers.
    if (instance._isInPool)
        throw Base::Error(Base::Format("instance ({0}) is already in pool!", Base::TypeName(typeid(instance))));
    instance.ClearForPool();
    instance._isInPool = true;
    _parked.push_back(&instance);
}

void M3Pool::Populate(int targetInstanceCount) {
    // Counts what is parked, not what exists: with 3 lent and 2 parked, a target of 5 makes 3
    // more.
    while (ParkedCount() < targetInstanceCount) {
        M3Poolable& instance = MakeInstance();
        instance._isInPool = true;
        _parked.push_back(&instance);
    }
}

void M3Pool::ReleaseAll() {
    for (std::size_t i = 0; i < _all.size(); ++i)
        if (!_all[i]->_isInPool) _all[i]->Release();
}

void M3Pool::DisposeAll() {
    _parked.clear();
    // The instances are destroyed when the loop ends, so references still held by borrowers are
    // invalid afterwards.
    for (const auto& instance : std::exchange(_all, {})) instance->Dispose();
}

M3PoolableGo& M3BaseGoPool::TakeInstance(Transform& parent) {
    // Carries the parent to CreateNewInstance, which takes no argument. During Populate it is
    // unset, and new objects go into the container.
    const Base::ScopedValue<Transform*> target(_targetParent, &parent);
    auto& instance = static_cast<M3PoolableGo&>(M3Pool::TakeInstance());
    Transform& display = instance.Display();
    if (display.Parent() != &parent) display.SetParent(&parent, false);
    display.SetLocalPosition({});
    display.SetLocalAngles({});
    display.SetLocalScale({1, 1, 0});
    return instance;
}

std::unique_ptr<M3Poolable> M3BaseGoPool::CreateNewInstance() {
    return CreateNewInstance(_targetParent ? *_targetParent : M3Pools::Get().Container());
}

void M3BaseGoPool::PutInstance(M3Poolable& instance) {
    // A second return leaves the display where it is and goes on to the base method, which throws.
    if (!instance.IsInPool()) {
        Transform& display = static_cast<M3PoolableGo&>(instance).Display();
        display.SetParent(&M3Pools::Get().Container(), false);
    }
    M3Pool::PutInstance(instance);
}

void M3Pools::ReleaseAllInstancesOfAllPools() {
    for (M3Pool* pool : _pools) pool->ReleaseAll();
}

void M3Pools::DisposeAllInstancesOfAllPools() {
    for (M3Pool* pool : _pools) pool->DisposeAll();
}

int M3Pools::UsedCount() const {
    int count = 0;
    for (const M3Pool* pool : _pools) count += pool->UsedCount();
    return count;
}

} // namespace Quillmont::Game::M3
