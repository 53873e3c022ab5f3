#pragma once
#include "platform/animation/Animator.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

/// Buttons that show which of their states they are in, and change it with a click.
namespace Quillmont::Ui {

class IconChangeButton final : public ClickSoundButton {
    COMPONENT(IconChangeButton)
public:
    void SetState(bool enabled);
    void SetLabel(std::string_view text) { _label->SetText(text); }

protected:
    void PerformOnClick() override;

private:
    bool _enabled = false;
    Ref<SceneObject> _iconFalse, _iconTrue;
    Ref<Label> _label;
};

class IconSwitchButton final : public ClickSoundButton {
    COMPONENT(IconSwitchButton)
public:
    void SetState(bool enabled);
    void SetNativeSize() { _icon->SetNativeSize(); }
    void SetLabel(std::string_view text) { _label->SetText(text); }

protected:
    void PerformOnClick() override;

private:
    bool _enabled = false;
    Ref<Image> _icon;
    std::shared_ptr<const Sprite> _iconFalse, _iconTrue;
    Ref<Label> _label;
};

/// A knob that slides from side to side, without a sound.
class ToggleSlideButton final : public BaseButton {
    COMPONENT(ToggleSlideButton)
public:
    static constexpr float TOGGLE_ANIM_DURATION = 0.1f;

    bool IsToggled() const { return _isToggled; }
    void SetIsToggled(bool toggled);

protected:
    void PerformOnClick() override { SetIsToggled(!_isToggled); }
    void OnDestroyed() override;

private:
    Ref<Image> _background, _toggle; ///< the track and the knob
    std::shared_ptr<const Sprite> _enabledBackground, _disabledBackground;
    Ref<Transform> _leftGuiding, _rightGuiding; ///< where the knob stops
    bool _isToggled = true;
    Tween _tween;
};

/// Shows one of several objects.
class ObjectSwitchButton final : public ClickSoundButton {
    COMPONENT(ObjectSwitchButton)
public:
    void SetText(std::string_view text);
    void SetText(const std::vector<std::string>& texts); ///< at least one for each label
    void ObjectSwitch();                                 ///< to the next one, and round
    void ObjectSwitch(int index);
    void ObjectSwitchWithAnim();
    void ObjectSwitchWithAnim(int index);

private:
    void PlayState();

    std::vector<Ref<Label>> _textLabels;
    std::vector<Ref<SceneObject>> _buttonObjects;
    Ref<Animator> _animator;
    std::vector<std::string> _animationNames; ///< a state for each object
    int _objectsCounter = 0;
};

} // namespace Quillmont::Ui
