/*
 * Gathers the component types of the battle pass screens and adds them to Platform::ComponentTypes
 * in one call.
 */
#include "game/passes/PassComponents.h"
#include "game/passes/AddTicketsOverlay.h"
#include "game/passes/BattlePassBuyWindow.h"
#include "game/passes/BattlePassInfoOverlay.h"
#include "game/passes/BattlePassPurse.h"
#include "game/passes/BattlePassWindow.h"
#include "game/passes/LevelPasses.h"
#include "game/passes/PassPanels.h"
#include "game/passes/PassSideItems.h"

namespace Quillmont::Game {

// A new component of the passes has to be listed here as well as declared with DECLARE_COMPONENT,
// or this call does not add it. PassPanel is abstract and BattlePassSidePanelItem has no default
// constructor, so the final classes derived from them stand in the list instead.
// BattlePassDropItemsGroup and BattlePassWindowContent are listed next to their one-sprite and
// one-stripe counterparts.
void RegisterPassComponents() {
    for (const Platform::ComponentType* type : {
             &BattlePassRegularSidePanelItem::StaticType(),
             &BattlePassShortSidePanelItem::StaticType(),
             &BattlePassAdsProgress::StaticType(),
             &AddTicketsBPOverlayItem::StaticType(),
             &AddTicketsBPOverlay::StaticType(),
             &BPTicketLevelItem::StaticType(),
             &LevelConditionPanelBPReminder::StaticType(),
             &BattlePassTurnsPanel::StaticType(),
             &BattlePassLivesPanel::StaticType(),
             &BattlePassDropItem::StaticType(),
             &BattlePassDropItemsGroup::StaticType(),
             &BattlePassOneSpriteDropItemsGroup::StaticType(),
             &ProgressBar::StaticType(),
             &BigPrizeBPItem::StaticType(),
             &BattlePassWindowHelpPanel::StaticType(),
             &BattlePassWindowContent::StaticType(),
             &BattlePassOneStripeWindowContent::StaticType(),
             &BattlePassWindow::StaticType(),
             &BattlePassBuyWindow::StaticType(),
             &BattlePassCharacterCardWindow::StaticType(),
             &BattlePassInfoOverlay::StaticType(),
             &BattlePassPurse::StaticType(),
         })
        Platform::ComponentTypes::Add(*type);
}

} // namespace Quillmont::Game
