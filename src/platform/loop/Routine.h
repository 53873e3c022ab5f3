#pragma once
#include "base/Callback.h"
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace Quillmont::Platform {

class AsyncOperation;

/// What a routine can wait for. A wait of 0 seconds still leaves the call; an end-of-frame wait begun at a frame's end
/// lasts until the next one's.
struct NextFrame {};
struct EndOfFrame {};
struct Wait {
    float seconds;
}; ///< of scaled time
struct WaitReal {
    float seconds;
}; ///< of unscaled time
struct WaitUntil {
    std::function<bool()> condition;
}; ///< tested once a frame

/// A coroutine that runs across frames on an object: `Routine Blink(Panel& panel) { co_await Wait{1}; ... }`.
/// Its first step runs inside the start call. Free or member functions only: captures of lambda coroutines are freed
/// too early, and a capturing lambda inside a co_await expression is freed twice by the compiler we use.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (_handle) _handle.destroy();
    }
    Handle Release() { return std::exchange(_handle, nullptr); }

private:
    explicit Routine(Handle handle) : _handle(handle) {}
    Handle _handle;
};

struct Routine::promise_type {
    enum class EWait { None, Frame, FrameEnd, Scaled, Real, Condition, Operation, Nested };

    EWait wait = EWait::None;
    double seconds = 0;
    std::function<bool()> condition;
    std::shared_ptr<AsyncOperation> operation;
    Handle nested;
    std::exception_ptr fault;
    std::int64_t begun = 0; ///< the frame, or the frame end, at which the wait began

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { fault = std::current_exception(); }

    std::suspend_always await_transform(NextFrame) { return Set(EWait::Frame, 0); }
    std::suspend_always await_transform(EndOfFrame) { return Set(EWait::FrameEnd, 0); }
    std::suspend_always await_transform(Wait w) { return Set(EWait::Scaled, w.seconds); }
    std::suspend_always await_transform(WaitReal w) { return Set(EWait::Real, w.seconds); }
    std::suspend_always await_transform(WaitUntil w) {
        condition = std::move(w.condition);
        return Set(EWait::Condition, 0);
    }
    std::suspend_always await_transform(std::shared_ptr<AsyncOperation> waited) {
        operation = std::move(waited);
        return Set(EWait::Operation, 0);
    }
    /// An error in the inner routine comes out of the co_await.
    struct NestedWait : std::suspend_always {
        promise_type& promise;
        explicit NestedWait(promise_type& promise) : promise(promise) {}
        void await_resume() const {
            if (promise.fault) std::rethrow_exception(std::exchange(promise.fault, nullptr));
        }
    };
    NestedWait await_transform(Routine inner) {
        nested = inner.Release();
        Set(EWait::Nested, 0);
        return NestedWait(*this);
    }

private:
    std::suspend_always Set(EWait kind, double time) {
        wait = kind;
        seconds = time;
        return {};
    }
};

/// Names one started routine; 0 is none.
struct RoutineHandle {
    std::uint64_t id = 0;
    explicit operator bool() const { return id != 0; }
    bool operator==(const RoutineHandle&) const = default;
};

} // namespace Quillmont::Platform
