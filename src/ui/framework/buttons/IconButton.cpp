/*
 * Pops a button's icon and background up from nothing and shrinks them again. PrepareForAnimation
 * sets both to scale 0 and stores the delay that showing and hiding share. The two parts run with
 * equal length and delay, so the icon's tween alone reports the end.
 */
#include "ui/framework/buttons/IconButton.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(IconButton, ClickSoundButton) {
    type.Field("icon", &IconButton::_icon)
        .Field("background", &IconButton::_background)
        .Field("textLabel", &IconButton::_textLabel);
}
DECLARE_COMPONENT(FullscreenButton, IconButton) {}

void IconButton::SetSprite(std::shared_ptr<const Sprite> sprite, bool setNativeSize) {
    _icon->SetSprite(std::move(sprite));
    if (setNativeSize) _icon->SetNativeSize();
}

void IconButton::PrepareForAnimation(float delayCoeff) {
    // A coefficient of 3 gives 3 * 0.08 = 0.24, so neighbours numbered 0, 1, 2 start 0.08 apart.
    _delay = delayCoeff * ANIM_DELAY;
    _background->GetTransform().SetLocalScale({0, 0, 0});
    _icon->GetTransform().SetLocalScale({0, 0, 0});
}

void IconButton::AnimateShow() {
    const auto grow = [this](Image& part, DebugInfo info) {
        return DOScaleDbg(part.GetTransform(), info, 1, ANIM_DURATION).SetEase(EEase::OutBack).SetDelay(_delay);
    };
    // Both tweens are kept so that ForceAnimateShowComplete can finish them early.
    _backgroundTween = grow(*_background, "IconButton::AnimateShow");
    _iconTween = grow(*_icon, "IconButton::AnimateShow(2)").OnComplete(Bind(this, [this] { OnShow.Raise(); }));
}

void IconButton::ForceAnimateShowComplete() {
    _backgroundTween.Complete();
    _iconTween.Complete();
}

void IconButton::AnimateHide() {
    const auto shrink = [this](Image& part, DebugInfo info) {
        return DOScaleDbg(part.GetTransform(), info, 0, ANIM_DURATION).SetEase(EEase::InBack).SetDelay(_delay);
    };
    shrink(*_background, "IconButton::AnimateHide");
    shrink(*_icon, "IconButton::AnimateHide(2)").OnComplete(Bind(this, [this] { OnHide.Raise(); }));
}

void IconButton::OnDestroyed() {
    // Killing by target also reaches the hide tweens, which are kept in no field. A part may
    // already be gone, hence the check.
    for (const Ref<Image>& part : {_background, _icon})
        if (part) Tweens::KillTarget(part->GetTransform());
    ClickSoundButton::OnDestroyed();
}

void FullscreenButton::OnPointerDown(const PointerEvent& event) {
    // The lock is checked in the base call for its own press listeners; the listeners added here
    // are raised after it either way.
    IconButton::OnPointerDown(event);
    PerformOnPointerDown();
}

} // namespace Quillmont::Ui
