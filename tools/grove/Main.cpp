/*
 * Picks a command by the first word of the command line, hands it the words behind that one and
 * returns its result as the exit code. One table pairs each name with its help and its function,
 * so the dispatch and the printed help cannot disagree about which commands exist. A Base::Error
 * thrown by a command ends here as a line on stderr and code 1; a missing or unknown command
 * prints the help there and gives 2.
 */
#include "base/Error.h"
#include "grove/Commands.h"
#include <iostream>
#include <vector>

namespace {

// PrintHelp indents just the first line of `help`, so each further line has to bring its own break
// and four spaces.
struct Command {
    const char *name, *words, *help;
    int (*run)(Grove::Words words);
};

// The help lists the commands in this order; a new one needs no more than a row here.
constexpr Command COMMANDS[] = {
    {"events", "[--seed N] [--days N]",
     "plays random events, with restarts, clock jumps and failures; tells when each begins and ends, and looks "
     "whether\n"
     "    they keep their times and each reward comes once",
     Grove::Events},
    {"home", "[--days N] [--from N] [--level N] [--library FILE]",
     "comes home every day, tells which windows open by themselves and which packs were never on offer, and looks\n"
     "    whether more than two windows are rare; --from begins N days after new year, --level begins at level N and "
     "stays\n"
     "    there: behind the last one, say",
     Grove::Home},
    {"library", "FILE",
     "lists the libraries of a document with their counts, checks it and writes it back: Library_en.bin, or its JSON;\n"
     "    for the folder content, checks the sources in every language without baking anything",
     Grove::Library},
    {"month", "SCRIPT [--seed N] [--library FILE]",
     "plays what a player earns and spends, and prints the wallet day by day; without a script, lists its steps",
     Grove::Month},
    {"offers", "[--seed N] [--days N] [--library FILE]",
     "lives with the special offers, of the library\'s shop and of a random one, and looks whether they keep their "
     "rules",
     Grove::Offers},
    {"pass", "[--seed N] [--days N]",
     "plays random battle passes, with restarts and failures, and looks whether each reward comes once", Grove::Pass},
    {"save", "FILE", "prints a stored save: preferences.json of a data folder, or its JSON", Grove::Save},
    {"walk", "[--levels [--pass] [--from N]] [--seed N] [--library FILE]",
     "plays the whole story in any order that it allows, and looks whether every quest and prize comes once;\n"
     "    with --levels also the levels between the quests, won as often as measured, and tells of each day. Passes\n"
     "    and events are on; --pass buys each pass, --from begins N days after new year",
     Grove::Walk},
};

// The stream is a parameter because help that was asked for goes to stdout, and help after a
// mistake to stderr.
void PrintHelp(std::ostream& out) {
    out << "Looks into the game's records and plays its rules without a screen.\n\n";
    for (const Command& command : COMMANDS)
        out << "grove " << command.name << ' ' << command.words << "\n    " << command.help << '\n';
}

} // namespace

int main(int count, char** arguments) {
    // Leaves out the program's own name: of `grove month a.txt --seed 3` the words are month,
    // a.txt, --seed and 3, and Month gets the last three.
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (!words.empty() && (words[0] == "--help" || words[0] == "-h")) {
        PrintHelp(std::cout);
        return 0;
    }
    try {
        for (const Command& command : COMMANDS)
            if (!words.empty() && words[0] == command.name) return command.run(Grove::Words(words).subspan(1));
    } catch (const Quillmont::Base::Error& error) {
        std::cerr << error.Message() << '\n';
        return 1;
    }
    PrintHelp(std::cerr);
    return 2;
}
