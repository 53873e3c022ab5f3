#pragma once
#include <cstdint>
#include <string>

namespace Quillmont::Game {

/// Single bits: a place may allow several.
enum class EAdType { None = 0, Rewarded = 1, Banner = 2, Interstitial = 4, AppOpen = 8 };

enum class EAdStatus {
    NotAvailable = 0, ///< nothing is loaded
    Available = 1,
    Started = 2, ///< it opened on the screen
    Failed = 3,  ///< it could not be shown
    Skipped = 4, ///< a rewarded ad was closed too early
    Watched = 5
};

enum class EAdMediator {
    Unknown = 0,
    AdMob = 1,
    OK = 2,
    VK = 3,
    WebYandex = 4,
    WebMyGames = 5,
    IronSource = 6,
    ApplovinMAX = 7,
    Huawei = 8,
    YandexMobile = 9,
    Editor = 10
};

struct ShowAdResult {
    EAdType AdType = EAdType::None;
    EAdStatus Status = EAdStatus::NotAvailable;
};

/// What one impression earned.
struct AdRevenueData {
    std::int64_t ad_value = 0; ///< millionths of the currency unit
    float ad_micro_value = 0;  ///< no network fills it
    std::string ad_precision, ad_currency, ad_network;
};

struct PaidAdResult {
    std::string Source; ///< the place that the show was asked for
    EAdStatus Status = EAdStatus::NotAvailable;
    EAdType AdType = EAdType::None;
    AdRevenueData AdRevenue;
};

} // namespace Quillmont::Game
