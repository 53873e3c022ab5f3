#pragma once
#include "base/Error.h"
#include "base/Json.h"
#include <optional>
#include <typeinfo>

namespace Quillmont::Core::IO {

/// A record as bytes that tell its type.
template<Base::JsonRecord T>
std::string ToByteArray(const T& record) {
    Base::Json json, value;
    Base::JsonFields::WriteJson(value, record);
    json.Set("type", Base::TypeName(typeid(T)));
    json.Set("value", std::move(value));
    return json.Write();
}

/// Nothing for no bytes. Throws when the bytes hold another type of record, or none.
template<Base::JsonRecord T>
std::optional<T> FromByteArray(std::string_view bytes) {
    if (bytes.empty()) return std::nullopt;
    const Base::Json json = Base::Json::Parse(bytes);
    const std::string &type = json["type"].AsText(), wanted = Base::TypeName(typeid(T));
    if (type != wanted) throw Base::Error("invalid cast from " + type + " to " + wanted);
    T record{};
    Base::JsonFields::ReadJson(json["value"], record);
    return record;
}

} // namespace Quillmont::Core::IO
