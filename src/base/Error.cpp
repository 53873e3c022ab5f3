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

std::vector<void*> Capture(std::size_t skip) {
    void* frames[MAX_FRAMES];
    const auto count = static_cast<std::size_t>(backtrace(frames, MAX_FRAMES));
    return count <= skip ? std::vector<void*>() : std::vector<void*>(frames + skip, frames + count);
}

std::string FrameName(void* address) {
    Dl_info info;
    if (!dladdr(address, &info) || !info.dli_sname) {
        char text[32];
        std::snprintf(text, sizeof text, "%p", address);
        return text;
    }
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status),
                                                      std::free);
    return name ? name.get() : info.dli_sname;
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

} // namespace Quillmont::Base
