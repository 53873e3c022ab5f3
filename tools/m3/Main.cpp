/*
 * Finds the command that the first word names, lets it run on the remaining words, and turns the
 * outcome into the exit code. Each command is defined in a file of its own and joins the program
 * through the declarations and the table here; PrintHelp and the lookup both go by that table.
 */
#include "base/Log.h"
#include "base/Text.h"
#include "m3/Command.h"
#include <iostream>

namespace Quillmont::M3Tool {

// Without extern, a const at namespace scope would be private to its file, so the definitions
// carry it too.
extern const Command CHECK, SHOW, BOT, REPLAY, DECODE, SOAK, BENCH, LEVELGEN, TUNE, LESSON;

namespace {

/// In the order of the help.
const Command* const COMMANDS[] = {&CHECK, &SHOW, &BOT, &REPLAY, &DECODE, &SOAK, &BENCH, &LEVELGEN, &TUNE, &LESSON};

void PrintUsage(std::ostream& out, const Command& command) {
    out << "m3 " << command.name << " " << command.arguments << "\n" << command.help << "\n";
}

void PrintHelp(std::ostream& out) {
    out << "m3: levels and rounds of the match-3 engine, without the game around them\n";
    for (const Command* command : COMMANDS) {
        out << "\n";
        PrintUsage(out, *command);
    }
    out << "\nExit codes: 0 fine, 1 something is wrong with a level or a replay, 2 wrong words.\n"
           "The level format is told in docs/levels.md.\n";
}

int Run(const Command& command, Arguments& arguments) {
    // Asked first, so that help comes even when the words the command needs are absent.
    if (arguments.TakeFlag("--help")) {
        PrintUsage(std::cout, command);
        return 0;
    }
    try {
        return command.run(arguments);
    } catch (const UsageError& error) {
        std::cerr << "m3 " << command.name << ": " << error.Message() << "\n";
        PrintUsage(std::cerr, command);
        return 2;
    } catch (const std::exception& error) {
        std::cerr << "m3 " << command.name << ": " << error.what() << "\n";
        return 1;
    }
}

int Main(std::vector<std::string> words) {
    Base::Log::SetConsole(false);
    // Help that was asked for goes to the output with code 0; a call without words gets it on the
    // error stream with code 2.
    if (words.empty() || words[0] == "--help" || words[0] == "help") {
        PrintHelp(words.empty() ? std::cerr : std::cout);
        return words.empty() ? 2 : 0;
    }
    const auto* const found = std::ranges::find(COMMANDS, std::string_view(words[0]), &Command::name);
    if (found == std::end(COMMANDS)) {
        std::cerr << "m3: no command " << words[0] << "; see m3 --help\n";
        return 2;
    }
    // The command sees only its own words. `found` points into COMMANDS, not into `words`, and
    // stays valid.
    words.erase(words.begin());
    Arguments arguments(std::move(words));
    return Run(**found, arguments);
}

} // namespace
} // namespace Quillmont::M3Tool

int main(int count, char** words) { return Quillmont::M3Tool::Main({words + 1, words + count}); }
