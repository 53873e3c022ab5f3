#pragma once
#include "game/shell/WindowEntry.h"

/// Battle passes. Two of them keep two windows made from one template.
namespace Quillmont::Game {

using PassRef = std::shared_ptr<BattlePass>;

inline constexpr WindowEntry<std::string, PassRef, Base::Action<>, std::string> BattlePassWindowEntry{
    "BattlePassWindow", EWindowSource::Pass};
/// None while the player prepares a level or looks at the quests: `onClose` is called at once.
Ui::Window* OpenBattlePassWindow(PassRef battlePass, const std::string& placeTag, const std::string& openedFromTag,
                                 Base::Action<> onClose, bool useQueue);
inline constexpr WindowEntry<PassRef, std::string, Base::Action<>> BattlePassBuyWindowEntry{"BattlePassBuyWindow",
                                                                                            EWindowSource::Pass};
Ui::Window* OpenBattlePassBuyWindow(PassRef battlepass, Base::Action<> onBuy, const std::string& openedFromTag,
                                    bool useQueue);
inline constexpr WindowEntry<PassRef> BattlePassCharacterCardWindowEntry{"BattlePassCharacterCardWindow",
                                                                         EWindowSource::Pass};
Ui::Window* OpenBattlePassCharacterCardWindow(PassRef battlePass);
/// What ended passes still owe.
Ui::Window* OpenPendingBattlePassDropsWindow(Base::Action<> callback, bool useQueue);

} // namespace Quillmont::Game
