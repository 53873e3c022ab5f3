/*
 * Gives ad places and types their text and tells which kind of ad a place asks for. A value
 * without a name still gets distinct text, its number, which matters because GameAdsController
 * uses a place's text as the source of a show.
 */
#include "game/services/ads/AdsPlaces.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

template<class Enum>
static std::string NameOrNumber(Enum value) {
    const std::string_view name = Platform::NameOf(value);
    return name.empty() ? Base::ToText(static_cast<int>(value)) : std::string(name);
}

std::string ToText(EAdsPlace place) { return NameOrNumber(place); }
std::string ToText(EAdType type) { return NameOrNumber(type); }

EAdType GetAdTypeByPlace(EAdsPlace place) {
    switch (place) {
    case EAdsPlace::OutOfTurns:
    case EAdsPlace::LevelRestartBanner:
    case EAdsPlace::MainBanner:
        return EAdType::Banner;
    case EAdsPlace::Curtains_interstitial:
    case EAdsPlace::Curtains_interstitial_start:
    case EAdsPlace::Curtains_interstitial_restart:
    case EAdsPlace::Curtains_interstitial_win:
    case EAdsPlace::Curtains_interstitial_lose:
    case EAdsPlace::Curtains_interstitial_win_alt:
        return EAdType::Interstitial;
    case EAdsPlace::None:
    case EAdsPlace::Npc_skin:
        return EAdType::None;
    default:
        // A named place missing from the cases takes either kind: Bank (1) gives 5. A number
        // without a name, such as 7, gives None.
        return Platform::NameOf(place).empty() ? EAdType::None : REWARDED_OR_INTERSTITIAL;
    }
}

} // namespace Quillmont::Game
