/*
 * Logs a step's time and, given an earlier stamp, the time passed since it. Each logged stamp is
 * kept as the one LogStampSinceLast measures from.
 */
#include "core/util/PerfDebugUtil.h"
#include "base/Log.h"
#include "base/Text.h"
#include "platform/loop/Time.h"

namespace Quillmont::Core {

PerfStamp PerfDebugUtil::LogStamp([[maybe_unused]] std::string_view tag, [[maybe_unused]] std::string_view color,
                                  [[maybe_unused]] const PerfStamp& earlier) {
    if constexpr (ENABLED) {
        PerfStamp stamp{static_cast<float>(Platform::Time::RealNow()), std::string(tag)};
        std::string line = Base::Format("[{0:0.000}s] {1}", stamp.time, tag);
        // An empty tag means there is no earlier stamp. Stamps at 2 s and 3.5 s add "+1.500s
        // since" and the earlier tag.
        if (!earlier.tag.empty())
            line += Base::Format(" +{0:0.000}s since {1}", stamp.time - earlier.time, earlier.tag);
        Base::Log::Info(HTML_ENABLED ? Base::Format("<color=#{0}>{1}</color>", color, line) : line);
        // Stored last, because `earlier` may refer to _lastStamp itself.
        return _lastStamp = std::move(stamp);
    } else {
        return {};
    }
}

PerfStamp PerfDebugUtil::LogStampSinceLast(std::string_view tag, std::string_view color) {
    return LogStamp(tag, color, _lastStamp);
}

} // namespace Quillmont::Core
