/*
 * Moves and fades single elements by tweens, and greys images by a material. Prepare has to run
 * before the first show, because it hides the element and stores the length that the later tweens
 * use. The delay holds back showing only; hiding starts at once.
 */
#include "ui/framework/animations/UIElementAnimations.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(BaseUIElementAnimation, Component) {
    type.Field("delay", &BaseUIElementAnimation::_delay).Field("duration", &BaseUIElementAnimation::_duration);
}

DECLARE_COMPONENT(UIDropdownAnimation, BaseUIElementAnimation) {
    type.Field("dropHeight", &UIDropdownAnimation::_dropHeight)
        .Field("canvasGroup", &UIDropdownAnimation::_canvasGroup);
}

void UIDropdownAnimation::Prepare(float duration) {
    _duration = duration;
    _canvasGroup->alpha = 0;
    // The resting place is read before the element is lifted. Call this again only when the
    // element is back at rest, or the lifted place becomes the target.
    _targetPosition = GetTransform().LocalPosition().XY();
    GetTransform().SetLocalPosition(_targetPosition + Vec2{0, _dropHeight});
}

void UIDropdownAnimation::AnimateShow() {
    Transform& self = GetTransform();
    // With a duration of 0.4, the fall and the fade take 0.2, the squash runs from 0.2 to 0.3 and
    // the spring back from 0.3 to 0.4; then OnShown is raised. The delay is added before all of
    // it.
    const float half = _duration / 2, quarter = _duration / 4;
    Sequence drop = Sequence::Create();
    drop.Append(DOLocalMoveYDbg(self, "UIDropdownAnimation::AnimateShow", _targetPosition.y, half))
        .Join(DOFadeDbg(*_canvasGroup, "UIDropdownAnimation::AnimateShow(2)", 1, half))
        .Insert(half, DOScaleXDbg(self, "UIDropdownAnimation::AnimateShow(3)", 1.05f, quarter))
        .Insert(half, DOScaleYDbg(self, "UIDropdownAnimation::AnimateShow(4)", 0.95f, quarter))
        .Insert(half + quarter, DOScaleDbg(self, "UIDropdownAnimation::AnimateShow(5)", 1, quarter)
                                    .SetEase(EEase::OutBack)
                                    .OnComplete(Bind(this, [this] { OnShown.Raise(); })))
        .SetDelay(_delay);
}

void UIDropdownAnimation::AnimateHide() {
    // The element stays at its resting place, so showing it again without Prepare fades and
    // squashes it but does not drop it.
    DOFadeDbg(*_canvasGroup, "UIDropdownAnimation::AnimateHide", 0, _duration / 4);
}

DECLARE_COMPONENT(UIFadeAnimation, BaseUIElementAnimation) {}
DECLARE_COMPONENT(UIImageAnimation, UIFadeAnimation) {}
DECLARE_COMPONENT(UITextAnimation, UIFadeAnimation) {}
DECLARE_COMPONENT(UIJumpAnimation, BaseUIElementAnimation) {}

void UIFadeAnimation::Prepare(float duration) {
    _duration = duration;
    Faded().SetColor(Faded().GetColor().WithAlpha(0));
}

void UIFadeAnimation::AnimateShow() { DOFadeDbg(Faded(), _showInfo, 1, _duration).SetDelay(_delay); }

void UIFadeAnimation::AnimateHide() { DOFadeDbg(Faded(), _hideInfo, 0, _duration); }

DECLARE_COMPONENT(UIGrayscaleShader, Component) { type.Field("amount", &UIGrayscaleShader::_amount); }

void UIGrayscaleShader::OnAwake() {
    // With 0 the image keeps its own material.
    if (_amount > 0) SetAmount(_amount);
}

void UIGrayscaleShader::SetAmount(float amount) {
    // One material is shared by every greyed image; the amount goes into the overrides of each
    // image, so they can differ.
    static const auto material = std::make_shared<const Material>("Grayscale", "Custom/UI/Grayscale");
    _amount = amount;
    auto& image = Owner().Get<Image>();
    image.SetMaterial(material);
    image.Overrides().SetFloat("_EffectAmount", amount);
}

} // namespace Quillmont::Ui
