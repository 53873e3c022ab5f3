/*
 * Fades a full cover in and out around a change of screen. Init must run first, as it makes the
 * cover transparent and registers it for TryGet. Show and Hide both go through Fade, which ends
 * the opposite fade before it starts its own.
 */
#include "ui/framework/overlays/ScreenSwitchOverlay.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"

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
}

/// Whoever waits for the other way hears that it is done, and the fade turns round where it is.
Tween ScreenSwitchOverlay::Fade(DebugInfo info, float end) {
    // Completing the old fade would jump to its end. Hide called at alpha 0.6 of a Show puts 0.6
    // back after the jump to 1, and fades from there to 0.
    const float alpha = _canvasGroup->alpha;
    Tweens::CompleteTarget(*_canvasGroup);
    _canvasGroup->alpha = alpha;
    // Comes after CompleteTarget, because the completion of a Hide switches the object off.
    Owner().SetActive(true);
    return DOFadeDbg(*_canvasGroup, info, end, AnimDuration);
}

void ScreenSwitchOverlay::Show(bool loadingMarkEnabled, Action<> onDone) {
    Fade("ScreenSwitchOverlay::Show", 1).OnComplete(std::move(onDone));
    if (_loadingMark) _loadingMark->SetActive(loadingMarkEnabled);
    // Each time: the phone may have been turned.
    if (_textGroup) _textGroup->SetAnchoredPosition(Screen::IsPortrait() ? _verticalPosition : _horizontalPosition);
}

void ScreenSwitchOverlay::Hide(Action<> onDone) {
    Fade("ScreenSwitchOverlay::Hide", 0).SetEase(EEase::InQuad).OnComplete(Bind(this, [this, onDone] {
        // Switched off before onDone, so that a Show called from there keeps the cover on.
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
