/*
 * Holds four kinds of buttons with a visible state. Three of them flip between two states in
 * PerformOnClick, which runs before the click listeners, so those already find the new state on
 * screen or, for the slider, under way. The fourth steps through a list of objects, and does so
 * only when one of its switch methods is called, by code or as a named operation.
 */
#include "ui/framework/buttons/SwitchButtons.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(IconChangeButton, ClickSoundButton) {
    type.Field("enabled", &IconChangeButton::_enabled)
        .Field("iconFalse", &IconChangeButton::_iconFalse)
        .Field("iconTrue", &IconChangeButton::_iconTrue)
        .Field("label", &IconChangeButton::_label);
}

void IconChangeButton::SetState(bool enabled) {
    _enabled = enabled;
    // Both objects are set on each call, so exactly one of two distinct icons is active
    // afterwards, whatever was active before.
    _iconTrue->SetActive(enabled);
    _iconFalse->SetActive(!enabled);
}

void IconChangeButton::PerformOnClick() {
    SetState(!_enabled);
    ClickSoundButton::PerformOnClick();
}

DECLARE_COMPONENT(IconSwitchButton, ClickSoundButton) {
    type.Field("enabled", &IconSwitchButton::_enabled)
        .Field("icon", &IconSwitchButton::_icon)
        .Field("iconFalse", &IconSwitchButton::_iconFalse)
        .Field("iconTrue", &IconSwitchButton::_iconTrue)
        .Field("label", &IconSwitchButton::_label);
}

void IconSwitchButton::SetState(bool enabled) {
    _enabled = enabled;
    // One image stays and only its sprite changes; SetNativeSize has to be called separately if
    // the sprites differ in size.
    _icon->SetSprite(enabled ? _iconTrue : _iconFalse);
}

void IconSwitchButton::PerformOnClick() {
    SetState(!_enabled);
    ClickSoundButton::PerformOnClick();
}

DECLARE_COMPONENT(ToggleSlideButton, BaseButton) {
    type.Field("background", &ToggleSlideButton::_background)
        .Field("toggle", &ToggleSlideButton::_toggle)
        .Field("enabledBackground", &ToggleSlideButton::_enabledBackground)
        .Field("disabledBackground", &ToggleSlideButton::_disabledBackground)
        .Field("leftGuiding", &ToggleSlideButton::_leftGuiding)
        .Field("rightGuiding", &ToggleSlideButton::_rightGuiding);
}

void ToggleSlideButton::SetIsToggled(bool toggled) {
    // The flag changes at once, so a click listener reads the new value from IsToggled while the
    // knob is still sliding.
    _isToggled = toggled;
    _background->SetSprite(toggled ? _enabledBackground : _disabledBackground);
    // Ends a slide still under way, so that two tweens do not pull the knob in different
    // directions. The new one starts wherever the knob is.
    _tween.Kill();
    const Ref<Transform>& stop = toggled ? _rightGuiding : _leftGuiding;
    const DebugInfo info = toggled ? "ToggleSlideButton::SetEnabledState" : "ToggleSlideButton::SetDisabledState";
    _tween = DOLocalMoveXDbg(_toggle->GetTransform(), info, stop->LocalPosition().x, TOGGLE_ANIM_DURATION);
}

void ToggleSlideButton::OnDestroyed() {
    // Otherwise the slide could go on after the button is gone.
    _tween.Kill();
    BaseButton::OnDestroyed();
}

DECLARE_COMPONENT(ObjectSwitchButton, ClickSoundButton) {
    using Self = ObjectSwitchButton;
    type.Field("textLabels", &Self::_textLabels)
        .Field("buttonObjects", &Self::_buttonObjects)
        .Field("animator", &Self::_animator)
        .Field("animationNames", &Self::_animationNames);
    // The casts choose between overloads; the names ending in "To" are those that take an index.
    type.Operation("ObjectSwitch", static_cast<void (Self::*)()>(&Self::ObjectSwitch))
        .Operation("ObjectSwitchTo", static_cast<void (Self::*)(int)>(&Self::ObjectSwitch))
        .Operation("ObjectSwitchWithAnim", static_cast<void (Self::*)()>(&Self::ObjectSwitchWithAnim))
        .Operation("ObjectSwitchWithAnimTo", static_cast<void (Self::*)(int)>(&Self::ObjectSwitchWithAnim));
}

void ObjectSwitchButton::SetText(std::string_view text) {
    for (const Ref<Label>& label : _textLabels) label->SetText(text);
}

void ObjectSwitchButton::SetText(const std::vector<std::string>& texts) {
    // Surplus texts are ignored. With too few, at() throws, and the labels before that point have
    // already changed.
    for (std::size_t i = 0; i < _textLabels.size(); ++i) _textLabels[i]->SetText(texts.at(i));
}

void ObjectSwitchButton::ObjectSwitch() {
    // With three objects, index 2 leads to (2 + 1) % 3 = 0. The list must not be empty, as its
    // size is the divisor.
    ObjectSwitch((_objectsCounter + 1) % static_cast<int>(_buttonObjects.size()));
}

void ObjectSwitchButton::ObjectSwitch(int index) {
    // Looked up before anything changes: an index out of range throws here and the old object
    // stays. A negative one becomes a huge unsigned number and throws too.
    const Ref<SceneObject> next = _buttonObjects.at(static_cast<std::size_t>(index));
    // Only the object at the old index is turned off. The counter starts at 0, so the template
    // should begin with just the first object active. Turning off before turning on keeps an
    // object visible when its own index is chosen again.
    _buttonObjects[static_cast<std::size_t>(_objectsCounter)]->SetActive(false);
    _objectsCounter = index;
    next->SetActive(true);
}

void ObjectSwitchButton::ObjectSwitchWithAnim() {
    // Must come before PlayState, which picks the animation by the new index.
    ObjectSwitch();
    PlayState();
}

void ObjectSwitchButton::ObjectSwitchWithAnim(int index) {
    ObjectSwitch(index);
    PlayState();
}

// Index 2 needs at least three names; with fewer, at() throws after the objects have been
// switched.
void ObjectSwitchButton::PlayState() { _animator->Play(_animationNames.at(static_cast<std::size_t>(_objectsCounter))); }

} // namespace Quillmont::Ui
