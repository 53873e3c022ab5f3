/*
 * Polls the shown orientation each frame and reports a turn between the upright orientations after
 * a few frames, while rect changes are passed on at once. Both paths ask MayReport first, which
 * needs a camera, device rotation switched on and Init without a later Dispose. The rotation
 * setting is read on awake and again whenever the orientation is unlocked, which also happens on
 * regaining focus or resuming.
 */
#include "core/util/ScreenWatcher.h"

namespace Quillmont::Core {

using Platform::EScreenOrientation;
using Platform::Screen;

namespace {

constexpr int FRAMES_TO_SETTLE = 3; ///< until the turned screen is laid out

Platform::Ref<ScreenWatcher>& Registered() {
    static Platform::Ref<ScreenWatcher> instance;
    return instance;
}

bool IsUpright(EScreenOrientation orientation) {
    return orientation == EScreenOrientation::Portrait || orientation == EScreenOrientation::PortraitUpsideDown;
}

} // namespace

DECLARE_COMPONENT(ScreenWatcher, Component) {}

ScreenWatcher* ScreenWatcher::Instance() { return Registered().TryGet(); }

void ScreenWatcher::OnAwake() {
    Registered() = this;
    _mainCamera = Platform::Camera::Main();
    _deviceRotationOn = Screen::IsAutoRotationOn();
    WantFrames(true);
    WantRectChanges();
}

void ScreenWatcher::LockOrientation() { Screen::SetWanted(Screen::Orientation()); }

void ScreenWatcher::UnlockOrientation() {
    _deviceRotationOn = Screen::IsAutoRotationOn();
    // With device rotation off, the screen is pinned to the last upright orientation recorded
    // here.
    Screen::SetWanted(_deviceRotationOn ? EScreenOrientation::AutoRotation : _currentOrientation);
}

void ScreenWatcher::OnFocus(bool hasFocus) {
    if (hasFocus) UnlockOrientation();
}

void ScreenWatcher::OnPause(bool isPaused) {
    if (!isPaused) UnlockOrientation();
}

void ScreenWatcher::OnFrame() {
    const EScreenOrientation shown = Screen::Orientation();
    // MayReport comes first because it also checks the camera that is used next. An aspect above 1
    // means a view wider than it is tall.
    if (!MayReport() || _mainCamera->Aspect() > 1 || shown == _currentOrientation || !IsUpright(shown)) return;
    // Recorded before the routine starts, so the next frame doesn't start another for the same
    // turn.
    _currentOrientation = shown;
    StartRoutine(ReportOrientation(*this));
}

Platform::Routine ScreenWatcher::ReportOrientation(ScreenWatcher& watcher) {
    for (int i = 0; i < FRAMES_TO_SETTLE; ++i) co_await Platform::EndOfFrame{};
    // Asked again, since the camera may go or Dispose be called during the wait.
    if (!watcher.MayReport()) co_return;
    watcher.OnOrientationChanged.Raise(watcher._currentOrientation);
    watcher.OnRectDimensionsChanged.Raise();
}

void ScreenWatcher::OnRectChanged() {
    if (MayReport()) OnRectDimensionsChanged.Raise();
}

} // namespace Quillmont::Core
