/*
 * Drives coroutines that belong to components. Start adds an entry and runs it at once up to its
 * first wait; RunDue and RunFrameEnd later walk the entries in order of id, test what the
 * innermost routine of each waits for, and resume those that are due. The entries share one
 * vector, which a resumed routine may grow by starting others, so pointers into it don't outlive a
 * resume and Run looks its entry up again by id. An ended entry stays behind without a handle
 * until RunWhere sweeps it out after its loop.
 */
#include "platform/loop/RoutineRunner.h"
#include "base/Log.h"
#include "platform/loop/AsyncOperation.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/scene/SceneObject.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

using Handle = Routine::Handle;
using EWait = Routine::promise_type::EWait;

struct Entry {
    std::uint64_t id = 0;
    Component* owner = nullptr;
    Handle routine; ///< none once it has ended
    // Set while the routine or its wait condition is executing. A coroutine must not be destroyed
    // while it executes, so a stop then only sets `stopped`.
    bool running = false;
    bool stopped = false;
};

struct State {
    std::vector<Entry> entries; ///< by rising id
    std::uint64_t lastId = 0;
    std::int64_t frameEnd = 0;
    bool hasDead = false;
};

State& Shared() {
    // Never deleted, so it still exists while other statics are destroyed.
    static auto* state = new State;
    return *state;
}

Entry* Find(std::uint64_t id) {
    auto& entries = Shared().entries;
    // Binary search holds because ids only rise, new entries go to the back and the sweep keeps
    // their order. Ended entries count as not found, and so does id 0, which Start never gives
    // out.
    const auto found = std::lower_bound(entries.begin(), entries.end(), id,
                                        [](const Entry& entry, std::uint64_t wanted) { return entry.id < wanted; });
    return found != entries.end() && found->id == id && found->routine ? &*found : nullptr;
}

// When A waits for B and B for C, this gives C, the one that can be resumed.
Handle Innermost(Handle routine) {
    while (routine.promise().nested) routine = routine.promise().nested;
    return routine;
}

/// The inner ones first, for they may use what the outer ones hold.
void Destroy(Handle routine) {
    if (const Handle inner = routine.promise().nested) Destroy(inner);
    routine.destroy();
}

/// Ends the innermost routine; what waited for it goes on with its fault.
void Return(Handle outermost, Handle inner) {
    Handle outer = outermost;
    while (outer.promise().nested != inner) outer = outer.promise().nested;
    // Unlinked and relieved of its fault before the destroy, since the promise goes with the
    // frame.
    outer.promise().nested = nullptr;
    outer.promise().fault = inner.promise().fault;
    inner.destroy();
}

/// Runs until the next wait; false when the routine has come to its end.
bool Advance(std::uint64_t id, Handle routine) {
    // Looked up on each turn, because the resumed code may have stopped this routine or moved the
    // vector. The entry is there, as a running one is only marked by Stop.
    while (!Find(id)->stopped) {
        const Handle top = Innermost(routine);
        top.resume();
        auto& promise = top.promise();
        if (top.done()) {
            if (top == routine) {
                // Ends up in Run, which logs it and ends the entry.
                if (promise.fault) std::rethrow_exception(promise.fault);
                return false;
            }
            // The loop then resumes the outer routine at once, so the end of a nested one costs no
            // frame.
            Return(routine, top);
        } else if (promise.wait != EWait::Nested) {
            // Frame ends have a counter of their own. The span in `seconds` then becomes a moment:
            // a wait of 2 begun at 5 is due at 7.
            promise.begun = promise.wait == EWait::FrameEnd ? Shared().frameEnd : Time::Frame();
            if (promise.wait == EWait::Scaled) promise.seconds += Time::Now();
            if (promise.wait == EWait::Real) promise.seconds += Time::UnscaledNow();
            return true;
        }
    }
    return false;
}

} // namespace

/// Keeps the books of the objects; the functions above know only routines.
struct RoutineBooks {
    static void End(Entry& entry) {
        // Taken out first, so that a Stop called from a destructor in the routine no longer finds
        // the entry and can't destroy it twice.
        Handle routine = std::exchange(entry.routine, nullptr);
        --RoutineRunner::CountOf(entry.owner->Owner());
        Shared().hasDead = true;
        Destroy(routine); // may run anything, so nothing of the entry is used after it
    }

    static void Run(std::uint64_t id) {
        Entry* entry = Find(id);
        entry->running = true;
        bool goesOn = false;
        try {
            goesOn = Advance(id, entry->routine);
        } catch (...) {
            Loop::LogFault("routine of " + Find(id)->owner->Owner().Name());
        }
        entry = Find(id);
        entry->running = false;
        // Advance also returns true when the routine stopped itself and then reached a wait, so
        // the mark is checked here too.
        if (!goesOn || entry->stopped) End(*entry);
    }

    static void Stop(Entry& entry) {
        if (entry.running) entry.stopped = true;
        else End(entry);
    }

    template<class Test>
    static void StopWhere(Test test) {
        auto& entries = Shared().entries;
        // The size is read anew each time, as ending a routine may run destructors that start
        // others.
        for (std::size_t i = 0; i < entries.size(); ++i)
            if (entries[i].routine && test(entries[i])) Stop(entries[i]);
    }

    template<class Test>
    static void RunWhere(Test isDue) {
        auto& entries = Shared().entries;
        // Fixed beforehand: routines started during the walk have already run to their first wait
        // and are left to the next walk.
        const std::size_t count = entries.size();
        for (std::size_t i = 0; i < count; ++i) {
            if (!entries[i].routine || entries[i].running) continue;
            const Handle top = Innermost(entries[i].routine);
            bool due = false;
            entries[i].running = true; // a condition that stops its own routine is still part of it
            const bool holds = Loop::Guard("condition of a routine", [&] { due = isDue(top.promise()); });
            entries[i].running = false;
            if (!holds || entries[i].stopped) End(entries[i]);
            else if (due) Run(entries[i].id);
        }
        if (!std::exchange(Shared().hasDead, false)) return;
        // Only after the loop, since erasing within it would shift the indices.
        std::erase_if(entries, [](const Entry& entry) { return !entry.routine; });
    }
};

int& RoutineRunner::CountOf(SceneObject& object) { return object._routines; }

RoutineHandle RoutineRunner::Start(Component& owner, Routine routine) {
    if (!owner.Owner().IsActiveInHierarchy()) {
        Base::Log::Error("a routine cannot start on an inactive object: " + owner.Owner().Name());
        return {};
    }
    State& state = Shared();
    const std::uint64_t id = ++state.lastId;
    state.entries.push_back({id, &owner, routine.Release()});
    ++CountOf(owner.Owner());
    RoutineBooks::Run(id);
    // A routine that ended without ever waiting gives id 0.
    return {Find(id) ? id : 0};
}

void RoutineRunner::Stop(RoutineHandle routine) {
    if (Entry* entry = Find(routine.id)) RoutineBooks::Stop(*entry);
}

void RoutineRunner::StopAll(const Component& owner) {
    if (CountOf(owner.Owner()) > 0)
        RoutineBooks::StopWhere([&owner](const Entry& entry) { return entry.owner == &owner; });
}

void RoutineRunner::StopAll(const SceneObject& object) {
    RoutineBooks::StopWhere([&object](const Entry& entry) { return &entry.owner->Owner() == &object; });
}

bool RoutineRunner::IsRunning(RoutineHandle routine) {
    const Entry* entry = Find(routine.id);
    return entry && !entry->stopped;
}

int RoutineRunner::Count() {
    // Ended entries may still await the sweep, so the size of the vector would be too high.
    return static_cast<int>(std::count_if(Shared().entries.begin(), Shared().entries.end(),
                                          [](const Entry& entry) { return bool(entry.routine); }));
}

void RoutineRunner::RunDue() {
    RoutineBooks::RunWhere([](const Routine::promise_type& promise) {
        // Even a wait of 0 seconds lasts until the next frame.
        if (promise.begun >= Time::Frame()) return false;
        switch (promise.wait) {
        case EWait::Frame:
            return true;
        case EWait::Scaled:
            return Time::Now() >= promise.seconds;
        case EWait::Real:
            return Time::UnscaledNow() >= promise.seconds;
        case EWait::Condition:
            return promise.condition();
        case EWait::Operation:
            return !promise.operation || promise.operation->IsDone();
        default:
            return false;
        }
    });
}

void RoutineRunner::RunFrameEnd() {
    // Raised before the walk: a routine that waits again during walk 4 notes 4 and is due in walk
    // 5, not twice in one.
    const std::int64_t now = ++Shared().frameEnd;
    RoutineBooks::RunWhere(
        [now](const Routine::promise_type& promise) { return promise.wait == EWait::FrameEnd && promise.begun < now; });
}

} // namespace Quillmont::Platform
