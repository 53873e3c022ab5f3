/*
 * Describes rivals as data: tunable ranges, grouped by day, by place and by online or offline
 * play, with a separate list of names. Each struct binds its own keys, so a nested group can be
 * reused wherever it has the same shape. Bots and names are two libraries that do not refer to
 * each other here.
 */
#pragma once
#include "core/library/Library.h"

/// Rivals that the game makes up for competitions.
namespace Quillmont::Game {

struct BotsLibItem final : Core::BaseLibItem {
    struct ConstBotType {
        // These are the values as they stand in the data: the strongest rivals are asked for with
        // "top", not "strong".
        static constexpr std::string_view WEAK = "bot", MEDIUM = "mid", STRONG = "top";
    };
    // A bound whose key is missing is 0, so {"min": 2} alone gives the pair 2 and 0. Nothing here
    // puts the bounds in order.
    template<class T>
    struct Random {
        T min = 0, max = 0;
        void Fields(Base::JsonFields& f) { f("min", min)("max", max); }
    };
    using RandomFloat = Random<float>;
    using RandomInt = Random<int>;
    /// For players at one of these places.
    struct PlayerPositionModifier {
        RandomInt place;
        RandomFloat modifier;
        void Fields(Base::JsonFields& f);
    };
    struct StartingPoints {
        RandomFloat randomMultiplier;
        void Fields(Base::JsonFields& f);
    };
    struct MultiplierByDay {
        // A range, not a single number: the data must give an object with min and max.
        RandomFloat day;
        float multiplier = 0;
        void Fields(Base::JsonFields& f);
    };
    struct GlassesSetOnline {
        std::uint32_t time = 0, numberPoints = 0;
        PlayerPositionModifier playerPositionModifier;
        RandomFloat randomMultiplierOnline;
        void Fields(Base::JsonFields& f);
    };
    struct GlassesSetOffline {
        RandomInt maximumTime, scoreInHour;
        PlayerPositionModifier playerPositionModifier;
        RandomFloat randomMultiplierOffline;
        void Fields(Base::JsonFields& f);
    };

    std::string type; ///< one of `ConstBotType`
    std::string typeCompetition;
    std::vector<StartingPoints> startingPoints;
    std::vector<MultiplierByDay> multiplierByDay;
    std::vector<GlassesSetOnline> glassesSetOnline;
    std::vector<GlassesSetOffline> glassesSetOffline;

    void Fields(Base::JsonFields& f);
};

struct BotNamesLibItem final : Core::BaseLibItem {
    std::string name;
    void Fields(Base::JsonFields& f);
};

class BotsLibrary final : public Core::BaseItemListLibrary<BotsLibrary, BotsLibItem> {
public:
    BotsLibrary();
    std::vector<BotsLibItem*> GetItemsByType(std::string_view type, std::string_view competition);
};

class BotNamesLibrary final : public Core::BaseItemListLibrary<BotNamesLibrary, BotNamesLibItem> {
public:
    BotNamesLibrary();
};

} // namespace Quillmont::Game
