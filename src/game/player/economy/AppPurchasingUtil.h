#pragma once
#include <memory>
#include <optional>
#include <string>

namespace Quillmont::Game {

struct BankLibItem;

/// What the store says about its products.
class IStoreCatalogue {
public:
    virtual ~IStoreCatalogue() = default;

    struct Product {
        std::string localizedPrice; ///< with its currency, as players read it
        double price = 0;
    };
    virtual bool IsInitialized() const { return false; }
    /// By the store's own id.
    virtual std::optional<Product> FindProduct(const std::string& /*id*/) const { return std::nullopt; }

    static const IStoreCatalogue& Get();
    static void Set(std::shared_ptr<const IStoreCatalogue> store); ///< none: the stand-in again
};

/// Prices in real money, as the store tells them.
class AppPurchasingUtil {
public:
    static std::string GetStoreLocalizedPrice(const BankLibItem& item); ///< always something to show
    static float GetStoreLocalizedPriceNumber(const BankLibItem& item); ///< 0 while unknown
};

} // namespace Quillmont::Game
