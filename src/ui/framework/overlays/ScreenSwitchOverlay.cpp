#include "ui/framework/overlays/ScreenSwitchOverlay.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(ScreenSwitchOverlay, Component) {
    type.Field("canvasGroup", &ScreenSwitchOverlay::_canvasGroup)
        .Field("title", &ScreenSwitchOverlay::_title)
        .Field("loadingMark", &ScreenSwitchOverlay::_loadingMark)
        .Field("textGroup", &ScreenSwitchOverlay::_textGroup)
        .Field("verticalPosition", &ScreenSwitchOverlay::_verticalPosition)
        .Field("horizontalPosition", &ScreenSwitchOverlay::_horizontalPosition);
}

void ScreenSwitchOverlay::Init() {
    _instance = this;
    _canvasGroup->alpha = 0;
    if (_title) _title->SetText(IUiGame::Get().Text("overlays.loader.title"));
    if (_textGroup) _textGroup->SetAnchoredPosition(Screen::IsPortrait() ? _verticalPosition : _horizontalPosition);
}

void ScreenSwitchOverlay::Show(bool loadingMarkEnabled, Action<> onDone) {
    Owner().SetActive(true);
    if (_loadingMark) _loadingMark->SetActive(loadingMarkEnabled);
    Tweens::KillTarget(*_canvasGroup);
    DOFadeDbg(*_canvasGroup, "ScreenSwitchOverlay::Show", 1, AnimDuration).OnComplete(std::move(onDone));
}

void ScreenSwitchOverlay::Hide(Action<> onDone) {
    Tweens::KillTarget(*_canvasGroup);
    DOFadeDbg(*_canvasGroup, "ScreenSwitchOverlay::Hide", 0, AnimDuration)
        .SetEase(EEase::InQuad)
        .OnComplete(Bind(this, [this, onDone] {
            Owner().SetActive(false);
            onDone();
        }));
}

void ScreenSwitchOverlay::Dispose() {
    Tweens::KillTarget(*_canvasGroup);
    _instance = nullptr;
    Owner().Destroy();
}

} // namespace Quillmont::Ui
