/*
 * Defines the entries of the rating windows, each opened with one callback. OpenRateUsWindowByType
 * keeps the addresses of windows 1, 2, 4, 5 and 6 in its table, and the name that IRateUs gives
 * decides which of them opens.
 */
#pragma once
#include "game/shell/WindowEntry.h"

namespace Quillmont::Game {

inline constexpr WindowEntry<Base::Action<>> OpenRateUsWindow1{"RateUsWindow_1"};
inline constexpr WindowEntry<Base::Action<>> OpenRateUsWindow2{"RateUsWindow_2"};
inline constexpr WindowEntry<Base::Action<>> OpenRateUsWindow3{"RateUsWindow_3"};
inline constexpr WindowEntry<Base::Action<>> OpenRateUsWindow4{"RateUsWindow_4"};
inline constexpr WindowEntry<Base::Action<>> OpenRateUsWindow5{"RateUsWindow_5"};
inline constexpr WindowEntry<Base::Action<>> OpenRateUsWindow6{"RateUsWindow_6"};
inline constexpr WindowEntry<Base::Action<>> OpenRateUsRewardWindow{"RateUsRewardWindow"};
inline constexpr WindowEntry<Base::Action<>> OpenRateUsWindowTHX{"RateUsWindowTHX"};
inline constexpr WindowEntry<Base::Action<>> OpenRateUsWindowInGameReview{"RateUsWindowInGameReview"};
/// The one that was chosen for this time, or none.
void OpenRateUsWindowByType(Base::Action<> onDone);

} // namespace Quillmont::Game
