#pragma once
#include "base/Callback.h"
#include <string>

namespace Quillmont::Core {

/// Files that the server hands out to everybody.
class StaticContentUtil {
public:
    /// `subUrl` lies below the static address of the session. Answers once: the text, or null after any failure.
    static void LoadTextAsync(const std::string& subUrl, Base::Action<const std::string*> onDone, float timeOut);
};

} // namespace Quillmont::Core
