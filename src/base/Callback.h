#pragma once
#include <array>
#include <cstddef>
#include <cstring>
#include <memory>
#include <type_traits>
#include <utility>

namespace Quillmont::Base {

/// Base of everything that hands out callbacks that may outlive it. Bind ties a callback to it: once the object is
/// gone the callback does nothing.
class Trackable {
public:
    Trackable() = default;
    Trackable(const Trackable&) {}
    Trackable& operator=(const Trackable&) { return *this; }

    std::weak_ptr<const void> LifeToken() const {
        if (!_life) _life = std::make_shared<char>();
        return _life;
    }

protected:
    ~Trackable() = default;
    /// Silences every callback bound so far, as the end of the object would.
    void DropCallbacks() { _life.reset(); }

private:
    mutable std::shared_ptr<char> _life;
};

/// What every callback keeps whatever its arguments are: whose it is, and whether that owner still lives.
class CallbackNode {
public:
    CallbackNode() = default;
    CallbackNode(const CallbackNode&) = delete;
    CallbackNode& operator=(const CallbackNode&) = delete;
    virtual ~CallbackNode() = default;

    bool IsAlive() const { return !_guarded || !_life.expired(); }
    bool IsSameAs(const CallbackNode& other) const {
        return this == &other ||
               (_hasIdentity && other._hasIdentity && _object == other._object && _operation == other._operation &&
                !_life.owner_before(other._life) && !other._life.owner_before(_life)); // addresses are used again
    }

    void Guard(const Trackable& owner) {
        _life = owner.LifeToken();
        _guarded = true;
    }
    template<class Operation>
    void SetIdentity(const void* object, Operation operation) {
        static_assert(sizeof(Operation) <= sizeof(_operation));
        _object = object;
        std::memcpy(_operation.data(), &operation, sizeof(Operation));
        _hasIdentity = true;
    }

private:
    std::weak_ptr<const void> _life;
    const void* _object = nullptr;
    std::array<std::byte, 2 * sizeof(void*)> _operation{};
    bool _guarded = false;
    bool _hasIdentity = false;
};

template<class Signature>
class Callback;

/// A copyable function that may be empty and that knows its identity: two callbacks bound to the same operation of
/// the same object are equal; a lambda is equal only to its own copies. Calling an empty one, or one whose owner is
/// gone, does nothing and returns a default value.
template<class Result, class... Args>
class Callback<Result(Args...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    /// A null pointer, an empty std::function and an empty callback of other arguments make an empty callback.
    template<class F>
    requires(!std::is_same_v<std::decay_t<F>, Callback> && std::is_invocable_r_v<Result, F&, Args...>)
        Callback(F&& function) {
        using Function = std::decay_t<F>;
        if constexpr (std::is_constructible_v<Function, std::nullptr_t> &&
                      !std::is_function_v<std::remove_reference_t<F>>) {
            if (function == nullptr) return;
        }
        _node = std::make_shared<Holder<Function>>(std::forward<F>(function));
        if constexpr (std::is_pointer_v<Function>) _node->SetIdentity(nullptr, function);
    }

    /// Used by Bind.
    template<class F, class Identity>
    static Callback Bound(const Trackable& owner, F&& function, const void* object, Identity identity) {
        Callback made;
        made._node = std::make_shared<Holder<std::decay_t<F>>>(std::forward<F>(function));
        made._node->Guard(owner);
        made._node->SetIdentity(object, identity);
        return made;
    }

    explicit operator bool() const { return _node != nullptr; }

    /// False when the object it was bound to is gone; true for an unbound function.
    bool IsAlive() const { return _node && _node->IsAlive(); }

    Result operator()(Args... args) const {
        const std::shared_ptr<Node> keep = _node; // the call may replace this very callback
        if (!keep || !keep->IsAlive()) return Result();
        return keep->Call(std::forward<Args>(args)...);
    }

    friend bool operator==(const Callback& a, const Callback& b) {
        return a._node == b._node || (a._node && b._node && a._node->IsSameAs(*b._node));
    }
    friend bool operator==(const Callback& a, std::nullptr_t) { return !a._node; }

private:
    template<class...>
    friend class Event;

    struct Node : CallbackNode {
        virtual Result Call(Args... args) = 0;
    };

    template<class F>
    struct Holder final : Node {
        template<class G>
        explicit Holder(G&& g) : function(std::forward<G>(g)) {}
        Result Call(Args... args) override {
            if constexpr (std::is_void_v<Result>) function(std::forward<Args>(args)...);
            else return function(std::forward<Args>(args)...);
        }
        F function;
    };

    std::shared_ptr<Node> _node;
};

template<class... Args>
using Action = Callback<void(Args...)>;

/// Bind(this, &Window::OnClose): equal to every other binding of the same object and operation.
template<class Owner, class Object, class Result, class... Args>
Callback<Result(Args...)> Bind(Owner* owner, Result (Object::*operation)(Args...)) {
    static_assert(std::is_base_of_v<Trackable, Owner>, "derive from Trackable to hand out callbacks");
    auto call = [owner, operation](Args... args) -> Result {
        return (static_cast<Object*>(owner)->*operation)(std::forward<Args>(args)...);
    };
    return Callback<Result(Args...)>::Bound(*owner, call, static_cast<const Trackable*>(owner), operation);
}

template<class Owner, class Object, class Result, class... Args>
Callback<Result(Args...)> Bind(Owner* owner, Result (Object::*operation)(Args...) const) {
    static_assert(std::is_base_of_v<Trackable, Owner>, "derive from Trackable to hand out callbacks");
    auto call = [owner, operation](Args... args) -> Result {
        return (static_cast<const Object*>(owner)->*operation)(std::forward<Args>(args)...);
    };
    return Callback<Result(Args...)>::Bound(*owner, call, static_cast<const Trackable*>(owner), operation);
}

/// What Bind(this, lambda) gives: converts to any callback that the lambda fits.
template<class Owner, class F>
struct BoundFunction {
    Owner* owner;
    F function;
    std::shared_ptr<char> identity = std::make_shared<char>();

    template<class Result, class... Args>
    requires std::is_invocable_r_v<Result, F&, Args...>
    operator Callback<Result(Args...)>() const {
        auto call = [f = function, id = identity](Args... args) mutable -> Result {
            return f(std::forward<Args>(args)...);
        };
        return Callback<Result(Args...)>::Bound(*owner, std::move(call), identity.get(), nullptr);
    }
};

template<class Owner, class F>
requires(!std::is_member_function_pointer_v<std::decay_t<F>>) BoundFunction<Owner, std::decay_t<F>> Bind(Owner* owner,
                                                                                                         F&& function) {
    static_assert(std::is_base_of_v<Trackable, Owner>, "derive from Trackable to hand out callbacks");
    return {owner, std::forward<F>(function)};
}

} // namespace Quillmont::Base
