#pragma once
#include "base/Callback.h"
#include "platform/draw/Camera.h"
#include "platform/ui/RawImage.h"

namespace Quillmont::Core {

/// Keeps one frame of a camera as a picture, so that the game can show that and stop drawing the scene.
class RtSnapshot {
public:
    /// The picture has the size of the image's rectangle, times the scale. The image stays switched off until the
    /// caller shows it.
    RtSnapshot(Platform::Camera& camera, Platform::RawImage& rawImage, float scale);
    RtSnapshot(const RtSnapshot&) = delete;
    RtSnapshot& operator=(const RtSnapshot&) = delete;
    ~RtSnapshot() { Dispose(); }

    Platform::Camera* TargetCam() const { return _targetCam.TryGet(); }
    Platform::RawImage* GetRawImage() const { return _rawImage.TryGet(); }

    /// At the end of this frame the camera draws once more, into the picture; then `onDone` is called.
    void CaptureFrame(Base::Action<> onDone = nullptr);
    /// Frees the picture. A capture under way ends, and nobody is called.
    void Dispose();

private:
    static Platform::Routine FinishCapture(RtSnapshot& snapshot);
    void RestoreCamera();

    Platform::Ref<Platform::Camera> _targetCam;
    Platform::Ref<Platform::RawImage> _rawImage;
    std::shared_ptr<Platform::RenderTexture> _renderTexture;
    Platform::RoutineHandle _capture;
    std::vector<Base::Action<>> _onDone;
};

} // namespace Quillmont::Core
