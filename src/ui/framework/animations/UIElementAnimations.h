#pragma once
#include "platform/draw/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {

/// Brings a single element on and takes it away. `Prepare` hides it and sets the length; then it may be shown and
/// hidden as often as wanted.
class BaseUIElementAnimation : public Component {
    COMPONENT(BaseUIElementAnimation)
public:
    virtual void Prepare(float duration) = 0;
    void Show() { AnimateShow(); }
    void Hide() { AnimateHide(); }

protected:
    virtual void AnimateShow() = 0;
    virtual void AnimateHide() = 0;

    float _delay = 0; ///< before it is shown
    float _duration = 0;
};

/// Drops in from above and is squashed a little where it lands; going, it only fades.
class UIDropdownAnimation final : public BaseUIElementAnimation {
    COMPONENT(UIDropdownAnimation)
public:
    Event<> OnShown;

    void SetDelay(float delay) { _delay = delay; }
    void Prepare(float duration) override;

protected:
    void AnimateShow() override;
    void AnimateHide() override;

private:
    float _dropHeight = 60;
    Ref<CanvasGroup> _canvasGroup;
    Vec2 _targetPosition;
};

/// Fades what is drawn on its object.
class UIFadeAnimation : public BaseUIElementAnimation {
    COMPONENT(UIFadeAnimation)
public:
    void Prepare(float duration) override;

protected:
    UIFadeAnimation(DebugInfo show, DebugInfo hide) : _showInfo(show), _hideInfo(hide) {}
    virtual Renderer& Faded() const = 0;
    void AnimateShow() override;
    void AnimateHide() override;

private:
    DebugInfo _showInfo, _hideInfo;
};

class UIImageAnimation final : public UIFadeAnimation {
    COMPONENT(UIImageAnimation)
public:
    UIImageAnimation() : UIFadeAnimation("UIImageAnimation::AnimateShow", "UIImageAnimation::AnimateHide") {}

protected:
    Renderer& Faded() const override { return Owner().Get<Image>(); }
};

class UITextAnimation final : public UIFadeAnimation {
    COMPONENT(UITextAnimation)
public:
    UITextAnimation() : UIFadeAnimation("UITextAnimation::AnimateShow", "UITextAnimation::AnimateHide") {}

protected:
    Renderer& Faded() const override { return Owner().Get<Label>(); }
};

/// For elements that come without any movement.
class UIJumpAnimation final : public BaseUIElementAnimation {
    COMPONENT(UIJumpAnimation)
public:
    void Prepare(float) override {}

protected:
    void AnimateShow() override {}
    void AnimateHide() override {}
};

/// Takes the colour out of the image on its object.
class UIGrayscaleShader final : public Component {
    COMPONENT(UIGrayscaleShader)
public:
    float Amount() const { return _amount; }
    void SetAmount(float amount); ///< 0 leaves it as it is, 1 is grey

protected:
    void OnAwake() override;

private:
    float _amount = 0;
};

} // namespace Quillmont::Ui
