#include "app/Options.h"
#include "base/Error.h"

namespace Quillmont::App {

const char* const Options::HELP = R"(maple-grove                  plays the game
maple-grove --drive FILE     plays it without a display, by a script
maple-grove --gallery [PAGE] shows what the platform can do, also together with --drive

)";

Options Options::Parse(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const bool hasValue = i + 1 < count && words[i + 1][0] != '-';
        if (word == "--help" || word == "-h") options.help = true;
        else if (word == "--drive" && hasValue) options.script = words[++i];
        else if (word == "--gallery") {
            options.gallery = true;
            if (hasValue) options.galleryPage = words[++i];
        } else throw Base::Error("unknown option " + word + "; --help lists them");
    }
    return options;
}

} // namespace Quillmont::App
