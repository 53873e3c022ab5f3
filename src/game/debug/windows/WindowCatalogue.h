#pragma once
#include <vector>

namespace Quillmont::Game {

struct WindowRow {
    const char* operation;
    void (*open)(bool useQueue); ///< with its sample, and else with arguments that say nothing
};

/// All windows of the game, for whoever wants to see them.
std::vector<WindowRow> WindowCatalogue();

} // namespace Quillmont::Game
