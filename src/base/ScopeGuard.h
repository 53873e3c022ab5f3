#pragma once
#include <utility>

namespace Quillmont::Base {

/// Runs a function at the end of the scope, however it is left.
template<class F>
class [[nodiscard]] ScopeGuard {
public:
    explicit ScopeGuard(F leave) : _leave(std::move(leave)) {}
    ScopeGuard(const ScopeGuard&) = delete;
    ScopeGuard& operator=(const ScopeGuard&) = delete;
    ~ScopeGuard() { _leave(); }

private:
    F _leave;
};

/// Gives a variable another value until the end of the scope.
template<class T>
class [[nodiscard]] ScopedValue {
public:
    ScopedValue(T& variable, T value) : _variable(variable), _old(std::exchange(variable, std::move(value))) {}
    ScopedValue(const ScopedValue&) = delete;
    ScopedValue& operator=(const ScopedValue&) = delete;
    ~ScopedValue() { _variable = std::move(_old); }

private:
    T& _variable;
    T _old;
};

} // namespace Quillmont::Base
