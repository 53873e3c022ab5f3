#pragma once
#include <string>
#include <string_view>

namespace Quillmont::Core {

constexpr std::size_t MAX_QUOTED_SIZE = 64 * 1024;

/// A text as logs and reports may quote it: without the values of session keys, signatures and sign-in data, wherever
/// they stand in an address or in JSON, and no longer than 64 KiB.
std::string QuoteForLog(std::string_view text);

/// Whether an argument of this name is left out; case is ignored.
bool IsSecretName(std::string_view name);

/// The newest whole lines of a log that fit into 64 KiB.
std::string LastLines(const std::string& log);

} // namespace Quillmont::Core
