/*
 * Wraps the factory calls of `Tweens` so that a tween carries its builder's text and the name of
 * the operation. A wrapper builds its tween, sends it through `Tracked` and hands it back, so the
 * caller can still set an easing or put it into a sequence, as the panel animator does. The
 * wrappers keep no state and pass their arguments on as they are, except that a local path
 * switches on its `local` option. Delayed calls are declared at the end and follow the same habit
 * of naming their caller.
 */
#pragma once
#include "platform/draw/Camera.h"
#include "platform/tween/Tween.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/Names.h"

/// The tweens of `Tweens` with a text that says who built them: `DOScaleDbg(badge, "Badge::Show", 1, 0.2f)`. When the
/// object is destroyed under its tween, the log names the place.
namespace Quillmont::Ui {

using DebugInfo = std::string_view;

// A template, so that a `Sequence` comes back as a `Sequence` and can still be appended to. A
// tween that is not active gets no text but is returned all the same, so callers need no check of
// their own.
template<class AnyTween>
AnyTween Tracked(AnyTween tween, DebugInfo info, const char* operation) {
    if (tween.IsActive()) tween.SetDebugText(info, operation);
    return tween;
}

// `end` is in the space of the target's parent. That is why the panel animator converts the canvas
// corners and its starting place with `ToLocalPoint` before it computes an end.
inline Tween DOLocalMoveDbg(Transform& target, DebugInfo info, Vec3 end, float seconds) {
    return Tracked(Tweens::MoveLocal(target, end, seconds), info, "DOLocalMove");
}
inline Tween DOLocalMoveXDbg(Transform& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::MoveLocalX(target, end, seconds), info, "DOLocalMoveX");
}
inline Tween DOLocalMoveYDbg(Transform& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::MoveLocalY(target, end, seconds), info, "DOLocalMoveY");
}
inline Tween DOLocalMoveZDbg(Transform& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::MoveLocalZ(target, end, seconds), info, "DOLocalMoveZ");
}
// Not for places in the parent's space, such as the panel animator's `ShownPosition()`: those
// belong to `DOLocalMoveDbg`.
inline Tween DOMoveDbg(Transform& target, DebugInfo info, Vec3 end, float seconds) {
    return Tracked(Tweens::Move(target, end, seconds), info, "DOMove");
}
// The operation's name includes the axis, so the text tells this tween from a `DOMove` with the
// same `info`.
inline Tween DOMoveXDbg(Transform& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::MoveX(target, end, seconds), info, "DOMoveX");
}
inline Tween DOMoveYDbg(Transform& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::MoveY(target, end, seconds), info, "DOMoveY");
}
inline Tween DOMoveZDbg(Transform& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::MoveZ(target, end, seconds), info, "DOMoveZ");
}
inline Tween DOScaleDbg(Transform& target, DebugInfo info, Vec3 end, float seconds) {
    return Tracked(Tweens::Scale(target, end, seconds), info, "DOScale");
}
// A single number picks this overload, a `Vec3` the one above. Both are noted as DOScale, so the
// text does not tell which of them was called.
inline Tween DOScaleDbg(Transform& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::Scale(target, end, seconds), info, "DOScale");
}
inline Tween DOScaleXDbg(Transform& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::ScaleX(target, end, seconds), info, "DOScaleX");
}
inline Tween DOScaleYDbg(Transform& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::ScaleY(target, end, seconds), info, "DOScaleY");
}
inline Tween DOScaleZDbg(Transform& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::ScaleZ(target, end, seconds), info, "DOScaleZ");
}
// `punch` is handed over as a punch and not as a scale to end at, unlike the third argument of the
// `DOScaleDbg` family.
inline Tween DOPunchScaleDbg(Transform& target, DebugInfo info, Vec3 punch, float seconds, int vibrato = 10,
                             float elasticity = 1) {
    return Tracked(Tweens::PunchScale(target, punch, seconds, vibrato, elasticity), info, "DOPunchScale");
}
inline Tween DORotateDbg(Transform& target, DebugInfo info, Vec3 end, float seconds, bool beyond360 = false) {
    return Tracked(Tweens::Rotate(target, end, seconds, beyond360), info, "DORotate");
}
inline Tween DOLocalRotateDbg(Transform& target, DebugInfo info, Vec3 end, float seconds, bool beyond360 = false) {
    return Tracked(Tweens::RotateLocal(target, end, seconds, beyond360), info, "DOLocalRotate");
}
// The span does not own its points: the caller must keep them alive at least until this call
// returns.
inline Tween DOPathDbg(Transform& target, DebugInfo info, std::span<const Vec3> path, float seconds,
                       const PathOptions& options = {}) {
    return Tracked(Tweens::Path(target, path, seconds, options), info, "DOPath");
}
// The options are taken by value, so switching `local` on changes a copy and not the caller's
// object. Whatever the caller had set there is overridden: options with `local` false still give a
// local path.
inline Tween DOLocalPathDbg(Transform& target, DebugInfo info, std::span<const Vec3> path, float seconds,
                            PathOptions options = {}) {
    options.local = true;
    return Tracked(Tweens::Path(target, path, seconds, options), info, "DOLocalPath");
}
/// A way that several tweens take.
struct PreparedPath {
    // Owned here, unlike the span that the path functions take, so one object can be kept and used
    // for many tweens.
    std::vector<Vec3> points;
    PathOptions options;
};
// Hands the options on as they stand: if `local` is set in them, the path is local although its
// text says DOPath.
inline Tween DOPathDbg(Transform& target, DebugInfo info, const PreparedPath& path, float seconds) {
    return DOPathDbg(target, info, path.points, seconds, path.options);
}
// The prepared path itself stays unchanged, because the overload it calls sets `local` on a copy.
// The same object can go to `DOPathDbg` afterwards.
inline Tween DOLocalPathDbg(Transform& target, DebugInfo info, const PreparedPath& path, float seconds) {
    return DOLocalPathDbg(target, info, path.points, seconds, path.options);
}

/// Of a canvas group, or of anything that is drawn; red, green and blue stay live.
template<class Faded>
Tween DOFadeDbg(Faded& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::Fade(target, end, seconds), info, "DOFade");
}
// Takes a whole colour as its end. Where something else drives red, green and blue meanwhile,
// `DOFadeDbg` is the one to use.
template<class Tinted>
Tween DOColorDbg(Tinted& target, DebugInfo info, Color end, float seconds) {
    return Tracked(Tweens::Tint(target, end, seconds), info, "DOColor");
}
// The getter and the setter are template arguments, so the size is changed through
// `Camera::SetSize` and a mismatch shows up when compiling.
inline Tween DOOrthoSizeDbg(Camera& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::Property<&Camera::Size, &Camera::SetSize>(target, end, seconds), info, "DOOrthoSize");
}

inline Tween DOSizeDeltaDbg(UiRect& target, DebugInfo info, Vec2 end, float seconds) {
    return Tracked(Tweens::Size(target, end, seconds), info, "DOSizeDelta");
}
inline Tween DOAnchorPosDbg(UiRect& target, DebugInfo info, Vec2 end, float seconds) {
    return Tracked(Tweens::MoveAnchored(target, end, seconds), info, "DOAnchorPos");
}
inline Tween DOAnchorPosXDbg(UiRect& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::MoveAnchoredX(target, end, seconds), info, "DOAnchorPosX");
}
inline Tween DOAnchorPosYDbg(UiRect& target, DebugInfo info, float end, float seconds) {
    return Tracked(Tweens::MoveAnchoredY(target, end, seconds), info, "DOAnchorPosY");
}
// Gives a `Sequence`, not a `Tween`; the text is set on the sequence as a whole.
inline Sequence DOJumpAnchorPosDbg(UiRect& target, DebugInfo info, Vec2 end, float jumpPower, int numJumps,
                                   float seconds, bool snapping = false) {
    return Tracked(Tweens::JumpAnchored(target, end, jumpPower, numJumps, seconds, snapping), info, "DOJumpAnchorPos");
}

/// Of a scroll view, from 0 to 1.
inline Tween DONormalizedPosDbg(ScrollView& target, DebugInfo info, Vec2 end, float seconds) {
    // One tween drives both axes through `SetPosition`. For different ends or durations on each
    // axis, use the two functions below instead of adding one of them to this.
    return Tracked(Tweens::Property<&ScrollView::Position, &ScrollView::SetPosition>(target, end, seconds), info,
                   "DONormalizedPos");
}
inline Tween DOHorizontalNormalizedPosDbg(ScrollView& target, DebugInfo info, float end, float seconds) {
    return Tracked(
        Tweens::Property<&ScrollView::HorizontalPosition, &ScrollView::SetHorizontalPosition>(target, end, seconds),
        info, "DOHorizontalNormalizedPos");
}
inline Tween DOVerticalNormalizedPosDbg(ScrollView& target, DebugInfo info, float end, float seconds) {
    return Tracked(
        Tweens::Property<&ScrollView::VerticalPosition, &ScrollView::SetVerticalPosition>(target, end, seconds), info,
        "DOVerticalNormalizedPos");
}

/// Calls that wait. An error in the callback reaches the log with `info`.
struct DOVirtualDbg {
    /// With loops set by the caller: after each of them.
    static Sequence DelayedCall(DebugInfo info, float delay, Action<> callback, bool ignoreTimeScale = true);
    /// With loops set by the caller: once, at the end of the last one.
    static Sequence DelayedCall2(DebugInfo info, float delay, Action<> callback, bool ignoreTimeScale = true);
};

} // namespace Quillmont::Ui
