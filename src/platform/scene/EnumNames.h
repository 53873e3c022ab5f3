#pragma once
#include "base/Text.h"
#include <array>
#include <optional>
#include <string_view>
#include <utility>

namespace Quillmont::Platform {

/// Which values of an enumeration are named: 0 to 63, unless it says more beside its definition:
/// `template<> inline constexpr EnumRange ENUM_RANGE<EOfferKind> = {-1, 130};`. Values far apart cost nothing but time
/// to compile.
struct EnumRange {
    int first = 0, last = 63;
    constexpr int Count() const { return last - first + 1; }
};
template<class E>
inline constexpr EnumRange ENUM_RANGE = {};

/// The names of an enumeration's values, taken from the compiler.
namespace EnumNames {

template<class E, E VALUE>
constexpr std::string_view Name() {
    // "... [with E = ...; E VALUE = Space::EKind::Name; ...]", or a number in brackets where there is no such value
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.find("VALUE = ") + 8);
    text = text.substr(0, text.find_first_of(";]"));
    if (text.find('(') != std::string_view::npos) return {};
    return text.substr(text.rfind(':') + 1);
}

template<class E, int... PLACES>
constexpr std::array<std::string_view, sizeof...(PLACES)> MakeList(std::integer_sequence<int, PLACES...>) {
    return {Name<E, static_cast<E>(ENUM_RANGE<E>.first + PLACES)>()...};
}

template<class E>
inline constexpr auto LIST = MakeList<E>(std::make_integer_sequence<int, ENUM_RANGE<E>.Count()>());
} // namespace EnumNames

template<class E>
constexpr std::string_view NameOf(E value) {
    const std::int64_t place = static_cast<std::int64_t>(value) - ENUM_RANGE<E>.first;
    return place >= 0 && place < ENUM_RANGE<E>.Count() ? EnumNames::LIST<E>[static_cast<std::size_t>(place)]
                                                       : std::string_view();
}

/// Without regard to case.
template<class E>
std::optional<E> FindEnum(std::string_view name) {
    for (int i = 0; i < ENUM_RANGE<E>.Count(); ++i)
        if (const std::string_view own = EnumNames::LIST<E>[static_cast<std::size_t>(i)];
            !own.empty() && Base::EqualsIgnoreCase(own, name))
            return static_cast<E>(ENUM_RANGE<E>.first + i);
    return std::nullopt;
}

} // namespace Quillmont::Platform
