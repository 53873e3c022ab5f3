/*
 * Draws a camera once into a texture of its own at the end of a frame. CaptureFrame collects
 * callbacks and lets one routine serve them all; Dispose has to stop that routine, which works on
 * this object by reference.
 */
#include "core/scene/RtSnapshot.h"
#include "core/scheduler/Juggler.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Core {

RtSnapshot::RtSnapshot(Platform::Camera& camera, Platform::RawImage& rawImage, float scale)
    : _targetCam(camera), _rawImage(rawImage) {
    const Platform::Vec2 size = rawImage.Owner().GetRect().Size() * scale;
    _renderTexture = std::make_shared<Platform::RenderTexture>("RtSnapshot", size.x, size.y);
    rawImage.SetEnabled(false);
    rawImage.SetTexture(_renderTexture);
}

void RtSnapshot::CaptureFrame(Base::Action<> onDone) {
    _onDone.push_back(std::move(onDone));
    if (!_capture) _capture = Juggler::StartRoutine(FinishCapture(*this));
}

Platform::Routine RtSnapshot::FinishCapture(RtSnapshot& snapshot) {
    co_await Platform::EndOfFrame{}; // the frame itself still shows what the camera sees
    // Cleared before the callbacks run, so that one of them can ask for another capture.
    snapshot._capture = {};
    if (snapshot._targetCam) {
        snapshot._targetCam->SetTarget(snapshot._renderTexture);
        snapshot._targetCam->DrawNow();
    }
    snapshot.RestoreCamera();
    for (const Base::Action<>& onDone : std::exchange(snapshot._onDone, {})) onDone();
}

void RtSnapshot::RestoreCamera() {
    // A target that someone else has set meanwhile is left alone.
    if (_targetCam && _targetCam->Target() == _renderTexture) _targetCam->SetTarget(nullptr);
}

void RtSnapshot::Dispose() {
    if (!_renderTexture) return;
    if (_capture) Juggler::StopRoutine(std::exchange(_capture, {}));
    _onDone.clear();
    // Compares with _renderTexture, so it must come before that is released and reset.
    RestoreCamera();
    if (_rawImage) {
        _rawImage->SetEnabled(false);
        _rawImage->SetTexture(nullptr);
    }
    _renderTexture->Release();
    _renderTexture = nullptr;
    _rawImage = nullptr;
    _targetCam = nullptr;
}

} // namespace Quillmont::Core
