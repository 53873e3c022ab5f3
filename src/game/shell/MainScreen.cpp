/*
 * Translates between dressing types and main screen types, one function being the inverse of the
 * other for Wardrobe and Makeup.
 */
#include "game/shell/MainScreen.h"
#include "base/Text.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

MainScreenType MainScreenTypeUtil::FromDressingType(DressingType dressingType) {
    switch (dressingType) {
    case DressingType::Wardrobe:
        return MainScreenType::Wardrobe;
    case DressingType::Makeup:
        return MainScreenType::Makeup;
    }
    // Reached only by a value outside the enumerators. Without a default case, compilers can warn
    // when a new enumerator is not handled.
    throw Base::Error("no such type of dressing!");
}

DressingType MainScreenTypeUtil::GetDressingType(MainScreenType dressingMainScreenType) {
    switch (dressingMainScreenType) {
    case MainScreenType::Wardrobe:
        return DressingType::Wardrobe;
    case MainScreenType::Makeup:
        return DressingType::Makeup;
    // The location has no dressing type, so it leaves the switch and ends in the error below.
    case MainScreenType::Location:
        break;
    }
    throw Base::Error(Base::Format("invalid dressingMainSceneType: {0}", Platform::NameOf(dressingMainScreenType)));
}

} // namespace Quillmont::Game
