/*
 * Loads JSON recipes and expands them. The constructor gathers values and parts from all files
 * first, since a recipe may use those of any file; ForEach then walks one section and hands out a
 * filled copy for each row that Rows gives. Fill walks the JSON tree, with FillText for braces,
 * Part for `like` and Use for `use`, and these lead back to Fill for what they bring in. Nothing
 * changes the shared values after construction; rows are copies of them.
 */
#include "baker/Recipes.h"
#include "base/Error.h"
#include "platform/files/Files.h"
#include <algorithm>

namespace Quillmont::Bake {

using Base::Json;

namespace {

std::string AsWord(const Json& value) { return value.IsText() ? value.AsText() : value.Write(); }

/// Objects grow together, everything else is replaced.
void Merge(Json& object, const std::string& key, Json value) {
    // Objects are joined key by key: {"a": 1, "b": 2} with {"b": 3} keeps a and gets 3 for b. An
    // array takes the place of the old one whole.
    const Json* before = object.Find(key);
    if (!before || !before->IsObject() || !value.IsObject()) {
        object.Set(key, std::move(value));
        return;
    }
    Json merged = *before;
    for (auto& [inner, more] : value.Members()) Merge(merged, inner, std::move(more));
    object.Set(key, std::move(merged));
}

/// + - * / and brackets over numbers.
class Sum {
public:
    explicit Sum(std::string_view text) : _text(text) {}
    // Terms handles + and -, Factors * and /, Single the rest, so 2 + 3 * 4 is 14. Each stops at
    // what it does not know; anything still left here, as the second number in "2 3", is an error.
    double Value() {
        const double value = Terms();
        if (Peek() != '\0') throw Base::Error("not a sum: " + std::string(_text));
        return value;
    }

private:
    char Peek() {
        while (_at < _text.size() && _text[_at] == ' ') ++_at;
        return _at < _text.size() ? _text[_at] : '\0';
    }
    bool Take(char c) { return Peek() == c && (++_at, true); }
    // The loop works from left to right: 8 - 3 - 2 is 3, not 7.
    double Terms() {
        double value = Factors();
        while (true) {
            if (Take('+')) value += Factors();
            else if (Take('-')) value -= Factors();
            else return value;
        }
    }
    double Factors() {
        double value = Single();
        while (true) {
            if (Take('*')) value *= Single();
            else if (Take('/')) value /= Single();
            else return value;
        }
    }
    double Single() {
        // A minus belongs to the single number or bracket after it, so 2 * -3 works too.
        if (Take('-')) return -Single();
        if (Take('(')) {
            const double value = Terms();
            if (!Take(')')) throw Base::Error("a bracket is missing: " + std::string(_text));
            return value;
        }
        // The calls of Take above have already moved _at past spaces.
        std::size_t end = _at;
        while (end < _text.size() && (std::isdigit(static_cast<unsigned char>(_text[end])) || _text[end] == '.')) ++end;
        if (end == _at) throw Base::Error("not a sum: " + std::string(_text));
        const double value = std::stod(std::string(_text.substr(_at, end - _at)));
        _at = end;
        return value;
    }

    std::string_view _text;
    std::size_t _at = 0;
};

} // namespace

Recipes::Recipes(const std::vector<std::filesystem::path>& folders) {
    std::vector<std::filesystem::path> files;
    for (const std::filesystem::path& folder : folders)
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.path().extension() == ".json") files.push_back(entry.path());
    // Directories are listed in no fixed order. Sorting makes the same file win on every run when
    // two give the same value, as the later one replaces the earlier.
    std::sort(files.begin(), files.end());
    for (const auto& file : files) {
        try {
            _documents.emplace_back(file.stem().string(), Json::Parse(Platform::Files::Read(file)));
        } catch (const Base::Error& error) {
            throw Base::Error(file.string() + ": " + error.Message());
        }
        const Json& document = _documents.back().second;
        for (const auto& [name, value] : document["values"].Members()) _values[name] = value;
        for (const auto& [name, part] : document["parts"].Members())
            if (!_parts.emplace(name, part).second) throw Base::Error(file.string() + ": a second part " + name);
    }
}

void Recipes::ForEach(std::string_view section, const Visit& visit) const {
    for (const auto& [file, document] : _documents)
        for (const auto& [pattern, recipe] : document[section].Members()) {
            try {
                for (const Values& row : Rows(recipe["each"])) {
                    Json filled = recipe;
                    // Left in, `each` would be filled like any other key and reach the visitor.
                    filled.Remove("each");
                    visit(file, document, AsWord(FillText(pattern, row)), Fill(filled, row));
                }
            } catch (const Base::Error& error) {
                throw Base::Error(file + ".json: " + pattern + ": " + error.Message());
            }
        }
}

/// `each` is a list of rows, the name of one, or an object of lists of which every combination is drawn; its key
/// "rows" lists names of row lists.
std::vector<Recipes::Values> Recipes::Rows(const Json& each) const {
    // Without `each` a recipe is drawn once, with just the shared values.
    if (each.IsNull()) return {_values};
    if (each.IsText()) {
        const auto found = _values.find(each.AsText());
        if (found == _values.end()) throw Base::Error("no list " + each.AsText());
        return Rows(found->second);
    }
    // A list may hold another one, as "{name}".
    const std::function<std::vector<Json>(std::string_view)> listOf = [&](std::string_view name) {
        const auto found = _values.find(name);
        if (found == _values.end()) throw Base::Error("no list " + std::string(name));
        std::vector<Json> list;
        for (const Json& row : found->second.Items()) {
            // A text of three or more characters stands for another list, and its first and last
            // characters are cut off: "{ab}" brings in the rows of ab at this place.
            const std::string_view other = row.IsText() ? std::string_view(row.AsText()) : std::string_view();
            if (other.size() < 3) list.push_back(row);
            else std::ranges::copy(listOf(other.substr(1, other.size() - 2)), std::back_inserter(list));
        }
        return list;
    };
    // Starts with one row, so that each combine multiplies: lists of 2 and 3 items give 6 rows. An
    // empty list leaves no rows, and the recipe is not drawn at all.
    std::vector<Values> rows{_values};
    const auto combine = [&rows](const std::vector<Json>& more) {
        std::vector<Values> next;
        for (const Values& row : rows)
            for (const Json& item : more) {
                Values& combined = next.emplace_back(row);
                // What the item says goes over a shared value or an earlier list's value of the
                // same name.
                for (const auto& [key, value] : item.Members()) combined[key] = value;
            }
        rows = std::move(next);
    };
    if (each.IsArray()) {
        combine(each.Items());
        return rows;
    }
    for (const auto& [key, list] : each.Members()) {
        if (key == "rows") {
            for (const Json& name : list.Items()) combine(listOf(name.AsText()));
            continue;
        }
        std::vector<Json> single;
        // Plain values are wrapped under their key so that combine can take them as rows: "size":
        // [1, 2] becomes {"size": 1} and {"size": 2}.
        for (const Json& value : list.Items()) single.emplace_back(Json::Object()).Set(key, value);
        combine(single);
    }
    return rows;
}

Json Recipes::Fill(const Json& json, const Values& values, int depth) const {
    // Depth grows with nesting and with parts, so a part that brings in itself ends here and not
    // in a stack overflow. Plain nesting counts towards the same limit.
    if (depth > 40) throw Base::Error("parts use each other in a ring");
    if (json.IsText()) return FillText(json.AsText(), values);
    if (json.IsArray()) {
        Json list = Json::Array();
        for (const Json& item : json.Items()) {
            Json filled = Fill(item, values, depth + 1);
            // A text that becomes an array is spliced in: ["{list}", "c"] with list ["a", "b"]
            // gives a, b, c. A text that becomes null drops out, while a null written directly
            // stays.
            const bool isSpliced = item.IsText() && filled.IsArray();
            if (isSpliced)
                for (Json& each : filled.Items()) list.Add(std::move(each));
            else if (!item.IsText() || !filled.IsNull()) list.Add(std::move(filled));
        }
        return list;
    }
    if (!json.IsObject()) return json;
    if (json.Has("use")) return Use(json, values, depth + 1);
    // The part from `like` comes first and the keys written here are merged over it, so they win.
    Json object = json.Has("like") ? Part(json["like"], json["with"], values, depth + 1) : Json::Object();
    for (const auto& [key, value] : json.Members())
        if (!json.Has("like") || (key != "like" && key != "with"))
            Merge(object, AsWord(FillText(key, values)), Fill(value, values, depth + 1));
    return object;
}

Json Recipes::Part(const Json& title, const Json& with, const Values& values, int depth) const {
    const std::string name = AsWord(FillText(title.AsText(), values));
    const auto part = _parts.find(name);
    if (part == _parts.end()) throw Base::Error("no part " + name);
    // A part does not see the row of its caller, only shared values, its own `given` and what
    // `with` hands over. The order matters: `with` comes last, so a given size of 10 gives way to
    // a 12 from there.
    Values inner = _values;
    Json body = part->second;
    for (const auto& [key, value] : body["given"].Members()) inner[key] = Fill(value, _values, depth);
    // `given` only holds defaults; it must be gone before the body is filled, or it would end up
    // in the recipe.
    body.Remove("given");
    for (const auto& [key, value] : with.Members()) inner[key] = Fill(value, values, depth);
    return Fill(body, inner, depth);
}

Json Recipes::Use(const Json& layer, const Values& values, int depth) const {
    Json group = Json::Object();
    Json list = Json::Array();
    list.Add(Part(layer["use"], layer["with"], values, depth));
    group.Set("layers", std::move(list));
    // The other keys go on the group around the part and, unlike with `like`, do not change the
    // part itself.
    for (const auto& [key, value] : layer.Members())
        if (key != "use" && key != "with") group.Set(key, Fill(value, values, depth));
    return group;
}

/// `{name}` is a value, `{a{b}}` looks up the name that the inner one completes, `{= n * 2 }` is a sum. A text that is
/// nothing but one of them becomes the value itself, whatever its kind.
Json Recipes::FillText(const std::string& text, const Values& values) const {
    std::string result = text;
    while (true) {
        // The first closing brace and the last opening one before it enclose the innermost name.
        // With b as 1, "{a{b}}" first becomes "{a1}", and the next round looks up a1.
        const std::size_t close = result.find('}');
        if (close == std::string::npos) return result;
        const std::size_t open = result.rfind('{', close);
        if (open == std::string::npos) throw Base::Error("a brace too many: " + text);
        const std::string name = result.substr(open + 1, close - open - 1);
        Json value;
        if (name.starts_with('=')) {
            // Sum knows only numbers, so a name within needs braces of its own, which are replaced
            // earlier: with n as 3, "{= {n} * 2}" is 6.
            value = Json(Sum(std::string_view(name).substr(1)).Value());
        } else {
            const auto found = values.find(name);
            if (found == values.end()) throw Base::Error("no value {" + name + "} in \"" + text + "\"");
            value = found->second;
        }
        // With n as 5, "{n}" gives the number 5 but "n{n}" the text "n5". The value is filled
        // again because it may have braces itself.
        if (open == 0 && close + 1 == result.size())
            return value.IsText() ? FillText(value.AsText(), values) : Fill(value, values, 1);
        result.replace(open, close - open + 1, AsWord(value));
    }
}

double NumberOf(const Json& json, std::string_view key, double fallback) {
    const Json* value = json.Find(key);
    if (!value) return fallback;
    if (!value->IsNumber()) throw Base::Error(std::string(key) + " must be a number, not " + value->Write());
    return value->AsDouble();
}

} // namespace Quillmont::Bake
