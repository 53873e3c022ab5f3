/*
 * Connects the special offers to the home scene, the ads, the analytics and the windows.
 * OpenWindow looks at the kind of the offer and passes it to Open, which picks the window and
 * hands it the callback to call when done. The queries about places and ads answer no when the
 * controller they ask is absent. The one thing remembered between calls is the last pack of
 * clothes, which tells whether its window must be made for another pack.
 */
#include "game/offers/OfferGame.h"
#include "core/logging/Debug.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/player/Player.h"
#include "game/player/offers/BaseSpecialOfferController.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/OfferWindows.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {
namespace {

using Done = IOfferGame::Done;

// The name by which the window manager is asked whether the clothes window is in use.
constexpr std::string_view CLOTHES_WINDOW = "NpcSkinConversionSpecialOfferWindow";

/// Which window each kind has. `isOtherPack`: the window that is kept came with an earlier one.
void Open(BankType type, bool isOtherPack, const Done& onDone) {
    using enum BankType;
    // Kinds that share a window, such as ShorBPOffer and RegularBPOffer, pass their type along so
    // that the window can tell them apart.
    switch (type) {
    case MoneyBox:
        OpenMoneyBoxWindow(onDone, true);
        return;
    case NpcSkinConversion:
        OpenNpcSkinConversionSpecialOfferWindow(type, onDone, isOtherPack, true);
        return;
    case AFK:
        OpenAfkSpecialOfferWindow(onDone, true);
        return;
    case DecorSkinConversion:
        OpenDecorSkinConversionSpecialOfferWindow(onDone, true);
        return;
    case DoubleSpecialOffer:
        OpenDoubleSpecialOfferWindow(onDone, true);
        return;
    case ShorBPOffer:
    case RegularBPOffer:
        OpenBattlePassSpecialOfferWindow(type, onDone, true);
        return;
    case ShortBPExtension:
    case RegularBPExtension:
        OpenBattlePassExtensionSpecialOfferWindow(type, onDone, true);
        return;
    case BoostsOffer:
        OpenBoostsSpecialOfferWindow(onDone, true);
        return;
    case DoubleBPOffer:
        OpenDoubleBattleSpecialPassOfferWindow(type, onDone, true);
        return;
    case ShorSaleBPOffer:
    case RegularSaleBPOffer:
        OpenBattlePassSaleSpecialOfferWindow(type, onDone, true);
        return;
    case CoinsForBeginners:
        OpenCoinsForBeginnersSpecialOfferWindow(onDone, true);
        return;
    case TripleSpecialOffer:
        OpenTripleSpecialOfferWindow(onDone, true);
        return;
    case Cascade:
        OpenCascadeSpecialWindow(onDone, false);
        return;
    case PiggyBank:
        OpenUnicornPiggyBankWindow(onDone, true);
        return;
    default:
        // The callback is still called, or whoever waits for the window to close would wait
        // forever.
        Core::Debug::LogErrorFormat("no window opens for offers of the kind {0}", Platform::NameOf(type));
        onDone();
    }
}

} // namespace

bool OfferGame::HasPlace() const { return SceneDecorController::TryGet(); }

bool OfferGame::IsInPlace(const DecorLibItem& decor) const {
    // The first check keeps Get() from being called where there is no decor controller.
    return SceneDecorController::TryGet() && SceneDecorController::Get().FindDecor(&decor);
}

bool OfferGame::CanShowAdsEver(EAdsPlace place) const {
    const GameAdsController* ads = Player::Get().Ads;
    return ads && ads->CanShowAdsEver(place);
}

void OfferGame::OpenWindow(BaseSpecialOfferController& offer, bool, Done onDone) {
    bool isOtherPack = false;
    // While the window is in use the remembered pack is left alone, so a change of pack is noticed
    // at a later opening.
    if (offer.Type == BankType::NpcSkinConversion && !GameWindowManager::IsInUse(CLOTHES_WINDOW)) {
        const int pack = offer.CurrentMainBankItem() ? offer.CurrentMainBankItem()->id : 0;
        // The exchange stores the new id and gives back the old one. Starting from 0, pack 12
        // gives true, pack 12 again gives false, and pack 15 then gives true.
        isOtherPack = std::exchange(_clothesPack, pack) != pack;
    }
    Open(offer.Type, isOtherPack, onDone);
}

void OfferGame::LogActivity(const BaseSpecialOfferController& offer, std::string_view place, std::string_view status) {
    const BankLibItem* pack = offer.CurrentMainBankItem();
    // The kind is reported as its number, so renumbering BankType would change the meaning of the
    // reports. An offer without a pack reports 0.
    GameAnalyticsController::LogOfferActivityEvent(place, static_cast<int>(offer.Type), status, pack ? pack->id : 0);
}

} // namespace Quillmont::Game
