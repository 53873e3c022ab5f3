/*
 * Shows the win streak as a row of bags above a progress bar, for the start, the loss and the win
 * of a level. A Load method first resets the panel and moves it out of sight; most then store a
 * Content that the next frame applies to bar and bags. AnimateShowBags brings the panel in, and
 * AnimateNewLevel then moves it on by one level. Bags and bar hold a callback while their
 * animation plays and run it when told that it is done.
 */
#include "game/ui/level/WinStreakPanel.h"
#include "game/player/ILessons.h"
#include "game/player/Player.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/GameUIController.h"
#include "game/ui/ending/WinStreakOverlay.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;
using EMark = WinStreakBag::EMark;

// --- A bag

DECLARE_COMPONENT(WinStreakBag, Component) {
    type.Field("bagAnim", &WinStreakBag::_bagAnim)
        .Field("checkIcon", &WinStreakBag::_checkIcon)
        .Field("crossIcon", &WinStreakBag::_crossIcon)
        .Field("currentBagShine", &WinStreakBag::_currentBagShine)
        .Field("factor", &WinStreakBag::_factor)
        .Field("level", &WinStreakBag::_level);
    type.Operation("OnAnimateActionDone", &WinStreakBag::OnAnimateActionDone);
}

// With a reached level of 2 and the Check mark, bags 1 and 2 are ticked, bag 2 alone shines, and
// bag 3 stays bare. The bag must already know its own level.
void WinStreakBag::Prepare(int reachedLevel, EMark mark) {
    const bool isReached = _level <= reachedLevel;
    _checkIcon->SetActive(isReached && mark == EMark::Check);
    _crossIcon->SetActive(isReached && mark == EMark::Cross);
    _currentBagShine->SetActive(_level == reachedLevel);
    // Not all bags need to have a factor sign.
    if (_factor) _factor->SetActive(WinStreakController::HasFactorDrop());
    PlayAnim("prepare");
}

void WinStreakBag::PlayAction(Action<> onDone) {
    _currentBagShine->SetActive(true);
    _checkIcon->SetActive(true);
    // Kept until OnAnimateActionDone, which is registered by name as an operation. If that is not
    // called, onDone does not run either.
    _onActionDone = std::move(onDone);
    PlayAnim("action");
}

// The field is emptied before the call, so the callback may start another action without its new
// callback being wiped.
void WinStreakBag::OnAnimateActionDone() { std::exchange(_onActionDone, nullptr)(); }

void WinStreakBag::SetInfoIdle() {
    // Level 0 leaves bags from level 1 upwards without mark or shine.
    Prepare(0, EMark::Check);
    PlayAnim("idle");
}

// --- The bar

DECLARE_COMPONENT(WinStreakProgressbar, Component) {
    type.Field("animator", &WinStreakProgressbar::_animator);
    type.Operation("OnAnimateNewLevelDone", &WinStreakProgressbar::OnAnimateNewLevelDone);
}

// The level is part of the state's name: 3 rests in PB_3_idle, while AnimateNewLevel(3) plays
// PB_3. A level without such states has nothing to play.
void WinStreakProgressbar::SetLevel(int level) { _animator->Play(Base::Format("PB_{0}_idle", level)); }

void WinStreakProgressbar::AnimateNewLevel(int level, Action<> onDone) {
    _onDone = std::move(onDone);
    _animator->Play(Base::Format("PB_{0}", level));
}

void WinStreakProgressbar::OnAnimateNewLevelDone() { std::exchange(_onDone, nullptr)(); }

// --- The drawer

DECLARE_COMPONENT(WinStreakPanel, Component) {
    type.Field("transform", &WinStreakPanel::_transform)
        .Field("rectProgress", &WinStreakPanel::_rectProgress)
        .Field("x2Transform", &WinStreakPanel::_x2Transform)
        .Field("bags", &WinStreakPanel::_bags)
        .Field("button", &WinStreakPanel::_button)
        .Field("activeContent", &WinStreakPanel::_activeContent)
        .Field("lockContent", &WinStreakPanel::_lockContent)
        .Field("loseContent", &WinStreakPanel::_loseContent)
        .Field("x2FlyObject", &WinStreakPanel::_x2FlyObject)
        .Field("x2FlyTrail", &WinStreakPanel::_x2FlyTrail)
        .Field("shine", &WinStreakPanel::_shine)
        .Field("lockDescription", &WinStreakPanel::_lockDescription)
        .Field("loseDescription", &WinStreakPanel::_loseDescription)
        .Field("progressbar", &WinStreakPanel::_progressbar)
        .Field("x2Image", &WinStreakPanel::_x2Image)
        .Field("dur", &WinStreakPanel::_dur);
}

WinStreakController& WinStreakPanel::Controller() { return *Player::Get().WinStreak; }

void WinStreakPanel::OnAwake() {
    // The width to which StopAnimationForTutor returns, taken before any tutorial tween has
    // stretched the bar.
    _tutorWidth = _rectProgress->SizeDelta().x;
    _button->AddClickListener([](BaseButton&) { GameUIController::Get().ShowOverlay<WinStreakOverlay>(); });
}

// Common start of the Load methods: makes this panel the current one, ends what still runs, and
// switches all content off, so a Load turns on just what it needs. The panel stays out of sight
// until AnimateShowBags.
void WinStreakPanel::Init() {
    constexpr float OUT_OF_SIGHT = -1100; // on the longest screens, too
    CurrentInstance = *this;
    _isReady = false;
    _sequence.Kill();
    StopAnimationForTutor();
    for (const auto& part : {_activeContent, _lockContent, _loseContent, _x2FlyObject, _shine}) part->SetActive(false);
    _button->Owner().SetActive(false);
    _transform->SetAnchoredPosition({_transform->AnchoredPosition().x, OUT_OF_SIGHT});
}

void WinStreakPanel::OnFrame() {
    if (!_content) return;
    // Emptied as it is read, so a load is applied once. Of two loads before the same frame, the
    // later one counts.
    const Content content = *std::exchange(_content, std::nullopt);
    _progressbar->SetLevel(content.barLevel);
    for (const auto& bag : _bags) bag->Prepare(content.reachedLevel, content.mark);
}

void WinStreakPanel::LoadFromStartLevel() {
    Init();
    ILessons::Get().OnMoment(TutorialTrigger::WinStreakStarted);
    const int level = Controller().WinStreakLevel();
    if (WinStreakController::IsEnabled()) {
        _button->Owner().SetActive(true);
        const bool isAvailable = Controller().IsAvailable();
        (isAvailable ? _activeContent : _lockContent)->SetActive(true);
        // Enabled but not yet available: the drawer shows from which level on it opens.
        if (!isAvailable)
            _lockDescription->SetText(Base::Format("{0} {1}", LocaleLibrary::Text("panels.winStreak.lockDescription"),
                                                   WinStreakController::ActivateLevel()));
    }
    _content = Content{level, level, EMark::Check};
}

void WinStreakPanel::LoadFromLoseLevel() {
    Init();
    const bool isLost = Controller().CanShowOnLevelEnd();
    if (isLost) {
        _activeContent->SetActive(true);
        _loseContent->SetActive(true);
        _loseDescription->SetText(LocaleLibrary::Text("panels.winStreak.loseDescription"));
    }
    // Without a streak to lose, level 0 is used and the content stays off.
    const int level = isLost ? Controller().WinStreakLevel() : 0;
    _content = Content{level, level, EMark::Cross};
}

void WinStreakPanel::LoadFromLevelWin() {
    Init();
    const bool isAvailable = Controller().IsAvailable();
    _activeContent->SetActive(isAvailable);
    // Starts from the level before this win, so that AnimateNewLevel has a step to show.
    const int level = isAvailable ? Controller().PreviousWinStreakLevel() : 0;
    _content = Content{level, level, EMark::Check};
}

void WinStreakPanel::LoadInfoState() {
    Init();
    _activeContent->SetActive(true);
    for (const auto& bag : _bags) bag->SetInfoIdle();
}

void WinStreakPanel::AnimateShowBags(float endPanelY, Action<> onDone, float delay) {
    // A caller waiting for onDone must go on even when there is nothing to show. The panel does
    // not become ready in this case.
    if (!WinStreakController::IsEnabled()) return onDone();
    constexpr DebugInfo INFO = "WinStreakPanel::AnimateShowBags";
    struct Step {
        float start, height, time; ///< in units of time, the height above where it ends
    };
    // Each step begins where the one before ends: 0 + 12 = 12, 12 + 9 = 21, 21 + 10 = 31, 31 + 7 =
    // 38. The last ends at 46 units, which makes 46 * _dur after the delay. For endPanelY 100 the
    // panel passes 108, 80.6, 98 and 96 and rests at 100. Changing one time means moving the later
    // starts.
    constexpr Step STEPS[] = {{0, 8, 12}, {12, -19.4f, 9}, {21, -2, 10}, {31, -4, 7}, {38, 0, 8}};
    constexpr float FIRST_BAG = 6, BETWEEN_BAGS = 3;
    _sequence.Kill();
    _sequence = Sequence::Create();
    for (const Step& step : STEPS)
        _sequence.Insert(
            delay + step.start * _dur,
            DOAnchorPosYDbg(*_transform, INFO, endPanelY + step.height, step.time * _dur).SetEase(EEase::Linear));
    // Bags follow while the panel still moves: the first at 6 units, then at 9, 12 and so on.
    float time = FIRST_BAG;
    for (const auto& bag : _bags) {
        _sequence.InsertCallback(delay + time * _dur, Bind(bag.TryGet(), &WinStreakBag::PlayShow));
        time += BETWEEN_BAGS;
    }
    _sequence.OnComplete(Bind(this, [this, onDone] {
        // Set before onDone and the event, so that both find the panel ready.
        _isReady = true;
        onDone();
        ReadyForInteractionEvent();
    }));
}

void WinStreakPanel::AnimateNewLevel(Action<> onDone) {
    const int level = Controller().WinStreakLevel();
    // The win that opens the streak is not part of it yet.
    if (std::ranges::none_of(_bags, [level](const auto& bag) { return bag->Level() == level; })) return onDone();
    // The bar goes first, then the bag. For level 3, bag 3 plays its action and ends with onDone,
    // while bag 2 gives up its shine; the others stay as they are.
    _progressbar->AnimateNewLevel(level, Bind(this, [this, level, onDone] {
                                      for (const auto& bag : _bags) {
                                          if (bag->Level() == level) bag->PlayAction(onDone);
                                          else if (bag->Level() == level - 1) bag->HideShine();
                                      }
                                  }));
}

// Adds the flight to the caller's sequence, in units of _dur: three hops from 0 to 17, the way to
// preEndPos until 32, and the last stretch to endPos until 38. The result is the time of arrival,
// 38 units; the clean-up follows at 41, so the sequence lasts longer than that.
float WinStreakPanel::AnimateX2Drop(Sequence& sequence, Vec3 endPos, Vec3 preEndPos) {
    constexpr DebugInfo INFO = "WinStreakPanel::AnimateX2Drop";
    constexpr Vec2 RISE{39, 74}, FALL{52, 18}, REST{57, 5}; ///< from the bag
    const float d = _dur;
    const Vec2 start = _x2Transform->AnchoredPosition();
    // An earlier flight leaves the mark grown, turned and faded, so its starting look is set anew.
    _x2Transform->SetLocalScale({0.42f, 0.41f, 1});
    _x2Transform->SetLocalAngles({});
    _x2Image->SetColor(Color{}.WithAlpha(0));
    _x2FlyTrail->SetActive(false);
    _x2FlyObject->SetActive(true);
    _shine->GetTransform().SetPosition(endPos);
    const auto show = [](const Ref<SceneObject>& part, bool isActive) {
        // The callback holds its own reference and tests it, since the part may be gone by the
        // time it runs.
        return [part, isActive] {
            if (part) part->SetActive(isActive);
        };
    };
    const auto hop = [&](float time, Vec2 offset, float length) {
        sequence.Insert(time * d,
                        DOAnchorPosDbg(*_x2Transform, INFO, start + offset, length * d).SetEase(EEase::Linear));
    };
    sequence.Insert(0, DOLocalRotateDbg(*_x2Transform, INFO, {0, 0, -13.273f}, 40 * d));
    sequence.Insert(0, DOScaleDbg(*_x2Transform, INFO, {0.584f, 0.569f, 1}, 9 * d).SetEase(EEase::Linear));
    sequence.Insert(0, DOFadeDbg(*_x2Image, INFO, 1, 9 * d).SetEase(EEase::Linear));
    sequence.InsertCallback(5 * d, show(_x2FlyTrail, true));
    hop(0, RISE, 9);
    hop(9, FALL, 6);
    hop(15, REST, 2);
    sequence.Insert(17 * d, DOMoveDbg(*_x2Transform, INFO, preEndPos, 15 * d).SetEase(EEase::Linear));
    sequence.InsertCallback(32 * d, show(_shine, true));
    sequence.Insert(32 * d, DOMoveDbg(*_x2Transform, INFO, endPos, 6 * d).SetEase(EEase::Linear));
    sequence.Insert(35 * d, DOFadeDbg(*_x2Image, INFO, 0, 3 * d).SetEase(EEase::Linear));
    sequence.InsertCallback(41 * d, [trail = _x2FlyTrail, fly = _x2FlyObject, start, mark = _x2Transform] {
        if (trail) trail->SetActive(false);
        if (fly) fly->SetActive(false);
        // Back to where it began, because the next flight takes its start from this position.
        if (mark) mark->SetAnchoredPosition(start);
    });
    return 38 * d;
}

void WinStreakPanel::HideBags() {
    for (const auto& bag : _bags)
        if (bag) bag->HideBags();
}

void WinStreakPanel::Clear() {
    // Another panel may have become current since; that one must stay so.
    if (CurrentInstance.TryGet() == this) CurrentInstance = nullptr;
    _content.reset();
    _isReady = false;
    _sequence.Kill();
    StopAnimationForTutor();
}

// Kills the sequences and leaves the parts alone, unlike Clear, which also restores the bar.
void WinStreakPanel::OnDestroyed() {
    _sequence.Kill();
    _tutorSequence.Kill();
}

void WinStreakPanel::ShowAnimationForTutor() {
    constexpr DebugInfo INFO = "WinStreakPanel::ShowAnimationForTutor";
    constexpr float LONGER = 120, TIME = 1;
    // A second call would measure the bar while stretched and add another 120 to it.
    if (_tutorSequence.IsActive()) return;
    _progressbar->SetStateAnimator(false);
    _tutorSequence = Sequence::Create();
    _tutorSequence.Insert(0, DOSizeDeltaDbg(*_rectProgress, INFO, _rectProgress->SizeDelta() + Vec2{LONGER, 0}, TIME)
                                 .SetEase(EEase::InOutSine));
    // Goes on without end, 1 out and 1 back, until StopAnimationForTutor or the panel's
    // destruction.
    _tutorSequence.SetLoops(-1, ELoopKind::BackAndForth);
}

void WinStreakPanel::StopAnimationForTutor() {
    // Init and Clear call this whether or not the loop runs; without it the width is not touched.
    if (!_tutorSequence.IsActive()) return;
    _tutorSequence.Kill();
    // The loop may be stopped at any point of its stretch, so the width comes from OnAwake's
    // value; the height stays as it is.
    _rectProgress->SetSizeDelta({_tutorWidth, _rectProgress->SizeDelta().y});
    _progressbar->SetStateAnimator(true);
}

} // namespace Quillmont::Game
