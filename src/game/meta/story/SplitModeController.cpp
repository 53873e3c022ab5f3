/*
 * Watches the cutscene camera's viewport late in the frame and keeps the separator on the edge
 * where the view ends. Tracking starts by itself when the view becomes narrower than the screen,
 * and the edge that has moved in decides the side. It ends when the view has grown back to the
 * whole, and the separator then slides off and is switched off. Until Initialize has given it both
 * the camera and the image, a frame does nothing.
 */
#include "game/meta/story/SplitModeController.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr float NOTHING = 0.001f, SMALL_MOVE = 0.01f;
constexpr float WAY_OUT = 200, TIME_OUT = 0.6f;

} // namespace

DECLARE_COMPONENT(SplitModeController, Component) {}

void SplitModeController::Initialize(Camera& cutsceneCamera, Image& separator) {
    _targetCam = cutsceneCamera;
    _separatorImage = separator;
}

void SplitModeController::OnLateFrame() {
    if (!_targetCam || !_separatorImage) return;
    const Rect view = _targetCam->settings.viewport;
    if (!_isTracking) {
        // A view with x 0.3 and width 0.7 is cut on its left; one with x 0 and width 0.6 on its
        // right. A whole view, x 0 and width 1, meets neither condition.
        if (view.x > 0 && view.width > 0.5f) StartTracking(ESide::Left);
        else if (std::abs(view.x) < NOTHING && view.width < 1) StartTracking(ESide::Right);
    }
    if (_isTracking) TrackingCameraViewport();
}

void SplitModeController::TrackingCameraViewport() {
    const Rect view = _targetCam->settings.viewport;
    UiRect& separator = _separatorImage->Owner().GetRect();
    const auto* layer = dynamic_cast<const UiRect*>(separator.Parent());
    const float screenWidth = layer ? layer->Size().x : 0; // the player may turn it at any time
    // On a layer 1000 wide, a right edge at width 0.6 puts the separator at 600, a left edge at x
    // 0.3 puts it at 300. The height stays as it was.
    separator.SetAnchoredPosition(
        {screenWidth * (_anchorSide == ESide::Right ? view.width : view.x), separator.AnchoredPosition().y});
    if (_anchorSide == ESide::Right) {
        // It must have grown since the last frame: `_prevWidth` starts at 1, so a view that is
        // just beginning to shrink and is still almost whole does not end the tracking.
        const bool isWhole = _prevWidth < view.width && std::abs(view.width - 1) < NOTHING;
        if (isWhole) StopTracking();
        _prevWidth = view.width;
    } else {
        const bool isWhole = _prevRectX > view.x && view.x < NOTHING;
        if (isWhole) StopTracking();
        // Small steps are not recorded, so during a slow return the last value stays above x, and
        // the comparison above still sees the way back.
        if (std::abs(_prevRectX - view.x) > SMALL_MOVE) _prevRectX = view.x;
    }
}

void SplitModeController::StartTracking(ESide anchorSide) {
    if (_isTracking || !_separatorImage) return;
    _isTracking = true;
    _anchorSide = anchorSide;
    _prevRectX = 0;
    _prevWidth = 1;
    Tweens::KillTarget(_separatorImage->GetTransform()); // that of the last split may still run
    _separatorImage->Owner().SetActive(true);
}

void SplitModeController::StopTracking() {
    if (!_isTracking) return;
    _isTracking = false;
    _prevRectX = 0;
    _prevWidth = 1;
    if (!_separatorImage) return;
    UiRect& rect = _separatorImage->Owner().GetRect();
    const Vec2 at = rect.AnchoredPosition();
    Ui::DOAnchorPosDbg(rect, "SplitModeController::StopTracking",
                       {at.x + (_anchorSide == ESide::Right ? WAY_OUT : -WAY_OUT), at.y}, TIME_OUT)
        .OnComplete([image = _separatorImage] {
            if (image) image->Owner().SetActive(false);
        });
}

void SplitModeController::Dispose() {
    StopTracking();
    // Does not wait for the slide that StopTracking has just begun.
    if (_separatorImage) _separatorImage->Owner().SetActive(false);
}

} // namespace Quillmont::Game
