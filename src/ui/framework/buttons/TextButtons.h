#pragma once
#include "platform/animation/Animator.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Ui {

/// Clicks and sounds, nothing more.
class DummyButton final : public ClickSoundButton {
    COMPONENT(DummyButton)
};

class SimpleTextButton : public ClickSoundButton {
    COMPONENT(SimpleTextButton)
public:
    void SetText(std::string_view text);

private:
    Ref<Label> _textLabel;
    Ref<Label> _textDisableLabel; ///< of the look that it has while it is locked
};

class AnimatedTextButton final : public SimpleTextButton {
    COMPONENT(AnimatedTextButton)
public:
    Ref<Animator> animator;
};

/// Its clips tell how far they are.
class SimpleTextAnimationEventButton final : public SimpleTextButton {
    COMPONENT(SimpleTextAnimationEventButton)
public:
    Event<> OnHalfHideAnimation, OnHideAnimationFinished, OnShowAnimationFinished;

    void HalfHideAnimationIsDone() { OnHalfHideAnimation.Raise(); }
    void HideAnimationFinished() { OnHideAnimationFinished.Raise(); }
    void ShowAnimationFinished() { OnShowAnimationFinished.Raise(); }
};

} // namespace Quillmont::Ui
