/*
 * Registers four button components and sets the text of those that show one. The animated variant
 * exposes its animator, while the event variant offers operations by name that raise its matching
 * events when called.
 */
#include "ui/framework/buttons/TextButtons.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(DummyButton, ClickSoundButton) {}
DECLARE_COMPONENT(SimpleTextButton, ClickSoundButton) {
    type.Field("textLabel", &SimpleTextButton::_textLabel)
        .Field("textDisableLabel", &SimpleTextButton::_textDisableLabel);
}
DECLARE_COMPONENT(AnimatedTextButton, SimpleTextButton) { type.Field("animator", &AnimatedTextButton::animator); }
DECLARE_COMPONENT(SimpleTextAnimationEventButton, SimpleTextButton) {
    using Self = SimpleTextAnimationEventButton;
    type.Operation("HalfHideAnimationIsDone", &Self::HalfHideAnimationIsDone)
        .Operation("HideAnimationFinished", &Self::HideAnimationFinished)
        .Operation("ShowAnimationFinished", &Self::ShowAnimationFinished);
}

void SimpleTextButton::SetText(std::string_view text) {
    _textLabel->SetText(text);
    // The second label is optional, and gets the same text so that locking changes no words.
    if (_textDisableLabel) _textDisableLabel->SetText(text);
}

} // namespace Quillmont::Ui
