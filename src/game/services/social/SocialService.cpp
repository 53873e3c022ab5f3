#include "game/services/social/SocialService.h"
#include "core/scheduler/Juggler.h"
#include "platform/files/Preferences.h"

namespace Quillmont::Game {

using Platform::Preferences;

namespace {

constexpr const char *USER_KEY = "StandInSocialUser", *USER_ID = "player-of-this-machine";
constexpr int FRAMES_TO_ANSWER = 2;

} // namespace

void SocialService::Initialize(Base::Action<> onDone) {
    _isInitialized = true;
    onDone();
}

void SocialService::SetAutoLogAppEvents(bool) {}

bool SocialService::IsLoggedIn() const { return Preferences::Has(USER_KEY); }

void SocialService::Login(Base::Action<const LoginResult&> onDone) {
    Preferences::SetText(USER_KEY, USER_ID);
    Preferences::Save();
    LoginResult result;
    result.userId = USER_ID;
    // The key is already saved by now, so IsLoggedIn holds when the callback asks.
    Core::Juggler::InvokeAfterWaitFrame([onDone, result] { onDone(result); }, FRAMES_TO_ANSWER);
}

void SocialService::Logout() {
    Preferences::Delete(USER_KEY);
    Preferences::Save();
}

void InertSocialService::Login(Base::Action<const LoginResult&> onDone) {
    LoginResult result;
    result.isCancelled = true;
    onDone(result);
}

} // namespace Quillmont::Game
