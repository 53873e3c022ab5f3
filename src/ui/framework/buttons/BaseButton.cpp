/*
 * Puts one click path on top of the platform's button. Waking ties OnClick to the platform's
 * event, and from there a click goes to PerformOnClick, then the ordinary listeners, then the end
 * listeners. Press and release arrive separately as pointer events.
 */
#include "ui/framework/buttons/BaseButton.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(BaseButton, Component) {
    type.Field("button", &BaseButton::_button).Field("touchArea", &BaseButton::_touchArea);
}
DECLARE_COMPONENT(ClickSoundButton, BaseButton) {}

void BaseButton::OnAwake() {
    Button* button = FindButton();
    if (!button) throw Base::Error("a button needs one of the platform beside it");
    if (_touchArea) button->SetTarget(_touchArea.TryGet());
    button->clicked.Add(Bind(this, &BaseButton::OnClick));
}

/// Also asked before it wakes: windows lock their buttons while they load.
Button* BaseButton::FindButton() {
    if (!_button) _button = Owner().Find<Button>();
    return _button.TryGet();
}

void BaseButton::SetInteractable(bool interactable) {
    if (Button* button = FindButton()) button->SetInteractable(interactable);
}

void BaseButton::OnClick() {
    // The hook or a listener may destroy this button, for instance by closing its window, so each
    // later step first asks whether it still exists.
    const Ref<BaseButton> self = this;
    PerformOnClick();
    if (self) _clickListener.Raise(*this);
    if (self) _clickListenerEnd.Raise(*this);
}

void BaseButton::OnPointerDown(const PointerEvent&) {
    if (const Button* button = FindButton(); button && button->IsInteractable()) _onPointerDownListener.Raise();
}

// Not held back by a lock: whoever heard the press also hears the release when the button is
// locked in between.
void BaseButton::OnPointerUp(const PointerEvent&) { _onPointerUpListener.Raise(); }

void BaseButton::RemoveAllListeners() {
    _clickListener.Clear();
    _clickListenerEnd.Clear();
    _onPointerDownListener.Clear();
    _onPointerUpListener.Clear();
}

void ClickSoundButton::PerformOnClick() {
    BaseButton::PerformOnClick();
    IUiGame::Get().PlaySound(*this, "default_click_v2", 0.42f);
}

} // namespace Quillmont::Ui
