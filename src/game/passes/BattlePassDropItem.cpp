/*
 * Shows one reward of a battle pass step, free or gold, and lets the player take it. Load finds
 * the reward and the way it is paid for, SetState tells whether it is reached or taken, and
 * Refresh draws the result from the stored flags. A tap goes through TakeItem, by way of a film if
 * one is due, to Collect, which books the reward before OnCollectDone animates it and OnCollected
 * reports to the owner. The owner pointer doubles as a sign of life: Clear empties it, and late
 * callbacks then do nothing.
 */
#include "game/passes/BattlePassDropItem.h"
#include "base/Random.h"
#include "game/player/Player.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/windows/WindowText.h"
#include "game/ui/rewards/ChestRewardOverlay.h"
#include "game/ui/rewards/DropPictures.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

DECLARE_COMPONENT(BattlePassAdsProgress, Progressbar) {
    type.Field("progressLabel", &BattlePassAdsProgress::_progressLabel);
}

void BattlePassAdsProgress::UpdateCounters() {
    // The value is cut to a whole number and a single backslash stands between the two: 2 watched
    // of 5 reads 2\5.
    _progressLabel->SetText(Base::Format("{0}\\{1}", static_cast<int>(CurrentValue()), _films));
}

// A key need not match its member: "drop" belongs to _dropView, while _drop holds the reward
// itself and _dropItem is the rect that moves.
DECLARE_COMPONENT(BattlePassDropItem, Component) {
    type.Field("simpleDrop", &BattlePassDropItem::_simpleDrop)
        .Field("drop", &BattlePassDropItem::_dropView)
        .Field("skin", &BattlePassDropItem::_skin)
        .Field("skinImage", &BattlePassDropItem::_skinImage)
        .Field("prizeGroup", &BattlePassDropItem::_prizeGroup)
        .Field("chest", &BattlePassDropItem::_chest)
        .Field("freeChest", &BattlePassDropItem::_freeChest)
        .Field("goldChest", &BattlePassDropItem::_goldChest)
        .Field("card", &BattlePassDropItem::_card)
        .Field("takenCard", &BattlePassDropItem::_takenCard)
        .Field("check", &BattlePassDropItem::_checkGO)
        .Field("lock", &BattlePassDropItem::_lockGO)
        .Field("lockAnim", &BattlePassDropItem::_lockAnim)
        .Field("picture", &BattlePassDropItem::_picture)
        .Field("takeCanvas", &BattlePassDropItem::_takeCanvas)
        .Field("takeContent", &BattlePassDropItem::_takeContent)
        .Field("adsTakeContent", &BattlePassDropItem::_adsTakeContent)
        .Field("allAdsTakeContent", &BattlePassDropItem::_allAdsTakeContent)
        .Field("takeButtonLabel", &BattlePassDropItem::_takeButtonLabel)
        .Field("dropItem", &BattlePassDropItem::_dropItem)
        .Field("middle", &BattlePassDropItem::_middle)
        .Field("aside", &BattlePassDropItem::_aside)
        .Field("previewBtn", &BattlePassDropItem::_previewBtn)
        .Field("takeButton", &BattlePassDropItem::_takeButton)
        .Field("highlight", &BattlePassDropItem::_highlight)
        .Field("shine", &BattlePassDropItem::_shine);
}

// Listeners are added once, while Load may give the item a new pass and step many times. The
// handlers therefore read the members at the time of the tap and capture nothing of the reward.
void BattlePassDropItem::OnAwake() {
    _takeButton->AddClickListener(Bind(this, [this](BaseButton&) { TakeItem(); }));
    _previewBtn->AddClickListener(Bind(this, [this](BaseButton&) {
        if (_owner && !_decorSkins.empty()) _owner->OnDecorItemClick(_decorSkins, _state);
    }));
}

// --- What it shows

void BattlePassDropItem::Load(BattlePass::PassRef pass, int step, bool isGold, IOwner& owner) {
    // Must come before the new values are stored, so that an animation still running for the old
    // reward is ended without reporting to the new owner.
    Clear();
    _pass = std::move(pass);
    _owner = &owner;
    _step = step;
    _isGold = isGold;
    _isLocked = _isOver = _isTaken = _isReached = _isAvailable = false;
    ShowReward();
    Owner().SetActive(HasReward());
    if (!HasReward()) return;
    _takeButtonLabel->SetText(WindowText("battlepass.itemTakeButton"));
    if (_shine) _shine->Owner().SetActive(false);
    UpdateType();
}

void BattlePassDropItem::ShowReward() {
    _drop = _pass->GetDrop(_step, !_isGold);
    _datas = UIDrop::DatasOf(_drop);
    _decorSkins.clear();
    // One drop that is a skin or decor is shown as a skin, any other single drop as a plain one,
    // and two or more as a box, even if there are skins among them.
    const bool isSkin = _datas.size() == 1 && (_datas[0].IsSkinDrop() || _datas[0].IsDecorDrop());
    _state = _datas.empty()      ? BPDropState::None
             : _datas.size() > 1 ? BPDropState::BoxDrop
             : isSkin            ? BPDropState::Skin
                                 : BPDropState::SingleDrop;
    _simpleDrop->SetActive(_state == BPDropState::SingleDrop);
    _skin->SetActive(_state == BPDropState::Skin);
    _prizeGroup->SetActive(_state == BPDropState::BoxDrop);
    _chest->SetSprite(_isGold ? _goldChest : _freeChest);
    if (_state == BPDropState::SingleDrop) _dropView->SetData(_datas[0]);
    if (_state == BPDropState::Skin) ShowSkin(_datas[0]);
    _previewBtn->Owner().SetActive(!_decorSkins.empty());
}

void BattlePassDropItem::ShowSkin(const UIDrop::Data& data) {
    // The old sprite would otherwise be seen under the new reward until the picture has loaded.
    _skinImage->SetEnabled(false);
    LoadDropPicture(data.dropItem, Bind(this, [this, shown = data.dropItem](UIDrop::Picture picture) {
                        if (_datas.size() != 1 || !(_datas[0].dropItem == shown)) return; // it shows something else now
                        _skinImage->SetSprite(std::move(picture));
                        _skinImage->SetEnabled(true);
                    }));
    // Only decor fills _decorSkins. For a character skin the list stays empty, which hides the
    // preview button and later sends ShowSkinsWon to the other library.
    const DecorSkinLibItem* skin = data.IsDecorDrop() ? DecorSkinLibrary::Get().GetItem(data.dropItem.id) : nullptr;
    if (skin) _decorSkins = {skin};
}

// A gold item is paid by films in an all-ads pass and by purchase otherwise. A free one costs
// films only if its reward asks for them, which depends on whether the pass is purchased, so the
// stored type is only as fresh as the last UpdateType.
BattlePassDropItem::EKind BattlePassDropItem::FindType() const {
    const bool isAllAds = _pass->IsAllAdvType();
    if (_isGold) return isAllAds ? EKind::AllAds : EKind::Paid;
    const RewardByStep* reward = _pass->GetReward(_step);
    if (!reward || !ShouldGetNotPaidForAds(*reward, _pass->IsPurchased())) return EKind::Free;
    return isAllAds ? EKind::AllAds : EKind::Ads;
}

void BattlePassDropItem::UpdateType() {
    _type = FindType();
    _takeContent->SetActive(_type == EKind::Free || _type == EKind::Paid);
    _adsTakeContent->SetActive(_type == EKind::Ads);
    _allAdsTakeContent->Owner().SetActive(_type == EKind::AllAds);
    _takeButtonLabel->Owner().SetActive(_type != EKind::AllAds);
    if (_type == EKind::AllAds) LoadFilms();
}

void BattlePassDropItem::LoadFilms() {
    // Free rewards count below zero, so the first one needs a name of its own.
    std::string id = AdsPriceController::GetId(_pass->ID(), _isGold ? _step : -_step);
    if (!_isGold && _step == 0) id += "_free";
    // A free reward costs one film, a gold one as many as the pass says. Watched films are counted
    // in the transaction and not here, so the bar is filled from it on loading.
    _adsTransaction = Player::Get().AdsPrice->GetTransaction(id, _isGold ? _pass->CountAdsForGoldItem() : 1);
    _allAdsTakeContent->LoadPrice(_adsTransaction->Price());
    _allAdsTakeContent->UpdateValue(static_cast<float>(_adsTransaction->WatchedAds()));
}

void BattlePassDropItem::SetState(bool isTaken, bool isReached) {
    if (!HasReward()) return;
    _isTaken = isTaken;
    _isReached = isReached;
    // Only the Paid kind needs the purchase; rewards for films are available as soon as their step
    // is reached.
    _isAvailable = isReached && (_type != EKind::Paid || _pass->IsPurchased());
    // The flags above are stored in any case. Only the redraw is left out, because Refresh would
    // reset the scales and alphas that the sequence is moving.
    if (!_sequence.IsActive()) Refresh(); // another one was taken meanwhile
}

// Draws the whole item from the flags and relies on nothing drawn before, so it can be called at
// any time outside the taking animation. It also sets back the scales that OnCollectDone and
// SetOpenAnim change.
void BattlePassDropItem::Refresh() {
    constexpr float TAKEN_ALPHA = 0.5f;
    const bool canTake = _isAvailable && !_isTaken && !_isOver;
    _card->SetActive(!_isTaken);
    _takenCard->SetActive(_isTaken);
    _checkGO->SetActive(_isTaken);
    _checkGO->GetTransform().SetLocalScale({1, 1, 1});
    if (_lockGO) _lockGO->SetActive(_type == EKind::Paid && !_pass->IsPurchased() && !_isTaken);
    _picture->alpha = _isTaken ? TAKEN_ALPHA : 1;
    if (_dropView->Label()) _dropView->Label()->Owner().SetActive(!_isTaken);
    _takeCanvas->alpha = canTake ? 1 : 0;
    _takeCanvas->GetTransform().SetLocalScale({1, 1, 1});
    // With the take button visible the reward stands aside to make room; otherwise it sits in the
    // middle. SetOpenAnim moves to the same aside place, so a later Refresh causes no jump.
    const UiRect& place = canTake ? *_aside : *_middle;
    _dropItem->SetAnchoredPosition(place.AnchoredPosition());
    _dropItem->SetLocalScale(place.LocalScale());
    const auto setOpen = [](BaseButton& button, bool isOpen) { isOpen ? button.Unlock() : button.Lock(); };
    // Open even when the reward can't be had yet, because TakeItem answers such a tap with an
    // explanation.
    setOpen(*_takeButton, !_isTaken && !_isLocked && !_isOver);
    setOpen(*_previewBtn, !_isLocked && !_isOver);
}

void BattlePassDropItem::SetLocked(bool isLocked) {
    _isLocked = isLocked;
    if (HasReward()) Refresh();
}

void BattlePassDropItem::SetDisabledIfTimeEnd() {
    // Cleared again only by Load, so later calls of SetState can't reopen an item whose time is
    // over.
    _isOver = true;
    if (HasReward()) Refresh();
}

void BattlePassDropItem::Clear() {
    // The owner goes first: killing the sequence runs OnCollected, which must find no owner and
    // leave at once.
    _owner = nullptr;
    TogglePaidIdleAnimation(false);
    _sequence.Kill();
}

// --- Taking it

void BattlePassDropItem::TakeItem() {
    if (!_owner || _isTaken) return;
    if (_lockAnim && _lockGO->IsActive()) _lockAnim->Play("motion");
    // Not reached or not purchased: a box tells what is in it, anything else gets a text bubble.
    if (!_isAvailable)
        return _state == BPDropState::BoxDrop ? _owner->ShowGroupDropInfo(*this) : _owner->ShowTextBubble(*this);
    if (_type == EKind::Ads || _type == EKind::AllAds) WatchFilm();
    else Collect();
}

void BattlePassDropItem::WatchFilm() {
    constexpr EAdsPlace PLACE = EAdsPlace::Battlepass_step_ads;
    if (!CanWatchAd(PLACE)) return;
    // The Ads kind needs a single film, so that one is the last. For AllAds the drop is passed
    // along only with the film that completes the price.
    const bool isLast = _type == EKind::Ads || _adsTransaction->AlmostComplete();
    Player::Get().Ads->ShowAd(PLACE, isLast ? std::optional(_drop) : std::nullopt,
                              Bind(this,
                                   [this](const ShowAdResult& result) {
                                       if (result.Status != EAdStatus::Watched) return;
                                       if (_type == EKind::AllAds) {
                                           _adsTransaction->WatchAd();
                                           _allAdsTakeContent->UpdateValue(
                                               static_cast<float>(_adsTransaction->WatchedAds()));
                                           // With a price of 3, the first two films only move the
                                           // bar; the third completes the transaction and goes on
                                           // to Collect.
                                           if (!_adsTransaction->Complete()) return;
                                       }
                                       Collect();
                                   }),
                              _pass->KindNames().AdsTag);
}

/// The player has it before anything is seen of it.
void BattlePassDropItem::Collect() {
    const auto paidBy =
        _type == EKind::Ads || _type == EKind::AllAds ? BattlePass::EPaidBy::Films : BattlePass::EPaidBy::Tickets;
    // If the pass refuses the item, nothing is shown and the button stays as it was.
    if (!_pass->AddCollectedItem(_step, !_isGold, false, paidBy)) return;
    _takeButton->Lock();
    using enum BattlePassChestRewardOverlay::EChest;
    // A box passes OnCollectDone to the chest overlay as its callback, while the other kinds run
    // it directly below.
    if (_state == BPDropState::BoxDrop)
        return BattlePassChestRewardOverlay::Show(_drop, Bind(this, &BattlePassDropItem::OnCollectDone),
                                                  Reward::DropManagement::Fake, Ref<UiRect>(_chest->Owner().GetRect()),
                                                  _isGold ? Gold : Free);
    if (_state == BPDropState::SingleDrop) _owner->OnSingleDropGet(_datas[0].dropItem, _dropItem->Position());
    OnCollectDone();
}

void BattlePassDropItem::OnCollectDone() {
    constexpr DebugInfo INFO = "BattlePassDropItem::OnCollectDone";
    // The item may have been cleared while the chest overlay was open.
    if (!_owner) return;
    if (_state == BPDropState::Skin) _owner->LockWin(); // it leads to another screen
    _checkGO->SetActive(true);
    Transform& check = _checkGO->GetTransform();
    check.SetLocalScale({0, 0, 1});
    // The resting scale is whatever Refresh set, so the squeeze is relative to it: 0.8 goes to
    // 0.72 and back to 0.8. The check appears only afterwards, from 0.2 to 0.5.
    const float scale = _dropItem->LocalScale().x;
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Insert(0, DOScaleDbg(*_dropItem, INFO, scale * 0.9f, 0.1f));
    _sequence.Insert(0.1f, DOScaleDbg(*_dropItem, INFO, scale, 0.1f));
    _sequence.Insert(0.1f, DOFadeDbg(*_takeCanvas, INFO, 0, 0.1f));
    _sequence.Insert(0.2f, DOScaleDbg(check, INFO, 0.9f, 0.15f));
    _sequence.Insert(0.35f, DOScaleDbg(check, INFO, 1.1f, 0.05f));
    _sequence.Insert(0.4f, DOScaleDbg(check, INFO, 1, 0.1f));
    // However it ends: a window that stays locked could not be left.
    _sequence.OnKill(Bind(this, &BattlePassDropItem::OnCollected));
}

void BattlePassDropItem::OnCollected() {
    if (!_owner) return;
    // Marks the item as taken before the owner hears of it, so OnTaken already finds the new
    // state. The skin screen comes last, after the window locked in OnCollectDone is free again.
    SetState(true, true);
    if (_state == BPDropState::Skin) _owner->UnlockWin();
    _owner->OnTaken();
    if (_state == BPDropState::Skin) ShowSkinsWon();
}

void BattlePassDropItem::ShowSkinsWon() {
    const DropItem& won = _datas[0].dropItem;
    if (!_decorSkins.empty()) return _owner->OnDecorSkinGet(*_decorSkins[0]);
    // An id unknown to the library shows nothing; the reward itself was booked in Collect.
    if (const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(won.id)) _owner->OnNpcSkinGet(*skin);
}

// --- What moves

void BattlePassDropItem::SetOpenAnim(Sequence& sequence, float delay) {
    constexpr DebugInfo INFO = "BattlePassDropItem::SetOpenAnim";
    constexpr float SHINES = 2.5f, TIME = 0.3f, LARGE = 1.09f;
    // Paid items stay still until the pass is purchased, since their take button must not appear.
    if (!HasReward() || (_type == EKind::Paid && !_pass->IsPurchased())) return;
    if (_shine) {
        sequence.InsertCallback(delay, Bind(this, [this] { _shine->Owner().SetActive(true); }));
        sequence.InsertCallback(delay + SHINES, Bind(this, [this] { _shine->Owner().SetActive(false); }));
    }
    // Adds to the caller's sequence and changes nothing by itself. With a delay of 1, the button
    // grows to 1.09 by 1.3 and is back at 1 by 1.6, while the shine lasts until 3.5.
    Transform& take = _takeCanvas->GetTransform();
    sequence.Insert(delay, DOAnchorPosDbg(*_dropItem, INFO, _aside->AnchoredPosition(), TIME));
    sequence.Insert(delay, DOScaleDbg(*_dropItem, INFO, _aside->LocalScale().x, TIME));
    sequence.Insert(delay, DOFadeDbg(*_takeCanvas, INFO, 1, TIME));
    sequence.Insert(delay, DOScaleDbg(take, INFO, LARGE, TIME));
    sequence.Insert(delay + TIME, DOScaleDbg(take, INFO, 1, TIME));
}

void BattlePassDropItem::TogglePaidIdleAnimation(bool isOn) {
    constexpr DebugInfo INFO = "BattlePassDropItem::TogglePaidIdleAnimation";
    constexpr float CROSSES = 1.98f, PAUSE = 4.02f;
    // Asking for the state it already has changes nothing, so repeated calls don't restart the
    // highlight.
    if (!_highlight || isOn == _paidIdleAnimation.IsActive()) return;
    _paidIdleAnimation.Kill();
    if (!isOn) return;
    // The highlight crosses from one side to the other: a width of 200 gives a way from -170 to
    // 170.
    const float way = Owner().GetRect().Size().x * 0.85f;
    _highlight->SetAnchoredPosition({-way, 0});
    _paidIdleAnimation = Sequence::Create();
    _paidIdleAnimation.Insert(0, DOAnchorPosXDbg(*_highlight, INFO, way, CROSSES).SetEase(EEase::InOutSine));
    // One round lasts 1.98 + 4.02 = 6 seconds, and -1 repeats it until it is killed.
    _paidIdleAnimation.AppendInterval(PAUSE);
    _paidIdleAnimation.SetLoops(-1);
    static Base::Random random; // never all at once
    // The start falls anywhere within one round; beyond 1.98 the item begins in its pause. The
    // generator is static, so items draw different numbers from one series.
    _paidIdleAnimation.GoTo(random.Range(0.0f, CROSSES + PAUSE), true);
}

} // namespace Quillmont::Game
