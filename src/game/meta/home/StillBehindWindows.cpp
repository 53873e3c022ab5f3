/*
 * Lays a full-size picture into the UI canvas, hands it with the camera to a
 * GameSnapshotController, and switches the camera off while a full-screen window is open or the
 * picture is enabled. Without a window manager none of this is set up. The destructor takes the
 * picture away and turns the camera on again.
 */
#include "game/meta/home/StillBehindWindows.h"
#include "game/shell/AppContent.h"
#include "game/shell/GameWindowManager.h"
#include "platform/device/Screen.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

StillBehindWindows::StillBehindWindows(Camera& camera) : _camera(camera) {
    auto* windows = GameWindowManager::TryGet();
    if (!windows) return;
    _fullScreenWindows =
        windows->OnFullScreenWindowsToggle.Subscribe(Bind(this, &StillBehindWindows::OnFullScreenToggle));
    Begin();
    // A picture of another size would look stretched.
    _screenChanged = Screen::Changed().Subscribe(Bind(this, [this] {
        End();
        Begin();
    }));
}

StillBehindWindows::~StillBehindWindows() {
    End();
    if (_camera) _camera->SetEnabled(true);
}

void StillBehindWindows::Begin() {
    SceneObject& layer = SceneObject::Create("BehindWindows", &AppContent::Get().UiCanvas().Owner().GetTransform());
    // First among its siblings, so that it lies beneath the rest of the canvas.
    layer.GetTransform().SetAsFirst();
    layer.GetRect().SetAnchors({0, 0}, {1, 1});
    layer.GetRect().SetSizeDelta({0, 0});
    _picture = layer.Add<RawImage>();
    _picture->SetCatchesTouches(false);
    _snapshot = std::make_unique<GameSnapshotController>(*_camera, *_picture, 1);
}

void StillBehindWindows::End() {
    // The snapshot controller was built on the picture, so it goes before the picture is
    // destroyed.
    _snapshot = nullptr;
    if (_picture) _picture->Owner().Destroy();
}

void StillBehindWindows::OnFullScreenToggle(bool isOpen) {
    const bool isStill = _picture && _picture->IsEnabled();
    // Closing a full-screen window is not enough to wake the camera: while the picture is still
    // enabled, it stays off.
    if (_camera) _camera->SetEnabled(!isOpen && !isStill);
}

} // namespace Quillmont::Game
