#pragma once
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Ui {

/// A picture on a ground; both can pop up one after another with their neighbours.
class IconButton : public ClickSoundButton {
    COMPONENT(IconButton)
public:
    static constexpr float ANIM_DURATION = 0.16f;
    static constexpr float ANIM_DELAY = 0.08f;

    Event<> OnShow, OnHide; ///< the animation has ended

    void SetSprite(std::shared_ptr<const Sprite> sprite, bool setNativeSize = false);
    void SetText(std::string_view text) { _textLabel->SetText(text); }
    /// Makes it vanish; it comes and goes after so many delays.
    void PrepareForAnimation(float delayCoeff);

protected:
    void AnimateShow() override;
    void ForceAnimateShowComplete() override;
    void AnimateHide() override;
    void OnDestroyed() override;

private:
    Ref<Image> _icon, _background;
    Ref<Label> _textLabel;
    float _delay = 0;
    Tween _backgroundTween, _iconTween;
};

/// Has listeners, too, that hear of the press and do not wait for the click.
class FullscreenButton final : public IconButton {
    COMPONENT(FullscreenButton)
public:
    void AddListener(Listener listener) { _listener.Add(std::move(listener)); }
    void RemoveListener(const Listener& listener) { _listener.Remove(listener); }
    void RemoveAllListeners() { _listener.Clear(); }
    void OnPointerDown(const PointerEvent& event) override;

private:
    void PerformOnPointerDown() { _listener.Raise(*this); }

    Event<BaseButton&> _listener;
};

} // namespace Quillmont::Ui
