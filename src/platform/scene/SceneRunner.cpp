/*
 * Drives components through waking, enabling, starting, frame steps and destruction. Wake and
 * Settle compare what a component was already told with its present state and call back only on a
 * difference, so repeating them does no harm. Settle also enters components in, or takes them out
 * of, the shared lists that RunStarts, RunFrames, RunLateFrames and ReportRects work through.
 * Since callbacks may switch or destroy other objects, passes use collected lists or leave holes,
 * and destroyed memory waits until FreeDestroyed.
 */
#include "platform/scene/SceneRunner.h"
#include "platform/loop/Loop.h"
#include "platform/loop/RoutineRunner.h"
#include "platform/scene/Scene.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

/// Who gets a step each frame, in the order they joined. Who leaves during a pass leaves a hole; who joins is served
/// from the next pass on.
class StepList {
public:
    void Add(Component& component) { _members.push_back(&component); }
    void Remove(Component& component) {
        const auto found = std::find(_members.begin(), _members.end(), &component);
        // Erasing here would shift later members under a running pass, and one of them would miss
        // its step.
        if (found != _members.end()) *found = nullptr;
        _hasHoles = true;
    }
    template<class Step>
    void Run(Step step) {
        // The count is fixed before the first step, and members are reached by index because a
        // step that adds one may move the vector's storage.
        const std::size_t count = _members.size();
        for (std::size_t i = 0; i < count; ++i)
            if (Component* component = _members[i]) step(*component);
        if (!_hasHoles) return;
        std::erase(_members, nullptr);
        _hasHoles = false;
    }

private:
    std::vector<Component*> _members;
    bool _hasHoles = false;
};

struct RectWatch {
    Component* component;
    Rect last;
    // Until this is set, last holds no real measurement and the first report is due whatever the
    // rectangle is.
    bool reported = false;
};

struct State {
    StepList frames, lateFrames;
    std::vector<Component*> starts, startsNow;
    std::vector<RectWatch> rects;
    // Holds only the roots of destroyed trees; their destructors free what is below.
    std::vector<std::unique_ptr<SceneObject>> deadObjects;
    std::vector<std::unique_ptr<Component>> deadComponents;
    std::vector<std::vector<Component*>> spareLists; ///< reused, so that switching trees allocates nothing
};

/// Outlives everything else: objects may still be asked while the program ends.
State& Shared() {
    static auto* state = new State;
    return *state;
}

/// A list of components for one pass; passes nest.
class PassList {
public:
    PassList() {
        auto& spare = Shared().spareLists;
        if (spare.empty()) return;
        _list = std::move(spare.back());
        spare.pop_back();
    }
    // Gives the emptied vector back with its capacity. A nested pass takes another spare or starts
    // with a new one, so it never writes into the list of the pass around it.
    ~PassList() {
        _list.clear();
        Shared().spareLists.push_back(std::move(_list));
    }
    PassList(const PassList&) = delete;
    PassList& operator=(const PassList&) = delete;
    std::vector<Component*>* operator->() { return &_list; }
    std::vector<Component*>& operator*() { return _list; }

private:
    std::vector<Component*> _list;
};

} // namespace

template<class... Args>
void SceneRunner::Call(Component& component, const char* name, void (Component::*callback)(Args...), Args... args) {
    // A callback that throws is logged and counts as done, so one faulty component cannot stop the
    // others in the pass or leave a destruction half finished.
    try {
        (component.*callback)(args...);
    } catch (...) {
        Loop::LogFault(component.Type().Name() + "." + name + " of " + component.Owner().Name());
    }
}

void SceneRunner::SwitchTree(SceneObject& root, bool active) {
    PassList changed, hosts;
    // The flags of the whole tree change before any callback, so a callback sees the new state
    // everywhere. Then all components are woken before the first is enabled, which lets OnEnabled
    // rely on OnAwake of the others in the tree. If an OnAwake switches the tree off again, the
    // nested call settles it, and the rest of this pass finds nothing to do.
    FlipTree(root, active, *changed, *hosts);
    // Components destroyed by a callback stand until the frame ends, so the lists stay valid. What a routine holds may
    // call back, too, when it ends.
    for (std::size_t i = 0; i < hosts->size(); ++i) RoutineRunner::StopAll((*hosts)[i]->Owner());
    for (std::size_t i = 0; i < changed->size(); ++i) Wake(*(*changed)[i]);
    for (std::size_t i = 0; i < changed->size(); ++i) Settle(*(*changed)[i]);
}

void SceneRunner::FlipTree(SceneObject& root, bool active, Components& changed, Components& hosts) {
    root._activeInHierarchy = active;
    if (!active) ++root._timesSwitchedOff;
    // The transform stands in for its object here, because the list holds components.
    if (!active && root._routines > 0) hosts.push_back(root._transform);
    for (const auto& component : root._components) changed.push_back(component.get());
    for (Transform* child : root._transform->Children()) {
        SceneObject& object = child->Owner();
        // Switching on stops at a child whose own switch is off, and everything below it stays
        // off. Switching off follows all, but the next test skips those already inactive, so their
        // count of switch-offs does not rise.
        const bool follows = active ? object._active && !object._destroyed : true;
        if (follows && object._activeInHierarchy != active) FlipTree(object, active, changed, hosts);
    }
}

void SceneRunner::Wake(Component& component) {
    if (component._awake || component._destroyed || !component._owner->_activeInHierarchy) return;
    // Set before the call, so that a nested switch inside OnAwake cannot wake the component a
    // second time.
    component._awake = true;
    Call(component, "OnAwake", &Component::OnAwake);
}

void SceneRunner::Settle(Component& component) {
    const bool live = component._awake && !component._destroyed && component.IsActiveAndEnabled();
    if (live == component._live) return;
    // Recorded before the callback: one that switches its own object again leads back here and
    // must find the current state.
    component._live = live;
    if (live) {
        // Switching off and on before the first start queues a component twice; RunStarts skips
        // the second entry by _started.
        if (!component._started) Shared().starts.push_back(&component);
        Register(component);
        Call(component, "OnEnabled", &Component::OnEnabled);
    } else {
        Unregister(component);
        Call(component, "OnDisabled", &Component::OnDisabled);
    }
}

void SceneRunner::Register(Component& component) {
    State& state = Shared();
    if (component._wantsFrames) state.frames.Add(component);
    if (component._wantsLateFrames) state.lateFrames.Add(component);
    if (component._wantsRectChanges) state.rects.push_back({&component, {}});
}

void SceneRunner::Unregister(Component& component) {
    State& state = Shared();
    if (component._wantsFrames) state.frames.Remove(component);
    if (component._wantsLateFrames) state.lateFrames.Remove(component);
    if (!component._wantsRectChanges) return;
    // The entry is emptied, not erased, because ReportRects may be walking the list by index; it
    // removes such entries at its end.
    for (RectWatch& watch : state.rects)
        if (watch.component == &component) watch.component = nullptr;
}

void SceneRunner::Destroy(Component& component) {
    SceneObject& owner = *component._owner;
    if (component._destroyed || owner._destroyed) return;
    // Set first, so that Settle finds the component no longer live and sends OnDisabled ahead of
    // OnDestroyed. One that never woke gets neither.
    component._destroyed = true;
    Settle(component);
    if (component._awake) Call(component, "OnDestroyed", &Component::OnDestroyed);
    End(component);
    auto& siblings = owner._components;
    // Looked up only now, since the callbacks above may have added or removed siblings.
    const auto place =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& c) { return c.get() == &component; });
    // Ownership moves to the dead list, so a component can destroy itself from its own callback
    // and still return into valid memory.
    Shared().deadComponents.push_back(std::move(*place));
    siblings.erase(place);
}

void SceneRunner::End(Component& component) {
    RoutineRunner::StopAll(component);
    component.ForgetRefs();
    component.DropCallbacks();
}

void SceneRunner::Destroy(SceneObject& root) {
    if (root._destroyed) return;
    PassList all;
    // Collects inactive objects too, and does so before any callback can change the tree.
    root.Walk(true, [&all](const SceneObject& object) {
        for (const auto& component : object._components) all->push_back(component.get());
        return false;
    });
    const auto mark = [](const auto& self, SceneObject& object) -> void {
        if (object._destroyed) return;
        object._destroyed = true;
        for (Transform* child : object._transform->Children()) self(self, child->Owner());
    };
    // The whole tree is marked before the first callback, so from then on Add and Create below it
    // throw, and a nested Destroy of any part returns at once.
    mark(mark, root);
    if (root._activeInHierarchy) SwitchTree(root, false);
    for (std::size_t i = 0; i < all->size(); ++i) {
        Component& component = *(*all)[i];
        // Does nothing for components that SwitchTree has already disabled.
        if (!component._destroyed) Settle(component);
        if (component._destroyed) continue; // its OnDisabled may have ended more than this tree
        component._destroyed = true;
        if (component._awake) Call(component, "OnDestroyed", &Component::OnDestroyed);
    }
    // References are dropped only after every OnDestroyed has run, so these callbacks can still
    // reach the other components of the tree through a Ref.
    for (Component* component : *all) End(*component);
    root.Walk(true, [](const SceneObject& object) {
        const_cast<SceneObject&>(object).ForgetRefs();
        // The transform needs its own call, as it is not among the components.
        object._transform->ForgetRefs();
        return false;
    });
    // Without this, the parent's destructor would delete the object a second time, after the dead
    // list had done so.
    root.Leave();
    Shared().deadObjects.emplace_back(&root);
}

void SceneRunner::FreeDestroyed() {
    State& state = Shared();
    // Destructors may destroy further things, which land in the emptied lists and are taken in the
    // next round.
    while (!state.deadObjects.empty() || !state.deadComponents.empty()) {
        const auto objects = std::exchange(state.deadObjects, {});
        const auto components = std::exchange(state.deadComponents, {});
        // Must run while the two locals still hold the memory, because it reads _destroyed of
        // components about to be freed at the end of this round.
        std::erase_if(state.starts, [](const Component* c) { return c->_destroyed; });
    }
}

void SceneRunner::RunStarts() {
    State& state = Shared();
    // An OnStart that enables other components adds them to starts, which is not the list being
    // walked, so they wait for the next call.
    state.startsNow.swap(state.starts);
    for (Component* component : state.startsNow) {
        // A component disabled before its start is passed over with _started still false, and
        // Settle queues it again when it is next enabled.
        if (component->_started || !component->_live) continue;
        component->_started = true;
        Call(*component, "OnStart", &Component::OnStart);
    }
    state.startsNow.clear();
}

void SceneRunner::RunFrames() {
    Shared().frames.Run([](Component& component) {
        // Components join the list when enabled, which may be before RunStarts reaches them; no
        // step may come ahead of OnStart.
        if (component._started) Call(component, "OnFrame", &Component::OnFrame);
    });
}

void SceneRunner::RunLateFrames() {
    Shared().lateFrames.Run([](Component& component) {
        if (component._started) Call(component, "OnLateFrame", &Component::OnLateFrame);
    });
}

bool SceneRunner::ReportRects() {
    auto& rects = Shared().rects;
    bool changed = false;
    for (std::size_t i = 0; i < rects.size(); ++i) {
        // A copy, because the callback may add watches and move the storage. The size is read anew
        // each round, so watches added meanwhile are still reached in this pass.
        const RectWatch watch = rects[i];
        const UiRect* rect = watch.component ? watch.component->Owner().TryRect() : nullptr;
        if (!rect || (watch.reported && rect->LocalRect() == watch.last)) continue;
        // Stored before the call, so a size that the callback itself changes differs from last and
        // is reported by the next pass.
        rects[i].last = rect->LocalRect();
        rects[i].reported = true;
        changed = true;
        Call(*watch.component, "OnRectChanged", &Component::OnRectChanged);
    }
    std::erase_if(rects, [](const RectWatch& watch) { return !watch.component; });
    return changed;
}

template<class... Args>
void SceneRunner::CallEverywhere(const char* name, void (Component::*callback)(Args...), Args... args) {
    // Collected first, because callbacks may open or close scenes and change the trees. Those
    // destroyed on the way keep their memory until FreeDestroyed, so the flag can be read below.
    // Awake components are called even when disabled.
    PassList all;
    for (const auto& scene : Scenes::All())
        for (const SceneObject* root : scene->Roots())
            root->Walk(true, [&all](const SceneObject& object) {
                for (const auto& component : object._components)
                    if (component->_awake) all->push_back(component.get());
                return false;
            });
    for (std::size_t i = 0; i < all->size(); ++i)
        if (Component& component = *(*all)[i]; !component._destroyed) Call(component, name, callback, args...);
}

void SceneRunner::ReportPause(bool paused) { CallEverywhere<bool>("OnPause", &Component::OnPause, paused); }
void SceneRunner::ReportFocus(bool focused) { CallEverywhere<bool>("OnFocus", &Component::OnFocus, focused); }
void SceneRunner::ReportQuit() { CallEverywhere("OnQuit", &Component::OnQuit); }

// Counts inactive objects as well; a destroyed tree drops out once Destroy has made its root
// leave.
int SceneRunner::ObjectCount() {
    int count = 0;
    for (const auto& scene : Scenes::All())
        for (const SceneObject* root : scene->Roots())
            root->Walk(true, [&count](const SceneObject&) {
                ++count;
                return false;
            });
    return count;
}

} // namespace Quillmont::Platform
