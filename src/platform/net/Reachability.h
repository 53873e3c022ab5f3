#pragma once
#include "base/Event.h"
#include <optional>
#include <string>

namespace Quillmont::Platform {

enum class EReachability { None, Cellular, Local };

/// Whether and how the device is connected. It is looked up at most once a second, when somebody asks or listens.
class Reachability {
public:
    static EReachability Kind();
    static bool IsAvailable() { return Kind() != EReachability::None; }
    /// Takes the place of what the device says, until it is set to none: for tests and for playing offline.
    static void SetForced(std::optional<EReachability> kind);
    /// Heard when a look shows another kind than the last one.
    static Base::Event<EReachability>& OnChanged();
};

} // namespace Quillmont::Platform
