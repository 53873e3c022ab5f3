#pragma once
#include "base/Door.h"
#include <optional>
#include <string>

namespace Quillmont::Game {

struct BankLibItem;

/// What the store says about its products. Without a store they cost what the library says, in US dollars.
class IStoreCatalogue : public Base::Door<IStoreCatalogue> {
public:
    virtual ~IStoreCatalogue() = default;

    struct Product {
        std::string localizedPrice; ///< with its currency, as players read it
        double price = 0;
    };
    virtual bool IsInitialized() const { return true; }
    /// By the store's own id.
    virtual std::optional<Product> FindProduct(const std::string& id) const;
};

/// Prices in real money, as the store tells them.
class AppPurchasingUtil {
public:
    static double UsdPrice(const BankLibItem& item);                    ///< to the cent, as the library says
    static std::string GetStoreLocalizedPrice(const BankLibItem& item); ///< always something to show
    static float GetStoreLocalizedPriceNumber(const BankLibItem& item); ///< 0 while unknown
    static std::string GetStoreCurrency(const BankLibItem& item); ///< what its price has besides the figures
};

} // namespace Quillmont::Game
