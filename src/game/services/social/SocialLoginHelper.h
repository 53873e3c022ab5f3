#pragma once
#include "game/services/social/SocialService.h"
#include <span>
#include <vector>

namespace Quillmont::Game {

enum class ESocialService : std::int32_t { None = 0, Apple = 1, Facebook = 2, Google = 3 };

/// Ties the account to a social one, so that other devices find it. Who signs in or out gets another account, and the
/// game starts anew with it.
class SocialLoginHelper {
public:
    using Done = Base::Action<>;
    using OnLogin = Base::Action<bool>; ///< whether the player is signed in now; called once

    /// Decides which services are offered: as the library says now. A game without a server has none.
    static void Init();
    static void InitSocialServices(Done onDone);

    /// As if the library offered these: for the gallery and tests.
    static void SetAvailablePlatforms(std::vector<ESocialService> services) {
        _availablePlatforms = std::move(services);
    }
    static std::span<const ESocialService> AvailablePlatforms() { return _availablePlatforms; }
    static bool Available() { return !_availablePlatforms.empty(); }
    static bool FacebookOnly() { return _availablePlatforms == std::vector{ESocialService::Facebook}; }
    static SocialService* GetInstance(ESocialService service); ///< null where nobody can ever sign in
    static ESocialService LoggedService();                     ///< None when the player is not signed in
    static bool IsLoggedIn() { return LoggedService() != ESocialService::None; }
    /// As the game's server calls it; empty for None, and fails for one that it does not know.
    static std::string ServerName(ESocialService service);

    static void Login(OnLogin onDone);
    static void Logout();
    /// Shows the present for the first sign-in, if it is due.
    static void TryGiveLoginReward(Done onDone);

    /// The page of a group of players.
    static void OpenGroupId(const std::string& groupId);

    /// None: the stand-in again.
    static void SetService(std::unique_ptr<SocialService> service);

private:
    static void Choose(const OnLogin& onDone);
    static void LoginTo(ESocialService service, const OnLogin& onDone);
    static void Fail(ESocialService service, const SocialService::LoginResult& result, const OnLogin& onDone);

    inline static std::vector<ESocialService> _availablePlatforms;
};

} // namespace Quillmont::Game
