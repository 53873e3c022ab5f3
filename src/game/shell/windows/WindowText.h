#pragma once
#include "ui/framework/IUiGame.h"

namespace Quillmont::Game {

/// `WindowText("quit.title")`: also what may have to be said before there is a library.
inline std::string WindowText(std::string_view place) {
    return Ui::IUiGame::Get().Text("windows." + std::string(place));
}

} // namespace Quillmont::Game
