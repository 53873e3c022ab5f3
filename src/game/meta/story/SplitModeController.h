#pragma once
#include "platform/draw/Camera.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game {

/// Keeps the separator on the edge of the cutscene camera's view while that covers only a part of the screen. The
/// cutscene moves the view; this only follows it.
class SplitModeController final : public Platform::Component {
    COMPONENT(SplitModeController)
public:
    enum class ESide { Left = 0, Right = 1 };

    /// The separator lies in a layer as wide as the screen.
    void Initialize(Platform::Camera& cutsceneCamera, Platform::Image& separator);
    void StartTracking(ESide anchorSide);
    void StopTracking();
    void Dispose();
    bool IsTracking() const { return _isTracking; }

private:
    void OnAwake() override { WantFrames(false, true); } // after the cutscene has moved the view
    void OnLateFrame() override;
    void TrackingCameraViewport();

    bool _isTracking = false;
    float _prevRectX = 0, _prevWidth = 1;
    Platform::Ref<Platform::Image> _separatorImage;
    Platform::Ref<Platform::Camera> _targetCam;
    ESide _anchorSide = ESide::Left;
};

} // namespace Quillmont::Game
