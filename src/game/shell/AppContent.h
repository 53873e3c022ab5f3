#pragma once
#include "base/Event.h"
#include "base/Instance.h"
#include "game/shell/AppAudio.h"
#include "platform/assets/Bundle.h"
#include "platform/draw/Camera.h"
#include "platform/draw/Canvas.h"
#include "ui/framework/RootContent.h"

namespace Quillmont::Game {

/// What lasts as long as the program, whatever screen is shown: cameras, the canvas of the user interface with its
/// layers, the scheduler, touches and music. It needs no bundle.
class AppContent final : public Base::Instance<AppContent> {
public:
    AppContent();
    ~AppContent();

    struct CameraRefs {
        /// Looks at the rooms of the game. Switched off: whoever shows a place switches its object on meanwhile.
        Platform::Ref<Platform::Camera> game;
        Platform::Ref<Platform::Camera> ui; ///< of the canvas, above all others
        /// Draws figures into textures; switched off, and sees CHARACTER_LAYER only.
        Platform::Ref<Platform::Camera> uiCharacter;
    };
    static constexpr int CHARACTER_LAYER = 19;
    const CameraRefs& Cameras() const { return _cameras; }

    /// From back to front, each as large as the screen.
    struct LayerRefs {
        Platform::Ref<Platform::UiRect> decorBubbles;
        Platform::Ref<Platform::UiRect> uiLower; ///< the HUD
        Platform::Ref<Platform::UiRect> dialog;
        Platform::Ref<Platform::UiRect> loading;
        Platform::Ref<Platform::UiRect> pendingWindows; ///< where windows wait for their turn
        Platform::Ref<Platform::UiRect> windows;
        Platform::Ref<Platform::UiRect> uiUpper; ///< overlays, what flies, curtains
        Platform::Ref<Platform::UiRect> tutorial;
        Platform::Ref<Platform::UiRect> fatalError;
    };
    const LayerRefs& Layers() const { return _layers; }

    Platform::Canvas& UiCanvas() const { return *_shared.uiCanvas; }
    Ui::RootCanvasController& CanvasController() const { return *_shared.canvasController; }
    AppAudio& Audio() const { return *_audio; }
    Ui::FPSChecker& FpsChecker() const { return *_shared.fpsChecker; }

    /// Off: nothing of the user interface can be touched.
    void SetUiInputEnabled(bool enabled) { _eventSystem->SetActive(enabled); }
    /// Makes the window that needs no other; from the windows' bundle, which is opened for it when it is not there.
    void ProvideFatalErrorOverlay();
    /// Nothing goes on after it: the player can only end the game. 0 is an error without a code.
    void ShowFatalError(int errorCode);

private:
    void AddCameras();
    void AddCanvas();

    Platform::Ref<Platform::SceneObject> _lasting;
    CameraRefs _cameras;
    LayerRefs _layers;
    Ui::RootContent _shared; ///< as much of it as the floors below know
    Platform::Ref<AppAudio> _audio;
    Platform::Ref<Platform::SceneObject> _eventSystem;
    std::shared_ptr<Platform::Bundle> _lastResort; ///< that the overlay came from when there was no other
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
