/*
 * Reads JSON text into a tree of Json values, converts between kinds and writes the tree back as
 * text. The parser drives Builder, which keeps the containers still open on a stack and hands each
 * finished value to its parent, or to a callback for members of the root. Objects are lists of
 * members in order of arrival, so duplicate keys can coexist and lookups take the last. Reading a
 * value as the wrong kind gives a fallback or an empty result, while Set and Add throw on the
 * wrong kind.
 */
#include "base/Json.h"
#include "base/JsonMembers.h"
#include "base/Text.h"
#include <algorithm>
#include <cmath>
#include <limits>
#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

namespace Quillmont::Base {
namespace {

constexpr std::size_t MAX_DEPTH = 200; ///< deeper documents are refused, so that walking one cannot exhaust the stack

/// Builds the value tree from the parser's calls.
class Builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
public:
    Json root;
    /// When set, it gets the members of the root, which stays empty.
    std::function<void(const std::string& key, Json value)> onMember;

    bool Null() { return Put(Json()); }
    bool Bool(bool value) { return Put(Json(value)); }
    bool Int(int value) { return Put(Json(value)); }
    bool Uint(unsigned value) { return Put(Json(value)); }
    bool Int64(std::int64_t value) { return Put(Json(value)); }
    // Whole numbers are kept as signed 64 bits: 9223372036854775807 stays exact, and
    // 9223372036854775808 becomes a double.
    bool Uint64(std::uint64_t value) {
        if (value <= static_cast<std::uint64_t>(std::numeric_limits<std::int64_t>::max())) return Put(Json(value));
        return Put(Json(static_cast<double>(value)));
    }
    bool Double(double value) { return Put(Json(value)); }
    bool String(const char* text, rapidjson::SizeType length, bool) { return Put(Json(std::string(text, length))); }
    bool Key(const char* text, rapidjson::SizeType length, bool) {
        // The key waits at its own level until its value is complete, however deeply that value is
        // nested.
        _keys.back().assign(text, length);
        return true;
    }
    bool StartObject() { return Open(Json::Object()); }
    bool StartArray() { return Open(Json::Array()); }
    bool EndObject(rapidjson::SizeType) { return Close(); }
    bool EndArray(rapidjson::SizeType) { return Close(); }

private:
    // The order of the cases matters: a finished root has no parent, an array ignores keys, and
    // onMember applies only directly below a root object. Duplicate keys are appended without a
    // search.
    bool Put(Json value) {
        if (_open.empty()) root = std::move(value);
        else if (_open.back().IsArray()) _open.back().Add(std::move(value));
        else if (onMember && _open.size() == 1) onMember(_keys.back(), std::move(value));
        else _open.back().Members().emplace_back(_keys.back(), std::move(value));
        return true;
    }
    bool Open(Json value) {
        _open.push_back(std::move(value));
        // Arrays get an unused key as well, so that both stacks keep the same depth.
        _keys.emplace_back();
        // Returning false makes the parser stop with an error: 200 nested containers pass, the
        // 201st does not.
        return _open.size() <= MAX_DEPTH;
    }
    // The level is removed before Put, so that the value lands in its parent under the parent's
    // key. In {"a":{"b":1}} the inner object closes, "b" is dropped and "a" is the key in use.
    bool Close() {
        Json done = std::move(_open.back());
        _open.pop_back();
        _keys.pop_back();
        return Put(std::move(done));
    }

    std::vector<Json> _open;
    std::vector<std::string> _keys;
};

/// What is wrong with the text, or nothing.
std::string Parse(std::string_view text, Builder& builder) {
    constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
    // Offsets in error messages count from after the mark.
    if (text.starts_with(BYTE_ORDER_MARK)) text.remove_prefix(BYTE_ORDER_MARK.size());
    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::Reader reader;
    // The iterative mode keeps the parser itself from recursing on nested input; full precision
    // reads doubles with exact rounding.
    constexpr unsigned FLAGS = rapidjson::kParseFullPrecisionFlag | rapidjson::kParseIterativeFlag;
    const rapidjson::ParseResult result = reader.Parse<FLAGS>(stream, builder);
    if (result.IsError())
        return Format("JSON error at {0}: {1}", result.Offset(), rapidjson::GetParseError_En(result.Code()));
    return {};
}

void WriteEscaped(std::string& to, char c) {
    constexpr std::string_view MARKS = "\"\\\n\r\t\b\f", LETTERS = "\"\\nrtbf";
    const std::size_t letter = MARKS.find(c);
    if (letter != MARKS.npos) (to += '\\') += LETTERS[letter];
    else to += Format("\\u{0:X4}", static_cast<int>(c));
}

void WriteText(std::string& to, std::string_view text) {
    // The cast keeps bytes from 0x80 up, which may be negative as char, from being taken for
    // control characters; UTF-8 passes unchanged.
    const auto isPlain = [](char c) { return c != '"' && c != '\\' && static_cast<unsigned char>(c) >= 0x20; };
    to += '"';
    for (auto rest = text.begin();; ++rest) {
        const auto end = std::find_if_not(rest, text.end(), isPlain);
        to.append(rest, end);
        if (end == text.end()) break;
        // Moves `rest` onto the escaped character, and the loop's increment then steps past it.
        WriteEscaped(to, *(rest = end));
    }
    to += '"';
}

void NewLine(std::string& to, int indent) {
    if (indent >= 0) to.append(1, '\n').append(static_cast<std::size_t>(indent) * 2, ' ');
}

/// `indent` below 0 writes compactly.
void WriteValue(std::string& to, const Json& value, int indent) {
    const int inner = indent < 0 ? indent : indent + 1;
    // Still true after the loop when a container was empty, which keeps its closing bracket on the
    // same line: [] or {}.
    bool first = true;
    const auto separate = [&] {
        if (!std::exchange(first, false)) to += ',';
        NewLine(to, inner);
    };
    switch (value.Kind()) {
    case Json::EKind::Null:
        to += "null";
        break;
    case Json::EKind::Bool:
        to += value.AsBool() ? "true" : "false";
        break;
    case Json::EKind::Int:
        to += ToText(value.AsInt());
        break;
    case Json::EKind::Double:
        // JSON has no form for infinity or NaN.
        to += std::isfinite(value.AsDouble()) ? ToText(value.AsDouble()) : "null";
        break;
    case Json::EKind::Text:
        WriteText(to, value.AsText());
        break;
    case Json::EKind::Array:
        to += '[';
        for (const Json& item : value.Items()) {
            separate();
            WriteValue(to, item, inner);
        }
        if (!first) NewLine(to, indent);
        to += ']';
        break;
    case Json::EKind::Object:
        to += '{';
        for (const auto& [key, item] : value.Members()) {
            separate();
            WriteText(to, key);
            to += indent < 0 ? ":" : ": ";
            WriteValue(to, item, inner);
        }
        if (!first) NewLine(to, indent);
        to += '}';
        break;
    }
}

// Shared result of failed lookups, so that a chain such as value["a"]["b"] ends in null instead of
// failing.
const Json NOTHING;

} // namespace

Json::Json() = default;
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
Json::~Json() = default;

Json::Json(Value value) : _value(std::move(value)) {}
Json::Json(Bool value) : _value(value.value) {}
Json::Json(Whole value) : _value(value.value) {
    // A positive number that looks negative is an unsigned one above the signed range: the bits of
    // 18446744073709551615 arrive as -1 and are stored as a double of about 1.8e19.
    if (value.isPositive && value.value < 0) _value = static_cast<double>(static_cast<std::uint64_t>(value.value));
}
Json::Json(double value) : _value(value) {}
Json::Json(std::string value) : _value(std::move(value)) {}
Json::Json(std::string_view value) : _value(std::string(value)) {}
Json::Json(const char* value) : _value(std::string(value)) {}
Json Json::Array() { return Json(Value(std::vector<Json>())); }
Json Json::Object() { return Json(Value(std::vector<Member>())); }

Json Json::Parse(std::string_view text) {
    Builder builder;
    if (const std::string fault = Base::Parse(text, builder); !fault.empty()) throw JsonError(fault);
    // A member of a local is not moved by a plain return; without the move the whole tree would be
    // copied.
    return std::move(builder.root);
}

std::optional<Json> Json::TryParse(std::string_view text) {
    Builder builder;
    if (!Base::Parse(text, builder).empty()) return std::nullopt;
    return std::move(builder.root);
}

// Members are delivered while parsing goes on, so the callback may already have run for several
// when a later fault throws. A duplicate key is delivered each time it occurs.
void ParseJsonMembers(std::string_view text, const std::function<void(const std::string&, Json)>& onMember) {
    Builder builder;
    builder.onMember = onMember;
    if (const std::string fault = Parse(text, builder); !fault.empty()) throw JsonError(fault);
    if (!builder.root.IsObject()) throw JsonError("JSON error: an object is needed");
}

std::string Json::Write() const {
    std::string text;
    WriteValue(text, *this, -1);
    return text;
}

std::string Json::WritePretty() const {
    std::string text;
    WriteValue(text, *this, 0);
    return text + '\n';
}

// Widening 0.1f directly would give 0.10000000149011612, so a finite value goes through its text.
// Infinity and NaN bypass the parse, whose result is used unchecked.
Json::Json(float value) : _value(std::isfinite(value) ? *ParseDouble(ToText(value)) : value) {}

bool Json::AsBool(bool fallback) const {
    if (const bool* value = std::get_if<bool>(&_value)) return *value;
    if (IsNumber()) return AsDouble() != 0;
    if (EqualsIgnoreCase(AsText(), "true")) return true;
    // Text other than true or false, null and containers all end at the fallback.
    return !EqualsIgnoreCase(AsText(), "false") && fallback;
}

std::int64_t Json::AsInt(std::int64_t fallback) const {
    if (const auto* value = std::get_if<std::int64_t>(&_value)) return *value;
    if (const bool* value = std::get_if<bool>(&_value)) return *value;
    if (IsText()) return ParseLong(AsText()).value_or(fallback);
    // Infinity fails the range test below, so null and containers reach the fallback, as NaN does.
    // The upper bound is exclusive because 2^63 itself does not fit; 3.9 is cut to 3.
    const double value = AsDouble(std::numeric_limits<double>::infinity());
    return value >= -0x1p63 && value < 0x1p63 ? static_cast<std::int64_t>(value) : fallback;
}

// A truth value is not a number here: true gives the fallback, though AsInt reads it as 1.
double Json::AsDouble(double fallback) const {
    if (const double* value = std::get_if<double>(&_value)) return *value;
    if (const auto* value = std::get_if<std::int64_t>(&_value)) return static_cast<double>(*value);
    return IsText() ? ParseDouble(AsText()).value_or(fallback) : fallback;
}

const std::string& Json::AsText() const {
    static const std::string NONE;
    const std::string* text = std::get_if<std::string>(&_value);
    return text ? *text : NONE;
}

std::string Json::AsText(std::string_view fallback) const { return IsText() ? AsText() : std::string(fallback); }

const std::vector<Json>& Json::Items() const {
    static const std::vector<Json> NONE;
    const auto* items = std::get_if<std::vector<Json>>(&_value);
    return items ? *items : NONE;
}

const std::vector<Json::Member>& Json::Members() const {
    static const std::vector<Member> NONE;
    const auto* members = std::get_if<std::vector<Member>>(&_value);
    return members ? *members : NONE;
}

std::vector<Json>& Json::Items() {
    if (auto* items = std::get_if<std::vector<Json>>(&_value)) return *items;
    // A scratch list for values of another kind: what is added to it is lost at the next call. One
    // for each thread avoids sharing.
    thread_local std::vector<Json> none;
    none.clear();
    return none;
}

std::vector<Json::Member>& Json::Members() {
    if (auto* members = std::get_if<std::vector<Member>>(&_value)) return *members;
    thread_local std::vector<Member> none;
    none.clear();
    return none;
}

const Json* Json::Find(std::string_view key) const {
    const std::vector<Member>& members = Members();
    // Searches from the end, so in {"a":1,"a":2} the key gives 2.
    for (std::size_t i = members.size(); i-- > 0;)
        if (members[i].first == key) return &members[i].second;
    return nullptr;
}

const Json& Json::operator[](std::string_view key) const {
    const Json* found = Find(key);
    return found ? *found : NOTHING;
}

const Json& Json::operator[](std::size_t index) const { return index < Items().size() ? Items()[index] : NOTHING; }

// Replaces the member that Find would return and keeps its place, or appends a new one. The
// returned reference can be invalidated when another member is added.
Json& Json::Set(std::string_view key, Json value) {
    if (IsNull()) *this = Object();
    if (!IsObject()) throw JsonError("only an object has members");
    if (const Json* found = Find(key)) return const_cast<Json&>(*found) = std::move(value);
    return Members().emplace_back(key, std::move(value)).second;
}

Json& Json::Add(Json value) {
    if (IsNull()) *this = Array();
    if (!IsArray()) throw JsonError("only an array has items");
    return Items().emplace_back(std::move(value));
}

bool Json::Remove(std::string_view key) {
    // Takes all duplicates, or an earlier one would become visible again.
    return std::erase_if(Members(), [key](const Member& member) { return member.first == key; }) > 0;
}

bool Json::operator==(const Json& other) const {
    // Makes 1 equal to 1.0. Two whole numbers are compared exactly below, and objects are equal
    // only with their members in the same order.
    if (IsNumber() && other.IsNumber() && Kind() != other.Kind()) return AsDouble() == other.AsDouble();
    return _value == other._value;
}

/// Numbers and truth values are read as texts too: servers are not strict about it.
void JsonFields::ReadJson(const Json& from, std::string& to) {
    // Null empties the text, whereas an array or object leaves it as it was.
    if (from.IsText() || from.IsNull()) to = from.AsText();
    else if (from.Kind() == Json::EKind::Bool) to = ToText(from.AsBool());
    else if (from.IsNumber()) to = from.Write();
}

// Without a source it writes, copying raw's members over those of the same key. With one it
// collects the members whose keys are not in _known at that moment, so fields read by name have to
// come before it.
JsonFields& JsonFields::Rest(Json& raw) {
    if (!_from) {
        for (const auto& [key, value] : raw.Members()) _to->Set(key, value);
        return *this;
    }
    raw = Json::Object();
    for (const auto& [key, value] : _from->Members())
        if (std::ranges::find(_known, key) == _known.end()) raw.Set(key, value);
    return *this;
}

std::string JsonFields::NumberText(std::int64_t key) { return ToText(key); }
// Gives nothing for a key that does not parse as a number.
std::optional<std::int64_t> JsonFields::KeyNumber(std::string_view key) { return ParseLong(key); }

} // namespace Quillmont::Base
