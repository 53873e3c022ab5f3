#pragma once
#include "base/Callback.h"
#include <atomic>
#include <functional>
#include <memory>
#include <string>

namespace Quillmont::Game {

/// The account kit of a maker of phones. This one stands in for it: everybody who plays on this machine is the same
/// person.
class HuaweiAccountManager {
public:
    struct Failure {
        int code = 0;
        std::string exceptionMessage, causeMessage;
    };
    /// One of them answers, once and maybe on another thread.
    struct Listeners {
        std::function<void(const std::string& displayName)> onSuccess;
        std::function<void(const Failure& failure)> onFailure;
    };
    virtual ~HuaweiAccountManager() = default;
    virtual void SignIn(Listeners listeners) { listeners.onSuccess("player"); }
};

/// Signs in to the phone's own account. The game does not need it: it is for builds that are sold by that maker.
class HuaweiSdk {
public:
    /// Null: the stand-in.
    static void Initialize(std::unique_ptr<HuaweiAccountManager> manager = nullptr);
    /// One of them hears the end, in a later frame.
    static void SignIn(Base::Action<> onSuccess, Base::Action<> onError);
    static bool IsSignedIn() { return _isSignedIn; }

private:
    static void Finish(bool isSignedIn);

    inline static std::unique_ptr<HuaweiAccountManager> _accountManager;
    inline static Base::Action<> _onSignInSuccess, _onSignInError;
    inline static std::atomic<bool> _isSignedIn = false;
};

} // namespace Quillmont::Game
