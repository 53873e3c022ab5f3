#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quillmont::Server {

std::string Unescape(std::string_view text); ///< of an address or a form

/// What a request's address says:
/// `/PROJECT-PLATFORM[/PROCESS]/METHOD?format=...&ARGUMENTS&origin=...&authvars=...&sig=...`
struct Question {
    /// None for an address of another kind.
    static std::optional<Question> Read(const std::string& target);
    /// Whether whoever sent it knows the key.
    bool IsSignedWith(const std::string& key) const;

    const std::string& Argument(const std::string& name) const; ///< empty when it is not there
    std::string Identity(std::string_view member) const;        ///< "platformId" or "locale" of whoever asks

    std::string platform, pid, method;
    std::string format, authvars, signature; ///< the first two as they stand in the address
    std::vector<std::pair<std::string, std::string>> arguments;
};

} // namespace Quillmont::Server
