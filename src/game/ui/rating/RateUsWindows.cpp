/*
 * Asks the player for a rating and acts on it, in several window designs that share one flow. Load
 * stores the opener's callback and picks a library item, then a tap leads to SetRate. SetRate has
 * to come before OnRateBtnClick, which reads the stored rating to choose between the store, a
 * native review and a support mail. The callback lives in a single slot that TakeCallback empties,
 * so the first path to answer leaves nothing for the others. The star windows put an animation
 * between the tap and the action, held in `_idle` and `_motion`.
 */
#include "game/ui/rating/RateUsWindows.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "game/player/Player.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/IEconomyGame.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/PlatformLibraries.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/services/rating/RateUsController.h"
#include "game/services/support/GameFeedback.h"
#include "game/ui/account/VersionWindows.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/device/Outside.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

constexpr const char* REPORT_TYPE = "rate_window";
// GOOD parts the two library actions: 4 and 5 take goodRatingAction, 1 to 3 take badRatingAction.
// BEST is what a plain yes counts as, and the only star rating that brings the present in
// RateUsWindow6.
constexpr int GOOD = 4, BEST = 5;

} // namespace

// --- What all of them know

DECLARE_COMPONENT(BaseRateUsWindow, Ui::Window) {}

RateUsController& BaseRateUsWindow::RateUs() { return *Player::Get().RateUs; }

// Also serves a reload of a window that was already used: the rating goes back to 0, and
// OnStarClick accepts a tap only in that state.
void BaseRateUsWindow::Load(Base::Action<> onDone) {
    TakeCallback()(); // whoever opened it before is not left waiting
    _onDone = std::move(onDone);
    // Covers a close that no handler has answered. After CloseWithCallback the slot is already
    // empty when this runs.
    OnceClosed(Bind(this, [this](BaseWindow&) { TakeCallback()(); }));
    _currentRate = 0;
    // With no item suitable now, the last one is used. If that is null too, the window still
    // opens, logs id 0, and OnRateBtnClick does nothing but close it.
    _libItem = RateUs().SuitableItem() ? RateUs().SuitableItem() : RateUs().LastSuitableItem();
    GameAnalyticsController::LogEvent(Records::OpenWindowMetaData(REPORT_TYPE, "", ItemId()));
}

int BaseRateUsWindow::ItemId() const { return _libItem ? _libItem->id : 0; }

void BaseRateUsWindow::SetRate(int rating) {
    _currentRate = rating;
    GameAnalyticsController::LogEvent(Records::RateAppWindowMetaData(rating, ItemId()));
}

// Dereferences `_libItem`, so callers check it for null first, as OnRateBtnClick and
// OnRateActionSetPause do.
const std::string& BaseRateUsWindow::Action() const {
    return _currentRate >= GOOD ? _libItem->goodRatingAction : _libItem->badRatingAction;
}

// Without an item it closes even when `needClose` is false, and the controller is not told of the
// rating.
void BaseRateUsWindow::OnRateBtnClick(bool needClose) {
    if (!_libItem) {
        Core::Debug::LogError("OnRateBtnClick error: libItem is null");
        return CloseWithCallback();
    }
    // Stays true only if a native review was really requested; when OpenNative falls back to the
    // store, the controller gets false. "store" works for any rating, "native" only from 4 up,
    // "support" only below 4. Any other action opens nothing, yet the rating is still passed on.
    bool isNative = false;
    if (Action() == "store") MoveToStore();
    else if (_currentRate >= GOOD && Action() == "native") isNative = OpenNative();
    else if (_currentRate < GOOD && Action() == "support") GameFeedback::Open(Locale("rate.support.mailPrefix"));
    RateUs().OnRateClick(_currentRate, isNative);
    if (needClose) CloseWithCallback();
}

// Mirrors the branches of OnRateBtnClick without running them. An action added there has to be
// added here too, or GiveReward will choose the wrong moment to show the present.
bool BaseRateUsWindow::OnRateActionSetPause() const {
    return _libItem && (Action() == "store" || Action() == (_currentRate >= GOOD ? "native" : "support"));
}

bool BaseRateUsWindow::OpenNative() const {
    // Read once before the request, so the result tells what was done here even if the request
    // itself uses up the limit.
    const bool canAsk = !RateUs().IsNativeShowsLimitReached();
    if (canAsk) RateUs().RequestReview();
    else MoveToStore();
    return canAsk;
}

void BaseRateUsWindow::MoveToStore() const {
    // This threshold comes from the library and is separate from GOOD. With goodRatingMinValue 5,
    // a rating of 4 follows goodRatingAction but opens negativeLink.
    const bool isPositive = _currentRate >= _libItem->goodRatingMinValue;
    Outside::Get().OpenUrl(isPositive ? _libItem->positiveLink : _libItem->negativeLink);
}

/// What comes next waits in the queue already when this one goes.
void BaseRateUsWindow::CloseWithCallback() {
    TakeCallback()();
    Close();
}

// Only an unrated close counts as a cancel. Once there is a rating, the callback is left to the
// rating flow or to the handler set in Load.
void BaseRateUsWindow::OnCloseTriggered() {
    if (!ClosedByTriggered()) return;
    if (!IsRated()) {
        RateUs().OnCancelClick();
        GameAnalyticsController::LogEvent(Records::CloseWindowMetaData(REPORT_TYPE, "", ItemId()));
        TakeCallback()();
    }
    Window::OnCloseTriggered();
}

void BaseRateUsWindow::ClearOnDestroy(bool restart) {
    // Emptied before the base class cleans up, so a close handler running from there would find
    // nothing of the opener's to call.
    _onDone = nullptr;
    Window::ClearOnDestroy(restart);
}

// --- Stars

DECLARE_COMPONENT(StarsRateUsWindow, BaseRateUsWindow) {
    type.Field("stars", &StarsRateUsWindow::_stars).Field("description", &StarsRateUsWindow::_description);
}

/// It may be opened again while the stars of the last rating still fill.
void StarsRateUsWindow::Load(Base::Action<> onDone) {
    // Both sequences go before the base Load resets the rating, so nothing left from the last
    // round can act on the new one. OnStarClick locked the window and the end of `_motion` may be
    // what unlocks it, so the lock is lifted here before that sequence is killed.
    _idle.Kill();
    if (_motion.IsActive() && State() == WindowState::Open) AllowInteraction();
    _motion.Kill();
    BaseRateUsWindow::Load(std::move(onDone));
}

// Each star must have a descendant of this name, since the result is dereferenced at once.
SceneObject& StarsRateUsWindow::PartOf(const Button& star, const char* name) {
    return *star->Owner().FindDescendant(name);
}

void StarsRateUsWindow::SetDescription(std::string_view text) { _description->SetText(text); }

void StarsRateUsWindow::FillStars(int count) {
    // `count` runs down as the row is walked: with 3 the tests see 3, 2, 1, 0, -1, so the first
    // three stars are full and the other two are scaled to nothing.
    for (const Button& star : _stars)
        PartOf(star, "full").GetTransform().SetLocalScale(count-- > 0 ? Vec3(1, 1, 1) : Vec3(0, 0, 1));
}

void StarsRateUsWindow::AttachListeners() {
    BaseRateUsWindow::AttachListeners();
    for (const Button& star : _stars) ListenTo(*star, Bind(this, &StarsRateUsWindow::OnStarClick));
}

void StarsRateUsWindow::OnStarClick(Ui::BaseButton& star) {
    // One rating per Load. A second tap would otherwise log again and start another `_motion`.
    if (IsRated()) return;
    LockInteraction();
    _idle.Kill();
    // Finds the star by address; its index plus one is the rating, so the third star gives 3. Only
    // buttons from `_stars` are listened to here, so the search does not run off the end.
    const auto clicked = std::ranges::find(_stars, &star, [](const Button& each) { return each.TryGet(); });
    SetRate(static_cast<int>(clicked - _stars.begin()) + 1);
    OnRated();
}

void StarsRateUsWindow::ClearOnDestroy(bool restart) {
    _idle.Kill();
    _motion.Kill();
    DetachListeners();
    BaseRateUsWindow::ClearOnDestroy(restart);
}

// --- "stars"

DECLARE_COMPONENT(RateUsWindow1, StarsRateUsWindow) { type.Field("charTransform", &RateUsWindow1::_charTransform); }

// The base Load has to come first: it kills a fill that is still running, which would go on
// scaling the stars after FillStars(0).
void RateUsWindow1::Load(Base::Action<> onDone) {
    StarsRateUsWindow::Load(std::move(onDone));
    Dummy().title->SetText(Locale("rate.title"));
    SetDescription(Locale("rate.description"));
    FillStars(0);
    ShowCharacter();
    HighlightStars();
}

/// Whoever the player plays looks in from the side.
void RateUsWindow1::ShowCharacter() {
    constexpr float X = 147.2f, OUTSIDE = -400;
    UiRect& character = _charTransform->Owner().GetRect();
    // Put outside before the picture is asked for, so the slide starts from the edge whenever the
    // answer comes. If there is no picture, nothing moves or is switched on.
    character.SetAnchoredPosition({OUTSIDE, character.AnchoredPosition().y});
    const auto show = [this, &character](std::shared_ptr<const Sprite> picture) {
        if (!picture) return;
        _charTransform->SetSprite(std::move(picture));
        _charTransform->Owner().SetActive(true);
        // After a reload an earlier slide may still be running on the same rect.
        Tweens::KillTarget(character);
        Ui::DOAnchorPosXDbg(character, "RateUsWindow::Load", X, CHAR_MOVE_DURATION);
    };
    const NpcLibItem* npc = NpcLibrary::Get().GetItem(NpcLibrary::MAIN_NPC_ID);
    LoadBundlePicture(npc ? npc->BaseAssetBundle() : nullptr, "navigation_character_complete", Bind(this, show));
}

void RateUsWindow1::HighlightStars() {
    constexpr float PAUSE = 1, APART = 0.1f, REST = 5;
    _idle = Sequence::Create();
    // The stars shine one after another, the first at 1 and the fifth at 1.4, then comes a rest of
    // 5 before the loop repeats. Stars 4 and 5 also move; their animation names count from 1, so
    // index 3 plays "StarAnimationMove4".
    for (std::size_t i = 0; i < Stars().size(); ++i) {
        const auto shine = [this, i] {
            PartOf(Stars()[i], "playBtnLighting").Get<Animator>().Play("highlight", 0);
            if (i + 1 >= GOOD) Stars()[i]->Owner().Get<Animator>().Play("StarAnimationMove" + std::to_string(i + 1), 0);
        };
        _idle.InsertCallback(PAUSE + APART * static_cast<float>(i), Bind(this, shine));
    }
    _idle.AppendInterval(REST).SetLoops(-1);
}

void RateUsWindow1::OnRated() {
    constexpr float EMPTY_TIME = 0.4f, FILL_TIME = 0.5f, APART = 0.05f;
    _motion = Sequence::Create();
    // With a rating of 3, stars 4 and 5 shrink from time 0, while the first three grow from 0,
    // 0.05 and 0.1, the last ending at 0.6. Shrinking matters only for stars that are not empty
    // already.
    for (int i = 0; i < static_cast<int>(Stars().size()); ++i) {
        Transform& full = PartOf(Stars()[static_cast<std::size_t>(i)], "full").GetTransform();
        if (i >= CurrentRate()) _motion.Insert(0, Ui::DOScaleDbg(full, "RateUsWindow::OnStarClick", 0, EMPTY_TIME));
        else
            _motion.Insert(APART * static_cast<float>(i),
                           Ui::DOScaleDbg(full, "RateUsWindow::OnStarClick(2)", 1, FILL_TIME).SetEase(EEase::OutBack));
    }
    // The lock from OnStarClick is lifted before the action runs, as that call closes the window.
    _motion.OnComplete(Bind(this, [this] {
        AllowInteraction();
        OnRateBtnClick(true);
    }));
}

void RateUsWindow1::OnCloseTriggered() {
    constexpr float OUTSIDE = -400, TIME = 0.3f;
    // The same test as in the base class, made earlier so that the character does not leave while
    // the window stays.
    if (!ClosedByTriggered()) return;
    UiRect& character = _charTransform->Owner().GetRect();
    Tweens::KillTarget(character);
    Ui::DOAnchorPosXDbg(character, "RateUsWindow1::OnCloseTriggered", OUTSIDE, TIME);
    StarsRateUsWindow::OnCloseTriggered();
}

void RateUsWindow1::ClearOnDestroy(bool restart) {
    Tweens::KillTarget(_charTransform->Owner().GetRect());
    // Hidden again until ShowCharacter has a picture for it.
    _charTransform->Owner().SetActive(false);
    StarsRateUsWindow::ClearOnDestroy(restart);
}

// --- "starsAndDrops"

DECLARE_COMPONENT(RateUsWindow6, StarsRateUsWindow) { type.Field("dropImage", &RateUsWindow6::_dropImage); }

void RateUsWindow6::Load(Base::Action<> onDone) {
    StarsRateUsWindow::Load(std::move(onDone));
    Dummy().title->SetText(Locale("rate.title"));
    SetDescription(Locale("rateWithDrop.description"));
    FillStars(0);
    ShowWardrobeSkinPreview();
}

/// Without clothes in it the present stays packed.
void RateUsWindow6::ShowWardrobeSkinPreview() {
    constexpr float FADE_TIME = 0.3f;
    const Drops::Items skins = Item() ? Drops::Known(Item()->drops).wardrobeSkins : Drops::Items();
    // Returning before the image is made transparent keeps the packed present visible; the same
    // goes for an unknown skin below.
    if (skins.empty()) return;
    const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(skins.front().id);
    if (!skin)
        return Core::Debug::LogErrorFormat("RateUsWindow3: not found libItem of wardrobeSkins id {0}",
                                           skins.front().id);
    // Transparent while the picture loads, so the swap is not seen. The fade runs even without a
    // new picture and then brings back the old one.
    _dropImage->SetColor(_dropImage->GetColor().WithAlpha(0));
    LoadDropPicture(skins.front(), Bind(this, [this](std::shared_ptr<const Sprite> picture) {
                        if (picture) _dropImage->SetSprite(std::move(picture));
                        Ui::DOFadeDbg(*_dropImage, "RateUsWindow3::ShowWardrobeSkinPreview(2)", 1, FADE_TIME);
                    }));
}

void RateUsWindow6::OnRated() {
    constexpr float FADE_TIME = 0.25f;
    FillStars(CurrentRate());
    // Four stars still lead to the good action, but without a present.
    if (CurrentRate() < BEST) {
        AllowInteraction();
        return OnRateBtnClick(true);
    }
    // A fade-in from the preview may still be running and would work against this fade-out.
    Tweens::KillTarget(*_dropImage);
    _motion = Sequence::Create();
    _motion.Append(Ui::DOFadeDbg(*_dropImage, "RateUsWindow3::hide drop image", 0, FADE_TIME));
    _motion.OnComplete(Bind(this, &RateUsWindow6::GiveReward));
}

/// The player has it before anything else opens; it is shown when he looks again.
void RateUsWindow6::GiveReward() {
    constexpr float PAUSE = 0.5f;
    const Drops drops = Item() ? Drops::Known(Item()->drops) : Drops();
    // With nothing to give, this ends like any other rating, and the callback is answered by the
    // close.
    if (drops.IsEmpty()) {
        Core::Debug::LogError("RateUsWindow3 OnRateBtnClick error: libItem or drop is null");
        return OnRateBtnClick(true);
    }
    Player::Get().Drop->ApplyRealDrops(drops, true, true);
    // Taken out of the window so that closing it does not answer the opener before the present has
    // been shown.
    const Base::Action<> onDone = TakeCallback();
    // Decided before OnRateBtnClick, which may send the player out of the game: the controller has
    // to hold the drops by then. Otherwise the present follows after 0.5; that lambda copies what
    // it needs and does not touch the window, which is closing by then.
    if (OnRateActionSetPause()) RateUs().SetDropOnPause(drops, onDone);
    else Core::Juggler::Invoke(PAUSE, [drops, onDone] { IEconomyGame::Get().ShowPresent(drops, onDone); });
    OnRateBtnClick(false);
    Close();
}

void RateUsWindow6::ClearOnDestroy(bool restart) {
    Tweens::KillTarget(*_dropImage);
    StarsRateUsWindow::ClearOnDestroy(restart);
}

// --- Yes or no

DECLARE_COMPONENT(RateUsWindow2, BaseRateUsWindow) {
    type.Field("description", &RateUsWindow2::_description)
        .Field("likeBtn", &RateUsWindow2::_likeBtn)
        .Field("dislikeBtn", &RateUsWindow2::_dislikeBtn);
}

void RateUsWindow2::Load(Base::Action<> onDone) {
    BaseRateUsWindow::Load(std::move(onDone));
    Dummy().title->SetText(Locale("rate.title"));
    _description->SetText(Locale("rate.description"));
    _likeBtn->SetText(Locale("rate.likeBtnText"));
    _dislikeBtn->SetText(Locale("rate.dislikeBtnText"));
}

void RateUsWindow2::AttachListeners() {
    BaseRateUsWindow::AttachListeners();
    ListenTo(*_likeBtn, Bind(this, &RateUsWindow2::OnLikeClick));
    ListenTo(*_dislikeBtn, Bind(this, &RateUsWindow2::OnDislikeClick));
}

// Only the two ends of the scale occur here: 5 takes the good action, 1 the bad one.
void RateUsWindow2::OnLikeClick(Ui::BaseButton&) { Rate(BEST); }
void RateUsWindow2::OnDislikeClick(Ui::BaseButton&) { Rate(1); }

void RateUsWindow2::Rate(int rating) {
    // Detached first so that a second tap on either button can't rate again.
    DetachListeners();
    SetRate(rating);
    OnRateBtnClick(true);
}

DECLARE_COMPONENT(RateUsWindow4, RateUsWindow2) {}

void RateUsWindow4::Load(Base::Action<> onDone) {
    RateUsWindow2::Load(std::move(onDone));
    // Replaces the shorter text that the base Load has just set, so it must come after it.
    _description->SetText(Locale("rate.longDescription"));
}

// --- "giftBefore"

DECLARE_COMPONENT(RateUsWindow5, BaseRateUsWindow) {
    type.Field("description", &RateUsWindow5::_description)
        .Field("yesBtn", &RateUsWindow5::_yesBtn)
        .Field("noBtn", &RateUsWindow5::_noBtn);
}

void RateUsWindow5::Load(Base::Action<> onDone) {
    BaseRateUsWindow::Load(std::move(onDone));
    Dummy().title->SetText(Locale("rate.title"));
    _description->SetText(Locale("rate.likeText"));
    _yesBtn->SetText(Locale("rate.yesBtnText"));
    _noBtn->SetText(Locale("rate.noBtnText"));
    ToSupportWindow::SetDesignType(ToSupportWindow::Design::OrangeBtn);
}

void RateUsWindow5::AttachListeners() {
    BaseRateUsWindow::AttachListeners();
    ListenTo(*_yesBtn, Bind(this, &RateUsWindow5::OnYesClick));
    ListenTo(*_noBtn, Bind(this, &RateUsWindow5::OnNoClick));
}

// Yes is logged by SetRate, but this handler reports nothing to the controller, while No passes on
// a 1. Neither runs the library action, so both work without an item.
void RateUsWindow5::OnYesClick(Ui::BaseButton&) {
    DetachListeners();
    SetRate(BEST);
    CloseWithCallback();
}

void RateUsWindow5::OnNoClick(Ui::BaseButton&) {
    DetachListeners();
    SetRate(1);
    RateUs().OnRateClick(1, false);
    CloseWithCallback();
}

} // namespace Quillmont::Game
