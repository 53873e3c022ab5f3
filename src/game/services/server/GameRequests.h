#pragma once
#include "core/server/RequestController.h"
#include "game/services/server/GameResponses.h"
#include <span>

// What the game asks its server. Null without a session: then nothing is sent. Whoever wants the answer calls `Handle`;
// after an error that ends the game it never comes.

namespace Quillmont::Game {

template<class T>
using RequestRef = std::shared_ptr<Core::RequestSendProcess<T>>;

/// Begins a session.
struct InitConnectionRequest {
    static constexpr const char* METHOD = "initV3";
    static RequestRef<InitConnectionResponse> Send(const std::string& initLibver,
                                                   std::span<const std::string> needLibvers);
};

/// The account and its save.
struct AuthorizeRequest {
    static constexpr const char* METHOD = "authorize";
    static RequestRef<AuthorizeResponse> Send();
};

/// Puts the player into one of these tests, or into none.
struct AbStartRequest {
    static RequestRef<AbStartResponse> Send(std::span<const int> ab, const std::string& mainLibrary);
};

struct SyncGetDataRequest {
    static RequestRef<SyncGetDataResponse> Send(int sessionId);
};

struct SyncSetDataRequest {
    static RequestRef<Core::StatResponse> Send(const ISyncGame::Upload& upload);
};

struct StatRequest {
    static RequestRef<Core::StatResponse> Send(const std::string& logData, bool isSafe);
};

/// The player has them.
struct TakeRewardsRequest {
    static RequestRef<Core::StatResponse> Send(std::span<const int> ids);
};

/// Those of the player's friends that a social network knows.
struct FriendsRequest {
    static RequestRef<FriendsResponse> Send();
};

struct PingRequest {
    static constexpr const char* METHOD = "ping";
    static RequestRef<Core::StatResponse> Send();
};

} // namespace Quillmont::Game
