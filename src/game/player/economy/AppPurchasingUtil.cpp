/*
 * Turns a bank pack into a price to show, a number or a currency sign by asking the current
 * IStoreCatalogue. The catalogue's default FindProduct answers from the library through UsdPrice,
 * which reads the pack alone and so does not lead back to the store. Both price getters check
 * IsInitialized before they look for a product.
 */
#include "game/player/economy/AppPurchasingUtil.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/save/BillingData.h"
#include <cmath>

namespace Quillmont::Game {

std::optional<IStoreCatalogue::Product> IStoreCatalogue::FindProduct(const std::string& id) const {
    for (const BankLibItem& pack : BankLibrary::Get().EnumerateItems())
        if (pack.identificator == id) {
            // Rounded, because 0.29 * 100 is slightly under 29 in a double and would be cut to 28.
            // The digits are then split one by one to keep zeros: 5 cents become $0.05.
            const auto cents = std::llround(AppPurchasingUtil::UsdPrice(pack) * 100);
            return Product{Base::Format("${0}.{1}{2}", cents / 100, cents / 10 % 10, cents % 10),
                           AppPurchasingUtil::UsdPrice(pack)};
        }
    return std::nullopt;
}

namespace {

/// As an error, because those are all that the log of a build for players keeps.
void LogOnce(const std::string& price) {
    static bool isLogged = false;
    const ControlClient* control = ControlLibrary::Client();
    if (!isLogged && control && control->logCurrency) {
        // Set here and not on entry, so that calls made before the control data is there do not
        // use up the single log.
        isLogged = true;
        Core::Debug::LogError("LocalizedPriceString: " + price);
    }
}

} // namespace

double AppPurchasingUtil::UsdPrice(const BankLibItem& item) {
    return Save::RoundToCents(item.usdPrice > 0 ? item.usdPrice : item.price);
}

std::string AppPurchasingUtil::GetStoreLocalizedPrice(const BankLibItem& item) {
    if (!IStoreCatalogue::Get().IsInitialized()) return "$0";
    const auto product = IStoreCatalogue::Get().FindProduct(item.identificator);
    if (!product) return "unavailable";
    LogOnce(product->localizedPrice);
    return product->localizedPrice;
}

float AppPurchasingUtil::GetStoreLocalizedPriceNumber(const BankLibItem& item) {
    if (!IStoreCatalogue::Get().IsInitialized()) {
        Core::Debug::Log("There is no price: the store is missing or not initialised");
        return 0;
    }
    const auto product = IStoreCatalogue::Get().FindProduct(item.identificator);
    return product ? static_cast<float>(product->price) : 0;
}

std::string AppPurchasingUtil::GetStoreCurrency(const BankLibItem& item) {
    constexpr std::string_view FIGURES = "0123456789.,'";
    std::string price = GetStoreLocalizedPrice(item);
    // A space is not among the figures, so "4,99 kr" leaves " kr".
    std::erase_if(price, [&](char c) { return FIGURES.find(c) != std::string_view::npos; });
    return price;
}

} // namespace Quillmont::Game
