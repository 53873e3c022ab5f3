/*
 * Runs the globe that bees fill and that launches the mega boost. Bees raise the honey and start a
 * React clip; the state moves on only when that clip ends, to Ready if the boost is free, or
 * through a morph clip to NeedBuy or NeedWatchAds. A tap then launches, buys or plays an ad,
 * according to the state. The launch itself leaves the state alone: ShowOnStartSwapsAnim makes it
 * InProgress and ShowOnEndSwapsAnim brings it back to NotReady. SetState keeps clip, text, price
 * and bubble in step with the state.
 */
#include "game/ui/board/MegaBoostPanel.h"
#include "base/Log.h"
#include "engine/mechs/flow/GoalMech.h"
#include "game/match3/hud/IMegaBoostTrade.h"
#include "game/match3/screen/BoardCamera.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/boosts/MegaBoostMechView.h"
#include "game/player/ILessons.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game::M3 {

using Stage = MegaBoostPanel::MegaBoostState;

DECLARE_COMPONENT(MegaBoostPanel, Ui::Panel) {
    type.Field("slide", &MegaBoostPanel::_slide)
        .Field("globeTransform", &MegaBoostPanel::_globeTransform)
        .Field("startMegaBoostButton", &MegaBoostPanel::_startButton)
        .Field("closeBubbleButton", &MegaBoostPanel::_closeBubbleButton)
        .Field("globeAnimator", &MegaBoostPanel::_globeAnimator)
        .Field("honey", &MegaBoostPanel::_honey)
        .Field("tutorialMask", &MegaBoostPanel::_tutorialMask)
        .Field("price", &MegaBoostPanel::_price)
        .Field("adSign", &MegaBoostPanel::_adSign)
        .Field("crystalSign", &MegaBoostPanel::_crystalSign)
        .Field("priceLabel", &MegaBoostPanel::_priceLabel)
        .Field("tutorialBubble", &MegaBoostPanel::_bubble)
        .Field("bubbleDescription", &MegaBoostPanel::_bubbleDescription);
}

DECLARE_COMPONENT(MageBoostAnimController, Component) {
    type.Field("parent", &MageBoostAnimController::_parent)
        .Operation("OnReactAnimDone", &MageBoostAnimController::OnReactAnimDone)
        .Operation("OnMorphAnimDone", &MageBoostAnimController::OnMorphAnimDone);
}

IMegaBoostTrade& MegaBoostPanel::Trade() { return ILevelGame::Get().MegaBoostTrade(); }

// Null when there is no round or it has not loaded yet.
MegaBoostMechView* MegaBoostPanel::View() {
    const LevelRoundView* round = LevelRoundView::TryGet();
    return round && round->IsLoaded() ? round->GetMechView<MegaBoostMechView>() : nullptr;
}

void MegaBoostPanel::PerformInit() {
    LevelPanelOf::PerformInit();
    WantRectChanges();
    _startButton->AddClickListener(Bind(this, &MegaBoostPanel::OnStartClick));
    _closeBubbleButton->AddClickListener(Bind(this, [this](Ui::BaseButton&) { ShowBubble(false); }));
}

void MegaBoostPanel::PerformBeforeShow() {
    LevelPanelOf::PerformBeforeShow();
    const std::optional<MegaBoostScores> scores = ILevelGame::Get().MegaBoost();
    // At least 1, because ShowGlobeBeeReact divides by it: 12 bees of 30 fill the globe to 0.4.
    _scoreToLaunch = std::max(1, scores ? scores->scoreToLaunch : 0);
    _isMegaBoostFilled = false;
    SetState(Stage::NotReady);
    SetFill(0, 0);
    ShowPrice();
}

void MegaBoostPanel::PerformAfterShow() {
    LevelPanelOf::PerformAfterShow();
    // Offered only now that the panel has come, since the bubble's overlap with the board is
    // measured from _slide, which moves until then.
    OfferBubble();
}

void MegaBoostPanel::PerformBeforeHide() {
    LevelPanelOf::PerformBeforeHide();
    ShowBubble(false);
}

void MegaBoostPanel::AddShow(Sequence& motion) {
    constexpr float DELAY = 0.1f, TIME = 0.3f;
    // Set at once and not by the delayed tween, or the panel would stand in its place for the
    // first 0.1 seconds and then jump away.
    _slide->SetAnchoredPosition(AwayFrom({0, -1}, {1, 0}));
    motion.Insert(DELAY, Tweens::MoveAnchored(*_slide, {}, TIME).SetEase({EEase::OutBack, 1.1f}));
}

void MegaBoostPanel::AddHide(Sequence& motion) {
    constexpr float TIME = 0.3f;
    motion.Insert(0, Tweens::MoveAnchored(*_slide, AwayFrom({0, -1}, {1, 0}), TIME).SetEase(EEase::InQuad));
}

// --- What it shows

void MegaBoostPanel::SetState(Stage state) {
    _state = state;
    const bool isFull = state == Stage::NeedBuy || state == Stage::NeedWatchAds || state == Stage::Ready;
    const bool isWaiting = state == Stage::NotReady || state == Stage::InProgress;
    // Otherwise the next React clip in NotReady would find the globe still full and make it ready
    // without new bees.
    if (state == Stage::InProgress) _isMegaBoostFilled = false;
    if (isWaiting) {
        _globeAnimator->Play("start");
        _bubbleDescription->SetText(LocaleLibrary::Text("overlays.megaBoostInfo.tutorialBubble"));
    } else {
        _globeAnimator->Play(isFull ? "full" : "magic_boost_morph");
        _bubbleDescription->SetText(LocaleLibrary::Text("overlays.megaBoostInfo.megaBoostFullBubbleDescription"));
    }
    _price->SetActive(state == Stage::NeedBuy || state == Stage::NeedWatchAds);
    // Comes after the text is set, since ShowBubble refuses an empty one.
    if (isFull) OfferBubble();
}

void MegaBoostPanel::ShowPrice() {
    const bool costsCrystals = Trade().ActiveForHard();
    _crystalSign->SetActive(costsCrystals);
    _adSign->SetActive(!costsCrystals);
    _priceLabel->SetText(costsCrystals ? std::to_string(Trade().HardPrice()) : "x1");
}

/// Without texts it has nothing to say.
void MegaBoostPanel::ShowBubble(bool isShown) {
    constexpr float TIME = 0.25f;
    const bool isSeen = isShown && !_bubbleDescription->Text().empty();
    // A bubble that is already as asked for is left alone, so repeated calls don't make it grow
    // anew.
    if (isSeen == _bubble->IsActive()) return;
    _bubbleMotion.Kill();
    _bubble->SetActive(isSeen);
    if (!isSeen) return;
    _bubble->GetTransform().SetLocalScale({0, 0, 1});
    _bubbleMotion = Tweens::Scale(_bubble->GetTransform(), 1, TIME).SetEase(EEase::OutBack);
}

/// Large boards reach down to it: there only who taps the globe reads it.
void MegaBoostPanel::OfferBubble() {
    ShowBubble(true);
    HideBubbleFromTiles();
}

void MegaBoostPanel::HideBubbleFromTiles() {
    if (!_bubble->IsActive()) return;
    const UiRect& bubble = _bubble->GetRect();
    // Takes the anchored position as the bubble's middle and uses its full size, so the test holds
    // while it still grows from 0. A bubble 200 high at 300 reaches 400: a board that begins at
    // 350 hides it if they also meet sideways, one that begins at 400 only touches it and doesn't.
    const Vec2 low = bubble.AnchoredPosition() - bubble.Size() / 2, high = low + bubble.Size();
    const Rect board = BoardCamera::Get().PlaceFrom(*_slide);
    if (low.x < board.XMax() && high.x > board.x && low.y < board.YMax() && high.y > board.y) ShowBubble(false);
}

void MegaBoostPanel::SetFill(float part, float time) {
    // Two tweens at once would pull the honey to different levels.
    _filling.Kill();
    _filling = Tweens::Property<&Image::Fill, &Image::SetFill>(*_honey, part, time);
}

/// Bees that come after it is full, and has a price, count no more.
void MegaBoostPanel::ShowGlobeBeeReact(int beesCount, bool isFilled) {
    constexpr float TIME = 0.4f;
    if (Trade().Free() ? _state == Stage::InProgress : _state != Stage::NotReady) return;
    // Only noted here; OnReactAnimDone acts on it when the clip ends.
    _isMegaBoostFilled = isFilled;
    SetFill(isFilled ? 1 : static_cast<float>(beesCount) / static_cast<float>(_scoreToLaunch), TIME);
    _globeAnimator->Play("React", 0);
}

void MegaBoostPanel::OnReactAnimDone() {
    if (_isMegaBoostFilled && _state == Stage::NotReady)
        SetState(Trade().Free() ? Stage::Ready : Stage::GettingReadyToBuyOrWatchAds);
    else SetState(_state);
    if (_isMegaBoostFilled) ILessons::Get().OnMoment(TutorialTrigger::MegaBoostFilled);
}

void MegaBoostPanel::OnMorphAnimDone() { SetState(Trade().ActiveForHard() ? Stage::NeedBuy : Stage::NeedWatchAds); }

void MegaBoostPanel::ShowOnStartSwapsAnim() {
    constexpr float TIME_OF_STARS = 1.5f;
    SetState(Stage::InProgress);
    ShowBubble(false);
    SetFill(0, TIME_OF_STARS);
}

void MegaBoostPanel::ShowOnEndSwapsAnim() {
    SetFill(0, 0.2f);
    SetState(Stage::NotReady);
}

// --- Setting it off

void MegaBoostPanel::OnStartClick(Ui::BaseButton&) {
    const MegaBoostMechView* view = View();
    if (!view) return;
    const bool isFull = _state == Stage::NeedBuy || _state == Stage::NeedWatchAds || _state == Stage::Ready;
    const MechApi& round = LevelRoundView::Get().Api();
    // A full globe does nothing once all goals are reached or while the board still moves; the tap
    // is dropped, not kept for later.
    if (isFull && (round.GoalMech().TestAllRoundGoalsCompleted() || !round.AreAllMechIsStable())) return;
    if (_state == Stage::NotReady) {
        ShowBubble(!_bubble->IsActive());
        _globeAnimator->Play("React", 0);
    } else if (_state == Stage::NeedBuy) Buy();
    else if (_state == Stage::NeedWatchAds) WatchAd();
    else if (_state == Stage::Ready) TryLaunch();
}

/// Nothing is paid for a launch that does not begin.
void MegaBoostPanel::Buy() {
    // The order matters: payment is begun only if the boost can start, the launch is tried only if
    // payment could begin, and Pay follows only a launch that worked. OnStartClick has already
    // made sure that there is a view.
    if (!View()->TestCanStart() || !Trade().TryBeginPaying() || !TryLaunch()) return;
    Trade().Pay();
    ShowPrice();
}

void MegaBoostPanel::WatchAd() {
    constexpr const char* LOCK = "WatchAds";
    if (!View()->TestCanStart()) return;
    // Holds until the ad answers, and is taken off whether it was watched or not. Both calls must
    // use the same name.
    AddInteractionLock(LOCK);
    Trade().WatchAd(Bind(this, [this](bool isWatched) {
        RemoveInteractionLock(LOCK);
        OnAdDone(isWatched);
    }));
}

/// Who has watched keeps what he got when it can't begin at once.
void MegaBoostPanel::OnAdDone(bool isWatched) {
    // The state is tested again because it may have changed while the ad ran. In Ready the next
    // tap goes straight to TryLaunch, with no second ad.
    if (isWatched && _state == Stage::NeedWatchAds && !TryLaunch()) SetState(Stage::Ready);
}

bool MegaBoostPanel::TryLaunch() {
    MegaBoostMechView* view = View();
    // The view is looked up anew, since the round may have ended during an ad.
    if (!view || !view->TryBoostAction()) {
        Base::Log::Warning("Cant Activate MegaBoost");
        return false;
    }
    Trade().OnMegaBoostActivated();
    return true;
}

} // namespace Quillmont::Game::M3
