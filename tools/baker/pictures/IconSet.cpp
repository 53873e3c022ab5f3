/*
 * Looks up icon bodies in a large JSON file by byte position. The constructor loads the positions
 * from a small index file if its first word matches the digest of package.json; otherwise Scan
 * finds them and the index is written anew. Body then reads just the one text it needs.
 */
#include "baker/pictures/IconSet.h"
#include "baker/Files.h"
#include "base/Json.h"
#include "platform/files/Files.h"
#include <cstring>
#include <fstream>

namespace Quillmont::Bake {

namespace {

/// One past the closing quote of the text that starts at `at`.
std::size_t EndOfText(const std::string& json, std::size_t at) {
    // Steps over the character after a backslash, so an escaped quote does not end the text. The
    // closing quote must exist.
    for (++at; json[at] != '"'; ++at)
        if (json[at] == '\\') ++at;
    return at + 1;
}

} // namespace

IconSet::IconSet(std::filesystem::path package, const std::filesystem::path& index)
    : _file(package / "icons.json"), _stamp(Digest(Platform::Files::Read(package / "package.json"))) {
    std::ifstream in(index);
    std::string word;
    if (in >> word && word == _stamp) {
        Place place;
        while (in >> word >> place.offset >> place.length) _places.emplace(word, place);
        return;
    }
    Scan();
    std::string lines = _stamp + "\n";
    for (const auto& [name, place] : _places)
        lines += name + " " + std::to_string(place.offset) + " " + std::to_string(place.length) + "\n";
    WriteFile(index, lines);
}

std::string IconSet::Body(const std::string& name) const {
    const auto found = _places.find(name);
    if (found == _places.end()) throw Base::Error("the icon package has no \"" + name + "\"");
    std::ifstream in(_file, std::ios::binary);
    in.seekg(static_cast<std::streamoff>(found->second.offset));
    // The stored range includes both quotes, so it parses as a JSON text and its escapes are
    // resolved.
    std::string text(found->second.length, '\0');
    in.read(text.data(), static_cast<std::streamsize>(text.size()));
    return Base::Json::Parse(text).AsText();
}

/// Finds "icons": {"name": {... "body": "...", ...}, ...} without building a tree of a hundred megabytes.
void IconSet::Scan() {
    const std::string json = Platform::Files::Read(_file);
    std::size_t at = json.find("\"icons\"");
    if (at == std::string::npos) throw Base::Error("no icons in " + _file.string());
    at = json.find('{', at) + 1;
    int depth = 1;
    std::string name, key;
    while (depth > 0 && at < json.size()) {
        const char c = json[at];
        // Texts are taken whole, so braces inside them do not disturb the depth.
        if (c == '"') {
            const std::size_t end = EndOfText(json, at);
            const std::size_t next = json.find_first_not_of(" \t\r\n", end);
            if (json[next] != ':') {
                // Depth 1 holds the icon names, depth 2 the fields of one icon. For "<p>" the
                // stored length is 5, quotes included.
                if (depth == 2 && key == "body") _places[name] = {at, end - at};
            } else {
                (depth == 1 ? name : key) = json.substr(at + 1, end - at - 2);
            }
            at = end;
            continue;
        }
        depth += c == '{' ? 1 : c == '}' ? -1 : 0;
        ++at;
    }
}

} // namespace Quillmont::Bake
