/*
 * Hands the component types of the shop and the special offers to the platform's register. The
 * work is a single pass over a fixed list, which covers windows, side panel items, cards and the
 * smaller parts they use. The types come from many headers, and this is where they are brought
 * together, so the include list above the function grows with the list inside it. No state is kept
 * here: each class supplies its own description through StaticType(), and the function passes it
 * on.
 */
#include "game/offers/OfferComponents.h"
#include "game/offers/AfkSpecialOfferWindow.h"
#include "game/offers/BankWindow.h"
#include "game/offers/BattlePassBankItem.h"
#include "game/offers/BattlePassExtensionSpecialOfferWindow.h"
#include "game/offers/BattlePassSaleSpecialOfferWindow.h"
#include "game/offers/BattlePassSpecialOfferWindow.h"
#include "game/offers/BoostsSpecialOfferWindow.h"
#include "game/offers/BundleOfferWindows.h"
#include "game/offers/CascadeSpecialOfferWindow.h"
#include "game/offers/CoinsForBeginnersSpecialOfferWindow.h"
#include "game/offers/DecorSkinConversionSpecialOfferWindow.h"
#include "game/offers/DoubleBattlePassSpecialOfferWindow.h"
#include "game/offers/GroupOfferWindows.h"
#include "game/offers/GrowingOfferWindows.h"
#include "game/offers/NpcSkinConversionSpecialOfferWindow.h"
#include "game/offers/OfferSideItems.h"
#include "game/offers/RestorePurchaseWindow.h"
#include "game/offers/SubscriptionOfferWindow.h"
#include "game/offers/WithImageSpecialOfferWindow.h"
#include "game/offers/WithImageTransitions.h"

namespace Quillmont::Game {

// A new component of the offers needs its header included above and an entry in this list;
// declaring the class does not put it here. SpecialOfferBuyItem and SpecialOfferSidePanelItem are
// left out, as they serve as bases: the first has a pure virtual SetDrop and the second a
// protected constructor that wants an offer kind. Their concrete children are listed instead, such
// as DoubleSpecialOfferBuyItem and AfkSpecialOfferItem. The function remembers nothing between
// calls, so a second call would pass the whole list on again.
void RegisterOfferComponents() {
    // The braces form an initializer list of pointers, so the entries must share one pointer type
    // or the loop does not compile. The addresses are taken from what StaticType() returns by
    // reference, which is why none can be null and the loop dereferences them without a check.
    // Types are added in the order written here.
    for (const Platform::ComponentType* type : {
             &BattlePassBankItem::StaticType(),
             &BankSimpleItem::StaticType(),
             &PackBankItem::StaticType(),
             &BankItemsContent::StaticType(),
             &BankWindow::StaticType(),
             &RestorePurchaseWindow::StaticType(),
             &BattlePassSaleOfferCharImage::StaticType(),
             &BattlePassSaleSpecialOfferWindow::StaticType(),
             &BattlePassExtensionSpecialOfferWindow::StaticType(),
             &BattlePassSpecialOfferWindow::StaticType(),
             &DoubleBattlePassSpecialOfferWindow::StaticType(),
             &UiSimpleMarketItem::StaticType(),
             &PackPrice::StaticType(),
             &AfkSpecialOfferWindow::StaticType(),
             &AfkSpecialOfferItem::StaticType(),
             &DoubleSpecialOfferBuyItem::StaticType(),
             &TripleSpecialOfferBuyItem::StaticType(),
             &NpcSkinOfferPanelItem::StaticType(),
             &DoubleSpecialOfferWindow::StaticType(),
             &TripleSpecialOfferWindow::StaticType(),
             &DoubleSpecialOfferItem::StaticType(),
             &TripleSpecialOfferItem::StaticType(),
             &FirstPaySpecialOfferItem::StaticType(),
             &WithImageSpecialOfferItem::StaticType(),
             &SimpleSpecialOfferItem::StaticType(),
             &ConversionEventSpecialOfferItem::StaticType(),
             &WithImageEventSpecialOfferItem::StaticType(),
             &DecorPlusNpcSkinSpecialOfferItem::StaticType(),
             &DoubleSpecialOfferWithSkinItem::StaticType(),
             &SubscriptionSpecialOfferItem::StaticType(),
             &SubscriptionOfferWindow::StaticType(),
             &BoostsSpecialOfferWindow::StaticType(),
             &DecorSkinConversionSpecialOfferWindow::StaticType(),
             &NpcSkinConversionSpecialOfferWindow::StaticType(),
             &SpecialOfferWindow::StaticType(),
             &DecorPlusNpcSkinItem::StaticType(),
             &DecorPlusNpcSkinSpecialOfferWindow::StaticType(),
             &SimpleSpecialOfferWindow::StaticType(),
             &DoubleSpecialOfferWithSkinWindow::StaticType(),
             &WithImageSpecialOfferWindow::StaticType(),
             &BoostsSpecialOfferItem::StaticType(),
             &NpcSkinConversionSpecialOfferItem::StaticType(),
             &DecorSkinConversionSpecialOfferItem::StaticType(),
             &MoneyBoxSpecialOfferPanel::StaticType(),
             &PiggyBankSpecialOfferItem::StaticType(),
             &CascadeSpecialOfferItem::StaticType(),
             &CoinsForBeginnersSpecialOfferItem::StaticType(),
             &ShortBPSpecialOfferItem::StaticType(),
             &RegularBPSpecialOfferItem::StaticType(),
             &ShortBPExtensionSpecialOfferItem::StaticType(),
             &RegularBPExtensionSpecialOfferItem::StaticType(),
             &DoubleBPSpecialOfferItem::StaticType(),
             &ShortBPSaleSpecialOfferItem::StaticType(),
             &RegularBPSaleSpecialOfferItem::StaticType(),
             &CascadeItem::StaticType(),
             &WithImageItemTransition::StaticType(),
             &WithImageItemTransitionController::StaticType(),
             &CoinsForBeginnersSpecialOfferWindow::StaticType(),
             &CascadeSpecialOfferWindow::StaticType(),
             &MoneyBoxSpecialOfferWindow::StaticType(),
             &MoneyBoxInfoOverlay::StaticType(),
             &PiggyBankInfoOverlay::StaticType(),
             &UnicornPiggyBankSpecialOfferWindow::StaticType(),
             &BankItemStartLevelBoostsGroup::StaticType(),
             &OfferDrops::StaticType(),
         })
        Platform::ComponentTypes::Add(*type);
}

} // namespace Quillmont::Game
