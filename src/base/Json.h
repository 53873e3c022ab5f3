#pragma once
#include "base/Error.h"
#include "base/OrderedMap.h"
#include <array>
#include <concepts>
#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace Quillmont::Base {

class JsonError : public Error {
public:
    using Error::Error;
};

/// One JSON value of any kind, for data without a record type. Objects keep the order of their keys; of two equal keys
/// the later counts. Reading through a value of another kind gives the fallback, never an error.
class Json {
public:
    enum class EKind : std::uint8_t { Null, Bool, Int, Double, Text, Array, Object };
    using Member = std::pair<std::string, Json>;

    // All of it stands in the .cpp file: most files of the game read this header, and few make values.
    Json();
    Json(const Json& other);
    Json(Json&& other) noexcept;
    Json& operator=(const Json& other);
    Json& operator=(Json&& other) noexcept;
    ~Json();

    Json(std::nullptr_t) : Json() {}
    Json(std::same_as<bool> auto value) : Json(Bool{value}) {}
    template<std::integral T>
    requires(!std::same_as<T, bool>) Json(T value) : Json(Whole{static_cast<std::int64_t>(value), value > 0}) {}
    Json(float value); ///< with the shortest digits that read back as the same float
    Json(double value);
    Json(std::string value);
    Json(std::string_view value);
    Json(const char* value);
    static Json Array();
    static Json Object();

    /// Throws JsonError with the place of the fault.
    static Json Parse(std::string_view text);
    static std::optional<Json> TryParse(std::string_view text);
    /// Compact; keys in their order.
    std::string Write() const;
    /// Indented by two, for people.
    std::string WritePretty() const;

    EKind Kind() const { return static_cast<EKind>(_value.index()); }
    bool IsNull() const { return Kind() == EKind::Null; }
    bool IsNumber() const { return Kind() == EKind::Int || Kind() == EKind::Double; }
    bool IsText() const { return Kind() == EKind::Text; }
    bool IsArray() const { return Kind() == EKind::Array; }
    bool IsObject() const { return Kind() == EKind::Object; }

    bool AsBool(bool fallback = false) const;
    std::int64_t AsInt(std::int64_t fallback = 0) const;
    double AsDouble(double fallback = 0) const;
    const std::string& AsText() const; ///< empty for other kinds
    std::string AsText(std::string_view fallback) const;

    /// The items of an array and the members of an object; an empty list for other kinds.
    std::vector<Json>& Items();
    const std::vector<Json>& Items() const;
    std::vector<Member>& Members();
    const std::vector<Member>& Members() const;

    /// The member's value, or a null value when there is none.
    const Json& operator[](std::string_view key) const;
    const Json& operator[](std::size_t index) const;
    const Json* Find(std::string_view key) const;
    bool Has(std::string_view key) const { return Find(key) != nullptr; }
    /// Set makes an object and Add an array of a null value; other kinds refuse with JsonError.
    Json& Set(std::string_view key, Json value);
    Json& Add(Json value);
    bool Remove(std::string_view key);

    /// Numbers compare by value, objects by members and their order.
    bool operator==(const Json& other) const;

private:
    /// In the order of EKind.
    using Value =
        std::variant<std::monostate, bool, std::int64_t, double, std::string, std::vector<Json>, std::vector<Member>>;
    struct Bool {
        bool value;
    };
    struct Whole {
        std::int64_t value;
        bool isPositive; ///< a negative value then is a number too big for it
    };
    explicit Json(Bool value);
    explicit Json(Whole value);
    explicit Json(Value value);

    Value _value;
};

class JsonFields;

/// A record lists its fields once, in a .cpp file, for reading and writing alike:
///     void TurnData::Fields(Base::JsonFields& f) { f("count", count)("bonus", bonus); }
/// An absent key leaves the field as a fresh record has it, and so does a null for a number; an empty optional is not
/// written, so it must start empty. Unknown keys are ignored; a record that must write them back calls `f.Rest(raw)`
/// last, with a Json field that keeps them.
template<class T>
concept JsonRecord = requires(T& record, JsonFields& fields) {
    record.Fields(fields);
};

template<class T>
concept JsonKey = std::same_as<T, std::string> || std::integral<T> || std::is_enum_v<T>;

class JsonFields {
public:
    static JsonFields Reader(const Json& from) { return JsonFields(&from, nullptr); }
    static JsonFields Writer(Json& to) { return JsonFields(nullptr, &to); }

    bool IsReading() const { return _from != nullptr; }

    template<class T>
    JsonFields& operator()(std::string_view key, T& field) {
        if (_from) {
            if (const Json* value = _from->Find(key)) ReadJson(*value, field);
            _known.push_back(key);
        } else {
            Json value;
            if (WriteJson(value, field)) _to->Members().emplace_back(key, std::move(value));
        }
        return *this;
    }
    JsonFields& Rest(Json& raw);

    static void ReadJson(const Json& from, bool& to) { to = from.AsBool(to); }
    static void ReadJson(const Json& from, float& to) { to = static_cast<float>(from.AsDouble(to)); }
    static void ReadJson(const Json& from, double& to) { to = from.AsDouble(to); }
    static void ReadJson(const Json& from, std::string& to);
    static void ReadJson(const Json& from, Json& to) { to = from; }
    /// Numbers beyond the limits of the field become the limit.
    template<std::integral T>
    static void ReadJson(const Json& from, T& to) {
        using Limits = std::numeric_limits<T>;
        const std::int64_t value = from.AsInt(static_cast<std::int64_t>(to));
        to = std::cmp_less(value, Limits::min())      ? Limits::min()
             : std::cmp_greater(value, Limits::max()) ? Limits::max()
                                                      : static_cast<T>(value);
    }
    template<class T>
    requires std::is_enum_v<T>
    static void ReadJson(const Json& from, T& to) {
        auto number = static_cast<std::underlying_type_t<T>>(to);
        ReadJson(from, number);
        to = static_cast<T>(number);
    }
    template<JsonRecord T>
    static void ReadJson(const Json& from, T& to) {
        to = T();
        if (!from.IsObject()) return;
        JsonFields fields = Reader(from);
        to.Fields(fields);
    }
    template<class T>
    static void ReadJson(const Json& from, std::optional<T>& to) {
        to.reset();
        if (!from.IsNull()) ReadJson(from, to.emplace());
    }
    template<class T>
    static void ReadJson(const Json& from, std::unique_ptr<T>& to) {
        to.reset();
        if (!from.IsNull()) ReadJson(from, *(to = std::make_unique<T>()));
    }
    template<class T>
    static void ReadJson(const Json& from, std::vector<T>& to) {
        to.clear();
        to.reserve(from.Items().size());
        for (const Json& item : from.Items()) {
            T value{};
            ReadJson(item, value);
            to.push_back(std::move(value));
        }
    }
    template<class T, std::size_t SIZE>
    static void ReadJson(const Json& from, std::array<T, SIZE>& to) {
        to = {};
        for (std::size_t i = 0; i < SIZE && i < from.Items().size(); ++i) ReadJson(from.Items()[i], to[i]);
    }
    template<JsonKey Key, class T>
    static void ReadJson(const Json& from, std::map<Key, T>& to) {
        to.clear();
        ReadMembers<Key>(from, to);
    }
    template<JsonKey Key, class T, class Hash>
    static void ReadJson(const Json& from, OrderedMap<Key, T, Hash>& to) {
        to.Clear();
        ReadMembers<Key>(from, to);
    }

    /// Answer whether the key is to be written at all: an empty optional is not.
    template<class T>
    requires(std::is_arithmetic_v<T> || std::same_as<T, std::string> ||
             std::same_as<T, Json>) static bool WriteJson(Json& to, const T& from) {
        to = Json(from);
        return true;
    }
    template<class T>
    requires std::is_enum_v<T>
    static bool WriteJson(Json& to, const T& from) {
        to = Json(static_cast<std::underlying_type_t<T>>(from));
        return true;
    }
    template<JsonRecord T>
    static bool WriteJson(Json& to, const T& from) {
        to = Json::Object();
        JsonFields fields = Writer(to);
        const_cast<T&>(from).Fields(fields);
        return true;
    }
    template<class T>
    static bool WriteJson(Json& to, const std::optional<T>& from) {
        return from && WriteJson(to, *from);
    }
    template<class T>
    static bool WriteJson(Json& to, const std::unique_ptr<T>& from) {
        return from && WriteJson(to, *from);
    }
    template<class T>
    static bool WriteJson(Json& to, const std::vector<T>& from) {
        return WriteItems<T>(to, from);
    }
    template<class T, std::size_t SIZE>
    static bool WriteJson(Json& to, const std::array<T, SIZE>& from) {
        return WriteItems<T>(to, from);
    }
    template<JsonKey Key, class T>
    static bool WriteJson(Json& to, const std::map<Key, T>& from) {
        return WriteMembers(to, from);
    }
    template<JsonKey Key, class T, class Hash>
    static bool WriteJson(Json& to, const OrderedMap<Key, T, Hash>& from) {
        return WriteMembers(to, from);
    }

private:
    JsonFields(const Json* from, Json* to) : _from(from), _to(to) {}

    template<class T, class List>
    static bool WriteItems(Json& to, const List& from) {
        to = Json::Array();
        to.Items().reserve(from.size());
        for (const T& item : from) WriteJson(to.Add(nullptr), item);
        return true;
    }
    template<class Map>
    static bool WriteMembers(Json& to, const Map& from) {
        to = Json::Object();
        for (const auto& [key, item] : from) {
            Json value;
            if (WriteJson(value, item)) to.Members().emplace_back(KeyText(key), std::move(value));
        }
        return true;
    }
    /// Keys that are no number where one is needed are left out.
    template<class Key, class Map>
    static void ReadMembers(const Json& from, Map& to) {
        for (const auto& [text, item] : from.Members()) {
            if constexpr (std::same_as<Key, std::string>) ReadJson(item, to[text]);
            else if (const auto number = KeyNumber(text)) ReadJson(item, to[static_cast<Key>(*number)]);
        }
    }
    static const std::string& KeyText(const std::string& key) { return key; }
    template<class Key>
    static std::string KeyText(const Key& key) {
        return NumberText(static_cast<std::int64_t>(key));
    }
    static std::string NumberText(std::int64_t key);
    static std::optional<std::int64_t> KeyNumber(std::string_view key);

    const Json* _from;
    Json* _to;
    std::vector<std::string_view> _known;
};

template<class T>
std::string ToJson(const T& value) {
    Json json;
    JsonFields::WriteJson(json, value);
    return json.Write();
}

/// Throws JsonError when the text is no JSON.
template<class T>
T FromJson(std::string_view text) {
    T value{};
    JsonFields::ReadJson(Json::Parse(text), value);
    return value;
}

} // namespace Quillmont::Base
