#pragma once
#include "base/Json.h"

namespace Quillmont::Server {

/// What the windows of the session say, which may open before the game has texts of its own. In English for languages
/// that nobody has written yet.
Base::Json WindowTexts(const std::string& locale);

} // namespace Quillmont::Server
