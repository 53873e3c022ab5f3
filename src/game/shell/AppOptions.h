#pragma once

namespace Quillmont::Game {

/// How this run of the program differs from a player's.
struct AppOptions {
    bool skipsWelcome = false; ///< no privacy window, no play button

    static AppOptions& Get() {
        static AppOptions options;
        return options;
    }
};

} // namespace Quillmont::Game
