/*
 * Prepares text for logs and reports by masking secret values and limiting size. QuoteForLog walks
 * the text name by name; when IsSecretName knows a name and a '=' or ':' follows, ValueEnd tells
 * how much to replace with "***". It needs no valid JSON or address, since it looks only at names,
 * signs and separators.
 */
#include "core/logging/LogText.h"
#include "base/Text.h"
#include <algorithm>

namespace Quillmont::Core {
namespace {

/// Names of arguments and members, in lower case, whose values are nobody else's business.
constexpr std::string_view SECRET_NAMES[] = {"authvars",   "sig",        "sessionid",    "session_key",   "sessionkey",
                                             "serverkey",  "viewer_id",  "token",        "access_token",  "accesstoken",
                                             "auth_token", "authtoken",  "id_token",     "identitytoken", "password",
                                             "secret",     "platformid", "refresh_token"};

bool IsNameLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
}

std::size_t Skip(std::string_view text, std::size_t at, std::string_view letters) {
    return std::min(text.find_first_not_of(letters, at), text.size());
}

/// Where the value that begins at `at` ends: behind its quotes or braces, or before the next separator.
std::size_t ValueEnd(std::string_view text, std::size_t at) {
    const std::size_t begin = Skip(text, at, "\\");
    if (begin < text.size() && text[begin] == '"') {
        // With escaped quotes around it, the value stands in a JSON text inside another one.
        const std::string quote(text.substr(at, begin + 1 - at));
        // A plain quote behind a backslash belongs to the value: "a\"b" ends at the last quote. If
        // the value opened with \" instead, the next \" closes it. With no closing quote, it runs
        // to the end of the text.
        for (std::size_t end = begin + 1; (end = text.find(quote, end)) != text.npos; end += quote.size())
            if (at != begin || text[end - 1] != '\\') return end + quote.size();
        return text.size();
    }
    // Both kinds of bracket share one depth: {"a":[1]} goes 1, 2, 1, 0 and ends behind the last
    // brace.
    if (at < text.size() && (text[at] == '{' || text[at] == '[')) {
        int depth = 0;
        for (std::size_t end = at; end < text.size(); ++end) {
            depth += text[end] == '{' || text[end] == '[';
            depth -= text[end] == '}' || text[end] == ']';
            if (depth == 0) return end + 1;
        }
        return text.size();
    }
    return std::min(text.find_first_of("&,;}] \t\r\n\"\\", at), text.size());
}

/// Where a text may be cut at or before `at` without cutting a letter.
std::size_t LetterStart(std::string_view text, std::size_t at) {
    while (at > 0 && at < text.size() && (text[at] & 0xC0) == 0x80) --at;
    return at;
}

} // namespace

bool IsSecretName(std::string_view name) {
    return std::ranges::any_of(SECRET_NAMES, [name](std::string_view secret) {
        // Only the given name is folded, so entries in the list must be lower case. Whole names
        // are compared: "Token" matches, "tokens" does not.
        return std::ranges::equal(name, secret, {}, [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    });
}

std::string QuoteForLog(std::string_view text) {
    const bool isTooLong = text.size() > MAX_QUOTED_SIZE;
    if (isTooLong) text = text.substr(0, LetterStart(text, MAX_QUOTED_SIZE));
    std::string quoted;
    quoted.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        if (!IsNameLetter(text[at])) {
            quoted += text[at++];
            continue;
        }
        std::size_t end = at;
        while (end < text.size() && IsNameLetter(text[end])) ++end;
        const std::string_view name = text.substr(at, end - at);
        quoted += name;
        at = end;
        if (!IsSecretName(name)) continue;
        // Passes a closing quote, escaped or not, between name and sign. So token=abc&x=1 becomes
        // token=***&x=1, and "token":"abc" becomes "token":***.
        const std::size_t sign = Skip(text, at, "\\\" ");
        if (sign >= text.size() || (text[sign] != '=' && text[sign] != ':')) continue;
        const std::size_t value = Skip(text, sign + 1, " ");
        quoted += text.substr(at, value - at);
        quoted += "***";
        at = ValueEnd(text, value);
    }
    if (isTooLong) quoted += "...";
    return quoted;
}

std::string LastLines(const std::string& log) {
    if (log.size() <= MAX_QUOTED_SIZE) return log;
    // The search begins one byte before the last 64 KiB: if that byte is a line break, the line
    // after it fits whole and is kept. With no break at all, the cut falls inside the line.
    const std::size_t line = log.find('\n', log.size() - MAX_QUOTED_SIZE - 1);
    return line == std::string::npos ? log.substr(log.size() - MAX_QUOTED_SIZE) : log.substr(line + 1);
}

} // namespace Quillmont::Core
