#pragma once
#include "base/Error.h"
#include "game/player/library/CharacterLibraries.h"

namespace Quillmont::Game {

/// The screens of the game, by the names under which the screen manager keeps them.
struct ScreenNames {
    static constexpr const char* LOADING = "Loading";
    static constexpr const char* LOCATION = "Location";
    static constexpr const char* WARDROBE = "Wardrobe";
    static constexpr const char* MAKEUP = "Makeup";
    static constexpr const char* MATCH3 = "Match3";
    static constexpr const char* Runner = "Runner";

    static bool IsDressing(const std::string& name) { return name == WARDROBE || name == MAKEUP; }
    /// Where the player is at home: the others are left again for one of these.
    static bool IsMain(const std::string& name) { return name == LOCATION || IsDressing(name); }
    static std::string GetDressing(DressingType type) {
        switch (type) {
        case DressingType::Wardrobe:
            return WARDROBE;
        case DressingType::Makeup:
            return MAKEUP;
        }
        throw Base::Error("no such type of dressing!");
    }
};

} // namespace Quillmont::Game
