/*
 * Sells a helper, for its price or for a watched film, beside the packs of its base window, and
 * turns over the card of what was bought. The helper's purchase raises a flag that OnSold reads
 * and clears to know which card to turn. From there control runs through the flight of the price
 * and the showing of the goods to OnTurned. That gives the window back while something is still on
 * sale; otherwise it uncovers the picture and the continue button, whose click flies the main
 * reward off and closes the window.
 */
#include "game/offers/WithImageSpecialOfferWindow.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(WithImageSpecialOfferWindow, BundleOfferWindow) {
    type.Field("uiMarketItem", &WithImageSpecialOfferWindow::_uiMarketItem)
        .Field("helperCard", &WithImageSpecialOfferWindow::_helperCard)
        .Field("helperDone", &WithImageSpecialOfferWindow::_helperDone)
        .Field("mainReward", &WithImageSpecialOfferWindow::_mainReward)
        .Field("offerPicture", &WithImageSpecialOfferWindow::_offerPicture)
        .Field("mainRewardFlyParticles", &WithImageSpecialOfferWindow::_mainRewardFlyParticles)
        .Field("continueButton", &WithImageSpecialOfferWindow::_continueButton)
        .Field("continueText", &WithImageSpecialOfferWindow::_continueText)
        .Field("transitions", &WithImageSpecialOfferWindow::_transitions);
}

void WithImageSpecialOfferWindow::Load(BankType type, Action<> onClose, Action<> onPicture) {
    // Undoes what OnTurned leaves behind, a visible continue button and a hidden timer. It stands
    // before the early returns, so it holds even when nothing can be loaded.
    _continueButton->Owner().SetActive(false);
    _timer->GetTransform().Parent()->Owner().SetActive(true);
    if (!LoadPair(type, std::move(onClose))) return;
    // SetMarketContent dereferences this item, so without one the window has to end here.
    if (!TheOffer<GroupSpecialOfferController>()->CurrentMarketItem()) return EndAtOnce();
    Dummy().title->SetText(Locale("withImageSpecialOffer.title"));
    _continueText->SetText(LocaleLibrary::Text("overlays.tap.tapContinue"));
    // The main reward is the first decor skin in the cheapest pack. Without a skin its slot is
    // hidden.
    const Drops goods = Drops::Known(TheOffer<GroupSpecialOfferController>()->CheapestPack().drop);
    _mainReward->Owner().SetActive(!goods.decorSkins.empty());
    if (!goods.decorSkins.empty())
        _mainReward->SetData(UIDrop::DatasOf(Drops(Drops::Items{goods.decorSkins.front()})).front());
    SetMarketContent();
    const auto picture = Art<Sprite>("offerPicture.png");
    // A missing picture is no failure: everything else is loaded by now, and only the sprite and
    // the onPicture call are skipped.
    if (!picture) return;
    _offerPicture->SetSprite(picture);
    onPicture();
}

void WithImageSpecialOfferWindow::SetMarketContent() {
    const auto* offer = TheOffer<GroupSpecialOfferController>();
    const MarketLibItem& helper = *offer->CurrentMarketItem();
    const GameAdsController* films = Player::Get().Ads;
    const bool hasFilm = films && films->CanShowAdsNow(EAdsPlace::Action3Images).IsAvailable();
    // This also decides how the helper is paid for: with a value OnMarketClick plays a film,
    // without one it asks the price. When a film can be shown but brings no drops, the price is
    // used as well.
    _advDrop = hasFilm ? films->GetDrops(EAdsPlace::Action3Images) : std::nullopt;
    if (_advDrop) _uiMarketItem->SetAdvInfo(helper, *_advDrop);
    else _uiMarketItem->SetInfo(helper);
    SetHelperBought(offer->TestSubItemBought(OfferSubItemType::Market, helper.id));
}

void WithImageSpecialOfferWindow::SetHelperBought(bool isBought) {
    constexpr float FADED = 0.5f;
    _helperCard->alpha = isBought ? FADED : 1;
    _helperDone->SetActive(isBought);
    if (isBought) _uiMarketItem->Lock();
    else _uiMarketItem->Unlock();
}

void WithImageSpecialOfferWindow::AttachListeners() {
    BundleOfferWindow::AttachListeners();
    ListenTo(_uiMarketItem->OnBuyClick, Bind(this, &WithImageSpecialOfferWindow::OnMarketClick));
    ListenTo(*_continueButton, Bind(this, &WithImageSpecialOfferWindow::OnContinueClick));
}

void WithImageSpecialOfferWindow::OnMarketClick(const MarketLibItem& item) {
    if (_advDrop) return OnWatchAdvClick();
    Purchase purchase = PurchaseOfHelper(item.Price(), item.Drop());
    purchase.moneyFlies = true;
    // Too little money leads to the bank. Sell would answer the same case with its internet alert,
    // so the check has to come first.
    if (purchase.CanPay()) Sell(std::move(purchase));
    else OpenBankWindow("", "", false, nullptr, false);
}

/// Whatever becomes of the film, the window is open again afterwards.
void WithImageSpecialOfferWindow::OnWatchAdvClick() {
    if (!CanWatchAd(EAdsPlace::Action3Images)) return;
    LockInteraction();
    Player::Get().Ads->ShowAd(EAdsPlace::Action3Images, _advDrop, Bind(this, [this](const ShowAdResult& result) {
                                  // Started is not the end of the film, so the lock stays until a
                                  // later result. Of those, only Watched hands over the helper.
                                  if (result.Status == EAdStatus::Started) return;
                                  AllowInteraction();
                                  if (result.Status == EAdStatus::Watched)
                                      HandOver(PurchaseOfHelper(Price(), *_advDrop));
                              }));
}

Purchase WithImageSpecialOfferWindow::PurchaseOfHelper(Purchase::Cost cost, const Drops& goods) {
    const auto* offer = TheOffer<WithImageSpecialOfferController>();
    const char* place = offer && offer->Type == BankType::Conversion ? "action_3_slots" : "action_3_slots_season";
    // A running offer may change what the helper brings; without one the goods are passed on as
    // they are.
    Purchase purchase{
        .cost = std::move(cost), .goods = offer ? offer->GoodsOfMarketItem(goods) : goods, .place = {place, ""}};
    // The item's id is fixed now, while the card still shows what is being bought. The step marks
    // the helper as the thing sold, for OnSold, and ends the offer when the controller says that
    // this purchase completes it.
    return WithRecord(std::move(purchase), Bind(this, [this, id = _uiMarketItem->ItemId()] {
                          _isHelperBought = true;
                          auto* running = TheOffer<WithImageSpecialOfferController>();
                          if (running && running->OnSubItemBought(OfferSubItemType::Market, id)) EndOffer();
                      }));
}

/// The card of what was bought turns over. Behind the last one lies the picture.
void WithImageSpecialOfferWindow::OnSold(const Drops& goods) {
    // Card 0 is the helper and the packs follow from 1, so a last pack of 1 turns card 2. The flag
    // is cleared in the same step, or the next pack sold would be taken for the helper.
    const std::size_t card = std::exchange(_isHelperBought, false) ? 0 : 1 + LastCard();
    if (card == 0) SetHelperBought(true);
    else MarkBought();
    const Action<> turn = Bind(this, [this, card] {
        LockInteraction();
        _transitions->Rotate(card, Bind(this, &WithImageSpecialOfferWindow::OnTurned));
    });
    // One after the other: the price flies, the goods are shown, then the card turns. The lock
    // taken for the turn is released in OnTurned.
    FlyPrice(Bind(this, [this, goods, turn] { ShowGoods(goods, turn); }));
}

/// Crystals do, from the counter to the helper. Everything else was paid elsewhere.
void WithImageSpecialOfferWindow::FlyPrice(Action<> onDone) {
    constexpr int PARTS = 5;
    constexpr float TIME = 0.8f;
    auto* flights = GameHudPriceController::TryGet();
    // Without a price to fly or a HUD to fly it, the next step runs at once, so the goods are
    // shown all the same.
    if (PriceFlight() < 0 || !flights) return onDone();
    const Price& price = _uiMarketItem->MarketItem()->Price();
    LockInteraction();
    flights->ApplyHudPrice(price, _uiMarketItem->PriceIcoTransform().Position(), PriceFlight(),
                           {.countPerPart = std::max(price.GetHard() / PARTS, 1),
                            .previewType = PreviewType::size150x150,
                            .duration = TIME,
                            .from = _counters->Crystals()},
                           Bind(this, [this, onDone] {
                               AllowInteraction();
                               onDone();
                           }));
}

void WithImageSpecialOfferWindow::OnTurned() {
    if (!IsOver()) return AllowInteraction();
    EndWith(nullptr); // nothing is on sale any more, but the picture wants to be seen
    _timer->GetTransform().Parent()->Owner().SetActive(false);
    // The lock from the turn is still held here and lasts until the picture is uncovered. Only
    // then can the continue button be tapped.
    _transitions->Final(Bind(this, [this] {
        AllowInteraction();
        _continueButton->Owner().SetActive(true);
    }));
}

void WithImageSpecialOfferWindow::OnContinueClick(Ui::BaseButton&) {
    constexpr Ui::DebugInfo INFO = "WithImageSpecialOfferWindow::OnContinueClick";
    constexpr float START = 0.25f, FLIGHT = 1, VANISH = 2, VANISHING = 0.5f, LARGE = 2, OVERSHOOT = 2;
    constexpr Vec2 TARGET{-380, -500};
    // Hidden first, so a second tap cannot start another flight.
    _continueButton->Owner().SetActive(false);
    _mainRewardFlyParticles->SetActive(true);
    _transitions->HideOfferPic();
    UiRect& reward = _mainReward->Owner().GetRect();
    _flight = Sequence::Create();
    // The reward moves and grows from 0.25 to 1.25 seconds, rests until 2, shrinks to nothing by
    // 2.5, and then the window closes.
    _flight.Insert(START, Ui::DOAnchorPosDbg(reward, INFO, TARGET, FLIGHT).SetEase(EEase::InOutCubic))
        .Insert(START, Ui::DOScaleDbg(reward, INFO, LARGE, FLIGHT))
        .Insert(VANISH, Ui::DOScaleDbg(reward, INFO, 0, VANISHING).SetEase({EEase::InBack, OVERSHOOT}))
        .AppendCallback(Bind(this, [this] { Close(); }));
}

void WithImageSpecialOfferWindow::BeginShow() {
    BundleOfferWindow::BeginShow();
    _transitions->Show();
}

void WithImageSpecialOfferWindow::AnimateHide(Action<> onDone) {
    _transitions->Hide();
    BundleOfferWindow::AnimateHide(std::move(onDone));
}

void WithImageSpecialOfferWindow::ClearOnDestroy(bool restart) {
    // Stopped before the resets below, or a flight still running would move and scale the reward
    // again. They put it back at its starting place and size.
    _flight.Kill();
    _mainRewardFlyParticles->SetActive(false);
    _mainReward->Owner().GetRect().SetAnchoredPosition({});
    _mainReward->GetTransform().SetLocalScale({1, 1, 1});
    BundleOfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
