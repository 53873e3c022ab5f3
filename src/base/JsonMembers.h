#pragma once
#include "base/Json.h"
#include <functional>

namespace Quillmont::Base {

/// Reads an object and hands over one member after another, so that a big document never lies in memory as a whole.
/// Throws JsonError as `Json::Parse` does; what stood before the fault has been handed over by then.
void ParseJsonMembers(std::string_view text, const std::function<void(const std::string& key, Json value)>& onMember);

} // namespace Quillmont::Base
