#pragma once
#include "platform/driver/Driver.h"

namespace Quillmont::Platform {

/// A text that plays: see HELP for its lines. Points count from the upper left, as in the pictures it saves.
class Script {
public:
    static const char* const HELP;

    /// Throws with the number of the line that cannot be understood.
    static Script Parse(std::string_view text);

    /// Plays every line at its time, until `quit` or the last one.
    void Play(Driver& driver) const;

    /// The player is not past the questions that come before the game.
    bool WantsWelcome() const;

private:
    using Words = std::vector<std::string>;
    struct Line {
        int number = 0;
        int part = 0;    ///< `until` ends one
        double time = 0; ///< since the part began
        Words words;
    };
    static Words Split(std::string_view line);
    static void Run(const Line& line, Driver& driver);

    std::vector<Line> _lines;
};

} // namespace Quillmont::Platform
