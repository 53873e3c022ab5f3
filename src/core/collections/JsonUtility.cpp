/*
 * Both templates of the header parse through here before they fill a record, so an error in a
 * field of well-formed JSON is not logged here.
 */
#include "core/collections/JsonUtility.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Text.h"
#include "core/logging/LogText.h"

namespace Quillmont::Core {
Base::Json JsonUtility::Parse(std::string_view text, const std::type_info& type) {
    try {
        return Base::Json::Parse(text);
    } catch (const Base::JsonError&) {
        Base::Log::Error(
            Base::Format("Error parsing JSON: type:[{0}] source JSON:[{1}]", Base::TypeName(type), QuoteForLog(text)));
        throw;
    }
}

} // namespace Quillmont::Core
