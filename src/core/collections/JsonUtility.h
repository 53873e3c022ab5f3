#pragma once
#include "base/Json.h"
#include <string>
#include <typeinfo>

namespace Quillmont::Core {

/// Turns JSON texts into records, and logs the type and the text of those that are none before it passes the error on.
class JsonUtility {
public:
    template<class T>
    static T FromJson(std::string_view text) {
        T record{};
        Base::JsonFields::ReadJson(Parse(text, typeid(T)), record);
        return record;
    }
    /// For a fresh record that can't be moved.
    template<class T>
    static void FromJsonInto(std::string_view text, T& record) {
        const Base::Json json = Parse(text, typeid(T));
        Base::JsonFields fields = Base::JsonFields::Reader(json);
        record.Fields(fields);
    }

private:
    static Base::Json Parse(std::string_view text, const std::type_info& type);
};

} // namespace Quillmont::Core
