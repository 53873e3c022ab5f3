/*
 * Builds the scene objects that stay while screens come and go, and takes them down at the end.
 * The constructor makes a root object for the services, audio, event system and cameras, and then
 * the canvas, which stands apart from that root. AddCameras must run before AddCanvas, since the
 * canvas is given the UI camera. The fatal error overlay is made only on request and goes into the
 * last layer that AddCanvas makes.
 */
#include "game/shell/AppContent.h"
#include "core/logging/DebugLogger.h"
#include "core/scheduler/Juggler.h"
#include "core/util/ScreenWatcher.h"
#include "game/shell/CrashManager.h"
#include "game/shell/EasterEggController.h"
#include "game/shell/Skipper.h"
#include "platform/assets/Assets.h"
#include "platform/device/Device.h"
#include "platform/device/Screen.h"
#include "platform/files/Files.h"
#include "platform/scene/Template.h"
#include "platform/ui/CanvasScaler.h"
#include "platform/ui/EventSystem.h"
#include "ui/framework/layout/OrientationManager.h"

namespace Quillmont::Game {

using namespace Platform;

AppContent::AppContent() : _lasting(SceneObject::Create("Game")) {
    _lasting->Add<Core::Juggler>();
    _audio = _lasting->Add<AppAudio>();
    _shared.fpsChecker = _lasting->Add<Ui::FPSChecker>();
    _lasting->Add<Ui::OrientationManager>();
    _lasting->Add<Core::DebugLogger>();
    _lasting->Add<EasterEggController>();
    _lasting->Add<CrashManager>();
    _lasting->Add<SkipperKey>();
    _eventSystem = SceneObject::Create("EventSystem", &_lasting->GetTransform());
    _eventSystem->Add<EventSystem>();
    AddCameras();
    AddCanvas();
}

AppContent::~AppContent() {
    // The canvas was created without a parent, so it does not go with _lasting and has to be
    // destroyed by itself.
    if (_shared.uiCanvas) _shared.uiCanvas->Owner().Destroy();
    if (_lasting) _lasting->Destroy();
}

void AppContent::ProvideFatalErrorOverlay() {
    if (_shared.fatalErrorOverlay) return;
    // The bundle is opened only when the template can't be found among what is there already.
    // _lastResort holds on to it beyond this call.
    if (!Assets::Find<Template>("FatalErrorOverlay"))
        _lastResort = Bundle::Open(Files::ShippedFolder() + "/bundles_MainUi");
    const auto overlay = Assets::Get<Template>("FatalErrorOverlay");
    _shared.fatalErrorOverlay = overlay->Instantiate<Ui::FatalErrorOverlay>(_layers.fatalError.TryGet());
}

void AppContent::ShowFatalError(int errorCode) {
    ProvideFatalErrorOverlay();
    // Input may have been switched off through this same method, and then the player could not
    // press anything on the overlay.
    SetUiInputEnabled(true);
    _shared.fatalErrorOverlay->Show(errorCode, &Device::Restart);
}

void AppContent::AddCameras() {
    constexpr float DISTANCE = 100, UI_DEPTH = 10;
    const auto add = [this](const char* name, std::uint32_t layers, bool isActive) -> Camera& {
        SceneObject& eye = SceneObject::Create(name, &_lasting->GetTransform());
        eye.SetActive(isActive);
        eye.GetTransform().SetLocalPosition({0, 0, -DISTANCE});
        Camera& camera = eye.Add<Camera>();
        camera.settings.layers = layers;
        return camera;
    };
    // The masks have one bit per layer: 1 is layer 0 alone, and 1u << 19 is layer 19 alone. So the
    // game camera and the character camera share no layer.
    _cameras.game = add("MainCamera", 1, false);
    _cameras.game->settings.clears = true;
    _cameras.ui = add("UiCamera", 0, true); // nothing but its canvas
    _cameras.ui->settings.depth = UI_DEPTH;
    _cameras.uiCharacter = add("UiCharacterCamera", 1u << CHARACTER_LAYER, false);
}

void AppContent::AddCanvas() {
    SceneObject& canvas = SceneObject::Create("Canvas", nullptr, SceneObject::EKind::Ui);
    _shared.uiCanvas = canvas.Add<Canvas>();
    _shared.uiCanvas->SetCamera(_cameras.ui.TryGet());
    CanvasScaler& scaler = canvas.Add<CanvasScaler>();
    _screenChanged = Screen::Changed().Subscribe([&scaler] { scaler.FitScreen(); });
    // Called once by hand, because the subscription only tells of later changes.
    scaler.FitScreen();
    _shared.canvasController = canvas.Add<Ui::RootCanvasController>();
    canvas.Add<Core::ScreenWatcher>();
    const auto add = [&canvas](const char* name) {
        UiRect& layer = SceneObject::Create(name, &canvas.GetTransform()).GetRect();
        // Anchors at opposite corners and no extra size make the layer follow the canvas, whatever
        // size that takes.
        layer.SetAnchors({0, 0}, {1, 1});
        layer.SetSizeDelta({0, 0});
        return Ref<UiRect>(layer);
    };
    // The layers are made in their order from back to front, so a new one belongs between its
    // neighbours in depth.
    _layers.decorBubbles = add("DecorBubbles");
    _layers.uiLower = add("UiLower");
    _layers.dialog = add("Dialog");
    _layers.loading = add("Loading");
    _layers.pendingWindows = add("PendingWindows");
    _layers.windows = add("Windows");
    _layers.uiUpper = add("UiUpper");
    _layers.tutorial = add("Tutorial");
    _layers.fatalError = add("FatalError");
    // This list goes by position and not by depth: pendingWindows stands last here, though it lies
    // behind windows.
    _shared.layerRefs = {_layers.uiLower, _layers.dialog, _layers.windows, _layers.uiUpper, _layers.pendingWindows};
}

} // namespace Quillmont::Game
