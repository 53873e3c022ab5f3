/*
 * Lists which kinds of buttons stand to the left and right of the home, and in what order. Both
 * methods build their list anew from the addresses of the types' static descriptions, so no button
 * is created and nothing is kept between calls. A new kind needs its header included here and an
 * entry in one of the lists.
 */
#include "game/app/root/SideItemList.h"
#include "game/app/assets/BundlesDownloadWindow.h"
#include "game/events/DailyBonusHud.h"
#include "game/events/DecorEventPanels.h"
#include "game/events/GachaHud.h"
#include "game/events/MysteryCaseHud.h"
#include "game/events/StickerAlbumHud.h"
#include "game/offers/OfferSideItems.h"
#include "game/passes/PassSideItems.h"
#include "game/ui/hud/SideItems.h"

namespace Quillmont::Game {

/// Passes first, then events.
ISideItems::Kinds SideItemList::Left() const {
    // An entry names only a kind; whether such a button has anything to show now is not decided
    // here.
    return {
        &BattlePassRegularSidePanelItem::StaticType(),
        &BattlePassShortSidePanelItem::StaticType(),
        &MysteryCaseEventItem::StaticType(),
        &StickerAlbumEventItem::StaticType(),
        &BattlePassDecorEventItem::StaticType(),
        &GachaEventItem::StaticType(),
    };
}

/// What is given and told, then offers.
ISideItems::Kinds SideItemList::Right() const {
    // The first five entries, down to AskIDFAItem, are the ones that aren't offers. Offers begin
    // with NpcSkinConversionSpecialOfferItem, so a new offer belongs below that border to keep the
    // grouping.
    return {
        &DailyBonusSidePanelItem::StaticType(),
        &MailPanelItem::StaticType(),
        &DownloadBundlesItem::StaticType(),
        &FacebookItem::StaticType(),
        &AskIDFAItem::StaticType(),
        &NpcSkinConversionSpecialOfferItem::StaticType(),
        &MoneyBoxSpecialOfferPanel::StaticType(),
        &DecorSkinConversionSpecialOfferItem::StaticType(),
        &PiggyBankSpecialOfferItem::StaticType(),
        &BoostsSpecialOfferItem::StaticType(),
        &AfkSpecialOfferItem::StaticType(),
        &DoubleSpecialOfferItem::StaticType(),
        &TripleSpecialOfferItem::StaticType(),
        &CascadeSpecialOfferItem::StaticType(),
        &CoinsForBeginnersSpecialOfferItem::StaticType(),
        &ShortBPSpecialOfferItem::StaticType(),
        &RegularBPSpecialOfferItem::StaticType(),
        &ShortBPExtensionSpecialOfferItem::StaticType(),
        &RegularBPExtensionSpecialOfferItem::StaticType(),
        &DoubleBPSpecialOfferItem::StaticType(),
        &ShortBPSaleSpecialOfferItem::StaticType(),
        &RegularBPSaleSpecialOfferItem::StaticType(),
        &FirstPaySpecialOfferItem::StaticType(),
        &WithImageSpecialOfferItem::StaticType(),
        &SimpleSpecialOfferItem::StaticType(),
        &ConversionEventSpecialOfferItem::StaticType(),
        &WithImageEventSpecialOfferItem::StaticType(),
        &DecorPlusNpcSkinSpecialOfferItem::StaticType(),
        &SubscriptionSpecialOfferItem::StaticType(),
        &DoubleSpecialOfferWithSkinItem::StaticType(),
    };
}

} // namespace Quillmont::Game
