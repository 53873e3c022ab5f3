#pragma once
#include "base/Json.h"

namespace Quillmont::Game {

/// One entry of a reward as the library, the save and the server write it. Its `id` says which part of `data` counts.
struct DropData {
    struct Money {
        int currencyID = 0, count = 0;
        void Fields(Base::JsonFields& f);
        bool operator==(const Money&) const = default;
    };
    struct Boost {
        int boostID = 0;
        int count = 0; ///< minutes, for boosts that are unlimited for a while
        void Fields(Base::JsonFields& f);
        bool operator==(const Boost&) const = default;
    };
    struct DecorSkin {
        int decor = 0;
        void Fields(Base::JsonFields& f);
        bool operator==(const DecorSkin&) const = default;
    };
    struct WardrobeSkin {
        int wardrobe = 0;
        void Fields(Base::JsonFields& f);
        bool operator==(const WardrobeSkin&) const = default;
    };
    struct TokenMultiplier {
        int multiplier = 0;
        int count = 0; ///< minutes
        void Fields(Base::JsonFields& f);
        bool operator==(const TokenMultiplier&) const = default;
    };

    // What one of several is drawn from.

    struct MoneyChance : Money {
        int weight = 0;
        void Fields(Base::JsonFields& f);
        bool operator==(const MoneyChance&) const = default;
    };
    struct BoostChance : Boost {
        int weight = 0;
        void Fields(Base::JsonFields& f);
        bool operator==(const BoostChance&) const = default;
    };
    struct InfiniteLivesChance {
        int weight = 0;
        int duration = 0; ///< minutes
        void Fields(Base::JsonFields& f);
        bool operator==(const InfiniteLivesChance&) const = default;
    };
    struct WardrobeSkinChance {
        int weight = 0, wardrobeID = 0;
        void Fields(Base::JsonFields& f);
        bool operator==(const WardrobeSkinChance&) const = default;
    };
    struct DecorChance {
        int weight = 0, decorID = 0;
        void Fields(Base::JsonFields& f);
        bool operator==(const DecorChance&) const = default;
    };

    struct Data {
        std::vector<Money> currency;
        std::vector<Boost> boost, unlBoost;
        int lives = 0;
        int unlLives = 0; ///< minutes
        std::vector<DecorSkin> decorSkin;
        std::vector<WardrobeSkin> wardrobeSkin;
        int weight = 0;
        std::vector<MoneyChance> currencyCategory;
        std::vector<BoostChance> boostsCategory, unlBoostsCategory;
        std::vector<InfiniteLivesChance> infLivesCategory;
        std::vector<WardrobeSkinChance> wardrobeSkinsCategory;
        std::vector<DecorChance> decorCategory;
        TokenMultiplier bpTokenMultiplier;

        void Fields(Base::JsonFields& f); ///< writes only what is there
        bool operator==(const Data&) const = default;
    };

    enum class DropCategory : std::int32_t {
        Money = 0,
        Coins = 1,
        Boosts = 2,
        InfLives = 3,
        Decor = 4,
        WardrobeSkins = 5,
        UnlBoosts = 6,
    };

    int id = 0; ///< a type of `DropItem`
    Data data;

    int GetCurrencyCount(int currencyId) const;
    int GetBoostCount(int boostId) const;
    int GetBoostUnlimitedDuration(int boostId) const; ///< minutes
    /// Of what one is drawn; fails when nothing is.
    DropCategory GetCategory() const;

    void Fields(Base::JsonFields& f);
    bool operator==(const DropData&) const = default;
};

} // namespace Quillmont::Game
