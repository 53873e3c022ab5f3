/*
 * Moves rewards on and off the screen: a band unrolls, and beside it a present arrives or a drop
 * that is already visible flies in. Show and Hide build tween sequences, and two counters join the
 * parts. Showing is reported after band and present; hiding after the band has closed and
 * CompleteOverlay was called, in either order. Show resets both counters, so it has to come before
 * Hide. Derived transitions replace the way the present comes, or leave out the band.
 */
#include "game/ui/rewards/RewardTransition.h"
#include "game/ui/hud/IHudGame.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

// The bent path is a quadratic Bezier curve whose control point has the x of the end and the y of
// the start. From (0, 0) to (10, 10), point 1 has t = 0.2 and lies at (3.6, 0.4), still nearly
// level.
std::array<Vec3, 6> GetFlyPath(Vec3 start, Vec3 end, bool linear) {
    std::array<Vec3, 6> path;
    const Vec3 corner{end.x, start.y, start.z};
    for (std::size_t i = 0; i < path.size(); ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(path.size() - 1), rest = 1 - t;
        path[i] = linear ? start + (end - start) * t : start * (rest * rest) + corner * (2 * rest * t) + end * (t * t);
        // Depth stays that of the start up to the last point, which alone takes the depth of the
        // end.
        if (!linear && i + 1 < path.size()) path[i].z = start.z;
    }
    return path;
}

// --- The present

DECLARE_COMPONENT(RewardOverlayPresent, Component) {
    type.Field("animator", &RewardOverlayPresent::_animator).Field("glow", &RewardOverlayPresent::_glow);
    type.Operation("StartOpening", &RewardOverlayPresent::StartOpening).Operation("Open", &RewardOverlayPresent::Open);
}

void RewardOverlayPresent::StartOpening() {
    _startedOpening = true;
    _glow->SetActive(true);
    OnStartOpening.Raise();
}

void RewardOverlayPresent::Open() {
    // The flag is cleared before the event goes out, so one StartOpening gives at most one
    // OnOpened, and an Open without it raises nothing.
    if (std::exchange(_startedOpening, false)) OnOpened.Raise();
}

// Switched off halfway, it forgets that it was opening; a later Open needs a new StartOpening
// first.
void RewardOverlayPresent::OnDisabled() {
    _startedOpening = false;
    if (_glow) _glow->SetActive(false);
}

// --- The transition

DECLARE_COMPONENT(RewardTransition, OverlayTransition) {
    type.Field("backGround", &RewardTransition::_backGround)
        .Field("present", &RewardTransition::_present)
        .Field("shining", &RewardTransition::_shining);
}

void RewardTransition::SetExistingDrop(Ref<UIDrop> existingDrop, float endScale) {
    _existingDropToGive = existingDrop;
    _existingDropEndScale = endScale;
}

// The callbacks go as well, so they must be set again before a later Show or Hide can report its
// end.
void RewardTransition::Stop() {
    _sequence.Kill();
    _presentSequence.Kill();
    OnCompleteShowing = OnCompleteHiding = nullptr;
}

void RewardTransition::Show() {
    constexpr DebugInfo INFO = "RewardTransition::Show";
    constexpr float IDLE_START = 0.4f;
    _sequence.Kill();
    _presentSequence.Kill();
    _shownParts = _hiddenParts = 0;
    // The tweens run from the current values, so the band is flattened and the shine cleared
    // first.
    _backGround->SetLocalScale({1, 0, 1});
    _shining->alpha = 0;
    _present->Owner().SetActive(_presentEnabled);
    _sequence = Sequence::Create();
    _sequence.Insert(0, DOScaleYDbg(*_backGround, INFO, 1, ShowDuration).SetEase(EEase::InOutSine));
    _sequence.Insert(0, DOFadeDbg(*_shining, INFO, 1, ShowDuration).SetEase(EEase::InOutSine));
    if (_presentEnabled) {
        _presentSequence = Sequence::Create();
        ShowPresent(_presentSequence);
        _presentSequence.OnComplete(Bind(this, &RewardTransition::OnShownPart));
        _sequence.InsertCallback(IDLE_START, Bind(this, [this] { _present->Wait(); }));
    } else {
        // Without a present its part counts as done, and the end of the band alone brings the
        // count to 2.
        ++_shownParts;
        BringExistingDrop(_sequence);
    }
    _sequence.OnComplete(Bind(this, &RewardTransition::OnShownPart));
}

/// The band and the present come side by side.
void RewardTransition::OnShownPart() {
    if (++_shownParts == 2) OnCompleteShow();
}

void RewardTransition::BringExistingDrop(Sequence& sequence) {
    constexpr DebugInfo INFO = "RewardTransition::BringExistingDrop";
    // Longer than ShowDuration: with a drop coming in, the sequence lasts 0.7 seconds instead of
    // 0.5, and showing is reported that much later.
    constexpr float GROW_TIME = 0.7f;
    // Taken out here, so that the next Show does not fly the same drop again.
    const Ref<UIDrop> drop = std::exchange(_existingDropToGive, nullptr);
    if (!drop) return;
    Transform& flying = drop->GetTransform();
    const auto path = GetFlyPath(flying.Position(), GetTransform().Position(), false);
    sequence.Insert(0, DOPathDbg(flying, INFO, path, ShowDuration, {.kind = EPathKind::CatmullRom}));
    sequence.Insert(0, DOScaleDbg(flying, INFO, _existingDropEndScale, GROW_TIME).SetEase(EEase::OutBack));
}

void RewardTransition::ShowPresent(Sequence& sequence) {
    constexpr DebugInfo INFO = "RewardTransition::ShowPresent";
    UiRect& present = Present();
    if (_reference) {
        const Vec3 place = present.Parent()->ToWorldPoint({});
        const auto path = GetFlyPath(_reference->Position(), place, false);
        present.SetPosition(_reference->Position());
        // It starts at the size of the reference: 100 units against a present of 400 give a scale
        // of 0.25, which then grows to 1.
        present.SetLocalScale({_reference->Size().x / present.Size().x, _reference->Size().y / present.Size().y, 1});
        sequence.Insert(0, DOPathDbg(present, INFO, path, ShowDuration));
    } else {
        present.SetLocalPosition({});
        present.SetLocalScale({0, 0, 1});
    }
    sequence.Insert(0, DOScaleDbg(present, INFO, 1, ShowDuration).SetEase(EEase::InOutSine));
}

void RewardTransition::Hide() {
    constexpr DebugInfo INFO = "RewardTransition::Hide";
    // A hide may begin before showing has ended; without this, tweens of both would pull at the
    // same band.
    _sequence.Kill();
    _presentSequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Insert(0, DOScaleYDbg(*_backGround, INFO, 0, HideDuration).SetEase(EEase::InOutSine));
    _sequence.Insert(0, DOFadeDbg(*_shining, INFO, 0, HideDuration).SetEase(EEase::InOutSine));
    // Whoever is quick leaves it open.
    _sequence.Insert(0, DOScaleDbg(_present->Owner().GetTransform(), INFO, 0, HideDuration).SetEase(EEase::InBack));
    AdditionalHide(_sequence);
    _sequence.OnComplete(Bind(this, &RewardTransition::OnHiddenPart));
}

void RewardTransition::CompleteOverlay() { OnHiddenPart(); }

void RewardTransition::OnHiddenPart() {
    if (++_hiddenParts == 2) OnCompleteHide();
}

// --- Others

DECLARE_COMPONENT(QuestRewardTransition, RewardTransition) {
    type.Field("title", &QuestRewardTransition::_title)
        .Field("presentPosition", &QuestRewardTransition::_presentPosition)
        .Field("titlePosition", &QuestRewardTransition::_titlePosition);
}

// The title waits at the band with no size; ShowPresent lets it out from there, and AdditionalHide
// takes it back.
void QuestRewardTransition::Prepare() {
    _title->SetLocalScale({0, 0, 1});
    _title->SetPosition(BackGround().Position());
}

void QuestRewardTransition::ShowPresent(Sequence& sequence) {
    constexpr DebugInfo INFO = "QuestRewardTransition::ShowPresent";
    // The title starts at 0.25 and moves for 0.25 seconds, so it arrives together with the present
    // at 0.5.
    constexpr float HALF = ShowDuration / 2;
    sequence.Insert(0, DOScaleDbg(Present(), INFO, 1, ShowDuration).SetEase(EEase::InOutSine));
    sequence.Insert(0,
                    DOMoveDbg(Present(), INFO, _presentPosition->Position(), ShowDuration).SetEase(EEase::InOutSine));
    sequence.InsertCallback(HALF, Bind(this, [this] { _title->SetLocalScale({1, 1, 1}); }));
    sequence.Insert(HALF, DOMoveDbg(*_title, INFO, _titlePosition->Position(), HALF).SetEase(EEase::OutBack));
}

void QuestRewardTransition::AdditionalHide(Sequence& sequence) {
    constexpr float TIME = 0.25f;
    sequence.Insert(0, DOMoveDbg(*_title, "QuestRewardTransition::AdditionalHide", BackGround().Position(), TIME)
                           .SetEase(EEase::InSine));
    sequence.InsertCallback(TIME, Bind(this, [this] { _title->SetLocalScale({0, 0, 1}); }));
}

DECLARE_COMPONENT(CurtainTransition, OverlayTransition) {}
DECLARE_COMPONENT(ChapterCompleteTransition, CurtainTransition) {}
DECLARE_COMPONENT(DecorRewardTransition, CurtainTransition) {}
DECLARE_COMPONENT(ReturnRewardTransition, CurtainTransition) {}

// Nothing is awaited: OnCompleteShow runs before Show returns.
void CurtainTransition::Show() {
    IHudGame::Get().HideCurtain();
    OnCompleteShow();
}

} // namespace Quillmont::Game
