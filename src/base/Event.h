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

/// Handlers run in the order they joined. A raise works on the list as it was when it began; a handler whose owner
/// is gone is skipped. A handler may clear the event or destroy whoever owns it.
template<class... Args>
class Event {
public:
    using Handler = Action<Args...>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    void Add(Handler handler) {
        if (!handler) return;
        List& list = Writable();
        std::erase_if(list, [](const Handler& member) { return !member.IsAlive(); });
        list.push_back(std::move(handler));
    }

    /// Takes one membership of this handler, the latest; false when it had none.
    bool Remove(const Handler& handler) {
        if (!_handlers) return false;
        for (std::size_t i = _handlers->size(); i-- > 0;) {
            if ((*_handlers)[i] != handler) continue;
            auto& list = Writable();
            list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
            return true;
        }
        return false;
    }

    /// Joins until the returned subscription ends; it may outlive the event.
    [[nodiscard]] Subscription Subscribe(Handler handler) {
        Add(handler);
        return Subscription([life = std::weak_ptr<char>(_life), this, handler] {
            if (!life.expired()) Remove(handler);
        });
    }

    void Clear() { _handlers.reset(); }
    bool IsEmpty() const { return !_handlers || _handlers->empty(); }
    std::size_t Count() const { return _handlers ? _handlers->size() : 0; }

    void Raise(Args... args) const {
        const std::shared_ptr<const List> now = _handlers;
        if (!now) return;
        for (const Handler& handler : *now) handler(args...);
    }
    void operator()(Args... args) const { Raise(args...); }

private:
    using List = std::vector<Handler>;

    /// Copies the list first when a raise is walking it.
    List& Writable() {
        if (!_handlers) _handlers = std::make_shared<List>();
        else if (_handlers.use_count() > 1) _handlers = std::make_shared<List>(*_handlers);
        return *_handlers;
    }

    std::shared_ptr<List> _handlers;
    std::shared_ptr<char> _life = std::make_shared<char>();
};

} // namespace Quillmont::Base
