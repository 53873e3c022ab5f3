/*
 * Keeps the friend list and two copies of it, split by whether the friend plays. Init asks the
 * server, and SetFriends replaces the list, splits it again and raises the events. Lookups go by
 * uid through the whole list, while the random picks draw from any of the three lists with a fixed
 * seed.
 */
#include "game/ui/friends/FriendsController.h"
#include "base/Random.h"
#include "game/services/server/GameRequests.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

// Up to five users are all taken, less the excepted ones. From a longer list five draws are made,
// and a repeated or excepted one is not drawn again: if one of eight friends comes up twice, at
// most four remain. The online filter comes last and can shorten the result further.
std::vector<User> Draw(const std::vector<User>& from, FriendsController::Uids except, bool onlineOnly) {
    constexpr std::size_t MOST = 5;
    constexpr std::uint64_t SEED = 1337;
    const auto isMeant = [&](const User& user) {
        return user.Uid.empty() || std::ranges::find(except, user.Uid) == except.end();
    };
    std::vector<User> drawn;
    if (from.size() <= MOST) {
        std::ranges::copy_if(from, std::back_inserter(drawn), isMeant);
    } else {
        // A new generator with the same seed on each call gives the same picks as long as the list
        // stays the same.
        Base::Random random(SEED);
        for (std::size_t i = 0; i < MOST; ++i) {
            const User& user = from[static_cast<std::size_t>(random.Range(0, static_cast<int>(from.size())))];
            if (isMeant(user) && std::ranges::find(drawn, user.Uid, &User::Uid) == drawn.end()) drawn.push_back(user);
        }
    }
    return onlineOnly ? FriendsController::GetFriendsOnline(std::move(drawn)) : drawn;
}

} // namespace

void FriendsController::Clear() {
    _friends.clear();
    _friendsInGame.clear();
    _friendsNotInGame.clear();
    _isInitialized = false;
}

void FriendsController::Init() {
    // The old list goes before the request is sent, so if that cannot be made or fails there are
    // no friends and Initialized() stays false.
    Clear();
    const auto request = FriendsRequest::Send();
    if (!request) return;
    request->Handle(Bind(this, [this](const Core::RequestResult<FriendsResponse>& result) {
        if (result.isSuccess) SetFriends(result.data->Users());
    }));
}

void FriendsController::SetFriends(std::vector<User> friends) {
    _friends = std::move(friends);
    ParseFriends();
    // The flag is set before the events, so their listeners already see Initialized() as true.
    // After Clear the next list counts as the first again.
    const bool isFirst = !std::exchange(_isInitialized, true);
    OnUpdated.Raise();
    if (isFirst) OnInitialized.Raise();
}

void FriendsController::ParseFriends() {
    _friendsInGame.clear();
    _friendsNotInGame.clear();
    for (const User& user : _friends) (user.isAppUser ? _friendsInGame : _friendsNotInGame).push_back(user);
    // Stable, so friends with equal LastOnline keep their order from the list.
    std::ranges::stable_sort(_friendsInGame, {}, &User::LastOnline);
}

const User* FriendsController::Find(std::string_view uid) const {
    const auto found = std::ranges::find(_friends, uid, &User::Uid);
    return found == _friends.end() ? nullptr : &*found;
}

const User& FriendsController::GetFriend(std::string_view uid) const {
    const User* user = Find(uid);
    if (!user) throw Base::Error("there is no friend " + std::string(uid));
    return *user;
}

std::vector<User> FriendsController::GetRandomFriendsInGame(Uids except, bool onlineOnly) const {
    return Draw(_friendsInGame, except, onlineOnly);
}
std::vector<User> FriendsController::GetRandomFriendsNotInGame(Uids except, bool onlineOnly) const {
    return Draw(_friendsNotInGame, except, onlineOnly);
}
std::vector<User> FriendsController::GetRandomFriends(Uids except, bool onlineOnly) const {
    return Draw(_friends, except, onlineOnly);
}

std::vector<User> FriendsController::GetFriendsOnline(std::vector<User> users) {
    std::erase_if(users, [](const User& user) { return !user.Online.empty(); });
    return users;
}

} // namespace Quillmont::Game
