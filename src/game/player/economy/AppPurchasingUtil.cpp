#include "game/player/economy/AppPurchasingUtil.h"
#include "core/logging/Debug.h"
#include "game/player/library/BankLibraries.h"

namespace Quillmont::Game {
namespace {

std::shared_ptr<const IStoreCatalogue>& Current() {
    static std::shared_ptr<const IStoreCatalogue> current = std::make_shared<IStoreCatalogue>();
    return current;
}

} // namespace

const IStoreCatalogue& IStoreCatalogue::Get() { return *Current(); }
void IStoreCatalogue::Set(std::shared_ptr<const IStoreCatalogue> store) {
    Current() = store ? std::move(store) : std::make_shared<IStoreCatalogue>();
}

std::string AppPurchasingUtil::GetStoreLocalizedPrice(const BankLibItem& item) {
    if (!IStoreCatalogue::Get().IsInitialized()) return "$0";
    const auto product = IStoreCatalogue::Get().FindProduct(item.identificator);
    return product ? product->localizedPrice : "unavailable";
}

float AppPurchasingUtil::GetStoreLocalizedPriceNumber(const BankLibItem& item) {
    if (!IStoreCatalogue::Get().IsInitialized()) {
        Core::Debug::Log("There is no price: the store is missing or not initialised");
        return 0;
    }
    const auto product = IStoreCatalogue::Get().FindProduct(item.identificator);
    return product ? static_cast<float>(product->price) : 0;
}

} // namespace Quillmont::Game
