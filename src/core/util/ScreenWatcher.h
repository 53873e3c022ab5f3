#pragma once
#include "base/Event.h"
#include "platform/device/Screen.h"
#include "platform/draw/Camera.h"

namespace Quillmont::Core {

/// Follows how the device is held while a portrait screen is shown, and tells when the area to draw in has changed.
/// There is one, on a rect as large as the screen.
class ScreenWatcher final : public Platform::Component {
    COMPONENT(ScreenWatcher)
public:
    static ScreenWatcher* Instance(); ///< null when there is none

    /// Events are raised between these two only.
    void Init() { _canShowRectEvent = true; }
    void Dispose() { _canShowRectEvent = false; }

    /// Of the screen at work; without one no events are raised.
    void SetMainCamera(Platform::Camera* camera) { _mainCamera = camera; }
    Platform::Camera* MainCamera() const { return _mainCamera.TryGet(); }
    Platform::EScreenOrientation CurrentOrientation() const { return _currentOrientation; }

    /// Keeps the screen as it is shown now.
    void LockOrientation();
    /// Lets the screen follow the device again when the device's own setting allows it.
    void UnlockOrientation();

    Base::Event<Platform::EScreenOrientation> OnOrientationChanged;
    Base::Event<> OnRectDimensionsChanged;

protected:
    void OnAwake() override;
    void OnFrame() override;
    void OnRectChanged() override;
    void OnFocus(bool hasFocus) override;
    void OnPause(bool isPaused) override;

private:
    static Platform::Routine ReportOrientation(ScreenWatcher& watcher);
    bool MayReport() const { return _mainCamera && _deviceRotationOn && _canShowRectEvent; }

    Platform::Ref<Platform::Camera> _mainCamera;
    Platform::EScreenOrientation _currentOrientation = Platform::EScreenOrientation::Portrait;
    bool _deviceRotationOn = true;
    bool _canShowRectEvent = false;
};

} // namespace Quillmont::Core
