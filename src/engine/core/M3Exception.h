#pragma once
#include "base/Error.h"
#include <functional>
#include <string>
#include <string_view>

namespace Quillmont::Match3Core {

/// How an error names who raised it: a mech or the hub by its SenderTitle, a text as it is, others by their text.
template<class Sender>
std::string GetSenderTitle(const Sender& sender) {
    if constexpr (std::is_convertible_v<const Sender&, std::string_view>) return std::string(std::string_view(sender));
    else if constexpr (requires { sender.SenderTitle(); }) return std::string(sender.SenderTitle());
    else return sender.Text();
}

/// The engine's error. The first of the process logs the level, the details and the replay; every later one is the
/// plain error "M3 Subsequent error!", thrown while it is made, so that what follows from a fault is told from it.
class M3Exception : public Base::Error {
public:
    template<class Sender>
    M3Exception(const Sender& sender, std::string_view message, std::string_view details = {}, int code = 0)
        : M3Exception(GetFullMessage(GetSenderTitle(sender), message, details), code) {}

    const int code;

    /// What the first error logs about the level and the round being played; main thread only.
    struct Context {
        std::string currentLevelInfo;
        std::function<std::string()> getEncodedReplay;
    };
    static Context& CurrentContext();
    /// Makes the next error the first one again: for tests and for tools that go on after an error.
    static void ResetFirstError();

private:
    M3Exception(std::string fullMessage, int errorCode) : Error(std::move(fullMessage)), code(errorCode) {}
    static std::string GetFullMessage(const std::string& senderTitle, std::string_view message,
                                      std::string_view details);
};

} // namespace Quillmont::Match3Core
