/*
 * Builds the game's requests and hands them to the current RequestController. A Send method fills
 * a Core::Request with its arguments, and Perform adds the session error action and the priority;
 * ping takes a way of its own through the core. Callers need not begin a session first, because
 * GameRequestController::PerformSend holds a request back until that has been tried.
 */
#include "game/services/server/GameRequests.h"
#include "base/Text.h"
#include "core/server/CoreRequests.h"
#include "game/player/Player.h"
#include "game/player/save/PlayerData.h"
#include "game/services/server/GameRequestController.h"
#include "game/services/social/SocialLoginHelper.h"
#include "platform/device/Device.h"

namespace Quillmont::Game {
namespace {

enum class EPriority { Normal, High };

// Ties the request to the session error action, so a lost session ends the game whichever of these
// requests notices it.
template<class T>
RequestRef<T> Perform(Core::Request request, EPriority priority) {
    Core::RequestController* line = Core::RequestController::TryGet();
    if (!line) return nullptr;
    return line->Send<T>(std::move(request),
                         {GameRequestController::GetOnServerErrorAction(), true, priority == EPriority::High});
}

void AddSession(Core::Request& request) {
    Player* player = Player::TryGet();
    // Without a player the argument is still sent, but empty.
    request.AddArgument("sessionId", player ? Base::ToText(player->GetData().sessionId) : "");
}

// Writes a JSON array: 3 and 7 give [3,7], and no numbers give [].
std::string List(std::span<const int> numbers) {
    std::vector<std::string> texts;
    for (const int number : numbers) texts.push_back(Base::ToText(number));
    return "[" + Base::Join(texts, ",") + "]";
}

} // namespace

RequestRef<InitConnectionResponse> InitConnectionRequest::Send(const std::string& initLibver,
                                                               std::span<const std::string> needLibvers) {
    // Tested here as well as in Perform, because the account data is needed before that.
    const Core::RequestController* line = Core::RequestController::TryGet();
    if (!line) return nullptr;
    Core::Request request(METHOD, true);
    const Core::AuthData& auth = line->AuthData();
    // The same test by which PerformInit calls a player new. The two must agree, since
    // TrySendAuthorizeRequest sends nothing for a new player and relies on this registration.
    if (auth.platformId.empty()) {
        request.AddArgument("register", "true");
    } else {
        request.AddArgument("viewer_id", auth.platformId);
        // Left out altogether if the player has signed in with no service.
        if (const std::string service = SocialLoginHelper::ServerName(SocialLoginHelper::LoggedService());
            !service.empty())
            request.AddArgument("overridePlatform", service);
    }
    request.AddArgument("language", auth.locale);
    request.AddArgument("initLibrary", initLibver);
    std::vector<std::string> versions;
    // Versions go as quoted JSON strings. Order and duplicates are kept, since TakeSession finds
    // the libraries by their position in the answer.
    for (const std::string& version : needLibvers) versions.push_back("\"" + version + "\"");
    request.AddArgument("libraryList", "[" + Base::Join(versions, ",") + "]");
    AddSession(request);
    return Perform<InitConnectionResponse>(std::move(request), EPriority::Normal);
}

RequestRef<AuthorizeResponse> AuthorizeRequest::Send() {
    Core::Request request(METHOD);
    AddSession(request);
    // Other requests may be waiting in PerformSend for this answer, hence the high priority.
    return Perform<AuthorizeResponse>(std::move(request), EPriority::High);
}

RequestRef<AbStartResponse> AbStartRequest::Send(std::span<const int> ab, const std::string& mainLibrary) {
    Core::Request request("ab.startV3", true);
    request.AddArgument("fitAb", List(ab));
    request.AddArgument("version", mainLibrary);
    AddSession(request);
    return Perform<AbStartResponse>(std::move(request), EPriority::Normal);
}

RequestRef<SyncGetDataResponse> SyncGetDataRequest::Send(int sessionId) {
    Core::Request request("sync.getData");
    // The caller names the session, which need not be the one in the player's data that AddSession
    // would take.
    request.AddArgument("sessionId", Base::ToText(sessionId));
    return Perform<SyncGetDataResponse>(std::move(request), EPriority::High);
}

RequestRef<Core::StatResponse> SyncSetDataRequest::Send(const ISyncGame::Upload& upload) {
    Core::Request request("sync.setData");
    request.AddArgument("deviceHash", upload.deviceHash);
    request.AddArgument("sessionId", Base::ToText(upload.sessionId));
    request.AddArgument("version", upload.version);
    request.AddWWWArgument("game", upload.game);
    return Perform<Core::StatResponse>(std::move(request), EPriority::High);
}

RequestRef<Core::StatResponse> StatRequest::Send(const std::string& logData, bool isSafe) {
    Core::Request request("stat.send");
    AddSession(request);
    request.AddArgument("safe", isSafe ? "true" : "false");
    // Lets reports from development builds be told from those of players.
    request.AddArgument("test", Platform::Device::IsDevelopmentBuild() ? "true" : "false");
    request.AddWWWArgument("message", logData);
    return Perform<Core::StatResponse>(std::move(request), EPriority::Normal);
}

RequestRef<Core::StatResponse> TakeRewardsRequest::Send(std::span<const int> ids) {
    Core::Request request("takeRewards", true);
    request.AddArgument("ids", List(ids));
    return Perform<Core::StatResponse>(std::move(request), EPriority::Normal);
}

RequestRef<FriendsResponse> FriendsRequest::Send() {
    return Perform<FriendsResponse>(Core::Request("social.getFriends"), EPriority::Normal);
}

RequestRef<Core::StatResponse> PingRequest::Send() {
    // PerformSend lets the method "ping" through at once, so it neither begins a session nor waits
    // for one.
    return Core::PingRequest::Send(GameRequestController::GetOnServerErrorAction());
}

} // namespace Quillmont::Game
