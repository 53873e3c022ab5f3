#pragma once
#include "base/Error.h"
#include <concepts>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Quillmont::Base {

class JsonError : public Error {
public:
    using Error::Error;
};

/// One JSON value of any kind, for data without a record type. Objects keep the order of their keys.
/// Reading through a value of another kind gives the fallback, never an error.
class Json {
public:
    enum class EKind : std::uint8_t { Null, Bool, Int, Double, Text, Array, Object };
    using Member = std::pair<std::string, Json>;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : _kind(EKind::Bool), _int(value) {}
    Json(std::integral auto value) : _kind(EKind::Int), _int(static_cast<std::int64_t>(value)) {}
    Json(double value) : _kind(EKind::Double), _double(value) {}
    Json(std::string value) : _kind(EKind::Text), _text(std::move(value)) {}
    Json(std::string_view value) : Json(std::string(value)) {}
    Json(const char* value) : Json(std::string(value)) {}
    static Json Array() { return Json(EKind::Array); }
    static Json Object() { return Json(EKind::Object); }

    /// Throws JsonError with the place of the fault.
    static Json Parse(std::string_view text);
    static std::optional<Json> TryParse(std::string_view text);
    /// Compact; keys in their order.
    std::string Write() const;
    /// Indented by two, for people.
    std::string WritePretty() const;

    EKind Kind() const { return _kind; }
    bool IsNull() const { return _kind == EKind::Null; }
    bool IsNumber() const { return _kind == EKind::Int || _kind == EKind::Double; }
    bool IsText() const { return _kind == EKind::Text; }
    bool IsArray() const { return _kind == EKind::Array; }
    bool IsObject() const { return _kind == EKind::Object; }

    bool AsBool(bool fallback = false) const;
    std::int64_t AsInt(std::int64_t fallback = 0) const;
    double AsDouble(double fallback = 0) const;
    const std::string& AsText() const;                       ///< empty for other kinds
    std::string AsText(std::string_view fallback) const;

    std::vector<Json>& Items() { return _items; }            ///< of an array
    const std::vector<Json>& Items() const { return _items; }
    std::vector<Member>& Members() { return _members; }      ///< of an object
    const std::vector<Member>& Members() const { return _members; }

    /// The member's value, or a null value when there is none.
    const Json& operator[](std::string_view key) const;
    const Json& operator[](std::size_t index) const;
    const Json* Find(std::string_view key) const;
    bool Has(std::string_view key) const { return Find(key) != nullptr; }
    Json& Set(std::string_view key, Json value);
    bool Remove(std::string_view key);
    void Add(Json value) { _items.push_back(std::move(value)); }

    bool operator==(const Json& other) const;

private:
    explicit Json(EKind kind) : _kind(kind) {}

    EKind _kind = EKind::Null;
    std::int64_t _int = 0;
    double _double = 0;
    std::string _text;
    std::vector<Json> _items;
    std::vector<Member> _members;
};

class JsonFields;

/// A record lists its fields once, in a .cpp file, for reading and writing alike:
///     void TurnData::Fields(Base::JsonFields& f) { f("count", count)("bonus", bonus); }
/// An absent key leaves the field as a fresh record has it. Unknown keys are ignored; a record that must write them
/// back calls `f.Rest(raw)` last, with a Json field that keeps them.
template<class T>
concept JsonRecord = requires(T& record, JsonFields& fields) { record.Fields(fields); };

class JsonFields {
public:
    static JsonFields Reader(const Json& from) { return JsonFields(&from, nullptr); }
    static JsonFields Writer(Json& to) { return JsonFields(nullptr, &to); }

    bool IsReading() const { return _from != nullptr; }

    template<class T>
    JsonFields& operator()(std::string_view key, T& field) {
        if (_from) {
            if (const Json* value = _from->Find(key)) ReadJson(*value, field);
        } else {
            Json value;
            if (WriteJson(value, field)) _to->Set(key, std::move(value));
        }
        _known.push_back(key);
        return *this;
    }
    JsonFields& Rest(Json& raw);

    static void ReadJson(const Json& from, bool& to);
    static void ReadJson(const Json& from, int& to);
    static void ReadJson(const Json& from, std::int64_t& to);
    static void ReadJson(const Json& from, float& to);
    static void ReadJson(const Json& from, double& to);
    static void ReadJson(const Json& from, std::string& to);
    static void ReadJson(const Json& from, Json& to) { to = from; }
    template<class T>
        requires std::is_enum_v<T>
    static void ReadJson(const Json& from, T& to) {
        int number = static_cast<int>(to);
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
    static void ReadJson(const Json& from, std::vector<T>& to) {
        to.clear();
        to.reserve(from.Items().size());
        for (const Json& item : from.Items()) {
            T value{};
            ReadJson(item, value);
            to.push_back(std::move(value));
        }
    }
    template<class T>
    static void ReadJson(const Json& from, std::map<std::string, T>& to) {
        to.clear();
        for (const auto& [key, item] : from.Members()) ReadJson(item, to[key]);
    }

    /// Answer whether the key is to be written at all: an empty optional is not.
    template<class T>
        requires(std::is_arithmetic_v<T>)
    static bool WriteJson(Json& to, const T& from) {
        if constexpr (std::is_same_v<T, float>) to = FromFloat(from);
        else to = Json(from);
        return true;
    }
    static bool WriteJson(Json& to, const std::string& from) {
        to = Json(from);
        return true;
    }
    static bool WriteJson(Json& to, const Json& from) {
        to = from;
        return true;
    }
    template<class T>
        requires std::is_enum_v<T>
    static bool WriteJson(Json& to, const T& from) {
        to = Json(static_cast<int>(from));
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
    static bool WriteJson(Json& to, const std::vector<T>& from) {
        to = Json::Array();
        for (const T& item : from) {
            Json value;
            WriteJson(value, item);
            to.Add(std::move(value));
        }
        return true;
    }
    template<class T>
    static bool WriteJson(Json& to, const std::map<std::string, T>& from) {
        to = Json::Object();
        for (const auto& [key, item] : from) {
            Json value;
            if (WriteJson(value, item)) to.Set(key, std::move(value));
        }
        return true;
    }

private:
    JsonFields(const Json* from, Json* to) : _from(from), _to(to) {}
    static Json FromFloat(float value); ///< with the shortest digits that read back as the same float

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
