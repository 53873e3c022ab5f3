/*
 * Most windows here are plain entries called directly with their arguments. Skipping a quest and
 * quitting are functions because they have no window of their own: they fill the common confirm
 * window with texts.
 */
#pragma once
#include "game/shell/WindowEntry.h"

/// Windows of the main screen.
namespace Quillmont::Game {

inline constexpr WindowEntry<Base::Action<>> OpenQuestWindow{"QuestWindow"};
Ui::Window* OpenSkipQuestWindow(Base::Action<> cancelClick, Base::Action<> confirmClick, bool useQueue);
Ui::Window* OpenQuitWindow(Base::Action<> cancelClick, Base::Action<> confirmClick, bool useQueue);
inline constexpr WindowEntry<Base::Action<>> OpenMailWindow{"MailWindow"};
inline constexpr WindowEntry<> OpenNavigationWindow{"NavigationWindow", EWindowQueue::Never};
inline constexpr WindowEntry<> OpenBundlesDownloadWindow{"BundlesDownloadWindow"};
inline constexpr WindowEntry<std::string, std::string, Base::Action<>> OpenAdminRewardWindow{"AdminRewardWindow"};

} // namespace Quillmont::Game
