#pragma once
#include "game/services/ads/AdTypes.h"
#include <string>

namespace Quillmont::Game {

/// Where the game shows advertisements. Rules, saves and reports know the numbers and the names.
enum class EAdsPlace : std::int32_t {
    None = 0,
    Bank = 1,
    Lives = 2,
    Lvl_start = 3,
    Daily = 4,
    LevelRestart = 5,
    OutOfTurns = 6,
    Action3Images = 9,
    Npc_skin = 12,
    FailLives = 13,
    LivesShowroom = 15,
    Victory_window = 16,
    Curtains_interstitial = 17,
    Curtains_interstitial_start = 18,
    Curtains_interstitial_restart = 19,
    Curtains_interstitial_win = 20,
    Curtains_interstitial_lose = 21,
    Fail_level_turns = 22,
    Mystery_Case = 23,
    Npc_skin_ads = 24,
    Skins_panel = 25,
    LevelRestartBanner = 28,
    Quest_window = 29,
    Battlepass_step_ads = 30,
    WinMiniGame = 31,
    StickerAlbumWindow = 32,
    Afk_ads = 33,
    MegaBoost = 34,
    MainBanner = 35,
    Curtains_interstitial_win_alt = 36
};
inline constexpr int LAST_ADS_PLACE = 36;

// The name, or the number when there is none.
std::string ToText(EAdsPlace place);
std::string ToText(EAdType type);

/// `Rewarded` and `Interstitial` together stand for a rewarded ad, or an interstitial where none is to be had.
inline constexpr EAdType REWARDED_OR_INTERSTITIAL = EAdType{5};
EAdType GetAdTypeByPlace(EAdsPlace place);

} // namespace Quillmont::Game
