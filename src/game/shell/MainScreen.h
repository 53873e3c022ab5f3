#pragma once
#include "game/shell/BaseScreen.h"
#include "game/shell/ScreenNames.h"

namespace Quillmont::Game {

class QuestLibItem;
struct BPEventDecor;
struct DecorSkinLibItem;
struct NpcSkinLibItem;
struct PreviewDecors;

enum class MainScreenType : std::int32_t { Location = 0, Wardrobe = 1, Makeup = 2 };

struct MainScreenTypeUtil {
    static MainScreenType FromDressingType(DressingType dressingType);
    /// Throws for the location.
    static DressingType GetDressingType(MainScreenType dressingMainScreenType);
};

/// What all main screens take.
struct MainScreenParamsForLoad : BaseScreenParamsForLoad {
    const QuestLibItem* quest = nullptr; ///< to be completed when the screen begins its work
    Base::Action<int> onQuestComplete;   ///< with the transaction that paid for it, or -1
    bool returningToScreen = false;      ///< from a preview, or from what was won there

    MainScreenParamsForLoad() = default;
    MainScreenParamsForLoad(const QuestLibItem* quest, Base::Action<int> onQuestComplete, bool returningToScreen)
        : quest(quest), onQuestComplete(std::move(onQuestComplete)), returningToScreen(returningToScreen) {}
};

/// What others ask of a main screen while it is shown.
class IMainScreen {
public:
    virtual ~IMainScreen() = default;
    /// The location, or whose dressing room it is.
    virtual int PlaceId() const = 0;
};

struct LocationScreenParamsForLoad final : MainScreenParamsForLoad {
    int locationId = 0;
    std::shared_ptr<const PreviewDecors> decors;    ///< to be looked at before they are bought
    const DecorSkinLibItem* gettedDecor = nullptr;  ///< that the player has just got
    std::shared_ptr<const BPEventDecor> eventDecor; ///< to be bought with what a pass brings
    bool afterBuyDecor = false;

    std::string ToString() const override { return "locId:" + std::to_string(locationId); }
};

struct DressingScreenParamsForLoad final : MainScreenParamsForLoad {
    int npcId = 0;
    bool enteredManually = false;
    const NpcSkinLibItem* dropSkin = nullptr; ///< that the player has just got

    std::string ToString() const override { return "npcId:" + std::to_string(npcId); }
};

struct RunnerScreenParamsForLoad final : BaseScreenParamsForLoad {
    std::string LevelSceneName;
    std::string ToString() const override { return LevelSceneName; }
};

} // namespace Quillmont::Game
