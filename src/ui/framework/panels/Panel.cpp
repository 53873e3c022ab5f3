/*
 * Slides a panel between a hidden and a shown place by tweening its local position. Both places
 * are kept as offsets from an anchor point on the canvas, which is worked out anew for each
 * motion, so they follow a canvas that changes shape. `InitAndSetHidedState` must bind the owner
 * before a motion starts. A motion stores its callback, builds a sequence and calls back through
 * `Finish`.
 */
#include "ui/framework/panels/Panel.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(Panel, BasePanel) {
    type.Field("showFrom", &Panel::_showFrom)
        .Field("anchor", &Panel::_anchor)
        .Field("showDuration", &Panel::_showDuration)
        .Field("hideDuration", &Panel::_hideDuration)
        .Field("showDelay", &Panel::_showDelay);
}
DECLARE_COMPONENT(OverlayPanel, Panel) {}
DECLARE_COMPONENT(FullscreenPanel, Panel) { type.Field("fullscreenButton", &FullscreenPanel::_fullscreenButton); }
DECLARE_COMPONENT(BottomSidePanel, Panel) {}

void Panel::OnAwake() {
    if (auto* safeArea = Owner().Find<SafeArea>()) safeArea->SetMoveHandler(*this);
    BasePanel::OnAwake();
}

// The animator is built with default timings in the constructor, so the template's values have to
// be copied into it here.
void Panel::PerformInit() {
    OwnAnimator().ShowDuration = _showDuration;
    OwnAnimator().HideDuration = _hideDuration;
    OwnAnimator().ShowDelay = _showDelay;
    BasePanel::PerformInit();
}

using PanelAnimator = Panel::PanelAnimator;

// Nothing is moved yet: the first show measures the template's place.
void PanelAnimator::InitAndSetHidedState(BasePanel& ownerPanel, CanvasGroup&) {
    _ownerPanel = static_cast<Panel&>(ownerPanel);
}

/// The middle of the canvas, or its edge on the sides that the anchor names.
Vec3 PanelAnimator::CalculateAnchorPosition() const {
    const Canvas* canvas = Canvas::RootOf(Owner().Owner());
    const Transform* parent = OwnTransform().Parent();
    if (!canvas || !parent) return {};
    const auto corners = canvas->Owner().GetRect().WorldCorners();
    const Vec3 low = parent->ToLocalPoint(corners[0]), high = parent->ToLocalPoint(corners[2]);
    // The sides are bits: TopRight is 6 = Top 4 + Right 2, so x takes the right edge and y the
    // top.
    const auto has = [this](Anchor side) { return (static_cast<int>(Owner()._anchor) & static_cast<int>(side)) != 0; };
    const auto along = [](float from, float to, bool atFrom, bool atTo) {
        return atFrom ? from : atTo ? to : (from + to) / 2;
    };
    return {along(low.x, high.x, has(Anchor::Left), has(Anchor::Right)),
            along(low.y, high.y, has(Anchor::Bottom), has(Anchor::Top))};
}

// With the right edge at x 540 and the template at 400, the shown offset is -140; if the edge
// later lies at 600, the panel is shown at 460.
void PanelAnimator::SetPositions() {
    _positionsSet = true;
    _shownOffset = OwnTransform().LocalPosition() - _anchorPosition;
    _hidedOffset = _shownOffset;
    const Transform* from = Owner()._showFrom.TryGet();
    if (from) _hidedOffset = OwnTransform().Parent()->ToLocalPoint(from->Position()) - _anchorPosition;
}

void PanelAnimator::SetPosBeforeShow() {
    _anchorPosition = CalculateAnchorPosition();
    // Once only: later the panel may stand at its hidden place, which would then be measured as
    // the shown one.
    if (!_positionsSet) SetPositions();
    if (Owner()._showFrom) {
        const bool isOnEdge = Owner()._anchor == Anchor::Top || Owner()._anchor == Anchor::Bottom;
        OwnTransform().SetLocalPosition(HidedPosition() + Vec3{0, isOnEdge ? 0 : _safeAreaOffset.y});
    }
    // Added after measuring, so that the notch's share stays out of the stored offsets.
    _anchorPosition += _safeAreaOffset;
}

void PanelAnimator::AnimateShow(Action<> onDone) {
    SetPosBeforeShow();
    _onCurrentAnimationDone = std::move(onDone);
    ProceedAnimateShow();
    _animShowing = true;
    // Has to follow `ProceedAnimateShow`, which replaces the sequence.
    _currentAnimation.OnComplete(Bind(this, [this] {
        Settle(); // the screen may have turned meanwhile
        Finish();
    }));
}

void PanelAnimator::AnimateHide(Action<> onDone) {
    _anchorPosition = CalculateAnchorPosition() + _safeAreaOffset;
    _onCurrentAnimationDone = std::move(onDone);
    ProceedAnimateHide();
    _currentAnimation.OnComplete(Bind(this, &PanelAnimator::Finish));
}

void PanelAnimator::Settle() {
    _anchorPosition = CalculateAnchorPosition() + _safeAreaOffset;
    OwnTransform().SetLocalPosition(ShownPosition());
}

// Emptied before the call, so a callback that starts the next motion can store its own.
void PanelAnimator::Finish() { std::exchange(_onCurrentAnimationDone, nullptr)(); }

void PanelAnimator::ProceedAnimateShow() {
    const std::string info = "PanelAnimator::AnimateShow>" + Owner().Type().Name();
    _currentAnimation = Sequence::Create();
    // The delay belongs to the sequence: with the default timings it ends after 0.5 + 0.4 = 0.9
    // seconds.
    _currentAnimation.Insert(ShowDelay, DOLocalMoveDbg(OwnTransform(), info, ShownPosition(), ShowDuration)
                                            .SetEase(Ease(EEase::OutElastic, 1.2f, 0.4f)));
}

void PanelAnimator::ProceedAnimateHide() {
    const std::string info = "PanelAnimator::AnimateHide>" + Owner().Type().Name();
    _currentAnimation = Sequence::Create();
    _currentAnimation.Append(
        DOLocalMoveDbg(OwnTransform(), info, HidedPosition(), HideDuration).SetEase(EEase::OutBack));
}

void PanelAnimator::Dispose() {
    _currentAnimation.Kill();
    _onCurrentAnimationDone = nullptr;
    _ownerPanel = nullptr;
}

void PanelAnimator::SetOffset(Vec3 offset) {
    _safeAreaOffset = offset;
    // Before the first show no offsets are measured, and after `Dispose` there is no owner: the
    // value is only stored.
    if (!_animShowing || !_ownerPanel) return;
    if (Owner().State() == PanelState::Shown) Settle();
}

} // namespace Quillmont::Ui
