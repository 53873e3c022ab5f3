/*
 * Reads the text files of one language into sections, each a heading with its lines. ReadTexts
 * goes through the files in the order of their paths, and ReadLine adds each line to the section
 * opened last. A line that fits no form throws with its place.
 */
#include "baker/library/Texts.h"
#include "base/Error.h"
#include "base/Text.h"
#include "platform/files/Files.h"
#include <algorithm>

namespace Quillmont::Bake {
namespace {

/// Writers type straight quotes, readers see curly ones.
std::string WithCurlyQuotes(std::string_view text) {
    constexpr std::string_view OPENS_AFTER = " \n(";
    std::string curly;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A single quote has one curly form. A double one opens at the start or after a space,
        // line break or bracket, and closes anywhere else.
        if (text[i] == '\'') curly += "’";
        else if (text[i] != '"') curly += text[i];
        else curly += i == 0 || OPENS_AFTER.find(text[i - 1]) != std::string_view::npos ? "“" : "”";
    }
    return curly;
}

std::string TextOf(std::string_view written) {
    // Line breaks come before quotes: a quote after a written \n would otherwise follow the letter
    // n and be closed instead of opened.
    return WithCurlyQuotes(Base::Replace(Base::Trim(written), "\\n", "\n"));
}

void ReadLine(std::vector<TextSection>& sections, std::string_view line, const std::string& place) {
    if (line.empty() || line.starts_with("//")) return;
    if (line.starts_with("#")) {
        sections.push_back({std::string(Base::Trim(line.substr(1))), place, {}});
        return;
    }
    if (sections.empty()) throw Base::Error(place + ": a text above the first heading");
    std::vector<TextLine>& lines = sections.back().lines;
    if (line.starts_with("|")) {
        if (lines.empty()) throw Base::Error(place + ": nothing that this could be another text for");
        lines.back().texts.push_back(TextOf(line.substr(1)));
        return;
    }
    // Only the first colon divides: "anna: look: a cat" has the key "anna" and the text "look: a
    // cat".
    const std::size_t colon = line.find(':');
    if (colon == std::string_view::npos) throw Base::Error(place + ": \"name: text\" is expected");
    lines.push_back({std::string(Base::Trim(line.substr(0, colon))), {TextOf(line.substr(colon + 1))}, place});
}

} // namespace

std::vector<TextSection> ReadTexts(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    // Directories are listed in no fixed order; sorting makes each run give the same sections.
    std::sort(files.begin(), files.end());
    std::vector<TextSection> sections;
    for (const auto& file : files) {
        const std::string name = std::filesystem::relative(file, folder.parent_path()).string();
        int number = 0;
        // Blank lines and remarks are counted too, so the number is the one an editor shows.
        for (const std::string& line : Base::Split(Platform::Files::Read(file), '\n'))
            ReadLine(sections, Base::Trim(line), name + ":" + std::to_string(++number));
    }
    return sections;
}

} // namespace Quillmont::Bake
