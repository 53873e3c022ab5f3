#pragma once
#include "game/app/screens/BaseScreen.h"
#include "game/app/screens/ScreenNames.h"

namespace Quillmont::Game {

class QuestLibItem;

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

} // namespace Quillmont::Game
