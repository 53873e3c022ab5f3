/*
 * Reads the command line from left to right into an Options object. An option that takes a value
 * fetches the next word through a small lambda, which also moves the loop on, so that the value is
 * not read as an option. Whatever cannot be understood ends in an exception whose text names the
 * word, and main prints it.
 */
#include "app/Options.h"
#include "base/Error.h"
#include "base/Text.h"

namespace Quillmont::App {

const char* const Options::HELP = R"(maple-grove                  plays the game
maple-grove --drive FILE     plays it without a display, by a script
maple-grove --level FILE     plays this level, over and over; also with:
  --seed N                   the same round each time
  --boosts LIST              start boosts, such as 1,3: 1 is a colour bomb, 2 two bees,
                             3 a bomb and a rocket
  --streak N                 as if N levels had been won in a row
  --bot                      the machine plays
maple-grove --bot            the machine plays the whole game
maple-grove --scene NAME     plays this cutscene, dialogue or run, over and over
maple-grove --server FILE    plays with the developers' server; FILE is the certificate that vouches for it
maple-grove --gallery [PAGE] shows what the platform can do, also together with --drive

Progress is kept in ~/.local/share/maple-grove, or in the folder that MAPLE_DATA names.
Delete that folder to begin anew.

)";

namespace {

int NumberOf(const std::string& option, const std::string& text) {
    // The text is quoted in the message, so that an empty or odd value can be seen.
    if (const auto number = Base::ParseInt(text)) return *number;
    throw Base::Error(option + " wants a number, not \"" + text + "\"");
}

int BoostOf(const std::string& option, const std::string& text) {
    constexpr int LAST_BOOST = 3;
    const int boost = NumberOf(option, text);
    // Numbers outside 1 to 3 stop here, because the levels later turn them into enum values
    // unchecked.
    if (boost < 1 || boost > LAST_BOOST) throw Base::Error("there is no start boost " + text + "; --help lists them");
    return boost;
}

} // namespace

Options Options::Parse(int count, char** words) {
    Options options;
    // Word 0 is the name of the program.
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        // A word that begins with a dash counts as the next option and not as a value: "--seed
        // --bot" lacks its number, and so does "--seed -5". It is worked out before value() moves
        // i.
        const bool hasValue = i + 1 < count && words[i + 1][0] != '-';
        const auto value = [&]() -> std::string {
            if (!hasValue) throw Base::Error(word + " wants a value; --help tells which");
            // Moves i, so each option may call this just once.
            return words[++i];
        };
        if (word == "--help" || word == "-h") options.help = true;
        else if (word == "--drive") options.script = value();
        else if (word == "--level") options.level = value();
        else if (word == "--scene") options.scene = value();
        else if (word == "--server") options.authority = value();
        else if (word == "--seed") options.seed = NumberOf(word, value());
        else if (word == "--streak") options.streak = NumberOf(word, value());
        else if (word == "--bot") options.bot = true;
        else if (word == "--boosts") {
            // "1,3" adds 1 and then 3. A second --boosts adds to the list, while other options
            // given twice keep their last value.
            for (const std::string& boost : Base::Split(value(), ',')) options.boosts.push_back(BoostOf(word, boost));
        } else if (word == "--gallery") {
            options.gallery = true;
            // The page may be left out: in "--gallery --drive FILE" the next word begins with a
            // dash, so the page stays empty and --drive is read as usual.
            if (hasValue) options.galleryPage = value();
        } else throw Base::Error("unknown option " + word + "; --help lists them");
    }
    return options;
}

} // namespace Quillmont::App
