/*
 * Binds each field of an advertisement rule to its JSON key and ties the library to the name
 * "advTargeting".
 */
#include "game/player/library/AdvTargetingLibrary.h"

namespace Quillmont::Game {

void AdvTargetingLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("targeting", targeting)("type", type)("maxViewCount", maxViewCount)("order", order)("cooldown", cooldown);
    f("drop", drop);
}

AdvTargetingLibrary::AdvTargetingLibrary() : BaseItemListLibrary("advTargeting", false) {}

} // namespace Quillmont::Game
