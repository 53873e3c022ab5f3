/*
 * Hands the component types of the event windows, overlays, panels and list items to
 * Platform::ComponentTypes in one pass. The work is a single loop over a fixed list: the list
 * holds pointers to type descriptions, and the loop passes them on one by one in the order
 * written. The groups follow the headers above, from the shared overlay and side panel item
 * through mystery case, collection, daily bonus, gacha and sticker album to the battle pass decor
 * event.
 */
#include "game/events/EventComponents.h"
#include "game/events/BattlePassDecorEventWindow.h"
#include "game/events/CollectionHud.h"
#include "game/events/CollectionWindow.h"
#include "game/events/DailyBonusHud.h"
#include "game/events/DailyBonusWindow.h"
#include "game/events/DecorEventPanels.h"
#include "game/events/GachaEventWindow.h"
#include "game/events/GachaHud.h"
#include "game/events/GachaWindows.h"
#include "game/events/MultiplierBuyWindow.h"
#include "game/events/MysteryCaseDialogs.h"
#include "game/events/MysteryCaseHud.h"
#include "game/events/MysteryCaseRewardOverlay.h"
#include "game/events/MysteryCaseWindow.h"
#include "game/events/StickerAlbumHud.h"
#include "game/events/StickerAlbumWindow.h"

namespace Quillmont::Game {

// The list is kept by hand, so a new event component needs its own entry here besides its
// DECLARE_COMPONENT, and its header must be included above. The function keeps no record of having
// run: each call hands over the whole list again.
void RegisterEventComponents() {
    // The braces make an initializer list, which can't hold references, so the list is one of
    // addresses and is dereferenced for Add. The element type is deduced from the entries, so each
    // StaticType() has to return the same type, by reference; a call that returned a temporary
    // would not compile here.
    for (const Platform::ComponentType* type : {
             &EventInfoOverlay::StaticType(),
             &EventSidePanelItem::StaticType(),
             &MysteryCaseBoxItem::StaticType(),
             &MysteryCaseStepItem::StaticType(),
             &MysteryCaseGains::StaticType(),
             &MysteryCaseWindow::StaticType(),
             &MysteryCaseBadBoxWindow::StaticType(),
             &MysteryCaseQuitWindow::StaticType(),
             &MysteryCaseInfoOverlay::StaticType(),
             &MysteryCaseRewardOverlay::StaticType(),
             &MysteryCaseEventItem::StaticType(),
             &CollectionProgressBar::StaticType(),
             &CollectionWindowItem::StaticType(),
             &CollectionWindow::StaticType(),
             &CollectionPanel::StaticType(),
             &CollectionInfoOverlay::StaticType(),
             &CollectionOverlay::StaticType(),
             &DailyBonusBaseItem::StaticType(),
             &DailyBonusSmalItem::StaticType(),
             &DailyBonusBigItem::StaticType(),
             &DailyBonusWindowContent::StaticType(),
             &DailyBonusWindow::StaticType(),
             &DailyBonusInfoOverlay::StaticType(),
             &DailyBonusSidePanelItem::StaticType(),
             &GachaCharItem::StaticType(),
             &GachaEventWindowAnimationListener::StaticType(),
             &GachaRewardSlot::StaticType(),
             &GachaEventWindow::StaticType(),
             &GachaInfoDropItem::StaticType(),
             &GachaWindowDropInfoPanel::StaticType(),
             &GachaBuyCurrencyWindow::StaticType(),
             &GachaProbabilitiesWindow::StaticType(),
             &GachaTimeEndWindow::StaticType(),
             &GachaEventItem::StaticType(),
             &GachaInfoOverlay::StaticType(),
             &GachaProgressBar::StaticType(),
             &GachaLevelWinPanel::StaticType(),
             &StickerSlot::StaticType(),
             &StickerPage::StaticType(),
             &StickerPageFlipper::StaticType(),
             &StickerAlbumProgressItem::StaticType(),
             &StickerAlbumWindow::StaticType(),
             &StickerAlbumInfoOverlay::StaticType(),
             &StickerAlbumEventItem::StaticType(),
             &BattlePassDecorEventDropItem::StaticType(),
             &BattlePassDecorEventDropItemsGroup::StaticType(),
             &BPPrizeItemChest::StaticType(),
             &BattlePassDecorEventPrizeItem::StaticType(),
             &BattlePassDecorEventWindow::StaticType(),
             &MultiplierBuyItem::StaticType(),
             &MultiplierBuyWindow::StaticType(),
             &BPTokenCurrencyPanel::StaticType(),
             &BattlePassDecorEventItem::StaticType(),
             &BattlePassDecorEventInfoOverlay::StaticType(),
         })
        Platform::ComponentTypes::Add(*type);
}

} // namespace Quillmont::Game
