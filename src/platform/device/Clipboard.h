#pragma once
#include <string>

namespace Quillmont::Platform::Clipboard {

/// What was copied last, here or elsewhere; empty without a window. `Outside` writes there.
std::string Text();

} // namespace Quillmont::Platform::Clipboard
