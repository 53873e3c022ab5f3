/*
 * Marks the network as initialized and prepares its ads in the same call, without waiting for an
 * answer. The rest turns the raw text of an impression into revenue: JSON is read into text
 * fields, and `Read` makes a number of one of them.
 */
#include "game/services/ads/networks/YandexMobile.h"
#include "base/Text.h"
#include <algorithm>

namespace Quillmont::Game {

void YandexMobileApi::InitAdsApi(const AdService& service, const std::string&, const std::string&) {
    SetInitialized();
    Prepare(service);
}

void YandexMobileILRDData::YandexMobileNetworkData::Fields(Base::JsonFields& f) {
    f("name", name)("adapter", adapter)("ad_unit_id", ad_unit_id);
}

void YandexMobileILRDData::Fields(Base::JsonFields& f) {
    f("currency", currency)("revenueUSD", revenueUSD)("precision", precision)("revenue", revenue)(
        "requestId", requestId)("blockId", blockId)("adType", adType)("ad_unit_id", ad_unit_id)("network", network);
}

AdRevenueData YandexMobileILRDData::Read(const std::string& rawData) {
    YandexMobileILRDData data;
    const auto json = Base::Json::TryParse(rawData);
    if (!json) return {};
    Base::JsonFields::ReadJson(*json, data);
    // "0.25" becomes 250000, and a text that is no number becomes 0. The clamp comes before the
    // cast because a double outside the range of the integer has no defined result.
    const double millionths = Base::ParseDouble(data.revenueUSD).value_or(0) * 1'000'000.0;
    const double most = std::numeric_limits<std::int32_t>::max();
    return {static_cast<std::int32_t>(std::clamp(millionths, -most, most)), 0, data.precision, data.currency,
            data.network.adapter};
}

void YandexMobileBannerAd::OnShown() {
    OnMainThread([this] {
        PerformOnAdOpening();
        Tell("Ad {0} OnAdOpening");
    })();
}

} // namespace Quillmont::Game
