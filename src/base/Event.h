#pragma once
#include "base/Callback.h"
#include <memory>
#include <vector>

namespace Quillmont::Base {

/// Ends a handler's membership when it is destroyed.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(Action<> leave) : _leave(std::move(leave)) {}
    Subscription(Subscription&& other) noexcept : _leave(std::exchange(other._leave, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            Reset();
            _leave = std::exchange(other._leave, nullptr);
        }
        return *this;
    }
    ~Subscription() { Reset(); }

    void Reset() {
        if (Action<> leave = std::exchange(_leave, nullptr)) leave();
    }
    explicit operator bool() const { return static_cast<bool>(_leave); }

private:
    Action<> _leave;
};

/// The list of handlers behind every event, whatever its arguments are.
class HandlerList {
public:
    using Node = std::shared_ptr<CallbackNode>;
    using Nodes = std::vector<Node>;

    HandlerList() = default;
    HandlerList(const HandlerList&) = delete;
    HandlerList& operator=(const HandlerList&) = delete;
    ~HandlerList() { Clear(); }

    /// Of all lists together: what stays behind after a screen has gone is a leak.
    static int CountAll();

    void Add(Node handler);
    bool Remove(const CallbackNode& handler);
    Subscription Subscribe(Node handler);
    void Clear();
    std::size_t Count() const { return _nodes ? _nodes->size() : 0; }

    /// The list as it is now; later changes do not touch it.
    std::shared_ptr<const Nodes> Now() const { return _nodes; }

private:
    Nodes& Writable();

    std::shared_ptr<Nodes> _nodes;
    std::shared_ptr<char> _life; ///< made for the first subscription
};

/// Handlers run in the order they joined. A raise works on the list as it was when it began: who joins during it
/// hears the next one, who leaves during it is still called unless its owner is gone. A handler may clear the event or
/// destroy whoever owns it.
template<class... Args>
class Event {
public:
    using Handler = Action<Args...>;

    void Add(Handler handler) {
        if (handler) _handlers.Add(std::move(handler._node));
    }

    /// Takes one membership of this handler, the latest; false when it had none.
    bool Remove(const Handler& handler) { return handler && _handlers.Remove(*handler._node); }

    /// Joins until the returned subscription ends; it may outlive the event.
    [[nodiscard]] Subscription Subscribe(Handler handler) {
        return handler ? _handlers.Subscribe(std::move(handler._node)) : Subscription();
    }

    void Clear() { _handlers.Clear(); }
    bool IsEmpty() const { return Count() == 0; }
    std::size_t Count() const { return _handlers.Count(); }

    void Raise(Args... args) const {
        const auto now = _handlers.Now();
        if (!now) return;
        for (const HandlerList::Node& handler : *now)
            if (handler->IsAlive()) static_cast<typename Handler::Node&>(*handler).Call(args...);
    }
    void operator()(Args... args) const { Raise(args...); }

private:
    HandlerList _handlers;
};

} // namespace Quillmont::Base
