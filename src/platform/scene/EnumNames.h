#pragma once
#include "base/Text.h"
#include <array>
#include <optional>
#include <string_view>
#include <utility>

namespace Quillmont::Platform {

/// The names of an enumeration's values, taken from the compiler, for values from 0 to 63.
namespace EnumNames {
constexpr int COUNT = 64;

template<class E, E VALUE>
constexpr std::string_view Name() {
    // "... [with E = ...; E VALUE = Space::EKind::Name; ...]", or a number in brackets where there is no such value
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.find("VALUE = ") + 8);
    text = text.substr(0, text.find_first_of(";]"));
    if (text.find('(') != std::string_view::npos) return {};
    return text.substr(text.rfind(':') + 1);
}

template<class E, int... VALUES>
constexpr std::array<std::string_view, COUNT> MakeList(std::integer_sequence<int, VALUES...>) {
    return {Name<E, static_cast<E>(VALUES)>()...};
}

template<class E>
inline constexpr std::array<std::string_view, COUNT> LIST = MakeList<E>(std::make_integer_sequence<int, COUNT>());
} // namespace EnumNames

template<class E>
constexpr std::string_view NameOf(E value) {
    const auto index = static_cast<std::size_t>(value);
    return index < EnumNames::LIST<E>.size() ? EnumNames::LIST<E>[index] : std::string_view();
}

/// Without regard to case.
template<class E>
std::optional<E> FindEnum(std::string_view name) {
    for (int i = 0; i < EnumNames::COUNT; ++i)
        if (const std::string_view own = EnumNames::LIST<E>[static_cast<std::size_t>(i)];
            !own.empty() && Base::EqualsIgnoreCase(own, name))
            return static_cast<E>(i);
    return std::nullopt;
}

} // namespace Quillmont::Platform
