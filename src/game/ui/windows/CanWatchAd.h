#pragma once
#include "base/Callback.h"
#include "game/services/ads/AdsPlaces.h"
#include <string>

namespace Quillmont::Game {

/// Whether an advertisement can be shown there now. If not, a window says why, and `onClosed` hears when it has gone.
/// Reports name `logPlace`, or the place itself.
bool CanWatchAd(EAdsPlace place, Base::Action<> onClosed = nullptr, std::string logPlace = {});

} // namespace Quillmont::Game
