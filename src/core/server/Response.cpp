/*
 * Binds the JSON keys of an answer's error, redirect and system parts to their fields and refuses
 * text that can't be an object.
 */
#include "core/server/Response.h"
#include "base/Text.h"

namespace Quillmont::Core {

void Response::ErrorData::Fields(Base::JsonFields& f) {
    f("code", code)("type", type)("message", message)("meta", meta)("stack", stack);
}

void Response::RedirectData::Fields(Base::JsonFields& f) { f("project", project)("host", host)("pid", pid); }

void Response::SystemData::Fields(Base::JsonFields& f) {
    f("host", host)("pid", pid)("time", time)("generation", generation)("origin", origin);
}

void Response::CheckIsObject(std::string_view text) {
    // Only the first character that is no white space counts: `[1]` is refused here, while a
    // broken `{1` is left to the parser.
    if (!Base::Trim(text).starts_with('{')) throw Base::JsonError("the answer is no JSON object");
}

Base::JsonFields& Response::ReadParts(Base::JsonFields& f) {
    return f("error", error)("redirect", redirect)("system", system);
}

} // namespace Quillmont::Core
