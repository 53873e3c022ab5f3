/*
 * Checks the friends and the letters a player gets from a server with several accounts, and how a
 * few friends are picked from many. Start loads settings and player and opens a session, then
 * FindFriends builds the social part and waits for the friends to arrive. A second FindFriends
 * stands for starting the game again, while the fixture's clock moves time on by a day.
 */
#include "game/player/economy/IGameClock.h"
#include "game/player/library/PlatformLibraries.h"
#include "game/player/sync/SyncManager.h"
#include "game/services/server/GameRequestController.h"
#include "game/services/server/ServerAnswers.h"
#include "game/ui/friends/PlayerSocial.h"
#include "server/ServerFixture.h"

namespace Quillmont::Game {
namespace {

// Three letters point at three actions: an invite and a request that each drop currency, and a
// request whose drop list holds no drop.
constexpr const char* LETTERS =
    R"({"control":{"client":{"showVirality":true,"postbox":{"postboxLimit":4,"showCountInSession":1}}},
    "platformAction":[
        {"id":1,"action":{"type":"Invite","param":[{"dropList":[{"limit":2,"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":5}]}}]}]}]}},
        {"id":2,"action":{"type":"request","param":[{"dropList":[{"limit":9,"drop":[{"id":1,"data":{"currency":[{"currencyID":2,"count":5}]}}]}]}]}},
        {"id":3,"action":{"type":"request","param":[{"dropList":[{"limit":9}]}]}}],
    "fakeMail":[{"id":1,"platformAction":1},{"id":2,"platformAction":2},{"id":3,"platformAction":3}]})";

// Device time and server time read the same field, so a test moves both at once; otherwise the
// clock stands still.
class Day final : public IGameClock {
public:
    std::int64_t Now() const override { return seconds; }
    std::int64_t ServerNow() const override { return seconds; }
    std::int64_t seconds = 1'767'225'600;
};

class FriendsTest : public ServerTest {
protected:
    FriendsTest() { IGameClock::Set(clock); }
    // Takes down the social part and the sync before the session, and unsets the clock only when
    // all of them are gone.
    ~FriendsTest() override {
        social.reset();
        sync.reset();
        if (session) session->Dispose();
        session.reset();
        Kill();
        IGameClock::Set(nullptr);
    }
    // The old sync goes before the player is loaded anew, and the new one is made only after that.
    void Start(const std::string& account) {
        sync.reset();
        Load(LETTERS);
        LoadPlayer();
        sync = std::make_unique<SyncManager>(*saves, 0);
        session = std::make_shared<GameRequestController>(account, "en", server.Host());
        session->Init(nullptr);
    }
    // Needs a running session, or the wait ends in a failure. A failed ASSERT leaves only this
    // function, not the test that called it.
    void FindFriends() {
        social = std::make_unique<PlayerSocial>();
        social->CreateSubcontrollersSetupProcess()->Execute();
        ASSERT_TRUE(Wait([&] { return social->Friends.Initialized(); }));
    }
    std::vector<std::string> Writers() const {
        std::vector<std::string> uids;
        for (int i = 0; i < social->Mail.LettersCount(); ++i) uids.push_back(social->Mail.GetLetter(i).User.Uid);
        return uids;
    }

    std::shared_ptr<Day> clock = std::make_shared<Day>();
    std::shared_ptr<ISyncGame> saves = ServerAnswers::MakeSyncGame();
    std::unique_ptr<SyncManager> sync;
    std::shared_ptr<GameRequestController> session;
    std::unique_ptr<PlayerSocial> social;
};

TEST_F(FriendsTest, LettersComeEveryDayAndStayUntilTheyAreAnswered) {
    // "somebody" signs in first so that the server knows another account by the time "me" looks
    // for friends; that is the one friend in the game. Only the first session is closed, and the
    // second serves the rest of the test.
    for (const char* account : {"somebody", "me"}) {
        Start(account);
        FindFriends();
        if (account == std::string_view("somebody")) {
            EXPECT_EQ(social->Friends.FriendsInGameCount(), 0);
            social.reset();
            session->Dispose();
            session.reset();
            Kill();
        }
    }
    EXPECT_EQ(social->Friends.FriendsInGameCount(), 1) << "who else has an account plays";
    EXPECT_EQ(social->Friends.FriendsNotInGameCount(), 3);
    const std::vector<std::string> first = Writers();
    ASSERT_EQ(first.size(), 3u) << "two may be invited, one asks";
    EXPECT_TRUE(social->Mail.GetLetter(1).User.isAppUser);

    // An answered letter stays away after a restart on the same day, and the others keep their
    // order. A day later all three writers are back.
    social->Mail.RemoveLetter(social->Mail.GetLetter(0));
    FindFriends(); // the game starts again
    EXPECT_EQ(Writers(), (std::vector{first[1], first[2]}));
    clock->seconds += 24 * 3600;
    FindFriends();
    EXPECT_EQ(Writers(), first);
}

TEST_F(FriendsTest, WithoutAServerThereIsNobody) {
    Load(LETTERS);
    LoadPlayer();
    social = std::make_unique<PlayerSocial>();
    social->CreateSubcontrollersSetupProcess()->Execute();
    // There is no session and so nothing to wait for; a few frames give a wrong answer the time to
    // appear.
    Frames(5);
    EXPECT_FALSE(social->Friends.Initialized());
    EXPECT_EQ(social->Mail.LettersCount(), 0);
}

TEST_F(FriendsTest, AFewAreDrawnAlwaysTheSame) {
    FriendsController friends;
    std::vector<User> users(8);
    for (std::size_t i = 0; i < users.size(); ++i) {
        users[i].Uid = std::to_string(i);
        // Odd users have an empty Online, which is what a draw with true asks for.
        users[i].Online = i % 2 ? "" : "away";
    }
    friends.SetFriends(users);
    const std::string except[] = {friends.GetRandomFriends({}, false).front().Uid};
    const auto drawn = friends.GetRandomFriends(except, false);
    EXPECT_LE(drawn.size(), 4u);
    EXPECT_EQ(drawn, friends.GetRandomFriends(except, false));
    for (const User& user : friends.GetRandomFriends({}, true)) EXPECT_TRUE(user.Online.empty());
    // Five friends less the excluded one leave four, and all four are returned.
    users.resize(5);
    friends.SetFriends(users);
    const std::string first[] = {"0"};
    EXPECT_EQ(friends.GetRandomFriends(first, false).size(), 4u) << "so few are not drawn";
}

} // namespace
} // namespace Quillmont::Game
