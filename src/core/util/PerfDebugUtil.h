#pragma once
#include <string>
#include <string_view>

namespace Quillmont::Core {

struct PerfStamp {
    float time = 0; ///< seconds since the start of the application
    std::string tag;
};

/// Logs how long steps take. Switched off in what players get: nothing is logged then, and every stamp is empty.
class PerfDebugUtil {
public:
    static constexpr bool ENABLED = false;
    static constexpr bool HTML_ENABLED = false; ///< colours the lines for viewers that know tags

    /// With an earlier stamp the line tells the time since then.
    static PerfStamp LogStamp(std::string_view tag, std::string_view color, const PerfStamp& earlier = {});
    static PerfStamp LogStampSinceLast(std::string_view tag, std::string_view color);

private:
    inline static PerfStamp _lastStamp;
};

} // namespace Quillmont::Core
