/*
 * Ties the price group and the two price buttons to their template fields, and writes amounts and
 * icons into the group.
 */
#include "ui/framework/buttons/PriceButtons.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(PriceGroup, Component) {
    type.Field("currencyIcon", &PriceGroup::_currencyIcon)
        .Field("currencyCountLabel", &PriceGroup::_currencyCountLabel)
        .Field("animator", &PriceGroup::_animator);
}
DECLARE_COMPONENT(TextPriceButton, ClickSoundButton) {
    type.Field("price", &TextPriceButton::_price).Field("textLabel", &TextPriceButton::_textLabel);
}
DECLARE_COMPONENT(IconPriceButton, BaseButton) {
    type.Field("price", &IconPriceButton::_price)
        .Field("iconLabel", &IconPriceButton::_iconLabel)
        .Field("icon", &IconPriceButton::_icon);
}

// Written as plain digits, without separators: 1500 reads "1500".
void PriceGroup::SetCurrency(int count) { _currencyCountLabel->SetText(std::to_string(count)); }

void PriceGroup::SetCurrency(std::shared_ptr<const Sprite> currencyIcon, int count) {
    if (currencyIcon) _currencyIcon->SetSprite(std::move(currencyIcon));
    // The amount changes even when no sprite was given.
    SetCurrency(count);
}

void PriceGroup::Play(const char* state) {
    // The animator is optional; a group without one simply stays still.
    if (_animator) _animator->Play(state);
}

} // namespace Quillmont::Ui
