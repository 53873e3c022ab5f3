/*
 * Shows a pack's discount and works out its former price as the store's present price times the
 * pack's factor. Load hides the star below a discount of 1, and the old price when there is none.
 */
#include "game/offers/PackPrice.h"
#include "base/Text.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(PackPrice, Component) {
    type.Field("sale", &PackPrice::_sale)
        .Field("saleLabel", &PackPrice::_saleLabel)
        .Field("oldPrice", &PackPrice::_oldPrice)
        .Field("isExact", &PackPrice::_isExact);
}

/// With the currency behind it.
std::string PackPrice::FormerPrice(const BankLibItem& pack, bool isExact) {
    constexpr std::string_view NO_CURRENCY = "0123456789!\"#%&'()*,-./:;?@[\\]_{}";
    if (pack.priceFactor <= 1) return {};
    std::string currency = AppPurchasingUtil::GetStoreLocalizedPrice(pack);
    // What is left is the currency: "$4.99" becomes "$". Spaces are not in the list, so "4,99 €"
    // keeps the one before its sign.
    std::erase_if(currency, [&](char letter) { return NO_CURRENCY.find(letter) != NO_CURRENCY.npos; });
    const double price = AppPurchasingUtil::GetStoreLocalizedPriceNumber(pack) * pack.priceFactor;
    // At 4.99 and a factor of 2, the exact price is 9.98 and the rounded one 10.
    return Base::Format("{0:N2}", isExact ? price : std::ceil(price)) + currency;
}

void PackPrice::Load(const BankLibItem& pack) {
    _sale->SetActive(pack.discount >= 1);
    _saleLabel->SetText(std::to_string(pack.discount) + LocaleLibrary::Text("shared.sale"));
    if (!_oldPrice) return;
    const std::string former = FormerPrice(pack, _isExact);
    _oldPrice->SetText(former);
    _oldPrice->Owner().SetActive(!former.empty());
}

} // namespace Quillmont::Game
