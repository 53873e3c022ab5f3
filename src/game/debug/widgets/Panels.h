#pragma once
#include "game/debug/hud/PlainWidget.h"

/// The plain panels, by what they are about. Each list is asked for once.
namespace Quillmont::Game::Panels {

std::vector<PlainPanel> OfDevice(); ///< facts, and switches of the running program
std::vector<PlainPanel> OfPlayer(); ///< what the player owns, and where he is
std::vector<PlainPanel> OfLevel();  ///< the level that is played, and advertisements
std::vector<PlainPanel> OfPasses();
std::vector<PlainPanel> OfOffers();
std::vector<PlainPanel> OfEvents();

} // namespace Quillmont::Game::Panels
