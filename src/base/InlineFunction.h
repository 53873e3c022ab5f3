#pragma once
#include <cstddef>
#include <new>
#include <type_traits>
#include <utility>

namespace Quillmont::Base {

template<class Signature, std::size_t Size = 40>
class InlineFunction;

/// A function that lives in place: making, copying and calling it never touches the heap. What it captures must fit
/// and be trivially copyable, as ids, pointers and numbers are. An empty one must not be called.
template<class Result, class... Args, std::size_t Size>
class InlineFunction<Result(Args...), Size> {
public:
    InlineFunction() = default;

    template<class F>
    requires(!std::is_same_v<std::decay_t<F>, InlineFunction> && std::is_invocable_r_v<Result, F&, Args...>)
        InlineFunction(F function)
        : _call([](void* place, Args... args) -> Result {
              return (*static_cast<F*>(place))(std::forward<Args>(args)...);
          }) {
        static_assert(sizeof(F) <= Size, "captures too much to be kept in place");
        static_assert(std::is_trivially_copyable_v<F>, "capture ids, pointers and numbers only");
        ::new (_place) F(function);
    }

    explicit operator bool() const { return _call != nullptr; }
    Result operator()(Args... args) { return _call(_place, std::forward<Args>(args)...); }

private:
    alignas(std::max_align_t) std::byte _place[Size]{};
    Result (*_call)(void*, Args...) = nullptr;
};

} // namespace Quillmont::Base
