/*
 * Drives one tile in a strip of choices: a character's skin, a decor skin or a hub quest. Load
 * stores what is offered and passes its price to Setup, which wires the buttons and ends in the
 * normal look. SetNormal and SetChosen then switch the look, while a preview that is still coming
 * keeps the tile locked. The bubble leads to OnConfirmClick, which pays if there is a price and
 * hands the tile to the callback; films are counted in OnAdWatched, which ends in the same
 * confirmation.
 */
#include "game/meta/home/SkinPanelItem.h"
#include "core/audio/AudioController.h"
#include "core/scheduler/Juggler.h"
#include "game/player/Player.h"
#include "game/player/economy/PriceController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using PaidType = PaidSettings::EPaidType;

namespace {

constexpr float LOW = -500, MOVE_SECONDS = 0.2f, CLICK_VOLUME = 0.42f;

} // namespace

DECLARE_COMPONENT(SkinPanelItem, Ui::BaseButton) {
    type.Field("content", &SkinPanelItem::_content)
        .Field("lift", &SkinPanelItem::_lift)
        .Field("glow", &SkinPanelItem::_glow)
        .Field("ownedMark", &SkinPanelItem::_ownedMark)
        .Field("loaderIcon", &SkinPanelItem::_loaderIcon)
        .Field("adFrame", &SkinPanelItem::_adFrame)
        .Field("buyPanel", &SkinPanelItem::_buyPanel)
        .Field("decorIcon", &SkinPanelItem::_decorIcon)
        .Field("background", &SkinPanelItem::_background)
        .Field("icoEmpty", &SkinPanelItem::_icoEmpty)
        .Field("currencyIcon", &SkinPanelItem::_currencyIcon)
        .Field("priceLabel", &SkinPanelItem::_priceLabel)
        .Field("adProgressBarText", &SkinPanelItem::_adProgressBarText)
        .Field("adLabel", &SkinPanelItem::_adLabel)
        .Field("adProgressBar", &SkinPanelItem::_adProgressBar)
        .Field("confirmBubble", &SkinPanelItem::_confirmBubble)
        .Field("adWatchButton", &SkinPanelItem::_adWatchButton)
        .Field("chosenBackground", &SkinPanelItem::_chosenBackground)
        .Field("normalBackground", &SkinPanelItem::_normalBackground)
        .Field("trashRemoveIcon", &SkinPanelItem::_trashRemoveIcon);
}

void SkinPanelItem::Load(const NpcSkinLibItem& skin, OnConfirm onConfirm, WatchAds watchAds) {
    _skin = &skin;
    _dropItem = DropItem::WardrobeSkin(skin.id);
    // A skin that is free or already owned passes null to Setup, so neither price nor films
    // appear.
    const bool isFree = !skin.IsPaid() || skin.IsOwned();
    Setup(isFree ? nullptr : &skin.paidSettings, AdsPriceController::GetId(skin), std::move(onConfirm),
          std::move(watchAds));
    // Follows Setup, which switches the empty icon off. The default skin shows that icon and asks
    // for no preview, so it isn't locked for one.
    _decorIcon->Owner().SetActive(!skin.IsDefault());
    _icoEmpty->Owner().SetActive(skin.IsDefault());
    const NpcBodyPartLibItem* part = NpcBodyPartLibrary::Get().GetItem(skin.npcBodyPart);
    if (!skin.IsDefault() && part) skin.GetSpriteForPreview(part->name, ESpriteType::Preview, OnPreview());
}

void SkinPanelItem::Load(const Game::DecorSkinLibItem& skin, SceneDecor& decor, OnConfirm onConfirm,
                         WatchAds watchAds) {
    _decorSkin = &skin;
    _decor = decor;
    _decorVariant = skin.systemId;
    _dropItem = DropItem::DecorSkin(skin.id);
    const bool isFree = !skin.IsPaid() || skin.IsOwned();
    Setup(isFree ? nullptr : &skin.paidSettings, AdsPriceController::GetId(skin), std::move(onConfirm),
          std::move(watchAds));
    // Without a library item no preview is requested and the tile stays unlocked.
    if (const DecorLibItem* item = skin.Decor())
        item->GetSpriteForPreview(skin.systemId, ESpriteType::Preview, OnPreview());
}

void SkinPanelItem::Load(const QuestLibItem& hubQuest, SceneDecor& decor, OnConfirm onConfirm, WatchAds watchAds) {
    _decor = decor;
    // Only the first entry of the price counts, and a quest without one is free. Neither skin is
    // set on this path, so IsOwned is false and the purchase carries no goods.
    const PaidSettings paid =
        hubQuest.price.empty() ? PaidSettings() : PaidSettings::CreateFromPrice(hubQuest.price.front());
    Setup(paid.isPaid ? &paid : nullptr, {}, std::move(onConfirm), std::move(watchAds));
    _decorIcon->SetSprite(_trashRemoveIcon);
}

void SkinPanelItem::Setup(const PaidSettings* paid, const std::string& adId, OnConfirm onConfirm, WatchAds watchAds) {
    _onConfirmClick = std::move(onConfirm);
    _watchAds = std::move(watchAds);
    _confirmBubble->SetText(LocaleLibrary::Text("panels.skins.apply"));
    _confirmBubble->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnConfirmClick(); }));
    _adWatchButton->SetText(LocaleLibrary::Text("panels.skins.watchAds"));
    _adWatchButton->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnWatchAds(); }));
    _icoEmpty->Owner().SetActive(false);
    _loaderIcon->SetActive(false);
    _buyPanel->SetActive(false);
    _ownedMark->SetActive(IsOwned());
    if (paid) {
        _paidType = paid->PaidType();
        // Films and money exclude each other: with films _price stays unset, with money there is
        // no transaction.
        if (_paidType == PaidType::Ads)
            _adsTransaction = Player::Get().AdsPrice->GetTransaction(adId, paid->Count(), false, false);
        else ShowPrice(*paid);
    }
    // Comes last because it reads _paidType and, for films, fills the bar from _adsTransaction.
    SetNormal();
}

void SkinPanelItem::ShowPrice(const PaidSettings& paid) {
    _price = paid.Price();
    // The price is already stored, so one without money entries shows no panel but is still
    // charged on confirming.
    if (_price->moneyPriceItems.empty()) return;
    // The label shows the first money entry alone, while OnConfirmClick hands the whole price to
    // the purchase.
    const PriceItem& money = _price->moneyPriceItems.front();
    _buyPanel->SetActive(true);
    _priceLabel->SetText(std::to_string(money.value));
    _currencyIcon->SetSprite(MainPicture(money.Picture()));
}

/// Until it has come nothing can be chosen here.
Base::Action<std::shared_ptr<const Sprite>> SkinPanelItem::OnPreview() {
    // Runs while the arguments for GetSpriteForPreview are made, so the lock is on before even an
    // immediate answer can lift it. It also has to follow Setup, whose SetNormal unlocks.
    Lock();
    _loaderIcon->SetActive(true);
    return Bind(this, [this](std::shared_ptr<const Sprite> picture) {
        _loaderIcon->SetActive(false);
        // A selected tile keeps the lock that SetChosen gave it, except one for films, which is
        // open in both states.
        if (!IsSelected() || _paidType == PaidType::Ads) Unlock();
        // When no picture came the icon keeps its old sprite, but the tile is usable all the same.
        if (picture) _decorIcon->SetSprite(std::move(picture));
    });
}

// Stops the tweens that still move the content or the lift before their targets go.
void SkinPanelItem::OnDestroyed() {
    if (_content) Tweens::KillTarget(_content->GetTransform());
    if (_lift) Tweens::KillTarget(*_lift);
    BaseButton::OnDestroyed();
}

// Looks.

void SkinPanelItem::SetNormal() {
    // Asking for the same look again changes nothing, so the lift isn't started afresh. SetChosen
    // does likewise.
    if (_state == State::Normal) return;
    _state = State::Normal;
    _background->SetSprite(_normalBackground);
    _confirmBubble->Owner().SetActive(false);
    // The frame with the progress shows in both looks, the button to watch only in the chosen one.
    SetAdFrameActive(_paidType == PaidType::Ads, false);
    Lift(false);
    Unlock();
}

void SkinPanelItem::SetChosen() {
    if (_state == State::Chosen) return;
    _state = State::Chosen;
    const bool isForAds = _paidType == PaidType::Ads;
    _background->SetSprite(_chosenBackground);
    _confirmBubble->Owner().SetActive(!isForAds);
    SetAdFrameActive(isForAds, true);
    Lift(true);
    // The preview callback makes the same exception for films; the two must agree, or a late
    // picture would undo the choice made here.
    if (isForAds) Unlock();
    else Lock();
}

/// What is tried on stands out of the row.
void SkinPanelItem::Lift(bool isChosen) {
    constexpr const char* TAG = "SkinPanelItem::Lift";
    constexpr float SECONDS = 0.18f, HEIGHT = 26, SIZE = 1.075f;
    _glow->SetActive(isChosen);
    // Without this, a quick change of mind would leave two tweens pulling the lift to different
    // heights. The new ones start from wherever it is.
    Tweens::KillTarget(*_lift);
    Ui::DOLocalMoveYDbg(*_lift, TAG, isChosen ? HEIGHT : 0, SECONDS).SetEase(EEase::OutBack);
    Ui::DOScaleDbg(*_lift, TAG, isChosen ? SIZE : 1, SECONDS).SetEase(EEase::OutBack);
}

void SkinPanelItem::SetAdFrameActive(bool active, bool chosen) {
    _adFrame->SetActive(active);
    _adWatchButton->Owner().SetActive(active && chosen);
    // Only tiles for films have the transaction that the progress bar needs.
    if (active) UpdateProgressBar();
}

void SkinPanelItem::UpdateProgressBar() {
    // With 2 of 5 films watched the bar runs from 0 to 5 and stands at 2, the text is "2/5" and
    // {number} becomes 3. At 5 of 5 the label is empty.
    const int watched = _adsTransaction->WatchedAds(), required = _adsTransaction->Price();
    _adProgressBar->Load(0, static_cast<float>(required));
    _adProgressBar->UpdateValue(static_cast<float>(watched));
    _adProgressBarText->SetText(Base::Format("{0}/{1}", watched, required));
    const std::string left = watched < required ? LocaleLibrary::Text("panels.skins.filmsLeft") : std::string();
    _adLabel->SetText(Base::Replace(left, "{number}", std::to_string(required - watched)));
}

void SkinPanelItem::PerformOnClick() { Core::AudioController::PlayClip(*this, "default_click_v2", CLICK_VOLUME); }

// Puts the content at -500 without a tween, so that AnimateShow can raise it to 0; x and z stay as
// they are.
void SkinPanelItem::PrepareForAnimation() {
    Vec3 place = _content->GetTransform().LocalPosition();
    place.y = LOW;
    _content->GetTransform().SetLocalPosition(place);
}

void SkinPanelItem::MoveContent(float y) {
    Ui::DOLocalMoveYDbg(_content->GetTransform(), "SkinPanelItem::MoveContent", y, MOVE_SECONDS);
}

void SkinPanelItem::AnimateShow() { MoveContent(0); }
void SkinPanelItem::AnimateHide() { MoveContent(LOW); }

// Keeping it.

/// The player may have got it elsewhere since the strip came up.
bool SkinPanelItem::IsOwned() const { return _skin ? _skin->IsOwned() : _decorSkin && _decorSkin->IsOwned(); }

// The cost is either a price or watched films; the goods are the skin set by Load, or nothing for
// a hub quest.
Purchase SkinPanelItem::For(Purchase::Cost cost) const {
    return {.cost = std::move(cost), .goods = _dropItem ? Drops(Drops::Items{*_dropItem}) : Drops()};
}

/// Pays once and accepts once, however often the bubble is tapped.
void SkinPanelItem::OnConfirmClick() {
    Core::AudioController::PlayClip(*this, "default_click_v2", CLICK_VOLUME);
    // Empty once the choice was accepted, so later taps end here after the click sound.
    if (!_onConfirmClick) return;
    Ui::DOPunchScaleDbg(_content->GetTransform(), "SkinPanelItem::OnConfirmClick", {0.05f, 0.05f, 0.05f}, 0.2f);
    if (_price && !IsOwned()) {
        const Purchase purchase = For(*_price);
        // Leaves price and callback in place, so the player can try again once there is enough.
        if (!purchase.CanPay()) return Player::Get().Price->ShowCantPayPrice(*_price);
        // The purchase already has its own cost. Clearing the price before Buy means that a tap
        // arriving meanwhile can't pay a second time.
        _price.reset();
        purchase.Buy();
    }
    // The member is emptied before the call, so a confirmation from within it does nothing, and
    // the local copy lives until the call returns.
    const OnConfirm accept = std::exchange(_onConfirmClick, nullptr);
    accept(*this);
}

void SkinPanelItem::OnWatchAds() {
    // Does nothing on a tile without films or once all have been watched.
    if (_watchAds && _adsTransaction && !_adsTransaction->Complete())
        _watchAds(Bind(this, &SkinPanelItem::OnAdWatched));
}

void SkinPanelItem::OnAdWatched() {
    constexpr float PAUSE = 0.05f;
    Core::Juggler::Invoke(*this, PAUSE, Bind(this, [this] {
        // Asked again after the pause, because another film may have completed the transaction in
        // between.
        if (_adsTransaction->Complete()) return;
        _adsTransaction->WatchAd();
        UpdateProgressBar();
        // With a price of 3 films, the first two only move the bar; the third gets past this line,
        // buys with the films and confirms.
        if (!_adsTransaction->Complete()) return;
        For(Purchase::Films{*_adsTransaction}).Buy();
        // No price is set on a tile for films, so this accepts the choice without paying again.
        OnConfirmClick();
    }));
}

} // namespace Quillmont::Game
