#pragma once
#include "core/library/Library.h"
#include "game/player/economy/DropData.h"
#include "game/player/economy/PaidSettings.h"

/// What goes with friends, letters and the store.
namespace Quillmont::Game {

struct AvatarsLibItem final : Core::BaseLibItem {
    std::string gameName;
    int uiBundle = 0; ///< with its picture
    bool def = false; ///< everybody has it
    PaidSettings paidSettings;
    int skin = 0;
    void Fields(Base::JsonFields& f);

    bool IsPaid() const { return paidSettings.isPaid; }
    bool IsAvailable() const; ///< may be bought
};

/// A letter that a friend seems to have sent.
struct FakeMailLibItem final : Core::BaseLibItem {
    std::string textBody, textButton;
    int platformAction = 0; ///< what its button does
    void Fields(Base::JsonFields& f);
};

struct PlatformActionLibItem final : Core::BaseLibItem {
    struct DropList {
        int limit = 0;
        std::vector<DropData> drop;
        void Fields(Base::JsonFields& f);
    };
    struct PlatformParam {
        std::string message;
        TargetingRules targeting;
        std::vector<DropList> dropList;
        void Fields(Base::JsonFields& f);
    };
    struct PlatformItem {
        std::string type; ///< "invite" or "request"
        std::vector<PlatformParam> param;
        void Fields(Base::JsonFields& f);
    };

    PlatformItem action;
    void Fields(Base::JsonFields& f);
};

/// How players are asked to rate the game.
struct RateUsWindowLibItem final : Core::BaseLibItem {
    struct ShowTargetingData {
        TargetingRules targeting;
        void Fields(Base::JsonFields& f);
    };
    struct ShowTriggerData {
        std::string triggerType, value;
        void Fields(Base::JsonFields& f);
    };

    std::string windowType;
    std::vector<DropData> drops;
    std::vector<ShowTargetingData> showTargeting; ///< all must match
    std::vector<ShowTriggerData> showTrigger;     ///< any of them
    std::string goodRatingAction, badRatingAction;
    int order = 0;              ///< the lowest comes first
    int goodRatingMinValue = 0; ///< from here on `positiveLink` is opened
    std::string positiveLink, negativeLink;
    void Fields(Base::JsonFields& f);

    /// The first one that holds now; null for none.
    const ShowTriggerData* GetSuitableTriggerData(std::string_view triggerType) const;
};

class AvatarsLibrary final : public Core::BaseItemListLibrary<AvatarsLibrary, AvatarsLibItem> {
public:
    AvatarsLibrary();
    const AvatarsLibItem& GetRandomAvatar();
};

class FakeMailLibrary final : public Core::BaseItemListLibrary<FakeMailLibrary, FakeMailLibItem> {
public:
    FakeMailLibrary();
};

class PlatformActionLibrary final : public Core::BaseItemListLibrary<PlatformActionLibrary, PlatformActionLibItem> {
public:
    PlatformActionLibrary();
};

class RateUsWindowLibrary final : public Core::BaseItemListLibrary<RateUsWindowLibrary, RateUsWindowLibItem> {
public:
    RateUsWindowLibrary();
    /// The one of the lowest order among those whose time has come; null for none.
    const RateUsWindowLibItem* GetSuitableItem(std::string_view triggerType);
};

} // namespace Quillmont::Game
