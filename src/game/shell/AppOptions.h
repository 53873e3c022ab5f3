#pragma once

namespace Quillmont::Game {

/// How this run of the program differs from a player's.
struct AppOptions {
    bool skipsWelcome = false; ///< no privacy window, no play button
    bool skipsLessons = false; ///< nobody is led by a hand

    static AppOptions& Get() {
        static AppOptions options;
        return options;
    }
};

} // namespace Quillmont::Game
