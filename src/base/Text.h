#pragma once
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace Quillmont::Base {

/// Shortest decimal text that reads back as the same number, with an exponent only where people would want one
/// (1E+15 and more, below 0.0001); never depends on a locale.
std::string ToText(std::int64_t value);
std::string ToText(std::uint64_t value);
std::string ToText(float value);
std::string ToText(double value);
template<std::integral T>
std::string ToText(T value) {
    if constexpr (std::is_same_v<T, bool>) return value ? "True" : "False";
    else if constexpr (std::is_signed_v<T>) return ToText(static_cast<std::int64_t>(value));
    else return ToText(static_cast<std::uint64_t>(value));
}

/// A value to put into a formatted text.
class FormatArg {
public:
    FormatArg(bool value) : _value(std::string_view(value ? "True" : "False")) {}
    FormatArg(char value) : _value(value) {}
    template<std::signed_integral T>
    FormatArg(T value) : _value(static_cast<Whole<sizeof(T)>>(value)) {}
    FormatArg(std::unsigned_integral auto value) : _value(static_cast<std::uint64_t>(value)) {}
    FormatArg(float value) : _value(value) {}
    FormatArg(double value) : _value(value) {}
    FormatArg(const char* value) : _value(std::string_view(value ? value : "")) {}
    FormatArg(std::string_view value) : _value(value) {}
    FormatArg(const std::string& value) : _value(std::string_view(value)) {}

    std::string Text(std::string_view style) const;

private:
    template<std::size_t SIZE>
    using Whole = std::conditional_t<(SIZE > sizeof(std::int32_t)), std::int64_t, std::int32_t>;

    std::variant<char, std::int32_t, std::int64_t, std::uint64_t, float, double, std::string_view> _value;
};

std::string FormatList(std::string_view pattern, std::span<const FormatArg> args);

/// Format("[{0:0.00}s] {1}", 1.5f, "x") is "[1.50s] x". Styles: none, 0.00 and 0.## (digits), D3 (leading zeros),
/// X2 (hexadecimal), N0 (groups of thousands), F2 (fixed digits). "{{" and "}}" are braces.
template<class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
    const FormatArg list[] = {FormatArg(args)..., FormatArg(0)};
    return FormatList(pattern, std::span(list, sizeof...(args)));
}

/// The whole text must be one number, and a finite one.
std::optional<int> ParseInt(std::string_view text);
std::optional<std::int64_t> ParseLong(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);

/// Case is known for Latin and Cyrillic letters in UTF-8, the same in every country; all else stays as it is.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);

std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(std::span<const std::string> parts, std::string_view separator);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);
std::string_view Trim(std::string_view text);

/// Code points of a UTF-8 text; broken bytes give U+FFFD.
std::u32string ToCodePoints(std::string_view text);
std::string FromCodePoints(std::u32string_view text);
/// The one that begins at `at`, which moves on to the next.
char32_t NextCodePoint(std::string_view text, std::size_t& at);

} // namespace Quillmont::Base
