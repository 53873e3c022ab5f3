#pragma once
#include "base/Text.h"
#include <exception>

namespace Quillmont::Core {

/// How a line is to stand out.
struct GltStyle {
    std::string textColorCode;
    bool bold = false;
    std::string extraText;
};

/// The game's way to the log: each line tells the seconds since the start.
class Debug {
public:
    static bool IsDebugBuild();
    /// Stops here for a debugger; without one the game runs on.
    static void Break();

    static void Log(std::string_view message);
    static void LogWarning(std::string_view message);
    static void LogError(std::string_view message);
    template<class... Args>
    static void LogFormat(std::string_view format, const Args&... args) {
        Log(Base::Format(format, args...));
    }
    template<class... Args>
    static void LogWarningFormat(std::string_view format, const Args&... args) {
        LogWarning(Base::Format(format, args...));
    }
    template<class... Args>
    static void LogErrorFormat(std::string_view format, const Args&... args) {
        LogError(Base::Format(format, args...));
    }
    static void LogException(const std::exception& failure);
    /// Without the time.
    static void LogGlt(std::string_view message, const GltStyle& style = {});
};

} // namespace Quillmont::Core
