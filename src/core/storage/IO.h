#pragma once
#include "base/Json.h"
#include <optional>
#include <string>
#include <typeinfo>

namespace Quillmont::Core {

/// Records as bytes that know their type.
class IO {
public:
    template<Base::JsonRecord T>
    static std::string ToByteArray(const T& record) {
        return Base::TypeName(typeid(T)) + '\n' + Base::ToJson(record);
    }
    /// None for no bytes; throws when they hold another type.
    template<Base::JsonRecord T>
    static std::optional<T> FromByteArray(std::string_view bytes) {
        if (bytes.empty()) return std::nullopt;
        const std::size_t end = std::min(bytes.find('\n'), bytes.size());
        if (bytes.substr(0, end) != Base::TypeName(typeid(T)))
            throw Base::Error("invalid cast: the bytes hold a " + std::string(bytes.substr(0, end)));
        return Base::FromJson<T>(bytes.substr(std::min(end + 1, bytes.size())));
    }
};

} // namespace Quillmont::Core
