/*
 * Fills the cards of the shop and turns taps on them into events, log entries or films. SetInfo of
 * each kind of card calls Fill, which remembers the pack, writes amount and price and starts the
 * click log anew. A buy click only raises OnBuyClick with the remembered pack. A film card instead
 * runs the ad itself, holding the window locked until a final status comes, and then has the
 * window show the reward and reload. The window's content drives the entry tweens and tells cards
 * whether they are in view.
 */
#include "game/offers/BankItems.h"
#include "core/logging/Debug.h"
#include "game/offers/BankWindow.h"
#include "game/player/Player.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/WindowText.h"
#include "game/ui/GameUIController.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

void LogExplored(std::string_view status, int bankId) {
    GameAnalyticsController::LogEvent(Records::ExploreBankMeta(status, bankId));
}

} // namespace

// --- All of them

DECLARE_COMPONENT(BaseBankItem, Component) {
    type.Field("contentTransform", &BaseBankItem::_contentTransform)
        .Field("canvasGroup", &BaseBankItem::_canvasGroup)
        .Field("areaTapItem", &BaseBankItem::_areaTapItem)
        .Field("currencyLabel", &BaseBankItem::_currencyLabel)
        .Field("buyButton", &BaseBankItem::_buyButton)
        .Field("particles", &BaseBankItem::_particles)
        .Field("design", &BaseBankItem::_design)
        .Field("designImages", &BaseBankItem::_designImages);
}

void BaseBankItem::OnAwake() { _buyButton->AddClickListener(Bind(this, &BaseBankItem::OnClick)); }

void BaseBankItem::OnClick(Ui::BaseButton&) {
    if (_bankItem) OnBuyClick.Raise(*_bankItem);
}

void BaseBankItem::Fill(const BankLibItem& pack) {
    // Only the address is kept, so the pack must outlive its use by this card.
    _bankItem = &pack;
    int money = 0; // of whichever currency
    // Amounts are summed across currencies: 100 of one and 20 of another show as 120.
    for (const DropItem& item : Drops::Known(pack.drop).money) money += item.value;
    _currencyLabel->SetText(std::to_string(money));
    _buyButton->SetText(AppPurchasingUtil::GetStoreLocalizedPrice(pack));
    AddLogListeners();
}

void BaseBankItem::AddLogListeners() {
    // Without this a card that is filled again would report each tap once per filling.
    RemoveLogListeners();
    const auto once = [this](Ui::BaseButton& button, std::string_view status) {
        // The id is copied now, so these listeners keep reporting the pack they were made for. The
        // status is only a view, which must outlive the listener; the literals below do.
        _logging.push_back(button.SubscribeClick([id = ItemId(), status, isDone = false](Ui::BaseButton&) mutable {
            if (!std::exchange(isDone, true)) LogExplored(status, id);
        }));
    };
    once(*_buyButton, "buy_tap");
    once(*_areaTapItem, "icon_tap");
}

const BaseBankItem::Picture* BaseBankItem::FindPicture(const std::vector<Picture>& pictures, BankType type,
                                                       BankType first) const {
    // Counts from the first type of the group, so first + 2 takes pictures[2]. A type before first
    // gives a negative number, which turns into a huge unsigned one and fails the range check too.
    const auto place = static_cast<std::size_t>(static_cast<int>(type) - static_cast<int>(first));
    if (place < pictures.size()) return &pictures[place];
    Core::Debug::LogErrorFormat("{0} has {1} pictures, none for type {2}", Type().Name(), pictures.size(),
                                static_cast<int>(type));
    return nullptr;
}

void BaseBankItem::SetAnimActive(bool active) {
    SceneObject& content = _contentTransform->Owner();
    // This is asked anew on each late frame, so the object is touched only on a change.
    if (content.IsActive() != active) content.SetActive(active);
}

// --- Coming in

void BaseBankItem::SetStartPosition() {
    // One screen width to the right and invisible, until Show brings the card in.
    _contentTransform->SetAnchoredPosition({static_cast<float>(Screen::Size().x), 0});
    _canvasGroup->alpha = 0;
}

void BaseBankItem::StandStill() {
    _contentTransform->SetAnchoredPosition({});
    _canvasGroup->alpha = 1;
}

void BaseBankItem::Show(Sequence& sequence, float delay, float seconds) {
    // The card runs 50 units past its place; MoveToEndPos brings it back to 0.
    constexpr float BEYOND = -50;
    sequence.Insert(delay, Ui::DOFadeDbg(*_canvasGroup, "BaseBankItem::Show", 1, seconds));
    sequence.Insert(delay, Ui::DOAnchorPosXDbg(*_contentTransform, "BaseBankItem::Show", BEYOND, seconds));
}

void BaseBankItem::ShowSecond(Sequence& sequence, float delay, float seconds) {
    // With alpha at 1 already, the fade within Show changes nothing and the card slides in fully
    // visible.
    _canvasGroup->alpha = 1;
    Show(sequence, delay, seconds);
}

void BaseBankItem::MoveToEndPos(Sequence& sequence, float delay) {
    sequence.Insert(delay,
                    Ui::DOAnchorPosXDbg(*_contentTransform, "BaseBankItem::MoveToEndPos", 0, ANIM_SHOW_DURATION));
}

// --- Gems

DECLARE_COMPONENT(BankSimpleItem, BaseBankItem) {
    type.Field("simpleContainerCanvasGroup", &BankSimpleItem::_simpleContainerCanvasGroup)
        .Field("advertisementContainerCanvasGroup", &BankSimpleItem::_advertisementContainerCanvasGroup)
        .Field("advInfo", &BankSimpleItem::_advInfo)
        .Field("watchButton", &BankSimpleItem::_watchButton);
}

void BankSimpleItem::OnAwake() {
    // The base hooks up the buy button, so leaving this out would make buying impossible.
    BaseBankItem::OnAwake();
    _watchButton->AddClickListener(Bind(this, &BankSimpleItem::OnWatchClick));
}

void BankSimpleItem::SetInfo(const BankLibItem& bankItem, EType type) {
    Fill(bankItem);
    // This only reports entries without a currency; the card is filled all the same.
    for (const DropData& entry : bankItem.drop)
        if (entry.data.currency.empty()) Core::Debug::LogError("Drop current list is null");
    if (const Picture* picture = FindPicture(_designImages, bankItem.type, BankType::SimpleBank1))
        _design->SetSprite(*picture);
    _advInfo->SetText(WindowText("bank.watchAdsInfo"));
    _watchButton->SetText(WindowText("bank.watchAdsButton"));
    // Comes after Fill, because a film card removes the log listeners that Fill has just added.
    SwitchToType(type);
}

void BankSimpleItem::SwitchToType(EType type) {
    const bool isFilm = type == EType::Advertisement;
    _simpleContainerCanvasGroup->Owner().SetActive(!isFilm);
    _advertisementContainerCanvasGroup->Owner().SetActive(isFilm);
    if (!isFilm) return;
    RemoveLogListeners();
    // An earlier film may have left the button locked.
    _watchButton->Unlock();
    // Kept so that the drops handed to ShowAd are also the ones shown as the reward.
    _advDrop = Player::Get().Ads->GetDrops(EAdsPlace::Bank);
    GameAnalyticsController::LogAdsEvent({_advDrop ? &*_advDrop : nullptr, ToText(EAdsPlace::Bank)},
                                         {EAdType::Rewarded, EAdStatus::Available});
}

void BankSimpleItem::OnWatchClick(Ui::BaseButton&) {
    if (!CanWatchAd(EAdsPlace::Bank)) return;
    _watchButton->Lock(); // a second tap does nothing
    _rootController->LockInteraction();
    Player::Get().Ads->ShowAd(EAdsPlace::Bank, _advDrop,
                              Bind(this, [this](const ShowAdResult& result) { OnAdDone(result.Status); }));
}

/// After one that failed the button stays locked until the shop is filled again.
void BankSimpleItem::OnAdDone(EAdStatus status) {
    // The film is still to run, so the window stays locked until a later status.
    if (status == EAdStatus::Started) return;
    _rootController->AllowInteraction();
    if (status == EAdStatus::Skipped) _watchButton->Unlock();
    if (status != EAdStatus::Watched) return;
    // The reward is shown before the reload, which may fill this card again and replace _advDrop.
    if (_advDrop) _rootController->ShowReward(*_advDrop, Reward::DropManagement::All);
    _rootController->ReloadItems();
}

// --- Sets

DECLARE_COMPONENT(PackBankItem, BaseBankItem) {
    type.Field("packTitle", &PackBankItem::_packTitle)
        .Field("designBack", &PackBankItem::_designBack)
        .Field("designBacks", &PackBankItem::_designBacks)
        .Field("boostsGroup", &PackBankItem::_boostsGroup)
        .Field("logMoveItem", &PackBankItem::_logMoveItem);
}

void PackBankItem::SetInfo(const BankLibItem& bankItem) {
    Fill(bankItem);
    // Lets a card that is filled again report once more when it comes into view.
    _logMoveGive = false;
    _packTitle->SetText(bankItem.title);
    _boostsGroup->Load(Drops::Known(bankItem.drop));
    if (!_design) return; // it has one picture only
    const Picture* back = FindPicture(_designBacks, bankItem.type, BankType::Bundle1);
    const Picture* front = FindPicture(_designImages, bankItem.type, BankType::Bundle1);
    // Both pictures are needed before either is set, so that front and back belong to the same
    // type.
    if (!back || !front) return;
    _designBack->SetSprite(*back);
    _design->SetSprite(*front);
}

void PackBankItem::SetAnimActive(bool active) {
    BaseBankItem::SetAnimActive(active);
    // The flag is set only when a reporting card is really in view; being out of view does not use
    // up the one report.
    if (active && _logMoveItem && !std::exchange(_logMoveGive, true)) LogExplored("move", 0);
}

} // namespace Quillmont::Game
