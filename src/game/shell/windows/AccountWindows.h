/*
 * Each entry ties a window name to the argument types that window takes, so a call with the wrong
 * types fails to compile. Most windows are opened by calling their entry directly. The privacy
 * policy goes through a function instead, which fills in one argument for the caller.
 */
#pragma once
#include "game/shell/WindowEntry.h"

/// Settings, the player's name and account, and what he is asked to allow.
namespace Quillmont::Game {

namespace Save {
struct PlayerData;
}
// Used only behind a shared pointer to const, so the incomplete type suffices in this header; code
// that builds one needs its definition.
struct InitControlData;
struct ResponseGame;
struct RewardLibItem;
enum class ESocialService : std::int32_t;

inline constexpr WindowEntry<> OpenMainSettingsWindow{"MainSettingsWindow"};
inline constexpr WindowEntry<> OpenAdvancedSettingsWindow{"AdvancedSettingsWindow"};
inline constexpr WindowEntry<> OpenLanguageSettingsWindow{"LanguageSettingsWindow"};
// The only entry here marked as never queued.
inline constexpr WindowEntry<Base::Action<>> OpenAvatarNicknameWindow{"AvatarNicknameWindow", EWindowQueue::Never};
inline constexpr WindowEntry<> OpenDeleteAccountWindow{"DeleteAccountWindow"};
inline constexpr WindowEntry<Base::Action<>> OpenToSupportWindow{"ToSupportWindow"};
inline constexpr WindowEntry<> OpenReferalWindow{"ReferalWindow"};

// The service comes back through the callback here, whereas the reward window below is told it by
// the opener.
inline constexpr WindowEntry<Base::Action<ESocialService>> OpenSocialLoginWindow{"SocialLoginWindow"};
inline constexpr WindowEntry<ESocialService, bool, Base::Action<>> OpenSocialLoginRewardWindow{
    "SocialLoginRewardWindow"};
inline constexpr WindowEntry<Base::Action<>> OpenSocialLoginErrorWindow{"SocialLoginErrorWindow"};
using ControlRef = std::shared_ptr<const InitControlData>;
using PlayerDataRef = std::shared_ptr<const Save::PlayerData>;
inline constexpr WindowEntry<ControlRef, PlayerDataRef, std::shared_ptr<const ResponseGame>, Base::Action<bool>,
                             Base::Action<>>
    OpenVersionControlWindow{"VersionControlWindow"};
inline constexpr WindowEntry<ControlRef, PlayerDataRef, Base::Action<bool>> OpenVersionAlertWindow{
    "VersionAlertWindow"};

// The bool is not offered by the function below, which passes false. Both callbacks have the same
// type, so swapping them still compiles: the function passes the close callback first, then the
// accept one.
inline constexpr WindowEntry<bool, Base::Action<>, Base::Action<>> PrivacyPolicyWindowEntry{"PrivacyPolicyWindow"};
Ui::Window* OpenPrivacyPolicyWindow(Base::Action<> onClose, Base::Action<> onAcceptBtn, bool useQueue);
enum class ENotesType : std::int32_t { Lives = 0, DailyBonus = 1 };
inline constexpr WindowEntry<ENotesType, Base::Action<>> OpenEnableNotificationsWindow{"EnableNotificationsWindow"};
inline constexpr WindowEntry<Base::Action<>> OpenAskIDFANoRewardWindow{"AskIDFANoRewardWindow"};
/// The presents for allowing it and for refusing.
inline constexpr WindowEntry<const RewardLibItem*, const RewardLibItem*, Base::Action<>> OpenAskIDFAWindow{
    "AskIDFAWindow"};

} // namespace Quillmont::Game
