/*
 * Creates the loading screen's object from a template, destroys it at the end, and fits the logo
 * to the screen's orientation. On waking, the object places the logo, subscribes to screen changes
 * and empties the progress bar. A restart resets the bar and the welcome content in place and
 * keeps the object.
 */
#include "game/app/loading/LoadingScreenUi.h"
#include "game/shell/AppContent.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using Platform::Screen;

DECLARE_COMPONENT(LoadingScreenUiObject, Component) {
    type.Field("logo", &LoadingScreenUiObject::_logo)
        .Field("progressbar", &LoadingScreenUiObject::_progressbar)
        .Field("verticalLogoScale", &LoadingScreenUiObject::_verticalLogoScale)
        .Field("horizontalLogoScale", &LoadingScreenUiObject::_horizontalLogoScale)
        .Field("verticalLogoPosition", &LoadingScreenUiObject::_verticalLogoPosition)
        .Field("horizontalLogoPosition", &LoadingScreenUiObject::_horizontalLogoPosition);
}

void LoadingScreenUiObject::OnAwake() {
    // Called once by hand, because the subscription below reports just later changes.
    SetOrientationContent();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &LoadingScreenUiObject::SetOrientationContent));
    _progressbar->Init();
}

void LoadingScreenUiObject::SetOrientationContent() {
    const float scale = Screen::IsPortrait() ? _verticalLogoScale : _horizontalLogoScale;
    _logo->SetLocalScale({scale, scale, scale});
    _logo->SetAnchoredPosition(Screen::IsPortrait() ? _verticalLogoPosition : _horizontalLogoPosition);
}

void LoadingScreenUiObject::Restart() {
    _progressbar->Restart();
    _welcome.Restart();
}

void LoadingScreenUi::BeginDisplaying() {
    const auto front = Platform::Assets::Get<Platform::Template>("LoadingScreenUiObject");
    _ui = front->Instantiate<LoadingScreenUiObject>(AppContent::Get().Layers().loading.TryGet());
}

void LoadingScreenUi::EndDisplaying() {
    // The destructor calls this too, so it has to cope with a screen that was never displayed.
    if (_ui) _ui->Owner().Destroy();
}

} // namespace Quillmont::Game
