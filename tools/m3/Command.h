#pragma once
#include "base/Error.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A command is one file with one Command in it, and one row in the table of Main.cpp.
namespace Quillmont::M3Tool {

/// Words that the command does not understand: it prints how to use it and exits with 2.
class UsageError : public Base::Error {
public:
    using Error::Error;
};

/// The words behind the command's name. Take what you know; what is left over is a UsageError.
class Arguments {
public:
    explicit Arguments(std::vector<std::string> words) : _words(std::move(words)) {}

    /// "--show": whether it is there.
    bool TakeFlag(std::string_view name);
    /// "--seed 7": the word behind the name.
    std::optional<std::string> TakeOption(std::string_view name);
    int TakeNumber(std::string_view name, int fallback);
    /// The next word that is no option; `what` names it when it is missing.
    std::string TakeWord(std::string_view what);
    /// All words that are left as one, for what was pasted with spaces in it.
    std::string TakeText(std::string_view what);
    bool HasWords() const { return !_words.empty(); }
    /// The files that all other words name; a folder gives all its levels, by name, and must have some.
    std::vector<std::string> TakeLevelFiles();
    void Finish() const;

private:
    std::vector<std::string> _words;
};

struct Command {
    std::string_view name;
    std::string_view arguments;
    std::string_view help; ///< lines for people
    int (*run)(Arguments& arguments);
};

} // namespace Quillmont::M3Tool
