#pragma once
#include <string>
#include <vector>

namespace Quillmont::App {

/// What was asked for on the command line.
struct Options {
    std::string script;    ///< a file of the driver
    std::string authority; ///< vouches for the developers' server; empty: the game plays as it was built
    bool gallery = false;
    std::string galleryPage; ///< the first one when empty
    std::string level;       ///< a file to play in place of the game
    std::string scene;       ///< a cutscene to play in place of the game
    int seed = 0;            ///< of the round; 0 for another one each time
    std::vector<int> boosts; ///< start boosts by number
    int streak = 0;          ///< levels won in a row before
    bool bot = false;        ///< the machine plays
    bool help = false;

    /// Throws for a word that it does not know.
    static Options Parse(int count, char** words);
    static const char* const HELP;
};

} // namespace Quillmont::App
