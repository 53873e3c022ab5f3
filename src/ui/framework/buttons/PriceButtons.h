/*
 * Shows a price on a button. Both button types hand their amounts to a PriceGroup, which writes
 * the number and can play animator states. The fields come from the template, and the setters use
 * them unchecked, so a template must name each part that its callers set.
 */
#pragma once
#include "platform/animation/Animator.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Ui {

/// A currency and how much of it.
class PriceGroup : public Component {
    COMPONENT(PriceGroup)
public:
    // May be null, unlike what SetCurrency expects of the label: check it before use.
    Image* CurrencyIcon() const { return _currencyIcon.TryGet(); }
    Label* CurrencyCountLabel() const { return _currencyCountLabel.TryGet(); }

    void SetCurrency(int count);
    /// No sprite keeps the icon.
    void SetCurrency(std::shared_ptr<const Sprite> currencyIcon, int count);

    // Both states are found by name, so an animator used here needs states with exactly these
    // names.
    void CompletionAnimation() { Play("PriceGroupKeys"); }
    void IdleAnimation() { Play("Idle"); }

    // This and the next three do nothing here; a subclass overrides them to animate its price.
    virtual void PrepareForAnimation(float delay = 0) { (void)delay; }
    virtual void Show() {}
    virtual void Hide() {}
    virtual void ClearAnimation() {}

private:
    void Play(const char* state);

    Ref<Image> _currencyIcon;
    Ref<Label> _currencyCountLabel;
    Ref<Animator> _animator;
};

class TextPriceButton final : public ClickSoundButton {
    COMPONENT(TextPriceButton)
public:
    void SetPrice(int count) { _price->SetCurrency(count); }
    // Switches the whole object of the group, not just its number.
    void SetPriceState(bool isShown) { _price->Owner().SetActive(isShown); }
    void SetText(std::string_view text) { _textLabel->SetText(text); }

private:
    Ref<PriceGroup> _price;
    Ref<Label> _textLabel;
};

/// Makes no sound of its own.
class IconPriceButton final : public BaseButton {
    COMPONENT(IconPriceButton)
public:
    void SetPrice(int value) { _price->SetCurrency(value); }
    void ShowIconLable() { _iconLabel->Owner().SetActive(true); }
    void HideIconLable() { _iconLabel->Owner().SetActive(false); }
    void SetIconLabel(std::string_view text) { _iconLabel->SetText(text); }
    Image* Icon() const { return _icon.TryGet(); }

private:
    Ref<PriceGroup> _price;
    Ref<Label> _iconLabel;
    Ref<Image> _icon;
};

} // namespace Quillmont::Ui
