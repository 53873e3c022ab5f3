#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/services/social/User.h"
#include <span>

namespace Quillmont::Game {

/// The player's friends in the social network. Without a server there are none.
class FriendsController final : public PlayerSubcontroller {
public:
    using Uids = std::span<const std::string>;

    Base::Event<> OnUpdated;
    Base::Event<> OnInitialized; ///< the list has come

    void ReloadData(Save::PlayerData&) override {}
    void Clear() override;
    void Init() override; ///< asks for the list
    void Dispose() override { Clear(); }
    bool Initialized() const { return _isInitialized; }

    int FriendsCount() const { return static_cast<int>(_friends.size()); }
    int FriendsInGameCount() const { return static_cast<int>(_friendsInGame.size()); }
    int FriendsNotInGameCount() const { return static_cast<int>(_friendsNotInGame.size()); }
    bool IsExists(std::string_view uid) const { return Find(uid) != nullptr; }
    const User& GetFriend(std::string_view uid) const; ///< fails for a stranger
    const User& GetFriendInGame(int index) const { return _friendsInGame.at(static_cast<std::size_t>(index)); }
    const User& GetFriendNotInGame(int index) const { return _friendsNotInGame.at(static_cast<std::size_t>(index)); }
    /// Who was away longest comes first.
    const std::vector<User>& InGameFriends() const { return _friendsInGame; }
    const std::vector<User>& NotInGameFriends() const { return _friendsNotInGame; }

    /// A few of them, and the same ones whenever it is asked. Of the few, those who are not online may be left out.
    std::vector<User> GetRandomFriendsInGame(Uids except, bool onlineOnly) const;
    std::vector<User> GetRandomFriendsNotInGame(Uids except, bool onlineOnly) const;
    std::vector<User> GetRandomFriends(Uids except, bool onlineOnly) const;
    /// Those whose mark is empty.
    static std::vector<User> GetFriendsOnline(std::vector<User> users);

    void SetFriends(std::vector<User> friends);

private:
    const User* Find(std::string_view uid) const;
    void ParseFriends();

    std::vector<User> _friends, _friendsInGame, _friendsNotInGame;
    bool _isInitialized = false;
};

} // namespace Quillmont::Game
