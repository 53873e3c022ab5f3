/*
 * Turns numbers into text and back, fills text patterns, and handles UTF-8 by code points.
 * FormatList cuts a pattern into fields and asks the chosen FormatArg for its text, which goes by
 * type and style to the number printers above it. Changes of case and comparisons without case
 * decode through NextCodePoint, so they share its view of broken bytes. Nothing is kept between
 * calls. Parsing answers bad input with an empty optional, while a bad pattern or number style
 * throws an Error.
 */
#include "base/Text.h"
#include "base/Error.h"
#include <algorithm>
#include <charconv>
#include <cmath>

namespace Quillmont::Base {
namespace {

template<class T>
std::string Print(T value) {
    // to_chars writes no closing zero, so the text is built from its end pointer.
    char text[64];
    return std::string(text, std::to_chars(text, text + sizeof text, value).ptr);
}

template<class T>
std::string PrintFloating(T value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    const T size = std::abs(value);
    // The limits are cast to T so that a float is compared with the nearest float: 0.0001f still
    // counts as plain. From 1e15 on the exponent form is used, as in "1E+15".
    const bool plain = size == 0 || (size >= T(0.0001) && size < T(1e15));
    char text[64];
    const auto form = plain ? std::chars_format::fixed : std::chars_format::scientific;
    std::string made(text, std::to_chars(text, text + sizeof text, value, form).ptr);
    if (const std::size_t exponent = made.find('e'); exponent != std::string::npos) made[exponent] = 'E';
    return made;
}

/// Digits behind the point, ties to even as the binary value has them.
std::string Fixed(double value, int digits) {
    char text[400]; // room for the largest number and its digits
    // The largest double has 309 digits before the point; with 40 behind it, the point and a sign
    // that makes 351 characters, within the buffer. The clamp on `digits` keeps it so.
    const auto end =
        std::to_chars(text, text + sizeof text, value, std::chars_format::fixed, std::clamp(digits, 0, 40));
    std::string made(text, end.ptr);
    // A small negative number may round to nothing: -0.001 with two digits comes as "-0.00" and
    // leaves as "0.00".
    if (made.find_first_not_of("-0.") == std::string::npos && made[0] == '-') made.erase(0, 1);
    return made;
}

// The width counts digits without the sign, and the zeros go behind it: "-7" with width 3 becomes
// "-007".
std::string PadLeft(std::string text, std::size_t width) {
    const std::size_t sign = !text.empty() && text[0] == '-';
    if (text.size() - sign < width) text.insert(sign, width - (text.size() - sign), '0');
    return text;
}

// Works from the point to the left, so places still to be visited don't shift: "-1234567.50"
// becomes "-1234,567.50", then "-1,234,567.50". The loop stops while three or fewer digits remain,
// so no comma leads the number.
std::string GroupThousands(std::string text) {
    const std::size_t first = text[0] == '-';
    std::size_t at = std::min(text.find('.'), text.size());
    while (at > first + 3) text.insert(at -= 3, 1, ',');
    return text;
}

/// "0.00" and "#.##": the zeros before the point are the least digits, behind it `0` always shows, `#` if needed.
std::string ByPattern(double value, std::string_view style) {
    const std::size_t point = std::min(style.find('.'), style.size());
    const std::string_view fraction = point < style.size() ? style.substr(point + 1) : std::string_view();
    std::string text = Fixed(value, static_cast<int>(fraction.size()));
    // Walks the pattern from its end and drops a zero for each `#` until a `0` or another digit
    // stops it. With "0.##", 1.5 goes from "1.50" to "1.5", and 2 from "2.00" to "2.", whose point
    // the next line takes off.
    for (std::size_t i = fraction.size(); i-- > 0 && fraction[i] == '#' && text.back() == '0';) text.pop_back();
    if (text.back() == '.') text.pop_back();
    std::size_t least = 0;
    for (char c : style.substr(0, point)) least += c == '0';
    const std::size_t dot = std::min(text.find('.'), text.size());
    return PadLeft(text.substr(0, dot), least) + text.substr(dot);
}

// The style must not be empty, as its first letter is read unchecked; FormatArg::Text sees to
// that. A letter without a number means two digits, so "F" works like "F2".
std::string ByStyle(double value, std::string_view style) {
    if (!std::isfinite(value)) return PrintFloating(value);
    const char kind = style[0];
    if (kind == '0' || kind == '#') return ByPattern(value, style);
    const int digits = ParseInt(style.substr(1)).value_or(2);
    if (kind == 'F' || kind == 'f') return Fixed(value, digits);
    if (kind == 'N' || kind == 'n') return GroupThousands(Fixed(value, digits));
    throw Error("unknown number style " + std::string(style));
}

template<class T>
std::string WholeByStyle(T value, std::string_view style) {
    const char kind = style[0];
    const auto width = static_cast<std::size_t>(ParseInt(style.substr(1)).value_or(0));
    if (kind == 'D' || kind == 'd') return PadLeft(Print(value), width);
    if (kind == 'X' || kind == 'x') {
        char text[32];
        // The cast to the unsigned type of the same size shows negative numbers as their bits: a
        // 32-bit -1 gives "FFFFFFFF".
        std::string made(text,
                         std::to_chars(text, text + sizeof text, static_cast<std::make_unsigned_t<T>>(value), 16).ptr);
        return PadLeft(kind == 'X' ? ToUpper(made) : made, width);
    }
    return ByStyle(static_cast<double>(value), style);
}

template<class T>
std::optional<T> ParseWhole(std::string_view text) {
    T value{};
    // from_chars takes no leading plus, so one is removed here. The look at the next character
    // keeps "+-5" from being read as -5.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Both checks are needed: the error covers empty text and overflow, the end pointer covers
    // leftovers such as "12px".
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

/// Letters that stand in pairs, the capital first.
bool IsPaired(char32_t c) {
    return (c >= 0x100 && c <= 0x137 && (c | 1) != 0x131) || (c >= 0x14A && c <= 0x177) || (c >= 0x460 && c <= 0x481) ||
           (c >= 0x48A && c <= 0x4BF) || (c >= 0x4D0 && c <= 0x52F);
}
/// The same, but there the capitals are the odd ones.
bool IsPairedFromOdd(char32_t c) {
    return (c >= 0x139 && c <= 0x148) || (c >= 0x179 && c <= 0x17E) || (c >= 0x4C1 && c <= 0x4CE);
}

char32_t Lower(char32_t c) {
    if (c < 0x80) return c >= U'A' && c <= U'Z' ? c + 32 : c;
    // 0xD7 is the multiplication sign in the middle of the letters; Upper leaves out the division
    // sign 0xF7 likewise.
    if ((c >= 0xC0 && c <= 0xDE && c != 0xD7) || (c >= 0x410 && c <= 0x42F)) return c + 32;
    if (c >= 0x400 && c <= 0x40F) return c + 80;
    if (c == 0x178) return 0xFF;
    if (IsPaired(c)) return c | 1;
    return IsPairedFromOdd(c) ? c + (c & 1) : c;
}

char32_t Upper(char32_t c) {
    if (c < 0x80) return c >= U'a' && c <= U'z' ? c - 32 : c;
    if ((c >= 0xE0 && c <= 0xFE && c != 0xF7) || (c >= 0x430 && c <= 0x44F)) return c - 32;
    if (c >= 0x450 && c <= 0x45F) return c - 80;
    if (c == 0xFF) return 0x178;
    if (IsPaired(c)) return c & ~char32_t{1};
    return IsPairedFromOdd(c) ? c - !(c & 1) : c;
}

void Append(std::string& to, char32_t c) {
    const auto tail = [c](int shift) { return static_cast<char>(0x80 | ((c >> shift) & 0x3F)); };
    if (c < 0x80) to += static_cast<char>(c);
    else if (c < 0x800) to.append({static_cast<char>(0xC0 | (c >> 6)), tail(0)});
    else if (c < 0x10000) to.append({static_cast<char>(0xE0 | (c >> 12)), tail(6), tail(0)});
    else to.append({static_cast<char>(0xF0 | (c >> 18)), tail(12), tail(6), tail(0)});
}

/// Broken bytes stay as they are.
template<char32_t (*Change)(char32_t)>
std::string ChangeLetters(std::string_view text) {
    std::string made;
    made.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t start = at;
        const char32_t c = NextCodePoint(text, at);
        // U+FFFD has no other case, so for broken input the `else` copies the original bytes and
        // not the replacement mark.
        if (const char32_t changed = Change(c); changed != c) Append(made, changed);
        else made += text.substr(start, at - start);
    }
    return made;
}

} // namespace

std::string ToText(std::int64_t value) { return Print(value); }
std::string ToText(std::uint64_t value) { return Print(value); }
std::string ToText(float value) { return PrintFloating(value); }
std::string ToText(double value) { return PrintFloating(value); }

std::string FormatArg::Text(std::string_view style) const {
    return std::visit(
        [style](const auto& value) -> std::string {
            using T = std::decay_t<decltype(value)>;
            // Text and single characters ignore the style; numbers without one print like ToText.
            if constexpr (std::is_same_v<T, std::string_view>) return std::string(value);
            else if constexpr (std::is_same_v<T, char>) return std::string(1, value);
            else if (style.empty()) return ToText(value);
            else if constexpr (std::is_integral_v<T>) return WholeByStyle(value, style);
            else return ByStyle(static_cast<double>(value), style);
        },
        _value);
}

std::string FormatList(std::string_view pattern, std::span<const FormatArg> args) {
    std::string made;
    for (std::size_t at = 0; at < pattern.size(); ++at) {
        const char c = pattern[at];
        // A doubled brace is one literal brace and is checked first, before `{` can open a field.
        // A single `}` outside a field is copied as it is.
        if ((c == '{' || c == '}') && at + 1 < pattern.size() && pattern[at + 1] == c) {
            made += c;
            ++at;
            continue;
        }
        if (c != '{') {
            made += c;
            continue;
        }
        const std::size_t end = pattern.find('}', at);
        if (end == std::string_view::npos) throw Error("unclosed brace in the text pattern: " + std::string(pattern));
        const std::string_view field = pattern.substr(at + 1, end - at - 1);
        // For "{0:0.00}" the field is "0:0.00": index 0 before the colon, style "0.00" behind it.
        const std::size_t colon = std::min(field.find(':'), field.size());
        const std::optional<int> index = ParseInt(field.substr(0, colon));
        if (!index || *index < 0 || static_cast<std::size_t>(*index) >= args.size())
            throw Error("no value for {" + std::string(field) + "} in the text pattern: " + std::string(pattern));
        made += args[static_cast<std::size_t>(*index)].Text(colon < field.size() ? field.substr(colon + 1) : "");
        at = end;
    }
    return made;
}

std::optional<int> ParseInt(std::string_view text) { return ParseWhole<int>(text); }
std::optional<std::int64_t> ParseLong(std::string_view text) { return ParseWhole<std::int64_t>(text); }
std::optional<double> ParseDouble(std::string_view text) {
    const auto value = ParseWhole<double>(text);
    // from_chars also reads "inf" and "nan", which are refused here.
    return value && std::isfinite(*value) ? value : std::nullopt;
}

// `at` must lie inside the text. It moves past the first byte at once and past the rest only when
// the whole sequence is valid, so after a broken start the next call tries the very next byte, and
// loops over the text still move on.
char32_t NextCodePoint(std::string_view text, std::size_t& at) {
    constexpr char32_t BROKEN = 0xFFFD;
    const auto lead = static_cast<unsigned char>(text[at++]);
    if (lead < 0x80) return lead;
    // Counts the bytes that must follow. 0xC0 and 0xC1 could only begin overlong forms, and 0x80
    // to 0xBF can't begin a character, so they give 0.
    const int more = lead >= 0xF0 && lead < 0xF5 ? 3 : lead >= 0xE0 ? 2 : lead >= 0xC2 ? 1 : 0;
    if (more == 0 || lead >= 0xF5) return BROKEN;
    // The mask keeps the payload of the lead byte: for C3 A9 it is 0x1F, which leaves 3, and the
    // next byte makes it 0xE9.
    char32_t code = lead & (0x3F >> more);
    std::size_t next = at;
    for (int i = 0; i < more; ++i, ++next) {
        if (next >= text.size() || (text[next] & 0xC0) != 0x80) return BROKEN;
        code = (code << 6) | (text[next] & 0x3F);
    }
    constexpr char32_t LEAST[] = {0, 0x80, 0x800, 0x10000};
    // Refuses characters written with more bytes than needed, numbers beyond Unicode, and
    // surrogates.
    if (code < LEAST[more] || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) return BROKEN;
    at = next;
    return code;
}

std::u32string ToCodePoints(std::string_view text) {
    std::u32string codes;
    for (std::size_t at = 0; at < text.size();) codes += NextCodePoint(text, at);
    return codes;
}

std::string FromCodePoints(std::u32string_view codes) {
    std::string text;
    for (char32_t c : codes) Append(text, c);
    return text;
}

std::string ToLower(std::string_view text) { return ChangeLetters<Lower>(text); }
std::string ToUpper(std::string_view text) { return ChangeLetters<Upper>(text); }

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    std::size_t atA = 0, atB = 0;
    while (atA < a.size() && atB < b.size())
        if (Lower(NextCodePoint(a, atA)) != Lower(NextCodePoint(b, atB))) return false;
    // Both must have ended, or "ab" would equal "abc".
    return atA == a.size() && atB == b.size();
}

// Gives one part more than there are separators: "a,,b" has an empty part in the middle, and an
// empty text gives one empty part.
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (std::size_t at = 0;;) {
        const std::size_t end = text.find(separator, at);
        parts.emplace_back(text.substr(at, end - at));
        if (end == std::string_view::npos) return parts;
        at = end + 1;
    }
}

std::string Join(std::span<const std::string> parts, std::string_view separator) {
    std::string made;
    for (const std::string& part : parts) {
        // Compares addresses, not contents, so a later part with the same text as the first still
        // gets its separator.
        if (&part != parts.data()) made += separator;
        made += part;
    }
    return made;
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
    // An empty `what` would be found at the same place again and again, and the loop would not
    // end.
    if (what.empty()) return std::string(text);
    std::string made;
    for (std::size_t at = 0;;) {
        const std::size_t found = text.find(what, at);
        made += text.substr(at, found - at);
        if (found == std::string_view::npos) return made;
        made += with;
        // Goes on behind the match, so inserted text is not searched: "aaa" with "aa" replaced by
        // "a" gives "aa".
        at = found + what.size();
    }
}

// The result is a view into the caller's text and must not outlive it.
std::string_view Trim(std::string_view text) {
    constexpr std::string_view BLANK = " \t\r\n\f\v";
    const std::size_t first = text.find_first_not_of(BLANK);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(BLANK) - first + 1);
}

} // namespace Quillmont::Base
