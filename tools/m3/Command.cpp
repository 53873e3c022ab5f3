/*
 * Hands out the words of a command line and removes them from the shared list as they are taken. A
 * command takes its options first, then the plain words, since an option's value looks like a
 * plain word while it is still in the list. Finish comes last and rejects what is left.
 */
#include "m3/Command.h"
#include "base/Text.h"
#include <algorithm>
#include <filesystem>

namespace Quillmont::M3Tool {

// Erases all copies, so a flag given twice leaves nothing behind for Finish.
bool Arguments::TakeFlag(std::string_view name) { return std::erase(_words, name) > 0; }

std::optional<std::string> Arguments::TakeOption(std::string_view name) {
    // Finds the first match only; a second one stays in the list.
    const auto found = std::ranges::find(_words, name);
    if (found == _words.end()) return std::nullopt;
    if (found + 1 == _words.end()) throw UsageError(Base::Format("{0} needs a value", name));
    // Moved out before the erase, which makes found invalid.
    std::string value = std::move(found[1]);
    _words.erase(found, found + 2);
    return value;
}

int Arguments::TakeNumber(std::string_view name, int fallback) {
    const std::optional<std::string> text = TakeOption(name);
    if (!text) return fallback;
    const std::optional<int> number = Base::ParseInt(*text);
    if (!number) throw UsageError(Base::Format("{0} needs a number, not {1}", name, *text));
    return *number;
}

std::string Arguments::TakeWord(std::string_view what) {
    const auto found = std::ranges::find_if(_words, [](const std::string& word) { return !word.starts_with("--"); });
    if (found == _words.end()) {
        Finish(); // an option that nobody knows is the better hint
        throw UsageError(Base::Format("{0} is missing", what));
    }
    std::string word = std::move(*found);
    _words.erase(found);
    return word;
}

std::string Arguments::TakeText(std::string_view what) {
    // The words are joined without spaces: "ab" and "cd" give "abcd". At least one is needed.
    std::string text = TakeWord(what);
    while (HasWords()) text += TakeWord(what);
    return text;
}

std::vector<std::string> Arguments::TakeLevelFiles() {
    namespace fs = std::filesystem;
    std::vector<std::string> files;
    while (!_words.empty()) {
        const std::string path = TakeWord("PATH");
        if (!fs::is_directory(path)) {
            files.push_back(path);
            continue;
        }
        // Marks where this folder's files begin, so that the test and the sort below leave earlier
        // paths alone. The folder iterator promises no order, hence the sort.
        const std::size_t first = files.size();
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(path))
            if (entry.is_regular_file() && entry.path().extension() == ".json") files.push_back(entry.path());
        if (files.size() == first) throw UsageError("no level in " + path);
        std::sort(files.begin() + static_cast<std::ptrdiff_t>(first), files.end());
    }
    return files;
}

void Arguments::Finish() const {
    if (HasWords()) throw UsageError(Base::Format("unknown: {0}", _words.front()));
}

} // namespace Quillmont::M3Tool
