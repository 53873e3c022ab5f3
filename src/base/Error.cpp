/*
 * Records call stacks as raw addresses and turns them into readable lines on demand. Capture runs
 * when an error is made, while Describe, FrameName and Demangle do the slower naming work only
 * when text is asked for.
 */
#include "base/Error.h"
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <memory>

namespace Quillmont::Base {
namespace {

constexpr int MAX_FRAMES = 48;

// Drops the innermost `skip` frames: of 10 captured with a skip of 2, the last 8 stay. A stack no
// deeper than the skip gives an empty list.
std::vector<void*> Capture(std::size_t skip) {
    void* frames[MAX_FRAMES];
    const auto count = static_cast<std::size_t>(backtrace(frames, MAX_FRAMES));
    return count <= skip ? std::vector<void*>() : std::vector<void*>(frames + skip, frames + count);
}

std::string Demangle(const char* symbol) {
    int status = 0;
    // The demangler allocates with malloc, hence free as the deleter. It gives null for a name it
    // cannot read, which is then returned unchanged.
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(symbol, nullptr, nullptr, &status),
                                                      std::free);
    return name ? name.get() : symbol;
}

/// A function without a public name is given by its place in the program, which addr2line understands.
std::string FrameName(void* address) {
    Dl_info info{};
    if (!dladdr(address, &info) || !info.dli_fname) return "?";
    if (info.dli_sname) return Demangle(info.dli_sname);
    char text[32];
    std::snprintf(text, sizeof text, "+0x%zx",
                  static_cast<std::size_t>(static_cast<char*>(address) - static_cast<char*>(info.dli_fbase)));
    const std::string file = info.dli_fname;
    // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole name is kept.
    return file.substr(file.rfind('/') + 1) + text;
}

std::string Describe(const std::vector<void*>& stack) {
    std::string text;
    for (void* address : stack) text += "  at " + FrameName(address) + "\n";
    return text;
}

} // namespace

Error::Error(std::string message) : _message(std::move(message)), _stack(Capture(2)) {}

std::string Error::StackTrace() const { return Describe(_stack); }

std::string CurrentStackTrace() { return Describe(Capture(2)); }

std::string TypeName(const std::type_info& type) { return Demangle(type.name()); }

} // namespace Quillmont::Base
