#include "game/services/social/SocialSdk.h"
#include "core/scheduler/Juggler.h"
#include "platform/files/Preferences.h"

namespace Quillmont::Game {

using Platform::Preferences;

namespace {

constexpr const char *USER_KEY = "StandInSocialUser", *USER_ID = "player-of-this-machine";
constexpr int FRAMES_TO_ANSWER = 2;

} // namespace

void SocialSdk::Initialize(Base::Action<> onDone) {
    _isInitialized = true;
    onDone();
}

void SocialSdk::SetAutoLogAppEvents(bool) {}

bool SocialSdk::IsLoggedIn() const { return Preferences::Has(USER_KEY); }

void SocialSdk::Login(Base::Action<const LoginResult&> onDone) {
    Preferences::SetText(USER_KEY, USER_ID);
    Preferences::Save();
    LoginResult result;
    result.userId = USER_ID;
    Core::Juggler::InvokeAfterWaitFrame([onDone, result] { onDone(result); }, FRAMES_TO_ANSWER);
}

void SocialSdk::Logout() {
    Preferences::Delete(USER_KEY);
    Preferences::Save();
}

} // namespace Quillmont::Game
