#pragma once
#include "core/library/Library.h"
#include "game/player/economy/Drops.h"
#include "game/player/library/ResponseTargeting.h"

/// Presents: with letters, for coming back every day.
namespace Quillmont::Game {

struct RewardLibItem final : Core::BaseLibItem {
    std::string title, text1, text2;
    TargetingRules targeting;
    std::string
        type; ///< of its window: "email", "letterWithBox", "return", "group", "idfa", "idfa_refused", "idfa_accept"
    std::vector<DropData> drop;

    const Drops& Drop() const { return _drop ? *_drop : _drop.emplace(Drops::Known(drop)); }
    void Fields(Base::JsonFields& f);

private:
    mutable std::optional<Drops> _drop;
};

/// A row of days, each with its present.
struct DailyLibItem final : Core::BaseLibItem {
    struct Day {
        std::vector<DropData> dayDrop;

        const Drops& Drop() const { return _drop ? *_drop : _drop.emplace(Drops::Known(dayDrop)); }
        Drops CreateDrops() const { return Drops::Known(dayDrop); }
        void Fields(Base::JsonFields& f);

    private:
        mutable std::optional<Drops> _drop;
    };

    int typeId = 0;
    int priority = 0; ///< the highest that the player may have is played
    std::vector<Day> days;
    TargetingRules targeting;
    bool repeat = false; ///< can be played again when it is over
    int durationInDays = 0;

    void Fields(Base::JsonFields& f);
};

struct NotificationLibItem final : Core::BaseLibItem {
    struct NotificationText {
        int uniqId = 0;
        std::string title, message;
        void Fields(Base::JsonFields& f);
    };

    std::string name;                   ///< of its kind
    std::vector<NotificationText> text; ///< one of them is shown
    int priority = 0;
    bool clearFlag = false;

    void Fields(Base::JsonFields& f);
};

class RewardLibrary final : public Core::BaseItemListLibrary<RewardLibrary, RewardLibItem> {
public:
    RewardLibrary();
    std::vector<RewardLibItem*> GetItemsByType(std::string_view type);
    /// The first that the player may have.
    RewardLibItem* GetItemByTargeting(std::string_view type);
};

class DailyLibrary final : public Core::BaseItemListLibrary<DailyLibrary, DailyLibItem> {
public:
    DailyLibrary();
};

class NotificationLibrary final : public Core::BaseItemListLibrary<NotificationLibrary, NotificationLibItem> {
public:
    NotificationLibrary();
    NotificationLibItem* GetItemByIdentifier(std::string_view name);
};

} // namespace Quillmont::Game
