/*
 * Swaps a camera for a still picture between the first window's opening and the closing of the
 * last. _isFrameCaptured is set as soon as the capture is asked for, and the callback reads it
 * again before it freezes anything. Closing clears it, which also calls off a freeze that is still
 * to come.
 */
#include "game/shell/GameSnapshotController.h"
#include "ui/framework/windows/WindowManager.h"

namespace Quillmont::Game {

using Base::Bind;

GameSnapshotController::GameSnapshotController(Platform::Camera& camera, Platform::RawImage& rawImage,
                                               float textureScale)
    : _rtSnapshot(camera, rawImage, textureScale),
      _windowOpening(Ui::WindowManager::Get().OnWindowOpeningEvent.Subscribe(
          Bind(this, [this](Ui::BaseWindow&) { OnWindowOpening(); }))),
      _allWindowsClosed(Ui::WindowManager::Get().OnAllWindowsClosedEvent.Subscribe(
          Bind(this, &GameSnapshotController::OnAllWindowsClosed))) {}

void GameSnapshotController::OnWindowOpening() {
    // Later windows that open over the first find the flag set and keep the picture that was taken
    // without them.
    if (std::exchange(_isFrameCaptured, true)) return;
    _rtSnapshot.CaptureFrame(Bind(this, [this] {
        if (_isFrameCaptured) Freeze(true); // else the window has gone within the frame
    }));
}

void GameSnapshotController::OnAllWindowsClosed() {
    _isFrameCaptured = false;
    Freeze(false);
}

void GameSnapshotController::Freeze(bool isFrozen) {
    if (auto* image = _rtSnapshot.GetRawImage()) image->SetEnabled(isFrozen);
    if (auto* camera = _rtSnapshot.TargetCam()) camera->SetEnabled(!isFrozen);
}

void GameSnapshotController::Dispose() {
    // Has to come before the snapshot is disposed of, since Freeze reaches the camera and the
    // image through it.
    if (_isFrameCaptured) OnAllWindowsClosed();
    _windowOpening = {};
    _allWindowsClosed = {};
    _rtSnapshot.Dispose();
    ReleaseInstance();
}

} // namespace Quillmont::Game
