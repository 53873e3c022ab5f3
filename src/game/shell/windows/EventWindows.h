/*
 * Catalogues the windows of timed events and bonuses. Each entry pairs a window name with an
 * EWindowSource, so the windows of one event share one source. The template arguments fix what the
 * opener must pass, with the callback last where there is one. A callback that takes a bool hands
 * a result back to the opener, and one without arguments only signals.
 */
#pragma once
#include "game/shell/WindowEntry.h"

namespace Quillmont::Game {

// The name string differs from the opener's own name, so search for the string when looking for
// the window's asset.
inline constexpr WindowEntry<bool, Base::Action<>> OpenMegaBoostWindow{"MegaBoostEventWindow",
                                                                       EWindowSource::MegaBoost};
enum class EMysteryCaseState : std::int32_t { Default = 0, AfterFail = 1, AfterQuitWindow = 2, StartWindow = 3 };
// The opener chooses the state, for instance AfterFail, which is 1; the window is not left to work
// it out from the callback.
inline constexpr WindowEntry<EMysteryCaseState, Base::Action<>> OpenMysteryCaseWindow{"MysteryCaseWindow",
                                                                                      EWindowSource::MysteryCase};
// Its callback takes a bool, unlike that of the main mystery case window, so the two handlers
// cannot be exchanged.
inline constexpr WindowEntry<Base::Action<bool>> OpenMysteryCaseBadBoxWindow{"MysteryCaseBadBoxWindow",
                                                                             EWindowSource::MysteryCase};
inline constexpr WindowEntry<bool, Base::Action<bool>> OpenMysteryCaseQuitWindow{"MysteryCaseQuitWindow",
                                                                                 EWindowSource::MysteryCase};
inline constexpr WindowEntry<Base::Action<>> OpenGachaEventWindow{"GachaEventWindow", EWindowSource::Gacha};
inline constexpr WindowEntry<Base::Action<>> OpenGachaTimeEndWindow{"GachaTimeEndWindow", EWindowSource::Gacha};
inline constexpr WindowEntry<int, Base::Action<bool>> OpenGachaBuyCurrencyWindow{"GachaBuyCurrencyWindow",
                                                                                 EWindowSource::Gacha};
inline constexpr WindowEntry<> OpenGachaProbabilitiestWindow{"GachaProbabilitiesWindow", EWindowSource::Gacha};
inline constexpr WindowEntry<Base::Action<>> OpenBattlePassDecorWindow{"BattlePassDecorEventWindow",
                                                                       EWindowSource::BattlePassDecor};
// The window name says nothing of the event; only the source ties it to the battle pass decor.
inline constexpr WindowEntry<> OpenBattlePassDecorMultiplierBuyWindow{"MultiplierBuyWindow",
                                                                      EWindowSource::BattlePassDecor};
inline constexpr WindowEntry<Base::Action<>> OpenCollectionWindow{"CollectionWindow", EWindowSource::Collection};
inline constexpr WindowEntry<Base::Action<>> OpenStickerAlbumWindow{"StickerAlbumWindow", EWindowSource::StickerAlbum};
inline constexpr WindowEntry<std::string, Base::Action<>> OpenDailyBonusWindow{"DailyBonusWindow",
                                                                               EWindowSource::DailyBonus};

} // namespace Quillmont::Game
