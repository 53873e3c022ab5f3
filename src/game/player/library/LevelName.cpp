/*
 * Joins the localized level title with the order, putting "?" for an order of zero or below.
 */
#include "game/player/library/LevelName.h"
#include "base/Text.h"
#include "game/player/library/LocaleLibrary.h"

namespace Quillmont::Game {

std::string LevelName(std::int64_t order) {
    return Base::Format("{0} {1}", LocaleLibrary::Text("panels.levelInfo.title"),
                        order > 0 ? std::to_string(order) : "?");
}

} // namespace Quillmont::Game
