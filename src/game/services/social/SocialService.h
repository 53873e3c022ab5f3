#pragma once
#include "base/Callback.h"
#include <memory>
#include <string>

namespace Quillmont::Game {

/// What a social network does for the game. This one stands in for all of them: it always answers, remembers who has
/// signed in, and takes everybody who plays on this machine for the same person.
class SocialService {
public:
    struct LoginResult {
        std::string userId; ///< empty when nobody has signed in
        bool isCancelled = false;
        std::string error, rawResult; ///< what the network says; may hold what must not be logged
    };
    virtual ~SocialService() = default;

    virtual bool IsInitialized() const { return _isInitialized; }
    virtual void Initialize(Base::Action<> onDone);
    virtual void SetAutoLogAppEvents(bool enabled);
    virtual bool IsLoggedIn() const;
    virtual void Login(Base::Action<const LoginResult&> onDone);
    virtual void Logout();

private:
    bool _isInitialized = false;
};

/// A network that the game knows and does not offer: nobody signs in there.
class InertSocialService final : public SocialService {
public:
    bool IsLoggedIn() const override { return false; }
    void Login(Base::Action<const LoginResult&> onDone) override;
    void Logout() override {}
};

} // namespace Quillmont::Game
