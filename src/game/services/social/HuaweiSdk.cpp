/*
 * Starts a sign-in with the account manager and brings its answer back to one of two stored
 * callbacks. All state is static, and Initialize must come before SignIn, which uses the manager
 * without a check. Finish records the result on whichever thread the answer came, then leaves the
 * callbacks to the loop.
 */
#include "game/services/social/HuaweiSdk.h"
#include "core/logging/Debug.h"
#include "core/logging/LogText.h"
#include "platform/loop/Loop.h"

namespace Quillmont::Game {

using Core::Debug;

void HuaweiSdk::Initialize(std::unique_ptr<HuaweiAccountManager> manager) {
    Debug::Log("[HuaweiSdk] Initialize");
    _accountManager = manager ? std::move(manager) : std::make_unique<HuaweiAccountManager>();
}

void HuaweiSdk::SignIn(Base::Action<> onSuccess, Base::Action<> onError) {
    Debug::Log("[HuaweiSdk] SignIn");
    _onSignInSuccess = std::move(onSuccess);
    _onSignInError = std::move(onError);
    _accountManager->SignIn(
        {.onSuccess =
             [](const std::string& displayName) {
                 Debug::Log("[HuaweiSdk] Sign in success. Auth id = " + displayName);
                 Finish(true);
             },
         .onFailure =
             [](const HuaweiAccountManager::Failure& failure) {
                 const std::string failed = "[HuaweiSdk] Sign in failed. ";
                 Debug::LogErrorFormat(failed + "Result code: {0}", failure.code);
                 Debug::LogError(failed + "WrappedExceptionMessage: " + Core::QuoteForLog(failure.exceptionMessage));
                 Debug::LogError(failed + "WrappedCauseMessage: " + Core::QuoteForLog(failure.causeMessage));
                 Finish(false);
             }});
}

void HuaweiSdk::Finish(bool isSignedIn) {
    // Set before the post, so IsSignedIn already tells the new state when a callback runs. It is
    // atomic because the answer may come on another thread.
    _isSignedIn = isSignedIn;
    Platform::Loop::Post([isSignedIn] {
        // Both callbacks are taken out before either is called: the unused one is released too,
        // and a callback that starts another SignIn does not lose the pair it has just stored.
        const Base::Action<> success = std::exchange(_onSignInSuccess, nullptr);
        const Base::Action<> error = std::exchange(_onSignInError, nullptr);
        (isSignedIn ? success : error)();
    });
}

} // namespace Quillmont::Game
