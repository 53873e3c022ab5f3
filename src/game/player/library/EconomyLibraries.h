#pragma once
#include "core/library/Library.h"

namespace Quillmont::Game {

struct CurrencyLibItem final : Core::BaseLibItem {};

class CurrencyLibrary final : public Core::BaseItemListLibrary<CurrencyLibrary, CurrencyLibItem> {
public:
    static constexpr int SOFT_ID = 1, HARD_ID = 2, BP_TOKEN_ID = 3, HUB_ID = 6, GACHA = 7;

    CurrencyLibrary();
    /// The sprite of the main pictures that shows a currency; empty for an unknown one.
    static std::string_view Picture(int currencyId);
};

struct BoostLibItem final : Core::BaseLibItem {
    struct Properties {
        int value = 0;
        std::string field;
        void Fields(Base::JsonFields& f);
    };

    std::string title, description;
    std::vector<Properties> properties;

    /// That an extra-moves boost gives.
    int GetTurns() const;
    // Sprites among the main pictures.
    std::string ImagePath() const { return ImagePath(id); }
    std::string WhiteImagePath() const;
    static std::string ImagePath(int boostId);

    void Fields(Base::JsonFields& f);
};

class BoostLibrary final : public Core::BaseItemListLibrary<BoostLibrary, BoostLibItem> {
public:
    static constexpr int ID_SPINNER = 1, ID_DOUBLE_BEE = 2, ID_ROCKET_AND_BOMB = 3, ID_HAMMER = 4, ID_MAUL = 5,
                         ID_GLOVE = 6, ID_EXTRA_MOVES = 7, ID_LIVES = 10, ID_JET = 37;
    /// In the order in which they are offered before a level.
    static constexpr std::array START_LEVEL_BOOSTS{ID_SPINNER, ID_ROCKET_AND_BOMB, ID_DOUBLE_BEE};

    BoostLibrary();
};

} // namespace Quillmont::Game
