#pragma once
#include "game/shell/WindowEntry.h"

namespace Quillmont::Match3 {
class Replay;
}

/// Windows before, in and after a level, and those of lives and boosts.
namespace Quillmont::Game {

struct BoostLibItem;
struct Drops;
struct LevelLibItem;
struct StartLevelEventData;
enum class EAdsPlace : std::int32_t;

using ReplayRef = std::shared_ptr<const Match3::Replay>;
inline constexpr WindowEntry<const LevelLibItem*, Base::Action<>, bool, ReplayRef> StartLevelWindowEntry{
    "StartLevelWindow"};
Ui::Window* OpenStartLevelWindow(const std::string& from, const LevelLibItem* level, Base::Action<> onClose,
                                 bool debugMode, ReplayRef replay, bool useQueue);
inline constexpr WindowEntry<int, Base::Action<std::vector<int>>> OpenOutOfTurnsWindow{"LevelEndWindow"};
inline constexpr WindowEntry<Base::Action<bool>> OpenLevelQuitWindow{"LevelEndWindow"};
/// Answers with what the level is to begin with again, or null for leaving; again, as long as the window is open.
using RestartAction = Base::Action<const StartLevelEventData*>;
inline constexpr WindowEntry<RestartAction> RestartLevelWindowEntry{"RestartLevelWindow"};
Ui::Window* OpenRestartLevelWindow(RestartAction callback, bool useQueue);
inline constexpr WindowEntry<bool, Base::Action<>> LevelSettingsWindowEntry{"LevelSettingsWindow"},
    LevelSettingsWindowHorEntry{"LevelSettingsWindowHor"};
Ui::Window* OpenLevelSettingsWindow(bool useMegaboostSettingsIcon, bool useQueue);

inline constexpr WindowEntry<std::string, std::string, std::string, std::string, Base::Action<>> LastLevelWindowEntry{
    "LastLevelWindow"};
Ui::Window* OpenLastLevelWindow(Base::Action<> callback, bool useQueue);
Ui::Window* OpenChaptersEndAlert(Base::Action<> callback, bool useQueue);

inline constexpr WindowEntry<Base::Action<>> OpenLivesBuyWindow{"LivesBuyWindow"};
inline constexpr WindowEntry<> OpenLivesUnlimitedWindow{"LivesUnlimitedWindow"};
inline constexpr WindowEntry<EAdsPlace, std::string, Base::Action<>> OpenNoAdsWindow{"NoAdsWindow"};
/// What is bought is also chosen in the window that asked, if that is an `IStartLevelWindow` and still there.
inline constexpr WindowEntry<const BoostLibItem*, Platform::Ref<Ui::Window>, Base::Action<>, std::string, bool>
    OpenBoostBuyWindow{"BoostBuyWindow"};
inline constexpr WindowEntry<std::shared_ptr<const Drops>, Base::Action<>> OpenNewBoostWindow{"NewBoostWindow"};
inline constexpr WindowEntry<const BoostLibItem*, Base::Action<bool>> OpenBoostUseWindow{"BoostUseWindow"};
inline constexpr WindowEntry<> OpenNotEnoughKeysWindow{"NotEnoughKeysWindow"};

} // namespace Quillmont::Game
